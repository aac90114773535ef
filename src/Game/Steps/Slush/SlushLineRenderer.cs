using System.Runtime.InteropServices;

namespace Corvel.QZB;

/// <summary>One straight piece of a slush line. It knows its points: the first is the head's end, the second the tail's.</summary>
public class SlushLineRenderer : Component
{
    /// <summary>It is drawn so much longer at both ends, else two pieces would leave a notch where they meet.</summary>
    [Authored]
    float _overlap;

    LineStrip? m_LineRenderer;
    readonly List<Vector3> m_Positions = [];
    float m_StartWidth = 1;
    float m_EndWidth = 1;
    Color m_StartColor = Color.White;
    Color m_EndColor = Color.White;

    public LineStrip? LineRenderer => m_LineRenderer;
    public List<Vector3> Positions => m_Positions;
    public Material? SharedMaterial
    {
        get => m_LineRenderer?.SharedMaterial;
        set { m_LineRenderer.Live?.SharedMaterial = value; }
    }
    public bool UseWorldSpace
    {
        get => m_LineRenderer is { WorldSpace: true };
        set { m_LineRenderer.Live?.WorldSpace = value; }
    }
    public float StartWidth
    {
        get => m_StartWidth;
        set
        {
            m_StartWidth = value;
            m_LineRenderer.Live?.StartWidth = value;
        }
    }
    public float EndWidth
    {
        get => m_EndWidth;
        set
        {
            m_EndWidth = value;
            m_LineRenderer.Live?.EndWidth = value;
        }
    }
    public Color StartColor
    {
        get => m_StartColor;
        set
        {
            m_StartColor = value;
            m_LineRenderer.Live?.StartColor = value;
        }
    }
    public Color EndColor
    {
        get => m_EndColor;
        set
        {
            m_EndColor = value;
            m_LineRenderer.Live?.EndColor = value;
        }
    }

    protected override void OnEnabled() => m_LineRenderer = Get<LineStrip>();

    public void SetPosition(int index, Vector3 position)
    {
        m_Positions[index] = position;
        UpdateLineRendererPositions();
    }

    public Vector3 GetPosition(int index) => m_Positions[index];

    public void SetColors(Color start, Color end)
    {
        StartColor = start;
        EndColor = end;
    }

    public void SetWidth(float start, float end)
    {
        StartWidth = start;
        EndWidth = end;
    }

    public void SetVertexCount(int count)
    {
        while (m_Positions.Count < count)
            m_Positions.Add(m_Positions.Count == 0 ? default : m_Positions[^1]);
        m_Positions.RemoveRange(count, m_Positions.Count - count);
        UpdateLineRendererPositions();
    }

    void UpdateLineRendererPositions()
    {
        if (m_LineRenderer == null)
            return;
        m_LineRenderer.SetPoints(CollectionsMarshal.AsSpan(m_Positions));
        if (m_Positions.Count < 2 || m_Positions[0] == m_Positions[^1])
            return;
        m_LineRenderer[0] += (m_Positions[0] - m_Positions[1]).Normalized * _overlap;
        m_LineRenderer[m_Positions.Count - 1] += (m_Positions[^1] - m_Positions[^2]).Normalized * _overlap;
    }
}
