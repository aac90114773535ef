using Corvel.Patterns.Observer;

namespace Corvel.TouchInput;

public interface IButton
{
    bool OnButtonDown();
    void OnButtonUp();
    void OnButtonFire();
    void OnButtonCancel();
}

public interface ITouchable
{
    bool OnTouchBegan(TouchEvent evt);
    void OnTouchEnded(TouchEvent evt);
    void OnTouchMoved(TouchEvent evt);
}

public interface ITappable
{
    bool OnTapped(TouchEvent evt);
}

public enum ButtonComponentState
{
    ButtonIdle,
    ButtonDown,
    ButtonUp,
    ButtonCancel,
    ButtonFire,
}

public enum TouchableComponentState
{
    TouchBegan,
    TouchMoved,
    TouchEnded,
    TouchCancel,
}

public enum DragAxis
{
    XAxis,
    YAxis,
    ZAxis,
    XyAxis,
    XzAxis,
    YzAxis,
    AllAxis,
}

/// <summary>Speaks the language of fingers for an object that speaks another: buttons, draggable things, blockers.</summary>
public abstract class BaseTouchComponent : ITouchHandler, IDisposable
{
    SceneObject? _owner;

    protected BaseTouchComponent(Component? owner)
    {
        _owner = owner?.Owner;
        TouchHandler = new TouchHandler { Delegate = this };
    }

    public TouchHandler TouchHandler { get; }

    public TouchHandler GetTouchHandler() => TouchHandler;

    public virtual SceneObject? Owner
    {
        get => _owner;
        set => _owner = value;
    }

    public void RegisterTouchComponent() => RegisterTouchComponent(TouchPriority.Lowest);

    public void RegisterTouchComponent(TouchPriority priority)
    {
        TouchHandler.Priority = priority;
        if (!TouchManager.IsInstanceNull)
            TouchManager.Instance.AddTouchHandler(TouchHandler);
    }

    public void UnregisterTouchComponent()
    {
        if (!TouchManager.IsInstanceNull)
            TouchManager.Instance.RemoveTouchHandler(TouchHandler);
    }

    public void Dispose()
    {
        UnregisterTouchComponent();
        _owner = null;
        GC.SuppressFinalize(this);
    }

    public abstract bool FingerBegin(TouchEvent evt);
    public abstract void FingerCancel(TouchEvent evt);
    public abstract void FingerEnd(TouchEvent evt);
    public abstract void FingerMove(TouchEvent evt);

    protected bool IsUnder(int fingerId)
    {
        var hits = TouchManager.Instance.GetRaycastHitsList(fingerId);
        foreach (var hit in hits)
            if (!hit.ColliderTransform.IsDestroyed && ReferenceEquals(hit.ColliderTransform.Owner, Owner))
                return true;
        return false;
    }
}

public sealed class ButtonComponent : BaseTouchComponent
{
    public ButtonComponentState CurrentButtonState;

    /// <summary>How far a finger may slide before the press is over; 0 is as far as it likes.</summary>
    public float CancelThreshold;
    readonly IButton ButtonObj;
    Vector2 FingerBeginPosition;

    public ButtonComponent(IButton owner)
        : base(owner as Component)
    {
        ButtonObj = owner;
        TouchHandler.SwallowsTouches = true;
    }

    public override bool FingerBegin(TouchEvent evt)
    {
        FingerBeginPosition = evt.Position;
        return ButtonObj.OnButtonDown();
    }

    public override void FingerMove(TouchEvent evt)
    {
        if (CancelThreshold > 0 && Vector2.Distance(FingerBeginPosition, evt.Position) >= CancelThreshold)
            TouchHandler.CancelAllTouches();
        foreach (int id in TouchHandler.Claims.Keys)
        {
            if (!IsUnder(id))
                continue;
            ButtonObj.OnButtonDown();
            return;
        }
        ButtonObj.OnButtonUp();
    }

    public override void FingerEnd(TouchEvent evt)
    {
        foreach (int id in TouchHandler.Claims.Keys)
            if (id != evt.FingerId && IsUnder(id))
                return;
        if (IsUnder(evt.FingerId))
            ButtonObj.OnButtonFire();
        else
            ButtonObj.OnButtonCancel();
    }

    public override void FingerCancel(TouchEvent evt) => ButtonObj.OnButtonCancel();
}

public sealed class TouchableComponent : BaseTouchComponent
{
    readonly ITouchable DraggableObj;
    TouchableComponentState TouchComponentState = TouchableComponentState.TouchCancel;

