using Corvel.Audio;
using Corvel.Cameras;
using Corvel.TouchInput;

namespace Corvel.UI.Scrollers.Draggable;

public enum TransformType
{
    Draggable,
    Rotatable,
    Scalable,
    All,
    None,
}

public enum TransformableTouchStates
{
    TouchStart,
    TouchMove,
    TouchEnd,
    TouchFail,
}

/// <summary>One finger moves it, two size and turn it. Only one such thing is held at a time.</summary>
public class TransformableController : Subject, ITouchable
{
    const int RestingFrames = (int)(TouchHandler.RestsAfter * 60);

    static FingerController? s_fingerController;
    static TransformableController? s_holder;

    public float MinScaleRatio = 0.5f;
    public float MaxScaleRatio = 2;
    public TouchPriority TouchPriority = TouchPriority.Medium;
    public bool SwallowsTouches = true;
    public bool HandleMultipleTouch = true;
    public TransformType Type = TransformType.All;
    public bool IsEnabled = true;

    [NotAuthored]
    public ITouchable? DraggableObject;

    public SoundClip? SfxTouchBegin;
    public SoundClip? SfxTouchEnd;
    public bool UseLocalScaleAtStart = true;
    public bool UseLossyScale;
    protected Vector3 Offset;
    protected Vector3 StartingLocalScale = Vector3.One;
    public Camera? Camera;
    protected FingerComponent? FirstFinger;
    protected FingerComponent? SecondFinger;
    readonly List<FingerComponent> _idleFingers = [];
    float _initialDistance;
    float _initialScaleRatio = 1;
    float _initialTheta;
    float _onSecondFingerRotation;

    [Authored]
    bool _isZScaleEnabled = true;

    public Vector3 CurrentTouchedPosition { get; protected set; }
    public float CurrentScaleRatio { get; set; } = 1;
    public float UnclampedScaleRatio { get; protected set; } = 1;
    public TouchableComponent? TouchComponent { get; protected set; }

    public virtual bool IsRotatable => Type is TransformType.Rotatable or TransformType.All;
    public virtual bool IsScalable => Type is TransformType.Scalable or TransformType.All;
    public virtual bool IsDraggable => Type is TransformType.Draggable or TransformType.All;
    public virtual bool IsTransformable => Type != TransformType.None;
    public bool IsUsingTwoFingers => SecondFinger is not null;
    public bool IsTryingToScale => FirstFinger is not null && SecondFinger is not null;

    protected override void OnWake()
    {
        if (UseLocalScaleAtStart)
            StartingLocalScale = UseLossyScale ? Transform.WorldScale : Transform.LocalScale;
    }

    protected override void OnStart()
    {
        TouchComponent = new TouchableComponent(this, true);
        UpdateTouchHandlerProperties();
        if (Camera == null)
            Camera = CameraManager.Instance.MainCamera;
        CreateFingerController();
        ClearTouches();
    }

    protected void CreateFingerController()
    {
        if (s_fingerController != null)
            return;
        s_fingerController = (
            Owner.Parent is { } parent ? new SceneObject("FingerController", parent) : new SceneObject("FingerController")
        ).Add<FingerController>();
        s_holder = null;
    }

    public void UpdateTouchHandlerProperties()
    {
        if (TouchComponent is null)
            return;
        TouchComponent.UnregisterTouchComponent();
        TouchComponent.RegisterTouchComponent(TouchPriority);
        TouchComponent.TouchHandler.SwallowsTouches = SwallowsTouches;
        TouchComponent.TouchHandler.HandleMultipleTouch = HandleMultipleTouch;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Reset();
    }

    public void ClearTouches()
    {
        if (TouchComponent is null)
            return;
        TouchComponent.TouchHandler.Claims.Clear();
        Reset();
    }

    /// <summary>Lets go; somebody else's hold stays.</summary>
    public void Reset()
    {
        LetSecondFingersGo();
        FirstFinger = null;
        if (ReferenceEquals(s_holder, this))
            s_holder = null;
    }

