namespace Corvel.QZB;

/// <summary>For how long the child has rested although there was something to do.</summary>
struct Hesitation
{
    float? _since;

    /// <summary>Asked in every frame; 0 while nothing is to be done, or a hand does it.</summary>
    public float Measure(bool isSomethingToDo)
    {
        float now = Hand.Clock;
        _since = isSomethingToDo ? _since ?? now : null;
        return _since is { } since ? MathF.Min(Hand.RestTime, now - since) : 0;
    }
}
