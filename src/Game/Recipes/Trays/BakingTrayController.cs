namespace Corvel.QZB;

/// <summary>Who wants to know what the child does with the things of the tray.</summary>
public interface IBakingTrayListener
{
    void OnItemTouchTap(ItemContainer container);
    void OnItemTouchDrag(ItemContainer container);

    /// <summary>
    /// Answers whether it goes on from the hand, or is something else there now. Otherwise it flies back to the tray, as does a tool that has
    /// worked in the hand: that is not asked for.
    /// </summary>
    bool OnItemTouchDrop(ItemContainer container);

    /// <summary>The thing as the child will see it where it belongs.</summary>
    SceneObject? MakeForHand(string item) => null;
}

/// <summary>The tray of a step: slides in, shows what there is by a little scroll, and calls when nothing happens.</summary>
public class BakingTrayController : ItemManager
{
    public enum eState
    {
        OPENED,
        CLOSED,
    }

    public const float DEFAULT_TIME_BETWEEN_PULSE = 3;
    public const float DEFAULT_MIN_START_SCROLL_SPEED_FACTOR = 0.75f;
    public const float DEFAULT_MAX_START_SCROLL_SPEED_FACTOR = 1.5f;
    public const int DefaultItemCenterIndexOffset = 2;
    const int FirstTurnWithHand = 2;
    const float HandHeight = 160;
    const float HandWidth = 80;
    const float FromSide = 55;

    public event Action? m_OnTrayCloseEvent;
    public event Action? m_OnTrayOpenEvent;
    public event Action? TabSelected;
    public UIPanel? m_UIPanel;
    public Transform? m_TabAnchor;
    public TouchBlocker? m_TouchBlocker;
    BoxShape? m_TouchBlockerCollider;
    public SoundClip? m_DropSFX;
    TabButtonGroup? m_TrayButtonGroup;
    int m_SelectedTabIndex;
    public BakingTrayDataController? m_TrayDataController;
    eState m_CurrentState;
    IBakingTrayListener? m_TrayListener;
    Func<bool>? _isAwaited;
    Func<bool>? _mayGoOn;
    bool _isUsed;
    Hesitation _hesitation;
    int _turn;
    public float m_TimeBetweenPulse = DEFAULT_TIME_BETWEEN_PULSE;
    public BakingPulseHint? m_TrayPulse;

    /// <summary>Taps on what calls.</summary>
    [Authored]
    Transform? _hand;
    public float m_MinScrollFactorOnStart = DEFAULT_MIN_START_SCROLL_SPEED_FACTOR;
    public float m_MaxScrollFactorOnStart = DEFAULT_MAX_START_SCROLL_SPEED_FACTOR;

    [Authored]
    bool m_AutoScrollOnStart = true;

    public bool m_AutoScrollOnTabChange;
    public bool m_AutoSnapOnTabChange;
    public int m_MinimumAutoScrollOnStart = 10;
    public int m_MaximumAutoScrollOnStart;

