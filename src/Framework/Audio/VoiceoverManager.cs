/*
 * Takes requests to speak and decides, frame by frame, which of them are heard. Play only puts a
 * ManagedVoiceover on the pending list; OnFrame later times what is active, what rests and what is
 * pending, and ProcessVoiceover starts, queues or ignores each one that is due, or lets it
 * interrupt. OnVoiceoverEnded then moves a sequence on to its next line or hands the turn to the
 * queue. These steps share the lists, the cache and _currentVoiceover, and callbacks run in the
 * midst of them, so a loop must allow for a list that changes under it.
 */
using Corvel.Audio;

namespace Corvel.Voiceovers;

/// <summary>Decides when the narrator speaks: what waits, what interrupts, what is left out. Its time is that of the sound.</summary>
public sealed class VoiceoverManager : SingletonComponent<VoiceoverManager>
{
    /// <summary>
    /// Raised for ignored voiceovers too, and again as a sequence goes through its lines.
    /// </summary>
    public static event Action<ManagedVoiceover>? VoiceoverStarted;
    /// <summary>
    /// A sequence raises it once, after its last line or when StopCurrent or an interruption cuts
    /// it short, and not between lines.
    /// </summary>
    public static event Action<ManagedVoiceover>? VoiceoverEnded;
    public static event Action<ManagedVoiceover>? VoiceoverIgnored;
    public event Action? OnQueueEmpty;

    static SoundSource? s_defaultAudioSource;

    /// <summary>
    /// Keys are compared by VoiceoverResource.Equals, so an asset and a copy with the same name and
    /// settings find the same entry. It holds collections that were asked for and whatever is at
    /// rest.
    /// </summary>
    readonly Dictionary<VoiceoverResource, ManagedVoiceover> _cachedVoiceovers = [];
    readonly List<ManagedVoiceover> _pendingVoiceovers = [];
    readonly List<ManagedVoiceover> _activeVoiceovers = [];
    readonly List<ManagedVoiceover> _queuedVoiceovers = [];
    /// <summary>
    /// Those at rest since their last start; asking for one of them again leads to IgnoreVoiceover.
    /// </summary>
    readonly List<ManagedVoiceover> _disabledVoiceovers = [];
    /// <summary>
    /// Holds pending voiceovers whose delay is over while UpdatePending decides on them; they are
    /// not thrown away.
    /// </summary>
    readonly List<ManagedVoiceover> _discardBuffer = [];
    ManagedVoiceover? _currentVoiceover;
    /// <summary>
    /// True when the pause came from the app being away, or when Resume was called while it was
    /// away. FollowApp then resumes on return.
    /// </summary>
    bool _isPausedOnAction;
    double _previousDspTime;
    /// <summary>
    /// Seconds of silence still to keep after an ending. It holds back pending voiceovers, but not
    /// queued ones.
    /// </summary>
    float _postPlaybackDelay;
    /// <summary>
    /// Set on queueing and cleared with OnQueueEmpty, so above zero it means that something has
    /// waited since that event last fired.
    /// </summary>
    int _previousQueuedVoiceoversCount;

    public bool IsEnabled { get; set; } = true;
    public bool IsPaused { get; set; }
    public float DeltaTime { get; private set; }
    public bool IsPlaying
    {
        get
        {
            foreach (var v in _activeVoiceovers)
                if (v.IsPlaying)
                    return true;
            return false;
        }
    }

    public override void Initialize()
    {
        base.Initialize();
        Name = nameof(VoiceoverManager);
        Scenes.SceneLoaded += OnSceneLoaded;
        // Read once. If there is no AudioManager at this moment, requests without a source of
        // their own run their time in silence.
        s_defaultAudioSource = AudioManager.Instance?.NarratorAudioSource;
        // Without this the first frame would count the whole age of the sound clock as its
        // DeltaTime.
        _previousDspTime = Sound.Clock;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Scenes.SceneLoaded -= OnSceneLoaded;
    }

    /// <summary>
    /// Entries are dropped but not destroyed, since one of them may still be speaking or waiting in
    /// a list.
    /// </summary>
    void OnSceneLoaded(Scene scene, bool isAdditive) => _cachedVoiceovers.Clear();

