using Corvel.Audio;
using Corvel.Cameras;
using Corvel.TouchInput;
using Corvel.UI.Components;

namespace Corvel.UI.Scrollers;

public enum ItemContainerTouchStates
{
    TouchStart,
    TouchMove,
    TouchEnd,
    TouchFail,
}

public enum ItemContainerTouchSubStates
{
    TouchFail,
    TouchTap,
    TouchDrag,
}

/// <summary>A place in a tray: shows one thing at a time and knows a tap from a drag.</summary>
public class ItemContainer : SubjectObserver, ITouchable
{
    const float SamePlace = 10;
    static readonly List<UIButton> s_buttons = []; // trays give their places new things while they scroll

    public SoundClip? SfxTouchBegin;
    public SoundClip? SfxTouchEnded;
    public SoundClip? SfxTap;
    public bool IsVertical;
    public string? ItemID;
    public Camera? AssignedCamera;
    protected TouchableComponent? TouchableComponent;
    protected Vector3 OffSet;
    protected Vector3 ScreenPoint;
    protected Vector3 LastTouchedPosition;
    bool _detectButtons;
    bool _handleMultipleTouch = true;
    bool _isUsingTouchFeedback;
    BaseItemController? _scrollController;
    ScrollDataItem? _scrollDataItem;
    TouchPriority _touchPriority = TouchPriority.Interface6;
    SceneObject? _item;
    Vector2 _touchBeginPosition;
    Vector2 _moveThresholdOffset;
    ScrollDataItem? _touchedItem;
    Vector3 _touchedAt;

    public bool HandleMultipleTouch
    {
        set
        {
            _handleMultipleTouch = value;
            TouchableComponent?.TouchHandler.HandleMultipleTouch = value;
        }
    }
    public SceneObject? Item
    {
        get => _item;
        set => _item = value;
    }
    public float MoveThreshold { get; set; }
    public Vector3 CurrentTouchedPosition { get; set; }
    public ItemContainerTouchStates TouchState { get; set; } = ItemContainerTouchStates.TouchEnd;
    public ItemContainerTouchSubStates TouchSubState { get; set; }
    public bool IsAnimating { get; set; }
    public Vector3 FeedbackPositionOffset { get; set; }
    public Vector3 FeedbackScaleOffset { get; set; }

    /// <summary>The touch handler of this place, once it has one.</summary>
    public TouchHandler? TouchHandler => TouchableComponent?.TouchHandler;

    public bool DetectButtons
    {
        get => _detectButtons;
        set
        {
            _detectButtons = value;
            TouchableComponent?.TouchHandler.SwallowsTouches = !value;
        }
    }

    public BaseItemController? ScrollController
    {
        get => _scrollController;
        set
        {
            if (_scrollController != null)
                UnregisterObserver(_scrollController);
            _scrollController = value;
            if (value != null)
                RegisterObserver(value);
        }
    }

    public TouchPriority TouchPriority
    {
        set
        {
            _touchPriority = value;
            if (TouchableComponent is null)
                return;
            TouchableComponent.UnregisterTouchComponent();
            TouchableComponent.RegisterTouchComponent(value);
        }
    }

    public ScrollDataItem? ScrollDataItem
    {
        get => _scrollDataItem;
        set
        {
            if (!ReferenceEquals(value, _scrollDataItem))
            {
                if (value != null)
                    OnScrollDataItemChanged(value);
                OnItemChanged(_scrollDataItem, value);
                _scrollDataItem = value;
            }
            foreach (var button in SubjectsList)
                button.Live?.UnregisterObserver(this);
            SubjectsList.Clear();
            if (value?.ToBeDisplayed is { IsDestroyed: false } shown)
            {
                s_buttons.Clear();
                shown.GetAllInChildren(s_buttons, true);
                SubjectsList.AddRange(s_buttons);
            }
            foreach (var button in SubjectsList)
                button.RegisterObserver(this);
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (AssignedCamera == null)
            AssignedCamera = CameraManager.Instance.GUICamera;
        if (TouchableComponent is null)
            RegisterTouchComponent();
    }

    public void RegisterTouchComponent()
    {
        TouchableComponent = new TouchableComponent(this, !_detectButtons);
        TouchableComponent.RegisterTouchComponent(_touchPriority);
        TouchableComponent.TouchHandler.HandleMultipleTouch = _handleMultipleTouch;
        TouchableComponent.TouchHandler.TakesEarlyFinger = true;
    }

    public void UnregisterTouchComponent()
    {
        TouchableComponent?.Dispose();
        TouchableComponent = null;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StopAllRoutines();
        if (_scrollController != null)
            UnregisterObserver(_scrollController);
        UnregisterTouchComponent();
        _scrollController = null;
        _scrollDataItem = null;
        _item = null;
        AssignedCamera = null;
    }

    public void AssignItemAsScrollDataItemChild()
    {
        if (_item != null && _scrollDataItem != null)
            _item.MoveUnder(_scrollDataItem.Owner);
    }

    bool HasControllerMoved => _scrollController is { IsItemControllerMoved: true };
    bool MayBeTouched => !IsAnimating && (!HasControllerMoved || _scrollController!.AllowInputOnControllerMove);
    bool MayStart => MayBeTouched && TouchState != ItemContainerTouchStates.TouchMove;
    bool MayEnd => !IsAnimating && !HasControllerMoved;

    /// <summary>Another finger can scroll or refill the tray under one that holds still.</summary>
    protected bool HasLeftFinger =>
        !ReferenceEquals(_touchedItem, _scrollDataItem) || Vector3.Distance(_touchedAt, Transform.LocalPosition) > SamePlace;

    void RememberPlace() => (_touchedItem, _touchedAt) = (_scrollDataItem, Transform.LocalPosition);

    protected Vector3 PointOf(TouchEvent evt, float depth = 0) =>
        AssignedCamera == null ? default : AssignedCamera.ScreenToWorld(new Vector3(evt.Position.X, evt.Position.Y, depth));

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        if (!MayStart || TouchState == ItemContainerTouchStates.TouchStart || AssignedCamera == null)
            return false;
        TouchState = ItemContainerTouchStates.TouchStart;
        CurrentTouchedPosition = LastTouchedPosition = PointOf(evt);
        ScreenPoint = AssignedCamera.WorldToScreen(Transform.Position);
        OffSet = Transform.Position - PointOf(evt, ScreenPoint.Z);
        _touchBeginPosition = evt.Position;
        RememberPlace();
        ApplyTappedFeedback();
        NotifyObservers(null);
        return true;
    }

