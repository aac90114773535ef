/*
 * Lifts the pizza when the step begins and lowers it to its resting place when the step ends.
 */
using Corvel.QZB.Steps;

namespace Corvel;

/// <summary>The pizza waits above until there is a plate under it.</summary>
[Authored]
public class PizzaPlateStep : IStep
{
    const float LiftTime = 0.4f;

    [Authored]
    Transform? _pizzaVisual;

    [Authored]
    float _pizzaTopPosition = 400;

    [Authored]
    float _pizzaFallDuration = 0.5f;

    public void OnBegin() => Move(_pizzaTopPosition, LiftTime);

    public void OnEnd() => Move(0, _pizzaFallDuration);

    void Move(float height, float seconds)
    {
        if (_pizzaVisual == null)
            return;
        // Stops a lift that is still under way, so that it does not pull against the fall.
        Tweens.Kill(_pizzaVisual);
        Tweens.MoveLocally(_pizzaVisual, new Vector3(0, height), seconds).Ease(Ease.OutQuad).With(_pizzaVisual);
    }

    /// <summary>
    /// True during the lift as well; Pizza.IsReadyToExit waits for either to finish.
    /// </summary>
    public bool IsFalling => _pizzaVisual != null && Tweens.IsTweening(_pizzaVisual);

    public void Undo()
    {
        if (_pizzaVisual == null)
            return;
        Tweens.Kill(_pizzaVisual);
        _pizzaVisual.LocalPosition = default;
    }
}
