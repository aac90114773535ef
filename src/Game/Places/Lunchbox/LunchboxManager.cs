namespace Corvel.QZB;

/// <summary>The lunchbox that the child makes. It lives through all its steps.</summary>
public class LunchboxManager : RecipeItem
{
    public const float STICKER_LAYER_Z_OFFSET = -2;
    public const float DRAWING_LAYER_Z_OFFSET = -1;

    public DrawingLayer? m_DrawingLayer;
    public StickerLayer? m_StickerLayer;
    public ShapeLayer? m_ShapeLayer;
    public BackgroundLayer? m_BackgroundLayer;

    [NotAuthored]
    public Texture? m_CurrentMask;

    [NotAuthored]
    public Texture? m_CurrentStickerMask;

    [Authored]
    Ticklish? _lid;

    bool m_Initialized;

    public DrawingLayer? DrawingLayer => m_DrawingLayer;
    public StickerLayer? StickerLayer => m_StickerLayer;
    public ShapeLayer? ShapeLayer => m_ShapeLayer;
    public BackgroundLayer? BackgroundLayer => m_BackgroundLayer;
    public bool Initialized => m_Initialized;
    public Texture? CurrentMask => m_CurrentMask;
    public Texture? CurrentStickerMask => m_CurrentStickerMask;
    public LunchboxShape? CurrentShape => m_ShapeLayer.Live?.LunchboxShape;

    /// <summary>Gives way under a finger that has nothing to do on the lid.</summary>
    public bool IsTicklish
    {
        set
        {
            if (_lid == null)
                return;
            _lid.m_Picture = Transform;
            _lid.Owner.Active = value;
        }
    }

    protected override void OnWake()
    {
        base.OnWake();
        Initialize();
    }

    /// <summary>Before anything is put on it. Who needs the box before it was ever shown calls this.</summary>
    public void Initialize()
    {
        if (m_Initialized)
            return;
        m_Initialized = true;
        foreach (LunchboxLayer? layer in (LunchboxLayer?[])[m_ShapeLayer, m_BackgroundLayer, m_StickerLayer, m_DrawingLayer])
            layer.Live?.InitializeLayer(this);
    }

    /// <summary>How far a box stands above the middle of its place, so that its foot is always at the same height.</summary>
    public static Vector3 CenterOffset(RecipeItem? item) =>
        item is LunchboxManager { ShapeLayer: { } shape }
            ? GameConstants.m_LunchBoxCenterOffsets.GetValueOrDefault(shape.LunchboxName)
            : default;

    public void OpenLunchbox(LunchboxShape.OnAnimationEnd? ended, LunchboxShape.OnAnimationUpdate? updated = null) =>
        CurrentShape?.OpenLunchbox(ended, updated);

    public void CloseLunchbox(LunchboxShape.OnAnimationEnd? ended, LunchboxShape.OnAnimationUpdate? updated = null) =>
        CurrentShape?.CloseLunchbox(ended, updated);

    public void EnableLatchButton(bool enable, LunchboxShape.OnLatchPress? pressed) => CurrentShape?.EnableLatchButton(enable, pressed);

    /// <summary>Nothing as a mask shows the layers whole.</summary>
    public void OnShapeSet(Texture? shapeMask, Texture? stickerMask)
    {
        m_CurrentMask = shapeMask;
        m_CurrentStickerMask = stickerMask;
        m_StickerLayer.Live?.OnShapeSet(stickerMask);
        m_DrawingLayer.Live?.OnShapeSet(shapeMask);
        m_BackgroundLayer.Live?.OnShapeSet(shapeMask);
    }

    /// <summary>Takes what the child made out of a shape that goes away.</summary>
    public void ClaimLayers()
    {
        Claim(m_StickerLayer, STICKER_LAYER_Z_OFFSET);
        Claim(m_DrawingLayer, DRAWING_LAYER_Z_OFFSET);
        Claim(m_BackgroundLayer, 0);
    }

    void Claim(LunchboxLayer? layer, float depth)
    {
        if (layer == null)
            return;
        layer.Owner.MoveUnder(Owner);
        layer.Transform.LocalPosition = Transform.LocalPosition + new Vector3(0, 0, depth);
    }
}
