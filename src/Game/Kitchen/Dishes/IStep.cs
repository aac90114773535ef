namespace Corvel.QZB.Steps;

/// <summary>What a dish shows and lets the child do for a while.</summary>
public interface IStep
{
    void OnBegin();
    void OnEnd();

    /// <summary>For a child who goes back to it, or to what came before it.</summary>
    void Undo() { }
}
