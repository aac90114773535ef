using System.Globalization;

namespace Corvel.TouchInput;

public interface ITouchHandler
{
    /// <summary>True takes the finger.</summary>
    bool FingerBegin(TouchEvent evt);
    void FingerCancel(TouchEvent evt);
    void FingerEnd(TouchEvent evt);
    void FingerMove(TouchEvent evt);
    SceneObject? Owner { get; }
}

/// <summary>
/// Stands for one touchable thing before the touch manager: its place in the order, the fingers it holds, and the rule for two hands
/// (`MakesRoomFor`). A finger stays with what it came down on, whatever the other hand does.
/// </summary>
[Authored]
public class TouchHandler
{
    public const TouchPriority DefaultPriority = TouchPriority.Lowest;
    public const TouchPriority HighestPriority = TouchPriority.Critical;
    internal const float RestsAfter = 0.5f;
    const float SecondHandMovesAfter = 0.2f;
    const float Trembling = 15;
    const float StandsWithin = 1;

    [Authored]
    public bool SwallowsTouches;

    [Authored]
    public bool IsEnabled = true;

    [Authored]
    public bool HandleMultipleTouch;

    [Authored]
    public bool ShouldCancelPreviousTouches;

    /// <summary>For what moves as a whole: two fingers would pull it to and fro.</summary>
    [Authored]
    public bool KeepsFirstTouch;

    [Authored]
    public TouchPriority Priority = DefaultPriority;

    /// <summary>A finger that nobody else takes is offered to it also from so far beside it.</summary>
    [Authored]
    public float Reach;

    /// <summary>Until a finger has it, that may be one which was there before it.</summary>
    public bool AwaitsFinger;

    /// <summary>A finger that reaches for it before it may be taken has it as soon as it may.</summary>
    public bool TakesEarlyFinger;

    /// <summary>It covers things only for a moment: they have its fingers afterwards.</summary>
    public bool KeepsFingersWaiting;

    /// <summary>Where its area is larger than what is meant: whether a finger in it is only beside that.</summary>
    public Predicate<TouchEvent>? IsBeside;

    /// <summary>Where its area covers other things: whether a finger means one of those.</summary>
    public Predicate<TouchEvent>? IsForAnother;

    Vector2 _takenAt;
    float _restsSince; // never, once it has moved
    bool _isHeldFromOutside;
    int? _waiting;
    Vector2 _seenAt;

    public ITouchHandler? Delegate;
    readonly Dictionary<int, TouchEvent> _claimedTouches = [];

    /// <summary>What the finger did last that holds it.</summary>
    public TouchEvent Latest { get; private set; }

    public IReadOnlyDictionary<int, TouchEvent> ClaimedTouches => _claimedTouches;
    internal Dictionary<int, TouchEvent> Claims => _claimedTouches;

    /// <summary>The object under which the manager knows it; it can be asked also when it is destroyed.</summary>
    internal SceneObject? Registered;

    public bool TouchBegan(TouchEvent evt) => TouchBegan(evt, false);

    /// <param name="isOutside">Whether it comes from the `Reach` around the area.</param>
    internal bool TouchBegan(TouchEvent evt, bool isOutside)
    {
        if (!IsEnabled || Delegate is null || !(HandleMultipleTouch || IsSingleTouch()) || IsForAnother?.Invoke(evt) == true)
            return false;
        if (!MakesRoomFor(evt, isOutside) || !Delegate.FingerBegin(evt))
            return false;
        (Latest, _takenAt, _restsSince, _isHeldFromOutside, _waiting) = (evt, evt.Position, Time.Now, isOutside, null);
        AwaitsFinger = false;
        return true;
    }

    internal bool IsStill { get; private set; }

    /// <summary>What only passes under a finger on its way is not meant by it.</summary>
    internal bool HasStopped(Vector2 seenAt)
    {
        IsStill = Vector2.Distance(seenAt, _seenAt) < StandsWithin;
        _seenAt = seenAt;
        return IsStill;
    }

