/*
 * Keeps the stickers on the stage in named sheets, where the first sticker is the newest and lies
 * in front. AddSticker builds a container under this object, gives it a picture, places it, enters
 * it in its sheet and sets the depths; a picture found by key comes later and is finished in
 * OnStickerLoaded. The manager observes the stickers' TransformableControllers, so touches come in
 * through OnNotify, bring the sticker forward and go on to StickerGameManager. RemoveSticker tells
 * the listeners, takes the sticker from its sheet, gives back a keyed picture and destroys the
 * object.
 */
using Corvel.Extensions;

namespace Corvel.Gameplay.Stickers;

/// <summary>What stickers are put on: makes them, keeps them in order of their last touch, and lets go of them.</summary>
public partial class StickerOnStageManager : SubjectObserver
{
    public const string DefaultSheetName = "DefaultSheet";
    const string IconEnding = "_Icon";
    const string ContainerName = "StickerOnStageContainer";
    const float SameScale = 1e-10f;

    static StickerOnStageManager? s_instance;

    public event Action<Sticker>? OnStickerRemovedComponent;
    public SceneObject? StickerOnStageContainerPrefab;
    public Transform? StickerOnStageFromTapPosition;
    public int MaxNbSticker;
    public Vector2 DropItemMaxOffset = new(25, 25);
    public float DropItemDepthOffset = 1;
    public bool UseGlobalCoordinates = true;
    public bool ReplaceOldestWhenFull;
    public event Action<string>? OnStickerRemoved;
    public event Action<string>? OnStickerAdded;
    public event Action<SceneObject, string>? OnStickerRemovedObject;

    Vector3 _stickerCanvasScale = Vector3.One;

    [Authored]
    string _addressableKeyPrefix = "";

    /// <summary>
    /// Copies still under way, with the item and id they are for. If the entry is missing when its
    /// handle completes, OnStickerLoaded releases the handle.
    /// </summary>
    readonly Dictionary<AssetHandle, (DroppedItem Item, string Id)> _loadingStickers = [];
    /// <summary>
    /// Handles whose pictures are in use. ReleaseVisual takes the entry out before it releases the
    /// handle, so a second call finds nothing to release.
    /// </summary>
    readonly Dictionary<DroppedItem, AssetHandle> _addressableInstances = [];

    public Dictionary<string, StickerSheet> StickerSheets { get; } = [];
    public static bool IsInstanceNull => s_instance == null;
    public static StickerOnStageManager? Instance =>
        s_instance != null ? s_instance : s_instance = SceneObject.FindFirst<StickerOnStageManager>();
    public Vector3 StickerCanvasScale
    {
        get => _stickerCanvasScale;
        set => _stickerCanvasScale = value;
    }

    /// <summary>Of all sheets, each from its front to its back.</summary>
    public List<Sticker> StickersOnStage => [.. StickerSheets.Values.SelectMany(s => s.Stickers)];

    protected override void OnWake()
    {
        if (s_instance == null)
            s_instance = this;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // With its entry gone, a picture that arrives after this is released by OnStickerLoaded
        // and not attached.
        _loadingStickers.Clear();
        _addressableInstances.Clear();
        OnStickerAdded = OnStickerRemoved = null;
        // Another manager may be the instance, as OnWake leaves an existing one alone, and must
        // stay so when this one goes.
        if (ReferenceEquals(s_instance, this))
            s_instance = null;
    }

    StickerSheet SheetOf(string name) =>
        StickerSheets.TryGetValue(name, out var sheet) ? sheet : StickerSheets[name] = new StickerSheet(name);

    public static Sticker? GetStickerComponent(SceneObject? sticker) =>
        sticker == null ? null : sticker.GetInChildren<Sticker>(true) ?? sticker.GetInParents<Sticker>(true);

    // ---- on ----

    public bool CanAddStickers(string sheetName)
    {
        // More than a question: a refusal also tells the observers that the limit was hit. With
        // MaxNbSticker at 5, four stickers leave room, and five do so if ReplaceOldestWhenFull is
        // set.
        if (SheetOf(sheetName).Stickers.Count < MaxNbSticker || ReplaceOldestWhenFull)
            return true;
        NotifyObservers(StickerOnStageEvents.StickerLimitHit);
        return false;
    }

