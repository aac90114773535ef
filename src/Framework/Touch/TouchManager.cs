/*
 * Turns the fingers of each frame into calls on the registered handlers. A finger that comes down
 * goes through `HandleTouchEvent` to `Offer`, which walks the sorted hits until a swallowing
 * handler takes it; `TryGive` records the claim in the handler's own `Claims`, and `Tell` sends
 * moves and the end to the claimants. Fingers that cannot be given yet go to `EarlyFingers`, while
 * `OfferAwaiting` serves things that came under a finger later. Handlers may add, remove or cancel
 * others from within their callbacks, so a loop that calls them has to bear a changing list.
 */
namespace Corvel.TouchInput;

/// <summary>The one place where fingers enter the game. It finds what lies under them, through all cameras, and offers them around.</summary>
public sealed class TouchManager : SingletonComponent<TouchManager>
{
    const string Tag = "TouchManager";

    public event Action<TouchEvent>? OnTouchBegan;
    public event Action<TouchEvent>? OnTouchMoved;
    public event Action<TouchEvent>? OnTouchEnded;

    /// <summary>A finger that nobody wanted.</summary>
    public event Action<TouchEvent>? OnTouchMissed;

    readonly List<Camera> _cameras = [];
    readonly List<TouchHandler> _touchHandlers = [];
    /// <summary>
    /// Those that were given a finger. One that cancelled its touches by itself can still stand
    /// here with no claims, so `Claims` decides who holds what, not this list.
    /// </summary>
    readonly List<TouchHandler> _activeTouchHandlers = [];
    readonly List<TouchHandler> _activeTouchHandlersToRemove = [];
    readonly List<TouchHandler> _allowedTouchHandlers = [];
    readonly Dictionary<SceneObject, TouchHandler> _owners = [];
    /// <summary>
    /// By finger id. An entry outlives the claim: it stays when the handler loses the finger and
    /// goes only when a finger with that id comes down anew or touches are switched off.
    /// `OfferAwaiting` relies on that.
    /// </summary>
    readonly Dictionary<int, TouchHandler> _lastTakers = [];
    readonly Dictionary<int, List<TouchHit>> _previousTouchHits = [];
    /// <summary>
    /// Shared buffer for the physics queries; each result has to be read out before the next query
    /// fills it.
    /// </summary>
    readonly List<Hit> _found = [];
    readonly EarlyFingers _early;
    bool _isHandlingTouches = true;

    public TouchManager() => _early = new EarlyFingers(this);

    /// <summary>
    /// Counts by index in `Inputs`: with 5, the fingers at 0 to 4 are heard and a sixth is passed
    /// over.
    /// </summary>
    public int MaxTouchesCount { get; set; } = 5;
    public bool IsHandlingTouches
    {
        get => _isHandlingTouches;
        set => SetIsHandlingTouches(value);
    }
    public IReadOnlyDictionary<int, List<TouchHit>> PreviousTouchHits => _previousTouchHits;
    public IReadOnlyList<TouchHandler> AllowedTouchHandlers => _allowedTouchHandlers;
    public IReadOnlyDictionary<SceneObject, TouchHandler> Owners => _owners;

    public void SetIsHandlingTouches(bool isHandling)
    {
        if (_isHandlingTouches && !isHandling)
        {
            CancelAllTouches();
            _lastTakers.Clear(); // nobody hears of new fingers now
        }
        _isHandlingTouches = isHandling;
    }

    public override void Initialize()
    {
        base.Initialize();
        // The main camera is only a fallback for when nobody has added one before.
        if (_cameras.Count == 0 && Camera.Main is { } main)
            _cameras.Add(main);
    }

    public override void Clear()
    {
        base.Clear();
        _activeTouchHandlers.Clear();
        _activeTouchHandlersToRemove.Clear();
        _touchHandlers.Clear();
        _owners.Clear();
    }

    // ---- who takes part ----

