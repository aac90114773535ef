/*
 * Plays named animations on a child StatePlayer, by setting the trigger that bears the animation's
 * name or by cross-fading to it. Play either queues a request or interrupts the current animation,
 * and PlayAnimation does the actual start. The clips report back through events:
 * OnAnimationClipEnd repeats a looping clip, or runs the ended callback and moves on to the queue
 * and then the idle animations. Clips added at run time fill placeholder slots in an override
 * graph and are played under the slot's name. Initialize finds the player and wraps its graph;
 * Play and PlayAnimation call it themselves.
 */
using System.Globalization;

namespace Corvel.Animations;

/// <summary>
/// Keys of the optional play settings. Values are read by exact type: bool for Crossfade, Queue and
/// ClearQueue, float for Speed and CrossfadeDuration, ClipWrap for WrapMode, Action&lt;string&gt;
/// for ClipEndedCallback. A value of another type counts as not given, so a boxed int 2 as Speed is
/// ignored.
/// </summary>
public enum AnimationParameters
{
    Crossfade,
    CrossfadeDuration,
    Queue,
    Speed,
    WrapMode,
    ClearQueue,
    ClipEndedCallback,
    LastAnimationName,
}

/// <summary>
/// Plays a character's animations by name: one at a time, a queue behind it, idle ones when nothing else waits.
/// </summary>
public sealed class CorvelAnimator : Subject
{
    public const string OnPlayAnimation = "ON_PLAY_ANIMATION";
    public const string OnAnimationEnded = "ON_ANIMATION_ENDED";
    public const string OnAnimationDestroyed = "ON_ANIMATION_DESTROYED";
    public const string SpeedParameterId = "__Speed__";
    /// <summary>
    /// Must equal the name of the method below, since the clip event finds its target by this text;
    /// the same holds for the end callback.
    /// </summary>
    public const string OnAnimationStartCallbackName = "OnAnimationClipStart";
    public const string OnAnimationEndCallbackName = "OnAnimationClipEnd";
    /// <summary>
    /// Gives Custom000, Custom001 and so on, which must match the placeholder clips and triggers in
    /// the graph.
    /// </summary>
    public static readonly string RuntimeClipNameFormat = "Custom{0:D3}";
    const string Slot = "Custom";

    [Authored]
    Clip[]? _defaultAnimations;

    [Authored]
    bool _playDefaultAtRandom;

    [Authored]
    bool _playAutomatically = true;

    [Authored]
    ClipWrap _wrapMode;

    [Authored]
    Clip? _onEnabledAnimation;

    [Authored]
    float _crossFadeDuration = 0.1f;

    [Authored]
    float _speed = 1;

    readonly Dictionary<string, Clip> _runtimeOverrideAnimationClips = [];
    /// <summary>
    /// Maps a clip's name to the slot it fills. The slot name is what gets triggered, stored in
    /// CurrentAnimation and sent to observers.
    /// </summary>
    readonly Dictionary<string, string> _runtimeOverrideTriggers = [];
    readonly Queue<(string Name, Dictionary<AnimationParameters, object?>? Parameters)> _animationQueue = new();
    /// <summary>
    /// Keyed by the name after slot translation, so that a lookup with CurrentAnimation finds the
    /// entry.
    /// </summary>
    readonly Dictionary<string, Action<string>> _onClipEnded = [];
    StatePlayer? _animator;
    OverrideGraph? _animatorOverrideController;
    /// <summary>
    /// Kept so that a loop can restart with the same settings and a clip start can restore the
    /// requested speed.
    /// </summary>
    Dictionary<AnimationParameters, object?>? _lastAnimationParameters;
    ClipWrap _initialWrapMode;
    /// <summary>
    /// The usual speed, to which ResetParameters returns; _speed may differ from it for the length
    /// of one animation.
    /// </summary>
    float _initialSpeed = 1;
    /// <summary>
    /// This class's own record that an animation was started and has not ended; the player's real
    /// state is asked only by IsPlaying(name).
    /// </summary>
    bool _isPlaying;
    bool _isInitialized;
    SceneObject? _rootTransform;
    int _defaultAnimationIndex;
    string[]? _defaultAnimationNames;

