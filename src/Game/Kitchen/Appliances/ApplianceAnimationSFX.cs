/*
 * Adds events to an animation clip at run time: one calls PlaySFX at a set moment, the other calls
 * LoopClip at the clip's end. LoopClip starts a coroutine that waits m_LoopDelay and plays the
 * animation again. OnDestroyed takes the events off the clip and stops the animation, the wait and
 * the sound.
 */
using System.Collections;

namespace Corvel.QZB;

/// <summary>A tool's animation is heard at one moment, and may play again and again with a rest between.</summary>
public class ApplianceAnimationSFX : Component
{
    public bool m_AddAnimationEvent;
    public string m_ClipName = "appliance_go";
    public float m_EventTime;
    public SoundClip? m_AnimationSFX;
    public int m_UniqueEventId;
    public bool m_LoopAnimation;
    public float m_LoopDelay = 1;
    ClipPlayer? m_Animation;
    ClipState? m_AnimationClip;
    ClipEvent? m_EventSFX;
    ClipEvent? _eventLoop;
    StoppableCoroutine? m_AnimationReplay;

    protected override void OnWake()
    {
        m_Animation = Get<ClipPlayer>();
        // Without m_AddAnimationEvent there is no loop either, since looping hangs on an event
        // too.
        if (!m_AddAnimationEvent || m_Animation == null || m_Animation[m_ClipName] is not { } clip)
            return;
        m_AnimationClip = clip;
        // The time is capped at the clip's end: 3 seconds on a clip of 2 becomes 2, as a later
        // event would not be reached.
        m_EventSFX = Add(MathF.Min(m_EventTime, clip.Length), nameof(PlaySFX), m_UniqueEventId);
        if (m_LoopAnimation)
            _eventLoop = Add(clip.Length, nameof(LoopClip), m_ClipName);
    }

    ClipEvent Add(float time, string operation, object argument)
    {
        ClipEvent made = new()
        {
            Time = time,
            Operation = operation,
            Argument = argument,
            PassesItself = true,
        };
        m_AnimationClip!.Events.Add(made);
        return made;
    }

    /// <summary>The same clip may carry the sounds of others.</summary>
    [Callable]
    public virtual void PlaySFX(ClipEvent? passed)
    {
        // Ids are compared, so components that share the clip need different values of
        // m_UniqueEventId, or each one's event sets off the other's sound.
        if (m_EventSFX is { } own && passed?.Argument is int id && id.Equals(own.Argument))
            AudioManager.Instance?.PlaySFXUnlessHeard(m_AnimationSFX);
    }

    [Callable]
    public virtual void LoopClip(ClipEvent? passed)
    {
        if (passed?.Argument as string != m_ClipName || m_ClipName.Length == 0)
            return;
        // A rest still running is replaced, so that two replays never wait side by side.
        m_AnimationReplay?.Stop();
        m_AnimationReplay = this.StartStoppableCoroutine(Replay());
    }

    IEnumerator Replay()
    {
        // With a delay of 0 or less the body is skipped and the clip plays at once.
        for (float left = m_LoopDelay; left > 0; left -= Time.Delta)
            yield return null;
        m_AnimationReplay = null;
        m_Animation.Live?.Play();
    }

    /// <summary>The clip stays, and would carry one more event after each menu.</summary>
    protected override void OnDestroyed()
    {
        // Compared by reference, so that equal-looking events of other components stay on the
        // clip.
        m_AnimationClip?.Events.RemoveAll(e => ReferenceEquals(e, m_EventSFX) || ReferenceEquals(e, _eventLoop));
        m_AnimationReplay?.Stop();
        m_Animation.Live?.Stop();
        if (m_AnimationSFX != null)
            AudioManager.Present?.StopSFX(m_AnimationSFX);
    }
}