    public void AddTouchHandler(TouchHandler handler)
    {
        // Clears old claims and, above all, a pending removal: a handler taken out and put back
        // within one frame would otherwise be dropped from the active ones when the update ends.
        if (!_touchHandlers.Contains(handler))
            Forget(handler); // it may have been removed with a finger on it
        // One handler for each object: `TryAdd` turns away a second one for the same owner, and
        // the first keeps its place.
        if (handler.Delegate?.Owner is not { } owner || _touchHandlers.Contains(handler) || !_owners.TryAdd(owner, handler))
            return;
        handler.Registered = owner;
        _touchHandlers.Add(handler);
    }

    public void RemoveTouchHandler(TouchHandler handler)
    {
        // `Registered` stays set after removal, so by now another handler may stand under that
        // owner; its entry must not be taken out.
        if (handler.Registered is { } owner && _owners.GetValueOrDefault(owner) == handler)
            _owners.Remove(owner);
        // The finger on it is not cut off at once: the handler still hears of it until the end of
        // `UpdateTouchInput`, where `Forget` drops the claims without a cancel.
        if (_activeTouchHandlers.Contains(handler) && !_activeTouchHandlersToRemove.Contains(handler))
            _activeTouchHandlersToRemove.Add(handler);
        // If it stayed in this list, `IsOpen` would remain false and everybody else would be shut
        // out by a handler that is gone.
        _allowedTouchHandlers.Remove(handler);
        _touchHandlers.Remove(handler);
    }

    public void AddCamera(Camera camera)
    {
        if (!_cameras.Contains(camera))
            _cameras.Add(camera);
    }

    public void RemoveCamera(Camera camera) => _cameras.Remove(camera);

    public bool HasCamera(Camera camera) => _cameras.Contains(camera);

    /// <summary>While anybody stands in this list, nobody else gets new fingers.</summary>
    public void AddToAllowableTouches(TouchHandler handler)
    {
        if (!_allowedTouchHandlers.Contains(handler))
            _allowedTouchHandlers.Add(handler);
    }

    public void AddToAllowableTouches(IEnumerable<TouchHandler> handlers)
    {
        foreach (var handler in handlers)
            AddToAllowableTouches(handler);
    }

    public void RemoveFromAllowableTouches(TouchHandler handler) => _allowedTouchHandlers.Remove(handler);

    public void RemoveFromAllowableTouches(IEnumerable<TouchHandler> handlers)
    {
        foreach (var handler in handlers)
            _allowedTouchHandlers.Remove(handler);
    }

    public void ClearAllowableTouches() => _allowedTouchHandlers.Clear();

    public void CancelAllTouches()
    {
        _early.Clear();
        using var lease = Pooled<TouchHandler>.Borrow(out var all);
        // A copy, because a cancelled handler may register or remove others, which would break a
        // loop over the list itself.
        all.AddRange(_touchHandlers);
        foreach (var handler in all)
            Cancel(handler);
    }

    /// <summary>Whoever holds this thing or a part of it loses it; all others keep what they hold.</summary>
    public void CancelTouches(SceneObject thing)
    {
        // Runs backwards and checks the index again, since one cancel can take several out: if
        // three were active and the call for index 2 removes two of them, index 1 no longer exists
        // and is skipped.
        for (int i = _activeTouchHandlers.Count - 1; i >= 0; i--)
            if (i < _activeTouchHandlers.Count && _activeTouchHandlers[i] is var handler && IsPartOf(handler, thing))
                Cancel(handler);
    }

    /// <summary>Hands that only rest on something lose it; whoever does something with a thing keeps it.</summary>
    public void CancelRestingTouches()
    {
        for (int i = _activeTouchHandlers.Count - 1; i >= 0; i--)
            if (i < _activeTouchHandlers.Count && _activeTouchHandlers[i] is { IsOnlyRestedOn: true } handler)
                Cancel(handler);
    }

    static bool IsPartOf(TouchHandler handler, SceneObject thing) =>
        handler.Registered is { IsDestroyed: false } owner && (owner == thing || owner.Transform.IsUnder(thing.Transform));

    void Cancel(TouchHandler handler)
    {
        try
        {
            if (!IsGone(handler))
                handler.CancelAllTouches();
        }
        catch (Exception e)
        {
            Log.Exception(e, handler.Registered);
        }
        // Comes after the try, so that a handler that throws halfway still ends with no claims and
        // outside the active list.
        Forget(handler);
    }