    /// <summary>
    /// Null or empty when nothing is current. For a run-time clip it holds the slot name, such as
    /// Custom000, not the clip's name.
    /// </summary>
    public string? CurrentAnimation;

    public Clip[]? DefaultAnimations
    {
        get => _defaultAnimations;
        set => SetIdleAnimations(value, null);
    }
    public Clip[]? AllAnimations => GetAnimationClips();
    public Clip? OnEnabledAnimation
    {
        get => _onEnabledAnimation;
        set => _onEnabledAnimation = value;
    }
    public bool PlayAutomatically
    {
        get => _playAutomatically;
        set => _playAutomatically = value;
    }
    /// <summary>
    /// Setting this affects the current animation only, because PlayAnimation goes back to the mode
    /// captured by Initialize.
    /// </summary>
    public ClipWrap CurrentWrapMode
    {
        get => _wrapMode;
        set => _wrapMode = value;
    }
    public float Speed
    {
        get => GetSpeed();
        set => SetSpeed(value);
    }
    /// <summary>
    /// Counts as active when no root is found.
    /// </summary>
    public bool IsRootActive => GetRootTransform() is not { } root || root.Active;
    public bool IsRuntimeControllerNull => _animator?.Graph is null;
    public StatePlayer? InternalAnimator
    {
        get
        {
            Initialize();
            return _animator;
        }
    }

    public void Initialize()
    {
        if (_isInitialized)
            return;
        // Set before the search, so a missing player is looked for and warned about here only
        // once.
        _isInitialized = true;
        _animator = GetInChildren<StatePlayer>(true);
        if (_animator?.Graph is not { } graph)
            Log.Warning("There are no AnimationControllers on " + Name, this);
        else if (graph is OverrideGraph known)
            _animatorOverrideController = known;
        else
            _animator.Graph = _animatorOverrideController = OverrideGraph.Of(graph);
        NameIdleAnimations();
        _initialSpeed = _speed;
        _initialWrapMode = _wrapMode;
        SetSpeed(_speed);
        GetRootTransform();
    }

    /// <summary>
    /// A null clip becomes an empty name, which keeps positions aligned and which Play ignores.
    /// </summary>
    void NameIdleAnimations() => _defaultAnimationNames = _defaultAnimations?.Select(c => c == null ? "" : c.Name).ToArray();

    // ---- speed and parameters ----

    public float GetSpeed()
    {
        // The player's parameter wins over the field when it exists, so a change made directly on
        // the player is picked up.
        if (_animator is { IsInitialized: true } player && player.HasParameter(SpeedParameterId))
            _speed = player.GetFloat(SpeedParameterId);
        return _speed;
    }

    public void SetSpeed(float speed)
    {
        // Changes the usual speed too, so the value outlasts the current animation.
        _speed = _initialSpeed = speed;
        ApplySpeed(speed);
    }

    /// <summary>For one animation; the next starts at the usual speed again.</summary>
    void ApplySpeed(float speed)
    {
        _speed = speed;
        if (_animator is { IsInitialized: true } player && player.HasParameter(SpeedParameterId))
            player.SetFloat(SpeedParameterId, speed);
    }

    public void ResetParameters()
    {
        ApplySpeed(_initialSpeed);
        _wrapMode = _initialWrapMode;
    }

    public void ResetTriggers()
    {
        if (_animator?.Graph is null)
            return;
        foreach (var parameter in _animator.Parameters)
            if (parameter.Kind == ParameterKind.Trigger)
                _animator.ResetTrigger(parameter.Hash);
    }

    // ---- playing ----

