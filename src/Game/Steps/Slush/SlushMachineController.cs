namespace Corvel.QZB;

/// <summary>Three tanks, three buttons, one glass. Two colours may run at a time.</summary>
public class SlushMachineController : SubjectObserver
{
    public enum eSlushEvent
    {
        GlassFull,
    }

    const string PouringLoop = "PoorSlush";

    public SoundClip? m_SFXStart;
    public SoundClip? m_SFXLoop;
    public SoundClip? m_SFXEnd;
    public SlushOutputController? m_SlushOutputController;
    public int m_MaxSimultaneousInputs = 2;
    public float m_GlassFillSpeed = 0.1f;
    readonly List<SlushContainer> m_ActiveContainers = [];
    readonly List<SlushContainer> m_AllSlushContainers = [];

    protected override void OnWake()
    {
        foreach (var container in Owner.GetAllInChildren<SlushContainer>(true))
        {
            container.SlushMachineController = this;
            container.LineController.Live?.RegisterObserver(this);
        }
        if (m_SlushOutputController == null)
            return;
        m_SlushOutputController.RegisterObserver(this);
        m_SlushOutputController.Init(m_GlassFillSpeed);
    }

    public void Init(SlushBowl glass)
    {
        m_SlushOutputController.Live?.SlushBowl = glass;
        m_AllSlushContainers.Clear();
        Owner.GetAllInChildren(m_AllSlushContainers, true);
        foreach (var container in m_AllSlushContainers)
            container.StartHint();
    }

    // ---- buttons ----

    public virtual bool StartSlush(SlushContainer container)
    {
        if (
            m_ActiveContainers.Count >= m_MaxSimultaneousInputs
            || m_ActiveContainers.Contains(container)
            || m_SlushOutputController is not { IsDestroyed: false, CanPour: true }
        )
            return false;
        m_ActiveContainers.Add(container);
        return true;
    }

    public virtual void StopSlush(SlushContainer container) => m_ActiveContainers.Remove(container);

    protected virtual void StopAll()
    {
        foreach (var container in m_AllSlushContainers)
        {
            container.IsActive = false;
            container.StopSlush();
        }
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        if (m_ActiveContainers.Count > 0 && m_SlushOutputController != null && !m_SlushOutputController.TryFill())
            StopAll();
    }

    // ---- lines ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is SlushOutputController.eOutputEvent.Complete)
            NotifyObservers(eSlushEvent.GlassFull);
        else if (subject is SlushLineController line && argument is SlushLineController.eLineEvent what)
        {
            if (what == SlushLineController.eLineEvent.STARTED)
                OnLineReachedOutput(line);
            else
                OnSlushLineComplete(line);
        }
    }

    protected virtual void OnLineReachedOutput(SlushLineController line)
    {
        if (!ReferenceEquals(line, m_SlushOutputController))
            m_SlushOutputController.Live?.Add(line);
        PlaySlushOutputSFXLoop();
    }

    protected virtual void OnSlushLineComplete(SlushLineController line)
    {
        m_SlushOutputController.Live?.Remove(line);
        if (m_SlushOutputController is not { IsDestroyed: false, IsFed: true }) // the other colour still runs
            StopSlushOutputSFXLoop();
    }

    protected virtual void PlaySlushOutputSFXLoop() => this.StartLoop(PouringLoop, m_SFXStart, m_SFXLoop, m_SFXEnd);

    protected virtual void StopSlushOutputSFXLoop() => this.StopLoop(PouringLoop);
}
