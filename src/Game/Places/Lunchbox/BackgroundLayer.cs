namespace Corvel.QZB;

public class BackgroundLayer : LunchboxLayer
{
    public const string BACKGROUND_PATH = "Textures/LunchboxBackgrounds/";
    public const string DEFAULT_BACKGROUND = "Empty";
    public const string BLUE_LINE_BACKGROUND_STRING = "BlueLineBackgroundTile";
    public const float DefaultTextureWidth = 1024;
    public const float DefaultTextureHeight = 768;
    static readonly int s_mask = Shaders.Property("_SrcTex");

    public SoundClip? m_BackgroundSelectedSFX;
    public Renderer? m_BackgroundMeshRenderer;
    string m_BackgroundName = "";
    Texture? _shapeMask;

    public string BackgroundName => m_BackgroundName;

    public override void InitializeLayer(LunchboxManager manager)
    {
        base.InitializeLayer(manager);
        m_BackgroundMeshRenderer.Live?.Enabled = false;
    }

    public void SwitchBackground(string newBackground)
    {
        if (string.IsNullOrEmpty(newBackground) || newBackground == m_BackgroundName || GenericFunctions.IsRecipe(newBackground))
            return;
        AudioManager.Instance?.PlaySFX(m_BackgroundSelectedSFX);
        m_BackgroundName = newBackground;
        if (m_BackgroundMeshRenderer == null)
            return;
        m_BackgroundMeshRenderer.Enabled = newBackground != DEFAULT_BACKGROUND;
        if (newBackground == DEFAULT_BACKGROUND || m_BackgroundMeshRenderer.OwnMaterial is not { } material)
            return;
        material.MainTexture = Assets.ByPath<Texture>(BACKGROUND_PATH + newBackground);
        material.MainScale =
            newBackground == BLUE_LINE_BACKGROUND_STRING ? new(1, 3)
            : _shapeMask is null ? new(4, 3)
            : new(_shapeMask.Width / DefaultTextureWidth * 4, _shapeMask.Height / DefaultTextureHeight * 3);
    }

    public void OnShapeSet(Texture? shapeMask)
    {
        if (m_BackgroundMeshRenderer == null)
            return;
        m_BackgroundMeshRenderer.OwnMaterial?.SetTexture(s_mask, shapeMask);
        if (shapeMask == null || Shape is not { AjustLayerScaleToMask: true })
            return;
        _shapeMask = shapeMask;
        m_BackgroundMeshRenderer.Transform.LocalScale = new(shapeMask.Width, shapeMask.Height, 1);
    }
}
