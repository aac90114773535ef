/*
 * Spreads a limited number of places, the ItemContainers, along a strip between two clipping
 * points and lets them show a possibly longer list of things. ScrollItemReferenceIndex maps each
 * place to its thing, so an index is either a place index or a data index and the two must not be
 * mixed. InitContainers does the layout in a fixed order: contents, gaps, scrollability,
 * positions, centring, selection. Movement and touch are handed to a ScrollBehaviour, which works
 * back on the places through the internal geometry methods. Observers hear of a new selection from
 * FindSelectedComponent.
 */
using Corvel.UI.Scrollers.Behaviours;

namespace Corvel.UI.Scrollers;

public enum ScrollItemBehaviour
{
    Standard,
    Momentum,
    Oneslide,
    Custom,
}

public enum ScrollItemNotifyState
{
    ItemSelected,
    ItemSnapped,
    ScrollFinished,
    ScrollStarted,
}

/// <summary>
/// Lays a tray's places out between its two ends, lets a few of them show many things, and knows the one in the middle.
/// "Along" is down for a vertical tray and right for a horizontal one, so that later things always have more of it.
/// </summary>
public class ScrollItemController : BaseItemController
{
    /// <summary>
    /// Read only in Initialize, which stores its tangent; 30 degrees gives about 0.577. A later
    /// change needs Initialize(true) to take effect.
    /// </summary>
    public float MaxScrollableAngleInDegrees = 30;
    /// <summary>
    /// Null until InitBehaviour has run, and again after destruction, which is why its users check
    /// for null.
    /// </summary>
    ScrollBehaviour? _scrollBehaviour;

    [Authored]
    bool _isLoopable;

    [Authored]
    bool _snapItems;

    [Authored]
    bool _forceAlignToCenter;

    [Authored]
    bool _ignoreTapOnScrollingMomentum;

    [Authored]
    bool _areLimitItemsCentered;

    [Authored]
    bool _useFixedSpacing = true;

    [Authored]
    bool _evenlySpaceNonScrollable = true;

    [Authored]
    ScrollItemBehaviour _scrollBehaviourType;

    [Authored]
    float _scrollVelocity = 1136;

    [Authored]
    float _snapSpeed;

    [Authored]
    float _decceleration = 5000;

    [Authored]
    float _velocityThreshold = 1136;

    [Authored]
    float _scrollThreshold = 0.25f;

    public bool IsLoopable
    {
        get => _isLoopable;
        set => _isLoopable = value;
    }
    public bool SnapItems
    {
        get => _snapItems;
        set => _snapItems = value;
    }
    public bool ForceAlignToCenter
    {
        get => _forceAlignToCenter;
        set => _forceAlignToCenter = value;
    }
    public ScrollItemBehaviour ScrollBehaviourType
    {
        get => _scrollBehaviourType;
        set => _scrollBehaviourType = value;
    }
    public bool AreLimitItemsCentered
    {
        get => _areLimitItemsCentered;
        set => _areLimitItemsCentered = value;
    }
    public bool UseFixedSpacing
    {
        get => _useFixedSpacing;
        set => _useFixedSpacing = value;
    }
    public bool EvenlySpaceNonScrollable
    {
        get => _evenlySpaceNonScrollable;
        set => _evenlySpaceNonScrollable = value;
    }
    public int PreviousDataItemIndex { get; set; }
    /// <summary>
    /// Written by FindSelectedComponent only when the selected place changes, not when the same
    /// place gets another thing.
    /// </summary>
    public int CurrentDataItemIndex { get; set; }
    public float MaxScrollableAngleRatio { get; protected set; }

    /// <summary>Which thing each place shows.</summary>
    public int[] ScrollItemReferenceIndex { get; protected set; } = [];
    public float PaddingPerItem { get; protected set; }
    /// <summary>
    /// Per place, its position or, after Tie, its distance from the scroll position. Only the
    /// coordinate along the tray is refreshed later; the other keeps its value from the layout.
    /// </summary>
    public Vector3[] ScrollItemContainersOffset { get; protected set; } = [];

