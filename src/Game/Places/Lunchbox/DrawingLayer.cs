using Corvel.Gameplay.Drawing;

namespace Corvel.QZB;

/// <summary>What the child paints on the lid: one canvas with the colours, and one that knows where glitter lies.</summary>
public class DrawingLayer : LunchboxLayer
{
    public const string CANVAS_MASK_PROPERTY = "_SrcTex";
    const string Glitter = "Glitter";
    const string EraserID = "Erase";
    const string Crayon = "BrushCrayonTint";
    const string Heart = "BrushHeartTint";
    const string Eraser = "BrushEraser";

    public float DEFAULT_BRUSH_SIZE = 0.6f;
    public SoundClip? m_ColourSelectedSFX;
    public LunchboxCanvas? m_Canvas;
    public LunchboxCanvas? m_GlitterMaskCanvas;
    public Texture? m_MatteBrush;
    public Texture? m_GlitterBrush;
    public Texture? m_HeartBrush;

    ColorScrollDataItem.eNailPolishType m_NailPolishMode;

    public LunchboxCanvas? DrawingCanvas => m_Canvas;
    public LunchboxCanvas? GlitterMaskCanvas => m_GlitterMaskCanvas;

    public override void InitializeLayer(LunchboxManager manager)
    {
        base.InitializeLayer(manager);
        foreach (var canvas in (LunchboxCanvas?[])[m_Canvas, m_GlitterMaskCanvas])
            canvas.Live?.IsEnabled = false; // until the child holds a crayon
    }

    protected override void OnStart() => CreateEmptyCanvas();

    public void CreateEmptyCanvas()
    {
        SetEmptyCanvas(m_Canvas);
        SetEmptyCanvas(m_GlitterMaskCanvas);
    }

    public void SetEmptyCanvas(LunchboxCanvas? canvas)
    {
        if (canvas == null)
            return;
        canvas.CanvasTexture = canvas.CanvasCamera.Live?.RenderTexture
            ?? Canvas.CreateCanvasTexture(canvas.CanvasSize, canvas.CanvasSize, true);
        canvas.Clear();
    }

    public void OnShapeSet(Texture? shapeMask)
    {
        Fit(m_Canvas, shapeMask);
        Fit(m_GlitterMaskCanvas, shapeMask);
    }

    void Fit(LunchboxCanvas? canvas, Texture? mask)
    {
        if (canvas == null || canvas.Renderer is not { } renderer)
            return;
        renderer.OwnMaterial?.SetTexture(CANVAS_MASK_PROPERTY, mask);
        if (mask != null && Shape is { AjustLayerScaleToMask: true })
            renderer.Transform.LocalScale = new(mask.Width, mask.Height, 1);
    }

    public void ActivateGlitter() => m_GlitterMaskCanvas.Live?.IsEnabled = true;

    public void DeactivateGlitter() => m_GlitterMaskCanvas.Live?.IsEnabled = false;

    public void SetColouringMode(ColorScrollDataItem.eNailPolishType mode) => m_NailPolishMode = mode;

    public void OnColourSelected(ColorScrollDataItem? colour, bool noSound = false, bool feedback = false)
    {
        if (colour == null || string.IsNullOrEmpty(colour.ItemID))
            return;
        if (!noSound && m_ColourSelectedSFX != null)
            AudioManager.Instance?.PlaySFX(m_ColourSelectedSFX);
        if (m_Canvas == null)
            return;
        m_Canvas.m_ColorID = colour.ItemID;
        m_Canvas.SwitchBrushMode(BrushMode.Blend);
        m_Canvas.SetBrushColor(BrushColorOf(colour));
        ShowTool(m_Canvas.BrushVisual, colour);
        SetColouringMode(colour.NailPolishType);
        switch (m_NailPolishMode)
        {
            case ColorScrollDataItem.eNailPolishType.GLITTER:
                GlitterMode(colour);
                break;
            case ColorScrollDataItem.eNailPolishType.HEART:
                HeartMode(colour);
                break;
            default:
                MatteMode();
                break;
        }
    }

    static Color BrushColorOf(ColorScrollDataItem colour)
    {
        if (colour.IsDataInitialized)
            return colour.MainColor;
        int end = colour.ItemID.IndexOf(Glitter, StringComparison.Ordinal);
        return GameConstants.GAME_COLORS.TryGetValue(end > 0 ? colour.ItemID[..end] : colour.ItemID, out var palette)
            ? palette.m_ColourBase
            : colour.MainColor;
    }

    public void MatteMode()
    {
        m_GlitterMaskCanvas?.SwitchBrushMode(BrushMode.Erase);
        m_Canvas?.SetColorsModeShader();
        SetBrush(m_MatteBrush, DEFAULT_BRUSH_SIZE);
    }

    public void GlitterMode(ColorScrollDataItem colour)
    {
        m_GlitterMaskCanvas?.SwitchBrushMode(BrushMode.Blend);
        Shade(colour);
        m_Canvas?.SetGlitterModeShader();
        SetBrush(m_GlitterBrush, DEFAULT_BRUSH_SIZE);
    }

    public void HeartMode(ColorScrollDataItem colour)
    {
        m_GlitterMaskCanvas?.SwitchBrushMode(BrushMode.Erase);
        Shade(colour);
        m_Canvas?.SetHeartModeShader();
        SetBrush(m_HeartBrush, DEFAULT_BRUSH_SIZE);
    }

    void Shade(ColorScrollDataItem colour)
    {
        if (m_Canvas == null)
            return;
        m_Canvas.BrushColor = Color.White;
        m_Canvas.SetBrushColor(Color.White, colour.ShaderBaseColor, colour.ShaderOutlineColor);
    }

    /// <summary>For a hand that brings it out of the tray: as it will be when it paints.</summary>
    public SceneObject? MakeTool(ColorScrollDataItem colour)
    {
        if (m_Canvas?.BrushVisual is not { IsDestroyed: false } brush)
            return null;
        var tool = Copy(brush);
        tool.Transform.LocalScale = brush.Transform.WorldScale;
        tool.Active = true;
        ShowTool(tool, colour);
        return tool;
    }

    /// <summary>What the child sees under its finger. Without a colour it is the rubber.</summary>
    static void ShowTool(SceneObject? tool, ColorScrollDataItem? colour)
    {
        var kind = colour?.NailPolishType;
        tool?.Child("Sparkles")?.Active = kind == ColorScrollDataItem.eNailPolishType.GLITTER;
        if (tool?.Get<CorvelSprite>() is not { } picture)
            return;
        picture.CurrentSprite = kind switch
        {
            null => Eraser,
            ColorScrollDataItem.eNailPolishType.HEART => Heart,
            _ => Crayon,
        };
        picture.Color = colour is null ? Color.White : BrushColorOf(colour);
    }

    public void OnEraserSelected()
    {
        ShowTool(m_Canvas?.BrushVisual, null);
        m_Canvas.Live?.m_ColorID = EraserID;
        m_Canvas?.SwitchBrushMode(BrushMode.Erase);
        m_GlitterMaskCanvas?.SwitchBrushMode(BrushMode.Erase);
        m_Canvas?.SetColorsModeShader();
        SetBrush(m_MatteBrush, DEFAULT_BRUSH_SIZE);
    }

    public void SetBrush(Texture? brush, float scale)
    {
        SetBrush(m_Canvas, brush, scale);
        SetBrush(m_GlitterMaskCanvas, brush, scale);
    }

    static void SetBrush(LunchboxCanvas? canvas, Texture? brush, float scale)
    {
        if (canvas == null)
            return;
        canvas.BrushTexture = brush;
        canvas.BrushScale = scale;
    }
}
