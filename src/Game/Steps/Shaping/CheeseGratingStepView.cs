using Corvel.QZB.GameEvents;

namespace Corvel.QZB;

/// <summary>The child rubs a block of cheese away into a bowl.</summary>
public class CheeseGratingStepView<T> : RecipeStepView<T>
    where T : CheeseGratingRecipeStep
{
    const float TimeToFall = 0.4f; // of the last shreds, before the bowl leaves

    CheeseGraterTool? _cheeseGrater;
    protected CheeseBowl? m_Bowl;

    CheeseGratingSceneSetup? Setup => SceneSetup as CheeseGratingSceneSetup;

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_RecipeStep is null)
            return;
        m_Bowl = BowlOfStep as CheeseBowl;
        m_Bowl.Live?.AddCheese(0); // a child who comes back grates anew
        GameEventDispatcher.AddEventHandler<CheeseGratingEvent>(OnCheeseGrating);
        GameEventDispatcher.AddEventHandler<CheeseShreddedEvent>(OnCheeseShreddedEvent);
    }

    protected override void OnDestroyed()
    {
        GameEventDispatcher.RemoveEventHandler<CheeseGratingEvent>(OnCheeseGrating);
        GameEventDispatcher.RemoveEventHandler<CheeseShreddedEvent>(OnCheeseShreddedEvent);
        _cheeseGrater.Live?.UnregisterObserver(this);
        base.OnDestroyed();
    }

    public override void StartOpeningSequence()
    {
        if (m_Bowl != null && Setup?.BowlAnchor is { } place)
            RegisterRecipeItem(m_Bowl, place, false);
        base.StartOpeningSequence();
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        if (appliance is CheeseGraterTool grater && Setup?.CheeseGraterAnchor is { } place)
        {
            _cheeseGrater = grater;
            BringTool(grater, place);
        }
        base.InitAppliance(appliance);
    }

    protected virtual void OnCheeseGrating(CheeseGratingEvent cheeseGratingEvent) => m_Bowl.Live?.AddCheese(cheeseGratingEvent.Ratio);

    protected virtual void OnCheeseShreddedEvent(CheeseShreddedEvent cheeseShreddedEvent)
    {
        GameEventDispatcher.RemoveEventHandler<CheeseShreddedEvent>(OnCheeseShreddedEvent);
        if (_cheeseGrater != null)
        {
            _cheeseGrater.DisableInteraction();
            _cheeseGrater.m_DisplayedFromLeftSide = true; // and leaves there
        }
        After(TimeToFall, OnNextStep);
    }
}

public class CheeseGratingStepView : CheeseGratingStepView<CheeseGratingRecipeStep>;
