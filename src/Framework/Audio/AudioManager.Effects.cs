/*
 * Plays effects, interface sounds, the voice and tagged loops. Effects share up to ten sources,
 * created as needed and used in turn, and each one passes through PlaySFXOnAudioSource. Interface
 * sounds have a source of their own, while the voice and the loops are handed on to VoiceChannel
 * and LoopingEffects. IsAway holds back effects and interface sounds independently of their own
 * pause flags, so a resume meanwhile only clears the flag.
 */
using System.Collections;

namespace Corvel.Audio;

public sealed partial class AudioManager
{
    public List<SoundSource> SFXAudioSourceList { get; } = [];
    public int CurrentSFXAudioSource { get; set; } = -1;
    public int MaxSFXAudioSorce => 10;
    public bool IsPausedSFX
    {
        // True as well while IsAway, though nobody asked for a pause; PauseSFX and ResumeSFX
        // change only the stored flag.
        get => field || IsAway;
        set;
    }
    Routine? _delayedSound;
    readonly List<SoundClip> _justStarted = [];
    int _startedInFrame;

    // ---- effects ----

    public void PlaySFX(SoundClip? audioClip) => PlaySFX(audioClip, 0, _sfxVolume);

    public void PlaySFX(SoundClip? audioClip, float delay) => PlaySFX(audioClip, delay, _sfxVolume);

    /// <summary>Things that come together, or go on, sound once.</summary>
    public void PlaySFXUnlessHeard(SoundClip? audioClip, float delay = 0)
    {
        // An effect still waiting for its delay is on no source yet and does not count as heard.
        if (!IsSFXPlaying(audioClip))
            PlaySFX(audioClip, delay);
    }

    public void PlaySFXAtVolume(SoundClip? audioClip, float volume) => PlaySFX(audioClip, 0, volume);

    public void PlaySFX(string path, bool localized = false, float delay = 0, float volume = 1)
    {
        // Tested before loading, so that no clip is fetched for a sound that would be dropped.
        if (!IsPausedSFX)
            PlaySFX(LoadSFXClip(path, localized), delay, volume);
    }

    public void PlaySFX() => ResumeSFX();

    public void PlaySFX(SoundClip? audioClip, float delay, float volume)
    {
        // An effect asked for during a pause is dropped, not played later.
        if (audioClip is null || IsPausedSFX)
            return;
        if (delay <= 0)
        {
            PlaySFXOnAudioSource(audioClip, volume);
            return;
        }
        // Only one effect can wait: a new delayed one cancels the one before it, while effects
        // without delay leave it alone.
        StopRoutine(_delayedSound);
        _delayedSound = StartRoutine(PlaySFXWithDelay(audioClip, delay, volume));
    }