    /// <summary>Its object was destroyed, and nobody took it out.</summary>
    static bool IsGone(TouchHandler handler) => handler.Registered is { IsDestroyed: true };

    void Forget(TouchHandler handler)
    {
        handler.Claims.Clear();
        _activeTouchHandlers.Remove(handler);
        _activeTouchHandlersToRemove.Remove(handler);
    }

    /// <summary>A finger that comes down is held by nobody: who still claims it never heard that it had left.</summary>
    void EndOldClaims(in TouchEvent evt)
    {
        // With a new press the ban on getting a lost finger back ends.
        _lastTakers.Remove(evt.FingerId);
        for (int i = _touchHandlers.Count - 1; i >= 0; i--)
        {
            if (i >= _touchHandlers.Count || !_touchHandlers[i].Claims.ContainsKey(evt.FingerId))
                continue; // a handler may have left during the call
            var handler = _touchHandlers[i];
            if (!IsGone(handler))
                Guard(handler, evt with { Phase = FingerPhase.Canceled });
            // The claim goes only after the call, and also when the object is gone or the call
            // failed; otherwise `Offer` would pass this handler over as one that already has the
            // finger.
            handler.Claims.Remove(evt.FingerId);
        }
    }

    /// <summary>Whether something has this finger for itself.</summary>
    public bool IsTaken(int fingerId)
    {
        // Handlers that do not swallow are left out on purpose: a finger held only by such ones
        // still counts as idle and may be given to something else.
        foreach (var handler in _activeTouchHandlers)
            if (handler.SwallowsTouches && handler.Claims.ContainsKey(fingerId))
                return true;
        return _early.HasTaken(fingerId);
    }

    /// <summary>
    /// A finger that is down and holds nothing, because what it held went its own way, goes on with this thing where that is meant, as
    /// long as nobody holds that.
    /// </summary>
    public void OfferIdleFingers(SceneObject owner, Predicate<TouchEvent> isMeant)
    {
        // `Claims` is checked once, before the loop. If two idle fingers are meant, the second one
        // also reaches `TryGive`, and the handler's own rules for two hands decide between them.
        if (!_isHandlingTouches || !_owners.TryGetValue(owner, out var handler) || handler.Claims.Count > 0 || !IsAllowed(handler))
            return;
        for (int i = 0; i < Math.Min(Inputs.FingerCount, MaxTouchesCount); i++)
            if (IsIdle(Inputs.GetFinger(i), out var evt) && isMeant(evt))
                TryGive(handler, evt);
    }

    /// <summary>What the finger carries works on another thing: that has the finger as well, as if it came down there now.</summary>
    public void Share(TouchHandler carried, SceneObject other)
    {
        // The carrier keeps its claim, so from now on `Tell` reports the finger to both.
        if (_owners.TryGetValue(other, out var handler) && IsAllowed(handler))
            TryGive(handler, carried.Latest with { Phase = FingerPhase.Began });
    }

    /// <param name="evt">As if it came down now.</param>
    bool IsIdle(in Finger finger, out TouchEvent evt)
    {
        // Marked `Began` although the finger has been down for a while, because the handler takes
        // it through the same path as a fresh press. The movement is zero, so nothing jumps by
        // what the finger did before.
        evt = new TouchEvent(finger.Id, Confine(finger.Position), default, finger.Seconds, finger.TapCount, FingerPhase.Began);
        return finger.Phase is FingerPhase.Moved or FingerPhase.Stationary && !IsTaken(finger.Id);
    }