    public TabButtonGroup? TabButtons => m_TrayButtonGroup;
    public BakingTrayDataController? TrayDataController => m_TrayDataController;
    public eState TrayState => m_CurrentState;
    public IBakingTrayListener? TrayListener
    {
        get => m_TrayListener;
        set => m_TrayListener = value;
    }
    public bool ShouldRandomPulse { get; set; }
    public bool ShouldPulseTray { get; set; }
    public bool AutoScrollOnStart
    {
        get => m_AutoScrollOnStart;
        set => m_AutoScrollOnStart = value;
    }
    ScrollItemController? Scroller => m_TrayDataController.Live?.m_ScrollItemController;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_UIPanel != null)
        {
            m_CurrentState = m_UIPanel.ShouldHideOnStart ? eState.CLOSED : eState.OPENED;
            m_UIPanel.PanelAnimationComplete = OnPanelAnimationCompleted;
        }
        if (m_TouchBlocker != null)
        {
            m_TouchBlocker.KeepsFingersWaiting = true;
            m_TouchBlockerCollider = m_TouchBlocker.Get<BoxShape>();
        }
        SetTouchBlockerActive(m_CurrentState == eState.CLOSED);
        InitTray();
        LoadTabButtonGroup();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_UIPanel.Live?.PanelAnimationComplete = null;
        m_OnTrayCloseEvent = null;
        m_OnTrayOpenEvent = null;
        TabSelected = null;
        m_TrayButtonGroup = null;
        m_TrayDataController = null;
        m_TabAnchor = null;
        m_TouchBlocker = null;
        m_TouchBlockerCollider = null;
    }

    public virtual void InitTray()
    {
        if (m_TrayDataController == null)
            return;
        m_TrayDataController.InitTrayData();
        if (m_UIPanel is { ShouldHideOnStart: true } panel)
            panel.Hide(!panel.IsHiddenAtStart);
    }

    protected virtual void LoadTabButtonGroup()
    {
        if (RecipeManager.Instance.GetCurrentRecipeStep()?.TrayData?.TrayTabsPrefabName is not { Length: > 0 } name)
            return;
        m_TrayButtonGroup = RecipeAssetsLoader.LoadAsset<TabButtonGroup>(name, BakingTrayData.TAB_PREFAB_PATH);
        if (m_TrayButtonGroup == null)
            return;
        m_TrayButtonGroup.Owner.MoveUnder((m_TabAnchor ?? Transform).Owner, keepWorld: false);
        m_TrayButtonGroup.Transform.LocalPosition = default;
        m_TrayButtonGroup.RegisterObserver(this);
        m_TrayButtonGroup.SetDefaultActiveButton();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is ToggleButtonGroup && argument is int tab)
            OnTabSelected(tab);
    }

    protected virtual void OnTabSelected(int tabIndex)
    {
        if (tabIndex != m_SelectedTabIndex)
            SelectTab(tabIndex);
    }

    public void SelectTab(int tabIndex)
    {
        m_TrayButtonGroup.Live?.SetActiveButton(tabIndex);
        m_TrayDataController.Live?.SetScrollData(tabIndex);
        OpenTray(m_AutoScrollOnTabChange);
        if (m_AutoSnapOnTabChange && m_TrayDataController?.CurrentStepScrollData?.DefaultSelectedItemID is { } item)
            SnapTo(item);
        m_SelectedTabIndex = tabIndex;
        TabSelected?.Invoke();
    }

    public virtual void UnloadTabs()
    {
        Destroy(m_TrayButtonGroup.Live?.Owner);
        m_TrayButtonGroup = null;
        m_SelectedTabIndex = 0;
    }

    public virtual void ToggleTray()
    {
        if (m_CurrentState == eState.CLOSED)
            OpenTray(true);
        else
            CloseTray();
    }

    public virtual void OpenTray(bool autoScroll)
    {
        if (m_CurrentState != eState.OPENED)
        {
            m_CurrentState = eState.OPENED;
            SetTouchBlockerActive(false);
            if (m_UIPanel is { IsHidden: true } panel)
                panel.Show(true);
            else
                m_OnTrayOpenEvent?.Invoke();
        }
        if (autoScroll)
            StartScrolling();
    }

    public virtual void CloseTray()
    {
        if (m_CurrentState == eState.CLOSED)
            return;
        m_CurrentState = eState.CLOSED;
        SetTouchBlockerActive(true);
        if (m_UIPanel is { IsHidden: false } panel)
            panel.Hide(true);
        else
            m_OnTrayCloseEvent?.Invoke();
    }

    public void SetTouchBlockerActive(bool active) => m_TouchBlockerCollider.Live?.Enabled = active;

    protected virtual void OnPanelAnimationCompleted(bool isHidden)
    {
        m_CurrentState = isHidden ? eState.CLOSED : eState.OPENED;
        if (isHidden)
            OnTrayClosed();
        else
            OnTrayOpened();
    }

    protected virtual void OnTrayOpened() => m_OnTrayOpenEvent?.Invoke();

    protected virtual void OnTrayClosed() => m_OnTrayCloseEvent?.Invoke();

    /// <summary>
    /// Its things call, one after the other, while the question says so; without one, until something is taken. A hand comes to them unless
    /// the child may as well go on.
    /// </summary>
    public void InviteWhile(Func<bool>? isAwaited, Func<bool>? mayGoOn = null)
    {
        (_isAwaited, _mayGoOn, _isUsed) = (isAwaited, mayGoOn, false);
        ShouldRandomPulse = true;
    }

    bool IsInviting => m_CurrentState == eState.OPENED && (ShouldRandomPulse || ShouldPulseTray) && (_isAwaited?.Invoke() ?? !_isUsed);

    protected override void OnFrame()
    {
        int turn = (int)(_hesitation.Measure(IsInviting) / m_TimeBetweenPulse);
        if (turn == _turn)
            return;
        _turn = turn;
        ScrollDataItem? calling = null;
        if (turn == 0)
            StopPulsingItems(false, false, null);
        else if (ShouldRandomPulse)
            calling = PulseRandomItem();
        else
            PulseTray();
        PointAt(turn >= FirstTurnWithHand && _mayGoOn?.Invoke() != true ? calling?.ToBeDisplayed : null);
    }

    /// <summary>Where it would be cut off by the lower edge of the picture, the hand comes from the side.</summary>
    void PointAt(SceneObject? item)
    {
        if (_hand == null)
            return;
        _hand.Owner.Active = item is not null;
        if (item is null)
            return;
        _hand.Position = item.Transform.Position.WithZ(_hand.Position.Z);
        float below = MathF.Max(HandWidth, _hand.LocalPosition.Y + Window.Height / 2f);
        _hand.LocalPosition = _hand.LocalPosition.WithY(below - Window.Height / 2f);
        _hand.LocalAngle = -FromSide * Numbers.Clamp01((HandHeight - below) / (HandHeight - HandWidth));
    }

    public virtual void StartRandomPulse() => InviteWhile(null);

    public virtual ScrollDataItem? PulseRandomItem() => m_TrayDataController.Live?.PulseRandomItem();

    public virtual void PulseItem(string itemID, bool stopOthers) => m_TrayDataController.Live?.PulseItem(itemID, stopOthers);

    public virtual void PulseTray() => m_TrayPulse.Live?.StartPulsing(false, false);

    public virtual void StopPulsingItems(bool forceStop, bool tapInput, ItemContainer? itemContainer) =>
        m_TrayDataController.Live?.StopPulsingItems(forceStop, tapInput, itemContainer.Live?.Item);

    public virtual void StopGenericPulsing()
    {
        ShouldRandomPulse = false;
        if (ShouldPulseTray && m_TrayPulse != null)
            m_TrayPulse.StopPulsing(true, false, null);
    }

    public virtual void SetTopItem(string itemID)
    {
        StopPulsingItems(true, false, null);
        m_TrayDataController.Live?.SetTopItem(itemID);
    }

    public virtual void HighlightItem(string itemID) => m_TrayDataController.Live?.HighlightItem(itemID);

    public virtual void UnHighlight() => m_TrayDataController?.CurrentScrollData.Live?.UnHighlightItem();

    /// <summary>Of what the child has touched last, this was taken; it may be nothing.</summary>
    public void HighlightChosen(string? itemID)
    {
        if (string.IsNullOrEmpty(itemID))
            UnHighlight();
        else
            HighlightItem(itemID);
    }

    int ItemCount => Scroller?.ScrollData is { IsDestroyed: false } list ? list.ComponentList.Count : 0;

    int BeforeItem(string? itemID) =>
        m_TrayDataController?.CurrentStepScrollData is null || Scroller is not { } scroller
            ? 0
            : scroller.GetItemIndexByItemId(itemID ?? "") - DefaultItemCenterIndexOffset;

    public virtual void SnapTo(string itemID) => Scroller?.SnapToItem(Math.Max(0, BeforeItem(itemID)));

    /// <summary>Runs past some things to where the child shall begin.</summary>
    protected virtual void StartScrolling()
    {
        if (!AutoScrollOnStart || ItemCount == 0 || Scroller is not { IsScrollable: true })
            return;
        int longest = m_MaximumAutoScrollOnStart == 0 ? ItemCount - 1 : m_MaximumAutoScrollOnStart;
        int target = BeforeItem(m_TrayDataController!.CurrentStepScrollData?.DefaultSelectedItemID);
        ScrollToIndexFromOffset(target, target - Math.Min(m_MinimumAutoScrollOnStart, longest));
    }

    protected virtual void ScrollToIndexFromOffset(int itemIndex, int offset)
    {
        if (ItemCount == 0 || Scroller is not { } scroller)
            return;
        int start = Math.Abs((offset + ItemCount) % ItemCount);
        if (!scroller.IsLoopable)
            itemIndex = Math.Max(0, itemIndex); // nothing lies before the first thing
        scroller.SnapToItem(start);
        scroller.ScrollTo(CalculateScrollVelocity(start, itemIndex), itemIndex, false, false);
    }

    protected virtual float CalculateScrollVelocity(int currentIndex, int indexToReach) =>
        Scroller!.ScrollVelocity
        * Numbers.Lerp(m_MinScrollFactorOnStart, m_MaxScrollFactorOnStart, Math.Abs(indexToReach - currentIndex) / (float)ItemCount);

    /// <summary>Until the finger leaves it, its pictures have time to come.</summary>
    protected override void OnItemTouchBegin(ItemContainer container) =>
        Foresight.PrepareMore($"item=\"{container.ItemID}\"", "Prefabs/", (int)CorvelSprite.ScreenScale);

    protected override void OnItemTouchTap(ItemContainer container)
    {
        if (m_TrayListener is null)
            return;
        Take(container);
        m_TrayListener.OnItemTouchTap(container);
    }

    protected override void OnItemTouchDrag(ItemContainer container)
    {
        m_TrayDataController.Live?.RefreshAssetClipping(container.Owner, false);
        if (
            container is DraggableItemContainer { HasTakenOnLook: false } pulled
            && m_TrayListener?.MakeForHand(container.ItemID ?? "") is { } thing
        )
            pulled.TakeOnLook(thing);
        m_TrayListener?.OnItemTouchDrag(container);
    }

    protected override void OnItemTouchDrop(ItemContainer container)
    {
        if (m_TrayListener is null)
            return;
        bool isTool = container is DraggableItemContainer { IsInUse: true };
        if (!isTool)
            Take(container);
        if (isTool || !m_TrayListener.OnItemTouchDrop(container))
            DraggableItemContainer.GlideHome(container);
    }

    public void Take(ItemContainer container)
    {
        _isUsed = true;
        AudioManager.Instance?.PlaySFX(m_DropSFX);
        HighlightItem(container.ItemID ?? "");
    }
}