    public void Play(string name, Dictionary<AnimationParameters, object?>? parameters = null)
    {
        if (string.IsNullOrEmpty(name))
            return;
        Initialize();
        if (parameters?.GetValueOrDefault(AnimationParameters.Queue) is true)
        {
            // When something is playing, the request just waits; OnAnimationClipEnd will fetch it.
            // When idle, no clip end would come, so the queue is started here.
            QueueAnimation(name, parameters);
            if (!_isPlaying)
                PlayNextAnimation();
            return;
        }
        string previous = CurrentAnimation ?? "";
        // Blanked before the callback and the start, so that replaying the same name still counts
        // as a new animation and is announced.
        CurrentAnimation = "";
        // The queue is dropped unless the caller passes ClearQueue as false; leaving the key out
        // clears it.
        if (parameters?.GetValueOrDefault(AnimationParameters.ClearQueue) is not false)
            _animationQueue.Clear();
        // The interrupted clip will not reach its end event, so its callback is run here.
        if (_isPlaying && _onClipEnded.TryGetValue(previous, out var ended))
            ended(previous);
        parameters ??= [];
        // Hands on the name blanked above, so that PlayAnimation can report its end. This writes
        // into the caller's dictionary.
        parameters[AnimationParameters.LastAnimationName] = previous;
        PlayAnimation(name, parameters);
    }

    public void PlayAnimation(string name, Dictionary<AnimationParameters, object?>? parameters)
    {
        Initialize();
        // Cleared first, so a name that is unknown or a player that is not ready leaves the class
        // idle.
        _isPlaying = false;
        if (string.IsNullOrEmpty(name) || !AnimationExists(name) || _animator is not { IsInitialized: true } player)
            return;
        _isPlaying = true;
        // Must come before the settings are read, or it would undo the speed and wrap mode given
        // for this animation.
        ResetParameters();
        // A run-time clip is swapped for its slot name; a slot name passed in by a loop has no
        // entry and stays as it is.
        name = _runtimeOverrideTriggers.GetValueOrDefault(name, name);
        bool isCrossfading = false;
        if (parameters is not null)
        {
            if (parameters.GetValueOrDefault(AnimationParameters.Speed) is float speed)
                ApplySpeed(speed);
            // A given callback replaces the old one and a given null removes it, while a missing
            // key leaves an earlier registration in place.
            if (parameters.TryGetValue(AnimationParameters.ClipEndedCallback, out object? callback))
            {
                if (callback is Action<string> ended)
                    _onClipEnded[name] = ended;
                else
                    _onClipEnded.Remove(name);
            }
            if (parameters.GetValueOrDefault(AnimationParameters.WrapMode) is ClipWrap wrap)
                _wrapMode = wrap;
            isCrossfading = parameters.GetValueOrDefault(AnimationParameters.Crossfade) is true;
            if (isCrossfading)
                player.FadeTo(
                    name,
                    parameters.GetValueOrDefault(AnimationParameters.CrossfadeDuration) is float seconds ? seconds : _crossFadeDuration
                );
        }
        // A loop restart arrives with CurrentAnimation equal to the name and so sends nothing.
        // Otherwise the end of the last animation is announced before the new start: the last name
        // comes from Play if given, or from CurrentAnimation when the queue moves on.
        if (CurrentAnimation != name)
        {
            string? last = parameters?.GetValueOrDefault(AnimationParameters.LastAnimationName) as string is { Length: > 0 } given
                ? given
                : CurrentAnimation;
            if (!string.IsNullOrEmpty(last))
                Notify(OnAnimationEnded, last);
            Notify(OnPlayAnimation, name);
        }
        ResetTriggers(); // also what a listener has set off just now
        // FadeTo has already started the state, so a trigger as well would ask for it a second
        // time.
        if (!isCrossfading)
            player.SetTrigger(name);
        CurrentAnimation = name;
        _lastAnimationParameters = parameters;
    }

    void Notify(string key, string animation) => NotifyObservers(new Notification(key, Owner, animation));

    public void QueueAnimation(string name, Dictionary<AnimationParameters, object?>? parameters = null)
    {
        if (string.IsNullOrEmpty(name))
            Log.Warning($"\"{name}\" does not exist in the animator's controller.", this);
        else
            _animationQueue.Enqueue((name, parameters));
    }

