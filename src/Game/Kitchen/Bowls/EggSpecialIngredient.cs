namespace Corvel.QZB
{
    public class EggSpecialIngredient : StreakingIngredient
    {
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
