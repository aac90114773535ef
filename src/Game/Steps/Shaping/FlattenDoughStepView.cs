using Corvel.QZB.GameEvents;

namespace Corvel;

/// <summary>The child rolls the dough; when it is flat, the step is over.</summary>
public class FlattenDoughStepView : RecipeStepView<FlattenDoughRecipeStep>
{
    RollingPin? _rollingPin;

    protected override void OnWake()
    {
        base.OnWake();
        GameEventDispatcher.AddEventHandler<DoughFlattenedEvent>(OnDoughFlattened);
    }

    protected override void OnDestroyed()
    {
        GameEventDispatcher.RemoveEventHandler<DoughFlattenedEvent>(OnDoughFlattened);
        _rollingPin.Live?.UnregisterObserver(this);
        base.OnDestroyed();
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        if (DishOfStep is not { } dish)
            return;
        dish.Owner.Active = true;
        if (SceneSetup is FlattenDoughSceneSetup { DoughAnchor: { } place })
            RegisterRecipeItem(dish, place);
        else
            dish.Transform.Position = default;
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        if (appliance is RollingPin pin && SceneSetup is FlattenDoughSceneSetup { RollingPinAnchor: { } place })
        {
            _rollingPin = pin;
            BringTool(pin, place);
        }
        base.InitAppliance(appliance);
    }

    void OnDoughFlattened(DoughFlattenedEvent flattened)
    {
        GameEventDispatcher.RemoveEventHandler<DoughFlattenedEvent>(OnDoughFlattened);
        _rollingPin.Live?.DisableInteraction();
        OnNextStep();
    }
}