    public void PlayNextAnimation()
    {
        // Waiting requests come first; idle animations are considered only once the queue is
        // empty.
        if (_animationQueue.TryDequeue(out var next))
        {
            PlayAnimation(next.Name, next.Parameters);
            return;
        }
        // PlayDefaultAnimation goes through the queue, which starts at once only while this is
        // false.
        _isPlaying = false;
        if (_playAutomatically)
            PlayDefaultAnimation();
    }

    public void PlayDefaultAnimation()
    {
        Initialize();
        if (_defaultAnimationNames is not { Length: > 0 } names)
            return;
        string name;
        if (_playDefaultAtRandom)
            name = names[Random.Range(0, names.Length)];
        else
        {
            // The modulo keeps the index valid if the list has shrunk: with index 4 and 2 names,
            // names[0] plays and the next index is 1. With 3 names the order is 0, 1, 2, 0.
            name = names[_defaultAnimationIndex % names.Length];
            _defaultAnimationIndex = (_defaultAnimationIndex % names.Length + 1) % names.Length;
        }
        // Queued rather than played directly, so an idle animation never interrupts a running one
        // or clears what waits.
        Play(
            name,
            new()
            {
                [AnimationParameters.Queue] = true,
                [AnimationParameters.Speed] = _initialSpeed,
                [AnimationParameters.WrapMode] = _initialWrapMode,
            }
        );
    }

    public void PlayOnEnableAnimation()
    {
        if (_onEnabledAnimation is not { } clip)
            return;
        ResetParameters();
        ResetTriggers();
        Play(clip.Name);
    }

    public void PlayAnimationClip(Clip? clip, Dictionary<AnimationParameters, object?>? parameters, bool autoAddMissingClips)
    {
        if (clip is null)
            return;
        if (!HasAnimationClip(clip) && autoAddMissingClips)
            AddAnimationClip(clip);
        // Checked again because adding fails when the slots are full. Calling PlayAnimation
        // directly leaves the queue alone and does not run the interrupted clip's callback.
        if (HasAnimationClip(clip))
            PlayAnimation(clip.Name, parameters);
    }

    /// <summary>
    /// Drops waiting requests and ended callbacks without running them, unless ClearQueue is passed
    /// as false. CurrentAnimation keeps its value.
    /// </summary>
    public void Stop(Dictionary<AnimationParameters, object?>? parameters = null)
    {
        if (!_isInitialized)
            return;
        _isPlaying = false;
        if (parameters?.GetValueOrDefault(AnimationParameters.ClearQueue) is not false)
        {
            _animationQueue.Clear();
            _onClipEnded.Clear();
        }
        _animator?.StopPlayback();
    }

    public bool IsPlaying() => _isPlaying;

    /// <summary>
    /// Asks the player about each layer, so it also sees states this class did not start.
    /// </summary>
    public bool IsPlaying(string name)
    {
        Initialize();
        for (int layer = 0; layer < (_animator?.LayerCount ?? 0); layer++)
            if (_animator!.Current(layer).IsName(name))
                return true;
        return false;
    }

    /// <summary>
    /// Empty names stand for null clips and are skipped.
    /// </summary>
    public bool IsPlayingDefaultAnimation() => _defaultAnimationNames?.Any(n => n.Length > 0 && IsPlaying(n)) ?? false;

    // ---- what the clips tell ----

    [Callable]
    public void OnAnimationClipStart()
    {
        // A negative speed at the start event means the backward half of a ping-pong is done, so
        // the clip turns forward again: speed 1 becomes -1 at the end and 1 again here.
        if (_wrapMode == ClipWrap.PingPong && GetSpeed() < 0)
        {
            ApplySpeed(-_speed);
            _animator?.Play(CurrentAnimation ?? "");
        }
        ApplySpeed(_lastAnimationParameters?.GetValueOrDefault(AnimationParameters.Speed) is float speed ? speed : _initialSpeed);
    }