    public TouchableComponent(Component owner, bool swallowsTouches)
        : base(owner)
    {
        DraggableObj =
            owner as ITouchable
            ?? throw new ArgumentException($"The object must implement the draggable interface to use a TouchableComponent. {owner}");
        TouchHandler.SwallowsTouches = swallowsTouches;
    }

    public override bool FingerBegin(TouchEvent evt)
    {
        TouchComponentState = TouchableComponentState.TouchBegan;
        return DraggableObj.OnTouchBegan(evt);
    }

    public override void FingerMove(TouchEvent evt)
    {
        TouchComponentState = TouchableComponentState.TouchMoved;
        DraggableObj.OnTouchMoved(evt);
    }

    public override void FingerEnd(TouchEvent evt)
    {
        if (TouchComponentState == TouchableComponentState.TouchCancel)
            return;
        TouchComponentState = TouchableComponentState.TouchEnded;
        DraggableObj.OnTouchEnded(evt);
    }

    public override void FingerCancel(TouchEvent evt)
    {
        if (TouchComponentState == TouchableComponentState.TouchEnded)
            return;
        TouchComponentState = TouchableComponentState.TouchCancel;
        DraggableObj.OnTouchEnded(evt);
    }
}

/// <summary>Moves its owner along with the finger.</summary>
public sealed class DraggableComponent : BaseTouchComponent
{
    readonly Camera? AssignedCamera;
    readonly ITouchable? DraggableObj;
    Vector3 _offSet;
    Vector3 _screenPoint;

    public DraggableComponent(ITouchable owner, Camera? camera = null)
        : base(owner as Component)
    {
        DraggableObj = owner;
        AssignedCamera = camera ?? Camera.Main;
        TouchHandler.SwallowsTouches = true;
    }

    public DragAxis Axis { get; set; } = DragAxis.AllAxis;
    bool HasX => Axis is DragAxis.XAxis or DragAxis.XyAxis or DragAxis.XzAxis or DragAxis.AllAxis;
    bool HasY => Axis is DragAxis.YAxis or DragAxis.XyAxis or DragAxis.YzAxis or DragAxis.AllAxis;
    bool HasZ => Axis is DragAxis.ZAxis or DragAxis.XzAxis or DragAxis.YzAxis or DragAxis.AllAxis;

    Vector3 Along(Vector3 v) => new(HasX ? v.X : 0, HasY ? v.Y : 0, HasZ ? v.Z : 0);

    public override bool FingerBegin(TouchEvent evt)
    {
        if (
            TouchHandler.Claims.Count > 0
            || Owner == null
            || DraggableObj is null
            || AssignedCamera == null
            || !DraggableObj.OnTouchBegan(evt)
        )
            return false;
        var position = Owner.Transform.Position;
        _screenPoint = AssignedCamera.WorldToScreen(position);
        _offSet = position - Along(AssignedCamera.ScreenToWorld(new Vector3(evt.Position.X, evt.Position.Y, _screenPoint.Z)));
        return true;
    }

    public override void FingerMove(TouchEvent evt)
    {
        if (Owner == null || AssignedCamera == null)
            return;
        Owner.Transform.Position =
            _offSet + Along(AssignedCamera.ScreenToWorld(new Vector3(evt.Position.X, evt.Position.Y, _screenPoint.Z)));
        DraggableObj!.OnTouchMoved(evt);
    }

    public override void FingerEnd(TouchEvent evt) => DraggableObj?.OnTouchEnded(evt);

    public override void FingerCancel(TouchEvent evt) => DraggableObj?.OnTouchEnded(evt);
}

public sealed class SliderComponent : BaseTouchComponent
{
    readonly ITouchable DraggableObj;

    public SliderComponent(Component owner)
        : base(owner)
    {
        DraggableObj =
            owner as ITouchable
            ?? throw new ArgumentException("The owner must implement the touchable interface to use a SliderComponent.");
        TouchHandler.SwallowsTouches = true;
    }

    public override bool FingerBegin(TouchEvent evt) => TouchHandler.Claims.Count == 0 && DraggableObj.OnTouchBegan(evt);

    public override void FingerMove(TouchEvent evt) => DraggableObj.OnTouchMoved(evt);

    public override void FingerEnd(TouchEvent evt) => DraggableObj.OnTouchEnded(evt);

    public override void FingerCancel(TouchEvent evt) => DraggableObj.OnTouchEnded(evt);
}

public sealed class TappableComponent : BaseTouchComponent
{
    readonly ITappable TappableObj;

    public TappableComponent(Component owner)
        : base(owner)
    {
        TappableObj =
            owner as ITappable
            ?? throw new ArgumentException("The object must implement the tappable interface to use a TappableComponent.");
        TouchHandler.SwallowsTouches = true;
    }

