/*
 * Plays a clip, a sprite animation or a particle system after random waits. OnWake wires three
 * timers to their callbacks, looks for a missing player among the children and starts the first
 * wait. OnFrame drives the timers; when m_Delay runs out, PlayAnimation plays and starts the next
 * wait, so the cycle feeds itself. m_DelayedPlay and m_DelayedSFXPlay put off a single play or
 * sound. m_AnimationType decides which player is searched for, played and stopped.
 */
using Corvel.Sprites.Animations;
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>Lets a thing move now and then, so that it seems alive.</summary>
public class PlayAnimationRandomly : Component
{
    public enum eAnimationType
    {
        ANIMATION,
        CORVEL_ANIMATED_SPRITE,
        PARTICLE_SYSTEM,
    }

    public eAnimationType m_AnimationType;
    public ClipPlayer? m_Animation;
    public CorvelAnimatedSprite? m_CorvelAnimatedSprite;
    public Particles? m_ParticleSystem;
    public float m_MinDelay = 10;
    public float m_MaxDelay = 15;
    public float m_RandomStartOffset = 10;
    public int m_IdleClipId;
    public int m_TapClipId = 1;
    public SoundClip? m_StickerSFX;
    public bool m_PlayRandomIdleAnimation;
    public bool m_SetCorvelAnimatedSpriteInactiveWhenNotPlaying;
    public string m_ClipName = "";
    /// <summary>
    /// Stops more than the first play: PlayAnimation also checks it before starting the next wait,
    /// so with it set nothing repeats by itself.
    /// </summary>
    public bool m_DoNotPlayAfterAwake;
    public bool m_PlayDelayedOnAwake;
    public float m_PlayDelayedOnAwakeTime = 1;
    readonly Timer m_Delay = new();
    readonly Timer m_DelayedPlay = new();
    readonly Timer m_DelayedSFXPlay = new();
    bool m_IsAnimating;

    /// <summary>While a finger holds it.</summary>
    public bool IsPaused { get; set; }

    bool HasPlayer => m_Animation != null || m_CorvelAnimatedSprite != null || m_ParticleSystem != null;
    /// <summary>
    /// An empty clip name means the player's default state. Without a ClipPlayer there is no clip,
    /// so whoever holds a clip may use m_Animation.
    /// </summary>
    ClipState? Clip =>
        m_Animation == null ? null
        : m_ClipName.Length > 0 ? m_Animation[m_ClipName]
        : m_Animation.DefaultState;

    protected override void OnWake()
    {
        (m_Delay.OnDone, m_DelayedPlay.OnDone, m_DelayedSFXPlay.OnDone) = (PlayAnimation, PlayAnimationDelayed, PlaySound);
        if (m_PlayDelayedOnAwake)
            m_DelayedPlay.Start(m_PlayDelayedOnAwakeTime);
        FindPlayer();
        // The first wait may be as short as 0, so things that wake together need not move
        // together.
        if (HasPlayer && !m_DoNotPlayAfterAwake)
            StartTimer(0, m_RandomStartOffset);
    }

    void FindPlayer()
    {
        if (m_AnimationType == eAnimationType.ANIMATION && m_Animation == null)
        {
            // The default clip's name replaces m_ClipName along with the player, so later lookups
            // ask for a clip of this player.
            m_Animation = GetInChildren<ClipPlayer>();
            m_ClipName = m_Animation?.DefaultState?.Name ?? "";
        }
        else if (m_AnimationType == eAnimationType.CORVEL_ANIMATED_SPRITE && m_CorvelAnimatedSprite == null)
            m_CorvelAnimatedSprite = GetInChildren<CorvelAnimatedSprite>();
        else if (m_AnimationType == eAnimationType.PARTICLE_SYSTEM && m_ParticleSystem == null)
            m_ParticleSystem = GetInChildren<Particles>();
    }

