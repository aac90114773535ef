/*
 * Owns the brush material and the target texture of one canvas and draws stamps into that texture.
 * CreateInstance builds a scene object for it and calls Initialize, which has to run before
 * anything can be painted. Canvas forwards its settings here, where they become material
 * properties, and RenderLine turns a row of positions into textured quads drawn in one call.
 * Missing materials or textures make these calls do nothing.
 */
using Corvel.Extensions;

namespace Corvel.Gameplay.Drawing;

/// <summary>Stamps the brush into a canvas's picture.</summary>
public class CanvasCamera : Component
{
    public const string CanvasCameraName = "CanvasCamera({0})";
    public const string DrawingBrushShader = "Corvel Studios/Drawing Brushes/Standard";
    public const string HighlightedBrushShader = "Corvel Studios/Drawing Brushes/Highlighted Color";

    /// <summary>A line that is rubbed out along its own way leaves nothing of its soft edge.</summary>
    const float EraserHardness = 8;

    static readonly Vector2 s_arbitraryPosition = new(12.9898f, 78.233f);
    static readonly int s_srcBlend = Shaders.Property("_SrcBlend");
    static readonly int s_hardness = Shaders.Property("_Hardness");
    static readonly int s_highlight = Shaders.Property("_HighlightColor");
    static readonly int s_base = Shaders.Property("_BaseColor");
    static readonly int s_outline = Shaders.Property("_OutlineColor");
    /// <summary>
    /// Scratch space for all cameras, four corners to a stamp. Each RenderLine refills it before
    /// drawing, so nothing in it lasts.
    /// </summary>
    static Vertex[] s_corners = new Vertex[256];

    [NotAuthored]
    public Material? BrushMaterial;

    [NotAuthored]
    public Canvas? CurrentCanvas;

    /// <summary>
    /// Set only when this camera made the texture itself, which decides what OnDestroyed may
    /// destroy.
    /// </summary>
    TargetTexture? _madeTexture;
    bool _rotateBrush;
    Vector2 _size;

    public virtual TargetTexture? RenderTexture { get; private set; }
    /// <summary>
    /// The stamp's size in picture pixels, worked out anew at each call so that a changed
    /// BrushScale counts at once. The last known size remains when canvas or stamp is missing.
    /// </summary>
    public Vector2 Size =>
        CurrentCanvas != null && BrushMaterial?.MainTexture is { } stamp
            ? _size = new Vector2(stamp.Width, stamp.Height) * CurrentCanvas.BrushScale
            : _size;

    public static CanvasCamera CreateInstance(Canvas canvas)
    {
        var made = new SceneObject(CanvasCameraName.Replace("{0}", canvas.Name)).Add<CanvasCamera>();
        made.Initialize(canvas);
        return made;
    }

    public virtual void Initialize(Canvas canvas)
    {
        CurrentCanvas = canvas;
        Owner.Keep();
        if (canvas.ShouldAutomaticallyCreateCanvasTexture)
            _madeTexture = Canvas.CreateCanvasTexture(canvas.CanvasSize, canvas.Height == 0 ? canvas.CanvasSize : canvas.Height);
        // A texture handed in by the canvas serves only if none was made here. It too is wiped by
        // the Clear below.
        RenderTexture = _madeTexture ?? canvas.RenderTexture;
        canvas.Renderer?.OwnMaterial?.SetTexture(canvas.TexturePropertyName, RenderTexture);
        // A custom brush is copied, so that modes and colours set here do not alter the shared
        // material.
        BrushMaterial = canvas.CustomBrush is { } own
            ? new Material(own)
            : new Material(Shaders.ByName(DrawingBrushShader)!) { MainTexture = canvas.BrushTexture, Color = canvas.BrushColor };
        Clear();
    }

    protected override void OnDestroyed()
    {
        Destroy(_madeTexture); // one that was handed in may still be shown elsewhere
        RenderTexture = null;
        CurrentCanvas = null;
        BrushMaterial = null;
    }

    public void Clear()
    {
        if (CurrentCanvas != null)
            Clear(CurrentCanvas.CanvasColor);
    }

    /// <summary>
    /// The picture holds premultiplied colours: white at half opacity is stored as 0.5 in all four
    /// channels.
    /// </summary>
    public void Clear(Color color) => RenderTexture?.Clear(color.Premultiply());

    // ---- the brush ----

