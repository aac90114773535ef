/*
 * Turns touches into strokes, with the state of each finger kept in arrays indexed by finger id.
 * `OnWake` sizes the arrays and `OnStart` registers for touches. `OnTouchBegan` then stores where
 * a finger starts and stamps a dot, and each `OnTouchMoved` draws from the stored position to the
 * new one before replacing it. Observers are told of the beginning, moves and end.
 */
namespace Corvel.Gameplay.Drawing;

/// <summary>Painted with the fingers, each with a stroke of its own.</summary>
public class TouchableCanvas : Canvas, ITouchable
{
    const int StridesAcross = 4;

    public TouchPriority TouchPriority = TouchPriority.Lowest;
    public bool SwallowsTouches;
    public bool HandleMultipleTouch = true;
    public bool CancelPreviousTouches = true;
    public string CameraKey = "";
    public Vector2 TouchOffset;
    protected TouchableComponent? TouchableComponent;
    protected Vector3[] ScreenPositions = [];
    protected Vector3[] TexturePositions = [];
    protected Vector3[] LastTouchPositionsOfSelectedCamera = [];
    protected Vector2[] LastCanvasPositions = [];
    protected Vector2[] BezierLastDirections = [];
    protected Vector2[] LastDirections = [];
    protected bool[] WereInside = [];
    public Camera? Camera;
    bool _isEnabled = true;

    public Vector3[] LastTouchPositions { get; set; } = [];
    public bool IsEnabled
    {
        get => _isEnabled;
        set
        {
            _isEnabled = value;
            // Disabling also ends touches in progress. The component is still null when a
            // constructor of a derived class sets this.
            if (!value)
                TouchableComponent?.TouchHandler.CancelAllTouches();
        }
    }
    /// <summary>
    /// Concerns only finger 0, and is false while the arrays are still empty.
    /// </summary>
    public bool WasLastTouchInsideTexture => WereInside is [true, ..];
    public bool WasLastTouchesInsideTexture => true;
    public Vector2 LastCanvasPosition => LastCanvasPositions[0];
    public Vector3 LastTouchPosition => LastTouchPositions[0];
    public Vector3 LastTouchPositionOfSelectedCamera => LastTouchPositionsOfSelectedCamera[0];

    protected override void OnWake()
    {
        base.OnWake();
        int fingers = TouchManager.Instance.MaxTouchesCount;
        ScreenPositions = new Vector3[fingers];
        TexturePositions = new Vector3[fingers];
        LastTouchPositionsOfSelectedCamera = new Vector3[fingers];
        LastTouchPositions = new Vector3[fingers];
        LastCanvasPositions = new Vector2[fingers];
        BezierLastDirections = new Vector2[fingers];
        LastDirections = new Vector2[fingers];
        WereInside = new bool[fingers];
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The touch settings are read once here, so they have to be set earlier to reach the
        // handler.
        TouchableComponent = new TouchableComponent(this, SwallowsTouches);
        TouchableComponent.RegisterTouchComponent(TouchPriority);
        TouchableComponent.TouchHandler.HandleMultipleTouch = HandleMultipleTouch;
        TouchableComponent.TouchHandler.ShouldCancelPreviousTouches = CancelPreviousTouches;
    }

    /// <summary>
    /// Expects a valid `fingerId`, which the callers check. Without a camera or renderer the result
    /// is the origin, reported as inside.
    /// </summary>
    public Vector2 ToTexturePosition(Vector3 screenPosition, Camera? camera, out bool isInsideTexture, int fingerId)
    {
        isInsideTexture = true;
        TexturePositions[fingerId] = default;
        if (camera == null || Renderer == null)
            return default;
        // Only x and y come from the touch; the depth stored for this finger stays.
        ScreenPositions[fingerId] = screenPosition.WithZ(ScreenPositions[fingerId].Z);
        var at = camera.ScreenToWorld(ScreenPositions[fingerId]) + (Vector3)TouchOffset;
        return TexturePositions[fingerId] = (Vector3)WorldPositionToTexturePosition(at, camera, out isInsideTexture);
    }

