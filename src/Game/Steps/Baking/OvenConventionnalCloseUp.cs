namespace Corvel.QZB;

/// <summary>The dial from near.</summary>
public class OvenConventionnalCloseUp : ApplianceTool
{
    const float GoalRadius = 122;

    public BakingConventionnalTimerHandle? m_TimerHandle;

    /// <summary>The number to which the dial is to be turned; it has a picture for each quarter of an hour.</summary>
    [Authored]
    CorvelSprite? _goal;

    protected override void OnStart()
    {
        base.OnStart();
        m_TimerHandle.Live?.RegisterObserver(this);
    }

    public void Init(float bakeDuration)
    {
        m_TimerHandle.Live?.Init(bakeDuration);
        if (_goal == null)
            return;
        _goal.CurrentSprite = string.Create(System.Globalization.CultureInfo.InvariantCulture, $"Timer{bakeDuration}");
        var (sin, cos) = MathF.SinCos(KitchenTimer.AngleOf(bakeDuration) * Numbers.ToRadians);
        _goal.Transform.LocalPosition = new Vector3(-sin * GoalRadius, cos * GoalRadius, _goal.Transform.LocalPosition.Z);
    }

    public void End() => m_TimerHandle.Live?.End();

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is BakingConventionnalTimerHandle.events.TIMER_SET)
            NotifyObservers(argument);
    }
}