    public ScrollBehaviour? CurrentScrollBehaviour
    {
        get => _scrollBehaviour;
        set
        {
            // The type becomes Custom so that InitBehaviour keeps this instance instead of
            // building one of its own. Before initialization it is only stored, and Initialize
            // attaches it later.
            _scrollBehaviour = value;
            _scrollBehaviourType = ScrollItemBehaviour.Custom;
            if (IsInitialized)
                InitBehaviour();
        }
    }
    public float ScrollVelocity
    {
        get => _scrollVelocity;
        set
        {
            // The sign is dropped, as direction is given separately. The value is kept here and
            // also passed to a behaviour that already exists.
            _scrollVelocity = MathF.Abs(value);
            _scrollBehaviour?.ScrollVelocity = _scrollVelocity;
        }
    }
    public float SnapSpeed
    {
        get => _snapSpeed;
        set
        {
            _snapSpeed = MathF.Max(0, value);
            _scrollBehaviour?.SnapSpeed = _snapSpeed;
        }
    }
    public float VelocityThreshold
    {
        get => _velocityThreshold;
        set
        {
            _velocityThreshold = MathF.Abs(value);
            if (_scrollBehaviour is OneSlideScrollBehaviour slide)
                slide.VelocityThreshold = _velocityThreshold;
        }
    }
    public float ScrollThreshold
    {
        get => _scrollThreshold;
        set
        {
            // Held between 0.01 and 0.5, so setting 0.8 stores 0.5. Only a one-slide behaviour
            // receives it.
            _scrollThreshold = Numbers.Clamp(value, 0.01f, 0.5f);
            if (_scrollBehaviour is OneSlideScrollBehaviour slide)
                slide.ScrollThreshold = _scrollThreshold;
        }
    }
    public float Decceleration
    {
        get => _decceleration;
        set
        {
            _decceleration = MathF.Abs(value);
            if (_scrollBehaviour is MomentumScrollBehaviour momentum)
                momentum.Decceleration = _decceleration;
        }
    }
    public bool IgnoreTapOnScrollingMomentum
    {
        get => _ignoreTapOnScrollingMomentum;
        set
        {
            _ignoreTapOnScrollingMomentum = value;
            if (_scrollBehaviour is MomentumScrollBehaviour momentum)
                momentum.IgnoreTapOnScrollingMomentum = value;
        }
    }

    public bool IsScrolling => _scrollBehaviour is { IsScrolling: true };
    public bool IsScrollable => _scrollBehaviour is { IsScrollable: true };
    public override bool IsScrollingMomentum => _scrollBehaviour is MomentumScrollBehaviour { IsScrollingMomentum: true };
    public override bool IsItemControllerMoved => _scrollBehaviour is { IsScrollControllerMoved: true };
    public override bool IsItemContainerDragged => _scrollBehaviour is { IsItemContainerDragged: true };

    // Geometry, for the behaviours too.
    internal float Along(Vector3 p) => IsVertical ? -p.Y : p.X;

    /// <summary>
    /// Sizes have no direction, so unlike Along this does not flip the sign for a vertical tray.
    /// </summary>
    internal float LengthAlong(Vector3 size) => IsVertical ? size.Y : size.X;

    /// <summary>
    /// Without a clipping point the edge counts as 0, so layout still works from the origin.
    /// </summary>
    internal float Begin => BeginClippingPoint == null ? 0 : Along(BeginClippingPoint.Position);
    internal float End => EndClippingPoint == null ? 0 : Along(EndClippingPoint.Position);
    internal float Center => Along(CenterPoint.Position);

    internal float AlongOf(int index) => Along(SlotAt(index).Object.Transform.Position);