    /// <summary>Whether the finger that holds it has only rested there. One that already waits for it need not wait as long.</summary>
    bool IsLeftTo(int fingerId) => Time.Now - _restsSince > (_waiting == fingerId ? SecondHandMovesAfter : RestsAfter);

    /// <summary>Nobody carries or strokes it.</summary>
    internal bool IsOnlyRestedOn => _claimedTouches.Count > 0 && Time.Now - _restsSince > RestsAfter;

    /// <summary>Whether this finger came too early to take over from one that only rests there.</summary>
    internal bool IsDueTo(int fingerId) => _waiting == fingerId && IsLeftTo(fingerId);

    internal void StopWaiting(int fingerId)
    {
        if (_waiting == fingerId)
            _waiting = null;
    }

    /// <summary>
    /// Whose it is when another finger comes. A hand that rests beside a thing neither disturbs the one on it nor keeps it from that one.
    /// Of two on it the later one takes it over (`ShouldCancelPreviousTouches`), or the first one keeps it (`KeepsFirstTouch`), unless it
    /// has only rested there: a child holds the bowl with one hand and stirs with the other. Else each counts for itself.
    /// </summary>
    bool MakesRoomFor(TouchEvent evt, bool isOutside)
    {
        if (_claimedTouches.Count == 0)
            return true;
        bool isBeside = isOutside || IsBeside?.Invoke(evt) == true;
        bool isHeldFromBeside = _isHeldFromOutside || IsBeside?.Invoke(Latest) == true;
        if (isBeside && !isHeldFromBeside)
            return false;
        bool isOver = KeepsFirstTouch ? IsLeftTo(evt.FingerId) : HandleMultipleTouch && ShouldCancelPreviousTouches;
        if (isOver || !isBeside && isHeldFromBeside)
            CancelPreviousTouches(evt);
        if (_claimedTouches.Count == 0 || !KeepsFirstTouch)
            return true;
        _waiting = evt.FingerId;
        return false;
    }

    /// <summary>Whether only one finger is down, or one leaves as the next arrives.</summary>
    static bool IsSingleTouch()
    {
        if (Inputs.FingerCount < 2)
            return true;
        if (Inputs.FingerCount > 2)
            return false;
        FingerPhase a = Inputs.GetFinger(0).Phase;
        FingerPhase b = Inputs.GetFinger(1).Phase;
        return (a == FingerPhase.Began && b is FingerPhase.Ended or FingerPhase.Canceled)
            || (b == FingerPhase.Began && a is FingerPhase.Ended or FingerPhase.Canceled);
    }

    public void TouchMoved(TouchEvent evt)
    {
        Latest = evt;
        if (Vector2.Distance(evt.Position, _takenAt) > Trembling)
            _restsSince = float.PositiveInfinity;
        Delegate?.FingerMove(evt);
    }

    public void TouchEnded(TouchEvent evt) => Delegate?.FingerEnd(evt);

    public void TouchCanceled(TouchEvent evt) => Delegate?.FingerCancel(evt);

    public void CancelAllTouches()
    {
        if (_claimedTouches.Count == 0)
            return;
        using var lease = Pooled<int>.Borrow(out var ids);
        ids.AddRange(_claimedTouches.Keys);
        foreach (int id in ids)
            if (_claimedTouches.Remove(id, out var began)) // whoever hears of it may cancel all again
                TouchCanceled(began with { Phase = FingerPhase.Canceled });
    }

    public void CancelPreviousTouches(TouchEvent currentTouch)
    {
        _claimedTouches.Remove(currentTouch.FingerId);
        CancelAllTouches();
    }

    public override string ToString() =>
        string.Format(
            CultureInfo.InvariantCulture,
            "[TouchHandler: priority={0}, owner={1}, depth={2}]",
            Priority,
            Delegate?.Owner is { } owner ? owner.Name : "NULL",
            Delegate?.Owner is { } placed ? placed.Transform.Position.Z : float.NaN
        );
}
