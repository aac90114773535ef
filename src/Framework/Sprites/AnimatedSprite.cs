/*
 * Plays sprite clips made of frames that point into atlases. Play selects a clip, shows its first
 * frame, announces the start and hands over to a behaviour chosen by the clip's wrap mode, or to a
 * custom one. OnFrame then updates that behaviour, which holds the clip time and the playing
 * state. TriggerFrameEvent and OnAnimationCompleted are the ways back to the listeners. A pause
 * handler, added at wake, stops a playing sprite while the game is paused.
 */
using Corvel.Extensions;
using Corvel.Sprites.Animations.Behaviours;

namespace Corvel.Sprites.Animations;

/// <summary>
/// Values must run from 0 without gaps, because NameOf uses them as indexes into the list of names.
/// </summary>
public enum CorvelSpriteAnimationWrapMode { Loop, Once, PingPong, PingPongOnce, Single }

/// <summary>
/// Keeps its sprite by name and not by number, so the frame still finds it when the order in the
/// atlas changes.
/// </summary>
[Authored]
public sealed class CorvelSpriteAnimationFrame
{
    [Authored] CorvelSpriteAtlasData? _spriteAtlas;
    [Authored] string? _spriteName;
    [Authored] bool _triggerEvent;
    [Authored] string _eventInfo = "";
    [Authored] int _eventInt;
    [Authored] float _eventFloat;

    public CorvelSpriteAnimationFrame() { }
    /// <summary>
    /// The atlas is assigned first, because the SpriteId setter needs it to turn the number into a
    /// name.
    /// </summary>
    public CorvelSpriteAnimationFrame(CorvelSpriteAtlasData? atlas, int spriteId) => (_spriteAtlas, SpriteId) = (atlas, spriteId);
    public CorvelSpriteAnimationFrame(CorvelSpriteAnimationFrame source) => CopyFrom(source);

    public CorvelSpriteAtlasData? SpriteAtlas { get => _spriteAtlas; set => _spriteAtlas = value; }
    public bool TriggerEvent { get => _triggerEvent; set => _triggerEvent = value; }
    public string EventInfo { get => _eventInfo; set => _eventInfo = value; }
    public int EventInt { get => _eventInt; set => _eventInt = value; }
    public float EventFloat { get => _eventFloat; set => _eventFloat = value; }
    public int SpriteId
    {
        // A negative result from the lookup becomes 0, the first sprite, as does a missing atlas.
        get => _spriteAtlas is { } atlas ? Math.Max(0, atlas.IdOf(_spriteName)) : 0;
        // Ignored without an atlas or outside its range. As uint, -1 becomes 4294967295, so one
        // comparison rejects negative and too large values.
        set { if (_spriteAtlas is { } atlas && (uint)value < (uint)atlas.SpriteCount) _spriteName = atlas.Sprites[value]; }
    }

    /// <summary>
    /// The atlas itself is shared with the source, not duplicated.
    /// </summary>
    public void CopyFrom(CorvelSpriteAnimationFrame source) =>
        (_spriteAtlas, _spriteName, _triggerEvent, _eventInfo, _eventInt, _eventFloat) = (source._spriteAtlas, source._spriteName, source._triggerEvent, source._eventInfo, source._eventInt, source._eventFloat);
}

[Authored]
public sealed class CorvelSpriteAnimationClip
{
    [Authored] List<CorvelSpriteAnimationFrame> _clipFrames = [];
    [Authored] string _clipName = "";
    [Authored] float _fps = 24;
    [Authored] int _loopIndexStart, _numberOfFrameToIncrementBy = 1;
    [Authored] CorvelSpriteAnimationWrapMode _wrapMode;

    public List<CorvelSpriteAnimationFrame> ClipFrames => _clipFrames;
    public string ClipName { get => _clipName; set => _clipName = value; }
    public float FPS { get => _fps; set => _fps = value; }
    public int LoopIndexStart { get => _loopIndexStart; set => _loopIndexStart = value; }
    public int NumberOfFrameToIncrementBy { get => _numberOfFrameToIncrementBy; set => _numberOfFrameToIncrementBy = value; }
    public CorvelSpriteAnimationWrapMode CurrentWrapMode { get => _wrapMode; set => _wrapMode = value; }
    /// <summary>
    /// Seconds for one pass over the frames: 12 frames at 24 per second last 0.5.
    /// </summary>
    public float ClipLength => _clipFrames.Count / _fps;
}