    /// <summary>
    /// Who was there first has what came to stand under the finger, unless that would have been something else's. Who has lost it
    /// does not get it back without lifting the finger.
    /// </summary>
    void OfferAwaiting()
    {
        // `HasStopped` compares with the place seen at the last call, so it has to run for each
        // waiting handler in each frame; `|=` evaluates it also when the answer is already true. A
        // thing seen at x 100 and then at 100.4 is still, one that went on to 103 is not.
        bool isAwaited = false;
        foreach (var handler in _touchHandlers)
            if (handler.AwaitsFinger && !IsGone(handler))
                isAwaited |= handler.HasStopped(SeenAt(handler.Registered!));
        for (int i = 0; isAwaited && _isHandlingTouches && i < Math.Min(Inputs.FingerCount, MaxTouchesCount); i++)
            if (
                IsIdle(Inputs.GetFinger(i), out var evt)
                && FindFirst(FindHits(evt)) is { AwaitsFinger: true, IsStill: true } first
                && _lastTakers.GetValueOrDefault(evt.FingerId) != first
            )
                TryGive(first, evt);
    }

    TouchHandler? FindFirst(List<TouchHit> hits)
    {
        // The list has to be fresh from `FindHits`: only registered objects get into it, and the
        // indexer throws for one that has left since.
        foreach (var hit in hits)
            if (_owners[hit.ColliderTransform.Owner] is { IsEnabled: true, SwallowsTouches: true } handler && IsAllowed(handler))
                return handler;
        return null;
    }

    bool IsAllowed(TouchHandler handler) => IsOpen || _allowedTouchHandlers.Contains(handler);

    internal Vector2 SeenAt(SceneObject thing)
    {
        // The first screen camera whose mask has the layer decides, in the order in which they
        // were added. Without one the result is (0, 0).
        foreach (var camera in _cameras)
            if (camera is { IsDestroyed: false, IsRunning: true, Target: null } && camera.Mask.Has(thing.Layer))
                return (Vector2)camera.WorldToScreen(thing.Transform.Position);
        return default;
    }

    /// <summary>
    /// Throws for a finger id that was never looked up. The list is the live one, refilled at the
    /// next search for that finger, so copy what has to last.
    /// </summary>
    public List<TouchHit> GetRaycastHitsList(int fingerId) => _previousTouchHits[fingerId];

    // ---- each frame ----

    protected override void OnFrame()
    {
        if (!_isHandlingTouches)
            return;
        // First the events of this frame, then the offers: a finger that was lifted or taken just
        // now is no longer idle when `OfferAwaiting` looks.
        UpdateTouchInput(null);
        OfferAwaiting();
    }

    public void UpdateTouchInput(Func<TouchEvent, TouchEvent>? eventModifier)
    {
        try
        {
            for (int i = 0; i < Math.Min(Inputs.FingerCount, MaxTouchesCount) && _isHandlingTouches; i++)
            {
                var finger = Inputs.GetFinger(i);
                // A press outside all cameras becomes a cancel, so it is offered to nobody. This
                // needs the raw position, as the confined one has already been pulled inside.
                var phase =
                    finger.Phase == FingerPhase.Began && !IsInAnyCamera(_cameras, finger.RawPosition) ? FingerPhase.Canceled : finger.Phase;
                var evt = new TouchEvent(finger.Id, Confine(finger.Position), finger.Movement, finger.Seconds, finger.TapCount, phase);
                HandleTouchEvent(eventModifier is null ? evt : eventModifier(evt));
            }
        }
        catch (ArgumentException e)
        {
            // The fingers after the failing one are left out for this frame, but the steps below
            // still run, so pending removals do not pile up.
            Zizorada.LogError(Tag, e.Message);
        }
        if (_isHandlingTouches)
            _early.Advance();
        // Backwards, because `Forget` takes the entry out of this same list.
        for (int i = _activeTouchHandlersToRemove.Count - 1; i >= 0; i--)
            Forget(_activeTouchHandlersToRemove[i]);
    }

    // ---- fingers that come too early ----

    /// <summary>Whether fingers may begin anywhere.</summary>
    internal bool IsOpen => _allowedTouchHandlers.Count == 0;

    /// <summary>
    /// Stricter than what a press asks for: a handler with any claim at all, even from a finger
    /// that only rests, does not count as free here.
    /// </summary>
    internal static bool MayTake(TouchHandler handler) => handler.Claims.Count == 0 && IsInPlace(handler);

