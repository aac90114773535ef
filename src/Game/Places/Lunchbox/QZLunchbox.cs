namespace Corvel.QZB;

/// <summary>A lunchbox dressed in pictures: what the child made on its lid, cut to the lid's outline.</summary>
public class QZLunchbox : Component
{
    public enum eLunchBoxMask
    {
        Lunchbox1,
        Lunchbox2,
        Lunchbox3,
        Lunchbox4,
        Lunchbox5,
        Lunchbox6,
        Lunchbox7,
        Lunchbox8,
        Lunchbox9,
        Lunchbox10,
        Lunchbox11,
        Lunchbox12,
    }

    public enum eMaskType
    {
        schoolRoom,
        cafeteria,
        eating,
        creating,
    }

    static readonly int s_mask = Shaders.Property("_SrcTex");
    static readonly Vector2 s_small = new(100, 100);

    /// <summary>Indexed by shape and place. The shapes that came later have one place only; for the others the size follows from the mask.</summary>
    static readonly Vector2[][] m_SurfaceMaskScales =
    [
        [new(74, 61), new(204.47f, 168.71f), new(1024, 768), new(850, 641)],
        [new(81.2f, 68.05f), new(222, 189), new(1028.5f, 794.84f), new(768.7f, 579.2f)],
        [new(73, 60), new(199.1f, 162.9f), new(1013.94f, 764.48f), new(854.3f, 647)],
        [new(88.6f, 70.8f), new(241.4f, 192.3f), new(1023.5f, 767.5f), new(839.2f, 627.4f)],
        [new(89, 60), new(243.3f, 170.5f), new(1156, 871), new(794.7f, 598.8f)],
        [new(79, 67), new(216.94f, 183.7f), new(1028.5f, 794.84f), new(768.7f, 579.2f)],
        [s_small],
        [s_small],
        [s_small],
        [s_small],
        [s_small],
        [s_small],
    ];

    public Transform? m_ScalingParent;

    /// <summary>What may grow besides the scaling parent.</summary>
    [NotAuthored]
    public Transform? m_Box;

    public eMaskType m_MaskType;
    public eLunchBoxMask m_LunchBoxType;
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
        if (m_SurfaceWorldSpaceMask == null)
            return;
        var anchor = m_SurfaceTextureAnchor ?? m_SurfaceTexture!.Transform;
        if (!TryGetMaskSize(out var size))
        {
            var scale = m_ScalingParent == null ? Vector3.One : m_ScalingParent.LocalScale;
            if (m_Box != null)
                scale *= m_Box.LocalScale.X;
            size = m_SurfaceMaskScales[(int)m_LunchBoxType][(int)m_MaskType] * new Vector2(scale.X, scale.Y);
        }
        m_SurfaceWorldSpaceMask.SetMask(anchor, m_LunchBoxSurfaceMask, size);
        m_SurfaceStickerWorldSpaceMask?.SetMask(anchor, m_LunchBoxSurfaceStickerMask, size);
    }

    void SetGlitterMaskSize() => m_GlitterTexture?.OwnMaterial?.SetTexture(s_mask, m_LunchBoxSurfaceMask);

    /// <summary>Answers whether the size follows from the mask's picture and the box's place in the world.</summary>
    public bool TryGetMaskSize(out Vector2 size)
    {
        size = default;
        if ((int)m_MaskType < m_SurfaceMaskScales[(int)m_LunchBoxType].Length || m_LunchBoxSurfaceMask == null)
            return false;
        var scale = WorldSpaceMask.GetWorldScale(m_MaskType == eMaskType.cafeteria ? m_lunchboxTransform : Transform);
        size = new(m_LunchBoxSurfaceMask.Width * scale.X, m_LunchBoxSurfaceMask.Height * scale.Y);
        return true;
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
