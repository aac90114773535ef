/*
 * Plays clips by handing the timing to a behaviour object. Play shows the clip's first frame,
 * raises AnimationStarted, picks a behaviour for the clip's wrap mode and starts it. From then on
 * OnFrame updates the behaviour, and Show, TriggerFrameEvent and OnAnimationCompleted are there to
 * put up frames and report events. A custom behaviour replaces that choice for all clips until it
 * is removed. _clipId is the chosen clip, while _currentClip is the one being played and is null
 * before the first Play.
 */
using Corvel.Extensions;
using Corvel.Sprites.Animations.Behaviours;

namespace Corvel.Sprites.Animations;

/// <summary>A sprite that plays clips whose frames are sprites of one or more atlases.</summary>
public class CorvelAnimatedSprite : CorvelSprite
{
    public delegate void AnimationStartedDelegate(CorvelAnimatedSprite sprite, int clipId);
    public delegate void AnimationEventDelegate(
        CorvelAnimatedSprite sprite,
        CorvelSpriteAnimationClip clip,
        CorvelSpriteAnimationFrame frame,
        int frameNumber
    );
    public delegate void AnimationCompletedDelegate(CorvelAnimatedSprite sprite, int clipId);

    /// <summary>
    /// Indexed by the numeric value of the mode in NameOf, which holds only while the modes count
    /// up from 0 without gaps.
    /// </summary>
    static readonly string[] s_modeNames = Enum.GetNames<CorvelSpriteAnimationWrapMode>();

    public AnimationStartedDelegate? AnimationStarted;
    public AnimationEventDelegate? AnimationEvent;
    public AnimationCompletedDelegate? AnimationComplete;

    [Authored]
    CorvelSpriteAnimationData? _animationData;

    [Authored]
    int _clipId;

    [Authored]
    bool _playAutomaticallyOnStart;

    [Authored]
    bool _playReverseOnStart;

    CorvelSpriteAnimationClip? _currentClip;
    CorvelSpriteAnimationBehaviour? _currentBehaviour;
    bool _isUsingCustomBehaviour;

    public CorvelSpriteAnimationData? AnimationData
    {
        get => _animationData;
        set
        {
            // Assigning the same data again keeps the chosen clip; other data goes back to clip 0
            // and shows its first frame.
            if (ReferenceEquals(value, _animationData))
                return;
            _animationData = value;
            ClipId = 0;
        }
    }

    /// <summary>Setting it shows the clip's first frame.</summary>
    public int ClipId
    {
        get => _clipId;
        set
        {
            // The id is kept even when no such clip exists, and the picture then stays as it was.
            _clipId = value;
            if (ClipAt(value) is { ClipFrames: [var first, ..] })
                Show(first);
        }
    }

    public bool PlayAutomaticallyOnStart
    {
        get => _playAutomaticallyOnStart;
        set => _playAutomaticallyOnStart = value;
    }
    public bool PlayReverseOnStart
    {
        get => _playReverseOnStart;
        set => _playReverseOnStart = value;
    }
    public CorvelSpriteAnimationClip? CurrentClip => _currentClip;
    public bool IsUsingCustomBehaviour => _isUsingCustomBehaviour;
    /// <summary>
    /// Once is also the answer when no clip is current.
    /// </summary>
    public CorvelSpriteAnimationWrapMode AnimationWrapMode => _currentClip?.CurrentWrapMode ?? CorvelSpriteAnimationWrapMode.Once;
    public bool IsPlaying => _currentClip is not null && _currentBehaviour is { IsPlaying: true };
    public bool IsReverse => _currentClip is not null && _currentBehaviour is { IsInReverse: true };

    /// <summary>Counted in frames.</summary>
    public float ClipTime => _currentBehaviour?.ClipTime ?? 0;

    /// <summary>
    /// The casts test both ends in one comparison: -1 becomes 4294967295 and fails like any id past
    /// the end.
    /// </summary>
    CorvelSpriteAnimationClip? ClipAt(int id) =>
        _animationData != null && (uint)id < (uint)_animationData.AnimationClips.Count ? _animationData.AnimationClips[id] : null;

    /// <summary>
    /// Without data the answer is -1, which ClipAt rejects, so Play treats it as a missing clip.
    /// </summary>
    int ClipNamed(string name) => _animationData == null ? -1 : _animationData.GetClipIdByName(name);

    internal void Show(CorvelSpriteAnimationFrame frame)
    {
        // The sprite id belongs to the frame's atlas, so the atlas is switched first.
        SwitchCollection(frame.SpriteAtlas);
        SpriteId = frame.SpriteId;
    }

    public void Play(string name, bool playInReverse = false) => Play(ClipNamed(name), 0, playInReverse);

    public void Play(int clipId, bool playInReverse = false) => Play(clipId, 0, playInReverse);

    public void PlayFromFrame(string name, int frame, bool playInReverse = false) => Play(ClipNamed(name), frame, playInReverse);

