namespace Corvel.QZB.Debugging;

/// <summary>Hides the interface for clean footage. What comes while it is hidden hides itself.</summary>
public sealed class DebugService
{
    readonly List<IUIDebugHandler> _uiHandlers = [];

    public bool IsUIHidden { get; private set; }

    public void Register(IUIDebugHandler handler)
    {
        _uiHandlers.Add(handler);
        if (IsUIHidden)
            handler.HideUI();
    }

    /// <summary>Who no longer listens must not stay hidden.</summary>
    public void Unregister(IUIDebugHandler handler)
    {
        if (_uiHandlers.Remove(handler) && IsUIHidden)
            handler.RevealUI();
    }

    public void HideUI()
    {
        if (IsUIHidden)
            return;
        IsUIHidden = true;
        foreach (var handler in _uiHandlers)
            handler.HideUI();
    }

    public void RevealUI()
    {
        if (!IsUIHidden)
            return;
        IsUIHidden = false;
        foreach (var handler in _uiHandlers)
            handler.RevealUI();
    }
}
