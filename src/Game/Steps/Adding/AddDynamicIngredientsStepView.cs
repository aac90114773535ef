namespace Corvel.QZB;

/// <summary>A thing chosen in the tray comes in, is put into the bowl and leaves; then the tray opens again, until there is enough.</summary>
public class AddDynamicIngredientsStepView<T> : AddIngredientsStepView<T>, IBakingTrayListener
    where T : AddDynamicIngredientsRecipeStep
{
    public const string EVENT_ON_ITEM_CHOSEN = "ON_ITEM_CHOSEN";
    public const string EVENT_INGREDIENT_SELECTED = StepEvents.IngredientSelected;
    public const string EVENT_INGREDIENT_TAPPED = "INGREDIENT_TAPPED";

    protected IngredientObject? m_SelectedIngredientObject;

    [Authored]
    protected bool _hideTrayOnItemSelection = true;

    protected readonly List<string> m_HiddenItems = [];

    protected override bool IsPartlyDone => m_SelectedIngredientObject != null;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_SelectedIngredientObject = null;
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        ShowTray();
    }

    // ---- the tray ----

    protected virtual void ShowTray()
    {
        if (m_RecipeStep!.IsEnough)
            ShowNextButton();
        OfferTray(() => m_SelectedIngredientObject == null && (m_RecipeStep.AddedItems.Count == 0 || !m_RecipeStep.IsEnough));
    }

    protected virtual void HideTray()
    {
        HideNextButton();
        m_TrayController.Live?.CloseTray();
        PausePrompt();
    }

    /// <summary>A hasty finger still reaches a tray that is closing.</summary>
    bool IsTaken => m_StepState != eStepState.PLAYING || _hideTrayOnItemSelection && m_SelectedIngredientObject != null;

    public virtual void OnItemTouchTap(ItemContainer container)
    {
        if (m_SelectedIngredientObject != null && m_SelectedIngredientObject.IngredientType == container.ItemID)
            return;
        Choose(container.ItemID);
    }

    public virtual void OnItemTouchDrag(ItemContainer container) { }

    public SceneObject? MakeForHand(string item)
    {
        if (
            CustomSceneSetup is not { m_IngredientAnchors: [{ } place, ..] }
            || RecipeAssetsLoader.LoadAssetItem<IngredientObject>(item, m_RecipeStep!.IngredientPrefabPath)?.Owner is not { } thing
        )
            return null;
        thing.Transform.LocalScale = place.LocalScale;
        return thing;
    }

    public virtual bool OnItemTouchDrop(ItemContainer container)
    {
        var before = m_SelectedIngredientObject;
        Choose(container.ItemID);
        if (m_SelectedIngredientObject is not { IsDestroyed: false } chosen || ReferenceEquals(chosen, before))
            return false;
        chosen.ComeFrom(container.Owner);
        if (chosen.IsNearBowl)
            GoIn(chosen);
        return true;
    }

    /// <summary>From where the child has let it go over the bowl; it need not go to the counter first.</summary>
    protected virtual void GoIn(IngredientObject thing)
    {
        thing.m_DisplayPosition = thing.Transform.Position;
        m_ItemPositionner.Live?.DisplaySingleItem(thing, thing.GoIn);
    }

    void Choose(string? item)
    {
        if (item is not { Length: > 0 } || IsTaken)
            return;
        if (!SatisfiesFirstTimeUserExperienceSpecialOrderRequest(item))
        {
            SendEvent(ADD_ITEM_DENIED_EVENT_NAME, null);
            return;
        }
        if (m_RecipeStep!.RemoveUsedFromScrollData)
            m_HiddenItems.Add(item);
        GenerateIngredient(new RecipeIngredient(item, m_RecipeStep.IngredientQuantity, m_RecipeStep.IngredientType, false));
    }

    protected virtual void UpdateHiddenScrollDataItems() => m_TrayController?.TrayDataController?.Hide(m_HiddenItems);

    // ---- the chosen thing ----

    /// <summary>What the document does not name is new to the recipe.</summary>
    protected override void SetupIngredient(IngredientObject thing)
    {
        base.SetupIngredient(thing);
        thing.SetIngredientParameters(m_Bowl, m_RecipeStep, !m_RecipeStep!.ToAddIngredientsList.ContainsKey(thing.IngredientType));
    }

    protected virtual void GenerateIngredient(RecipeIngredient ingredient)
    {
        if (LoadIngredients(ingredient) is not { } thing)
            return; // the tray is still open
        m_SelectedIngredientObject = thing;
        thing.IsActive = false;
        thing.TouchableObject?.IsDraggable = true;
        thing.RegisterObserver(this);
        OnItemGeneration(thing);
    }

    protected virtual void OnItemGeneration(IngredientObject thing)
    {
        if (CustomSceneSetup is { m_IngredientAnchors: [{ } place, ..] })
            RegisterRecipeItem(thing, place, !m_DisplayIngredientOnRight);
        m_ItemPositionner.Live?.DisplaySingleItem(thing);
        if (thing.m_MoveToAnchorOnStart)
            BringOver(thing);
        if (_hideTrayOnItemSelection)
            HideTray();
        AddItem(thing.IngredientType, 1);
        SendEvent(EVENT_INGREDIENT_SELECTED, thing.IngredientType);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not IngredientObject thing)
            return;
        if (argument is RecipeItem.eItemState.DISPLAYED)
            OnIngredientDisplayed(thing);
        else if (argument is RecipeItem.eItemState.HIDDEN)
            OnIngredientHidden(thing);
        else if (argument is TappableIngredientObject.eTappableIngredientAction.Tapped)
            SendEvent(EVENT_INGREDIENT_TAPPED, thing);
    }

    /// <summary>For a hand that carries it in.</summary>
    protected bool IsThingWaiting() => m_SelectedIngredientObject.Live?.TryFindWay(out _, out _) == true;

    protected virtual void OnIngredientDisplayed(IngredientObject thing)
    {
        if (!ReferenceEquals(thing, m_SelectedIngredientObject))
            return;
        SendEvent(EVENT_ON_ITEM_CHOSEN, thing);
        thing.IsActive = !thing.IsUnderWay;
        if (m_RecipeStep!.RemoveUsedFromScrollData)
            UpdateHiddenScrollDataItems();
    }

    protected override void OnIngredientAnimationOver(IngredientObject thing) => m_ItemPositionner.Live?.HideSingleItem(thing);

    protected virtual void OnIngredientHidden(IngredientObject thing)
    {
        UnloadItem(thing);
        if (m_StepState != eStepState.PLAYING)
            return;
        if (ShouldStepFinish())
            OnStepFinish();
        else
            ShowTray();
    }

    protected virtual bool ShouldStepFinish() => MaxIngredientReached();

    protected virtual bool MaxIngredientReached() => m_RecipeStep!.IsFull;

    protected virtual void UnloadItem(IngredientObject thing)
    {
        thing.UnregisterObserver(this);
        UnregisterRecipeItem(thing);
        m_IngredientObjects.Remove(thing);
        if (ReferenceEquals(thing, m_SelectedIngredientObject))
            m_SelectedIngredientObject = null;
        Destroy(thing.Owner);
    }
}

public class AddDynamicIngredientsStepView : AddDynamicIngredientsStepView<AddDynamicIngredientsRecipeStep>;
