/*
 * Reuses a row of containers for data items by hanging the displayed object of an item under a
 * container. Assigning ScrollData drives the setup: Initialize builds the containers once,
 * ClearScrollController gives shown objects back to their owners, AdjustNbItemContainer fits the
 * count to the data, and InitContainers fills the containers through Show. ItemContainers and
 * _scrollData are the state these steps share, with SlotAt caching components by container index.
 * Container i is paired with item i here, while layout, snapping and touch reactions are virtual
 * methods with empty or constant bodies.
 */
using System.Globalization;
using Corvel.Analytics;
using Corvel.Audio;
using Corvel.TouchInput;
using Corvel.UI.Components;

namespace Corvel.UI.Scrollers;

/// <summary>Owns a tray's places and puts the things of its data into them.</summary>
public class BaseItemController : SubjectObserver
{
    /// <summary>A place with the parts that scrolling needs in every frame.</summary>
    protected readonly record struct Slot(SceneObject Object, ItemContainer Container, BoxShape Box);

    public ScrollData? InitialScrollData;
    public List<SoundClip> SFXSelectionItems = [];
    public int NbItemContainer = 10;
    public bool HandleMultipleTouch = true;
    public float MoveThreshold;
    public bool LogButtonEvents;
    protected bool IsInitialized;
    SceneObject? _itemContainersParent;

    [Authored]
    bool _firstItemAtBegin = true;

    [Authored]
    bool _allowInputOnControllerMove;

    [Authored]
    bool _isVertical;

    [Authored]
    bool _detectButtonsInItemContainer;

    [Authored]
    Vector2 _fixedColliderSize;

    [Authored]
    TouchPriority _touchPriority = TouchPriority.Interface6;

    [Authored]
    Transform? _beginClippingPoint;

    [Authored]
    Transform? _endClippingPoint;

    [Authored]
    Transform? _centerPoint;

    [Authored]
    string _layerMask = "GUI";

    [Authored]
    float _fixedPadding = 50;

    ScrollData? _scrollData;
    readonly List<Slot> _slots = [];

    public List<SceneObject> ItemContainers { get; } = [];
    /// <summary>
    /// -1 makes GetSelectedComponent search first. It reads the value as an index into
    /// ComponentList, which fits the pairing of container i with item i.
    /// </summary>
    public int SelectedIndex { get; set; } = -1;
    public bool FirstItemAtBegin
    {
        get => _firstItemAtBegin;
        set => _firstItemAtBegin = value;
    }
    public Vector2 FixedColliderSize
    {
        get => _fixedColliderSize;
        set => _fixedColliderSize = value;
    }
    public TouchPriority TouchPriority
    {
        get => _touchPriority;
        set => _touchPriority = value;
    }
    public virtual bool AllowInputOnControllerMove => _allowInputOnControllerMove;
    public Transform? BeginClippingPoint
    {
        get => _beginClippingPoint;
        set => _beginClippingPoint = value;
    }
    public Transform? EndClippingPoint
    {
        get => _endClippingPoint;
        set => _endClippingPoint = value;
    }
    public bool IsVertical
    {
        get => _isVertical;
        set => _isVertical = value;
    }
    public bool DetectButtonsInItemContainer
    {
        get => _detectButtonsInItemContainer;
        set => _detectButtonsInItemContainer = value;
    }
    public virtual float FixedPadding
    {
        get => _fixedPadding;
        set => _fixedPadding = value;
    }
    public virtual bool IsScrollingMomentum => false;
    public virtual bool IsItemControllerMoved => false;
    public virtual bool IsItemContainerDragged => false;

    public string LayerMask
    {
        get => _layerMask;
        set
        {
            if (value == _layerMask)
                return;
            _layerMask = value;
            SetLayerMask();
        }
    }

    /// <summary>
    /// Created at the first read and then kept. With clipping points at Y 300 and -100 it lands at
    /// Y 100, and moving those points alone later does not shift it. If one of them is missing, no
    /// position is set.
    /// </summary>
    public Transform CenterPoint
    {
        get
        {
            if (_centerPoint != null)
                return _centerPoint;
            var middle = new SceneObject("CenterPoint", _beginClippingPoint?.Parent?.Owner ?? Owner).Transform;
            if (_beginClippingPoint != null && _endClippingPoint != null)
                middle.Position = (_beginClippingPoint.Position + _endClippingPoint.Position) * 0.5f;
            middle.Rotation = Quaternion.Identity;
            return _centerPoint = middle;
        }
        set => _centerPoint = value;
    }