    /// <summary>
    /// Measured on the collider, whose centre may lie away from the transform position that AlongOf
    /// gives. Layout therefore needs both.
    /// </summary>
    internal (float Center, float Half) SpanOf(int index) =>
        SlotAt(index).Box.Bounds is var b ? (Along(b.Center), LengthAlong(b.Extents)) : default;

    internal Vector3 PositionOf(int index) => SlotAt(index).Object.Transform.Position;

    internal bool Exists(int index) => index >= 0 && index < ItemContainers.Count && ItemContainers[index] != null;

    /// <summary>
    /// Gives -1 for a place that does not exist, including a SelectedIndex of -1, so callers can
    /// test for a negative result.
    /// </summary>
    internal int DataIndexOf(int index) => index >= 0 && index < ScrollItemReferenceIndex.Length ? ScrollItemReferenceIndex[index] : -1;

    internal int LastDataIndex => ItemCount - 1;
    internal int DataCount => ItemCount;

    internal void MoveAlongTo(int index, float along)
    {
        var t = SlotAt(index).Object.Transform;
        // Undoes Along: on a vertical tray, along 200 is written as Y -200. The other coordinates
        // stay as they are.
        t.Position = IsVertical ? t.Position with { Y = -along } : t.Position with { X = along };
    }

    /// <summary>Its place beside the scroll position, so that it follows it.</summary>
    internal void Tie(int index, Vector3 scrollPosition)
    {
        var (at, old) = (PositionOf(index), ScrollItemContainersOffset[index]);
        ScrollItemContainersOffset[index] = IsVertical
            ? old with
            {
                Y = at.Y - scrollPosition.Y,
            }
            : old with
            {
                X = at.X - scrollPosition.X,
            };
    }