    public virtual DroppedItem? AddStickerDragged(ItemContainer itemContainer, string sheetName)
    {
        var at = itemContainer.Transform;
        return AddSticker(itemContainer.ItemID ?? "", at.Position, at.Euler, at.WorldScale, null, false, sheetName);
    }

    public virtual DroppedItem? AddStickerFromTap(string itemId, string sheetName) =>
        AddSticker(itemId, SomewhereNearTapPosition(), default, Vector3.One, null, false, sheetName);

    /// <summary>
    /// X and Y are shifted separately by up to DropItemMaxOffset either way: an offset of 25 around
    /// X 100 gives 75 to 125. Without a tap position the middle is the origin.
    /// </summary>
    protected Vector3 SomewhereNearTapPosition() =>
        (StickerOnStageFromTapPosition == null ? default : StickerOnStageFromTapPosition.Position)
        + new Vector3(Random.Range(-DropItemMaxOffset.X, DropItemMaxOffset.X), Random.Range(-DropItemMaxOffset.Y, DropItemMaxOffset.Y));

    /// <summary>For what lay there before this stage.</summary>
    public virtual void AddExistingSticker(string stickerId, SceneObject existingSticker, string sheetName)
    {
        if (
            existingSticker.GetInChildren<TransformableController>(true) is not { } controller
            || GetStickerComponent(existingSticker) is not { } sticker
        )
            return;
        controller.RegisterObserver(this);
        SheetOf(sheetName).AddSticker(sticker);
    }

    public virtual DroppedItem? AddSticker(
        string stickerId,
        Vector3 position,
        Vector3 rotation,
        Vector3 scale,
        Dictionary<string, string>? parameters,
        bool isLoading,
        string sheetName
    )
    {
        var sheet = SheetOf(sheetName);
        // An id such as "Cat_Icon" becomes "Cat", which then serves for the picture, the event and
        // the notification.
        stickerId = stickerId.Replace(IconEnding, "", StringComparison.Ordinal);
        // Makes room before the new one goes in: at a limit of 5, five become four and then five
        // again. With ReplaceOldestWhenFull off nothing here checks the limit, so callers ask
        // CanAddStickers first.
        if (ReplaceOldestWhenFull && sheet.Stickers.Count >= MaxNbSticker)
            RemoveOldestSticker(sheetName);
        var container = StickerOnStageContainerPrefab != null ? InstantiateStickerPrefab(stickerId) : new SceneObject(ContainerName);
        var sticker = GetStickerComponent(container) ?? container.Add<Sticker>();
        var item = sticker.Get<DroppedItem>() ?? sticker.Owner.Add<DroppedItem>();
        LoadVisual(item, stickerId, parameters);
        // Left before the new sticker is in the sheet and before OnStickerAdded, so there is no
        // entry to take back.
        if (container.IsDoomed)
            return null; // there is no such sticker
        // The order counts: Place sets the scale, the canvas scale then multiplies it, and Connect
        // reads the result as the controller's ratio.
        Place(container, position, rotation, scale);
        ScaleContainerToAnchor(container);
        Connect(container);
        sheet.AddSticker(sticker);
        OnStickerAdded?.Invoke(stickerId);
        ReorderStickerDepth(sheetName);
        NotifyObservers(stickerId);
        return item;
    }

    public virtual SceneObject InstantiateStickerPrefab(string stickerId) => Copy(StickerOnStageContainerPrefab!);

    void Place(SceneObject container, Vector3 position, Vector3 rotation, Vector3 scale)
    {
        var at = container.Transform;
        // Comes before the pose, since local values count from the parent.
        container.MoveUnder(Owner);
        if (UseGlobalCoordinates)
        {
            at.Position = position with { Z = 0 };
            at.SetLossyScale(scale);
            at.Euler = rotation;
            container.GetInChildren<TransformableController>()?.UseLossyScale = true;
        }
        else
        {
            at.LocalPosition = position with { Z = 0 };
            at.LocalScale = scale;
            at.LocalEuler = rotation;
        }
    }

    void Connect(SceneObject container)
    {
        if (container.GetInChildren<TransformableController>() is not { } controller)
            return;
        controller.RegisterObserver(this);
        SetStickerRatios(controller, container);
    }

    public virtual void SetStickerRatios(TransformableController? controller, SceneObject stickerContainer) =>
        controller.Live?.CurrentScaleRatio = stickerContainer.Transform.LocalScale.X;