    public SceneObject ItemContainersParent
    {
        get => _itemContainersParent == null ? _itemContainersParent = new SceneObject("ItemContainer", Owner) : _itemContainersParent;
        set => _itemContainersParent = value;
    }

    public virtual ScrollData? ScrollData
    {
        get => _scrollData;
        // Initialize comes before the null check, so assigning null still builds the containers
        // and leaves the present data as it is. ClearScrollController has to run before
        // _scrollData changes, since it parks the items of the old data. The -1 asks only for a
        // count that fits the new data, not for a new wanted number.
        set
        {
            Initialize(false);
            if (value == null)
                return;
            ClearScrollController();
            _scrollData = value;
            value.Initialization(true);
            AdjustNbItemContainer(-1);
            InitContainers(0, false);
        }
    }
    protected int ItemCount => _scrollData == null ? 0 : _scrollData.ComponentList.Count;

    /// <summary>
    /// Looks the components up once per object instead of at each call. The index must lie within
    /// ItemContainers. The reference check renews an entry when containers were removed or rebuilt
    /// and another object stands at that index.
    /// </summary>
    protected Slot SlotAt(int index)
    {
        var o = ItemContainers[index];
        while (_slots.Count <= index)
            _slots.Add(default);
        if (!ReferenceEquals(_slots[index].Object, o))
            _slots[index] = new Slot(o, o.Get<ItemContainer>()!, o.Get<BoxShape>()!);
        return _slots[index];
    }

    protected override void OnWake() => ScrollData = InitialScrollData;

