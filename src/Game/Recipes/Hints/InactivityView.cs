/*
 * Runs named timers on a view and acts when one runs out. OnStart builds the timers from the
 * entries and watches those entries; OnFrame drives the enabled ones while this view is the
 * current one and nothing is paused. A timer that ends notifies through its entry, OnNotify passes
 * the name to InactivityBehaviour, and that restarts the timer unless a subclass does something
 * else.
 */
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>A screen with named timers for a child who hesitates.</summary>
public class InactivityView : View
{
    [Authored]
    public class InactivityTimerData : BaseSubject
    {
        public string m_Name = "";
        public float m_Time;
        public bool m_IsEnabled = true;

        public void OnTimerDone() => NotifyObservers(null);
    }

    public InactivityTimerData[] m_InactivityTimerData = [];
    Dictionary<string, (InactivityTimerData Data, Timer Timer)>? m_InactivityTimers;

    protected override void OnStart()
    {
        base.OnStart();
        m_InactivityTimers = [];
        foreach (var data in m_InactivityTimerData)
        {
            var timer = new Timer(data.m_Time) { OnDone = data.OnTimerDone };
            // The first entry of a name wins; a later one with the same name gets no running timer
            // and is not watched.
            if (!m_InactivityTimers.TryAdd(data.m_Name, (data, timer)))
                continue;
            timer.Start();
            data.RegisterObserver(this);
        }
    }

    protected override void OnFrame()
    {
        if (m_InactivityTimers is null || PauseManager.Instance.IsPaused || FlowManager.Present?.CurrentView != this)
            return;
        foreach (var (data, timer) in m_InactivityTimers.Values)
            if (data.m_IsEnabled)
                timer.Update();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is InactivityTimerData data)
            InactivityBehaviour(data.m_Name);
    }

    /// <summary>What happens when one of them runs out. It starts anew.</summary>
    public virtual void InactivityBehaviour(string timerName) => ResetInactivityTimer(timerName);

    public void EnableInactivityTimer(string timerName, bool isEnabled)
    {
        // Sets the entries themselves, so it works before OnStart too; a disabled timer is not
        // stopped, just no longer updated.
        foreach (var data in m_InactivityTimerData)
            if (data.m_Name == timerName)
                data.m_IsEnabled = isEnabled;
    }

    /// <summary>
    /// Null for an unknown name, before OnStart and after destruction, so the calls that go through
    /// it then do nothing.
    /// </summary>
    Timer? Find(string timerName) => m_InactivityTimers is { } all && all.TryGetValue(timerName, out var found) ? found.Timer : null;

    public void ResetInactivityTimer(string timerName) => Find(timerName)?.Restart();

    /// <summary>Changes a timer's length, from its next start on.</summary>
    public void SetNewTime(string timerName, float timerValue) => Find(timerName)?.StartTime = timerValue;

    public void ResetAllInactivityTimers()
    {
        if (m_InactivityTimers is { } all)
            foreach (var (_, timer) in all.Values)
                timer.Restart();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (m_InactivityTimers is not { } all)
            return;
        m_InactivityTimers = null;
        foreach (var (data, timer) in all.Values)
        {
            // Cut before Stop, so that stopping can no longer notify this view.
            timer.OnDone = null;
            timer.Stop();
            data.UnregisterObserver(this);
        }
    }
}
