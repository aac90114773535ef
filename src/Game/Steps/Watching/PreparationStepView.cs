/*
 * Waits for a PreparationEvent and then finishes the step. OnStart subscribes, LoadStep takes the
 * step's dish as a Dessert and registers it at the scene's anchor, and the event ends in
 * OnStepFinished. If the dish is no Dessert, OnStepStarted passes the step by.
 */
using Corvel.QZB.GameEvents;

namespace Corvel;

/// <summary>The dish is prepared on the table; it says itself when it is done.</summary>
public class PreparationStepView<T> : QZB.RecipeStepView<T>
    where T : QZB.PreparationRecipeStep
{
    QZB.Dessert? _dessert;
    PreparationSceneSetup? CustomSceneSetup => SceneSetup as PreparationSceneSetup;

    protected override void OnStart()
    {
        base.OnStart();
        GameEventDispatcher.AddEventHandler<PreparationEvent>(OnStepFinished);
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        _dessert = DishOfStep as QZB.Dessert;
        if (_dessert == null)
            return;
        _dessert.RegisterObserver(this);
        // Without the special setup or its anchor the dessert is observed but not registered.
        if (CustomSceneSetup?.DessertAnchor is { } anchor)
            RegisterRecipeItem(_dessert, anchor);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (_dessert == null)
            PassBy(); // nobody could ever say that it is done
    }

    void OnStepFinished(PreparationEvent evt)
    {
        // Unsubscribes first, so that a second event cannot finish the step again.
        GameEventDispatcher.RemoveEventHandler<PreparationEvent>(OnStepFinished);
        if (m_RecipeStep is { HideOnEnd: true } && _dessert != null)
            _dessert.m_ShouldHideOnNextStep = true;
        OnStepFinish();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _dessert.Live?.UnregisterObserver(this);
        // Covers a view that goes away before the event came.
        GameEventDispatcher.RemoveEventHandler<PreparationEvent>(OnStepFinished);
    }
}

public class PreparationStepView : PreparationStepView<QZB.PreparationRecipeStep>;
