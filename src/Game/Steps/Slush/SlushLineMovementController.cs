namespace Corvel.QZB;

/// <summary>Slush on its way through a pipe. Its head runs ahead; once it is released, its tail follows, and then it is gone.</summary>
public class SlushLineMovementController : Subject
{
    public enum eSlushLineMovementEvent
    {
        STARTED,
        STOPPED,
    }

    public const float LINE_SPEED = 150;
    const int Head = 0;
    const int Tail = 1;
    const float Nothing = 1e-5f;

    public SceneObject? m_MovingLinePrefab;
    public Material? m_LineMaterial;
    readonly List<Vector3> m_LinePoints = [];
    readonly List<SlushLineRenderer> m_LineRenderers = [];
    Color m_LineColor = Color.White;
    int m_FrontLineIndex;
    int m_BackLineIndex;
    bool m_IsReleased;
    bool m_HasReached;
    float m_LineSpeed = LINE_SPEED;

    public Color Color => m_LineColor;

    public bool IsActive { get; set; }

    /// <summary>The head takes so many seconds for the whole way; 0 keeps the usual speed.</summary>
    public virtual void Initialize(List<Vector3> points, Color color, float width, float time)
    {
        m_LineColor = color;
        m_LinePoints.AddRange(points);
        float length = 0;
        for (int i = 1; i < points.Count; i++)
        {
            length += Vector3.Distance(points[i - 1], points[i]);
            if (m_MovingLinePrefab != null && Copy(m_MovingLinePrefab).Get<SlushLineRenderer>() is { } line)
                m_LineRenderers.Add(Prepare(line, width));
        }
        if (time > 0)
            m_LineSpeed = length / time;
    }

    SlushLineRenderer Prepare(SlushLineRenderer line, float width)
    {
        line.Owner.MoveUnder(Owner);
        if (m_LineMaterial is not null)
            line.SharedMaterial = m_LineMaterial;
        line.UseWorldSpace = true;
        line.SetWidth(width, width);
        line.SetColors(m_LineColor, m_LineColor);
        line.SetVertexCount(2);
        line.SetPosition(Head, m_LinePoints[0]);
        line.SetPosition(Tail, m_LinePoints[0]);
        return line;
    }

    public void ChangeColor(Color color)
    {
        m_LineColor = color;
        foreach (var line in m_LineRenderers)
            line.SetColors(color, color);
    }

    public void StartSlush() => IsActive = true;

    public void StopSlush() => m_IsReleased = true;

    protected override void OnFrame()
    {
        if (IsActive && !PauseManager.Instance.IsPaused)
            MoveLine();
    }

    void MoveLine()
    {
        float ahead = m_LineSpeed * Time.Delta;
        float behind = ahead;
        while (!m_HasReached)
        {
            if (m_FrontLineIndex + 1 < m_LinePoints.Count)
                SetDisplacement(ref m_FrontLineIndex, Head, ref ahead);
            else
            {
                m_HasReached = true;
                NotifyObservers(eSlushLineMovementEvent.STARTED);
            }
            if (m_FrontLineIndex >= m_LineRenderers.Count || ahead <= 0)
                break;
        }
        while (m_IsReleased)
        {
            if (m_BackLineIndex + 1 < m_LinePoints.Count)
                SetDisplacement(ref m_BackLineIndex, Tail, ref behind);
            else
            {
                m_IsReleased = false;
                NotifyObservers(eSlushLineMovementEvent.STOPPED);
                Destroy(Owner);
            }
            if (m_BackLineIndex >= m_LineRenderers.Count || behind <= 0)
                break;
        }
    }

    /// <summary>Moves one end along its piece of the way; what is left of the distance counts for the next piece.</summary>
    void SetDisplacement(ref int segment, int point, ref float distance)
    {
        var from = m_LinePoints[segment];
        var to = m_LinePoints[segment + 1];
        var line = m_LineRenderers[segment];
        float length = Vector3.Distance(from, to);
        float left = length - Vector3.Distance(from, line.GetPosition(point));
        if (length > Nothing && distance <= left)
        {
            line.SetPosition(point, line.GetPosition(point) + (to - from) / length * distance);
            distance = 0;
            return;
        }
        distance -= MathF.Max(0, left);
        line.SetPosition(point, to);
        segment++;
        if (point != Head || segment >= m_LineRenderers.Count)
            return;
        m_LineRenderers[segment].SetPosition(Head, to);
        m_LineRenderers[segment].SetPosition(Tail, to);
    }
}
