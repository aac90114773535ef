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

/// <summary>A dish in pieces that the child moves to a plate.</summary>
public interface IDragToAnchorPieceController
{
    List<Transform> Pieces { get; }
}
