using Corvel.Extensions;
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

/// <summary>A sticker on the lid of the lunchbox.</summary>
public class StickerTouchBehaviour : StickerTouch
{
    /// <summary>So much of a sticker lies on the lid; the rest may hang over its edge, where it is cut off.</summary>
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

    protected override void LetGo()
    {
        base.LetGo();
        if (IsInside)
            SlideOntoLid();
    }

    public void SlideOntoLid()
    {
        if (StickerCollider is not { } own || Lid is not { } lid)
            return;
        var letGoAt = Transform.Position;
        Transform.Position += lid.FindWayIn(own, OnLid);
        SlideFrom(letGoAt);
    }
}
