namespace Corvel.QZB;

/// <summary>
/// What was put above the dish sinks onto it after a moment, unless the child pushes it down itself. Then there may still come something
/// else in its place, until the child goes on. Only what leaves a trace waits for the child's hand, and ends the step.
/// </summary>
public class AddToAnchorsAndAssembleStepView<T> : AddToAnchorsStepView<T>
    where T : AddToAnchorsAndAssembleRecipeStep
{
    public const string ADDED_TO_ANCHOR = StepEvents.AddedToAnchor;
    public const string ASSEMBLE_COMPLETE = StepEvents.Assembled;

    const float TimeToSink = 0.8f;
    const float BetweenParts = 0.15f;

    protected Dessert? m_Dessert;
    protected List<AssembleController> m_AssembleControllers = [];
    protected int m_AssembledCount;
    bool _shouldSkipStep;
    Hesitation _hesitation;
    int _sunk;
    RecipeItemAnchor? _changedAnchor;

    bool Assembles => m_RecipeStep!.AssemblingType.Length > 0;
    bool IsForGood => m_Anchors.Exists(static place => place.Live?.IsForGood == true);

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_RecipeStep is null)
            return;
        if (m_RecipeStep.ExcludePreviousIngredient)
            UpdateHiddenScrollDataItems();
        if (!m_RecipeStep.CanSkip)
            return;
        _shouldSkipStep = SaveManager.Instance.Load(NextButtonSaveKey, false);
        if (!_shouldSkipStep)
            ShowNextButton();
    }

    protected virtual void UpdateHiddenScrollDataItems() => m_TrayController?.TrayDataController?.Hide(FindUsedItems());

    /// <summary>What the dish got in the steps right before this one, as far back as they belong together.</summary>
    List<string> FindUsedItems()
    {
        List<string> used = [];
        foreach (var step in RecipeManager.Instance.Recipe?.Steps ?? [])
        {
            if (ReferenceEquals(step, m_RecipeStep))
                break;
            if (step is AddToAnchorsAndAssembleRecipeStep { IsContinued: true } earlier)
                used.AddRange(earlier.AddedItems.Keys);
            else
                used.Clear();
        }
        return used;
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        if (_shouldSkipStep)
            PassBy();
    }

    // ---- choosing ----

    protected override void LoadAndPlaceItem(ItemContainer container, RecipeItemAnchor? anchor)
    {
        string item = container.ItemID ?? "";
        if (!SatisfiesFirstTimeUserExperienceSpecialOrderRequest(item))
        {
            SendEvent(ADD_ITEM_DENIED_EVENT_NAME, null);
            return;
        }
        if (anchor == null || !anchor.IsAvailable && anchor.ItemId == item)
            return;
        HideNextButton();
        if (Assembles)
        {
            m_Dessert = RecipeManager.Instance.DessertsInRecipe?.GetValueOrDefault(m_RecipeStep!.RecipeStepDessert()) as Dessert;
            m_AssembleControllers = GetAssembleControllers(m_Dessert);
            foreach (var part in m_AssembleControllers)
                part.RegisterObserver(this);
        }
        _changedAnchor = anchor;
        base.LoadAndPlaceItem(container, anchor);
        (m_Dessert as Sandwich)?.ResetCocktailPickHeightClippers(); // dropped, it goes in before the others come
        SendEvent(ADDED_TO_ANCHOR, item);
    }

    /// <summary>A tap exchanges what has not come home; when all have, all of them.</summary>
    protected override void AddToAllAnchors(ItemContainer container)
    {
        var changing = m_Anchors.FindAll(static place => place.Live?.Get<AssembleController>() is not { IsAssembled: true });
        foreach (var anchor in changing.Count > 0 ? changing : m_Anchors)
            LoadAndPlaceItem(container, anchor);
    }

    /// <summary>Dropped onto the dish, it is on.</summary>
    protected override bool CheckAndSetOverAnchor(ItemContainer container)
    {
        if (FindPlaceNear(container.Transform.Position) is not { } place || place.Get<SnapToAnchorAssembleController>() is not { } part)
            return base.CheckAndSetOverAnchor(container);
        LoadAndPlaceItem(container, place);
        place.Land(container.Owner, part.PushHome);
        return true;
    }

    /// <summary>Who taps on a part that is still coming has pushed it.</summary>
    protected override void OnIdleTouch(TouchEvent evt)
    {
        var at = TouchPoints.Of(evt);
        foreach (var place in m_Anchors)
            if (
                place.Live?.Get<SnapToAnchorAssembleController>() is { } part
                && place.Get<BoxShape>() is { } shape
                && DropZones.IsNear(shape.Bounds, at)
                && place.TryAwait(part.PushHome)
            )
                return;
        base.OnIdleTouch(evt);
    }

    protected virtual List<AssembleController> GetAssembleControllers(Dessert? dessert) =>
        AssembleParts.Of(dessert, m_RecipeStep!.AssemblingType);

    protected override void OnAnchorsFull()
    {
        if (!Assembles)
            base.OnAnchorsFull();
        else if (m_AssembleControllers.Count > 0)
            ResetAssembling(m_AssembleControllers.FindAll(part => !StaysHome(part)));
        else
        {
            Log.Error($"The dish has no part of the kind \"{m_RecipeStep!.AssemblingType}\".", Owner);
            OnStepFinish();
        }
    }

    // ---- pushing home ----

    protected virtual void ResetAssembling() => ResetAssembling(m_AssembleControllers);

    /// <summary>What the child has pushed home stays there, whatever the other places get.</summary>
    bool StaysHome(AssembleController part) => part.IsAssembled && part.Get<RecipeItemAnchor>() is { } anchor && anchor != _changedAnchor;

    void ResetAssembling(List<AssembleController> parts)
    {
        if (m_Dessert == null)
            return;
        foreach (var part in parts)
            part.Reset();
        SetAssembleControllersActive(true);
        m_AssembledCount = m_AssembleControllers.Count(static part => part.IsAssembled);
        (m_Dessert as Sandwich)?.ResetCocktailPickHeightClippers();
    }

    protected override void OnDisplayCompleted()
    {
        base.OnDisplayCompleted();
        SetAssembleControllersActive(true);
    }

    protected virtual void SetAssembleControllersActive(bool enabled) => AssembleParts.SetActive(m_AssembleControllers, enabled);

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is AssembleController && argument is AssembleController.eAssemblingEvent.ASSEMBLED)
            OnAssembleControllerAssembled();
    }

    protected virtual void OnAssembleControllerAssembled()
    {
        m_AssembledCount++;
        if (m_AssembledCount != m_AssembleControllers.Count)
            return;
        SendEvent(ASSEMBLE_COMPLETE, null);
        SetAssembleControllersActive(false);
        if (IsForGood || m_RecipeStep!.IsContinued)
            OnStepFinish();
        else
            ShowNextButton();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PauseManager.Instance.IsPaused || IsForGood)
            return;
        var hovering = FindHoveringPart();
        float rested = _hesitation.Measure(hovering != null);
        if (rested == 0)
            _sunk = 0;
        else if (rested >= TimeToSink + _sunk * BetweenParts)
        {
            _sunk++;
            hovering!.PushHome();
        }
    }

    SnapToAnchorAssembleController? FindHoveringPart()
    {
        foreach (var part in m_AssembleControllers)
            if (part is SnapToAnchorAssembleController { IsDestroyed: false, IsHandAwaited: true } hovering)
                return hovering;
        return null;
    }

    // ---- away and back ----

    protected override void OnPreviousStep()
    {
        ResetAssembling();
        base.OnPreviousStep();
    }

    /// <summary>A child who comes back decides anew whether to skip.</summary>
    protected override void Reset()
    {
        base.Reset();
        if (m_RecipeStep is { CanSkip: true })
            SaveManager.Instance.Save(NextButtonSaveKey, false);
    }
}

public class AddToAnchorsAndAssembleStepView : AddToAnchorsAndAssembleStepView<AddToAnchorsAndAssembleRecipeStep>;
