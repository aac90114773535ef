/*
 * Fades in the cheese on the pizza while this ingredient is landing, and completes it when the
 * drop is done.
 */
namespace Corvel.QZB.Desserts;

/// <summary>Grated cheese stays where it lands.</summary>
public class CheeseRain : DroppableIngredient
{
    const float CoveringSeconds = 1;
    Pizza? _pizza;

    public override void Init(Vector3 target, float width, Transform? parent)
    {
        base.Init(target, width, parent);
        _pizza = parent?.GetInParents<Pizza>(true);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!IsLanding || _pizza == null || PauseManager.Instance.IsPaused)
            return;
        // Adds the share of a second that has passed: a frame of 0.02 s adds 0.02, up to 1.
        if (FlowManager.Instance.CurrentView is { State: ViewStateId.Opened })
            _pizza.Cheese = MathF.Min(1, _pizza.Cheese + Time.Delta / CoveringSeconds);
    }

    protected override void OnDropCompleted()
    {
        // However far the fade has come, the cheese is now full.
        _pizza.Live?.Cheese = 1;
        base.OnDropCompleted();
    }
}
