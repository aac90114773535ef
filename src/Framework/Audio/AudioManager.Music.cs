/*
 * Plays, fades, pauses and ducks music on two sources that take turns, with a third source for the
 * interface's music and a fourth for a film's sound. The PlayMusic overloads that take a path or
 * clip lead to the longest one, which either switches at once on the first source or lets one
 * source fade out while the other fades in. The background methods check which clips are staying
 * before they call it, and the two-part ones run as a routine that waits between the pieces. Fades
 * live in FadeSlot fields, and a source whose fade-out still runs counts as free, so its fade must
 * be stopped before the source is reused. OnWake creates the sources, so it has to run before the
 * music methods are called.
 */
using System.Collections;
using System.Globalization;

namespace Corvel.Audio;

public sealed partial class AudioManager
{
    /// <summary>
    /// In and out have separate slots because a cross-fade runs both at the same time, on different
    /// sources. Starting a fade in a slot ends the one that ran there before.
    /// </summary>
    readonly FadeSlot _musicFadeIn = new();
    readonly FadeSlot _musicFadeOut = new();
    readonly FadeSlot _uiMusicFadeIn = new();
    readonly FadeSlot _uiMusicFadeOut = new();
    /// <summary>
    /// The running jingle-then-loop or play-once routine. Keeping it lets StartSequence end it
    /// before another begins.
    /// </summary>
    Routine? _backgroundSequence;
    bool _isPausedUIMusic;

    /// <summary>Whether a source is on its way to silence: what it plays no longer counts.</summary>
    static bool IsFadingOut(FadeSlot slot, SoundSource source) =>
        slot.Routine is { IsDone: false } && ReferenceEquals(slot.Parameters.Source, source);

    /// <summary>
    /// While both sources play during a cross-fade, the second one is reported, whichever way it is
    /// fading. When neither plays the answer is the first source, so the result does not prove that
    /// music is heard.
    /// </summary>
    public SoundSource PlayingMusicAudioSource => MusicAudioSource2!.IsPlaying ? MusicAudioSource2! : MusicAudioSource1!;
    public SoundClip? PlayingMusicClip => PlayingMusicAudioSource.Clip;
    public string PlayingMusicClipName => PlayingMusicClip?.Name ?? "";
    public bool IsPlayingMusic => MusicAudioSource1!.IsPlaying || MusicAudioSource2!.IsPlaying;

    /// <summary>Goes on where it was paused.</summary>
    public void PlayMusic()
    {
        // Clears the pause somebody asked for, but HoldMusic still keeps the sources paused while
        // IsAway is true.
        MusicPaused = false;
        HoldMusic();
    }

    /// <summary>Both are heard while one gives way to the other.</summary>
    void HoldMusic()
    {
        Hold(MusicAudioSource1!, IsMusicHeld);
        Hold(MusicAudioSource2!, IsMusicHeld);
    }

    public void PlayMusic(string path) => PlayMusic(FindMusic(path), true, _musicVolume);

    public void PlayMusic(string path, float volume) => PlayMusic(FindMusic(path), true, volume);

    public void PlayMusic(string path, bool crossFade) => PlayMusic(FindMusic(path), crossFade, _musicVolume);

    public void PlayMusic(string path, bool crossFade, float volume) => PlayMusic(FindMusic(path), crossFade, volume);

    public void PlayMusic(SoundClip? audioClip) => PlayMusic(audioClip, true, _musicVolume);

    public void PlayMusic(SoundClip? audioClip, bool crossFade) => PlayMusic(audioClip, crossFade, _musicVolume);

    public void PlayMusic(SoundClip? audioClip, float volume) => PlayMusic(audioClip, true, volume);

