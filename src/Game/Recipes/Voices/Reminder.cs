namespace Corvel.QZB;

/// <summary>When the narrator says again what there is to do: after a quiet time, and never to a hand that is at work.</summary>
sealed class Reminder
{
    const float RestBefore = 3;

    float _quietSince;

    public void BeginAnew() => _quietSince = Hand.Clock;

    /// <summary>Asked in every frame in which she might speak. Who could go on has the full quiet time after each touch.</summary>
    public bool IsDue(float quietTime, bool canGoOn)
    {
        if (Hand.Clock - _quietSince < quietTime || Hand.RestTime < (canGoOn ? quietTime : RestBefore))
            return false;
        BeginAnew();
        return true;
    }
}
