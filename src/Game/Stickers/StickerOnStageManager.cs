using Corvel.Extensions;
using Corvel.UI.Scrollers;
using Corvel.UI.Scrollers.Draggable;

namespace Corvel.Gameplay.Stickers;

/// <summary>The stage that stickers are put on. The touched one comes to the front.</summary>
public class StickerOnStageManager : SubjectObserver
{
    public const string DefaultSheetName = "DefaultSheet";
    const string Icon = "_Icon", ContainerName = "StickerOnStageContainer";
    static readonly object s_removed = StickerOnStageEvents.StickerRemoved, s_limitHit = StickerOnStageEvents.StickerLimitHit;
    static StickerOnStageManager? s_instance;
    static StickerOnStageManager() => Statics.OnReset(() => s_instance = null);

    public event Action<Sticker>? OnStickerRemovedComponent;
    public SceneObject? StickerOnStageContainerPrefab;
    public Transform? StickerOnStageFromTapPosition;
    public int MaxNbSticker;
    public Vector2 DropItemMaxOffset = new(25, 25);
    public float DropItemDepthOffset = 1;
    public bool UseGlobalCoordinates = true, ReplaceOldestWhenFull;
    public Action<string>? OnStickerRemoved, OnStickerAdded;
    public Action<SceneObject, string>? OnStickerRemovedObject;
    protected readonly Dictionary<string, StickerSheet> StickerSheets = [];

    public static StickerOnStageManager? Instance => s_instance is { IsDestroyed: false } ? s_instance : s_instance = SceneObject.FindAll<StickerOnStageManager>().FirstOrDefault();
    public static bool IsInstanceNull => s_instance == null;
    public Vector3 StickerCanvasScale { get; set; } = Vector3.One;
    public List<Sticker> StickersOnStage => [.. StickerSheets.Values.SelectMany(static s => s.Stickers)];

