using System.Collections;

namespace Corvel.Audio;

public sealed partial class AudioManager
{
    public List<SoundSource> SFXAudioSourceList { get; } = [];
    public int CurrentSFXAudioSource { get; set; } = -1;
    public int MaxSFXAudioSorce => 10;
    public bool IsPausedSFX
    {
        get => field || _isAway;
        set;
    }
    Routine? _delayedSound;
    readonly List<SoundClip> _justStarted = [];
    int _startedInFrame;

    // ---- effects ----

    public void PlaySFX(SoundClip? audioClip) => PlaySFX(audioClip, 0, _sfxVolume);

    public void PlaySFX(SoundClip? audioClip, float delay) => PlaySFX(audioClip, delay, _sfxVolume);

    public void PlaySFXAtVolume(SoundClip? audioClip, float volume) => PlaySFX(audioClip, 0, volume);

    public void PlaySFX(string path, bool localized = false, float delay = 0, float volume = 1)
    {
        if (!IsPausedSFX)
            PlaySFX(LoadSFXClip(path, localized), delay, volume);
    }

    public void PlaySFX() => ResumeSFX();

    public void PlaySFX(SoundClip? audioClip, float delay, float volume)
    {
        if (audioClip is null || IsPausedSFX)
            return;
        if (delay <= 0)
        {
            PlaySFXOnAudioSource(audioClip, volume);
            return;
        }
        StopRoutine(_delayedSound);
        _delayedSound = StartRoutine(PlaySFXWithDelay(audioClip, delay, volume));
    }

    IEnumerator PlaySFXWithDelay(SoundClip clip, float delay, float volume)
    {
        yield return Wait.Seconds(delay);
        PlaySFX(clip, 0, volume);
    }

    public void PlayRandomSFX(IReadOnlyList<SoundClip>? audioClips)
    {
        if (audioClips is { Count: > 0 })
            PlaySFX(audioClips[Random.Range(0, audioClips.Count)]);
    }

    public void PlayRandomSFX(IReadOnlyList<string>? paths, bool localized, float delay = 0)
    {
        if (paths is { Count: > 0 })
            PlaySFX(paths[Random.Range(0, paths.Count)], localized, delay);
    }

    /// <summary>Ten crumbs that land in one frame make one sound, not one of ten times the loudness.</summary>
    bool HasJustStarted(SoundClip clip)
    {
        if (_startedInFrame != Time.FrameCount)
            _justStarted.Clear();
        _startedInFrame = Time.FrameCount;
        if (_justStarted.Contains(clip))
            return true;
        _justStarted.Add(clip);
        return false;
    }

    /// <summary>The source that was used last; none before the first effect.</summary>
    public SoundSource? GetCurrentSFXAudioSource() =>
        (uint)CurrentSFXAudioSource < (uint)SFXAudioSourceList.Count ? SFXAudioSourceList[CurrentSFXAudioSource] : null;

    /// <summary>The same slot when its sound has ended, else the next one, busy or not.</summary>
    void PlaySFXOnAudioSource(SoundClip clip, float volume)
    {
        if (HasJustStarted(clip))
            return;
        int i = CurrentSFXAudioSource;
        if (GetCurrentSFXAudioSource() is not { } last || IsAudioSourcePlaying(last))
            i++;
        if (i < 0 || i >= MaxSFXAudioSorce)
            i = 0;
        CurrentSFXAudioSource = i;
        while (SFXAudioSourceList.Count <= i)
            SFXAudioSourceList.Add(AddSource(_sfxVolume));
        var source = SFXAudioSourceList[i];
        source.Stop();
        (source.Clip, source.Pitch, source.Volume) = (clip, 1, IsSFXMuted ? 0 : volume);
        source.Share = IsSpeaking ? UnderVoice : _share;
        source.Play();
    }

    public bool IsSFXPlaying(SoundClip? audioClip)
    {
        foreach (var source in SFXAudioSourceList)
            if (source.IsPlaying && ReferenceEquals(source.Clip, audioClip))
                return true;
        return false;
    }

    public void StopSFX()
    {
        _justStarted.Clear();
        foreach (var source in SFXAudioSourceList)
            source.Stop();
    }

    public void StopSFX(SoundClip? audioClip)
    {
        _justStarted.Clear();
        foreach (var source in SFXAudioSourceList)
            if (ReferenceEquals(source.Clip, audioClip)) // also one that is paused
                source.Stop();
    }