    public virtual void ScaleContainerToAnchor(SceneObject stickerContainer)
    {
        if ((StickerCanvasScale - Vector3.One) is var off && Vector3.Dot(off, off) < SameScale)
            return;
        // Multiplies what is there, so a second call would scale again: a local scale of 2 with a
        // canvas scale of 0.5 becomes 1, then 0.5. Z stays as it is.
        var scale = stickerContainer.Transform.LocalScale;
        stickerContainer.Transform.LocalScale = scale with { X = scale.X * StickerCanvasScale.X, Y = scale.Y * StickerCanvasScale.Y };
    }

    // ---- pictures that are found by key ----

    void LoadVisual(DroppedItem item, string id, Dictionary<string, string>? parameters)
    {
        // The key is the prefix and the id. While the keys are not ready, or if there is no such
        // key, the item loads its picture itself; the parameters go that way only.
        if (!Assets.KeysReady || !Assets.Has<SceneObject>(_addressableKeyPrefix + id))
        {
            item.LoadDropItem(id, parameters);
            return;
        }
        var loading = Assets.CopyByKey(_addressableKeyPrefix + id, item.Transform);
        // Noted before Completed is subscribed to, so the handler finds its entry even if it is
        // called straight away.
        _loadingStickers[loading] = (item, id);
        loading.Completed += OnStickerLoaded;
    }

    void OnStickerLoaded(Operation operation)
    {
        var loaded = (AssetHandle)operation;
        // The copy is of no use if the manager was destroyed, if its sticker was removed meanwhile
        // or if no object came of it; the handle is then given back at once.
        if (!_loadingStickers.Remove(loaded, out var wanted) || wanted.Item.Owner.IsDoomed || loaded.Result is not SceneObject visual)
        {
            loaded.Release();
            return;
        }
        _addressableInstances[wanted.Item] = loaded;
        wanted.Item.InitializeLoadedItem(visual, wanted.Id);
        if (UseGlobalCoordinates && wanted.Item.GetInChildren<TransformableController>() is { } controller)
            controller.UseLossyScale = true;
        // The controller may have come with the picture, in which case the Connect in AddSticker
        // found none.
        Connect(wanted.Item.Owner);
    }

    /// <summary>Answers whether there was something to give back.</summary>
    bool ReleaseVisual(DroppedItem? item)
    {
        if (item is null || !_addressableInstances.Remove(item, out var loaded))
            return false;
        loaded.Release();
        return true;
    }

    // ---- off ----

    public virtual void RemoveOldestSticker(string sheetName)
    {
        // New and touched stickers go in at index 0, so the last is the one left alone for
        // longest. An empty sheet ends it here.
        if (SheetOf(sheetName).Stickers is not [.., var oldest] || oldest == null)
            return;
        TakeFromHand(oldest.Owner);
        RemoveSticker(oldest.Owner);
    }

    /// <summary>All stickers in an object, before they are removed: the panels come back only when the finger ends.</summary>
    public static void TakeFromHand(SceneObject stickers)
    {
        foreach (var controller in stickers.GetAllInChildren<TransformableController>(true))
            controller.TouchComponent?.TouchHandler.CancelAllTouches();
    }

    /// <summary>Whatever is no sticker, or is on its way out already, stays untouched.</summary>
    public virtual void RemoveSticker(SceneObject sticker)
    {
        if (GetStickerComponent(sticker) is not { Owner.IsDoomed: false } component)
            return;
        var item = sticker.GetInChildren<DroppedItem>(true) ?? component.Get<DroppedItem>();
        string id = item?.ItemId ?? sticker.Name;
        // Read first, because taking the component from its sheet empties SheetName, and
        // ReorderStickerDepth still needs the name.
        string sheet = component.SheetName;
        OnStickerRemoved?.Invoke(id);
        OnStickerRemovedObject?.Invoke(sticker, id);
        OnStickerRemovedComponent?.Invoke(component);
        SheetOf(sheet).RemoveSticker(component); // the stage still hears of the finger that threw it away
        ReorderStickerDepth(sheet);
        if (ReleaseVisual(item))
            Assets.ReleaseUnused();
        Destroy(component.Owner);
        NotifyObservers(StickerOnStageEvents.StickerRemoved);
    }

