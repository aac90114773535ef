namespace Corvel.QZB;

/// <summary>Shrinks away to a streak of yolk, and then to a drop that is seen until the batter is done.</summary>
public class EggSpecialIngredient : StreakingIngredient
{
    protected override float BlendsFrom => 0.85f;
    protected override float BlendsTo => 1;

    /// <summary>The egg may still be spreading: the size that it grows to counts, in this bowl's measure.</summary>
    public override void AddIngredientVisual(SceneObject? visual)
    {
        if (visual == null)
            return;
        float before = visual.Transform.LocalScale.X;
        base.AddIngredientVisual(visual);
        visual.Get<EggSlideAnimation>()?.MeasureAnew(visual.Transform.LocalScale.X / before);
        GiveToVortex(visual);
    }
}
