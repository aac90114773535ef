namespace Corvel.QZB;

/// <summary>Hides what of the pick is inside the bread.</summary>
public class CocktailPickHeightClipper : Component
{
    const string ClipShader = "Corvel Studios/Clip Height";
    static readonly int s_bottom = Shaders.Property("_PositionBottom");
    static readonly int s_top = Shaders.Property("_PositionTop");

    Renderer? m_Renderer;
    SceneObject? m_Anchor;

    public SceneObject? Anchor
    {
        get => m_Anchor;
        set => m_Anchor = value;
    }
    public float BottomPosition
    {
        set => m_Renderer?.OwnMaterial?.SetFloat(s_bottom, value);
    }
    public float TopPosition
    {
        set => m_Renderer?.OwnMaterial?.SetFloat(s_top, value);
    }

    protected override void OnWake()
    {
        m_Renderer = Get<Renderer>();
        if (m_Renderer?.OwnMaterial is { } material && Shaders.ByName(ClipShader) is { } shader)
            material.Shader = shader;
        var camera = CameraManager.Present?.MainCamera ?? Camera.Main;
        if (camera != null)
            SetMaxPositions(camera.PixelHeight);
    }

    public void SetMaxPositions(float height)
    {
        BottomPosition = -height;
        TopPosition = height;
    }

    protected override void OnFrame() => UpdateClipPositions();

    public void UpdateClipPositions()
    {
        if (m_Anchor == null || m_Renderer == null)
            return;
        (BottomPosition, TopPosition) = (m_Anchor.Transform.Position.Y, m_Renderer.Bounds.Max.Y);
    }
}
