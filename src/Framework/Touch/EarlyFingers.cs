namespace Corvel.TouchInput;

/// <summary>
/// A child reaches for the next thing while the last one is still at work. The thing comes after its finger as soon as that may begin, also
/// after a short pull that is over by then.
/// </summary>
sealed class EarlyFingers(TouchManager touches)
{
    const float TimeToCatchUp = 0.2f;
    const float PatienceAfterTap = 0.5f;
    const float PatienceAfterPull = 2;
    const float Tap = 15;
    const float SameHand = 100;
    const float StaysAfterOther = 0.2f;
    const int FirstNumber = 16; // the real ones are smaller

    sealed class EarlyFinger(in TouchEvent began)
    {
        public readonly int RealNumber = began.FingerId;

        /// <summary>What it reached for; without one it is offered as if it came down later.</summary>
        public TouchHandler? Meant { get; init; }

        /// <summary>What covers the things there.</summary>
        public TouchHandler? Keeper { get; init; }

        /// <summary>Another finger was on that already. What both do together is done once, and this one has it only when the other has gone.</summary>
        public bool IsSecond { get; init; }

        /// <summary>When the other one still had it.</summary>
        public float SharedAt = Time.Now;

        /// <summary>From the thing to where the finger came down.</summary>
        public Vector2 Grip { get; init; }

        /// <summary>What the thing hears of it.</summary>
        public TouchEvent Told = began;
        public Vector2 Latest = began.Position;
        public float LiftedAt = float.PositiveInfinity;
        public float TakenAt = float.PositiveInfinity;
        public FingerPhase End = FingerPhase.Ended;

        public bool HasTaken => TakenAt < float.PositiveInfinity;
        public bool IsLifted => LiftedAt < float.PositiveInfinity;
        public bool IsNear => Vector2.Distance(Latest, Told.Position) < Tap;
        public bool IsForgotten =>
            IsLifted && (IsSecond || End == FingerPhase.Canceled || Time.Now - LiftedAt > (IsNear ? PatienceAfterTap : PatienceAfterPull));
    }

    readonly List<EarlyFinger> _fingers = [];
    int _count;

    /// <summary>One that came down on a thing that was seen there.</summary>
    public void Remember(in TouchEvent began, TouchHandler meant, Vector2 seenAt) =>
        _fingers.Add(
            new EarlyFinger(began)
            {
                Meant = meant,
                IsSecond = meant.Claims.Count > 0 || IsAwaited(meant),
                Grip = began.Position - seenAt,
            }
        );

    bool IsAwaited(TouchHandler thing)
    {
        foreach (var early in _fingers)
            if (early.Meant == thing && !early.IsLifted)
                return true;
        return false;
    }

    /// <summary>One that came down while all fingers were kept off, or those in one place.</summary>
    public void Remember(in TouchEvent began, TouchHandler? keeper)
    {
        foreach (var early in _fingers)
            if (early is { Meant: null, HasTaken: false, IsLifted: false } && Vector2.Distance(early.Latest, began.Position) < SameHand)
                return;
        _fingers.Add(new EarlyFinger(began) { Keeper = keeper });
    }

    public void Clear() => _fingers.Clear();

    /// <summary>This finger has something else now.</summary>
    public void Forget(int finger)
    {
        for (int i = _fingers.Count - 1; i >= 0; i--)
            if (_fingers[i].RealNumber == finger && _fingers[i] is { HasTaken: false, IsLifted: false })
                _fingers.RemoveAt(i);
    }

    /// <summary>Whether a hand has done something while all fingers were kept off that is still to be done.</summary>
    public bool ComeFirst
    {
        get
        {
            foreach (var early in _fingers)
                if (early is { IsLifted: true, Meant: null, Keeper: null, IsForgotten: false })
                    return true;
            return false;
        }
    }

    /// <summary>Whether this finger has something by now.</summary>
    public bool HasTaken(int finger)
    {
        foreach (var early in _fingers)
            if (early.RealNumber == finger && early is { HasTaken: true, IsLifted: false })
                return true;
        return false;
    }

    /// <summary>What the real fingers do. Of two things that wait for their turn the later one counts.</summary>
    public void Hear(in TouchEvent evt)
    {
        for (int i = _fingers.Count - 1; i >= 0; i--)
        {
            var early = _fingers[i];
            bool isSame = early.RealNumber == evt.FingerId && !early.IsLifted;
            if (evt.Phase == FingerPhase.Began && !early.HasTaken && (isSame || early is { IsLifted: true, Meant: not null }))
                _fingers.RemoveAt(i);
            else if (isSame && evt.Phase == FingerPhase.Moved)
                early.Latest = evt.Position;
            else if (isSame && evt.Phase != FingerPhase.Stationary)
                (early.Latest, early.LiftedAt, early.End) = (evt.Position, Time.Now, evt.Phase);
        }
    }

    /// <summary>What a hand has done one after the other stays in that order.</summary>
    public void Advance()
    {
        bool isNext = true;
        for (int i = 0; i < _fingers.Count; i++)
        {
            var early = _fingers[i];
            bool isLeft = early.HasTaken ? GoesOn(early) : !isNext || Waits(early);
            isNext &= !isLeft || !early.IsLifted || !early.HasTaken;
            if (!isLeft && _fingers.Remove(early))
                i--;
        }
    }

    bool Waits(EarlyFinger early)
    {
        if (early.IsForgotten)
            return false;
        if (!touches.IsOpen || early.Keeper is { } keeper && TouchManager.IsInPlace(keeper))
            return true;
        if (early.Meant is { } thing && !(early.IsSecond ? MayFollow(early, thing) : TouchManager.MayTake(thing)))
            return true;
        early.Told.FingerId = FirstNumber + _count++ % FirstNumber;
        if (early.Meant is { } gone && !touches.IsReached(gone, early.Told))
            early.Told.Position = touches.SeenAt(gone.Registered!) + early.Grip;
        early.TakenAt = Time.Now;
        return touches.GiveLate(early.Told, early.Meant);
    }

    /// <summary>As if it came down when the other one left, once it does something of its own: it moves, or stays.</summary>
    bool MayFollow(EarlyFinger second, TouchHandler thing)
    {
        if (TouchManager.MayTake(thing))
            return (!second.IsNear || Time.Now - second.SharedAt > StaysAfterOther) && touches.IsReached(thing, second.Told);
        (second.Told.Position, second.SharedAt) = (second.Latest, Time.Now);
        return false;
    }

    bool GoesOn(EarlyFinger early)
    {
        if (!touches.HoldsAnything(early.Told.FingerId))
            return false; // what it had goes its own way
        float left = early is { IsLifted: true, IsNear: true } ? 0 : early.TakenAt + TimeToCatchUp - Time.Now;
        var before = early.Told.Position;
        var now = left > 0 ? Vector2.Lerp(before, early.Latest, MathF.Min(1, Time.Delta / left)) : early.Latest;
        if (now != before)
        {
            early.Told = early.Told with
            {
                Phase = FingerPhase.Moved,
                Position = now,
                DeltaPosition = now - before,
                DeltaTime = Time.Delta,
            };
            touches.Tell(early.Told);
        }
        if (left > 0 || !early.IsLifted)
            return true;
        touches.Tell(early.Told with { Phase = early.End });
        return false;
    }
}