    public void PauseSFX()
    {
        IsPausedSFX = true;
        HoldSFX();
    }

    public void ResumeSFX()
    {
        if (!IsPausedSFX)
            return;
        IsPausedSFX = false;
        HoldSFX();
    }

    void HoldSFX()
    {
        foreach (var source in SFXAudioSourceList)
            Hold(source, IsPausedSFX);
    }

    // ---- the interface's ----

    public void PlayUISFX(string path) => PlayUISFX(FindSFX(path), true);

    public void PlayUISFX(SoundClip? audioClip, bool playOneShot)
    {
        if (audioClip is null || _isAway)
            return;
        var source = _uisfxAudioSource!;
        if (playOneShot)
        {
            if (!HasJustStarted(audioClip))
                source.PlayOnce(audioClip);
        }
        else
        {
            source.Clip = audioClip;
            source.Play();
        }
    }

    public void PauseUISFX()
    {
        _isPausedUISFX = true;
        HoldUISFX();
    }

    public void ResumeUISFX()
    {
        _isPausedUISFX = false;
        HoldUISFX();
    }

    void HoldUISFX() => Hold(_uisfxAudioSource!, _isPausedUISFX || _isAway);

    public bool IsUISFXPlaying() => _uisfxAudioSource!.IsPlaying;

    public void StopUISFX()
    {
        _uisfxAudioSource!.Stop();
        _uisfxAudioSource.Clip = null;
    }

    // ---- the voice's channel ----

    public VOSFXCompleteDelegate? VOSFXComplete;
    AddressableAudioClip? _addressableVOSFX;
    StoppableCoroutine? _vosfxUpdate;
    public bool IsVOSFXPaused
    {
        get => field || _isAway;
        private set;
    }

    public void PlayVOSFX(string path)
    {
        if (IsVOSFXPaused || !IsVOEnabled)
            return;
        if (UseAddressableVO)
            PlayVOSFX(FindAddressableVO(path, UseLocalizedVO));
        else
            PlayVOSFX(FindVO(path, UseLocalizedVO));
    }

    public void PlayVOSFX(SoundClip? audioClip) => PlayVOSFX(audioClip, 1);

    public void PlayVOSFX(SoundClip? audioClip, float aPercentVolumeAdjustment)
    {
        if (audioClip is null || IsVOSFXPaused || !IsVOEnabled)
            return;
        StopVOSFX();
        SilenceVOSFX(); // what a listener has begun just now
        (_vosfxAudioSource!.Clip, _vosfxAudioSource.Volume) = (audioClip, _vosfxVolume * aPercentVolumeAdjustment);
        _vosfxAudioSource.Play();
        BeginUnderVoice();
    }

    public void PlayVOSFX(AddressableAudioClip? clip)
    {
        if (clip?.Audio is null || IsVOSFXPaused || !IsVOEnabled)
            return;
        if (ReferenceEquals(_addressableVOSFX, clip))
            _addressableVOSFX = null; // from the beginning: it is not given back yet
        clip.CurrentTime = 0;
        PlayVOSFX(clip.Audio);
        _addressableVOSFX = clip;
        _vosfxUpdate = this.StartStoppableCoroutine(UpdateVOSFX());
    }

    IEnumerator UpdateVOSFX()
    {
        while (_addressableVOSFX is { } clip)
        {
            if (_vosfxAudioSource!.IsPlaying || !IsVOSFXPaused)
                clip.CurrentTime += Time.Delta;
            if (clip.CurrentTime >= clip.Duration)
            {
                StopVOSFX();
                yield break;
            }
            yield return null;
        }
    }

    /// <summary>Seconds that the voice still needs for what it is saying.</summary>
    public float VOSFXTimeLeft =>
        _vosfxAudioSource is { Clip: { } clip } source && IsAudioSourcePlaying(source) ? clip.Length - source.Time : 0;

    bool _isTellingVOSFXEnd;

    public void StopVOSFX(bool fadeOut = false)
    {
        SilenceVOSFX();
        if (_isTellingVOSFXEnd)
            return; // a listener says the next line
        _isTellingVOSFXEnd = true;
        try
        {
            VOSFXComplete?.Invoke();
        }
        finally
        {
            _isTellingVOSFXEnd = false;
        }
    }

