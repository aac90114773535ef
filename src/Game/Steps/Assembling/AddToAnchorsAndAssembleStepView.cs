using Corvel.Advertising.Helpers;

namespace Corvel.QZB;

/// <summary>When all places are filled the child pushes each part home; the last one ends the step.</summary>
public class AddToAnchorsAndAssembleStepView<T> : AddToAnchorsStepView<T>
    where T : AddToAnchorsAndAssembleRecipeStep
{
    public const string ADDED_TO_ANCHOR = StepEvents.AddedToAnchor;
    public const string ASSEMBLE_COMPLETE = StepEvents.Assembled;

    const float TimeToLook = 0.5f;

    /// <summary>What the dish got in earlier steps.</summary>
    static readonly List<string> _hiddenItems = [];

    static AddToAnchorsAndAssembleStepView() => Statics.OnReset(_hiddenItems.Clear);

    public LineHintAnimation? m_Hint;
    protected Dessert? m_Dessert;
    protected List<AssembleController> m_AssembleControllers = [];
    protected int m_AssembledCount;
    bool _shouldSkipStep;
    float _timeToLook;
    string _itemID = "";
    RecipeItemAnchor? _changedAnchor;

    bool Assembles => m_RecipeStep!.AssemblingType.Length > 0;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (!FlowManager.IsInstanceNull && FlowManager.Instance.LastUsedActionKey == GameConstants.GO_TO_MAIN_MENU_ACTION)
            _hiddenItems.Clear();
    }

    protected override void OnAppPaused(bool isPaused)
    {
        if (isPaused && !TouchManager.IsInstanceNull)
            TouchManager.Instance.CancelAllTouches();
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

    protected virtual void UpdateHiddenScrollDataItems()
    {
        if (m_TrayController?.TrayDataController is not { CurrentScrollData: BakingInGameScrollData list } tray)
        {
            Log.Error("InGameScrollData is null.", Owner);
            return;
        }
        list.HiddenItems = _hiddenItems;
        list.FeedComponentList();
        tray.m_ScrollItemController?.ResetScrollController();
    }

    public override void OnViewOpened()
    {
        if (RecipeManager.Instance.Recipe?.RecipeName == "Sandwich")
            AdvertisementHelper.ShowAdvertisement("Activity");
        base.OnViewOpened();
        if (_shouldSkipStep)
            OnStepFinish();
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
        anchor.Get<AssembleController>()?.StartHintAnimation();
        _itemID = item;
        SendEvent(ADDED_TO_ANCHOR, item);
    }

    /// <summary>A tap exchanges only what has not been pushed home.</summary>
    protected override void AddToAllAnchors(ItemContainer container)
    {
        foreach (var anchor in m_Anchors)
            if (anchor.Live?.Get<AssembleController>() is not { IsAssembled: true })
                LoadAndPlaceItem(container, anchor);
    }

    /// <summary>Dropped onto the dish, it is on.</summary>
    protected override bool CheckAndSetOverAnchor(ItemContainer container)
    {
        var at = container.Transform.Position;
        if (FindPlaceNear(at) is not { } place)
            return base.CheckAndSetOverAnchor(container);
        LoadAndPlaceItem(container, place);
        place.Land(container.Owner, place.Get<SnapToAnchorAssembleController>()!.PushHome);
        return true;
    }

    /// <summary>While one is free, nothing is taken out of another.</summary>
    RecipeItemAnchor? FindPlaceNear(Vector3 at)
    {
        float reach = ReachAt(at);
        return m_Anchors
            .Where(place =>
                place.Live?.Get<SnapToAnchorAssembleController>() != null
                && place.Get<BoxShape>() is { } shape
                && DropZones.Distance(shape.Bounds, at) <= reach
            )
            .OrderBy(static place => !place.IsAvailable)
            .ThenBy(place => Vector2.Distance(place.Get<AssembleController>()!.AssembledAnchor?.Transform.Position ?? at, at))
            .FirstOrDefault();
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
        SetHintActive(true);
        m_AssembledCount = m_AssembleControllers.Count(static part => part.IsAssembled);
        (m_Dessert as Sandwich)?.ResetCocktailPickHeightClippers();
    }

    /// <summary>The arrow waits for something that can be pushed.</summary>
    protected override void OnDisplayCompleted()
    {
        base.OnDisplayCompleted();
        SetAssembleControllersActive(true);
        SetHintActive(m_AssembleControllers.Count > 0 && AreAnchorsFull());
    }

    protected virtual void SetAssembleControllersActive(bool enabled) => AssembleParts.SetActive(m_AssembleControllers, enabled);

    /// <summary>Parts, or what was put into them, may show their way themselves.</summary>
    protected virtual void SetHintActive(bool enabled) =>
        AssembleParts.ShowHint(
            m_Hint,
            enabled && !m_AssembleControllers.Exists(static p => p.m_HintAnimation != null || p.GetInChildren<HintAnimation>(true) != null)
        );

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not AssembleController)
            return;
        if (argument is AssembleController.eAssemblingEvent.ASSEMBLED)
            OnAssembleControllerAssembled();
        else if (argument is AssembleController.eAssemblingEvent.ASSEMBLING)
            OnAssembleControllerAssembling();
        else if (argument is AssembleController.eAssemblingEvent.RELEASED)
            SetHintActive(true);
    }

    protected virtual void OnAssembleControllerAssembling() => SetHintActive(false);

    protected virtual void OnAssembleControllerAssembled()
    {
        m_AssembledCount++;
        if (!m_RecipeStep!.ExcludePreviousIngredient || m_RecipeStep.ClearHiddenList)
            _hiddenItems.Clear();
        else
            _hiddenItems.Add(_itemID);
        if (m_AssembledCount != m_AssembleControllers.Count)
        {
            SetHintActive(true);
            return;
        }
        SendEvent(ASSEMBLE_COMPLETE, null);
        SetAssembleControllersActive(false);
        if (m_RecipeStep is not { TakeRecipePhoto: true })
        {
            OnStepFinish();
            return;
        }
        m_TrayController.Live?.CloseTray();
        _timeToLook = TimeToLook;
    }

    /// <summary>A finished dish is looked at before it is carried away.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (_timeToLook <= 0 || PauseManager.Instance.IsPaused)
            return;
        _timeToLook -= Time.Delta;
        if (_timeToLook <= 0 && m_StepState == eStepState.PLAYING)
            OnStepFinish();
    }

    // ---- away and back ----

    protected override void OnStepFinish()
    {
        base.OnStepFinish();
        if (m_RecipeStep is { ClearHiddenList: true })
            _hiddenItems.Clear();
    }

    protected override void OnPreviousStep()
    {
        ResetAssembling();
        SetHintActive(false);
        base.OnPreviousStep();
    }

    /// <summary>A child who comes back decides anew whether to skip, and may take again what this step and later ones had put on.</summary>
    protected override void Reset()
    {
        base.Reset();
        if (m_RecipeStep is null)
            return;
        if (m_RecipeStep.CanSkip)
            SaveManager.Instance.Save(NextButtonSaveKey, false);
        _hiddenItems.Clear();
        foreach (var step in RecipeManager.Instance.Recipe?.Steps ?? [])
        {
            if (ReferenceEquals(step, m_RecipeStep))
                return;
            if (step is AddToAnchorsAndAssembleRecipeStep { ExcludePreviousIngredient: true, ClearHiddenList: false } earlier)
                _hiddenItems.AddRange(earlier.AddedItems.Keys);
            else
                _hiddenItems.Clear();
        }
    }
}

public class AddToAnchorsAndAssembleStepView : AddToAnchorsAndAssembleStepView<AddToAnchorsAndAssembleRecipeStep>;
