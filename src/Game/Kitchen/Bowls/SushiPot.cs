/*
 * Keeps one ramp index for the rice and one for the water, and passes each to the matching
 * selector of the bowl's current content. An index is stored even when that content is missing or
 * of another kind; then no selector is told. Clearing works the other way round: the selectors go
 * to their default, and the indexes are read back from them. The tint passed on to the content is
 * plain white, so only the liquid and powder ratios vary there.
 */
using QZB;

namespace Corvel;

/// <summary>Rice in water. It takes its colours from a strip; what is in it never tints it.</summary>
public class SushiPot : Bowl
{
    [Authored]
    int _riceColorRampIndex = 7;

    [Authored]
    int _waterColorRampIndex = 8;

    [Authored]
    SceneObject? _picture;

    /// <summary>On the stove another picture takes the place of its own.</summary>
    internal bool IsPictureShown
    {
        set { _picture.Live?.Active = value; }
    }
    public int RiceColorRampIndex => _riceColorRampIndex;
    public int WaterColorRampIndex => _waterColorRampIndex;
    SushiPotContent? Content => BowlContentController?.CurrentBowlContent as SushiPotContent;
    public ColorRampSelector? RiceSelector => Content?.RiceColorRampSelector;
    public ColorRampSelector? WaterSelector => Content?.WaterColorRampSelector;

    public void ApplyFoodColoring(int colorRampIndex)
    {
        ApplyFoodColoringToRice(colorRampIndex);
        ApplyFoodColoringToWater(colorRampIndex);
    }

    public void ApplyFoodColoringToRice(int colorRampIndex)
    {
        _riceColorRampIndex = colorRampIndex;
        RiceSelector?.Select(colorRampIndex);
    }

    public void ApplyFoodColoringToWater(int colorRampIndex)
    {
        _waterColorRampIndex = colorRampIndex;
        WaterSelector?.Select(colorRampIndex);
    }

    public override void ClearFoodColoring()
    {
        // Without such content there is no selector to ask for its default, and the stored index
        // stays.
        if (RiceSelector is { } rice)
        {
            rice.SetToDefault();
            // Read back after the reset, so that CopyContentFrom hands the default on to another
            // pot.
            _riceColorRampIndex = rice.RampIndex;
        }
        if (WaterSelector is { } water)
        {
            water.SetToDefault();
            _waterColorRampIndex = water.RampIndex;
        }
        base.ClearFoodColoring();
    }

    public override void CopyContentFrom(Bowl fromBowl)
    {
        base.CopyContentFrom(fromBowl);
        // A bowl of another kind has no such indexes, so this pot keeps its own.
        if (fromBowl is not SushiPot pot)
            return;
        ApplyFoodColoringToRice(pot.RiceColorRampIndex);
        ApplyFoodColoringToWater(pot.WaterColorRampIndex);
    }

    public override Color GetAverageTint() => Color.White;

    /// <summary>Rice lies under the water: it does not get less with it.</summary>
    public override void UpdateAverageTint()
    {
        base.UpdateAverageTint();
        BowlContentController?.UpdateContentAverageTint(
            GetRatio(BakingEnums.eIngredientCategory.LIQUID),
            GetRatio(BakingEnums.eIngredientCategory.POWDER),
            GetAverageTint()
        );
    }
}