    /// <summary>
    /// The straight distance between the two points, or 0 if either is missing; with 0, contents of
    /// any positive length count as scrollable.
    /// </summary>
    float StripLength =>
        BeginClippingPoint == null || EndClippingPoint == null
            ? 0
            : Vector3.Distance(BeginClippingPoint.Position, EndClippingPoint.Position);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        InitialScrollData = null;
        ScrollItemReferenceIndex = [];
        ScrollItemContainersOffset = [];
        _scrollBehaviour = null;
    }

    protected override void OnFrame() => _scrollBehaviour?.OnFrame();

    public override void Initialize(bool force)
    {
        // Public methods call this with false as a cheap guard, so the work below is done once
        // unless forced. Forcing replaces a built-in behaviour and empties both arrays.
        if (IsInitialized && !force)
            return;
        base.Initialize(force);
        InitBehaviour();
        // Sized by the places that exist now; AdjustContainerSize and InitContainers rebuild the
        // arrays when that number no longer fits.
        MakeArrays();
        MaxScrollableAngleRatio = MathF.Tan(MaxScrollableAngleInDegrees * Numbers.ToRadians);
    }

    void MakeArrays()
    {
        // Both arrays start at zero, so old mappings and offsets are lost and the places must be
        // filled and laid out again.
        ScrollItemContainersOffset = new Vector3[ItemContainers.Count];
        ScrollItemReferenceIndex = new int[ItemContainers.Count];
    }

    /// <summary>
    /// Builds a new behaviour for each built-in type, while a custom one is kept and only attached
    /// again. Custom with none assigned leaves the tray without scrolling.
    /// </summary>
    protected virtual void InitBehaviour()
    {
        if (_scrollBehaviourType == ScrollItemBehaviour.Standard)
            _scrollBehaviour = new ScrollBehaviour(this);
        else if (_scrollBehaviourType == ScrollItemBehaviour.Momentum)
            _scrollBehaviour = new MomentumScrollBehaviour(this);
        else if (_scrollBehaviourType == ScrollItemBehaviour.Oneslide)
            _scrollBehaviour = new OneSlideScrollBehaviour(this);
        else
            _scrollBehaviour?.Initialize(this);
    }

    public virtual void ResetScrollController()
    {
        Initialize(false);
        if (ScrollData == null)
            return;
        // The old state is cleared before the number of places is adjusted, and the layout comes
        // last because it needs the final number.
        ClearScrollController();
        AdjustNbItemContainer(-1);
        InitContainers(0, false);
    }

    public override void ClearScrollController()
    {
        _scrollBehaviour?.ResetScrollState();
        base.ClearScrollController();
    }

    public override void AdjustContainerSize(int newNbItemContainerAmount)
    {
        base.AdjustContainerSize(newNbItemContainerAmount);
        if (ScrollItemReferenceIndex.Length != ItemContainers.Count)
            MakeArrays();
    }

    public override void InitContainers(int startItemIndex, bool isSnapping)
    {
        // Runs even for an empty tray, before the early return.
        EnableItemContainers(true);
        if (ItemCount == 0 || ItemContainers.Count == 0)
            return;
        if (ScrollItemReferenceIndex.Length < ItemContainers.Count)
            MakeArrays();
        // Makes FindSelectedComponent start from place 0. If place 0 is also the nearest to the
        // centre, no ItemSelected is sent.
        SelectedIndex = -1;
        // Comes first because the gaps and positions are worked out from the colliders of the
        // things shown.
        UpdateAllContainerImages(startItemIndex);
        AssignPadding();
        DetectIsScrollable();
        // Contents that fit are spread with equal gaps, including one at each end. A strip of 1000
        // with three places of 200 gives (1000 - 600) / 4 = 100. This must follow
        // DetectIsScrollable, which uses the gap set by AssignPadding.
        if (!IsScrollable && EvenlySpaceNonScrollable)
            PaddingPerItem = (StripLength - GetTotalColliderSpace()) / (ItemContainers.Count + 1);
        AdjustItemContainerPosition();
        _scrollBehaviour?.Initialize(this);
        _scrollBehaviour?.ResetScrollPreviousPosition(default);
        _scrollBehaviour?.ResetBounds();
        // Needs the positions from AdjustItemContainerPosition and an initialized behaviour, since
        // the behaviour does the moving.
        CenterItemContainers(startItemIndex);
        // Centring has moved the places, so their offsets and the behaviour's previous position
        // are taken afresh before anything scrolls.
        ResetScrollItemContainerOffset();
        _scrollBehaviour?.ResetScrollPreviousPosition(default);
        FindSelectedComponent();
    }

    public override void UpdateAllContainerImages(int startIndex)
    {
        int start = Math.Max(0, startIndex);
        // Without looping, the window is pulled back so that the last places are not filled from
        // the start of the list. With 10 things, 4 places and start 8, it begins at 6 and shows 6
        // to 9; a loopable tray shows 8, 9, 0, 1.
        if (!IsLoopable && ItemCount - start < ItemContainers.Count)
            start = ItemCount - ItemContainers.Count;
        for (int i = 0; i < ItemContainers.Count; i++)
        {
            // ItemCount must not be 0 here; InitContainers returns earlier in that case.
            ScrollItemReferenceIndex[i] = (start + i) % ItemCount;
            UpdateContainerImage(i);
        }
    }

    public override void UpdateContainerImage(int index)
    {
        if (index >= 0 && index < ScrollItemReferenceIndex.Length)
            Show(index, ScrollItemReferenceIndex[index], UseFixedSpacing);
    }

    /// <summary>
    /// Walks the whole list on each read and needs ScrollData to be set.
    /// </summary>
    int ShownItems
    {
        get
        {
            int count = 0;
            foreach (var item in ScrollData!.ComponentList)
                if (item.ShowInTray)
                    count++;
            return count;
        }
    }

    /// <summary>
    /// The variable gap shares the free length among the things shown in the tray. The test for 0
    /// avoids a division by zero and falls back to the fixed gap.
    /// </summary>
    protected virtual void AssignPadding() =>
        PaddingPerItem = UseFixedSpacing || ShownItems == 0 ? FixedPadding : (StripLength - GetTotalColliderSpace()) / ShownItems;

    protected virtual float GetTotalColliderSpace()
    {
        float sum = 0;
        // Counts the places, not the whole list, and skips those that are empty or hold a thing
        // not shown in the tray.
        for (int i = 0; i < ItemContainers.Count; i++)
            if (SlotAt(i).Container.ScrollDataItem is { ShowInTray: true })
                sum += 2 * SpanOf(i).Half;
        return sum;
    }

    /// <summary>How long the tray would be if everything were laid out.</summary>
    public virtual float CalculateScrollerDistance()
    {
        // With variable spacing only the colliders of the places are added, with gaps between them
        // but none at the ends.
        if (!UseFixedSpacing)
            return GetTotalColliderSpace() + PaddingPerItem * (ShownItems - 1);
        // With fixed spacing every thing in the list is measured, whether or not a place shows it,
        // and each brings one gap. Three things of 200 with a gap of 20 make 660.
        float sum = 0;
        foreach (var item in ScrollData!.ComponentList)
        {
            Vector3 size = default;
            Vector3 center = default;
            GetScrollDataItemColliderInfo(item, item.ToBeDisplayed, ref size, ref center);
            // The collider size is scaled by the thing's own collider transform; a thing without a
            // live one counts at scale 1.
            float scale = item.ItemCollider.Live is { } own ? LengthAlong(own.Transform.WorldScale) : 1;
            sum += LengthAlong(size) * scale + PaddingPerItem;
        }
        return sum;
    }

    /// <summary>
    /// An exact fit does not scroll. With the variable gap from AssignPadding the distance equals
    /// the strip minus one gap, so it exceeds the strip only when the gap is negative. Colliders of
    /// 1200 on a strip of 1000 with 4 things give a gap of -50 and a distance of 1050.
    /// </summary>
    protected virtual void DetectIsScrollable() =>
        _scrollBehaviour?.IsScrollable = ShownItems > 0 && CalculateScrollerDistance() > StripLength;

    protected override void AdjustItemContainerPosition()
    {
        float edge = Begin;
        for (int i = 0; i < ItemContainers.Count; i++)
        {
            var (center, half) = SpanOf(i);
            // Puts the collider's centre at edge + gap + half, while keeping the distance between
            // collider and transform. With edge 0, gap 10 and half 50 the centre lands at 60, the
            // next edge is 110 and the next centre 170.
            MoveAlongTo(i, AlongOf(i) + edge + PaddingPerItem + half - center);
            edge += PaddingPerItem + 2 * half;
            AlignAcross(i);
            // Stored after AlignAcross so that the offset holds the final position on both axes.
            ScrollItemContainersOffset[i] = PositionOf(i);
        }
    }

    /// <summary>Puts a place's collider onto the tray's middle line, or beside it if its thing wants that.</summary>
    internal void AlignAcross(int index)
    {
        var (o, container, box) = SlotAt(index);
        var bounds = box.Bounds;
        // The transform's distance from its collider's centre is added back below, so that the
        // collider, not the transform, ends up on the line.
        var (at, fromCenter) = (o.Transform.LocalPosition, o.Transform.Position - bounds.Center);
        float half = IsVertical ? bounds.Extents.X : bounds.Extents.Y;
        // The named side of the collider is set at AlignmentPadding from the middle line. With
        // padding 5 and half 40, LeftOrBottom shifts the centre by +45, so its left or bottom edge
        // is at +5; RightOrTop mirrors this to -45.
        float aside = container.ScrollDataItem is not { } item
            ? 0
            : item.Alignment switch
            {
                ScrollDataItemAlignment.LeftOrBottom => item.AlignmentPadding + half,
                ScrollDataItemAlignment.RightOrTop => -(item.AlignmentPadding + half),
                _ => 0,
            };
        o.Transform.LocalPosition = IsVertical ? at with { X = aside + fromCenter.X } : at with { Y = aside + fromCenter.Y };
    }

    protected virtual void CenterItemContainers(int startingIndex)
    {
        if (_scrollBehaviour is not { } behaviour)
            return;
        // The place that shows the wanted thing, which need not be place 0 once
        // UpdateAllContainerImages has pulled the window back.
        int index = GetItemContainerIndex(startingIndex);
        float move = 0;
        // Normally the thing's place goes to the centre. With FirstItemAtBegin the layout already
        // starts with it, except near the end of the list, where its place is further along and
        // must be brought to the beginning.
        if (!FirstItemAtBegin)
            move = Center - AlongOf(index);
        else if (ItemCount - startingIndex < ItemContainers.Count)
        {
            var (center, half) = SpanOf(index);
            move = Begin + PaddingPerItem + half - center;
        }
        if (move != 0)
        {
            // The move is measured along the tray, so a vertical one is negated to become a Y
            // movement.
            var by = IsVertical ? new Vector3(0, -move) : new Vector3(move, 0);
            // The behaviour gets offsets that match the current positions before it moves the
            // places.
            ResetScrollItemContainerOffset();
            if (move < 0)
                behaviour.MoveUpwards(by);
            else
                behaviour.MoveDownwards(by);
        }
        // Ends the movement just made, so that it does not remain as a scroll in progress.
        behaviour.ResetScrollState();
    }

    protected virtual void ResetScrollItemContainerOffset()
    {
        for (int i = 0; i < ItemContainers.Count; i++)
        {
            var (at, old) = (PositionOf(i), ScrollItemContainersOffset[i]);
            ScrollItemContainersOffset[i] = IsVertical ? old with { Y = at.Y } : old with { X = at.X };
        }
    }

    public override void FindSelectedComponent()
    {
        if (ItemContainers.Count == 0)
            return;
        // A SelectedIndex of -1, or one beyond a shortened list of places, is brought into range
        // before its position is read.
        int old = Math.Clamp(SelectedIndex, 0, ItemContainers.Count - 1);
        int selected = old;
        float center = Center;
        float nearest = MathF.Abs(AlongOf(selected) - center);
        for (int i = 0; i < ItemContainers.Count; i++)
        {
            float distance = MathF.Abs(AlongOf(i) - center);
            // Strictly nearer, so on a tie with the current selection that selection stays and
            // does not flicker between two places.
            if (distance < nearest)
            {
                selected = i;
                nearest = distance;
            }
        }
        SelectedIndex = selected;
        if (selected == old)
            return;
        if (ScrollData != null)
        {
            // Set before the notification, so that observers already read the new indices.
            CurrentDataItemIndex = DataIndexOf(selected);
            PreviousDataItemIndex = DataIndexOf(old);
        }
        NotifyObservers(ScrollItemNotifyState.ItemSelected);
        if (SFXSelectionItems.Count > 0)
            PlayRandomSelectionSFX();
    }

    /// <summary>
    /// Null when nothing is selected or the index lies outside the list.
    /// </summary>
    public override ScrollDataItem? GetSelectedComponent() =>
        GetSelectedComponentIndex() is >= 0 and var i && i < ItemCount ? ScrollData!.ComponentList[i] : null;

    /// <summary>
    /// Returns a data index, not a place index, or -1 without places. It may itself select a place
    /// first and so send ItemSelected.
    /// </summary>
    public virtual int GetSelectedComponentIndex()
    {
        Initialize(false);
        if (SelectedIndex < 0)
            FindSelectedComponent();
        return DataIndexOf(SelectedIndex);
    }

    /// <summary>
    /// Gives the first place showing that thing, but also 0 if no place does, so 0 alone does not
    /// prove that the thing is on show.
    /// </summary>
    public virtual int GetItemContainerIndex(int dataIndex) => Math.Max(0, Array.IndexOf(ScrollItemReferenceIndex, dataIndex));

    /// <summary>
    /// Meant for single steps past either end: with a count of 5, -1 becomes 4 and 5 becomes 0. The
    /// count is added only once, so the index must not be below -count.
    /// </summary>
    static int Wrapped(int index, int count) => count == 0 ? 0 : (index + count) % count;

    public virtual int GetPreviousIndex(int index) => Wrapped(index - 1, ItemContainers.Count);

    public virtual int GetNextIndex(int index) => Wrapped(index + 1, ItemContainers.Count);

    public virtual int GetPreviousDataIndex(int index) => Wrapped(index - 1, ItemCount);

    public virtual int GetNextDataIndex(int index) => Wrapped(index + 1, ItemCount);

    /// <summary>
    /// The sign turns one comparison into both searches: 1 finds the place furthest along, -1 the
    /// one least far. Equal places keep the lower index, and without places the result is still 0.
    /// </summary>
    int Extreme(int sign)
    {
        int found = 0;
        for (int i = 1; i < ItemContainers.Count; i++)
            if (sign * AlongOf(i) > sign * AlongOf(found))
                found = i;
        return found;
    }

    public virtual int GetTopIndex() => Extreme(-1);

    public virtual int GetBottomIndex() => Extreme(1);

    /// <summary>The room that the selected thing takes with the gap around it.</summary>
    public virtual float GetSelectedItemSpace()
    {
        // Also covers -1, when no place has been selected yet.
        if (!Exists(SelectedIndex))
            return 0;
        var (center, half) = SpanOf(SelectedIndex);
        return 2 * (2 * half + (IsVertical ? center - AlongOf(SelectedIndex) : AlongOf(SelectedIndex) - center) + PaddingPerItem / 2);
    }

    SceneObject? NearestBeside(Vector3 position, string excludedId, int sign)
    {
        SceneObject? found = null;
        float nearest = float.MaxValue;
        for (int i = 0; i < ItemContainers.Count; i++)
        {
            // Positive only on the wanted side, so places at the position itself or behind it are
            // skipped. From 100 with places at 50, 150 and 250, sign 1 finds 150 and sign -1 finds
            // 50; with none left the result is null.
            float distance = sign * (AlongOf(i) - Along(position));
            if (distance <= 0 || distance >= nearest || SlotAt(i).Container.ItemID == excludedId)
                continue;
            found = ItemContainers[i];
            nearest = distance;
        }
        return found;
    }

    public SceneObject? GetItemContainerBefore(Vector3 position, string excludedId) => NearestBeside(position, excludedId, -1);

    public SceneObject? GetItemContainerAfter(Vector3 position, string excludedId) => NearestBeside(position, excludedId, 1);

    public virtual void UpdateItemContainersList(SceneObject newContainer, SceneObject oldContainer)
    {
        Initialize(false);
        // Matches by reference and swaps within the list, so the new container takes over the data
        // index and offset of that place.
        for (int i = 0; i < ItemContainers.Count; i++)
            if (ReferenceEquals(ItemContainers[i], oldContainer))
                ItemContainers[i] = newContainer;
    }

    /// <summary>
    /// At least two places are needed. A loopable tray accepts an index outside the list too, which
    /// ScrollBy relies on when it steps past an end.
    /// </summary>
    public virtual bool CanScrollToIndex(int index) =>
        ScrollData != null && ItemContainers.Count > 1 && (IsLoopable || index >= 0 && index < ItemCount);

    public virtual void ScrollTo(float velocity, int index, bool scrollToClosest = true, bool ignoreCurrentIndex = false)
    {
        // A refused index is ignored without a warning; only the overload that takes a name logs
        // one.
        if (CanScrollToIndex(index))
            _scrollBehaviour?.ScrollTo(velocity, index, scrollToClosest, ignoreCurrentIndex);
    }

    public virtual void ScrollTo(float velocity, string name, bool scrollToClosest = true, bool ignoreCurrentIndex = false)
    {
        if (ScrollData != null && ScrollData.GetIndex(name) is >= 0 and var index)
            ScrollTo(velocity, index, scrollToClosest, ignoreCurrentIndex);
        else
            Log.Warning("Invalid index to scroll to");
    }

    void ScrollBy(int steps)
    {
        if (SelectedIndex < 0)
            FindSelectedComponent();
        // The sum is not wrapped. From the last of 10 things, one step asks for index 10, which
        // CanScrollToIndex refuses unless the tray loops.
        ScrollTo(ScrollVelocity, DataIndexOf(SelectedIndex) + steps);
    }

    public virtual void ScrollToNext() => ScrollBy(1);

    public virtual void ScrollToPrevious() => ScrollBy(-1);

    /// <summary>
    /// Zero steps aim at the selected thing itself, which brings it back to its resting position.
    /// </summary>
    public virtual void ScrollToNearest() => ScrollBy(0);

    public virtual void ScrollLoop(float velocity, bool upward)
    {
        // A velocity of 0 stands for the tray's own ScrollVelocity, and a negative one loses its
        // sign because upward alone sets the direction.
        if (IsLoopable)
            _scrollBehaviour?.ScrollLoop(velocity == 0 ? ScrollVelocity : MathF.Abs(velocity), upward);
    }

    public virtual void StopScroll() => _scrollBehaviour?.StopScroll();

    public override void Scroll360Momentum() => (_scrollBehaviour as MomentumScrollBehaviour)?.Scroll360();

    public override void SnapToItem(int index)
    {
        Initialize(false);
        if (index < 0 || index >= ItemCount)
            return;
        // Jumps by laying the tray out again around the thing instead of scrolling there. Unlike
        // ResetScrollController it does not adjust the number of places.
        ClearScrollController();
        InitContainers(index, true);
    }

    public override void SnapToItem(string name)
    {
        if (ScrollData != null && ScrollData.GetIndex(name) is >= 0 and var index)
            SnapToItem(index);
        else
            Log.Warning("SnapToItem: Invalid index to snap to, requested name was: " + name);
    }

    /// <summary>
    /// The result goes back through OnTouchBegan to the touch system; without a behaviour the touch
    /// is declined.
    /// </summary>
    public override bool OnTouchStart(ScrollTouchController scrollTouchController) =>
        _scrollBehaviour?.OnScrollTouchStart(scrollTouchController) ?? false;

    public override void OnTouchMoved(ScrollTouchController scrollTouchController) =>
        _scrollBehaviour?.OnScrollTouchMoved(scrollTouchController);

    public override void OnTouchEnd(ScrollTouchController scrollTouchController)
    {
        // Only a real scroll ends in the behaviour. Any other end goes straight to the observers,
        // which is how an ItemManager comes to its cancel check.
        if (_scrollBehaviour is not null && scrollTouchController.TouchSubState == ScrollTouchSubStates.TouchScroll)
            _scrollBehaviour.OnScrollTouchEnd(scrollTouchController);
        else
            NotifyObservers(scrollTouchController);
    }

    protected override void OnItemContainerTouchStart(ItemContainer itemContainer) =>
        _scrollBehaviour?.OnItemContainerTouchStart(itemContainer);

    protected override void OnItemContainerTouchMoved(ItemContainer itemContainer) =>
        _scrollBehaviour?.OnItemContainerTouchMoved(itemContainer);

    protected override void OnItemContainerTouchEnd(ItemContainer itemContainer) =>
        _scrollBehaviour?.OnItemContainerTouchEnd(itemContainer);

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // Notifications from other subjects get only the base handling.
        if (subject is ItemContainer container)
            HandleItemContainerTouchEvents(container, argument);
    }
}