    // ---- asked for ----

    public void Play(
        VoiceoverResource? resource,
        Action<VoiceoverResource?>? onStart = null,
        Action<VoiceoverResource?>? onEnd = null,
        Action<VoiceoverResource?>? onPause = null,
        Action<VoiceoverResource?>? onResume = null,
        Action<VoiceoverResource?>? onInterrupt = null,
        Action<VoiceoverResource?>? onIgnore = null,
        SoundSource? audioSource = null,
        string? localeOverride = null
    )
    {
        // A null or destroyed resource ends the request here, and none of the callbacks run.
        if (CreateManagedVoiceover(resource, audioSource, localeOverride) is not { } managed)
            return;
        // Callbacks are replaced, not added: when a cached collection is asked for again, those of
        // the earlier request are lost.
        managed.OnStart = onStart;
        managed.OnEnd = onEnd;
        managed.OnPause = onPause;
        managed.OnResume = onResume;
        managed.OnInterrupt = onInterrupt;
        managed.OnIgnore = onIgnore;
        // A cached collection may be pending already, and must not be decided on twice. Even
        // without a delay nothing starts here; that waits for UpdatePending.
        if (!_pendingVoiceovers.Contains(managed))
            _pendingVoiceovers.Add(managed);
    }

    /// <summary>
    /// A plain resource gets a new wrapper on each request. A collection gets its cached one back,
    /// as long as that still has its Resource.
    /// </summary>
    ManagedVoiceover? CreateManagedVoiceover(VoiceoverResource? resource, SoundSource? audioSource, string? localeOverride)
    {
        if (resource is not { IsDestroyed: false })
            return null;
        // Must come before the cache lookup: Reset may fill in ResourceName, which is part of the
        // hash that the lookup uses.
        resource.Reset();
        bool isCollection = resource is VoiceoverResourceCollection;
        if (!isCollection || !_cachedVoiceovers.TryGetValue(resource, out var managed) || managed.Resource is null)
        {
            managed = new ManagedVoiceover(resource, localeOverride);
            if (isCollection)
                _cachedVoiceovers[resource] = managed;
        }
        managed.AudioSource = audioSource is { IsDestroyed: false } ? audioSource : s_defaultAudioSource;
        return managed;
    }

    /// <summary>
    /// Empties the lists first and ends the current voiceover last, so that its ending finds nobody
    /// in the queue to start.
    /// </summary>
    public void Stop()
    {
        foreach (var list in (List<ManagedVoiceover>[])[_activeVoiceovers, _pendingVoiceovers, _queuedVoiceovers])
        {
            foreach (var v in list)
                if (list == _activeVoiceovers)
                    v.Stop();
            // The current one is kept from being destroyed, because StopCurrent still has to end
            // it with its callbacks.
            ClearBufferList(list, false, _currentVoiceover);
        }
        StopCurrent();
    }

    /// <summary>
    /// Goes through OnVoiceoverEnded, so callbacks run and the next in the queue begins to speak.
    /// </summary>
    public void StopCurrent()
    {
        if (_currentVoiceover is { } current)
            StopVoiceover(current);
    }

    public void Stop(VoiceoverResource? resource)
    {
        if (resource is null)
        {
            Log.Warning("Passed null resource into Stop()");
            return;
        }
        foreach (var v in _activeVoiceovers)
            if (ReferenceEquals(v.Resource, resource))
                v.Stop();
        foreach (var list in (List<ManagedVoiceover>[])[_activeVoiceovers, _pendingVoiceovers, _queuedVoiceovers])
            Remove(list, resource);
        if (ReferenceEquals(_currentVoiceover?.Resource, resource))
            _currentVoiceover = null;
    }

    static void Remove(List<ManagedVoiceover> list, VoiceoverResource resource) =>
        list.RemoveAll(v => ReferenceEquals(v.Resource, resource));

    public void CancelDelayed(VoiceoverResource resource) => Remove(_pendingVoiceovers, resource);

    public void CancelQueued(VoiceoverResource resource) => Remove(_queuedVoiceovers, resource);

    /// <summary>
    /// Takes the resource out before its turn has come; what already speaks is left alone, and no
    /// callback runs.
    /// </summary>
    public void Cancel(VoiceoverResource resource)
    {
        CancelDelayed(resource);
        CancelQueued(resource);
    }

