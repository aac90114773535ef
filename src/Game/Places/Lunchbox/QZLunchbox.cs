namespace Corvel.QZB;

/// <summary>A lunchbox dressed in pictures: what the child made on its lid, cut to the lid's outline.</summary>
public class QZLunchbox : Component
{
    public enum eMaskType
    {
        schoolRoom,
        cafeteria,
        eating,
        creating,
    }

    static readonly int s_mask = Shaders.Property("_SrcTex");

    public Transform? m_ScalingParent;

    /// <summary>What may grow besides the scaling parent.</summary>
    [NotAuthored]
    public Transform? m_Box;

    public eMaskType m_MaskType;

    /// <summary>Indexed by place. Where there is none the size follows from the mask.</summary>
    public Vector2[] m_SurfaceMaskScales = [];
    public Renderer? m_SurfaceTexture;
    public Renderer? m_SurfaceTextureStickers;
    public Transform? m_SurfaceTextureAnchor;
    public Renderer? m_GlitterTexture;
    public Texture? m_LunchBoxSurfaceMask;
    public Texture? m_LunchBoxSurfaceStickerMask;
    public Transform? m_lunchboxTransform;
    public Transform? m_lunchboxHandleAnchor;
    WorldSpaceMask? m_SurfaceWorldSpaceMask;
    WorldSpaceMask? m_SurfaceStickerWorldSpaceMask;

    public Renderer? SurfaceTexture => m_SurfaceTexture;
    public Renderer? SurfaceTextureStickers => m_SurfaceTextureStickers;
    public Renderer? GlitterTexture => m_GlitterTexture;
    public Texture? SurfaceMask => m_LunchBoxSurfaceMask;
    public Texture? StickerMask => m_LunchBoxSurfaceStickerMask;
    public Transform? HandleAnchor => m_lunchboxHandleAnchor;

    protected override void OnWake()
    {
        m_SurfaceWorldSpaceMask = m_SurfaceTexture?.Get<WorldSpaceMask>();
        m_SurfaceStickerWorldSpaceMask = m_SurfaceTextureStickers?.Get<WorldSpaceMask>();
        SetMaskSize();
    }

    public void SetMaskSize()
    {
        SetSurfaceMaskSize();
        SetGlitterMaskSize();
    }

    void SetSurfaceMaskSize()
    {
        if (m_SurfaceWorldSpaceMask == null || m_LunchBoxSurfaceMask == null)
            return;
        var anchor = m_SurfaceTextureAnchor ?? m_SurfaceTexture!.Transform;
        if (!TryGetMaskSize(out var size))
        {
            var scale = m_ScalingParent == null ? Vector3.One : m_ScalingParent.LocalScale;
            if (m_Box != null)
                scale *= m_Box.LocalScale.X;
            size = m_SurfaceMaskScales[(int)m_MaskType] * new Vector2(scale.X, scale.Y);
        }
        m_SurfaceWorldSpaceMask.SetMask(anchor, m_LunchBoxSurfaceMask, size);
        m_SurfaceStickerWorldSpaceMask?.SetMask(anchor, m_LunchBoxSurfaceStickerMask, size);
    }

    void SetGlitterMaskSize() => m_GlitterTexture?.OwnMaterial?.SetTexture(s_mask, m_LunchBoxSurfaceMask);

    /// <summary>Answers whether the size follows from the mask's picture and the box's place in the world.</summary>
    public bool TryGetMaskSize(out Vector2 size)
    {
        size = default;
        if ((int)m_MaskType < m_SurfaceMaskScales.Length || m_LunchBoxSurfaceMask == null)
            return false;
        var scale = WorldSpaceMask.GetWorldScale(m_MaskType == eMaskType.cafeteria ? m_lunchboxTransform : Transform);
        size = new(m_LunchBoxSurfaceMask.Width * scale.X, m_LunchBoxSurfaceMask.Height * scale.Y);
        return true;
    }

    public void TakeMasks(QZLunchbox other)
    {
        m_SurfaceMaskScales = other.m_SurfaceMaskScales;
        m_LunchBoxSurfaceMask = other.m_LunchBoxSurfaceMask;
        m_LunchBoxSurfaceStickerMask = other.m_LunchBoxSurfaceStickerMask;
        SetMaskSize();
    }

    /// <summary>Gives it a kept lunchbox's pictures, which from now on are its own.</summary>
    public void Dress(Texture? surface, Texture? stickers, Texture? glitter)
    {
        Show(m_SurfaceTexture, surface);
        Show(m_SurfaceTextureStickers, stickers);
        Show(m_GlitterTexture, glitter);
    }

    static void Show(Renderer? on, Texture? picture)
    {
        if (picture == null || on?.OwnMaterial is not { } material)
            return;
        material.MainTexture = picture;
        on.Enabled = true;
    }
}
