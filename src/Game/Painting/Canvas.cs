/*
 * Turns the pieces of a stroke into rows of stamp positions and leaves the painting itself to a
 * CanvasCamera, which OnWake makes. RenderLine spaces stamps along a straight piece;
 * RenderSmoothLine calls it for each part of a curve and remembers directions from one call to the
 * next, so they have to be reset between strokes. Brush settings are stored here and passed on by
 * their setters; without a live camera they change only here. WorldPositionToTexturePosition gives
 * the pixel coordinates in which lines are expected.
 */
namespace Corvel.Gameplay.Drawing;

public enum BrushMode
{
    Blend,
    Erase,
}

/// <summary>A picture that is painted with stamps. Lines run in its own pixels, (0, 0) bottom left.</summary>
public class Canvas : SubjectObserver
{
    /// <summary>
    /// Compared with squared lengths, so it is LeastLength times itself.
    /// </summary>
    const float LeastSquare = 1e-10f;
    const float LeastLength = 1e-5f;
    /// <summary>
    /// Both the shortest piece that is curved and roughly the length of the parts a curve is cut
    /// into.
    /// </summary>
    const float CurveStep = 10;

    /// <summary>Room for the stamps of one line; all canvases share it.</summary>
    public static float[] VertexBuffer = [];
    /// <summary>
    /// Counted in stamps, not floats. It grows together with VertexBuffer, and the two must stay in
    /// step.
    /// </summary>
    public static int VertexMax = 64;

    public Renderer? Renderer;
    public bool ShouldAutomaticallyCreateCanvasTexture = true;
    public bool AllowReadWriteOnCanvasTexture;

    [Authored]
    TargetTexture? _renderTexture;

    [Authored]
    Color _canvasColor = Color.White;

    [Authored]
    Color _brushColor = new(1, 0, 0);

    public int CanvasSize = 512;
    /// <summary>
    /// At 0 the picture is square: a CanvasSize of 512 then gives 512 by 512.
    /// </summary>
    public int Height;
    public bool UseSmoothLine = true;

    [NotAuthored]
    public CanvasCamera? CanvasCamera;

    public string TexturePropertyName = "_MainTex";
    public BrushMode BrushMode;

    [Authored]
    Texture? _brushTexture;

    [Authored]
    float _brushScale = 1;

    public int BrushPixelStep = 3;

    [Authored]
    Material? _customBrush;

    public bool RotateBrush;
    protected Vector2 BezierLastDirection;
    protected Vector2 LastDirection;

    public virtual int DefaultBlendMode => 1;
    public virtual int EraseBlendMode => 0;

    /// <summary>
    /// Setting this hands the texture to the camera, which shows it and clears it at once.
    /// </summary>
    public TargetTexture? CanvasTexture
    {
        get => _renderTexture;
        set
        {
            _renderTexture = value;
            UpdateCanvasRenderTexture();
        }
    }
    /// <summary>
    /// Setting this only stores the texture. The camera picks it up when it is made, provided the
    /// canvas does not create its own.
    /// </summary>
    public TargetTexture? RenderTexture
    {
        get => _renderTexture;
        set => _renderTexture = value;
    }
    public Texture? BrushTexture
    {
        get => _brushTexture;
        set
        {
            _brushTexture = value;
            UpdateBrushTexture();
        }
    }
    public Color BrushColor
    {
        get => _brushColor;
        set
        {
            _brushColor = value;
            UpdateBrushColor();
        }
    }
    public float BrushScale
    {
        get => _brushScale;
        set
        {
            _brushScale = value;
            UpdateBrushTexture();
        }
    }
    /// <summary>
    /// Shows at the next Clear; what is painted already stays.
    /// </summary>
    public Color CanvasColor
    {
        get => _canvasColor;
        set => _canvasColor = value;
    }
    /// <summary>
    /// The camera copies this material when it is made, so a later change does not reach the brush
    /// in use.
    /// </summary>
    public Material? CustomBrush
    {
        get => _customBrush;
        set => _customBrush = value;
    }

    /// <summary>The texture that is painted into: its own, or that of the canvas camera.</summary>
    protected TargetTexture? Picture => CanvasCamera == null ? _renderTexture : CanvasCamera.RenderTexture;