    public void ClearDelayed() => ClearBufferList(_pendingVoiceovers, false);

    public void ClearQueued() => ClearBufferList(_queuedVoiceovers, false);

    public void ClearCached()
    {
        foreach (var v in _cachedVoiceovers.Values)
            v.Destroy();
        _cachedVoiceovers.Clear();
    }

    public void ClearSpecificVOFromCache(VoiceoverResource voResource)
    {
        if (_cachedVoiceovers.Remove(voResource, out var v))
            v.Destroy();
    }

    /// <summary>
    /// Destroys what the list holds and empties it. A cached entry is only destroyed when it leaves
    /// the cache as well, since the cache would otherwise hand out a destroyed wrapper. The kept
    /// one leaves the list, but lives on.
    /// </summary>
    void ClearBufferList(List<ManagedVoiceover> list, bool removeFromCache, ManagedVoiceover? kept = null)
    {
        foreach (var v in list)
        {
            if (v.Resource is not { } resource || v == kept)
                continue;
            bool isCached = _cachedVoiceovers.ContainsKey(resource);
            if (isCached && removeFromCache)
                _cachedVoiceovers.Remove(resource);
            if (!isCached || removeFromCache)
                v.Destroy();
        }
        list.Clear();
    }

    /// <summary>
    /// Bypasses OnVoiceoverEnded, so nothing from the queue starts while everything is being torn
    /// down.
    /// </summary>
    public void UnloadAllVoiceovers(bool unloadUnusedAssets)
    {
        _currentVoiceover?.Stop();
        _currentVoiceover?.Destroy();
        _currentVoiceover = null;
        foreach (
            var list in (List<ManagedVoiceover>[])
                [_discardBuffer, _activeVoiceovers, _pendingVoiceovers, _disabledVoiceovers, _queuedVoiceovers]
        )
            ClearBufferList(list, true);
        // Comes after the lists, to destroy cached entries that stood in none of them. Only then
        // are the references gone that could keep assets in use.
        ClearCached();
        if (unloadUnusedAssets)
            Assets.ReleaseUnused();
    }

    /// <summary>
    /// Looks for the name of the clip, not of the resource. The first match wins, with active ones
    /// before pending and pending before queued.
    /// </summary>
    ManagedVoiceover? FindVoiceoverFromAnyCollection(string clipName) =>
        _activeVoiceovers
            .Concat(_pendingVoiceovers)
            .Concat(_queuedVoiceovers)
            .FirstOrDefault(v => v.Resource?.AudioClip is { } clip && clip.Name == clipName);

    public void AddCallback(
        string clipName,
        Action<VoiceoverResource?>? onStart = null,
        Action<VoiceoverResource?>? onEnd = null,
        Action<VoiceoverResource?>? onPause = null,
        Action<VoiceoverResource?>? onResume = null,
        Action<VoiceoverResource?>? onInterrupt = null
    )
    {
        if (FindVoiceoverFromAnyCollection(clipName) is not { } v)
        {
            Log.Warning("The VO: " + clipName + " is not currently playing, pending, or queued. VO OnEnd fired immediately.");
            // Lets a caller that waits for the end go on, though there is nothing to wait for. It
            // must therefore accept null.
            onEnd?.Invoke(null);
            return;
        }
        v.OnStart += onStart;
        v.OnEnd += onEnd;
        v.OnPause += onPause;
        v.OnResume += onResume;
        v.OnInterrupt += onInterrupt;
    }

    public void RemoveCallback(
        string clipName,
        Action<VoiceoverResource?>? onStart = null,
        Action<VoiceoverResource?>? onEnd = null,
        Action<VoiceoverResource?>? onPause = null,
        Action<VoiceoverResource?>? onResume = null,
        Action<VoiceoverResource?>? onInterrupt = null
    )
    {
        if (FindVoiceoverFromAnyCollection(clipName) is not { } v)
            return;
        // Takes away only delegates equal to those added, so a caller has to keep the one it
        // passed to AddCallback.
        v.OnStart -= onStart;
        v.OnEnd -= onEnd;
        v.OnPause -= onPause;
        v.OnResume -= onResume;
        v.OnInterrupt -= onInterrupt;
    }

