/*
 * Reports liquid as 0, so only the powder's share fills the content.
 */
namespace Corvel.QZB;

/// <summary>Shows powder only.</summary>
public class PowderMold : Bowl
{
    public override void UpdateAverageTint() =>
        BowlContentController?.UpdateContentAverageTint(0, GetRatio(BakingEnums.eIngredientCategory.POWDER), GetAverageTint());
}