    Vector3 PointOf(TouchEvent evt) => Camera == null ? default : Camera.ScreenToWorld(new Vector3(evt.Position.X, evt.Position.Y, 0));

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        if (s_holder is { IsDestroyed: false, TouchComponent.TouchHandler.ClaimedTouches.Count: 0 } left)
            left.Reset(); // its finger went without an end
        if (FirstFinger is not null || !IsEnabled || s_holder != null)
            return false;
        s_holder = this;
        CurrentTouchedPosition = PointOf(evt);
        Offset = (Transform.Position - CurrentTouchedPosition) with { Z = 0 };
        CreateFingerController();
        s_holder = this;
        s_fingerController!.UpdateFingers();
        FirstFinger = s_fingerController.GetFinger(evt.FingerId);
        FirstFinger?.InitPosition();
        bool accepted = DraggableObject?.OnTouchBegan(evt) ?? true;
        if (!accepted)
            Reset();
        AudioManager.Instance?.PlaySFX(SfxTouchBegin);
        NotifyObservers(TransformableTouchStates.TouchStart);
        return accepted;
    }

    /// <summary>A hand that has rested on the screen before is not meant, nor one that has taken something else.</summary>
    protected void CheckForSecondFinger()
    {
        if (FirstFinger is null || s_fingerController is not { IsDestroyed: false, FingerIsAvailable: true } fingers)
            return;
        var finger = fingers.GetAvailableFinger();
        if (FirstFinger.Since - finger.Since > RestingFrames || TouchManager.Instance.IsTaken(finger.FingerId))
        {
            SetAside(finger);
            return;
        }
        if (SecondFinger is { } replaced)
            SetAside(replaced);
        SecondFinger = finger;
        SecondFinger.SetOnFingerEnded(OnFingerEnded);
        SecondFinger.InitPosition();
        _initialDistance = Vector3.Distance(FirstFinger.Position, SecondFinger.Position);
        (_initialScaleRatio, _onSecondFingerRotation, _initialTheta) = (CurrentScaleRatio, Transform.LocalEuler.Z, AngleOfFingers());
    }

    void SetAside(FingerComponent finger)
    {
        _idleFingers.Add(finger);
        finger.SetOnFingerEnded(() => _idleFingers.Remove(finger));
    }

    float AngleOfFingers() => SecondFinger!.Position - FirstFinger!.Position is var way ? MathF.Atan2(way.Y, way.X) * Numbers.ToDegrees : 0;

    protected void OnFingerEnded() => LetSecondFingersGo();

    /// <summary>Lets second fingers go, so that those before them may take hold again.</summary>
    void LetSecondFingersGo()
    {
        foreach (var finger in _idleFingers)
            s_fingerController.Live?.SetFingerAvailable(finger);
        _idleFingers.Clear();
        s_fingerController.Live?.SetFingerAvailable(SecondFinger);
        SecondFinger = null;
    }

    protected override void OnFrame()
    {
        if (FirstFinger is null || !IsEnabled)
            return;
        CheckForSecondFinger();
        if (!IsTransformable || SecondFinger is null)
            return;
        float distance = Vector3.Distance(FirstFinger.Position, SecondFinger.Position);
        if (_initialDistance > 0)
            SetClampedScaleRatio(distance / _initialDistance * _initialScaleRatio);
        if (IsScalable)
            SetTransformableScale();
        if (!IsRotatable || !FirstFinger.IsMoving(false) && !SecondFinger.IsMoving(false))
            return;
        float turn = Numbers.Repeat(AngleOfFingers() - _initialTheta, 360);
        Transform.LocalEuler = Transform.LocalEuler with { Z = (turn > 180 ? turn - 360 : turn) + _onSecondFingerRotation };
    }

    public void SetClampedScaleRatio(float unclampedRatio)
    {
        UnclampedScaleRatio = unclampedRatio;
        CurrentScaleRatio = Numbers.Clamp(unclampedRatio, MinScaleRatio, MaxScaleRatio);
    }

    public void SetTransformableScale(float unclampedRatio)
    {
        SetClampedScaleRatio(unclampedRatio);
        SetTransformableScale();
    }

    public void SetTransformableScale()
    {
        float r = CurrentScaleRatio;
        var scale = new Vector3(StartingLocalScale.X * r, StartingLocalScale.Y * r, StartingLocalScale.Z * (_isZScaleEnabled ? r : 1));
        Transform.LocalScale = UseLossyScale ? GetLocalScale(Transform, scale, _isZScaleEnabled) : scale;
    }

    /// <summary>The local scale that gives a world scale.</summary>
    public static Vector3 GetLocalScale(Transform transform, Vector3 scale, bool isZScaleEnabled)
    {
        ArgumentNullException.ThrowIfNull(transform);
        var (local, world) = (transform.LocalScale, transform.WorldScale);
        return new Vector3(
            scale.X * local.X / world.X,
            scale.Y * local.Y / world.Y,
            isZScaleEnabled ? scale.Z * local.Z / world.Z : scale.Z
        );
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        if (!IsEnabled)
            return;
        if (IsDraggable)
        {
            if (FirstFinger is null)
                CurrentTouchedPosition = PointOf(evt);
            else
                FirstFinger.SetPosition(); // else the thing would lag behind the finger
            var finger = FirstFinger?.Position ?? CurrentTouchedPosition;
            Transform.Position = new Vector3(finger.X + Offset.X, finger.Y + Offset.Y, Transform.Position.Z + Offset.Z);
            if (FirstFinger is not null)
                CurrentTouchedPosition = Transform.Position - Offset;
        }
        DraggableObject?.OnTouchMoved(evt);
        NotifyObservers(TransformableTouchStates.TouchMove);
    }

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        CurrentTouchedPosition = PointOf(evt);
        AudioManager.Instance?.PlaySFX(SfxTouchEnd);
        Reset();
        DraggableObject?.OnTouchEnded(evt);
        NotifyObservers(TransformableTouchStates.TouchEnd);
    }
}