    /// <summary>
    /// A null clip changes nothing, so a path that FindMusic can't resolve leaves the present music
    /// running.
    /// </summary>
    public void PlayMusic(SoundClip? audioClip, bool crossFade, float volume, bool playOneShot = false, int timeSamples = 0)
    {
        if (audioClip is null)
            return;
        // MuteMusic reads this pair when it unmutes, to bring back a volume given for one piece
        // instead of the general music volume.
        _isPlayingCustomMusicVolume = volume != _musicVolume;
        if (_isPlayingCustomMusicVolume)
            _customMusicVolume = volume;
        var (one, two) = (MusicAudioSource1!, MusicAudioSource2!);
        // A held source may not report itself as playing, so a position past 0 counts as well. A
        // source on its way out does not count: asking for its clip again starts it anew instead
        // of letting it fade to silence.
        bool Plays(SoundSource source) =>
            (source.IsPlaying || IsMusicHeld && source.Time > 0)
            && ReferenceEquals(source.Clip, audioClip)
            && !IsFadingOut(_musicFadeOut, source);
        if (Plays(one) || Plays(two))
            return;

        // A fade can't be heard while the music is held or muted, so these cases take the direct
        // switch too, which puts the new clip on the first source and empties the second.
        if (!crossFade || IsMusicHeld || IsMusicMuted)
        {
            // Both fades must end first. A fade-out left running would later stop and clear the
            // source that now has the new clip, and a fade-in would go on overwriting its volume.
            StopRoutine(_musicFadeIn.Routine);
            StopRoutine(_musicFadeOut.Routine);
            // While muted the volume is left alone, since MuteMusic sets the right one when sound
            // returns.
            if (!IsMusicMuted)
                one.Volume = volume;
            one.Stop();
            one.Clip = audioClip;
            if (playOneShot)
                one.PlayOnce(audioClip);
            else
            {
                one.TimeSamples = timeSamples;
                one.Play();
            }
            // The clip is started and paused at once, so that the Continue in HoldMusic has
            // something to go on with when the hold ends.
            if (IsMusicHeld)
                one.Pause();
            two.Stop();
            two.Clip = null;
            return;
        }
        // The new clip goes to the second source just when the first plays alone, otherwise to the
        // first. With A fading out on the first source and B rising on the second, a request for C
        // takes the first source, and B fades out on the second.
        bool isOneAlone = one.IsPlaying && !two.IsPlaying;
        bool isAnyPlaying = IsPlayingMusic;
        var (target, old) = isOneAlone ? (two, one) : (one, two);
        // The target may still be fading out an earlier clip. Without this stop, the end of that
        // fade would stop the source and remove the new clip.
        if (IsFadingOut(_musicFadeOut, target))
            StopRoutine(_musicFadeOut.Routine);
        target.Clip = audioClip;
        if (!playOneShot)
            target.TimeSamples = timeSamples;
        // The fade starts from the present volume, so a source caught halfway through its rise
        // doesn't jump. EndVolume is not set and stays 0.
        if (isAnyPlaying)
            FadeMusic(
                _musicFadeOut,
                new AudioFadeParams
                {
                    Source = old,
                    InitialVolume = old.Volume,
                    StopOnEnd = true,
                },
                false
            );
        else
            old.Clip = null;
        // InitialVolume stays 0, so the clip rises from silence to the asked volume. Here
        // StopOnEnd makes FadeIn play the clip once. FadeMusic also ends an older fade-in, which
        // may have been raising the source that now sinks.
        FadeMusic(
            _musicFadeIn,
            new AudioFadeParams
            {
                Source = target,
                EndVolume = volume,
                StopOnEnd = playOneShot,
            },
            true
        );
    }

    public void PlayMusicAtTime(string path, float time)
    {
        // Seconds become a sample position: at 44100 samples a second, 2.5 seconds give 110250.
        // The switch is direct and at volume 1, which counts as a custom volume when the music
        // volume is something else.
        if (FindMusic(path) is { } clip)
            PlayMusic(clip, false, 1, false, (int)(clip.Frequency * time));
    }

    public void PlayMusicInSync(SoundClip? audioClip, bool crossFade)
    {
        // Read before PlayMusic, which may stop or replace the clip whose position is wanted. With
        // no music playing the new clip starts at 0.
        float time =
            MusicAudioSource1!.IsPlaying ? MusicAudioSource1.Time
            : MusicAudioSource2!.IsPlaying ? MusicAudioSource2.Time
            : 0;
        PlayMusic(audioClip, crossFade, _musicVolume);
        // Both sources are set, so old and new run side by side through a cross-fade. A clip
        // shorter than the position is left where it is: at 42 seconds, a clip of 30 is not moved.
        foreach (var source in (SoundSource[])[MusicAudioSource1, MusicAudioSource2!])
            if (source.Clip is { } clip && clip.Length >= time)
                source.Time = time;
    }