    public void SetBrushMode(BrushMode mode)
    {
        // The mode lives only in the brush material, so it has to be set again after Initialize
        // has made a new one.
        bool erases = mode == BrushMode.Erase;
        BrushMaterial?.SetInt(s_srcBlend, erases ? 0 : 1);
        BrushMaterial?.SetFloat(s_hardness, erases ? EraserHardness : 1);
    }

    public virtual void EnableBrushRotation(bool enabled) => _rotateBrush = enabled;

    public void UpdateBrushTexture()
    {
        if (BrushMaterial is not null && CurrentCanvas != null)
            BrushMaterial.MainTexture = CurrentCanvas.BrushTexture;
    }

    void Use(string shader)
    {
        // The shader is exchanged only when it differs and can be found, and not for a custom
        // brush, which keeps its own.
        if (
            BrushMaterial is { } brush
            && brush.Shader.Name != shader
            && CurrentCanvas is { CustomBrush: null }
            && Shaders.ByName(shader) is { } wanted
        )
            brush.Shader = wanted;
    }

    public void SetBrushColor(Color color)
    {
        UpdateBrushColor(color);
        EnableBrushRotation(false);
    }

    public void SetBrushColor(Color highlightColor, Color baseColor, Color outlineColor)
    {
        UpdateGlitterColor(highlightColor.Premultiply(), baseColor.Premultiply(), outlineColor.Premultiply());
        EnableBrushRotation(true);
    }

    public virtual void UpdateBrushColor(Color color)
    {
        Use(DrawingBrushShader);
        BrushMaterial?.Color = color;
    }

    /// <summary>
    /// Expects premultiplied colours, as SetBrushColor passes them.
    /// </summary>
    public virtual void UpdateGlitterColor(Color highlightColor, Color baseColor, Color outlineColor)
    {
        Use(HighlightedBrushShader);
        if (BrushMaterial is not { } brush)
            return;
        brush.SetColor(s_highlight, highlightColor);
        brush.SetColor(s_base, baseColor);
        brush.SetColor(s_outline, outlineColor);
    }

    public void UpdateCanvasRenderTexture(TargetTexture? texture, bool shouldClear)
    {
        // Assigned first because Clear works on RenderTexture. A texture made earlier stays in
        // _madeTexture until this camera is destroyed.
        RenderTexture = texture;
        CurrentCanvas?.Renderer?.OwnMaterial?.MainTexture = texture;
        if (shouldClear)
            Clear();
    }

    public Texture? GetTexture2D() => RenderTexture?.Read();

    // ---- stamps ----

    public virtual void RenderLine(float[] vertexData, int vertexCount)
    {
        if (BrushMaterial is null || RenderTexture is null || vertexCount <= 0)
            return;
        // Makes room for twice the stamps needed, so that slightly longer lines do not allocate
        // again. The old corners need no copying.
        if (s_corners.Length < vertexCount * 4)
            s_corners = new Vertex[vertexCount * 8];
        var half = Size / 2;
        for (int i = 0; i < vertexCount; i++)
            DrawQuad(s_corners.AsSpan(i * 4, 4), new Vector2(vertexData[2 * i], vertexData[2 * i + 1]), half);
        Paint.Quads(RenderTexture, BrushMaterial, s_corners.AsSpan(0, vertexCount * 4));
    }

    /// <summary>Upside down, unless it is turned by an angle that only its place decides.</summary>
    void DrawQuad(Span<Vertex> corners, Vector2 at, Vector2 half)
    {
        // Sine 0 and cosine -1 are a half turn, which puts corner (x, y) at (-x, -y) from the
        // middle. When rotating, the angle comes from the position alone and lies between nothing
        // and a full turn, so painting the same spot again gives the same stamp.
        var (sin, cos) = _rotateBrush ? MathF.SinCos(MathF.Tau * (0.5f + 0.5f * MathF.Sin(Vector2.Dot(at, s_arbitraryPosition)))) : (0, -1);
        for (int i = 0; i < 4; i++)
        {
            // Bit 0 of the corner number chooses left or right, bit 1 bottom or top: 0 to 3 are
            // bottom left, bottom right, top left, top right. The texture coordinates below use
            // the same two bits.
            float x = (i & 1) == 0 ? -half.X : half.X;
            float y = i < 2 ? -half.Y : half.Y;
            corners[i] = new Vertex(at.X + x * cos - y * sin, at.Y + x * sin + y * cos, i & 1, i >> 1, uint.MaxValue);
        }
    }
}
