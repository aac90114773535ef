namespace Corvel;

/// <summary>A sound that goes on only as far as a gesture has come.</summary>
public class SoundEffectByRatio : Component
{
    const float ShortestPiece = 0.12f; // shorter ones would buzz under a slow hand

    [Authored]
    SoundClip? _sfx;

    float _completedRatio;
    float _elapsedTime;
    bool _isPausedSFX = true;
    SoundSource? _playingAudioSource;

    protected override void OnStart() => _elapsedTime = 0;

    /// <summary>For a child who makes the gesture once more.</summary>
    public void BeginAnew()
    {
        if (HasItsSource)
            _playingAudioSource!.Stop();
        _playingAudioSource = null;
        _isPausedSFX = true;
        _completedRatio = _elapsedTime = 0;
    }

    public void SetPlayTimeRatio(float ratio)
    {
        if (ratio <= _completedRatio)
            return;
        _completedRatio = ratio;
        if (_sfx == null || ratio >= 1 || _sfx.Length * ratio - _elapsedTime >= ShortestPiece)
            PlaySfx();
    }

    // The pool may have given its source to another sound meanwhile.
    bool HasItsSource => _playingAudioSource != null && ReferenceEquals(_playingAudioSource.Clip, _sfx);

    public void PlaySfx()
    {
        if (!_isPausedSFX || _sfx == null || AudioManager.Instance is not { IsPausedSFX: false } audio)
            return;
        _isPausedSFX = false;
        if (HasItsSource)
            _playingAudioSource!.Continue();
        else
        {
            audio.PlaySFX(_sfx);
            _playingAudioSource = audio.GetCurrentSFXAudioSource();
            if (HasItsSource)
                _playingAudioSource!.Time = _elapsedTime;
        }
    }

    protected override void OnFrame()
    {
        if (_sfx == null || AudioManager.Instance is not { IsPausedSFX: false })
            return;
        if (_isPausedSFX)
        {
            // When the game goes on after a pause, all sounds do.
            if (HasItsSource && _playingAudioSource!.IsPlaying)
                _playingAudioSource.Pause();
        }
        else if (_elapsedTime < _sfx.Length * _completedRatio)
            _elapsedTime += Time.Delta;
        else
            PauseSFX();
    }

    public void PauseSFX()
    {
        if (HasItsSource)
            _playingAudioSource!.Pause();
        _isPausedSFX = true;
    }
}
