/*
 * Leads a recipe step in which the dish or an appliance is dipped once. OnStepViewLoaded or
 * InitAppliance picks the object through Choose, and OnStepStarted gives its DippingController the
 * bowl and listens to it. On DIP_COMPLETED the view shows the coating and tells the bowl; on
 * DIP_SEQUENCE_COMPLETED it finishes the step. OnStepChanged ends the listening.
 */
namespace Corvel.QZB;

/// <summary>The dish, or a tool, is dipped into a bowl and comes out coated.</summary>
public class DippingStepView<T> : RecipeStepView<T>
    where T : DippingRecipeStep
{
    public const string DIP_COMPLETED = "DIP_COMPLETED";

    protected Bowl? m_Bowl;
    protected Dessert? m_Dessert;
    protected RecipeItem? m_DippableObject;
    DippingController? _dipping;

    DippingSceneSetup? Setup => SceneSetup as DippingSceneSetup;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Bowl = null;
        m_Dessert = null;
        m_DippableObject = null;
        _dipping = null;
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (m_RecipeStep is not { } step)
            return;
        m_Bowl = BowlOfStep;
        m_Dessert = DishOfStep as Dessert;
        // Done before the scene setup is looked at, so a dip works without one, and before the
        // dish is placed, because Choose resets the part.
        if (!step.UseApplianceForDipping)
            Choose(m_Dessert);
        if (Setup is not { } setup)
            return;
        if (m_Dessert != null && setup.m_DessertAnchor is { } dish)
            RegisterRecipeItem(m_Dessert, dish, false);
        if (m_Bowl != null && setup.m_BowlAnchor is { } bowl)
            RegisterRecipeItem(m_Bowl, bowl, true, setup.m_MoveBowlIntoScene);
    }

    void Choose(RecipeItem? item)
    {
        if (item is not IDippable dippable)
            return;
        m_DippableObject = item;
        // A coating left from before would make IsDipped true, and the controller would then take
        // a missed carry for a finished dip.
        dippable.HideDippingLayer();
        item.Get<DippingController>()?.Reset();
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        if (m_RecipeStep!.UseApplianceForDipping && appliance is IDippable)
        {
            Choose(appliance);
            appliance.Owner.Active = false; // it slides in
            if (Setup?.m_ApplianceAnchor is { } place)
                RegisterRecipeItem(appliance, place, false);
            m_ItemPositionner.Live?.DisplaySingleItem(appliance);
        }
        base.InitAppliance(appliance);
    }

    protected override void OnItemDisplayStarted()
    {
        base.OnItemDisplayStarted();
        // Keeps the dish from being picked up early. The controller's Init makes it active again
        // if the dish is what gets dipped.
        m_Dessert?.GetInChildren<BakingTouchableObject>(true)?.IsActive = false;
    }

    /// <summary>The tool may come later than the view, out of the menu.</summary>
    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_DippableObject != null && m_DippableObject.Get<DippingController>() is { } dipping)
        {
            // Kept so that OnStepChanged unregisters from this same controller.
            _dipping = dipping;
            dipping.Init(m_Bowl);
            dipping.RegisterObserver(this);
        }
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // A controller may also send eDippingState values, which are of no concern here.
        if (subject is not DippingController || argument is not DippingController.eDippingEvent what)
            return;
        if (what == DippingController.eDippingEvent.DIP_COMPLETED)
        {
            OnDipping();
            SendEvent(DIP_COMPLETED, null);
        }
        else if (what == DippingController.eDippingEvent.DIP_SEQUENCE_COMPLETED)
            OnDippingSequenceCompleted();
    }

    protected virtual void OnDipping()
    {
        // The tint is read before OnObjectDipped, in which the bowl may change.
        if (m_DippableObject is IDippable dippable && m_Bowl != null)
            dippable.RevealDippingLayer(m_Bowl.GetAverageTint());
        if (m_Bowl is IDippingContainer bowl)
            bowl.OnObjectDipped();
    }

    protected virtual void OnDippingSequenceCompleted() => OnStepFinish();

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        if (_dipping == null)
            return;
        // Comes first, so that a dip still running to its end cannot finish the step through this
        // view.
        _dipping.UnregisterObserver(this);
        _dipping.OnStepChange();
    }

    protected override void Reset()
    {
        base.Reset();
        if (m_DippableObject is IDippable dippable)
            dippable.HideDippingLayer();
    }
}

public class DippingStepView : DippingStepView<DippingRecipeStep>;