    /// <summary>A sticker that is removed is gone at once, its picture a moment later.</summary>
    protected static void LeavePicture(SceneObject sticker, SceneObject place)
    {
        if (sticker.GetInChildren<CorvelSprite>() is not { } picture)
            return;
        var leaving = Copy(picture.Owner, picture.Transform.Parent);
        leaving.MoveUnder(place);
        QZB.Moves.Leave(leaving);
    }

    /// <summary>It leaves the stage, but stays in the world.</summary>
    public void Forget(Sticker sticker)
    {
        // Neither destroys the object nor raises the removal events, and a keyed picture keeps its
        // handle, as it is still on show.
        SheetOf(sticker.SheetName).RemoveSticker(sticker);
        sticker.GetInChildren<TransformableController>(true)?.UnregisterObserver(this);
    }

    public virtual void RemoveAllStickers()
    {
        TakeFromHand(Owner);
        // StickersOnStage is a new list, and the sheets are dropped whole after the loop, so no
        // list changes while it is walked. Observers hear StickerRemoved once for the whole lot.
        foreach (var sticker in StickersOnStage)
        {
            if (sticker == null)
                continue;
            OnStickerRemoved?.Invoke(sticker.Owner.Name);
            ReleaseVisual(sticker.Get<DroppedItem>());
            Destroy(sticker.Owner);
        }
        StickerSheets.Clear();
        NotifyObservers(StickerOnStageEvents.StickerRemoved);
    }

    // ---- fingers ----

    public void EnableAllStickersTouch() => EnableTouch(true);

    public void DisableAllStickersTouch() => EnableTouch(false);

    void EnableTouch(bool enable)
    {
        foreach (var sticker in StickersOnStage)
        {
            if (sticker == null || sticker.GetInChildren<TransformableController>(true) is not { } controller)
                continue;
            controller.ClearTouches();
            controller.IsEnabled = enable;
        }
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not TransformableController { Owner: var touched } controller || argument is not TransformableTouchStates state)
            return;
        if (state == TransformableTouchStates.TouchStart)
            OnStickerTouchBegin(touched, GetStickerComponent(touched)?.SheetName ?? DefaultSheetName);
        else if (state == TransformableTouchStates.TouchMove)
            OnStickerTouchMove(touched, controller.CurrentTouchedPosition);
        else if (state == TransformableTouchStates.TouchEnd)
            OnStickerTouchEnded(touched, controller.CurrentTouchedPosition);
    }

    /// <summary>What is touched comes to the front.</summary>
    public virtual void OnStickerTouchBegin(SceneObject sticker, string sheetName)
    {
        // Taken out and put in again at index 0: touching C in A, B, C gives C, A, B. Contains
        // keeps a touch from entering a sticker that is not in this sheet; the drag begins either
        // way.
        if (
            StickerSheets.TryGetValue(sheetName, out var sheet)
            && GetStickerComponent(sticker) is { } component
            && sheet.Stickers.Contains(component)
        )
        {
            sheet.RemoveSticker(component);
            sheet.AddSticker(component);
            ReorderStickerDepth(sheetName);
        }
        StickerGameManager.Instance?.BeginStickerDrag();
    }

    /// <summary>
    /// OnNotify calls the overload without a position, so an override of this one alone is not
    /// reached from there.
    /// </summary>
    public virtual void OnStickerTouchBegin(SceneObject sticker, Vector3 touchPosition, string sheetName) =>
        OnStickerTouchBegin(sticker, sheetName);

    public virtual void OnStickerTouchMove(SceneObject sticker, Vector3 touchPosition) =>
        StickerGameManager.Instance?.StickerDrag(sticker, touchPosition);

    public virtual void OnStickerTouchEnded(SceneObject sticker, Vector3 touchPosition) =>
        StickerGameManager.Instance?.EndStickerDrag(GetStickerComponent(sticker)?.Owner ?? sticker, touchPosition);

    public virtual void ReorderStickerDepth(string sheetName)
    {
        var stickers = SheetOf(sheetName).Stickers;
        // Index 0 gets Z 0 and lies in front; with an offset of 1, three stickers get 0, 1 and 2.
        // A sticker that is not live is skipped but still takes up its step.
        for (int i = 0; i < stickers.Count; i++)
            stickers[i].Live?.Transform.LocalPosition = stickers[i].Transform.LocalPosition with { Z = DropItemDepthOffset * i };
    }
}