    protected override void OnWake()
    {
        base.OnWake();
        if (s_instance == null) s_instance = this;
    }
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (ReferenceEquals(s_instance, this)) s_instance = null;
        (OnStickerAdded, OnStickerRemoved, OnStickerRemovedObject, OnStickerRemovedComponent) = (null, null, null, null);
    }

    protected StickerSheet Sheet(string name) => StickerSheets.TryGetValue(name, out var sheet) ? sheet : StickerSheets[name] = new StickerSheet(name);
    public static Sticker? GetStickerComponent(SceneObject sticker) => sticker.GetInChildren<Sticker>(true) ?? sticker.GetInParents<Sticker>();

    // ---- onto the stage ----

    public bool CanAddStickers(string sheetName)
    {
        if (Sheet(sheetName).Stickers.Count < MaxNbSticker || ReplaceOldestWhenFull) return true;
        NotifyObservers(s_limitHit);
        return false;
    }

    public virtual DroppedItem? AddStickerDragged(ItemContainer itemContainer, string sheetName) =>
        AddSticker(itemContainer.ItemID ?? "", itemContainer.Transform.Position, itemContainer.Transform.Euler, itemContainer.Transform.WorldScale, null, false, sheetName);
    public virtual DroppedItem? AddStickerFromTap(string itemId, string sheetName) => AddSticker(itemId, SomewhereNearTapPosition(), default, Vector3.One, null, false, sheetName);
    protected Vector3 SomewhereNearTapPosition() => (StickerOnStageFromTapPosition == null ? default : StickerOnStageFromTapPosition!.Position)
        + new Vector3(Random.Range(-DropItemMaxOffset.X, DropItemMaxOffset.X), Random.Range(-DropItemMaxOffset.Y, DropItemMaxOffset.Y));

    public virtual void AddExistingSticker(string stickerId, SceneObject existingSticker, string sheetName)
    {
        if (existingSticker.GetInChildren<TransformableController>(true) is not { } controller || GetStickerComponent(existingSticker) is not { } sticker) return;
        controller.RegisterObserver(this);
        Sheet(sheetName).AddSticker(sticker);
    }

    public virtual DroppedItem? AddSticker(string stickerId, Vector3 position, Vector3 rotation, Vector3 scale, Dictionary<string, string>? parameters, bool isLoading, string sheetName)
    {
        var sheet = Sheet(sheetName);
        stickerId = stickerId.Replace(Icon, "", StringComparison.Ordinal);
        if (ReplaceOldestWhenFull && sheet.Stickers.Count >= MaxNbSticker) RemoveOldestSticker(sheetName);
        var container = StickerOnStageContainerPrefab == null ? new SceneObject(ContainerName) : InstantiateStickerPrefab(stickerId);
        var sticker = GetStickerComponent(container) ?? container.Add<Sticker>();
        var item = sticker.Get<DroppedItem>() ?? sticker.Owner.Add<DroppedItem>();
        item.LoadDropItem(stickerId, parameters);
        if (item.IsDestroyed || container.IsDestroyed) return null; // there is no such sticker
        container.MoveUnder(Owner);
        Place(container, position with { Z = 0 }, rotation, scale);
        ScaleContainerToAnchor(container);
        if (container.GetInChildren<TransformableController>(true) is { } controller)
        {
            controller.RegisterObserver(this);
            SetStickerRatios(controller, container);
        }
        sheet.AddSticker(sticker);
        OnStickerAdded?.Invoke(stickerId);
        ReorderStickerDepth(sheetName);
        NotifyObservers(stickerId);
        return item;
    }

    void Place(SceneObject container, Vector3 position, Vector3 rotation, Vector3 scale)
    {
        var place = container.Transform;
        if (!UseGlobalCoordinates)
        {
            (place.LocalPosition, place.LocalScale, place.LocalEuler) = (position, scale, rotation);
            return;
        }
        place.Position = position;
        place.SetLossyScale(scale);
        place.Euler = rotation;
        if (container.Get<TransformableController>() is { } controller) controller.UseLossyScale = true;
    }

    protected virtual SceneObject InstantiateStickerPrefab(string stickerId) => Copy(StickerOnStageContainerPrefab!);
    protected virtual void SetStickerRatios(TransformableController? controller, SceneObject stickerContainer) => controller?.SetClampedScaleRatio(stickerContainer.Transform.LocalScale.X);
    protected virtual void ScaleContainerToAnchor(SceneObject stickerContainer)
    {
        if (StickerCanvasScale == Vector3.One) return;
        var scale = stickerContainer.Transform.LocalScale;
        stickerContainer.Transform.LocalScale = new Vector3(scale.X * StickerCanvasScale.X, scale.Y * StickerCanvasScale.Y, scale.Z);
    }

    public virtual void ReorderStickerDepth(string sheetName)
    {
        var stickers = Sheet(sheetName).Stickers;
        for (int i = 0; i < stickers.Count; i++) stickers[i].Transform.LocalPosition = stickers[i].Transform.LocalPosition.WithZ(DropItemDepthOffset * i);
    }

    // ---- off the stage ----

    public virtual void RemoveOldestSticker(string sheetName) { if (Sheet(sheetName).Stickers is [.., { IsDestroyed: false } oldest]) RemoveSticker(oldest.Owner); }

    public virtual void RemoveSticker(SceneObject stickerObject)
    {
        if (GetStickerComponent(stickerObject) is not { } sticker) return;
        string id = stickerObject.GetInChildren<DroppedItem>(true)?.ItemId ?? stickerObject.Name, sheetName = sticker.SheetName;
        OnStickerRemoved?.Invoke(id);
        OnStickerRemovedObject?.Invoke(stickerObject, id);
        OnStickerRemovedComponent?.Invoke(sticker);
        Forget(sticker);
        ReorderStickerDepth(sheetName);
        Destroy(sticker.Owner);
        NotifyObservers(s_removed);
    }

    /// <summary>It leaves the stage, but stays in the world.</summary>
    public void Forget(Sticker sticker)
    {
        Sheet(sticker.SheetName).RemoveSticker(sticker);
        if (sticker.GetInChildren<TransformableController>(true) is { } controller) controller.UnregisterObserver(this);
    }

    // ---- fingers ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not TransformableController controller || argument is not TransformableTouchStates touch) return;
        if (touch == TransformableTouchStates.TouchStart && GetStickerComponent(controller.Owner) is { } sticker) OnStickerTouchBegin(controller.Owner, sticker.SheetName);
    }

    protected virtual void OnStickerTouchBegin(SceneObject stickerObject, string sheetName)
    {
        if (GetStickerComponent(stickerObject) is not { } sticker || !StickerSheets.TryGetValue(sheetName, out var sheet) || !sheet.Stickers.Remove(sticker)) return;
        sheet.AddSticker(sticker);
        ReorderStickerDepth(sheetName);
    }
}
