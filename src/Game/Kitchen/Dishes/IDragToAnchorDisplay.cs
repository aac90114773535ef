namespace Corvel;

/// <summary>A plate whose places the child fills.</summary>
public interface IDragToAnchorDisplay
{
    FlatBox? ActiveCollider { get; }
    List<FlatBox> Colliders { get; }
    void StartHintDisplay();
    void UpdateHintDisplay();
    void ShowHints();
    void HideHints();
    void HideHint(Transform hintTransform);
}