    internal static bool IsInPlace(TouchHandler handler) =>
        handler.IsEnabled && handler.Registered is { IsDestroyed: false } owner && owner.Get<Collider>() is { IsActiveAndEnabled: true };

    internal bool HoldsAnything(int fingerId)
    {
        // Unlike `IsTaken`, this counts handlers that do not swallow and leaves the early fingers
        // out.
        foreach (var handler in _activeTouchHandlers)
            if (handler.Claims.ContainsKey(fingerId))
                return true;
        return false;
    }

    /// <summary>Whether it may have this finger where it came down, or has gone elsewhere since.</summary>
    internal bool IsReached(TouchHandler handler, in TouchEvent evt)
    {
        // Uses the registered object and its collider unchecked, so `IsInPlace` has to hold before
        // the call. Only the first screen camera that has the layer is asked; the others do not
        // count even if it says no.
        var owner = handler.Registered!;
        foreach (var camera in _cameras)
            if (camera is { IsDestroyed: false, IsRunning: true, Target: null } && camera.Mask.Has(owner.Layer))
                return Distance(owner.Get<Collider>()!.Bounds, PointIn(camera, evt)) <= handler.Reach;
        return false;
    }

    /// <summary>To one thing, or as if it came down only now.</summary>
    internal bool GiveLate(in TouchEvent evt, TouchHandler? meant)
    {
        if (meant is null)
            return Offer(evt);
        // Called for its effect: it brings `PreviousTouchHits` up to date for this finger, as
        // `Offer` does on the other path.
        FindHits(evt);
        return TryGive(meant, evt);
    }

    void RememberEarly(in TouchEvent evt)
    {
        // If a swallowing handler has the finger, it is remembered only when that one covers
        // things for a moment (`KeepsFingersWaiting`); otherwise the matter is settled. A finger
        // that nobody took passes this test, since the keeper is null.
        var keeper = IsTaken(evt.FingerId) ? _lastTakers.GetValueOrDefault(evt.FingerId) : null;
        if (!_isHandlingTouches || keeper is { KeepsFingersWaiting: false })
            return;
        // With the allowed list in force or a keeper on the finger, no thing is named yet. Only in
        // the open case is one sought, and its place on the screen is noted along with it.
        if (!IsOpen || keeper is not null)
            _early.Remember(evt, keeper);
        else if (FindWaiting(evt) is { } thing)
            _early.Remember(evt, thing, SeenAt(thing.Registered!));
    }

    /// <summary>The foremost thing there, if it may not be taken yet.</summary>
    TouchHandler? FindWaiting(in TouchEvent evt)
    {
        TouchHandler? first = null;
        TouchHit foremost = default;
        float least = 0;
        foreach (var camera in _cameras)
        {
            if (camera is not { IsDestroyed: false, IsRunning: true, Target: null })
                continue;
            var point = PointIn(camera, evt);
            foreach (var (owner, handler) in _owners)
            {
                if (!handler.TakesEarlyFinger || owner.IsDestroyed || !owner.ActiveInScene || !camera.Mask.Has(owner.Layer))
                    continue;
                // The collider may be switched off here, unlike in `OfferBeside`: a thing that
                // cannot be touched yet is just what is sought.
                if (owner.Get<Collider>() is not { } shape || Distance(shape.Bounds, point) is var beside && beside > handler.Reach)
                    continue;
                var hit = new TouchHit(owner.Transform, owner.Transform.Position.Z, evt.FingerId, handler.Priority);
                // Nearness comes before priority. A thing at distance 0 beats one at 2 whatever
                // their priorities; of two at 0, the smaller `TouchPriority` wins, then the
                // smaller Z.
                if (first is null || beside < least || beside == least && hit.CompareTo(foremost) < 0)
                    (first, foremost, least) = (handler, hit, beside);
            }
        }
        // Null also when the foremost thing could be taken now: `Offer` has asked it already, so
        // waiting would bring nothing. The one behind it is not tried instead.
        return first is null || first.Claims.ContainsKey(evt.FingerId) || MayTake(first) ? null : first;
    }

