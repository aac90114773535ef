namespace Corvel.QZB;

/// <summary>A pipe: lines of slush start in it and run out of it.</summary>
public class SlushLineController : SubjectObserver
{
    public enum eLineEvent
    {
        STARTED,
        STOPPED,
    }

    public const float SLUSH_LINE_WIDTH = 30;

    public SceneObject? m_LinePrefab;
    public List<Transform> m_LinePoints = [];
    public Transform? m_MovingLineParent;
    public float m_LineWidth = SLUSH_LINE_WIDTH;
    public float m_LineTime;
    protected SlushLineMovementController? m_ActiveLine;
    protected Color m_SlushColor = Color.White;

    public Color SlushColor
    {
        get => m_SlushColor;
        set => m_SlushColor = value;
    }

    List<Vector3> GetLinePositions() => [.. m_LinePoints.Select(p => p.Position)];

    public virtual void StartLine()
    {
        if (m_ActiveLine != null || m_LinePrefab == null)
            return;
        var made = Copy(m_LinePrefab);
        m_ActiveLine = made.Get<SlushLineMovementController>();
        if (m_ActiveLine == null)
            return;
        m_ActiveLine.RegisterObserver(this);
        made.MoveUnder((m_MovingLineParent ?? Transform).Owner, keepWorld: false);
        made.Transform.LocalPosition = default;
        m_ActiveLine.Initialize(GetLinePositions(), m_SlushColor, m_LineWidth, m_LineTime);
        m_ActiveLine.StartSlush();
    }

    /// <summary>What is in the pipe runs out of it.</summary>
    public virtual void StopLine(bool restart)
    {
        if (m_ActiveLine != null)
        {
            m_ActiveLine.StopSlush();
            m_ActiveLine = null;
        }
        if (restart)
            StartLine();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is SlushLineMovementController.eSlushLineMovementEvent what)
            NotifyObservers(what == SlushLineMovementController.eSlushLineMovementEvent.STARTED ? eLineEvent.STARTED : eLineEvent.STOPPED);
    }
}