    public void StopMusic() => StopMusic(true);

    public void StopMusic(bool fadeOut)
    {
        var (one, two) = (MusicAudioSource1!, MusicAudioSource2!);
        // A muted fade would be inaudible, so it is skipped. The fades are ended first, as
        // otherwise they would go on setting the volume of sources that are already empty.
        if (!fadeOut || IsMusicMuted)
        {
            StopRoutine(_musicFadeIn.Routine);
            StopRoutine(_musicFadeOut.Routine);
            foreach (var source in (SoundSource[])[one, two])
            {
                source.Stop();
                source.Clip = null;
            }
            return;
        }
        // One source can fade out in this slot. If both play in the middle of a cross-fade, the
        // second fades and the first loses its clip at once.
        var (fading, other) = one.IsPlaying && !two.IsPlaying ? (one, two) : (two, one);
        other.Clip = null;
        if (IsPlayingMusic)
            FadeMusic(
                _musicFadeOut,
                new AudioFadeParams
                {
                    Source = fading,
                    InitialVolume = fading.Volume,
                    StopOnEnd = true,
                },
                false
            );
    }

    /// <summary>Whether nobody had paused it before: who did lets it go on.</summary>
    public bool PauseMusic()
    {
        bool wasPaused = MusicPaused;
        MusicPaused = true;
        HoldMusic();
        return !wasPaused;
    }

    /// <summary>
    /// Both sources get the setting, so it still holds after the next clip moves to the other one.
    /// </summary>
    public void SetMusicAsLooping(bool loop) => MusicAudioSource1!.Loop = MusicAudioSource2!.Loop = loop;

    /// <summary>
    /// Changes the source and not the stored music volume, so the next clip doesn't inherit it. A
    /// fade running on the source overwrites it at its next step.
    /// </summary>
    public void SetMusicVolume(float aVolume)
    {
        if (!IsMusicMuted)
            PlayingMusicAudioSource.Volume = aVolume;
    }

    public void FadeMusicVolume(float initialVolume, float fadeVolume)
    {
        // Uses the fade-in slot, so a rise under way is replaced and can't compete for the volume.
        // FadeIn ends at once if the source has no clip.
        if (!IsMusicMuted)
            FadeMusic(
                _musicFadeIn,
                new AudioFadeParams
                {
                    Source = PlayingMusicAudioSource,
                    InitialVolume = initialVolume,
                    EndVolume = fadeVolume,
                },
                true
            );
    }

    // ---- background music ----

    SoundClip? ClipThatStays(SoundSource source) => IsFadingOut(_musicFadeOut, source) ? null : source.Clip;

    bool Holds(string name) => ClipThatStays(MusicAudioSource1!)?.Name == name || ClipThatStays(MusicAudioSource2!)?.Name == name;