    public static bool IsInAnyCamera(List<Camera> cameras, Vector2 point)
    {
        ArgumentNullException.ThrowIfNull(cameras);
        // Left and bottom edges belong to the rectangle, right and top do not: with X 0 and width
        // 100, 99.9 is inside and 100 is not. So a point on the border of two cameras side by side
        // lies in only one.
        foreach (var camera in cameras)
            if (
                camera != null
                && camera.ScreenRect is var r
                && r.X <= point.X
                && point.X < r.X + r.Width
                && r.Y <= point.Y
                && point.Y < r.Y + r.Height
            )
                return true;
        return false;
    }

    Vector2 Confine(Vector2 position)
    {
        // Starts inside out, so that the first camera sets all four sides. If no camera runs, left
        // stays greater than right and the position is returned unchanged. With cameras over 0 to
        // 100 and 100 to 200, an x of 230 becomes 200.
        float left = float.MaxValue;
        float bottom = float.MaxValue;
        float right = float.MinValue;
        float top = float.MinValue;
        foreach (var camera in _cameras)
        {
            if (camera is not { IsDestroyed: false, IsRunning: true })
                continue;
            var r = camera.ScreenRect;
            left = MathF.Min(left, r.X);
            bottom = MathF.Min(bottom, r.Y);
            right = MathF.Max(right, r.X + r.Width);
            top = MathF.Max(top, r.Y + r.Height);
        }
        return left > right ? position : new Vector2(Numbers.Clamp(position.X, left, right), Numbers.Clamp(position.Y, bottom, top));
    }

    void HandleTouchEvent(TouchEvent evt)
    {
        // The early fingers hear each event before the handlers do, resting ones included, which
        // go no further than the switch.
        _early.Hear(evt);
        switch (evt.Phase)
        {
            case FingerPhase.Ended:
                OnTouchEnded.InvokeEach(evt);
                break;
            case FingerPhase.Moved:
                OnTouchMoved.InvokeEach(evt);
                break;
            case FingerPhase.Began:
                OnTouchBegan.InvokeEach(evt);
                // While this holds, a new finger is not offered, only noted. Old claims on its id
                // still have to end here, because `Offer`, which does that otherwise, is not
                // reached.
                if (_early.ComeFirst)
                {
                    EndOldClaims(evt);
                    _early.Remember(evt, null);
                    return;
                }
                Offer(evt);
                RememberEarly(evt);
                return;
            case FingerPhase.Stationary:
                return;
        }
        // Only moved, ended and canceled fingers get here; a cancel raises no public event of its
        // own.
        Tell(evt);
    }

    /// <summary>Of a finger that moves or goes; those hear it that hold it.</summary>
    internal void Tell(in TouchEvent evt)
    {
        bool isTested = false;
        for (int i = _activeTouchHandlers.Count - 1; i >= 0; i--)
        {
            if (i >= _activeTouchHandlers.Count)
                continue; // a handler may have left during the call
            var handler = _activeTouchHandlers[i];
            if (!handler.Claims.ContainsKey(evt.FingerId))
                continue;
            if (IsGone(handler))
            {
                Forget(handler);
                continue;
            }
            if (evt.Phase == FingerPhase.Moved)
            {
                // One search serves all holders of this finger, and it runs before the first of
                // them is told, so that they find the hits of the new position.
                if (!isTested)
                    FindHits(evt);
                isTested = true;
                Guard(handler, evt);
                continue;
            }
            Guard(handler, evt);
            // Removed after the call, so the handler still finds its claim while it hears of the
            // end. It leaves the active list by reference, not by index, as the call may have
            // moved the entries.
            handler.Claims.Remove(evt.FingerId);
            if (handler.Claims.Count == 0)
                _activeTouchHandlers.Remove(handler);
        }
        // A finger that left must not stay noted as waiting, or it would still count in the
        // handler's rule for two hands.
        if (evt.Phase == FingerPhase.Moved)
            GiveOver(evt);
        else
            foreach (var handler in _touchHandlers)
                handler.StopWaiting(evt.FingerId);
    }