    [Callable]
    public void OnAnimationClipEnd()
    {
        string current = CurrentAnimation ?? "";
        // Loops and ping-pongs go on only while nothing is queued; a waiting request lets the clip
        // end at this point.
        if (_wrapMode is ClipWrap.Loop or ClipWrap.PingPong && _animationQueue.Count == 0)
        {
            if (_wrapMode == ClipWrap.PingPong)
            {
                // Only a forward run is reversed, so an end event met while already going backward
                // does not flip the speed again.
                if (GetSpeed() > 0)
                    ApplySpeed(-_speed);
            }
            else
                PlayAnimation(current, _lastAnimationParameters);
        }
        else if (current.Length > 0)
        {
            // Cleared before the callback, so that afterwards a true value can only mean that the
            // callback started something.
            _isPlaying = false;
            // Removed before it runs, so it fires once and a registration the callback makes for
            // the same name survives.
            if (_onClipEnded.Remove(current, out var ended))
                ended(current);
            if (!_isPlaying && _wrapMode != ClipWrap.ClampForever) // else the callback has chosen what comes next
                PlayNextAnimation();
        }
        // If something is playing, it is either the same clip repeating or a new one, whose start
        // has already announced this end. Only when nothing follows is the end announced here.
        if (_isPlaying || current.Length == 0)
            return;
        CurrentAnimation = "";
        Notify(OnAnimationEnded, current);
    }

    // ---- clips ----

    public void SetIdleAnimations(Clip[]? clips, Dictionary<AnimationParameters, object?>? parameters)
    {
        _defaultAnimations = clips;
        NameIdleAnimations();
    }

    /// <summary>
    /// Replaces the names alone; DefaultAnimations still returns the clips, and setting clips later
    /// rebuilds the names.
    /// </summary>
    public void SetIdleAnimations(string[] names, Dictionary<AnimationParameters, object?>? parameters) => _defaultAnimationNames = names;

    /// <summary>Places for clips that come at run time.</summary>
    public int GetMaxRuntimeAnimationClipCount() =>
        _animatorOverrideController?.Inner.Clips.Count(c => c.Name.Contains(Slot, StringComparison.Ordinal)) ?? 0;

    public void AddAnimationClip(Clip? clip)
    {
        if (clip is null)
            return;
        Initialize();
        int most = GetMaxRuntimeAnimationClipCount();
        // Without an override graph the count is 0, so this also stops here before the graph is
        // used below.
        if (_runtimeOverrideAnimationClips.Count >= most)
        {
            Log.Warning(
                $"All {most} slots for run-time clips are full. Remove some run-time clips, or import the controller with a larger count of custom animations.",
                this
            );
            return;
        }
        // Takes the lowest free slot: with Custom000 and Custom002 in use, it is Custom001. The
        // check above leaves at least one free, provided the placeholders are numbered from 000
        // without gaps.
        string slot = string.Format(
            CultureInfo.InvariantCulture,
            RuntimeClipNameFormat,
            Enumerable
                .Range(0, most)
                .First(i => !_runtimeOverrideTriggers.ContainsValue(string.Format(CultureInfo.InvariantCulture, RuntimeClipNameFormat, i)))
        );
        _runtimeOverrideAnimationClips[clip.Name] = clip;
        _runtimeOverrideTriggers[clip.Name] = slot;
        // Without these events the clip would never report its start or end, and the queue would
        // stall behind it.
        AddEventsToAnimationClip(clip);
        _animatorOverrideController![slot] = clip;
        _animator!.Rebind();
    }

    /// <summary>
    /// Changes the clip itself. Existing events are looked for first, so adding a clip again does
    /// not make it report twice.
    /// </summary>
    public static void AddEventsToAnimationClip(Clip clip)
    {
        if (!clip.Events.Exists(e => e.Operation == OnAnimationStartCallbackName))
            clip.Events.Insert(0, new ClipEvent { Operation = OnAnimationStartCallbackName });
        if (!clip.Events.Exists(e => e.Operation == OnAnimationEndCallbackName))
            clip.Events.Add(new ClipEvent { Operation = OnAnimationEndCallbackName, Time = clip.Length });
    }

    public void RemoveAnimationClip(string name)
    {
        // The tests run in order and stop at the first failure, so an unknown name changes
        // nothing. Removing the trigger entry is what frees the slot for a later clip.
        if (
            string.IsNullOrEmpty(name)
            || !_runtimeOverrideAnimationClips.Remove(name)
            || !_runtimeOverrideTriggers.Remove(name, out string? slot)
        )
            return;
        _animatorOverrideController![slot] = null;
        _animator!.Rebind();
    }

