namespace Corvel.QZB;

/// <summary>The dial from near.</summary>
public class OvenConventionnalCloseUp : ApplianceTool
{
    public BakingConventionnalTimerHandle? m_TimerHandle;

    protected override void OnStart()
    {
        base.OnStart();
        m_TimerHandle.Live?.RegisterObserver(this);
    }

    public void Init(float bakeDuration) => m_TimerHandle.Live?.Init(bakeDuration);

    public void End() => m_TimerHandle.Live?.End();

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is BakingConventionnalTimerHandle.events.TIMER_SET)
            NotifyObservers(argument);
    }
}