    void SilenceVOSFX()
    {
        _vosfxAudioSource.Live?.Stop();
        _addressableVOSFX?.Unload();
        _vosfxUpdate?.Stop();
        _addressableVOSFX = null;
        _vosfxUpdate = null;
        _vosfxAudioSource.Live?.Clip = null;
    }

    public void PauseVOSFX()
    {
        IsVOSFXPaused = true;
        HoldVOSFX();
    }

    public void ResumeVOSFX()
    {
        IsVOSFXPaused = false;
        HoldVOSFX();
    }

    void HoldVOSFX() => Hold(_vosfxAudioSource!, IsVOSFXPaused);

    public bool IsVOSFXPlaying() => _vosfxAudioSource!.IsPlaying;

    // ---- looping effects ----

    readonly Dictionary<string, StoppableCoroutine> _loopingSFXRoutines = [];
    public Dictionary<string, LoopingSFX> LoopingSFXs { get; } = [];
    public bool IsPausedLoopingSFX
    {
        get => field || _isAway;
        set;
    }

    public void PlayLoopingSFX(string sfxTag, SoundClip? loopClip, float volume = 1, bool fadeIn = true) =>
        PlayLoopingSFX(sfxTag, null, loopClip, null, volume, fadeIn);

    public void PlayLoopingSFX(string sfxTag, string path, float volume = 1, bool fadeIn = true) =>
        PlayLoopingSFX(sfxTag, null, FindSFX(path), null, volume, fadeIn);

    public void PlayLoopingSFX(string sfxTag, string beginPath, string loopPath, string endPath, float volume, bool fadeIn) =>
        PlayLoopingSFX(sfxTag, FindSFX(beginPath), FindSFX(loopPath), FindSFX(endPath), volume, fadeIn);

    public void PlayLoopingSFX(string sfxTag, SoundClip? beginClip, SoundClip? loopClip, SoundClip? endClip, float volume, bool fadeIn)
    {
        if (loopClip is null)
            return;
        if (LoopingSFXs.TryGetValue(sfxTag, out var known))
        {
            if (!IsPausedLoopingSFX)
            {
                StopTagRoutine(sfxTag); // a fade on its way out
                known.Volume = volume;
                known.Holder = null;
                known.Kill();
                if (!IsSFXMuted)
                    known.RestoreVolume();
                Begin(known, volume, fadeIn);
            }
            Log.Warning("Can't play the looping SFX, \"" + sfxTag + "\" already exists in the AudioManager.");
            return;
        }
        SoundSource? Part(SoundClip? clip, bool loop)
        {
            if (clip is null)
                return null;
            var source = AddSource(IsSFXMuted ? 0 : volume);
            source.Clip = clip;
            source.Loop = loop;
            return source;
        }
        var effect = new LoopingSFX(
            sfxTag,
            fadeIn ? null : Part(beginClip, false),
            Part(loopClip, true)!,
            fadeIn ? null : Part(endClip, false),
            volume
        );
        LoopingSFXs.Add(sfxTag, effect);
        if (!IsPausedLoopingSFX)
            Begin(effect, volume, fadeIn);
    }

    void Begin(LoopingSFX effect, float volume, bool fadeIn)
    {
        StopTagRoutine(effect.Tag);
        effect.IsEnding = false;
        if (!fadeIn || IsSFXMuted)
            effect.Play();
        else
            StartTagRoutine(
                effect.Tag,
                FadeIn(
                    new AudioFadeParams
                    {
                        Tag = effect.Tag,
                        Source = effect.LoopAudioSource,
                        EndVolume = volume,
                    }
                )
            );
    }

    void StopTagRoutine(string tag)
    {
        if (_loopingSFXRoutines.Remove(tag, out var running))
            running.Stop();
    }

    void StartTagRoutine(string tag, IEnumerator steps)
    {
        StopTagRoutine(tag);
        var routine = this.StartStoppableCoroutine(steps);
        if (LoopingSFXs.ContainsKey(tag))
            _loopingSFXRoutines[tag] = routine;
    }

    public bool IsLoopingSFXPlaying(string sfxName) => LoopingSFXs.ContainsKey(sfxName);

