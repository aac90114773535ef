namespace Corvel.Sprites.Animations;

/// <summary>Freezes the sprite while the game is paused; one that was paused before stays so.</summary>
public sealed class CorvelAnimatedSpritePauseHandler : PausableBehaviour
{
    CorvelAnimatedSprite? _sprite;
    bool _isPaused;

    protected override void OnWake() => _sprite = Get<CorvelAnimatedSprite>();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (!PauseManager.Instance.IsPaused)
            OnResumed(); // the pause may have ended while it was switched off
    }

    protected override void OnPaused()
    {
        if (_sprite == null || !_sprite.IsPlaying)
            return;
        _sprite.Pause();
        _isPaused = true;
    }

    protected override void OnResumed()
    {
        if (!_isPaused)
            return;
        _isPaused = false;
        _sprite.Live?.Resume();
    }
}
