namespace Corvel.QZB.Debugging;

/// <summary>A part of the interface that developers can hide.</summary>
public interface IUIDebugHandler
{
    void HideUI();
    void RevealUI();
}