    /// <summary>Two hands come down at nearly the same time: the thing goes to the one that moves there, when the other only rests.</summary>
    void GiveOver(in TouchEvent evt)
    {
        foreach (var handler in _activeTouchHandlers)
            if (handler.IsDueTo(evt.FingerId))
            {
                // Say a second finger was refused because the first keeps the thing. Once the
                // first has rested for more than 0.2 seconds, the next move of the second takes
                // over, sent as a press. The return has to follow at once: the call may change the
                // list being walked.
                TryGive(handler, evt with { Phase = FingerPhase.Began });
                return;
            }
    }

    /// <summary>Tells a handler of a finger. One that fails must not keep the finger from the others.</summary>
    static void Guard(TouchHandler handler, in TouchEvent evt)
    {
        try
        {
            // Whatever is neither a move nor an end is told as a cancel; a press has to go through
            // `TryGive` instead.
            if (evt.Phase == FingerPhase.Moved)
                handler.TouchMoved(evt);
            else if (evt.Phase == FingerPhase.Ended)
                handler.TouchEnded(evt);
            else
                handler.TouchCanceled(evt);
        }
        catch (Exception e)
        {
            Log.Exception(e, handler.Registered);
        }
    }

    bool Offer(in TouchEvent evt)
    {
        EndOldClaims(evt);
        var hits = FindHits(evt);
        bool isTaken = false;
        for (int i = 0; i < hits.Count; i++)
        {
            // Asked anew for each hit, because a handler that took the finger without swallowing
            // it may have destroyed or removed the next one.
            if (hits[i].ColliderTransform.IsDestroyed || !_owners.TryGetValue(hits[i].ColliderTransform.Owner, out var handler))
                continue;
            // The same object can stand in the list twice, once from the ray and once from the
            // point query; after it took the finger at the first hit, the second is skipped.
            if (!IsAllowed(handler) || handler.Claims.ContainsKey(evt.FingerId))
                continue;
            if (!TryGive(handler, evt))
                continue;
            isTaken = true;
            if (handler.SwallowsTouches || !_isHandlingTouches)
                break;
        }
        if (!isTaken && _isHandlingTouches)
            isTaken = OfferBeside(evt, hits);
        // While only some are allowed, a finger that found nobody is not reported as missed.
        if (!isTaken && IsOpen)
            OnTouchMissed.InvokeEach(evt);
        return isTaken;
    }

    bool TryGive(TouchHandler handler, in TouchEvent evt, bool isOutside = false)
    {
        bool isTaken = false;
        try
        {
            // The claim is written only after this call, because the handler counts its claims to
            // decide whether there is room and cancels the older ones meanwhile. One that throws
            // counts as having refused.
            isTaken = handler.TouchBegan(evt, isOutside);
        }
        catch (Exception e)
        {
            Log.Exception(e, handler.Registered);
        }
        if (!isTaken)
            return false;
        if (!_isHandlingTouches) // this very press switched them off
        {
            // Switching off cancelled all claims, but this one did not exist yet, so the taker
            // would wait for an end that never comes. True is still right: the finger was used and
            // goes to nobody else.
            Guard(handler, evt with { Phase = FingerPhase.Canceled });
            return true;
        }
        handler.Claims[evt.FingerId] = evt;
        _lastTakers[evt.FingerId] = handler;
        _early.Forget(evt.FingerId);
        if (!_activeTouchHandlers.Contains(handler))
            _activeTouchHandlers.Add(handler);
        return true;
    }