public sealed class CorvelSpriteAnimationData : Component
{
    [Authored] List<CorvelSpriteAnimationClip> _animationClips = [];
    public List<CorvelSpriteAnimationClip> AnimationClips => _animationClips;
    /// <summary>
    /// Compares case exactly, returns the first of several clips with the same name, and -1 if
    /// there is none.
    /// </summary>
    public int GetClipIdByName(string name) => _animationClips.FindIndex(c => c.ClipName == name);
}

/// <summary>Plays clips whose frames are sprites.</summary>
public sealed class CorvelAnimatedSprite : CorvelSprite
{
    public delegate void AnimationStartedDelegate(CorvelAnimatedSprite sprite, int clipId);
    public delegate void AnimationEventDelegate(CorvelAnimatedSprite sprite, CorvelSpriteAnimationClip clip, CorvelSpriteAnimationFrame frame, int frameNumber);
    public delegate void AnimationCompletedDelegate(CorvelAnimatedSprite sprite, int clipId);

    /// <summary>
    /// These are plain delegate fields, so add a listener with += because = would replace those
    /// already there.
    /// </summary>
    public AnimationStartedDelegate? AnimationStarted;
    public AnimationEventDelegate? AnimationEvent;
    public AnimationCompletedDelegate? AnimationComplete;

    [Authored] CorvelSpriteAnimationData? _animationData;
    [Authored] int _clipId;
    [Authored] bool _playAutomaticallyOnStart, _playReverseOnStart;
    /// <summary>
    /// Null when no clip is under way. The behaviour outlives the clip, so the next one with the
    /// same wrap mode can reuse it.
    /// </summary>
    CorvelSpriteAnimationClip? _currentClip;
    CorvelSpriteAnimationBehaviour? _currentBehaviour;
    bool _isUsingCustomBehaviour;

    public CorvelSpriteAnimationData? AnimationData
    {
        get => _animationData;
        set
        {
            if (ReferenceEquals(value, _animationData)) return;
            _animationData = value;
            // Resets to the first clip and shows its first frame, because the old number belongs
            // to the old data.
            ClipId = 0;
        }
    }

    public int ClipId
    {
        get => _clipId;
        set
        {
            // Stored even if no such clip exists; in that case, or when the clip has no frames,
            // the sprite on show stays.
            _clipId = value;
            if (ClipAt(value) is not { ClipFrames: [var first, ..] }) return;
            // The atlas must change before the sprite number, which only has meaning within that
            // atlas.
            SwitchCollection(first.SpriteAtlas);
            SpriteId = first.SpriteId;
        }
    }

    /// <summary>
    /// Returns null for missing data or an index out of range; the uint cast covers negative
    /// numbers too.
    /// </summary>
    CorvelSpriteAnimationClip? ClipAt(int id) => _animationData != null && (uint)id < (uint)_animationData!.AnimationClips.Count ? _animationData.AnimationClips[id] : null;

    public bool PlayAutomaticallyOnStart { get => _playAutomaticallyOnStart; set => _playAutomaticallyOnStart = value; }
    public bool PlayReverseOnStart { get => _playReverseOnStart; set => _playReverseOnStart = value; }
    public CorvelSpriteAnimationClip? CurrentClip => _currentClip;
    public bool IsUsingCustomBehaviour => _isUsingCustomBehaviour;
    public CorvelSpriteAnimationWrapMode AnimationWrapMode => _currentClip?.CurrentWrapMode ?? CorvelSpriteAnimationWrapMode.Once;
    public bool IsPlaying => _currentClip is not null && _currentBehaviour is { IsPlaying: true };
    public bool IsReverse => _currentClip is not null && _currentBehaviour is { IsInReverse: true };
    public float ClipTime => _currentBehaviour?.ClipTime ?? 0;

    public void Play(string name, bool playInReverse = false) => Play(name, 0, playInReverse);
    public void Play(int clipId, bool playInReverse = false) => Play(clipId, 0, playInReverse);
    public void PlayFromFrame(string name, int frame, bool playInReverse = false) => Play(name, frame, playInReverse);
    public void PlayFromFrame(int clipId, int frame, bool playInReverse = false) => Play(clipId, frame, playInReverse);
    /// <summary>
    /// Missing data and unknown names both become -1, which the next overload treats as a clip that
    /// ends at once.
    /// </summary>
    void Play(string name, int frame, bool playInReverse) => Play(_animationData == null ? -1 : _animationData!.GetClipIdByName(name), frame, playInReverse);