    protected override void OnWake()
    {
        if (Renderer == null)
            Renderer = Get<Renderer>();
        // The renderer has to be found by now, since the camera puts its picture on it. Mode and
        // rotation come afterwards because they are kept in the camera.
        CreateCamera();
        SwitchBrushMode(BrushMode);
        EnableBrushRotation(RotateBrush);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The camera sits on a scene object of its own and would outlive the canvas if it were not
        // destroyed here.
        Destroy(CanvasCamera.Live?.Owner);
        CanvasCamera = null;
        _brushTexture = null;
        Renderer = null;
    }

    public static TargetTexture CreateCanvasTexture(int width, int height, bool allowReadWrite = false) => new(width, height);

    public virtual void CreateCamera() => CanvasCamera = CanvasCamera.CreateInstance(this);

    public virtual void Clear() => Clear(_canvasColor);

    public virtual void Clear(Color color) => CanvasCamera.Live?.Clear(color);

    public void SwitchBrushMode(BrushMode newMode)
    {
        CanvasCamera.Live?.SetBrushMode(newMode);
        BrushMode = newMode;
    }

    public void EnableBrushRotation(bool enabled)
    {
        CanvasCamera.Live?.EnableBrushRotation(enabled);
        RotateBrush = enabled;
    }

    public virtual void UpdateBrushTexture() => CanvasCamera.Live?.UpdateBrushTexture();

    /// <summary>
    /// The camera also ends stamp rotation when it is given a single colour.
    /// </summary>
    public virtual void UpdateBrushColor() => CanvasCamera.Live?.SetBrushColor(_brushColor);

    public virtual void UpdateCanvasRenderTexture() => CanvasCamera.Live?.UpdateCanvasRenderTexture(_renderTexture, true);

    public void SetBrushColor(Color color) => BrushColor = color;

    /// <summary>
    /// Bypasses BrushColor, which keeps its value, and makes the camera turn its stamps.
    /// </summary>
    public void SetBrushColor(Color highlightColor, Color baseColor, Color outlineColor) =>
        CanvasCamera.Live?.SetBrushColor(highlightColor, baseColor, outlineColor);

    public Texture? GetTexture2D() => CanvasCamera.Live?.GetTexture2D();

    // ---- lines ----

    public virtual void RenderLine(Vector2 start, Vector2 end)
    {
        if (VertexBuffer.Length == 0)
            VertexBuffer = new float[VertexMax * 8];
        // Ten pixels at a step of 3 need four stamps, at 0, 2.5, 5 and 7.5. The end is left out,
        // because the next piece of the stroke begins there. A piece without length still gets one
        // stamp, so a mere tap leaves a dot.
        int stamps = Math.Max(1, (int)MathF.Ceiling(Vector2.Distance(start, end) / Math.Max(1, BrushPixelStep)));
        for (int i = 0; i < stamps; i++)
        {
            // Resizing keeps the positions written so far. Doubling makes this rare, and the
            // larger buffer then serves all canvases.
            if (i == VertexMax)
                Array.Resize(ref VertexBuffer, (VertexMax *= 2) * 8);
            var at = start + (end - start) * ((float)i / stamps);
            (VertexBuffer[2 * i], VertexBuffer[2 * i + 1]) = (at.X, at.Y);
        }
        CanvasCamera.Live?.RenderLine(VertexBuffer, stamps);
    }

    public virtual void RenderSmoothLine(Vector2 start, Vector2 end) =>
        RenderSmoothLine(start, end, ref BezierLastDirection, ref LastDirection);

