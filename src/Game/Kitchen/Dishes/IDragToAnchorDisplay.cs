namespace Corvel;

/// <summary>A plate whose places the child fills.</summary>
public interface IDragToAnchorDisplay
{
    FlatBox? ActiveCollider { get; }
    List<FlatBox> Colliders { get; }

    /// <summary>Whether what is let go there, beside all places, is meant for the nearest free one.</summary>
    bool IsOnPlate(Vector3 drop);
    void StartHintDisplay();
    void UpdateHintDisplay();
    void ShowHints();
    void HideHints();
    void HideHint(Transform hintTransform);
}