    /// <summary>Where nothing lies under the finger, the nearest thing in reach is meant; from the interface, nothing that it covers.</summary>
    bool OfferBeside(in TouchEvent evt, List<TouchHit> asked)
    {
        // Smaller values come first. If the foremost hit belongs to the interface, only things up
        // to `Interface6` may be meant; a scene object just beside a button stays out.
        var lowest = asked is [{ TouchPriority: <= TouchPriority.Interface6 }, ..] ? TouchPriority.Interface6 : TouchPriority.Lowest;
        using var lease = Pooled<(TouchHandler Handler, float Distance)>.Borrow(out var near);
        foreach (var camera in _cameras)
        {
            if (camera is not { IsDestroyed: false, IsRunning: true, Target: null })
                continue;
            var point = PointIn(camera, evt);
            foreach (var (owner, handler) in _owners)
                if (
                    handler.Reach > 0
                    && handler.Priority <= lowest
                    && IsAllowed(handler)
                    && !owner.IsDestroyed
                    && camera.Mask.Has(owner.Layer)
                    && owner.Get<Collider>() is { IsActiveAndEnabled: true } shape
                    && Distance(shape.Bounds, point) is var distance
                    && distance <= handler.Reach
                    && !asked.Exists(hit => ReferenceEquals(hit.ColliderTransform, owner.Transform))
                )
                    near.Add((handler, distance));
        }
        // Collected first and offered afterwards: a taker may register handlers, which would break
        // a walk through `_owners`. Those hit directly were left out, as they have already had
        // their turn.
        near.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        foreach (var (handler, _) in near)
            if (TryGive(handler, evt, isOutside: true))
                return true;
        return false;
    }

    static Vector3 PointIn(Camera camera, in TouchEvent evt)
    {
        var screen = camera.ScreenRect;
        // From screen to the camera's 0 to 1 range: with X 100 and width 200, a finger at 150
        // gives 0.25.
        return camera.ViewportToWorld(
            new Vector3((evt.Position.X - screen.X) / screen.Width, (evt.Position.Y - screen.Y) / screen.Height, 0)
        );
    }

    /// <summary>
    /// Depth is dropped, so only the offset across counts: a difference of (3, 4, 50) gives 5.
    /// </summary>
    static float Distance(in Box shape, Vector3 point) => ((Vector2)(shape.Nearest(point) - point)).Length;

    List<TouchHit> FindHits(in TouchEvent evt)
    {
        // One list for each finger id, reused and never emptied when the finger leaves, so the
        // last hits can still be read afterwards.
        if (!_previousTouchHits.TryGetValue(evt.FingerId, out var hits))
            _previousTouchHits[evt.FingerId] = hits = [];
        GetTouchHits(evt, hits);
        return hits;
    }

    void GetTouchHits(in TouchEvent evt, List<TouchHit> hits)
    {
        hits.Clear();
        foreach (var camera in _cameras)
        {
            // A camera that draws into a target takes part only if it is orthographic, and then
            // with the default ray layers and the ray alone.
            if (camera is not { IsDestroyed: false, IsRunning: true } || (camera.Target is not null && !camera.Orthographic))
                continue;
            var screen = camera.ScreenRect;
            var point = new Vector3((evt.Position.X - screen.X) / screen.Width, (evt.Position.Y - screen.Y) / screen.Height, 0);
            bool isOnScreen = camera.Target is null;
            Hits.Along(camera.ViewportRay(point), isOnScreen ? camera.Mask : Layers.DefaultRays, _found);
            foreach (var hit in _found)
                Add(hits, hit.Transform, hit.Distance, evt.FingerId);
            if (!isOnScreen)
                continue;
            var world = camera.ViewportToWorld(point);
            // Screen cameras are asked a second time, by point. Such a hit has no ray length, so
            // its depth relative to the camera stands in for the distance and is sorted among the
            // others.
            Hits.At(world.X, world.Y, camera.Mask, _found);
            foreach (var hit in _found)
                Add(hits, hit.Transform, hit.Transform.Position.Z - camera.Transform.Position.Z, evt.FingerId);
        }
    }

    void Add(List<TouchHit> hits, Transform transform, float distance, int fingerId)
    {
        if (!_owners.TryGetValue(transform.Owner, out var handler))
            return;
        var hit = new TouchHit(transform, distance, fingerId, handler.Priority);
        int at = hits.Count;
        // Keeps the list sorted while it grows. Equals stay in order of arrival: at the same
        // priority, a new 2 goes between 1 and 3, but a new 3 goes behind the 3 already there, so
        // the camera added earlier wins a tie.
        while (at > 0 && hits[at - 1].CompareTo(hit) > 0)
            at--;
        hits.Insert(at, hit);
    }
}
