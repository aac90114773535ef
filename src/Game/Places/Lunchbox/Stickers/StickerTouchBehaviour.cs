using Corvel.Extensions;
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

/// <summary>A sticker on the lid of the lunchbox.</summary>
public class StickerTouchBehaviour : StickerTouch
{
    const float OnLid = 0.9f;

    [NotAuthored]
    public LunchboxManager? m_LunchboxManager;

    public SoundClip? SFXTouchEnd
    {
        get => _sfxTouchEnd;
        set => _sfxTouchEnd = value;
    }
    FlatPolygon? Lid => m_LunchboxManager?.ShapeLayer?.StickerCollider;
    protected override bool IsInside => IsInsideLunchboxShape();

    public bool IsInsideLunchboxShape() => StickerCollider is { } own && Lid is { } lid && lid.IsCollidingWithPolygon(own);

    /// <summary>What lies beside the lid comes onto it. What hangs over its edge stays there.</summary>
    public void SlideOntoLid()
    {
        if (StickerCollider is not { } own || Lid is not { } lid || IsInside)
            return;
        var letGoAt = Transform.Position;
        Transform.Position += lid.FindWayIn(own, OnLid);
        SlideFrom(letGoAt);
    }
}
