using System.Globalization;

namespace Corvel.TouchInput;

/// <summary>What one finger did in this frame.</summary>
public record struct TouchEvent(int FingerId, Vector2 Position, Vector2 DeltaPosition, float DeltaTime, int TapCount, FingerPhase Phase);

public interface ITouchHandler
{
    /// <summary>True takes the finger.</summary>
    bool FingerBegin(TouchEvent evt);
    void FingerCancel(TouchEvent evt);
    void FingerEnd(TouchEvent evt);
    void FingerMove(TouchEvent evt);
    SceneObject? Owner { get; }
}

/// <summary>Stands for one touchable thing before the touch manager: its place in the order, its manners with several fingers, the fingers it holds.</summary>
[Authored]
public class TouchHandler
{
    public const TouchPriority DefaultPriority = TouchPriority.Lowest;
    public const TouchPriority HighestPriority = TouchPriority.Critical;

    [Authored]
    public bool SwallowsTouches;

    [Authored]
    public bool IsEnabled = true;

    [Authored]
    public bool HandleMultipleTouch;

    [Authored]
    public bool ShouldCancelPreviousTouches;

    [Authored]
    public TouchPriority Priority = DefaultPriority;

    /// <summary>A finger that nobody else takes is offered to it also from so far beside it.</summary>
    [Authored]
    public float Reach;

    /// <summary>Goes over to the next finger that is on it.</summary>
    internal bool IsHeldFromBeside;

    public ITouchHandler? Delegate;
    readonly Dictionary<int, TouchEvent> _claimedTouches = [];

    public IReadOnlyDictionary<int, TouchEvent> ClaimedTouches => _claimedTouches;
    internal Dictionary<int, TouchEvent> Claims => _claimedTouches;

    /// <summary>The object under which the manager knows it; it can be asked also when it is destroyed.</summary>
    internal SceneObject? Registered;

    public bool TouchBegan(TouchEvent evt)
    {
        if (!IsEnabled || Delegate is null || !(HandleMultipleTouch || IsSingleTouch()))
            return false;
        if (HandleMultipleTouch && ShouldCancelPreviousTouches)
            CancelPreviousTouches(evt);
        return Delegate.FingerBegin(evt);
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

    public void TouchMoved(TouchEvent evt) => Delegate?.FingerMove(evt);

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