    /// <summary>Shows the first pose until the clip is played.</summary>
    protected override void OnStart()
    {
        // Speed 0 freezes the clip at its start; Play later sets the speed to 1.
        if (m_ClipName.Length > 0 && Clip is { } clip)
            PlayFrom(clip, 0);
    }

    void PlayFrom(ClipState clip, float speed)
    {
        clip.Time = 0;
        clip.Speed = speed;
        m_Animation!.Play(clip.Name);
    }

    public void StartTimer(float minDelay, float maxDelay) => m_Delay.Start(Random.Range(minDelay, maxDelay));

    [Callable]
    public virtual void PlayAnimation() => PlayAnimation(0);

    public virtual void PlayAnimation(float delayedPlayTime)
    {
        if (!HasPlayer)
            return;
        // A delayed call comes back here through PlayAnimationDelayed with a delay of 0, and only
        // then plays. Both passes restart the random wait, so it counts from the actual play.
        if (delayedPlayTime > 0)
            m_DelayedPlay.Start(delayedPlayTime);
        else
            Play();
        if (!m_DoNotPlayAfterAwake)
            StartTimer(m_MinDelay, m_MaxDelay);
    }

    void Play()
    {
        switch (m_AnimationType)
        {
            case eAnimationType.ANIMATION when m_ClipName.Length == 0:
                m_Animation.Live?.Play();
                break;
            case eAnimationType.ANIMATION:
                if (Clip is { } clip)
                    PlayFrom(clip, 1);
                break;
            case eAnimationType.CORVEL_ANIMATED_SPRITE when m_ClipName.Length == 0:
                PlayIdle();
                break;
            case eAnimationType.PARTICLE_SYSTEM:
                m_ParticleSystem.Live?.Play();
                break;
        }
    }

    void PlayIdle() => m_CorvelAnimatedSprite.Live?.PlayFromFrame(m_IdleClipId, 0);

    public void PlayAnimationDelayed() => PlayAnimation();

    [Callable]
    public virtual void StopAnimation()
    {
        // No timer is stopped here: a wait that is already running still leads to the next play.
        switch (m_AnimationType)
        {
            case eAnimationType.ANIMATION:
                if (Clip is not { } clip)
                    break;
                m_Animation!.Pose(clip.Name, 0);
                m_Animation.Stop(clip.Name);
                break;
            case eAnimationType.CORVEL_ANIMATED_SPRITE:
                PlayIdle();
                break;
            case eAnimationType.PARTICLE_SYSTEM:
                m_ParticleSystem.Live?.Stop();
                break;
        }
    }

    [Callable]
    public void PlaySound() => PlaySound(0);

    public void PlaySound(float delayedPlayTime)
    {
        if (delayedPlayTime > 0)
            m_DelayedSFXPlay.Start(delayedPlayTime);
        else
            AudioManager.Instance?.PlaySFX(m_StickerSFX);
    }

    protected override void OnFrame()
    {
        if (IsPaused || PauseManager.Instance.IsPaused)
            return;
        // Without this flag m_Delay gets no Update and the random cycle stands still; the two
        // timers below run regardless.
        if (m_PlayRandomIdleAnimation)
            m_Delay.Update();
        m_DelayedPlay.Update();
        m_DelayedSFXPlay.Update();
        // Acts only on a change: when the sprite starts playing while m_IsAnimating is false, the
        // flag and Active both become true; when it ends, both become false.
        if (
            m_SetCorvelAnimatedSpriteInactiveWhenNotPlaying
            && m_AnimationType == eAnimationType.CORVEL_ANIMATED_SPRITE
            && m_CorvelAnimatedSprite != null
            && m_CorvelAnimatedSprite.IsPlaying != m_IsAnimating
        )
            m_CorvelAnimatedSprite.Owner.Active = m_IsAnimating = !m_IsAnimating;
    }

    protected override void OnDestroyed() => m_Delay.Stop();
}
