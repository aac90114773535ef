/*
 * Starts, fades, pauses and removes looping effects, one LoopingSFX per tag in ByTag. Play builds
 * the parts on sources from the AudioManager and Begin lets them sound, at once or through a fade.
 * Outside a pause, Stop marks an effect as ending, and its entry stays until the fade or the end
 * part is over and Remove clears it away. An effect has one Routine for fading or waiting, and a
 * new one first stops the old. Effects played for a component also carry a Holder, through which
 * EndHeld and EndAbandoned find them.
 */
using System.Collections;
using Corvel.Pausing;
using static Corvel.Audio.AudioManager;

namespace Corvel.Audio;

/// <summary>The effects that sound until somebody stops them, or until the component is gone that holds them. Each has a tag.</summary>
sealed class LoopingEffects(AudioManager audio)
{
    bool _isPaused;

    public Dictionary<string, LoopingSFX> ByTag { get; } = [];
    public bool IsPaused
    {
        get => _isPaused || audio.IsAway;
        // Stores the wish alone: while audio.IsAway the getter stays true, and Hold has to be
        // called to apply a change.
        set => _isPaused = value;
    }

    // ---- beginning ----

    public void Play(string tag, SoundClip? beginClip, SoundClip? loopClip, SoundClip? endClip, float volume, bool fadeIn)
    {
        if (loopClip is null)
            return;
        // A taken tag restarts the effect it already names; the clips passed now are ignored, and
        // in a pause nothing starts.
        if (ByTag.TryGetValue(tag, out var known))
        {
            if (!IsPaused)
                PlayAgain(known, volume, fadeIn);
            Log.Warning("Can't play the looping SFX, \"" + tag + "\" already exists in the AudioManager.");
            return;
        }
        // The fade is given the loop source alone, so an effect that fades in gets no beginning or
        // end part.
        var effect = new LoopingSFX(
            tag,
            fadeIn ? null : AddPart(beginClip, volume),
            AddPart(loopClip, volume)!,
            fadeIn ? null : AddPart(endClip, volume),
            volume
        );
        effect.LoopAudioSource.Loop = true;
        // Entered in a pause too; Hold then starts it on resuming if it has a holder.
        ByTag.Add(tag, effect);
        if (!IsPaused)
            Begin(effect, fadeIn);
    }

    SoundSource? AddPart(SoundClip? clip, float volume)
    {
        if (clip is null)
            return null;
        // While effects are muted the part is made silent rather than left out; RestoreVolume can
        // later bring it to the effect's Volume.
        var source = audio.AddSource(audio.IsSFXMuted ? 0 : volume);
        source.Clip = clip;
        return source;
    }

    /// <summary>Perhaps while it still fades.</summary>
    void PlayAgain(LoopingSFX effect, float volume, bool fadeIn)
    {
        effect.Volume = volume;
        effect.Holder = null;
        // With a beginning part, LoopingSFX.Play does nothing while that part or the loop still
        // plays, so the parts are stopped first.
        effect.Kill();
        if (!audio.IsSFXMuted)
            effect.RestoreVolume();
        Begin(effect, fadeIn);
    }

    void Begin(LoopingSFX effect, bool fadeIn)
    {
        // A fade-out or a wait for silence left running would remove the effect that is just
        // starting again.
        effect.Routine?.Stop();
        effect.Routine = null;
        effect.IsEnding = false;
        if (!fadeIn || audio.IsSFXMuted)
        {
            effect.Play();
            return;
        }
        var fade = new AudioFadeParams
        {
            Tag = effect.Tag,
            Source = effect.LoopAudioSource,
            EndVolume = effect.Volume,
        };
        Start(effect, audio.SFXFadeIn(fade));
    }

    void Start(LoopingSFX effect, IEnumerator steps)
    {
        effect.Routine?.Stop();
        effect.Routine = audio.StartStoppableCoroutine(steps);
    }

    /// <summary>What has faded out is gone.</summary>
    public void EndFade(string tag, bool isGone)
    {
        // If it is not gone, the null Routine tells Hold that no fade runs and the full volume may
        // be restored.
        if (isGone)
            Remove(tag);
        else if (ByTag.TryGetValue(tag, out var effect))
            effect.Routine = null;
    }

    // ---- ending ----