    void ApplyTappedFeedback()
    {
        if (_detectButtons || _isUsingTouchFeedback)
            return;
        _isUsingTouchFeedback = true;
        Transform.Position += FeedbackPositionOffset;
        Transform.LocalScale += FeedbackScaleOffset;
    }

    protected void RemoveTappedFeedback()
    {
        if (!_isUsingTouchFeedback || _detectButtons || IsDestroyed)
            return;
        _isUsingTouchFeedback = false;
        Transform.Position -= FeedbackPositionOffset;
        Transform.LocalScale -= FeedbackScaleOffset;
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        RemoveTappedFeedback();
        float travel = 0;
        if (MoveThreshold > 0)
        {
            _moveThresholdOffset = new Vector2(
                (_touchBeginPosition.X - evt.Position.X) / Window.Width,
                (_touchBeginPosition.Y - evt.Position.Y) / Window.Height
            );
            travel = (MathF.Abs(_moveThresholdOffset.X) + MathF.Abs(_moveThresholdOffset.Y)) / 2;
        }
        if (!MayBeTouched || travel <= MoveThreshold)
            return;
        TouchState = ItemContainerTouchStates.TouchMove;
        if (AssignedCamera != null)
            CurrentTouchedPosition = PointOf(evt);
    }

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        RemoveTappedFeedback();
        if (AssignedCamera != null)
            CurrentTouchedPosition = PointOf(evt);
        if (MayEnd)
            CheckEndTapAction(evt);
        TouchState = ItemContainerTouchStates.TouchEnd;
        if (evt.Phase == FingerPhase.Canceled)
            TouchSubState = ItemContainerTouchSubStates.TouchFail;
        NotifyObservers(null);
        ResetTouchStates();
    }

    public virtual void CheckEndTapAction(TouchEvent evt)
    {
        if (TouchManager.IsInstanceNull || TouchableComponent is null || !IsTapping() || HasLeftFinger)
            return;
        bool isTap = IsOnLostRim(evt);
        foreach (var (finger, _) in TouchableComponent.TouchHandler.ClaimedTouches)
        {
            if (!IsUnder(finger))
                continue;
            if (finger != evt.FingerId)
                return; // another finger still holds it
            isTap = true;
        }
        if (!isTap)
            return;
        PlayTapSFX();
        TouchSubState = ItemContainerTouchSubStates.TouchTap;
    }

    bool IsUnder(int finger)
    {
        if (TouchManager.Present is not { } touches || !touches.PreviousTouchHits.TryGetValue(finger, out var hits))
            return false;
        foreach (var hit in hits)
            if (!hit.ColliderTransform.IsDestroyed && ReferenceEquals(hit.ColliderTransform.Owner, Owner))
                return true;
        return false;
    }

    /// <summary>What is shown smaller while it is pressed still counts in its whole size.</summary>
    bool IsOnLostRim(TouchEvent evt)
    {
        if (Transform.LocalScale.X >= 1 || Get<Collider>() is not { } shape)
            return false;
        var point = Vector3.Lerp(Transform.Position, PointOf(evt), Transform.LocalScale.X);
        return (Vector2)shape.Bounds.Nearest(point) == (Vector2)point;
    }

    public virtual void PlayTapSFX() => AudioManager.Instance?.PlaySFX(SfxTap);

    public virtual void ResetTouchStates()
    {
        TouchState = ItemContainerTouchStates.TouchFail;
        TouchSubState = ItemContainerTouchSubStates.TouchFail;
    }

    public bool IsTapping() => TouchState == ItemContainerTouchStates.TouchStart && TouchSubState == ItemContainerTouchSubStates.TouchFail;

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!_detectButtons || subject is not UIButton button || argument is not ButtonComponentState state)
            return;
        if (state == ButtonComponentState.ButtonDown)
            RememberPlace();
        bool? passes = state switch
        {
            ButtonComponentState.ButtonDown => MayStart,
            ButtonComponentState.ButtonUp => MayBeTouched,
            ButtonComponentState.ButtonFire => MayEnd && !HasLeftFinger,
            ButtonComponentState.ButtonCancel => true,
            _ => null,
        };
        if (passes == true)
            NotifyObservers(button);
        else if (passes == false)
            button.CancelButton();
    }

    protected virtual void OnItemChanged(ScrollDataItem? oldItem, ScrollDataItem? newItem) { }

    protected virtual void OnScrollDataItemChanged(ScrollDataItem newItem) { }
}
