/*
 * A bowl whose rice and water are coloured apart, each by an index into a colour ramp. The pot
 * keeps both indices itself and passes them to the selectors of its content, which may be missing.
 * ApplyFoodColoring and ClearFoodColoring fade a copy of the old look over the change, whereas
 * copying from another pot sets the colours at once. Sushi reads the rice index to give its own
 * rice the same colour.
 */
using QZB;

namespace Corvel;

/// <summary>Rice in water. It takes its colours from a strip; what is in it never tints it.</summary>
public class SushiPot : Bowl
{
    const float SpreadTime = 0.9f;

    /// <summary>
    /// Starts at the same index as PlainRice in Sushi.
    /// </summary>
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
    /// <summary>
    /// Null when the bowl is empty or holds another kind of content; the selectors are then null as
    /// well.
    /// </summary>
    SushiPotContent? Content => BowlContentController?.CurrentBowlContent as SushiPotContent;
    public ColorRampSelector? RiceSelector => Content?.RiceColorRampSelector;
    public ColorRampSelector? WaterSelector => Content?.WaterColorRampSelector;

    public void ApplyFoodColoring(int colorRampIndex)
    {
        // The copies must be made before the new colours are set, or they would show the new look
        // and nothing would seem to fade.
        FadeOut(RiceSelector);
        FadeOut(WaterSelector);
        ApplyFoodColoringToRice(colorRampIndex);
        ApplyFoodColoringToWater(colorRampIndex);
    }

    /// <summary>A colour comes and goes softly: the look from before goes slowly.</summary>
    static void FadeOut(ColorRampSelector? colored)
    {
        // A look that is destroyed, has no parent or is not active in the scene gets no copy, and
        // its colour just changes.
        if (colored is not { IsDestroyed: false, Owner: { ActiveInScene: true, Parent: { } parent } })
            return;
        var (old, at) = (Copy(colored.Owner), colored.Transform);
        // The copy goes under the same parent with the same place and scale, but 0.05 lower in z,
        // so the two pictures do not share a depth.
        old.MoveUnder(parent, keepWorld: false);
        (old.Transform.LocalPosition, old.Transform.LocalScale) = (at.LocalPosition - new Vector3(0, 0, 0.05f), at.LocalScale);
        // The copy goes from alpha 1 to 0 in 0.9 and is then destroyed. Without a sprite there is
        // nothing to fade, so it goes at once.
        if (old.Get<CorvelSprite>() is { } picture)
            Tweens.Value(1f, 0f, SpreadTime, alpha => picture.Alpha = alpha, old).Ease(Ease.InOutQuad).Done(() => Destroy(old));
        else
            Destroy(old);
    }

    public void ApplyFoodColoringToRice(int colorRampIndex)
    {
        // The index is kept even without a selector, so the pot still knows its colour while it
        // has no content.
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
        // Clear gives null when there is no selector, and the index from before then stays.
        _riceColorRampIndex = Clear(RiceSelector) ?? _riceColorRampIndex;
        _waterColorRampIndex = Clear(WaterSelector) ?? _waterColorRampIndex;
        base.ClearFoodColoring();
    }

    static int? Clear(ColorRampSelector? colored)
    {
        // Rice or water that already has its default colour needs no fade.
        if (colored is { IsDefault: false })
            FadeOut(colored);
        colored?.SetToDefault();
        return colored?.RampIndex;
    }

    public override void CopyContentFrom(Bowl fromBowl)
    {
        // The base copies first, so that the colours reach the content this pot holds afterwards.
        base.CopyContentFrom(fromBowl);
        if (fromBowl is not SushiPot pot)
            return;
        ApplyFoodColoringToRice(pot.RiceColorRampIndex);
        ApplyFoodColoringToWater(pot.WaterColorRampIndex);
    }

    /// <summary>
    /// White, so that the average of the ingredients does not tint the picture.
    /// </summary>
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