    public void Play(int clipId, int frame, bool playInReverse)
    {
        ClipId = clipId;
        // Raised before the clip is checked, so even an unknown clip gives its listeners a start
        // followed by a completion.
        AnimationStarted?.Invoke(this, clipId);
        if (ClipAt(clipId) is not { } clip) { OnAnimationCompleted(); return; }
        _currentClip = clip;
        // A custom behaviour stays whatever the wrap mode. Otherwise a new one is made only when
        // there is none or its name differs from the mode's, so two Once clips in a row can share
        // one.
        if (!_isUsingCustomBehaviour && IsCurrentBehaviourDifferentThen(NameOf(clip.CurrentWrapMode))) _currentBehaviour = GetBehaviour(clip.CurrentWrapMode);
        _currentBehaviour!.Play(frame, playInReverse);
    }

    static readonly string[] s_modeNames = Enum.GetNames<CorvelSpriteAnimationWrapMode>();
    /// <summary>
    /// A value outside the enum counts as Loop, in line with the default case of GetBehaviour.
    /// </summary>
    static string NameOf(CorvelSpriteAnimationWrapMode mode) => (uint)mode < (uint)s_modeNames.Length ? s_modeNames[(int)mode] : s_modeNames[0];

    public void Pause() => _currentBehaviour?.Pause();
    public void Resume() => _currentBehaviour?.Resume();
    public void Stop() => _currentBehaviour?.Stop();
    /// <summary>
    /// Clip time is counted in frames here: a ratio of 0.5 in a clip of 12 frames sets it to 6.
    /// Ratios outside 0 to 1 are clamped.
    /// </summary>
    public void SetRatio(float ratio) { if (_currentBehaviour is { } behaviour && _currentClip is { } clip) behaviour.ClipTime = Numbers.Clamp01(ratio) * clip.ClipFrames.Count; }

    public void SetCustomBehaviourForAllAnimations(CorvelSpriteAnimationBehaviour behaviour) => (_currentBehaviour, _isUsingCustomBehaviour) = (behaviour, true);
    /// <summary>
    /// Leaves no behaviour at all, so Pause, Resume and Stop do nothing until the next Play creates
    /// one.
    /// </summary>
    public void RemoveCustomBehaviour() { if (_isUsingCustomBehaviour) (_currentBehaviour, _isUsingCustomBehaviour) = (null, false); }
    /// <summary>
    /// The index must lie within the current clip's frames, since it isn't checked before the
    /// lookup.
    /// </summary>
    public void TriggerFrameEvent(int frameIndex) { if (_currentClip is { } clip) AnimationEvent?.Invoke(this, clip, clip.ClipFrames[frameIndex], frameIndex); }
    public bool IsCurrentBehaviourDifferentThen(string name) => _currentBehaviour is null || _currentBehaviour.BehaviourName != name;

    public void OnAnimationCompleted()
    {
        // Remembered to tell afterwards whether a listener switched clips. One that restarts the
        // same clip is recognised by the behaviour playing again, and the clip is then kept.
        var ended = _currentClip;
        AnimationComplete?.Invoke(this, _clipId);
        if (ReferenceEquals(ended, _currentClip) && _currentBehaviour is not { IsPlaying: true }) _currentClip = null; // a listener may have started the next clip
    }

    public CorvelSpriteAnimationBehaviour GetBehaviour(CorvelSpriteAnimationWrapMode mode) => mode switch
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
        // Added here so that the sprite follows the game's pause without the handler being placed
        // by hand.
        Owner.GetOrAddComponent<CorvelAnimatedSpritePauseHandler>();
    }

    protected override void OnStart() { if (_playAutomaticallyOnStart) Play(_clipId, 0, _playReverseOnStart); }
    protected override void OnFrame() => _currentBehaviour?.Update();
}

/// <summary>Freezes the sprite while the game is paused; one that was paused before stays so.</summary>
public sealed class CorvelAnimatedSpritePauseHandler : PausableBehaviour
{
    CorvelAnimatedSprite? _sprite;
    /// <summary>
    /// True only when this handler did the pausing, so OnResumed leaves a sprite alone that was
    /// already still.
    /// </summary>
    bool _isPaused;

    protected override void OnWake() => _sprite = Get<CorvelAnimatedSprite>();

    protected override void OnPaused()
    {
        if (_sprite is not { IsPlaying: true }) return;
        _sprite.Pause();
        _isPaused = true;
    }

    protected override void OnResumed()
    {
        if (!_isPaused) return;
        _isPaused = false;
        if (_sprite != null) _sprite!.Resume();
    }
}