    public void ClearCallbacks(VoiceoverResource resource)
    {
        ArgumentNullException.ThrowIfNull(resource);
        foreach (var member in resource is VoiceoverResourceCollection collection ? collection.Voiceovers : [resource])
            if (!ReferenceEquals(member, null))
                FindVoiceoverFromAnyCollection(member.Name)?.ClearCallbacks();
    }

    // ---- each frame ----

    protected override void OnFrame()
    {
        // Measured before the check for a pause, so that time spent paused is not added in one
        // leap after Resume.
        double now = Sound.Clock;
        DeltaTime = (float)(now - _previousDspTime);
        _previousDspTime = now;
        if (IsPaused)
            return;
        // Active ones go first: an ending frees the turn and sets _postPlaybackDelay before
        // UpdatePending decides who may speak.
        UpdateActive();
        UpdateDisabled();
        UpdatePending();
    }

    void UpdateActive()
    {
        for (int i = 0; i < _activeVoiceovers.Count; i++)
        {
            var v = _activeVoiceovers[i];
            v.PlaybackTime += DeltaTime;
            // A disabled manager ends everything at its next frame instead of waiting, so callers
            // still hear of the end.
            if (IsEnabled && v.PlaybackTime < v.PlaybackDuration)
                continue;
            if (!IsEnabled)
                v.Stop();
            OnVoiceoverEnded(v, false);
            // The ended one has left the list and the next has moved into its place, so that place
            // is looked at again. With three active and the one at 1 ended, the former 2 now
            // stands at 1. A sequence that went on may stand here again itself, and is then passed
            // over.
            if (i < _activeVoiceovers.Count && _activeVoiceovers[i] != v)
                i--;
        }
    }

    void UpdateDisabled()
    {
        // Runs backwards, so that RemoveAt moves only entries that were already looked at.
        for (int i = _disabledVoiceovers.Count - 1; i >= 0; i--)
        {
            var v = _disabledVoiceovers[i];
            v.DisableTime += DeltaTime;
            // The rest is counted from the start, so it spans the playback too: 2 s of speech and
            // 5 s of rest block it for 7 s. DeltaTime is added on the right because this frame's
            // share is already in DisableTime.
            if (IsEnabled && v.DisableTime < v.PlaybackDuration + v.DisableDuration + DeltaTime)
                continue;
            _disabledVoiceovers.RemoveAt(i);
            if (v.Resource is { } resource)
                _cachedVoiceovers.Remove(resource);
        }
    }

    void UpdatePending()
    {
        // While this silence lasts, the delays of pending voiceovers do not run down either.
        _postPlaybackDelay = MathF.Max(0, _postPlaybackDelay - DeltaTime);
        if (_postPlaybackDelay > 0)
            return;
        for (int i = 0; i < _pendingVoiceovers.Count; i++)
        {
            var v = _pendingVoiceovers[i];
            v.DelayTime += DeltaTime;
            // The time counted before this frame must have reached the delay. With a delay of 1 s
            // and frames of 0.4 s the sum goes 0.4, 0.8, 1.2, and only 1.6 passes 1 + 0.4. With no
            // delay the first frame is enough.
            if (IsEnabled && v.DelayTime < v.DelayDuration + DeltaTime)
                continue;
            _discardBuffer.Add(v);
        }
        // Decided on in a second loop, because ProcessVoiceover runs callbacks that may add to the
        // pending list or clear it.
        for (int i = 0; i < _discardBuffer.Count; i++)
        {
            if (_pendingVoiceovers.Remove(_discardBuffer[i])) // else a callback has called it off
                ProcessVoiceover(_discardBuffer[i]);
        }
        _discardBuffer.Clear();
    }

    // ---- decisions ----

