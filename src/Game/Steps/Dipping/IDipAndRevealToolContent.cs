namespace Corvel;

/// <summary>What a tool takes out of a bowl and spreads until it is used up.</summary>
public interface IDipAndRevealToolContent
{
    bool IsShown { get; }
    void InitContent();

    /// <summary>What is left, from 1 to 0.</summary>
    void UpdateContent(float ratio);
    void Dip(Bowl bowl);
    void Hide();
}