    public void StopLoopingSFX(string sfxTag, bool fadeOut = true)
    {
        if (!LoopingSFXs.TryGetValue(sfxTag, out var effect) || effect.IsEnding)
            return;
        if (IsPausedLoopingSFX)
        {
            RemoveLoopingSFX(sfxTag); // its end would be heard in the pause
            return;
        }
        effect.IsEnding = true;
        if (fadeOut && !IsSFXMuted)
        {
            StartTagRoutine(
                sfxTag,
                FadeOut(
                    new AudioFadeParams
                    {
                        Tag = sfxTag,
                        Source = effect.LoopAudioSource,
                        InitialVolume = effect.LoopAudioSource.Volume,
                        StopOnEnd = true,
                    }
                )
            );
            return;
        }
        effect.Stop();
        StartTagRoutine(sfxTag, RemoveWhenSilent(sfxTag));
    }

    IEnumerator RemoveWhenSilent(string tag)
    {
        while (LoopingSFXs.TryGetValue(tag, out var effect) && effect.IsHeard)
            yield return null;
        RemoveLoopingSFX(tag);
    }

    public void RemoveLoopingSFX(string sfxTag)
    {
        if (!LoopingSFXs.Remove(sfxTag, out var effect))
            return;
        StopTagRoutine(sfxTag);
        effect.Kill();
        effect.Destroy();
    }

    public void StopAllLoopingSFX() => RemoveAllLoopingSFX();

    public void RemoveAllLoopingSFX()
    {
        foreach (string tag in LoopingSFXs.Keys.ToArray())
            RemoveLoopingSFX(tag);
    }

    public void PauseLoopingSFX(string sfxTag)
    {
        if (LoopingSFXs.TryGetValue(sfxTag, out var effect))
            effect.Pause();
    }

    public void ResumeLoopingSFX(string sfxTag)
    {
        if (LoopingSFXs.TryGetValue(sfxTag, out var effect))
            effect.Resume();
    }

    public void PauseAllLoopingSFX()
    {
        IsPausedLoopingSFX = true;
        HoldLoopingSFX();
    }

    public void ResumeAllLoopingSFX()
    {
        if (!IsPausedLoopingSFX)
            return;
        IsPausedLoopingSFX = false;
        HoldLoopingSFX();
    }

    void HoldLoopingSFX()
    {
        foreach (var effect in LoopingSFXs.Values)
        {
            if (IsPausedLoopingSFX)
            {
                effect.Pause();
                continue;
            }
            if (!IsSFXMuted && !_loopingSFXRoutines.ContainsKey(effect.Tag)) // a fade goes on from where it was
                effect.RestoreVolume();
            effect.Resume();
            if (effect is { Holder: not null, IsEnding: false, IsHeard: false })
                effect.Play(); // what makes it has begun meanwhile
        }
    }

    public void PlayAllLoopingSFX() => ResumeAllLoopingSFX();

    // ---- those that somebody holds ----

    internal LoopingSFX? StartLoop(Component holder, string tag, SoundClip? begin, SoundClip? loop, SoundClip? end, bool fadeIn)
    {
        if (loop == null)
            return null;
        if (LoopingSFXs.TryGetValue(tag, out var known))
        {
            bool goesOn = !known.IsEnding && (IsPausedLoopingSFX || known.LoopAudioSource.IsPlaying);
            if (goesOn && ReferenceEquals(known.LoopAudioSource.Clip, loop))
            {
                known.Holder = holder;
                return null;
            }
            RemoveLoopingSFX(tag);
        }
        PlayLoopingSFX(tag, begin, loop, end, 1, fadeIn);
        var sound = LoopingSFXs[tag];
        sound.Holder = holder;
        return sound;
    }

    internal bool HasLoop(Component holder, string tag) =>
        LoopingSFXs.TryGetValue(tag, out var sound) && ReferenceEquals(sound.Holder, holder) && !sound.IsEnding;

    /// <summary>The screen is left: whatever somebody still does there is over.</summary>
    public void EndHeldSounds()
    {
        foreach (var sound in LoopingSFXs.Values)
            if (sound.Holder is not null)
                End(sound);
    }

    void EndAbandonedSounds()
    {
        foreach (var sound in LoopingSFXs.Values)
            if (sound.Holder is { IsRunning: false })
                End(sound);
    }

    void End(LoopingSFX sound)
    {
        sound.Holder = null;
        StopLoopingSFX(sound.Tag);
    }
}