    public void PlayFromFrame(int clipId, int frame, bool playInReverse = false) => Play(clipId, frame, playInReverse);

    /// <summary>A clip that does not exist starts and completes at once.</summary>
    public void Play(int clipId, int frame, bool playInReverse)
    {
        // Comes before the event, so that listeners already find the new ClipId and its first
        // frame.
        ClipId = clipId;
        AnimationStarted?.Invoke(this, clipId);
        if (ClipAt(clipId) is not { } clip)
        {
            // Stopped first, because OnAnimationCompleted drops the current clip only when nothing
            // is playing. Listeners get the id that was asked for, such as -1 for an unknown name.
            Stop();
            OnAnimationCompleted();
            return;
        }
        _currentClip = clip;
        // A behaviour is reused while its BehaviourName equals the name of the clip's mode, and a
        // custom one is never replaced here. After this line there is always a behaviour, since a
        // missing one counts as different.
        if (!_isUsingCustomBehaviour && IsCurrentBehaviourDifferentThen(NameOf(clip.CurrentWrapMode)))
            _currentBehaviour = GetBehaviour(clip.CurrentWrapMode);
        _currentBehaviour!.Play(frame, playInReverse);
    }

    /// <summary>
    /// Values outside the list take the first name instead of throwing.
    /// </summary>
    static string NameOf(CorvelSpriteAnimationWrapMode mode) => s_modeNames[(uint)mode < (uint)s_modeNames.Length ? (int)mode : 0];

    public void Pause() => _currentBehaviour?.Pause();

    public void Resume() => _currentBehaviour?.Resume();

    public void Stop() => _currentBehaviour?.Stop();

    public void SetRatio(float ratio)
    {
        // Ratios outside 0 to 1 are clamped. With 8 frames 0.25 sets ClipTime to 2, and 1 sets it
        // to 8, the count and not the last index. Without a clip or behaviour the call does
        // nothing.
        if (_currentBehaviour is { } behaviour && _currentClip is { } clip)
            behaviour.ClipTime = Numbers.Clamp01(ratio) * clip.ClipFrames.Count;
    }

    public void SetCustomBehaviourForAllAnimations(CorvelSpriteAnimationBehaviour behaviour)
    {
        // Takes over at once, but does not start anything; the next Play starts it.
        _currentBehaviour = behaviour;
        _isUsingCustomBehaviour = true;
    }

    public void RemoveCustomBehaviour()
    {
        if (_isUsingCustomBehaviour)
        {
            // The next Play creates one to fit its clip. Until then IsPlaying is false, and Pause,
            // Resume and Stop do nothing.
            _currentBehaviour = null;
            _isUsingCustomBehaviour = false;
        }
    }

    public void TriggerFrameEvent(int frameIndex)
    {
        // The index has to lie within the clip's frames. It is only looked up when there is a
        // listener.
        if (_currentClip is { } clip)
            AnimationEvent?.Invoke(this, clip, clip.ClipFrames[frameIndex], frameIndex);
    }

    public bool IsCurrentBehaviourDifferentThen(string name) => _currentBehaviour is null || _currentBehaviour.BehaviourName != name;

    public void OnAnimationCompleted()
    {
        // Raised before the clip is dropped, so listeners can still read CurrentClip and may call
        // Play from here.
        AnimationComplete?.Invoke(this, _clipId);
        if (_currentBehaviour is not { IsPlaying: true })
            _currentClip = null; // else a listener has started the next clip
    }

    /// <summary>
    /// Each call makes a new behaviour tied to this sprite. The flag is all that separates the two
    /// ping-pong modes, and any mode not named here loops. Subclasses can override this to supply
    /// their own.
    /// </summary>
    public virtual CorvelSpriteAnimationBehaviour GetBehaviour(CorvelSpriteAnimationWrapMode mode) =>
        mode switch
        {
            CorvelSpriteAnimationWrapMode.Once => new CorvelSpriteAnimationBehaviourPlayOnce(this),
            CorvelSpriteAnimationWrapMode.PingPong => new CorvelSpriteAnimationBehaviourPingPong(this, true),
            CorvelSpriteAnimationWrapMode.PingPongOnce => new CorvelSpriteAnimationBehaviourPingPong(this, false),
            CorvelSpriteAnimationWrapMode.Single => new CorvelSpriteAnimationBehaviourSingleFrame(this),
            _ => new CorvelSpriteAnimationBehaviourPlayLoop(this),
        };

    protected override void OnWake()
    {
        base.OnWake();
        Owner.GetOrAddComponent<CorvelAnimatedSpritePauseHandler>();
    }

    protected override void OnStart()
    {
        // Goes through the public Play, so AnimationStarted is raised here as well, and an
        // authored id without a clip completes at once.
        if (_playAutomaticallyOnStart)
            Play(_clipId, 0, _playReverseOnStart);
    }

    protected override void OnFrame() => _currentBehaviour?.Update();
}
