namespace Corvel.QZB
{
    public class EggSpecialIngredient : SpecialIngredient
    {
        /// <summary>The egg may still be spreading: the size that it grows to counts, in this bowl's measure.</summary>
        public override void AddIngredientVisual(SceneObject? visual)
        {
            if (visual == null)
                return;
            float before = visual.Transform.LocalScale.X;
            base.AddIngredientVisual(visual);
            if (visual.Get<EggSlideAnimation>() is not { } slide)
                return;
            slide.MeasureAnew(visual.Transform.LocalScale.X / before);
            m_SpecialIngredientVisual[visual].m_InitialLocalScale = slide.m_TargetLocalScale;
        }
    }
}
