namespace Corvel.QZB;

/// <summary>When the narrator says again what there is to do: after a quiet time, and never to a hand that is at work.</summary>
sealed class Reminder
{
    const int PatientTimes = 3;
    const float Seldom = 4;
    const float RestBefore = 3;

    float _quietSince;

    /// <summary>How often she has spoken since the last touch.</summary>
    public int Unheeded { get; private set; }

    /// <summary>Who has heard of the arrow, and could go on, is not hurried.</summary>
    public bool IsArrowKnown { get; set; }

    public void BeginAnew() => _quietSince = Hand.Clock;

    /// <summary>Asked in every frame in which she might speak. Who could go on has the full quiet time after each touch.</summary>
    public bool IsDue(float quietTime, bool canGoOn)
    {
        if (Hand.IsBusy)
            Unheeded = 0;
        if (Unheeded >= PatientTimes || canGoOn && IsArrowKnown)
            quietTime *= Seldom; // who does not listen may have gone to fetch something
        if (Hand.Clock - _quietSince < quietTime || Hand.RestTime < (canGoOn ? quietTime : RestBefore))
            return false;
        Unheeded++;
        BeginAnew();
        return true;
    }
}
