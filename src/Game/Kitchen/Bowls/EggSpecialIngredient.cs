namespace Corvel.QZB
{
    public class EggSpecialIngredient : SpecialIngredient
    {
        /// <summary>The egg may still be spreading: the size that it grows to counts.</summary>
        public override void AddIngredientVisual(SceneObject? visual)
        {
            if (visual != null)
                Attach(visual, visual.Get<EggSlideAnimation>()?.m_TargetLocalScale ?? visual.Transform.LocalScale);
        }
    }
}