    void ProcessVoiceover(ManagedVoiceover? v)
    {
        if (v?.Resource is not { } resource)
            return;
        // Rest comes before all else: neither force nor priority gets past it.
        if (_disabledVoiceovers.Contains(v))
        {
            IgnoreVoiceover(v);
            return;
        }
        if (_currentVoiceover is { IsPlaying: true } current)
        {
            // Being queueable outweighs priority and force, so even a VeryHigh voiceover waits its
            // turn if it may be queued.
            if (v != current && resource.IsQueueable)
                QueueVoiceover(v);
            else if (current.Resource is { } speaking)
            {
                // Priority must be strictly higher: High (1000) interrupts Medium (0), but Medium
                // does not interrupt Medium unless forced. A resource never interrupts itself.
                if ((resource.Priority > speaking.Priority || v.IsForced) && !ReferenceEquals(resource, speaking))
                    InterruptVoiceover(v);
                else
                    IgnoreVoiceover(v);
            }
        }
        else
            StartVoiceover(v);
    }

    void StartVoiceover(ManagedVoiceover? v)
    {
        if (v is null)
            return;
        // The member has to be picked before AudioClip is read below, as the clip depends on it.
        if (v.Resource is RandomVoiceover random)
            random.Current = random.Next;
        // With nothing to say it is ignored, which still reports a start and an end, so callers
        // and the queue go on.
        if (v.Resource?.AudioClip is not { } clip)
        {
            IgnoreVoiceover(v);
            return;
        }
        _currentVoiceover = v;
        if (!_activeVoiceovers.Contains(v))
            _activeVoiceovers.Add(v);
        v.Reset();
        // When disabled or without a source no sound is played, but the voiceover still counts as
        // started and UpdateActive ends it.
        if (IsEnabled && v.AudioSource is { IsDestroyed: false } source)
        {
            source.Clip = clip;
            // With voiceovers switched off it plays at volume 0, so its timing and callbacks stay
            // the same.
            source.Volume = AudioManager.Present is { IsVOEnabled: false } ? 0 : 1;
            v.Play();
            // A start can happen during a pause, for example when StopCurrent lets the queue move
            // on. It then waits for Resume with the others.
            if (IsPaused)
                v.Pause();
        }
        OnVoiceoverStarted(v);
    }

    void OnVoiceoverStarted(ManagedVoiceover v)
    {
        VoiceoverStarted?.Invoke(v);
        v.OnStarted();
        if (v.DisableDuration > 0)
            DisableVoiceover(v);
    }

    /// <summary>
    /// Puts the voiceover to rest. For a random one in Individual mode only the member just picked
    /// rests, under a wrapper of its own, and the others stay free.
    /// </summary>
    void DisableVoiceover(ManagedVoiceover v)
    {
        var entry = v.Resource is RandomVoiceover { DisableMode: DisableDurationMode.Individual, Current: { } member }
            ? CreateManagedVoiceover(member, null, null)!
            : v;
        if (_disabledVoiceovers.Contains(entry))
            return; // its rest runs on, however often it is asked for
        entry.DisableTime = 0;
        _disabledVoiceovers.Add(entry);
        // While it is cached, ClearBufferList does not destroy it and OnVoiceoverEnded does not
        // reset it. UpdateDisabled takes it out again.
        if (entry.Resource is { } resource)
            _cachedVoiceovers.TryAdd(resource, entry);
    }

    /// <summary>Never heard, but who waits for it goes on.</summary>
    void IgnoreVoiceover(ManagedVoiceover v)
    {
        VoiceoverIgnored?.Invoke(v);
        v.OnIgnored();
        OnVoiceoverStarted(v);
        if (v != _currentVoiceover || !v.IsPlaying || v.Resource is VoiceoverSequence) // else it is heard already, and ends with that
            OnVoiceoverEnded(v, false);
    }

    void InterruptVoiceover(ManagedVoiceover v)
    {
        if (_currentVoiceover is { } current)
        {
            // The callback may itself have stopped the current voiceover, so it is ended only if
            // it still has the turn.
            current.OnInterrupted();
            if (_currentVoiceover == current)
                StopVoiceover(current, true);
        }
        StartVoiceover(v);
    }

    void StopVoiceover(ManagedVoiceover v, bool isInterrupted = false)
    {
        v.Stop();
        OnVoiceoverEnded(v, true, isInterrupted);
    }

