using System.Collections;

namespace Corvel.QZB;

/// <summary>A design from the tray brings a stack of cups; the child drags them into the holes. The first one in a hole settles the design.</summary>
public class AddOneToManyAnchorsStepView<T> : RecipeStepView<AddOneToManyAnchorsRecipeStep>, IBakingTrayListener
{
    public const string CupsPath = "AnchorItems/MuffinCups/";
    public const string Choose = "Choose";
    const float TapSpeed = 850;
    const float DragSpeed = 1600;
    const float CupSpeed = 300;
    const float SoonAgain = 0.1f;
    static readonly Vector3 s_cupOffset = new(0, 0, 0.5f);
    static readonly Vector3 s_startPosition = new(800, 0);

    public bool m_TrayItemsHandleMultipleTouch = true;
    public SceneObject? m_GenericCupPrefab;
    RecipeItem? m_ToBeLoaded;
    RecipeItem? m_Loaded;
    MuffinCupDraggableItemManager? m_LoadedManager;
    MuffinPlate? m_MuffinPlate;
    bool m_StepEnded;
    bool m_TrayDisabled;
    bool m_TrayClosed;
    bool m_ItemDraggedFromTray;
    SceneObject? m_DraggedCupSpriteCopy;
    StoppableCoroutine? m_OnDraggedCoroutine;
    StoppableCoroutine? m_OnDroppedAfterDragCoroutine;
    readonly List<MuffinCupDraggableItem> m_CupsInTray = [];
    string _itemID = "";
    string _loadedDesign = "";
    string _nextDesign = "";
    string _wantedDesign = "";

    AddOneToManyAnchorsSceneSetup? Setup => SceneSetup as AddOneToManyAnchorsSceneSetup;

    protected override void OnDestroyed()
    {
        StopRoutines();
        m_MuffinPlate.Live?.UnregisterObserver(this);
        base.OnDestroyed();
        Destroy(m_DraggedCupSpriteCopy);
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        FindPlate();
        if (m_MuffinPlate != null)
        {
            if (Setup?.m_MuffPlateLocation is { } place)
                RegisterRecipeItem(m_MuffinPlate, place.Transform);
            m_MuffinPlate.RegisterObserver(this);
        }
        if (m_GenericCupPrefab != null)
        {
            m_DraggedCupSpriteCopy = Copy(m_GenericCupPrefab);
            m_DraggedCupSpriteCopy.Active = true;
            ToggleCupCopy(false);
        }
        LetTrayHandleSeveralFingers(m_TrayItemsHandleMultipleTouch);
    }