    /// <summary>
    /// Drops references only; the containers are not destroyed here. SFXSelectionItems gets a new
    /// list instead of being cleared, so a list shared with another holder keeps its clips.
    /// </summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ItemContainers.Clear();
        SFXSelectionItems = [];
        _beginClippingPoint = null;
        _endClippingPoint = null;
        _centerPoint = null;
        _scrollData = null;
        _itemContainersParent = null;
    }

    /// <summary>
    /// Runs once unless forced. Items are parked before CreateItemContainers destroys the
    /// containers they hang under.
    /// </summary>
    public virtual void Initialize(bool force)
    {
        if (IsInitialized && !force)
            return;
        IsInitialized = true;
        ClearScrollController();
        CreateItemContainers();
        _scrollData.Live?.Initialization(true);
    }

    public virtual void CreateItemContainers()
    {
        foreach (var o in ItemContainers)
            Destroy(o);
        ItemContainers.Clear();
        NbItemContainer = Math.Max(0, NbItemContainer);
        IncreaseContainerSize(NbItemContainer);
    }

    public virtual void EnableItemContainers(bool isEnabled)
    {
        foreach (var o in ItemContainers)
            o.Live?.Active = isEnabled;
    }

    protected virtual void CreateItemContainer(string itemContainerName) =>
        Place(new SceneObject(itemContainerName).Add<ItemContainer>(), ItemContainersParent);

    /// <summary>
    /// Copies the tray's settings at this moment; the setters of IsVertical and TouchPriority here
    /// do not pass later changes on to containers already placed. The container joins
    /// ItemContainers last, so its index is the count before the call.
    /// </summary>
    protected void Place(ItemContainer container, SceneObject parent)
    {
        (
            container.IsVertical,
            container.ScrollController,
            container.TouchPriority,
            container.HandleMultipleTouch,
            container.MoveThreshold
        ) = (IsVertical, this, TouchPriority, HandleMultipleTouch, MoveThreshold);
        var o = container.Owner;
        o.MoveUnder(parent, keepWorld: false);
        o.Transform.PlaceLocally(default, Quaternion.Identity);
        o.Transform.LocalScale = Vector3.One;
        o.Add<BoxShape>();
        ItemContainers.Add(o);
    }

    /// <summary>
    /// The first case that fits ends the call. With 10 wanted and 10 present, 4 items shrink the
    /// tray to 4; from there 20 items grow it back to Min(20, 10) = 10. If neither applies, an
    /// amount of 0 or more takes effect and becomes the new wanted number, while a negative one
    /// changes nothing.
    /// </summary>
    public virtual void AdjustNbItemContainer(int newNbItemContainerAmount)
    {
        if (_scrollData == null)
            return;
        int wanted = Math.Min(ItemCount, NbItemContainer);
        if (ItemCount < ItemContainers.Count)
            ReduceContainerSize(ItemCount);
        else if (ItemContainers.Count < wanted)
            IncreaseContainerSize(wanted);
        else if (newNbItemContainerAmount >= 0)
        {
            AdjustContainerSize(newNbItemContainerAmount);
            NbItemContainer = newNbItemContainerAmount;
        }
    }

    public virtual void AdjustContainerSize(int newNbItemContainerAmount)
    {
        if (newNbItemContainerAmount < ItemContainers.Count)
            ReduceContainerSize(newNbItemContainerAmount);
        else if (newNbItemContainerAmount > ItemContainers.Count)
            IncreaseContainerSize(newNbItemContainerAmount);
    }

    protected virtual void ReduceContainerSize(int newNbItemContainerAmount)
    {
        // Goes from the back, so that RemoveAt does not shift the indexes still to be visited. The
        // item is parked first, so its object no longer hangs under the container being destroyed.
        for (int i = ItemContainers.Count - 1; i >= newNbItemContainerAmount; i--)
        {
            RemoveScrollDataItem(SlotAt(i).Container);
            Destroy(ItemContainers[i]);
            ItemContainers.RemoveAt(i);
        }
    }

    protected virtual void IncreaseContainerSize(int newNbItemContainerAmount)
    {
        for (int i = ItemContainers.Count; i < newNbItemContainerAmount; i++)
            CreateItemContainer("ItemContainer" + i.ToString(CultureInfo.InvariantCulture));
        // Needed after every growth, because Place does not give a new container its layer.
        SetLayerMask();
    }

    protected virtual void RemoveScrollDataItem(ItemContainer? container)
    {
        if (container?.Item == null || container.ScrollDataItem == null)
            return;
        Park(container.ScrollDataItem);
        container.ScrollDataItem = null;
        container.Item = null;
    }

    static void Park(ScrollDataItem item)
    {
        if (item.ToBeDisplayed == null)
            return;
        item.ToBeDisplayed.MoveUnder(item.Owner, keepWorld: false);
        item.ToBeDisplayed.Transform.LocalPosition = default;
        item.ToBeDisplayed.Active = false;
    }

    /// <summary>
    /// Parks all items of the data, including those that no container shows, then cuts the links
    /// from the containers. The data itself stays assigned.
    /// </summary>
    public virtual void ClearScrollController()
    {
        if (_scrollData != null)
            foreach (var item in _scrollData.ComponentList)
                if (item != null)
                    Park(item);
        for (int i = 0; i < ItemContainers.Count; i++)
            if (ItemContainers[i] != null)
                (SlotAt(i).Container.ScrollDataItem, SlotAt(i).Container.Item) = (null, null);
    }

    public virtual void UpdateAllContainerImages(int startIndex)
    {
        for (int i = 0; i < ItemContainers.Count; i++)
            UpdateContainerImage(i);
    }

    public virtual void UpdateContainerImage(int index) => Show(index, index);

    /// <summary>
    /// An index out of range leaves the container as it was: with 3 items, dataIndex 3 returns at
    /// once. SwapItemContainerData must run before UpdateItemContainerData, because it hides the
    /// container's former ScrollDataItem and the other method overwrites that reference.
    /// </summary>
    protected void Show(int index, int dataIndex, bool sizes = true)
    {
        if (index < 0 || index >= ItemContainers.Count || dataIndex < 0 || dataIndex >= ItemCount)
            return;
        var (o, container, _) = SlotAt(index);
        container.AssignItemAsScrollDataItemChild();
        var item = _scrollData!.ComponentList[dataIndex];
        SwapItemContainerData(o, container, item);
        UpdateItemContainerData(container, item);
        if (sizes && item != null)
            AdjustItemObjectsColliderSize(o, item);
    }

    /// <summary>
    /// The former item is hidden only if it is a different one, so refilling a container with its
    /// own item does not hide it first.
    /// </summary>
    protected virtual void SwapItemContainerData(SceneObject itemObj, ItemContainer currentItemContainer, ScrollDataItem? dataItem)
    {
        if (dataItem == null)
            return;
        if (currentItemContainer.ScrollDataItem is { } old && !ReferenceEquals(old, dataItem))
            _scrollData!.SetComponentVisible(old, false);
        if (dataItem.ToBeDisplayed == null)
            return;
        dataItem.ToBeDisplayed.MoveUnder(itemObj, keepWorld: false);
        dataItem.ToBeDisplayed.Transform.LocalPosition = default;
        _scrollData!.SetComponentVisible(dataItem, dataItem.ShowInTray);
    }

    protected virtual void UpdateItemContainerData(ItemContainer? itemContainer, ScrollDataItem? dataItem)
    {
        if (itemContainer == null)
            return;
        itemContainer.ScrollDataItem = dataItem;
        itemContainer.Item = dataItem.Live?.ToBeDisplayed;
        if (dataItem == null)
            return;
        itemContainer.ItemID = dataItem.ItemID;
        itemContainer.DetectButtons = DetectButtonsInItemContainer;
        itemContainer.SfxTouchBegin = dataItem.SfxTouchBegin;
        itemContainer.SfxTouchEnded = dataItem.SfxTouchEnded;
        itemContainer.SfxTap = dataItem.SfxTap;
        // With feedback off the offsets are set to zero, since a reused container would otherwise
        // keep those of its former item.
        bool moves = dataItem.ItemTappedFeedbackEnabled;
        (itemContainer.FeedbackPositionOffset, itemContainer.FeedbackScaleOffset) = moves
            ? (dataItem.FeedbackPositionOffset, dataItem.FeedbackScaleOffset)
            : (default, default);
    }

    /// <summary>
    /// Empty data leaves the containers enabled and SelectedIndex unchanged. Otherwise the
    /// containers are filled before they are laid out, and the selection is sought last.
    /// </summary>
    public virtual void InitContainers(int startItemIndex, bool isSnapping)
    {
        EnableItemContainers(true);
        if (ItemCount == 0)
            return;
        SelectedIndex = -1;
        UpdateAllContainerImages(startItemIndex);
        AdjustItemContainerPosition();
        FindSelectedComponent();
    }

    /// <summary>
    /// The range check turns an index without an item into null: with empty data the search yields
    /// 0, and 0 &lt; 0 fails.
    /// </summary>
    public virtual ScrollDataItem? GetSelectedComponent()
    {
        Initialize(false);
        if (SelectedIndex < 0)
            FindSelectedComponent();
        return SelectedIndex >= 0 && SelectedIndex < ItemCount ? _scrollData!.ComponentList[SelectedIndex] : null;
    }

    public virtual void FindSelectedComponent() => SelectedIndex = 0;

    /// <summary>
    /// A negative search result becomes 0, so callers cannot tell an unknown id from the first
    /// item.
    /// </summary>
    public int GetItemIndexByItemId(string itemId) => _scrollData == null ? 0 : Math.Max(0, _scrollData.GetIndex(itemId));

    public int GetItemIndexByScrollDataItem(ScrollDataItem item) =>
        _scrollData == null ? 0 : Math.Max(0, _scrollData.ComponentList.IndexOf(item));

    protected virtual void SetLayerMask()
    {
        if (string.IsNullOrEmpty(_layerMask))
            return;
        int layer = Layers.ByName(_layerMask);
        foreach (var o in ItemContainers)
            o.Live?.Layer = layer;
    }

    /// <summary>
    /// Measures the first source that exists: the item's own collider, a box on the displayed
    /// object, or its renderers. A box of 100 x 40 at scale (-2, 1.5) gives 200 x 60, and a
    /// FixedColliderSize of (0, 80) then makes it 200 x 80. An item with ShowInTray off ends at 0 x
    /// 0 and keeps only the depth.
    /// </summary>
    protected virtual void GetScrollDataItemColliderInfo(
        ScrollDataItem? dataItem,
        SceneObject? toBeDisplayed,
        ref Vector3 size,
        ref Vector3 center
    )
    {
        float width = 0;
        float height = 0;
        float depth = size.Z;
        if (dataItem is { ItemCollider: { IsDestroyed: false } own })
        {
            var bounds = own.Bounds;
            width = bounds.Size.X;
            height = bounds.Size.Y;
            center = own is BoxShape b ? b.Center : bounds.Center;
        }
        else if (toBeDisplayed?.Get<BoxShape>() is { } box)
        {
            var scale = toBeDisplayed.Transform.LocalScale;
            width = MathF.Abs(box.Size.X * scale.X);
            height = MathF.Abs(box.Size.Y * scale.Y);
            center = box.Center;
        }
        else if (toBeDisplayed != null)
        {
            // Width and height are the largest values taken separately, not a joined extent:
            // renderers of 30 x 10 and 20 x 40 give 30 x 40. The center stays as it was passed in.
            using var lease = Pooled<Renderer>.Borrow(out var painters);
            toBeDisplayed.GetAllInChildren(painters, true);
            foreach (var painter in painters)
            {
                width = MathF.Max(width, painter.Bounds.Size.X);
                height = MathF.Max(height, painter.Bounds.Size.Y);
            }
            depth = 0;
        }
        if (FixedColliderSize.X > 0)
            width = FixedColliderSize.X;
        if (FixedColliderSize.Y > 0)
            height = FixedColliderSize.Y;
        size = dataItem is { ShowInTray: false } ? new Vector3(0, 0, depth) : new Vector3(width, height, depth);
    }

    protected virtual void AdjustItemObjectsColliderSize(SceneObject itemObj, ScrollDataItem dataItem)
    {
        if (itemObj.Get<BoxShape>() is not { } box)
            return;
        var (size, center) = (box.Size, box.Center);
        GetScrollDataItemColliderInfo(dataItem, dataItem.ToBeDisplayed, ref size, ref center);
        box.Size = size;
        box.Center = center;
    }

    protected virtual void PlayRandomSelectionSFX() => AudioManager.Instance?.PlayRandomSFX(SFXSelectionItems);

    public virtual void Scroll360Momentum() { }

    public virtual void SnapToItem(int index) { }

    public virtual void SnapToItem(string name) { }

    protected virtual void AdjustItemContainerPosition() { }

    /// <summary>
    /// The argument picks the route. A button reaches the click handler in whatever state it is,
    /// but is logged only in ButtonFire with LogButtonEvents on. Null stands for a touch of the
    /// container itself and is routed by TouchState; any other argument is ignored.
    /// </summary>
    protected virtual void HandleItemContainerTouchEvents(ItemContainer itemContainer, object? argument)
    {
        if (argument is UIButton button)
        {
            if (LogButtonEvents && button.ButtonComponentState == ButtonComponentState.ButtonFire)
                CorvelTelemetry.LogEvent(itemContainer.ItemID ?? "");
            OnItemContainerButtonClick(button);
        }
        else if (argument is null)
        {
            if (itemContainer.TouchState == ItemContainerTouchStates.TouchStart)
                OnItemContainerTouchStart(itemContainer);
            else if (itemContainer.TouchState == ItemContainerTouchStates.TouchMove)
                OnItemContainerTouchMoved(itemContainer);
            else if (itemContainer.TouchState == ItemContainerTouchStates.TouchEnd)
                OnItemContainerTouchEnd(itemContainer);
        }
    }

    protected virtual void OnItemContainerTouchStart(ItemContainer itemContainer) { }

    protected virtual void OnItemContainerTouchMoved(ItemContainer itemContainer) { }

    protected virtual void OnItemContainerTouchEnd(ItemContainer itemContainer) { }

    public virtual bool OnTouchStart(ScrollTouchController scrollTouchController) => false;

    public virtual void OnTouchMoved(ScrollTouchController scrollTouchController) { }

    public virtual void OnTouchEnd(ScrollTouchController scrollTouchController) { }

    protected virtual void OnItemContainerButtonClick(UIButton button) => NotifyObservers(button);
}
