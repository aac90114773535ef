namespace Corvel.QZB;

public class ShapeLayer : LunchboxLayer
{
    const string ShapesPath = "Prefabs/LunchboxCustomization/LunchboxShapes/";

    public SoundClip? m_ShapeSelectedSFX;

    [NotAuthored]
    public string m_LunchboxName = "";

    [NotAuthored]
    public LunchboxShape? m_LunchboxShape;

    [NotAuthored]
    public FlatPolygon? m_StickerCollider;

    public string LunchboxName => m_LunchboxName;
    public LunchboxShape? LunchboxShape => m_LunchboxShape;
    public FlatPolygon? StickerCollider => m_StickerCollider;

    public void SwitchLunchboxShape(string newShape)
    {
        if (string.IsNullOrEmpty(newShape) || newShape == m_LunchboxName || GenericFunctions.IsRecipe(newShape))
            return;
        if (m_ShapeSelectedSFX != null)
            AudioManager.Instance?.PlaySFX(m_ShapeSelectedSFX);
        m_LunchboxManagerParent?.ClaimLayers();
        m_LunchboxName = newShape;
        CreateLunchbox();
        m_LunchboxManagerParent?.OnShapeSet(GetShapeMask(), GetStickerMask());
    }

    public void CreateLunchbox()
    {
        if (m_LunchboxName.Length == 0 || m_LunchboxManagerParent is not { } manager)
            return;
        if (m_LunchboxShape != null)
            DestroyNow(m_LunchboxShape!.Owner);
        m_LunchboxShape = null;
        m_StickerCollider = null;
        if (Assets.ByPath<SceneObject>(ShapesPath + m_LunchboxName) is not { } template)
        {
            Log.Error($"There is no lunchbox shape '{m_LunchboxName}'");
            return;
        }
        var made = Copy(template, Transform);
        made.Name = m_LunchboxName;
        m_LunchboxShape = made.Get<LunchboxShape>()!;
        m_LunchboxShape.Initialize(manager);
        manager.Transform.Position = m_LunchboxShape.GetShapePosition(true);
        Transform.LocalScale = m_LunchboxShape.GetShapeScale(true);
        m_StickerCollider = m_LunchboxShape.StickerCollider;
        m_LunchboxShape.TransferLayers();
    }

    public Texture? GetShapeMask() => m_LunchboxShape?.QZLunchBoxTextures?.SurfaceMask;

    public Texture? GetStickerMask() => m_LunchboxShape?.QZLunchBoxTextures?.StickerMask;
}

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
        if (m_BackgroundSelectedSFX != null)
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

public class StickerLayer : LunchboxLayer
{
    /// <summary>Of the shapes whose stickers do not follow the size of their mask.</summary>
    public static readonly Dictionary<string, Vector2> StickerMaskScale = new()
    {
        ["Lunchbox1"] = new(741.3f, 553.3f),
        ["Lunchbox2"] = new(654.4f, 493.5f),
        ["Lunchbox3"] = new(764, 572),
        ["Lunchbox4"] = new(778.9f, 589.3f),
        ["Lunchbox6"] = new(651, 495),
    };

    public Transform? m_WorldSpaceMaskAnchor;

    [NotAuthored]
    public Texture? m_Mask;

    readonly List<SceneObject> m_Stickers = [];

    public IReadOnlyList<SceneObject> Stickers => m_Stickers;

    public virtual void AddSticker(SceneObject sticker, float maskAlpha)
    {
        m_Stickers.Add(sticker);
        var at = sticker.Transform;
        var (depth, scale) = (at.LocalPosition.Z, at.LocalScale);
        sticker.MoveUnder(Owner);
        at.LocalPosition = at.LocalPosition with { Z = depth };
        at.LocalScale = scale;
        foreach (var mask in sticker.GetAllInChildren<WorldSpaceMask>(true))
        {
            mask.SetMask(m_WorldSpaceMaskAnchor, m_Mask, GetMaskScale());
            mask.SetAlpha(maskAlpha);
        }
    }

    public virtual void RemoveSticker(SceneObject sticker) => m_Stickers.Remove(sticker);

    public void RemoveOldestSticker() { }

    public void OnShapeSet(Texture? mask)
    {
        m_Mask = mask;
        UpdateStickerMask();
    }

    public void UpdateStickerMask()
    {
        var size = GetMaskScale();
        foreach (var sticker in m_Stickers)
            if (sticker != null)
                foreach (var mask in sticker.GetAllInChildren<WorldSpaceMask>(true))
                    mask.SetMask(m_WorldSpaceMaskAnchor, m_Mask, size);
    }

    public void ChangeStickerClippingAlpha(float alpha)
    {
        foreach (var sticker in m_Stickers)
            if (sticker != null)
                foreach (var mask in sticker.GetAllInChildren<WorldSpaceMask>(true))
                    mask.SetAlpha(alpha);
    }

    public Vector2 GetMaskScale()
    {
        if (m_Mask == null || m_WorldSpaceMaskAnchor == null)
            return default;
        if (m_LunchboxManagerParent?.ShapeLayer is { } shape && StickerMaskScale.TryGetValue(shape.LunchboxName, out var size))
            return size;
        var scale = WorldSpaceMask.GetWorldScale(m_WorldSpaceMaskAnchor);
        return new(m_Mask.Width * scale.X, m_Mask.Height * scale.Y);
    }
}
