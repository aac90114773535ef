namespace Corvel.QZB;

/// <summary>When all places are filled the child pushes each part home; the last one ends the step.</summary>
public class AddToAnchorsAndAssembleStepView<T> : AddToAnchorsStepView<T>
    where T : AddToAnchorsAndAssembleRecipeStep
{
    public const string ADDED_TO_ANCHOR = StepEvents.AddedToAnchor;
    public const string ASSEMBLE_COMPLETE = StepEvents.Assembled;

    public LineHintAnimation? m_Hint;
    protected Dessert? m_Dessert;
    protected List<AssembleController> m_AssembleControllers = [];
    protected int m_AssembledCount;
    bool _shouldSkipStep;
    RecipeItemAnchor? _changedAnchor;

    bool Assembles => m_RecipeStep!.AssemblingType.Length > 0;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AssembleParts.Forget(m_AssembleControllers, this);
        m_Dessert = null;
    }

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

    /// <summary>What the dish got in such steps before this one, as far back as they belong together.</summary>
    List<string> FindUsedItems()
    {
        List<string> used = [];
        foreach (var step in RecipeManager.Instance.Recipe?.Steps ?? [])
        {
            if (ReferenceEquals(step, m_RecipeStep))
                break;
            if (step is AddToAnchorsAndAssembleRecipeStep { IsContinued: true } earlier)
                used.AddRange(earlier.AddedItems.Keys);
            else if (step is AddToAnchorsAndAssembleRecipeStep)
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

    /// <summary>Who comes back to full places pushes all parts home again.</summary>
    protected override void OnStepStarted()
    {
        if (AreAnchorsFull())
        {
            FindParts();
            ResetAssembling();
        }
        base.OnStepStarted();
    }

    // ---- choosing ----

    /// <summary>What is free; then the largest number that are alike and not home yet. What the child has put there one by one stays.</summary>
    protected override void AddToAllAnchors(ItemContainer container)
    {
        var places = m_Anchors.FindAll(static place => place.IsAvailable);
        if (places.Count == 0)
            places =
            [
                .. m_Anchors
                    .Where(place => place.ItemId != container.ItemID && !IsPushedHome(place) && !IsInHand(place))
                    .GroupBy(static place => place.ItemId)
                    .OrderByDescending(static alike => alike.Count())
                    .Take(1)
                    .SelectMany(static alike => alike),
            ];
        foreach (var place in places)
            LoadAndPlaceItem(container, place);
    }

    static bool IsPushedHome(RecipeItemAnchor? place) => place?.Get<AssembleController>() is { IsAssembled: true };

    static bool IsInHand(RecipeItemAnchor? place) => place?.Get<AssembleController>() is { IsInHand: true };

    protected override bool MayChange(RecipeItemAnchor place) => !IsPushedHome(place) && !IsInHand(place);

    protected override void LoadAndPlaceItem(ItemContainer container, RecipeItemAnchor? anchor)
    {
        string item = container.ItemID ?? "";
        if (!SatisfiesFirstTimeUserExperienceSpecialOrderRequest(item))
        {
            SendEvent(ADD_ITEM_DENIED_EVENT_NAME, null);
            return;
        }
        if (anchor == null || !anchor.IsAvailable && anchor.ItemId == item || m_StepState != eStepState.PLAYING)
            return; // once all is pushed home, nothing comes apart again
        HideNextButton();
        FindParts();
        SetAssembleControllersActive(false); // nothing is pushed home before all places are filled
        _changedAnchor = anchor;
        base.LoadAndPlaceItem(container, anchor);
        anchor.Get<AssembleController>()?.StartHintAnimation();
        SendEvent(ADDED_TO_ANCHOR, item);
    }

    void FindParts()
    {
        if (!Assembles)
            return;
        m_Dessert = DishOfStep as Dessert;
        m_AssembleControllers = GetAssembleControllers(m_Dessert);
        foreach (var part in m_AssembleControllers)
            part.RegisterObserver(this);
    }

    protected virtual List<AssembleController> GetAssembleControllers(Dessert? dessert) =>
        AssembleParts.Of(dessert, m_RecipeStep!.AssemblingType);

    /// <summary>Whatever came home there before, the new thing waits above its place.</summary>
    protected override void OnItemSetToAnchor(string itemID)
    {
        _changedAnchor?.Get<AssembleController>()?.Reset();
        base.OnItemSetToAnchor(itemID);
    }

    protected override void OnAnchorsFull()
    {
        if (!Assembles)
            base.OnAnchorsFull();
        else if (m_AssembleControllers.Count > 0)
            AwaitPushes();
        else
        {
            Log.Error($"The dish has no part of the kind \"{m_RecipeStep!.AssemblingType}\".", Owner);
            OnStepFinish();
        }
    }

    // ---- pushing home ----

    /// <summary>What waits until all places are filled says so.</summary>
    protected override void OnFingerDown(Vector3 finger)
    {
        base.OnFingerDown(finger);
        if (!Assembles || AreAnchorsFull())
            return;
        foreach (var place in m_Anchors)
            if (place.Placed is { } thing && place.Get<BoxShape>() is { } area && DropZones.IsIn(area.Bounds, finger))
                Moves.Refuse(thing.Transform);
    }

    protected virtual void ResetAssembling()
    {
        foreach (var part in m_AssembleControllers)
            part.Reset();
    }

    /// <summary>Something new has come to a place; what was pushed home from another one stays there, or in the hand.</summary>
    void AwaitPushes()
    {
        m_AssembledCount = m_Anchors.Count(IsPushedHome);
        foreach (var part in m_AssembleControllers)
            if (!IsPushedHome(part.Get<RecipeItemAnchor>()) && !part.IsInHand)
                part.Reset();
        SetAssembleControllersActive(true);
        AssembleParts.ShowWay(m_Hint, m_AssembleControllers);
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
        if (++m_AssembledCount != m_AssembleControllers.Count)
            return;
        SendEvent(ASSEMBLE_COMPLETE, null);
        SetAssembleControllersActive(false);
        OnStepFinish();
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