    public void Stop(string tag, bool fadeOut = true)
    {
        if (!ByTag.TryGetValue(tag, out var effect) || effect.IsEnding)
            return;
        if (IsPaused)
        {
            Remove(tag); // its end would be heard in the pause
            return;
        }
        effect.IsEnding = true;
        if (!fadeOut || audio.IsSFXMuted)
        {
            effect.Stop();
            Start(effect, RemoveWhenSilent(effect));
            return;
        }
        // Starts from the present volume: stopped at 0.4 during a fade-in, it fades from 0.4
        // without a jump.
        var fade = new AudioFadeParams
        {
            Tag = tag,
            Source = effect.LoopAudioSource,
            InitialVolume = effect.LoopAudioSource.Volume,
            StopOnEnd = true,
        };
        Start(effect, FadeAllOf(effect, audio.SFXFadeOut(fade)));
    }

    /// <summary>It may be stopped while its first part still sounds.</summary>
    static IEnumerator FadeAllOf(LoopingSFX effect, IEnumerator fade)
    {
        while (fade.MoveNext())
        {
            effect.BeginAudioSource?.Volume = effect.LoopAudioSource.Volume;
            yield return null;
        }
    }

    IEnumerator RemoveWhenSilent(LoopingSFX effect)
    {
        // A paused part still counts as heard through its TimeSamples, so a pause does not cut the
        // end off.
        while (effect.IsHeard)
            yield return null;
        Remove(effect.Tag);
    }

    public void Remove(string tag)
    {
        if (!ByTag.Remove(tag, out var effect))
            return;
        effect.Routine?.Stop();
        effect.Kill();
        effect.Destroy();
    }

    public void RemoveAll()
    {
        // Dictionary.Remove leaves a running enumeration valid; adding an entry here would not.
        foreach (string tag in ByTag.Keys)
            Remove(tag);
    }

    // ---- pausing ----

    /// <summary>Whether they were not paused yet.</summary>
    public bool Pause()
    {
        bool wasPaused = _isPaused;
        _isPaused = true;
        Hold();
        return !wasPaused;
    }

    public void Resume()
    {
        if (!IsPaused)
            return;
        _isPaused = false;
        // Hold asks IsPaused again, so the effects stay paused while audio.IsAway.
        Hold();
    }

    public void Hold()
    {
        foreach (var effect in ByTag.Values)
        {
            if (IsPaused)
            {
                effect.Pause();
                continue;
            }
            if (!audio.IsSFXMuted && effect.Routine is null) // a fade goes on from where it was
                effect.RestoreVolume();
            effect.Resume();
            if (effect is { Holder: not null, IsEnding: false, IsHeard: false })
                effect.Play(); // what makes it has begun meanwhile
        }
    }

    // ---- those that somebody holds ----

    /// <summary>The sound if it has just begun; none if it goes on already.</summary>
    public LoopingSFX? Play(Component holder, string tag, SoundClip? begin, SoundClip? loop, SoundClip? end, bool fadeIn)
    {
        if (loop == null)
            return null;
        if (ByTag.TryGetValue(tag, out var known))
        {
            // A paused loop source does not report playing, so in a pause an effect counts as
            // going on unless it is ending.
            bool goesOn = !known.IsEnding && (IsPaused || known.LoopAudioSource.IsPlaying);
            if (goesOn && ReferenceEquals(known.LoopAudioSource.Clip, loop))
            {
                known.Holder = holder;
                return null;
            }
            // Otherwise Play below would find the tag and restart the old clips.
            Remove(tag);
        }
        Play(tag, begin, loop, end, 1, fadeIn);
        var sound = ByTag[tag];
        sound.Holder = holder;
        return sound;
    }

    public bool IsHeldBy(Component holder, string tag) =>
        ByTag.TryGetValue(tag, out var sound) && ReferenceEquals(sound.Holder, holder) && !sound.IsEnding;

    public void EndHeld()
    {
        foreach (var sound in ByTag.Values)
            if (sound.Holder is not null)
                End(sound);
    }

    public void EndAbandoned()
    {
        foreach (var sound in ByTag.Values)
            if (sound.Holder is { IsRunning: false })
                End(sound);
    }

    void End(LoopingSFX sound)
    {
        // Without a holder it is not ended a second time, nor started anew by Hold.
        sound.Holder = null;
        Stop(sound.Tag);
    }
}
