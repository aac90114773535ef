namespace Corvel.QZB;

/// <summary>Fruit keeps its colour when it is blended.</summary>
public class SmoothieBowl : Bowl
{
    public override Color GetAverageTint() =>
        BakingUtils.GetSmoothieAverageTint(m_CurrentIngredientsInBowl, BowlContentController?.MixedPieces);
}