    void FindPlate() => m_MuffinPlate = BowlOfStep as MuffinPlate;

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_TrayController == null)
            Log.Error("m_TrayController is null.", Owner);
        OfferTray();
        Prompt(Choose);
    }

    /// <summary>A child who comes back finds empty, open holes.</summary>
    protected override void Reset()
    {
        base.Reset();
        FindPlate();
        if (m_MuffinPlate == null)
            return;
        foreach (var cup in m_MuffinPlate.GetAllInChildren<MuffinCupDraggableItem>(true))
        {
            cup.CupHole.Live?.Enabled = true;
            Destroy(cup.Owner);
        }
    }

    // ---- a design ----

    void StopRoutines()
    {
        m_OnDraggedCoroutine?.Stop();
        m_OnDroppedAfterDragCoroutine?.Stop();
        m_OnDraggedCoroutine = null;
        m_OnDroppedAfterDragCoroutine = null;
    }

    void StopCoroutinesAndResetRenderers()
    {
        StopRoutines();
        if (m_DraggedCupSpriteCopy?.GetInChildren<CorvelSprite>(true) is { MeshRenderer.Enabled: true } waiting)
            Moves.LeaveLook(m_DraggedCupSpriteCopy, waiting); // it was let go before its stack came
        ToggleCupCopy(false);
        m_LoadedManager.Live?.ToggleDraggedCupRenderers(true);
    }

    bool IsAllowed(ItemContainer container)
    {
        if (SatisfiesFirstTimeUserExperienceSpecialOrderRequest(container.ItemID ?? ""))
            return true;
        SendEvent(ADD_ITEM_DENIED_EVENT_NAME, null);
        return false;
    }

    public virtual void OnItemTouchTap(ItemContainer container)
    {
        Log.Warning($"OnItemTouchTap; Tray is {(m_TrayClosed ? "closed" : "open")}");
        if (!IsAllowed(container))
            return;
        StopCoroutinesAndResetRenderers();
        if (m_TrayClosed)
            return;
        m_ItemDraggedFromTray = false;
        PreLoadObject(container.ItemID ?? "");
    }

    public virtual void OnItemTouchDrag(ItemContainer container)
    {
        if (
            !IsAllowed(container)
            || m_OnDraggedCoroutine is not null && m_ItemDraggedFromTray && _wantedDesign == container.ItemID
            || m_TrayClosed
        )
            return; // told in every frame of the drag
        StopCoroutinesAndResetRenderers();
        m_ItemDraggedFromTray = true;
        PreLoadObject(container.ItemID ?? "");
        m_OnDraggedCoroutine = this.StartStoppableCoroutine(DraggedFromTray(container), false);
    }

    /// <summary>While those of another design are on their way, those chosen last follow when they have arrived.</summary>
    void PreLoadObject(string design)
    {
        _wantedDesign = design;
        if (m_TrayDisabled || m_Loaded != null && _loadedDesign == design)
            return;
        m_ItemPositionner.Live?.m_ItemMovementVelocity = m_ItemDraggedFromTray ? DragSpeed : TapSpeed;
        m_TrayDisabled = true;
        ClearAddedItems();
        _itemID = design;
        m_MuffinPlate.Live?.UpdateCups(_itemID);
        DestroyToBeLoadedObject();
        LoadObject(_itemID);
    }

    void DestroyToBeLoadedObject()
    {
        if (m_ToBeLoaded != null)
            Remove(m_ToBeLoaded);
        m_ToBeLoaded = null;
    }

    void Remove(RecipeItem stack)
    {
        stack.UnregisterObserver(this);
        UnregisterRecipeItem(stack);
        Destroy(stack.Owner);
    }

    void LoadObject(string design)
    {
        if (RecipeAssetsLoader.LoadAssetItem<RecipeItem>(design, CupsPath) is not { } stack)
        {
            Log.Error(design + " does not exist", Owner);
            m_TrayDisabled = false; // else no other design could be chosen
            return;
        }
        stack.Owner.MoveUnder(Owner);
        stack.Transform.Position = s_startPosition;
        stack.RegisterObserver(this);
        if (Setup?.m_MuffinCupsStartLocation is { } place)
            RegisterRecipeItem(stack, place.Transform, false);
        if (m_Loaded == null)
        {
            m_Loaded = stack;
            _loadedDesign = design;
            m_ItemPositionner?.DisplaySingleItem(stack);
        }
        else
        {
            m_ToBeLoaded = stack;
            _nextDesign = design;
            m_ItemPositionner?.HideSingleItem(m_Loaded);
            m_Loaded.Get<MuffinCupDraggableItemManager>()?.Disable();
        }
    }

    void DestroyLoadedObject()
    {
        m_LoadedManager.Live?.UnregisterObserver(this);
        if (m_Loaded != null)
            Remove(m_Loaded);
        m_Loaded = null;
        m_LoadedManager = null;
        _loadedDesign = "";
    }

    /// <summary>The other hand may still carry a cup of the old one.</summary>
    void ExchangeStacks()
    {
        if (m_LoadedManager is { IsDestroyed: false, IsAnyAway: true })
        {
            After(SoonAgain, ExchangeStacks);
            return;
        }
        DestroyLoadedObject();
        SwapLoadedObject();
    }

    void SwapLoadedObject()
    {
        if (m_ToBeLoaded == null)
            return;
        m_Loaded = m_ToBeLoaded;
        m_ToBeLoaded = null;
        _loadedDesign = _nextDesign;
        m_ItemPositionner?.DisplaySingleItem(m_Loaded);
    }

    // ---- cups ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is RecipeItem.eItemState state && subject is RecipeItem item)
        {
            bool isExchanged = m_ToBeLoaded != null || m_CupsInTray.Count <= 1;
            if (state == RecipeItem.eItemState.HIDDEN && ReferenceEquals(item, m_Loaded) && isExchanged)
                ExchangeStacks();
            else if (state == RecipeItem.eItemState.DISPLAYED)
            {
                if (ReferenceEquals(item, m_Loaded))
                    OnStackArrived();
            }
        }
        else if (subject is MuffinCupDraggableItem cup && argument is DraggableItem.eState.DRAG_ENDED_INSIDE_ZONE)
            OnCupLanded(cup);
        else if (subject is MuffinCupDraggableItemManager && argument is MuffinCupDraggableItemManager.EmptyList)
            EndChoice();
    }

    void OnStackArrived()
    {
        m_TrayDisabled = false;
        if (m_TrayClosed || _loadedDesign == _wantedDesign)
            EnableDropping();
        else
            PreLoadObject(_wantedDesign);
    }

    void EnableDropping()
    {
        if (m_Loaded?.Get<MuffinCupDraggableItemManager>() is not { } manager)
            return;
        m_LoadedManager = manager;
        manager.Initialize();
        manager.RegisterObserver(this);
        manager.RegisterCupObserver(this);
        if (m_MuffinPlate != null)
            manager.SetAnchorTarget(m_MuffinPlate.Owner);
    }

    void OnCupLanded(MuffinCupDraggableItem cup)
    {
        if (!m_TrayClosed)
        {
            m_TrayClosed = true;
            m_TrayController.Live?.CloseTray();
            if (_itemID.Length > 0)
                AddItem(_itemID, 1);
        }
        cup.Owner.MoveUnder(m_MuffinPlate?.BowlContentController?.CurrentBowlContent?.Owner ?? m_MuffinPlate?.Owner ?? Owner);
        cup.Disable();
        MoveToLocation(cup.CupHole, cup);
        m_CupsInTray.Add(cup);
        m_LoadedManager.Live?.Remove(cup);
        if (!m_StepEnded && !cup.m_TargetZones.Exists(static hole => hole.Enabled))
            EndChoice(); // cups are left, but no hole
    }

    void EndChoice()
    {
        m_StepEnded = true;
        StopRoutines();
        ToggleCupCopy(false);
        DestroyLoadedObject();
    }

    void MoveToLocation(FlatBox? hole, MuffinCupDraggableItem cup)
    {
        if (hole == null)
            return;
        Tweens.Kill(cup.Transform);
        var place = hole.Transform.Position + s_cupOffset;
        Tweens
            .MoveWithin(cup.Transform, place, Vector3.Distance(cup.Transform.Position, place) / CupSpeed)
            .Ease(Ease.OutQuad)
            .With(cup.Transform)
            .Done(CheckEnding);
    }

    void CheckEnding()
    {
        if (m_StepEnded)
            OnStepFinish();
    }

    // ---- a cup straight from the tray ----

    /// <summary>The chosen stack stands at its place.</summary>
    bool m_ItemPositionerIsIdle => m_LoadedManager != null && m_ToBeLoaded == null;

    /// <summary>While the child holds one, the stack shows one less.</summary>
    IEnumerator DraggedFromTray(ItemContainer container)
    {
        while (!m_ItemPositionerIsIdle)
            yield return null;
        m_LoadedManager!.DraggingFromTray();
        while (!container.IsDestroyed)
            yield return null;
        m_LoadedManager.Live?.ToggleDraggedCupRenderers(true); // the finger lost it without a drop
        m_OnDraggedCoroutine = null;
    }

    public virtual bool OnItemTouchDrop(ItemContainer container)
    {
        if (!m_ItemDraggedFromTray || m_StepEnded)
            return false;
        StopRoutines(); // from here on the drop alone decides about the cup
        var at = container.Transform.Position;
        ToggleCupCopy(true, container.ItemID, at);
        m_OnDroppedAfterDragCoroutine = this.StartStoppableCoroutine(DroppedAfterDrag(at), false);
        return true;
    }

    IEnumerator DroppedAfterDrag(Vector3 at)
    {
        while (!m_ItemPositionerIsIdle)
            yield return null;
        m_ItemDraggedFromTray = false;
        ToggleCupCopy(false);
        m_LoadedManager!.DragTouchEnded(at);
    }

    /// <summary>One that still waits for its stack leaves with the tin.</summary>
    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        if (m_MuffinPlate != null)
            m_DraggedCupSpriteCopy.Live?.MoveUnder(m_MuffinPlate.Owner);
    }

    void ToggleCupCopy(bool shows, string? design = null, Vector3 at = default)
    {
        if (m_DraggedCupSpriteCopy == null || m_DraggedCupSpriteCopy.GetInChildren<CorvelSprite>(true) is not { } sprite)
            return;
        if (!string.IsNullOrEmpty(design))
            sprite.SwitchSprite(design);
        m_DraggedCupSpriteCopy.Transform.Position = at;
        sprite.MeshRenderer?.Enabled = shows;
    }
}

public class AddOneToManyAnchorsStepView : AddOneToManyAnchorsStepView<AddOneToManyAnchorsRecipeStep>;