    void RememberTouch(TouchEvent evt)
    {
        // The same touch is kept in two spaces, that of the GUI camera and that of `Camera`.
        if (CameraManager.Instance.GUICamera is { IsDestroyed: false } gui)
            LastTouchPositions[evt.FingerId] = gui.ScreenToWorld((Vector3)evt.Position);
        if (Camera != null)
            LastTouchPositionsOfSelectedCamera[evt.FingerId] = Camera.ScreenToWorld((Vector3)evt.Position);
    }

    /// <summary>Before the first stamp of a stroke.</summary>
    protected virtual void OnTouchBegan(Vector2 canvasPosition) { }

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        if (!_isEnabled)
            return false;
        // Chosen at the first touch and then kept; a camera assigned beforehand wins over
        // `CameraKey`.
        if (Camera == null)
            Camera = string.IsNullOrEmpty(CameraKey) ? CameraManager.Instance.MainCamera : CameraManager.Instance[CameraKey];
        // A finger beyond the supported number paints nothing, but the touch is still accepted and
        // announced.
        if (evt.FingerId < LastTouchPositions.Length)
        {
            RememberTouch(evt);
            var at = LastCanvasPositions[evt.FingerId] = ToTexturePosition((Vector3)evt.Position, Camera, out bool isInside, evt.FingerId);
            if (isInside)
            {
                OnTouchBegan(at);
                RenderLine(at, at);
            }
            WereInside[evt.FingerId] = isInside;
        }
        NotifyObservers(TouchableComponentState.TouchBegan);
        return true;
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        int finger = evt.FingerId;
        if (finger >= LastTouchPositions.Length)
            return;
        var at = ToTexturePosition((Vector3)evt.Position, Camera, out bool isInside, finger);
        // Also draws the stretch on which the finger leaves the picture, and one that crosses it
        // with both ends outside.
        if (isInside || WereInside[finger] || LeapsOver(evt))
        {
            if (UseSmoothLine)
            {
                RenderSmoothLine(LastCanvasPositions[finger], at, ref BezierLastDirections[finger], ref LastDirections[finger]);
                // Forgets the direction on leaving, so that the curve does not carry over to where
                // the finger comes back.
                if (!isInside)
                    ResetRenderSmoothLine(ref BezierLastDirections[finger], ref LastDirections[finger]);
            }
            else
                RenderLine(LastCanvasPositions[finger], at);
        }
        WereInside[finger] = isInside;
        // Only now, because `LeapsOver` needs the previous position.
        RememberTouch(evt);
        LastCanvasPositions[finger] = at;
        TellMoved();
    }

    /// <summary>A quick hand is before a small picture in one frame, and behind it in the next.</summary>
    bool LeapsOver(TouchEvent evt)
    {
        if (Camera == null || Renderer == null)
            return false;
        var box = Renderer.Bounds;
        var from = LastTouchPositionsOfSelectedCamera[evt.FingerId] + (Vector3)TouchOffset;
        var to = Camera.ScreenToWorld((Vector3)evt.Position) + (Vector3)TouchOffset;
        // Samples lie about a quarter of the shorter side apart: a move of 5 over a box 2 by 3
        // gives 10 strides. Counting the side as at least 1 limits the number of samples for tiny
        // pictures and avoids dividing by zero.
        int strides = (int)(Vector2.Distance(from, to) * StridesAcross / MathF.Max(1, MathF.Min(box.Size.X, box.Size.Y)));
        // Tests only places between the ends, since the caller has already found both ends
        // outside. Short moves give fewer than two strides and so no samples.
        for (int i = 1; i < strides; i++)
            if (box.Contains(Vector3.Lerp(from, to, (float)i / strides).WithZ(box.Center.Z)))
                return true;
        return false;
    }

    protected void TellMoved() => NotifyObservers(TouchableComponentState.TouchMoved);

    public virtual void OnTouchEnded(TouchEvent evt) => NotifyObservers(TouchableComponentState.TouchEnded);
}
