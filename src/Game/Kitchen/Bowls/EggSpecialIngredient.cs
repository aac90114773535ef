namespace Corvel.QZB
{
    /// <summary>Shrinks away to a streak of yolk, and is one with the batter before that gets as thin as a thread.</summary>
    public class EggSpecialIngredient : StreakingIngredient
    {
        protected override float BlendsFrom => 0.4f;
        protected override float BlendsTo => 0.72f;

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
}
