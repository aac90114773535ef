namespace Corvel.QZB;

/// <summary>A tap puts a thing from the tray into the next free place; dropped, it goes where it falls.</summary>
public class AddToAnchorsStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : AddToAnchorsRecipeStep
{
    public const string ANCHOR_ITEM_FINALIZED = "ANCHOR_ITEM_FINALIZED";
    public const string Choose = "Choose";
    public const string AnchorObject = "AnchorObject";

    public List<SoundClip> m_RandomItemSetSFX = [];
    protected readonly List<RecipeItemAnchor> m_Anchors = [];
    protected int m_CurrentAnchorId;

    protected AddToAnchorsSceneSetup? CustomSceneSetup => SceneSetup as AddToAnchorsSceneSetup;

    public override bool HasCompletedSpecialOrderRequest() => true;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Anchors.Clear();
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (m_RecipeStep is null || Dish is not { } dish)
            return;
        if (CustomSceneSetup?.m_AnchorContainerAnchor is { } place)
            RegisterRecipeItem(dish, place.Transform);
        foreach (var anchor in dish.GetAllInChildren<RecipeItemAnchor>(true))
            if (anchor.AnchorType == m_RecipeStep.AnchorType)
                anchor.AwaitItem();
    }

    protected RecipeItem? Dish => RecipeManager.Instance.GetRecipeItem(m_RecipeStep!.RetrieveComponentIDByTag(AnchorObject));

    protected override void OnItemDisplayStarted()
    {
        base.OnItemDisplayStarted();
        if (m_Anchors.Count == 0)
            FindAnchors();
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_TrayController == null)
            Log.Error("m_TrayController is null.", Owner);
        OfferTray(() => !AreAnchorsFull());
        Prompt(Choose);
        if (m_Anchors.Count == 0)
        {
            Log.Error($"The dish has no place of the kind \"{m_RecipeStep!.AnchorType}\".", Owner);
            PassBy();
        }
        else if (AreAnchorsFull())
            OnAnchorsFull(); // the child has come back to what it had put there
    }

    protected virtual void FindAnchors() => FindAnchors(m_RecipeStep!.AnchorType, m_Anchors);

    /// <summary>For a child who comes back the dish is still hidden, but has to be emptied.</summary>
    protected void FindAnchors(string? type, List<RecipeItemAnchor> into)
    {
        IEnumerable<RecipeItemAnchor> anchors = Dish is { Owner.ActiveInScene: false } hidden
            ? hidden.GetAllInChildren<RecipeItemAnchor>(true)
            : SceneObject.FindAll<RecipeItemAnchor>();
        foreach (var anchor in anchors)
            if (anchor.AnchorType == type)
                into.Add(anchor);
    }

    // ---- the tray ----

    public virtual void OnItemTouchTap(ItemContainer container)
    {
        if (m_RecipeStep!.UseSameItemForAllAnchors)
            AddToAllAnchors(container);
        else
            LoadAndPlaceItem(container, FindAvailableAnchor());
        ResumePrompt();
    }

    public virtual void OnItemTouchDrag(ItemContainer container) { }

    public SceneObject? MakeForHand(string item) => m_Anchors is [{ IsDestroyed: false } place, ..] ? place.Show(LoadItem(item)) : null;

    public virtual bool OnItemTouchDrop(ItemContainer container)
    {
        ResumePrompt();
        if (CheckAndSetOverAnchor(container))
            return true;
        m_TrayController.Live?.HighlightChosen(m_RecipeStep!.SelectedItem);
        return false;
    }

    protected virtual void AddToAllAnchors(ItemContainer container)
    {
        foreach (var anchor in m_Anchors)
            LoadAndPlaceItem(container, anchor);
    }

    /// <summary>When all are taken, one after the other gets something new.</summary>
    protected virtual RecipeItemAnchor? FindAvailableAnchor() => FindAvailableAnchor(m_Anchors, ref m_CurrentAnchorId);

    protected static RecipeItemAnchor? FindAvailableAnchor(List<RecipeItemAnchor> anchors, ref int current)
    {
        if (anchors.Find(static place => place is { IsDestroyed: false, IsAvailable: true }) is { } free)
            return free;
        if (anchors.Count == 0)
            return null;
        int next = current < anchors.Count ? current : 0;
        current = next + 1;
        return anchors[next];
    }

    protected virtual bool AreAnchorsFull() => !m_Anchors.Exists(a => a != null && a.IsAvailable);

    protected virtual bool CheckAndSetOverAnchor(ItemContainer container)
    {
        var drop = container.Transform.Position;
        var place = m_Anchors.Find(place => place.Live?.Get<BoxShape>() is { } area && DropZones.IsIn(area.Bounds, drop))
            ?? FindCatching(drop, static place => place.IsAvailable)
            ?? FindCatching(drop, MayChange);
        if (place is null)
            return false;
        LoadAndPlaceItem(container, place);
        place.Land(container.Owner);
        return true;
    }

    RecipeItemAnchor? FindCatching(Vector3 drop, Predicate<RecipeItemAnchor> isMeant) =>
        FreePlaces.Choose(m_Anchors, drop, place => place.Live?.Catches(drop) == true && isMeant(place) ? place.Transform.Position : null);

    /// <summary>Whether something else may come there though the child has not dropped it right on it.</summary>
    protected virtual bool MayChange(RecipeItemAnchor place) => true;

    protected virtual void LoadAndPlaceItem(ItemContainer container, RecipeItemAnchor? anchor) =>
        PlaceItem(container.ItemID ?? "", anchor, LoadItem);

    protected void PlaceItem(string itemID, RecipeItemAnchor? anchor, Func<string, object?> load)
    {
        if (anchor == null || !anchor.IsAvailable && anchor.ItemId == itemID)
            return; // small hands tap twice
        if (!anchor.IsAvailable) // an empty one still knows what it had
        {
            if (m_RecipeStep!.AddToRecipeManager)
                UnregisterToRecipeManager(anchor.ItemId, anchor.Item);
            RemoveItem(anchor.ItemId, 1);
            anchor.RemoveItem();
        }
        if (load(itemID) is not { } item)
            return;
        anchor.SetItem(itemID, item);
        OnItemSetToAnchor(anchor.ItemId);
        AddItem(anchor.ItemId, 1);
        if (m_RecipeStep!.AddToRecipeManager)
            RegisterToRecipeManager(anchor.ItemId, item);
    }

    protected virtual object? LoadItem(string itemName) => LoadItem(itemName, m_RecipeStep!.ItemPrefabPath);

    protected object? LoadItem(string itemName, string folder) =>
        itemName.Length == 0 ? null
        : m_RecipeStep!.ItemType is { } type ? RecipeAssetsLoader.LoadAssetItem(type, itemName, folder)
        : RecipeAssetsLoader.LoadAsset(null, itemName, folder);

    protected virtual void OnItemSetToAnchor(string itemID)
    {
        if (m_RandomItemSetSFX.Count > 0)
            AudioManager.Instance?.PlaySFX(m_RandomItemSetSFX[Random.Range(0, m_RandomItemSetSFX.Count)]);
        m_RecipeStep!.SelectedItem = itemID;
        if (AreAnchorsFull())
            OnAnchorsFull();
    }

    protected virtual void OnAnchorsFull() => ShowNextButton();

    protected virtual void RegisterToRecipeManager(string itemID, object? item) => RecipeManager.Instance.RegisterRecipeItem(itemID, item);

    protected virtual void UnregisterToRecipeManager(string itemID, object? item) =>
        RecipeManager.Instance.UnregisterRecipeItem(itemID, item);

    // ---- away and back ----

    protected override void OnStepFinish()
    {
        SendEvent(ANCHOR_ITEM_FINALIZED, m_RecipeStep!.SelectedItem);
        base.OnStepFinish();
    }

    protected override void Reset()
    {
        base.Reset();
        if (m_RecipeStep is { RemoveAnchorItemOnReset: true })
        {
            if (m_Anchors.Count == 0)
                FindAnchors();
            foreach (var anchor in m_Anchors)
                anchor.Live?.Clear();
        }
    }
}

public class AddToAnchorsStepView : AddToAnchorsStepView<AddToAnchorsRecipeStep>;
