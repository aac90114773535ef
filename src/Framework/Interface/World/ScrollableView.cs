using Corvel.Cameras;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.TouchInput;

namespace Corvel.UI.Components;

/// <summary>A window onto something longer: it follows the finger, coasts, and is cut off at the window's edges.</summary>
public class ScrollableView : Subject, ITouchable
{
    const float FastestDrag = 300;
    const float LeastFling = 50;
    const float Friction = 400;
    const float DragBegins = 10;
    const float DenseDisplay = 3;
    const float SamePlace = 1e-10f;

    public SceneObject? ScrollingObject;
    public List<UIButton> ButtonsToCancelOnMove = [];
    public TouchPriority TouchPriority = TouchPriority.Interface6;
    public bool IsVertical = true;
    public bool IsClipBoxToScreen;
    public Transform? ParentRoot;
    public bool HandleMultiTouches = true;
    public string VerticalClipShader = "Corvel Studios/Clip Height Alpha";
    public string HorizontalClipShader = "Corvel Studios/Clip Width Alpha";
    public string VerticalTextClipShader = "Corvel Studios/Clipped Height 3D Text Shader";
    public string HoriontalTextClipShader = "Corvel Studios/Clipped Width 3D Text Shader";
    protected TouchableComponent? TouchableComponent;
    BoxShape? _boxCollider;
    Vector3 _wholeCenter;
    Vector3 _wholeSize;
    Collider? _content;
    Vector3 _scrollingObjectHalfSize;
    Vector3 _scrollingObjectBoundCenter;
    Vector3 _lastPosition;
    int? _finger;
    Vector2 _lastTouchPosition;
    float _lastTouchTime;
    float _dragSpeed;
    bool _isDragging;
    bool _isAutoMoving;

    // The window and what is in it, along the axis; "first" is the top or the left edge.
    float Sign => IsVertical ? -1 : 1;

    float Along(Vector3 v) => IsVertical ? v.Y : v.X;

    float Half => Along(_boxCollider!.Bounds.Extents);
    float ViewCenter => Along(Transform.Position) + Along(_boxCollider!.Center);
    float ViewFirst => ViewCenter - Sign * Half;
    float ViewLast => ViewCenter + Sign * Half;
    float ContentCenter => Along(ScrollingObject!.Transform.Position) + Along(_scrollingObjectBoundCenter);
    float ContentFirst => ContentCenter - Sign * Along(_scrollingObjectHalfSize);
    float ContentLast => ContentCenter + Sign * Along(_scrollingObjectHalfSize);

    protected override void OnStart()
    {
        TouchableComponent = new TouchableComponent(this, false);
        TouchableComponent.RegisterTouchComponent(TouchPriority);
        TouchableComponent.TouchHandler.HandleMultipleTouch = HandleMultiTouches;
        (_boxCollider, _content) = (Get<BoxShape>(), ScrollingObject?.Get<Collider>());
        if (_boxCollider is not null)
            (_wholeCenter, _wholeSize) = (_boxCollider.Center, _boxCollider.Size);
        UpdateBoundingBox();
        SnapTopOrLeft();
        Refresh();
    }

    public virtual void Refresh()
    {
        if (_boxCollider is null || ScrollingObject == null)
            return;
        UpdateBoundingBox();
        UpdateClipingShader(
            ScrollingObject.Transform,
            ViewFirst,
            ViewLast,
            Shaders.ByName(IsVertical ? VerticalClipShader : HorizontalClipShader),
            Shaders.ByName(IsVertical ? VerticalTextClipShader : HoriontalTextClipShader)
        );
        _lastPosition = Transform.Position;
    }

    public virtual void UpdateBoundingBox()
    {
        if (IsClipBoxToScreen)
            ClipBoxToScreen();
        if (_content is null)
            return;
        var bounds = _content.Bounds;
        (_scrollingObjectHalfSize, _scrollingObjectBoundCenter) = (bounds.Extents, bounds.Center - ScrollingObject!.Transform.Position);
    }

    public virtual void ClipBoxToScreen()
    {
        if (_boxCollider is null || CameraManager.Instance.GUICamera is not { } camera)
            return;
        var at = Transform.Position - (ParentRoot == null ? default : ParentRoot.Position);
        var (center, size) = (_wholeCenter, _wholeSize);
        float dx = Overflow(at.X + center.X, size.X, camera.OrthographicSize * camera.Aspect);
        float dy = Overflow(at.Y + center.Y, size.Y, camera.OrthographicSize);
        _boxCollider.Center = center - new Vector3(dx / 2, dy / 2);
        _boxCollider.Size = size - new Vector3(MathF.Abs(dx), MathF.Abs(dy));
    }

