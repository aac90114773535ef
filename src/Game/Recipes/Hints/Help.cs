namespace Corvel.QZB;

/// <summary>
/// Shows a child who hesitates how to go on. Nobody starts or stops it: in each frame it asks whether it is wanted, and what it shows
/// follows from the time for which the hand has rested.
/// </summary>
public abstract class Help : Component
{
    Func<bool>? _isWanted;
    bool _isShown;
    Hesitation _hesitation;
    float? _askedFor;

    /// <summary>The question that is asked in each frame.</summary>
    public void ShowWhile(Func<bool> isWanted) => (_isWanted, IsOffered) = (isWanted, true);

    /// <summary>For a hand that has tried, and does not see why nothing happens. It comes also under the finger.</summary>
    public void ComeAtOnce()
    {
        if (SinceAsked is null)
            _askedFor = Hand.Clock;
    }

    float? SinceAsked => Hand.Clock - _askedFor is { } time && time < ShownTime ? time : null;
    protected virtual bool IsOfUse => IsWanted;

    /// <summary>Without it nobody asks.</summary>
    protected bool IsOffered { get; set; }

    protected virtual bool IsWanted => IsOffered && _isWanted?.Invoke() != false;

    /// <summary>How long a child may hesitate before it comes.</summary>
    protected abstract float FirstWait { get; }

    /// <summary>How long it is seen each time.</summary>
    protected virtual float ShownTime => float.PositiveInfinity;

    /// <summary>From one showing to the next.</summary>
    protected virtual float TimeBetween => 0;

    protected abstract void Appear();
    protected abstract void Disappear();

    /// <summary>In each frame in which it is seen, with the time since it came.</summary>
    protected virtual void Move(float time) { }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        float hesitated = _hesitation.Measure(IsWanted);
        float time = hesitated <= 0 || hesitated < FirstWait ? -1 : (hesitated - FirstWait) % (ShownTime + TimeBetween);
        if (SinceAsked is { } sinceAsked && IsOfUse)
            time = sinceAsked;
        bool isSeen = time >= 0 && time < ShownTime;
        if (isSeen != _isShown)
            Show(isSeen);
        if (isSeen)
            Move(time);
    }

    void Show(bool isSeen)
    {
        _isShown = isSeen;
        if (isSeen)
            Appear();
        else
            Disappear();
    }

    /// <summary>Away at once; it comes back after its first wait, if it is still wanted.</summary>
    protected void BeginAnew()
    {
        _hesitation = default;
        Show(false);
    }

    protected override void OnDisabled()
    {
        if (_isShown)
            BeginAnew();
    }
}