    /// <summary>
    /// Every list lets go of the voiceover and the turn is given up before any listener runs.
    /// wasRequested keeps a stopped sequence from going on to its next line; isInterrupted keeps
    /// the queue from starting beside the voiceover that interrupts.
    /// </summary>
    void OnVoiceoverEnded(ManagedVoiceover? v, bool wasRequested, bool isInterrupted = false)
    {
        if (v is null)
            return;
        _postPlaybackDelay = v.PostPlaybackDelayDuration;
        _activeVoiceovers.Remove(v);
        _pendingVoiceovers.Remove(v);
        _queuedVoiceovers.Remove(v);
        if (v.Resource is not { } resource || !_cachedVoiceovers.ContainsKey(resource))
            v.Reset();
        if (_currentVoiceover == v)
            _currentVoiceover = null;
        if (v.Resource is VoiceoverSequence sequence)
        {
            // After its last line a sequence leaves the cache, so the next request gets a new
            // wrapper.
            if (sequence.IsCurrentLast)
                _cachedVoiceovers.Remove(sequence);
            else if (!wasRequested && sequence.Next is not null)
            {
                // Stopped first, then moved on, then decided on like any other. The return below
                // skips OnEnded and the queue, since the sequence as a whole is not over.
                v.Stop();
                sequence.GoOn();
                ProcessVoiceover(v);
                return;
            }
        }
        v.OnEnded();
        VoiceoverEnded?.Invoke(v);
        // Goes back to the first line only after the listeners have run, so that one cut short
        // does not begin in the middle next time.
        if (v.Resource is VoiceoverSequence over)
            over.Reset();
        if (!isInterrupted) // else the turn is taken, and who waits waits on
            ProcessVoiceoverQueue();
    }

    void QueueVoiceover(ManagedVoiceover v)
    {
        _queuedVoiceovers.Add(v);
        _previousQueuedVoiceoversCount = _queuedVoiceovers.Count;
    }

    void ProcessVoiceoverQueue()
    {
        if (_queuedVoiceovers.Count > 0)
        {
            if (IsPlaying)
                return;
            // Starts directly, without ProcessVoiceover, so rest and priority are not weighed
            // again. If it has no clip, its ending calls this method again for the one after it.
            var next = _queuedVoiceovers[0];
            _queuedVoiceovers.RemoveAt(0);
            StartVoiceover(next);
        }
        else if (_previousQueuedVoiceoversCount >= 1)
        {
            // Reached when the last queued voiceover has ended, not when it left the queue.
            // Clearing the count first makes the event fire once for each time the queue was used.
            _previousQueuedVoiceoversCount = 0;
            OnQueueEmpty?.Invoke();
        }
    }

    // ---- pause ----

    static bool IsAway => !App.HasFocus || App.IsPaused;

    /// <summary>Whether nobody had paused her before: who did lets her go on.</summary>
    public bool Pause()
    {
        // A pause made by the app being away does not count as somebody's pause, so the caller
        // still gets true.
        bool wasPaused = IsPaused && !_isPausedOnAction;
        IsPaused = true;
        // An explicit pause takes over from the app's, so coming back does not undo it.
        _isPausedOnAction = false;
        // Works on a copy, because OnPaused may run callbacks that change the list.
        foreach (var v in _activeVoiceovers.ToArray())
        {
            if (v.AudioSource is not { IsDestroyed: false })
                continue;
            v.Pause();
            v.OnPaused();
        }
        return !wasPaused;
    }

    public void Resume()
    {
        _isPausedOnAction = IsAway; // then she goes on when the program is back
        if (_isPausedOnAction)
            return;
        IsPaused = false;
        foreach (var v in _activeVoiceovers.ToArray())
        {
            if (v.AudioSource is not { IsDestroyed: false })
                continue;
            v.Resume();
            v.OnResumed();
        }
    }

    protected override void OnAppFocus(bool hasFocus) => FollowApp();

    protected override void OnAppPaused(bool isPaused) => FollowApp();

    /// <summary>
    /// Focus and pause may both report the same departure; the second finds IsPaused set and does
    /// nothing. A pause made by a caller stays in force on return.
    /// </summary>
    void FollowApp()
    {
        if (!IsAway)
        {
            if (_isPausedOnAction)
                Resume();
        }
        else if (!IsPaused)
        {
            Pause();
            // Must follow Pause, which clears this flag.
            _isPausedOnAction = true;
        }
    }
}