    /// <summary>Rounds the corner between the last piece of a stroke and this one.</summary>
    public virtual void RenderSmoothLine(Vector2 start, Vector2 end, ref Vector2 bezierLastDirection, ref Vector2 lastDirection)
    {
        var way = Direction(end - start);
        float length = Vector2.Distance(start, end);
        // The cosine of the angle to the previous piece. The first piece of a stroke has nothing
        // to compare with and is measured against itself, which gives 1 and so a straight line.
        float along = Vector2.Dot(way, bezierLastDirection.SquaredLength < LeastSquare ? way : lastDirection);
        if (bezierLastDirection.SquaredLength < LeastSquare)
            bezierLastDirection = lastDirection = way;
        // Straight lines serve for short pieces, for turns under about 10 degrees, where a curve
        // would hardly show, and for turns beyond about 107 degrees, which stay sharp corners.
        if (length < CurveStep || along is <= -0.3f or >= 0.985f)
        {
            RenderLine(start, end);
            // Under two pixels a direction is mostly rounding, so the remembered one stands.
            if (length >= 2)
                bezierLastDirection = lastDirection = way;
            return;
        }
        float towards = MathF.Atan2(way.Y, way.X) * Numbers.ToDegrees;
        float turn = Numbers.DeltaAngle(towards, MathF.Atan2(bezierLastDirection.Y, bezierLastDirection.X) * Numbers.ToDegrees);
        var (sin, cos) = MathF.SinCos((towards + turn / 2) * Numbers.ToRadians);
        // The control point of a quadratic curve, half the length away on a heading between this
        // piece's and the curve's last one. From (0, 0) to (40, 0) after a heading of 60 degrees,
        // it lies at 30 degrees, near (17.3, 10).
        Vector2 bend = start + new Vector2(cos, sin) * (length / 2);
        Vector2 last = start;
        // At least 1, since shorter pieces have returned above; a length of 35 gives 3.
        int pieces = (int)(length / CurveStep);
        for (int i = 1; i <= pieces; i++)
        {
            float t = (float)i / pieces;
            float u = 1 - t;
            var next = start * (u * u) + bend * (2 * u * t) + end * (t * t);
            RenderLine(last, next);
            last = next;
        }
        // A quadratic curve arrives along the line from its control point to its end. The next
        // bend starts from that heading, while the corner test uses the straight way, so both are
        // remembered.
        bezierLastDirection = Direction(end - bend);
        lastDirection = way;
    }

    static Vector2 Direction(Vector2 way) => way.Length <= LeastLength ? default : way / way.Length;

    /// <summary>
    /// For the start of a new stroke, which would otherwise bend away from the end of the last one.
    /// </summary>
    public void ResetRenderSmoothLine() => BezierLastDirection = LastDirection = default;

    public static void ResetRenderSmoothLine(ref Vector2 bezierLastDirection, ref Vector2 lastDirection) =>
        bezierLastDirection = lastDirection = default;

    public Vector2 WorldPositionToTexturePosition(Vector3 worldPosition, Camera? camera, out bool isInsideTexture)
    {
        // The size is that of the texture the renderer shows, then that of the painted picture,
        // and 0 by 0 if there is neither.
        var material = Renderer.Live?.SharedMaterial;
        var picture = material?.MainTexture ?? Picture;
        return WorldPositionToTexturePosition(
            worldPosition,
            camera,
            out isInsideTexture,
            picture?.Width ?? 0,
            picture?.Height ?? 0,
            material?.MainScale ?? Vector2.One
        );
    }

    public Vector2 WorldPositionToTexturePosition(
        Vector3 worldPosition,
        Camera? camera,
        out bool isInsideTexture,
        int width,
        int height,
        Vector2 scale
    ) => DrawingHelper.WorldPositionToTexturePosition(worldPosition, camera, out isInsideTexture, width, height, scale, Renderer);

    /// <summary>Takes over the size and the look of another canvas.</summary>
    public virtual void ApplyCanvasProperties(Canvas canvas)
    {
        // Only the size is copied when either side lacks a renderer.
        CanvasSize = canvas.CanvasSize;
        if (Renderer == null || canvas.Renderer == null)
            return;
        // The own material comes first, as UpdateCanvasRenderTexture writes the new picture into
        // it.
        if (canvas.Renderer.SharedMaterial is { } look)
            Renderer.OwnMaterial = new Material(look);
        // A new texture of the same size, not the other's: paint is not carried over.
        if (canvas.Picture is { } picture)
            _renderTexture = CreateCanvasTexture(picture.Width, picture.Height);
        UpdateCanvasRenderTexture();
        Renderer.Transform.LocalScale = canvas.Renderer.Transform.LocalScale;
    }
}