    IEnumerator PlaySFXWithDelay(SoundClip clip, float delay, float volume)
    {
        yield return Wait.Seconds(delay);
        // Goes through PlaySFX again, so a pause that holds when the wait ends still drops the
        // effect.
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
        // The list holds the clips of one frame only. Asking also records the clip, so ask just
        // before playing it.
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
        // Slot 3 is used again if its sound has ended, else 4 follows. From -1, before the first
        // effect, the index becomes 0; after 9 it wraps to 0 and cuts off whatever plays there.
        if (GetCurrentSFXAudioSource() is not { } last || IsAudioSourcePlaying(last))
            i++;
        if (i < 0 || i >= MaxSFXAudioSorce)
            i = 0;
        CurrentSFXAudioSource = i;
        while (SFXAudioSourceList.Count <= i)
            SFXAudioSourceList.Add(AddSource(_sfxVolume));
        var source = SFXAudioSourceList[i];
        // The slot may still carry another sound, so clip, pitch and volume are all set anew. A
        // muted effect is played at volume 0, not skipped, and so still takes up its slot.
        source.Stop();
        (source.Clip, source.Pitch, source.Volume) = (clip, 1, IsSFXMuted ? 0 : volume);
        // Chosen when the sound starts, by whether the voice is speaking then.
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
        // Forgotten, so that a stopped clip may start again in the same frame.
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
        // While away the getter stays true, so HoldSFX goes on holding the sources.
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
        // IsPausedSFX does not matter here: interface sounds can start while effects are paused.
        if (audioClip is null || IsAway)
            return;
        var source = _uisfxAudioSource!;
        if (playOneShot)
        {
            // One-shots obey the once-a-frame rule and share its list with the effects; a clip
            // that takes over the source does not.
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

    /// <summary>
    /// Either reason is enough, so a resume while away leaves the source held.
    /// </summary>
    void HoldUISFX() => Hold(_uisfxAudioSource!, _isPausedUISFX || IsAway);

    public bool IsUISFXPlaying() => _uisfxAudioSource!.IsPlaying;

    public void StopUISFX()
    {
        _uisfxAudioSource!.Stop();
        _uisfxAudioSource.Clip = null;
    }

    // ---- the voice's channel ----

    public VOSFXCompleteDelegate? VOSFXComplete;
    /// <summary>
    /// PlayVOSFX and its kin use it unchecked, so it must be set before they are called.
    /// </summary>
    VoiceChannel? _voice;

    public bool IsVOSFXPaused => _voice!.IsPaused;

    public void PlayVOSFX(string path)
    {
        // Asked first, so that no clip is looked up when the voice cannot take it.
        if (!_voice!.CanSpeak)
            return;
        if (UseAddressableVO)
            PlayVOSFX(FindAddressableVO(path, UseLocalizedVO));
        else
            PlayVOSFX(FindVO(path, UseLocalizedVO));
    }

    public void PlayVOSFX(SoundClip? audioClip) => _voice!.Play(audioClip, _vosfxVolume);

    /// <summary>
    /// The adjustment is a factor, not a percentage: 0.5 at a voice volume of 0.8 hands 0.4 to the
    /// channel.
    /// </summary>
    public void PlayVOSFX(SoundClip? audioClip, float aPercentVolumeAdjustment) =>
        _voice!.Play(audioClip, _vosfxVolume * aPercentVolumeAdjustment);

    public void PlayVOSFX(AddressableAudioClip? clip) => _voice!.Play(clip, _vosfxVolume);

    /// <summary>Seconds that the voice still needs for what it is saying.</summary>
    public float VOSFXTimeLeft => _voice!.TimeLeft;

    public void StopVOSFX(bool fadeOut = false) => _voice!.Stop();

    /// <summary>Whether nobody had paused it before: who did lets it go on.</summary>
    public bool PauseVOSFX() => _voice!.Pause();

    public void ResumeVOSFX() => _voice!.Resume();

    public bool IsVOSFXPlaying() => _vosfxAudioSource!.IsPlaying;

    // ---- looping effects ----

    internal LoopingEffects Loops { get; }

    public Dictionary<string, LoopingSFX> LoopingSFXs => Loops.ByTag;
    public bool IsPausedLoopingSFX
    {
        get => Loops.IsPaused;
        set => Loops.IsPaused = value;
    }

    public void PlayLoopingSFX(string sfxTag, SoundClip? loopClip, float volume = 1, bool fadeIn = true) =>
        Loops.Play(sfxTag, null, loopClip, null, volume, fadeIn);

    public void PlayLoopingSFX(string sfxTag, string path, float volume = 1, bool fadeIn = true) =>
        Loops.Play(sfxTag, null, FindSFX(path), null, volume, fadeIn);

    public void PlayLoopingSFX(string sfxTag, string beginPath, string loopPath, string endPath, float volume, bool fadeIn) =>
        Loops.Play(sfxTag, FindSFX(beginPath), FindSFX(loopPath), FindSFX(endPath), volume, fadeIn);

    public void PlayLoopingSFX(string sfxTag, SoundClip? beginClip, SoundClip? loopClip, SoundClip? endClip, float volume, bool fadeIn) =>
        Loops.Play(sfxTag, beginClip, loopClip, endClip, volume, fadeIn);

    /// <summary>
    /// Asks only whether the tag is registered, not whether anything can be heard from it.
    /// </summary>
    public bool IsLoopingSFXPlaying(string sfxName) => LoopingSFXs.ContainsKey(sfxName);

    public void StopLoopingSFX(string sfxTag, bool fadeOut = true) => Loops.Stop(sfxTag, fadeOut);

    public void RemoveLoopingSFX(string sfxTag) => Loops.Remove(sfxTag);

    /// <summary>
    /// Does the same as RemoveAllLoopingSFX and, unlike StopLoopingSFX, offers no choice of fading.
    /// </summary>
    public void StopAllLoopingSFX() => Loops.RemoveAll();

    public void RemoveAllLoopingSFX() => Loops.RemoveAll();

    /// <summary>
    /// A tag that is not registered is passed over in silence.
    /// </summary>
    public void PauseLoopingSFX(string sfxTag) => LoopingSFXs.GetValueOrDefault(sfxTag)?.Pause();

    public void ResumeLoopingSFX(string sfxTag) => LoopingSFXs.GetValueOrDefault(sfxTag)?.Resume();

    /// <summary>Whether nobody had paused them before: who did lets them go on.</summary>
    public bool PauseAllLoopingSFX() => Loops.Pause();

    public void ResumeAllLoopingSFX() => Loops.Resume();

    public void PlayAllLoopingSFX() => Loops.Resume();

    /// <summary>The screen is left: whatever somebody still does there is over.</summary>
    public void EndHeldSounds() => Loops.EndHeld();
}