    static float Overflow(float center, float size, float limit) =>
        center - size / 2 < -limit ? center - size / 2 + limit
        : center + size / 2 > limit ? center + size / 2 - limit
        : 0;

    protected virtual void UpdateClipingShader(Transform t, float top, float bottom, Shader? shader, Shader? textShader)
    {
        if (t.Get<Renderer>() is { OwnMaterial: { } material } painter)
        {
            if ((painter is SceneText ? textShader : shader) is { } wanted && !ReferenceEquals(material.Shader, wanted))
                material.Shader = wanted;
            material.SetFloat("_PositionTop", top);
            material.SetFloat("_PositionBottom", bottom);
        }
        for (int i = 0; i < t.ChildCount; i++)
            UpdateClipingShader(t.Child(i), top, bottom, shader, textShader);
    }

    public void SnapTopOrLeft() => Snap(true);

    public void SnapBottomOrRight() => Snap(false);

    void Snap(bool first)
    {
        if (_boxCollider is null || ScrollingObject == null)
            return;
        _isAutoMoving = false;
        float half = Along(_scrollingObjectHalfSize);
        float along = (first ? ViewFirst + Sign * half : ViewLast - Sign * half) - Along(_scrollingObjectBoundCenter);
        var view = Transform.Position;
        ScrollingObject.Transform.Position = new Vector3(
            IsVertical ? view.X : along,
            IsVertical ? along : view.Y,
            ScrollingObject.Transform.Position.Z
        );
    }

    public void MoveWithDelta(float delta)
    {
        if (_boxCollider is null || ScrollingObject == null)
            return;
        ScrollingObject.Transform.Position += IsVertical ? new Vector3(0, delta) : new Vector3(delta, 0);
        if (Sign * (ContentFirst - ViewFirst) > 0)
            SnapTopOrLeft();
        else if (Sign * (ContentLast - ViewLast) < 0)
            SnapBottomOrRight();
        NotifyObservers(FingerPhase.Moved);
    }

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        Follow(evt);
        NotifyObservers(FingerPhase.Began);
        return _boxCollider is not null && Half < Along(_scrollingObjectHalfSize);
    }

    void Follow(TouchEvent evt)
    {
        (_finger, _lastTouchPosition) = (evt.FingerId, evt.Position);
        _isDragging = false;
        _isAutoMoving = false;
        _dragSpeed = 0;
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        if (_finger is null)
            Follow(evt);
        if (_finger != evt.FingerId)
            return; // two fingers would pull it to and fro
        float delta = IsVertical ? evt.Position.Y - _lastTouchPosition.Y : evt.Position.X - _lastTouchPosition.X;
        if (CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is { DensityScale: >= DenseDisplay })
            delta /= 2;
        if (_isDragging)
        {
            float seconds = Time.Now - _lastTouchTime;
            if (seconds > 0)
                _dragSpeed = Numbers.Clamp(delta / seconds, -FastestDrag, FastestDrag);
            _lastTouchPosition = evt.Position;
            _lastTouchTime = Time.Now;
            MoveWithDelta(delta);
        }
        else if (MathF.Abs(delta) > DragBegins)
        {
            _isDragging = true;
            _lastTouchPosition = evt.Position;
            _lastTouchTime = Time.Now;
            _dragSpeed = 0;
            foreach (var button in ButtonsToCancelOnMove)
                if (button is { IsDestroyed: false, IsEnabled: true })
                    button.CancelButton();
        }
    }

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        if (_finger == evt.FingerId)
        {
            _finger = null;
            if (MathF.Abs(_dragSpeed) > LeastFling)
                _isAutoMoving = true;
            _isDragging = false;
        }
        NotifyObservers(FingerPhase.Ended);
    }

    protected override void OnFrame()
    {
        if (_isAutoMoving)
        {
            float speed = _dragSpeed + Time.Delta * (_dragSpeed < 0 ? Friction : -Friction);
            if (speed * _dragSpeed <= 0)
            {
                _isAutoMoving = false;
                _dragSpeed = 0;
            }
            else
                MoveWithDelta(Time.Delta * (_dragSpeed = speed));
        }
        if (Differ(Transform.Position, _lastPosition))
            Refresh();
        if (_content is null)
            return;
        var bounds = _content.Bounds;
        if (
            !Differ(bounds.Extents, _scrollingObjectHalfSize)
            && !Differ(bounds.Center - ScrollingObject!.Transform.Position, _scrollingObjectBoundCenter)
        )
            return;
        Refresh();
        MoveWithDelta(0);
    }

    static bool Differ(Vector3 a, Vector3 b) => a - b is var d && Vector3.Dot(d, d) >= SamePlace;
}
