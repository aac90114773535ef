namespace Corvel.QZB;

/// <summary>A dish on which the pieces that rain down stay lying.</summary>
public interface ICatchesPieces
{
    void OnPiecesLanding();
}