    public override bool FingerBegin(TouchEvent evt) => TappableObj.OnTapped(evt);

    public override void FingerMove(TouchEvent evt) { }

    public override void FingerEnd(TouchEvent evt) { }

    public override void FingerCancel(TouchEvent evt) { }
}

public sealed class BlockingComponent : BaseTouchComponent
{
    public BlockingComponent(Component owner)
        : base(owner)
    {
        TouchHandler.SwallowsTouches = true;
        TouchHandler.HandleMultipleTouch = true;
    }

    public override bool FingerBegin(TouchEvent evt) => true;

    public override void FingerMove(TouchEvent evt) { }

    public override void FingerEnd(TouchEvent evt) { }

    public override void FingerCancel(TouchEvent evt) { }
}

/// <summary>Keeps fingers from what lies behind.</summary>
public class TouchBlocker : Component
{
    [Authored]
    public TouchPriority Priority = TouchPriority.Interface6;

    BlockingComponent? BlockingComponent;

    protected override void OnStart()
    {
        BlockingComponent = new BlockingComponent(this);
        BlockingComponent.RegisterTouchComponent(Priority);
    }

    protected override void OnDestroyed()
    {
        BlockingComponent?.Dispose();
        BlockingComponent = null;
    }
}

/// <summary>Hands finger events to what a scene binds to them.</summary>
public sealed class TouchHandlerBehaviour : Component, ITouchHandler
{
    [Authored]
    TouchHandler _handler = new();

    [Authored]
    AuthoredEvent _touchStarted = new();

    [Authored]
    AuthoredEvent _touchMoved = new();

    [Authored]
    AuthoredEvent _touchEnded = new();

    [Authored]
    AuthoredEvent _touchCancelled = new();

    public event Action<TouchHandlerBehaviour, TouchEvent>? TouchStarted;
    public event Action<TouchHandlerBehaviour, TouchEvent>? TouchMoved;
    public event Action<TouchHandlerBehaviour, TouchEvent>? TouchEnded;
    public event Action<TouchHandlerBehaviour, TouchEvent>? TouchCancelled;
    public Predicate<TouchEvent>? Filter;
    public TouchHandler Handler => _handler;
    SceneObject? ITouchHandler.Owner => IsDestroyed ? null : Owner;

    protected override void OnWake() => _handler.Delegate = this;

    protected override void OnEnabled() => TouchManager.Instance.AddTouchHandler(_handler);

    protected override void OnDisabled()
    {
        if (!TouchManager.IsInstanceNull)
            TouchManager.Instance.RemoveTouchHandler(_handler);
    }

    public bool FingerBegin(TouchEvent evt)
    {
        if (Filter is { } filter && !filter(evt))
            return false;
        _touchStarted.Invoke(evt);
        TouchStarted?.Invoke(this, evt);
        return true;
    }

    public void FingerMove(TouchEvent evt)
    {
        _touchMoved.Invoke(evt);
        TouchMoved?.Invoke(this, evt);
    }

    public void FingerEnd(TouchEvent evt)
    {
        _touchEnded.Invoke(evt);
        TouchEnded?.Invoke(this, evt);
    }

    public void FingerCancel(TouchEvent evt)
    {
        _touchCancelled.Invoke(evt);
        TouchCancelled?.Invoke(this, evt);
    }
}

/// <summary>What buttons, switches and sliders have in common.</summary>
public enum BaseTouchableState
{
    IsActive,
    IsDeactive,
}

public abstract class BaseTouchable : Subject
{
    /// <summary>Whether a finger has hold of it or could take hold; a fired or cancelled one rests until its next press.</summary>
    public BaseTouchableState State;

    [Authored]
    bool _isActive = true;

    [Authored]
    int GroupKey = -1;

    [Authored]
    int ObjKey = -1;

    bool _isTouchLocked;
    bool ActiveStateOverride;

    public virtual bool IsActive
    {
        get => _isActive;
        set => _isActive = value;
    }
    public bool IsTouchLocked
    {
        get => _isTouchLocked;
        set => _isTouchLocked = value;
    }
    public bool IsActiveStateOverride => ActiveStateOverride;

    public virtual void SetActive(bool isActive)
    {
        if (!ActiveStateOverride)
            _isActive = isActive;
    }

    public void SetActiveStateOverride(bool isOverride) => ActiveStateOverride = isOverride;

    public void SetObjKey(int key) => ObjKey = key;

    public int GetObjKey() => ObjKey;

    public void SetGroupKey(int key) => GroupKey = key;

    public int GetGroupKey() => GroupKey;
}