    public bool HasAnimation(string name) => GetAnimationClip(name, false) is not null;

    public bool HasAnimationClip(Clip? clip) => clip is not null && HasAnimation(clip.Name);

    public Clip? GetAnimationClip(string name, bool inChildren)
    {
        Initialize();
        if (GetAnimationClips() is not { } clips)
            return null;
        // Run-time clips take precedence over a graph clip of the same name.
        if (_runtimeOverrideAnimationClips.TryGetValue(name, out var added))
            return added;
        if (Array.Find(clips, c => c.Name == name) is { } clip)
            return clip;
        // Other animators are asked without their children, since the search already covers the
        // whole subtree; this one is left out because it has just been searched.
        return inChildren
            ? _animator!
                .GetAllInChildren<CorvelAnimator>()
                .Where(a => !ReferenceEquals(a, this))
                .Select(a => a.GetAnimationClip(name, false))
                .FirstOrDefault(c => c is not null)
            : null;
    }

    /// <summary>
    /// Returns null both for a missing graph and for one without clips, but logs an error only for
    /// the first.
    /// </summary>
    public Clip[]? GetAnimationClips()
    {
        Initialize();
        if (_animator?.Graph is { } graph)
            return graph.Clips.ToArray() is { Length: > 0 } clips ? clips : null;
        Log.Error("The animator's controller is null.", this);
        return null;
    }

    public float GetAnimationClipLength(string name) => Array.Find(GetAnimationClips() ?? [], c => c.Name == name)?.Length ?? 0;

    /// <summary>
    /// Slot names are accepted as well, because a looping run-time clip is restarted under its slot
    /// name.
    /// </summary>
    public bool AnimationExists(string? name) =>
        !string.IsNullOrEmpty(name)
        && (
            Array.Exists(GetAnimationClips() ?? [], c => c.Name == name)
            || _runtimeOverrideAnimationClips.ContainsKey(name)
            || _runtimeOverrideTriggers.ContainsValue(name)
        );

    public void SetAnimationController(StateGraph controller)
    {
        Initialize();
        _animator?.Graph = controller;
        // A plain graph is not wrapped here: the reference becomes null, the slot count 0, and
        // AddAnimationClip refuses clips.
        _animatorOverrideController = controller as OverrideGraph;
    }

    /// <summary>
    /// Only switches the player off; the queue, the current name and _isPlaying stay, so
    /// ResumeAnimation can carry on.
    /// </summary>
    public void PauseAnimation() => InternalAnimator?.Enabled = false;

    public void ResumeAnimation() => InternalAnimator?.Enabled = true;

    public SceneObject? GetRootTransform()
    {
        // Only a root that was found is remembered; while there is none, each call searches and
        // warns again.
        if (_rootTransform != null)
            return _rootTransform;
        _rootTransform = GetAllInChildren<Transform>(true).Find(t => t.Name.Equals("Root", StringComparison.OrdinalIgnoreCase))?.Owner;
        if (_rootTransform == null)
            Log.Warning("Could not find root. CorvelAnimators expecting root transform named Root.", this);
        return _rootTransform;
    }

    public void ToggleRoot(bool isActive) => GetRootTransform()?.Active = isActive;

    // ---- life ----

    protected override void OnEnabled()
    {
        Initialize();
        if (_onEnabledAnimation != null)
            PlayOnEnableAnimation();
        else if (_playAutomatically)
            PlayDefaultAnimation();
    }

    protected override void OnDisabled()
    {
        // Announced before Stop, which sends no notification of its own.
        if (!string.IsNullOrEmpty(CurrentAnimation))
            Notify(OnAnimationEnded, CurrentAnimation);
        Stop();
    }

    protected override void OnDestroyed()
    {
        if (!string.IsNullOrEmpty(CurrentAnimation))
            Notify(OnAnimationDestroyed, CurrentAnimation);
        base.OnDestroyed();
    }
}
