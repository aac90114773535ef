using Corvel.QZB.Steps;

namespace Corvel
{
    /// <summary>The pizza waits above until there is a plate under it.</summary>
    [Authored]
    public class PizzaPlateStep : IStep
    {
        [Authored]
        Transform? _pizzaVisual;

        [Authored]
        float _pizzaTopPosition = 400;

        [Authored]
        float _pizzaFallDuration = 0.5f;

        public void OnBegin() => _pizzaVisual.Live?.LocalPosition = new Vector3(0, _pizzaTopPosition);

        public void OnEnd()
        {
            if (_pizzaVisual != null)
                Tweens.MoveLocally(_pizzaVisual, default, _pizzaFallDuration).Ease(Ease.OutQuad).With(_pizzaVisual);
        }

        public bool IsFalling => _pizzaVisual != null && Tweens.IsTweening(_pizzaVisual);

        public void Restore()
        {
            if (_pizzaVisual == null)
                return;
            Tweens.Kill(_pizzaVisual);
            _pizzaVisual.LocalPosition = default;
        }
    }
}
