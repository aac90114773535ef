/*
 * Answers the notifications of a sticker's TransformableController. OnStart finds the controller
 * and registers with it, and OnDestroyed takes that back. A touch stops the slide and the
 * animation, a move sets the mask's alpha, and at the end the subclass's IsInside decides between
 * a sound and removal through StickerOnStageManager.
 */
namespace Corvel.Gameplay.Stickers;

/// <summary>How a sticker answers the finger: it rests while it is held, and what is let go beside its place comes off.</summary>
public abstract class StickerTouch : SubjectObserver
{
    public const float OutsideAlpha = 0.2f;
    const float SlideTime = 0.2f;
    const float SamePlace = 10;

    [Authored]
    protected SoundClip? _sfxTouchEnd;

    [Authored]
    CustomStickerItemManager? _customStickerItemManager;

    PlayAnimationRandomly? _playAnimationRandomly;
    TransformableController? _transformableController;
    FlatPolygon? _stickerCollider;
    WorldSpaceMask? _worldSpaceMask;

    public CustomStickerItemManager? CustomStickerItemManager
    {
        get => _customStickerItemManager;
        set => _customStickerItemManager = value;
    }
    public FlatPolygon? StickerCollider => _stickerCollider ??= GetInChildren<FlatPolygon>(true);
    protected abstract bool IsInside { get; }

    protected override void OnStart()
    {
        base.OnStart();
        (_playAnimationRandomly, _worldSpaceMask) = (GetInChildren<PlayAnimationRandomly>(true), GetInChildren<WorldSpaceMask>(true));
        // Parents come first; a controller further down is used only if none lies above.
        _transformableController = GetInParents<TransformableController>() ?? GetInChildren<TransformableController>(true);
        _transformableController?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _transformableController?.UnregisterObserver(this);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not TransformableController || argument is not TransformableTouchStates state)
            return;
        // Stands before the states are told apart, so whichever comes ends the hint.
        _customStickerItemManager.Live?.StopStickerHint();
        if (state == TransformableTouchStates.TouchStart)
            Rest();
        else if (state == TransformableTouchStates.TouchMove)
            _worldSpaceMask?.SetAlpha(OutsideAlpha);
        else if (state == TransformableTouchStates.TouchEnd)
            LetGo();
    }

    /// <summary>It comes to its place from where it was let go, unless a finger takes it on the way.</summary>
    public void SlideFrom(Vector3 start)
    {
        var place = Transform.Position;
        // Only X and Y count: a start 6 and 7 away is about 9.2 off and leaves the sticker where
        // it is, while 30 and 40 away is 50 and slides. The start takes the depth of the place, so
        // Z does not change on the way.
        if (((Vector2)(place - start)).Length < SamePlace)
            return;
        Transform.Position = start.WithZ(place.Z);
        Tweens.Move(Transform, place, SlideTime).Ease(Ease.OutQuad).With(this);
    }

    void Rest()
    {
        // Ends the slide that SlideFrom tied to this object, so that it does not pull against the
        // finger.
        Tweens.Kill(this);
        if (_playAnimationRandomly == null)
            return;
        _playAnimationRandomly.IsPaused = true;
        _playAnimationRandomly.StopAnimation();
    }

    void LetGo()
    {
        Transform.LocalScale = Transform.LocalScale with { Z = 1 };
        _playAnimationRandomly.Live?.IsPaused = false;
        if (!IsInside)
            StickerOnStageManager.Instance?.RemoveSticker(Owner);
        else
            AudioManager.Instance?.PlaySFX(_sfxTouchEnd);
    }
}
