namespace Corvel;

/// <summary>A dish in pieces that the child moves to a plate.</summary>
public interface IDragToAnchorPieceController
{
    List<Transform> Pieces { get; }
}
