using Corvel.Extensions;
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

/// <summary>A sticker on the lid of the lunchbox.</summary>
public class StickerTouchBehaviour : StickerTouch
{
    [NotAuthored]
    public LunchboxManager? m_LunchboxManager;

    public SoundClip? SFXTouchEnd
    {
        get => _sfxTouchEnd;
        set => _sfxTouchEnd = value;
    }
    protected override bool IsInside => IsInsideLunchboxShape();

    public bool IsInsideLunchboxShape() =>
        StickerCollider is { } own && m_LunchboxManager?.ShapeLayer?.StickerCollider is { } lid && lid.IsCollidingWithPolygon(own);
}
