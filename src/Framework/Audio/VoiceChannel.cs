using System.Collections;
using Corvel.Pausing;

namespace Corvel.Audio;

/// <summary>
/// Speaks one line at a time: the next one ends the last. While it is paused or voices are switched off, what it is asked to say is
/// dropped.
/// </summary>
sealed class VoiceChannel(AudioManager audio, SoundSource source)
{
    AddressableAudioClip? _addressableVOSFX;
    StoppableCoroutine? _vosfxUpdate;
    bool _isTellingEnd;
    bool _isPaused;

    public bool IsPaused => _isPaused || audio.IsAway;
    public bool CanSpeak => !IsPaused && audio.IsVOEnabled;

    /// <summary>Seconds that it still needs for what it is saying.</summary>
    public float TimeLeft => source.Clip is { } clip && AudioManager.IsAudioSourcePlaying(source) ? clip.Length - source.Time : 0;

    public void Play(SoundClip? clip, float volume)
    {
        if (clip is null || !CanSpeak)
            return;
        Stop();
        Silence(); // what a listener has begun just now
        source.Clip = clip;
        source.Volume = volume;
        source.Play();
        audio.BeginUnderVoice();
    }

    public void Play(AddressableAudioClip? clip, float volume)
    {
        if (clip?.Audio is null || !CanSpeak)
            return;
        if (ReferenceEquals(_addressableVOSFX, clip))
            _addressableVOSFX = null; // from the beginning: it is not given back yet
        clip.CurrentTime = 0;
        Play(clip.Audio, volume);
        _addressableVOSFX = clip;
        _vosfxUpdate = audio.StartStoppableCoroutine(UpdateVOSFX());
    }

    IEnumerator UpdateVOSFX()
    {
        while (_addressableVOSFX is { } clip)
        {
            if (source.IsPlaying || !IsPaused)
                clip.CurrentTime += Time.Delta;
            if (clip.CurrentTime >= clip.Duration)
            {
                Stop();
                yield break;
            }
            yield return null;
        }
    }

    public void Stop()
    {
        Silence();
        if (_isTellingEnd)
            return; // a listener says the next line
        _isTellingEnd = true;
        try
        {
            audio.VOSFXComplete?.Invoke();
        }
        finally
        {
            _isTellingEnd = false;
        }
    }

    void Silence()
    {
        source.Stop();
        source.Clip = null;
        _addressableVOSFX?.Unload();
        _addressableVOSFX = null;
        _vosfxUpdate?.Stop();
        _vosfxUpdate = null;
    }

    /// <summary>Whether it was not paused yet.</summary>
    public bool Pause()
    {
        bool wasPaused = _isPaused;
        _isPaused = true;
        Hold();
        return !wasPaused;
    }

    public void Resume()
    {
        _isPaused = false;
        Hold();
    }

    public void Hold() => AudioManager.Hold(source, IsPaused);
}