    /// <summary>
    /// The invariant culture is tried first, so "0.5" means one half whatever the machine's
    /// language. Text that neither culture can read makes Parse throw.
    /// </summary>
    public static float ParseFloat(string text) =>
        float.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out float value)
            ? value
            : float.Parse(text, CultureInfo.CurrentCulture);

    /// <summary>
    /// The 0 lies outside the range that counts as an adjustment, so the volume is used as it is.
    /// </summary>
    public void PlayBackgroundMusic(string aMusicName) => PlayBackgroundMusic(aMusicName, BackgroundMusicVolume, 0);

    public void PlayBackgroundMusic(string aMusicName, string aVolumeAdjustmentPercentage) =>
        PlayBackgroundMusic(aMusicName, BackgroundMusicVolume, ParseFloat(aVolumeAdjustmentPercentage));

    /// <summary>
    /// Despite its name, the adjustment is a fraction: 0.4 with volume 1 gives 0.4, while 0 or 40
    /// is out of range and leaves 1. Music of that name that is already staying goes on untouched,
    /// even if another volume is asked.
    /// </summary>
    public void PlayBackgroundMusic(string musicName, float aVolume, float aVolumeAdjustmentPercentage)
    {
        if (!Holds(musicName))
            PlayMusic(musicName, true, aVolumeAdjustmentPercentage is > 0 and <= 1 ? aVolume * aVolumeAdjustmentPercentage : aVolume);
    }

    public void ResetBackgroundMusic(string musicName)
    {
        SoundClip? a = ClipThatStays(MusicAudioSource1!);
        SoundClip? b = ClipThatStays(MusicAudioSource2!);
        // Stricter than Holds, which is content if one source has the name: here a staying clip
        // with another name on either source is enough to ask for the music again.
        if ((a is null && b is null) || (a is not null && a.Name != musicName) || (b is not null && b.Name != musicName))
            PlayMusic(musicName, true, BackgroundMusicVolume);
    }

    public void PlayTwoBackgroundMusic(string musicPlayOnce, string musicPlayLoop) =>
        StartSequence(PlayTwo(musicPlayOnce, musicPlayLoop, 1, 1));

    /// <summary>
    /// The volumes are read before StartSequence is entered, so unreadable text throws without
    /// ending the sequence that runs.
    /// </summary>
    public void PlayTwoBackgroundMusic(string musicPlayOnce, string musicPlayLoop, string volumeMusicOnceStr, string volumeMusicLoopStr) =>
        StartSequence(PlayTwo(musicPlayOnce, musicPlayLoop, ParseFloat(volumeMusicOnceStr), ParseFloat(volumeMusicLoopStr)));

    /// <summary>
    /// An empty text stands for volume 1 here, since ParseFloat would throw on it.
    /// </summary>
    public void PlayTwoBackgroundMusicPercentAdjust(
        string aMusicPlayOnce,
        string aMusicPlayLoop,
        string aPercentVolumeMusicOnceStr,
        string aPercentVolumeMusicLoopStr
    ) =>
        StartSequence(
            PlayTwo(
                aMusicPlayOnce,
                aMusicPlayLoop,
                aPercentVolumeMusicOnceStr.Length == 0 ? 1 : ParseFloat(aPercentVolumeMusicOnceStr),
                aPercentVolumeMusicLoopStr.Length == 0 ? 1 : ParseFloat(aPercentVolumeMusicLoopStr)
            )
        );

    public void PlayBackgroundMusicOnce(string musicPlayOnce) => StartSequence(PlayOnce(musicPlayOnce));

    /// <summary>
    /// One sequence runs at a time. Without the stop, an older one could wake from its wait and put
    /// its loop over the newer music.
    /// </summary>
    void StartSequence(IEnumerator steps)
    {
        StopRoutine(_backgroundSequence);
        _backgroundSequence = StartRoutine(steps);
    }

    /// <summary>A jingle, then a loop.</summary>
    IEnumerator PlayTwo(string onceName, string loopName, float onceVolume, float loopVolume)
    {
        // Without the jingle the sequence ends here, and the loop isn't started either.
        if (FindMusic(onceName) is not { } once)
            yield break;
        PlayMusic(once, true, onceVolume, true);
        yield return Wait.Seconds(once.Length);
        // The jingle may have landed on either source, depending on what played before, so the
        // first source that has a clip is taken.
        var source =
            MusicAudioSource1!.Clip is not null ? MusicAudioSource1
            : MusicAudioSource2!.Clip is not null ? MusicAudioSource2
            : null;
        // The loop is already there, and stopping the source would interrupt it.
        if (source?.Clip?.Name == loopName)
            yield break;
        // With the jingle stopped, PlayMusic finds nothing to fade out on that source, and the
        // loop rises from silence.
        source?.Stop();
        PlayMusic(loopName, true, loopVolume);
    }

    IEnumerator PlayOnce(string name)
    {
        // Looks in the music folder alone, without the second attempt and the warning of
        // FindMusic. A clip that isn't found leaves the music as it was.
        PlayMusic(Assets.ByPath<SoundClip>(DefaultMusicPath + name), true, 1, true);
        yield return null;
    }

    // ---- the interface's music ----

    public void PlayUIMusic()
    {
        // Play comes before HoldUIMusic, so that a source started while the app is away is paused
        // again at once and goes on when the focus returns.
        if (UIMusicAudioSource is { Clip: not null, IsPlaying: false } source)
            source.Play();
        _isPausedUIMusic = false;
        HoldUIMusic();
    }

    void HoldUIMusic() => Hold(UIMusicAudioSource!, _isPausedUIMusic || IsAway);

    public void PlayUIMusic(string path) => PlayUIMusic(path, true);

    public void PlayUIMusic(string path, bool fadeIn) => PlayUIMusic(FindMusic(path), fadeIn);

    public void PlayUIMusic(SoundClip? audioClip) => PlayUIMusic(audioClip, true);

    public void PlayUIMusic(SoundClip? audioClip, bool fadeIn)
    {
        if (audioClip is null)
            return;
        var source = UIMusicAudioSource!;
        // Has to be read before the routine is stopped, because IsFadingOut depends on the routine
        // still running.
        bool wasFading = IsFadingOut(_uiMusicFadeOut, source);
        StopRoutine(_uiMusicFadeOut.Routine);
        // The same clip by name goes on without a restart, unless it was fading out: then its
        // volume has sunk and it has to be raised again.
        if (source.Clip?.Name != audioClip.Name || wasFading)
        {
            source.Clip = audioClip;
            if (fadeIn && !IsMusicMuted)
                FadeMusic(_uiMusicFadeIn, new AudioFadeParams { Source = source, EndVolume = UIMusicVolume }, true);
            else
            {
                source.Volume = IsMusicMuted ? 0 : UIMusicVolume;
                source.Play();
            }
        }
        PlayUIMusic();
    }

    public void SetUIMusicVolume(float aVolume)
    {
        if (!IsMusicMuted)
            UIMusicAudioSource!.Volume = aVolume;
    }

    public void StopUIMusic() => StopUIMusic(true);

    public void StopUIMusic(bool fadeOut)
    {
        var source = UIMusicAudioSource!;
        if (!fadeOut)
        {
            source.Stop();
            source.Clip = null;
            return;
        }
        // The source keeps its clip until the fade is over, and FadeOut then stops and clears it.
        // PlayUIMusic must therefore end this fade before it gives the source new music.
        FadeMusic(
            _uiMusicFadeOut,
            new AudioFadeParams
            {
                Source = source,
                InitialVolume = source.Volume,
                StopOnEnd = true,
            },
            false
        );
    }

    /// <summary>Whether nobody had paused it before: who did lets it go on.</summary>
    public bool PauseUIMusic()
    {
        bool wasPaused = _isPausedUIMusic;
        _isPausedUIMusic = true;
        HoldUIMusic();
        return !wasPaused;
    }

    // ---- the film's sound ----

    public void PlayVideoSource(SoundClip clip, bool looping)
    {
        // The source is missing until OnWake has made it, and the call then does nothing.
        // FollowFocus and PauseAll don't touch this source, so its pauses come through the methods
        // below.
        if (VideoAudioSource is not { } source)
            return;
        source.Clip = clip;
        source.Loop = looping;
        source.Time = 0;
        source.Play();
    }

    public void StopVideoSource() => VideoAudioSource?.Stop();

    public void PauseVideoSource()
    {
        if (VideoAudioSource is { IsPlaying: true } source)
            source.Pause();
    }

    public void ResumeVideoSource()
    {
        if (VideoAudioSource is { IsPlaying: false } source)
            source.Continue();
    }

    // ---- ducking and filters ----

    public struct DuckMusicParams
    {
        public float InitialVolume { get; set; }
        public float TransitionTime { get; set; }
        public float DuckedTime { get; set; }
        public float DuckedVolume { get; set; }
        public float VolumeChangePerSecond { get; set; }
    }

    /// <summary>
    /// Kept after the routine has started so that CancelMusicDucking knows which volume to return
    /// to.
    /// </summary>
    DuckMusicParams _sDuckingParams;
    bool _sDuckingActive;
    Routine? _ducking;
    /// <summary>
    /// Source and clip are remembered together: if the source has another clip later, the ducking
    /// no longer applies to it.
    /// </summary>
    SoundSource? _duckedSource;
    SoundClip? _duckedMusic;

    public void PlaySFXWithMusicDucking(SoundClip? clip, float duckedVolume, float volumeChangePerSecond)
    {
        if (clip is null)
        {
            Log.Warning("Requested to play null clip!");
            return;
        }
        // The clip's length covers both ramps as well, so the music is back at its old volume
        // about when the effect ends.
        DuckMusic(duckedVolume, clip.Length, volumeChangePerSecond);
        PlaySFX(clip, 0, _sfxVolume);
    }

    public void DuckMusic(float duckedVolume, float duckingInterval, float volumeChangePerSecond)
    {
        // An earlier ducking is undone first. Otherwise its lowered volume would be read below as
        // the normal one, and the music would stay soft afterwards.
        CancelMusicDucking();
        var source = ClipThatStays(MusicAudioSource2!) is null ? MusicAudioSource1! : MusicAudioSource2!;
        (_duckedSource, _duckedMusic) = (source, source.Clip);
        float initial = source.Volume;
        bool isFadingIn = _musicFadeIn.Routine is { IsDone: false } && ReferenceEquals(_musicFadeIn.Parameters.Source, source);
        // The present volume is 0 when muted and an intermediate value during a rise, so neither
        // is fit to return to. The intended volume is taken instead, and the rise is ended so that
        // it doesn't work against the ducking.
        if (IsMusicMuted || isFadingIn)
        {
            StopRoutine(_musicFadeIn.Routine);
            initial = _isPlayingCustomMusicVolume ? _customMusicVolume : _musicVolume;
        }
        // The rate is the divisor and has to be above 0. From 1 down to 0.4 at 2 a second takes
        // 0.3 seconds; with an interval of 3 the music stays low for 3 - 2 * 0.3 = 2.4, and both
        // ramps fit inside the interval.
        float transition = (initial - duckedVolume) / volumeChangePerSecond;
        _sDuckingParams = new DuckMusicParams
        {
            InitialVolume = initial,
            TransitionTime = transition,
            DuckedTime = duckingInterval - 2 * transition,
            DuckedVolume = duckedVolume,
            VolumeChangePerSecond = volumeChangePerSecond,
        };
        _ducking = StartRoutine(Duck(_sDuckingParams));
    }

    public void CancelMusicDucking()
    {
        // The flag also protects the next call, which needs the source that DuckMusic has set.
        if (!_sDuckingActive)
            return;
        SetDuckedVolume(_sDuckingParams.InitialVolume);
        StopRoutine(_ducking);
        _sDuckingActive = false;
    }

    /// <summary>Music that begins meanwhile has a volume of its own.</summary>
    void SetDuckedVolume(float volume)
    {
        // While muted nothing is written, or the music would be heard again. A source that is
        // fading out gives null here and is left to its fade.
        if (!IsMusicMuted && ReferenceEquals(ClipThatStays(_duckedSource!), _duckedMusic))
            _duckedSource!.Volume = volume;
    }

    IEnumerator Duck(DuckMusicParams p)
    {
        _sDuckingActive = true;
        // Starts from the volume the source has now, which can differ from InitialVolume when a
        // rise was interrupted.
        yield return Lead(_duckedSource!.Volume, p.DuckedVolume, SetDuckedVolume, p.TransitionTime);
        yield return Wait.Seconds(p.DuckedTime);
        yield return Lead(p.DuckedVolume, p.InitialVolume, SetDuckedVolume, p.TransitionTime);
        _sDuckingActive = false;
    }

    static void Filter(SoundSource source, float cutoffFrequency, float lowpassResonanceQ)
    {
        source.HasLowPass = true;
        source.Cutoff = cutoffFrequency;
        source.Resonance = lowpassResonanceQ;
    }

    public void EnableMusicLowPassFilter(float cutoffFrequency, float lowpassResonanceQ)
    {
        // Both sources are filtered, so the sound doesn't change when the music moves from one to
        // the other.
        Filter(MusicAudioSource1!, cutoffFrequency, lowpassResonanceQ);
        Filter(MusicAudioSource2!, cutoffFrequency, lowpassResonanceQ);
    }

    public void DisableMusicLowPassFilter() => MusicAudioSource1!.HasLowPass = MusicAudioSource2!.HasLowPass = false;

    public void EnableUIMusicLowPassFilter(float cutoffFrequency, float lowpassResonanceQ) =>
        Filter(UIMusicAudioSource!, cutoffFrequency, lowpassResonanceQ);

    public void DisableUIMusicLowPassFilter() => UIMusicAudioSource!.HasLowPass = false;
}
