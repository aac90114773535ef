using Corvel.Sprites;

namespace Corvel.QZB
{
    /// <summary>Its white and its yolk are drawn out into streaks, which blend with the batter.</summary>
    public class EggSpecialIngredient : SpecialIngredient
    {
        const float MostDrawnOut = 0.05f;
        const float BlendsFrom = 0.15f;
        const float BlendsTo = 0.75f;

        readonly List<(Transform Egg, Streak[] Parts)> _eggs = [];
        CarriedRound? _stirred;

        /// <summary>The egg may still be spreading: the size that it grows to counts, in this bowl's measure.</summary>
        public override void AddIngredientVisual(SceneObject? visual)
        {
            if (visual == null)
                return;
            float before = visual.Transform.LocalScale.X;
            base.AddIngredientVisual(visual);
            visual.Get<EggSlideAnimation>()?.MeasureAnew(visual.Transform.LocalScale.X / before);
            _eggs.Add((visual.Transform, [.. visual.GetAllInChildren<CorvelSprite>(true).Select(static part => new Streak(part))]));
            _stirred = GetInParents<CarriedRound>();
        }

        public override void OnMixed(float ratio)
        {
            m_MixedRatio = MathF.Max(ratio, m_MixedRatio);
            ShowStreaks();
        }

        /// <summary>They are also carried round when the hand rests.</summary>
        protected override void OnLateFrame()
        {
            if (m_MixedRatio is > 0 and < 1)
                ShowStreaks();
        }

        void ShowStreaks()
        {
            float alpha = Numbers.Clamp01((BlendsTo - m_MixedRatio) / (BlendsTo - BlendsFrom));
            foreach (var (egg, parts) in _eggs)
            foreach (var part in parts)
            {
                part.Alpha = alpha;
                part.DrawOut(Transform, egg.LocalPosition, _stirred.Live?.Flatness ?? 1, m_MixedRatio * MostDrawnOut);
            }
        }
    }
}
