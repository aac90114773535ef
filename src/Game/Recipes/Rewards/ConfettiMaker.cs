namespace Corvel.QZB;

/// <summary>Rains coloured paper over its box; tells when the last piece has left it.</summary>
public class ConfettiMaker : Subject
{
    public const float MIN_POSITION_VELOCITY = 500;
    public const float MAX_POSITION_VELOCITY = 600;
    public const float MIN_ROTATION_VELOCITY = 30;
    public const float MAX_ROTATION_VELOCITY = 180;
    public const int SPAWN_RATE = 50;
    public const int INITIAL_DEAD_CONFETTI_COUNT = 50;
    const float LargestTurn = 270;

    public Confetti[] m_ConfettiPrefabs = [];
    public Color[] m_RandomColors = [];
    bool m_IsActive;
    bool m_IsLowEndDevice;
    readonly List<Confetti> m_DeadConfettis = [];
    readonly List<Confetti> m_AliveConfettis = [];
    BoxShape? m_BoxCollider;
    float m_LastSpawnTime;
    float m_Time;

    public bool IsRaining => m_IsActive || m_AliveConfettis.Count > 0;

    protected override void OnWake()
    {
        m_BoxCollider = Get<BoxShape>();
        m_IsLowEndDevice = CustomHardwareManager.Instance.IsLowEndDevice();
        for (int i = 0; i < INITIAL_DEAD_CONFETTI_COUNT; i++)
            AddDeadConfetti();
    }

    void AddDeadConfetti()
    {
        if (m_ConfettiPrefabs.Length == 0)
            return;
        var piece = Copy(m_ConfettiPrefabs[Random.Range(0, m_ConfettiPrefabs.Length)].Owner, Transform);
        piece.SetLayer(Layers.ByName("GUI"), below: true);
        piece.Transform.LocalPosition = default;
        m_DeadConfettis.Add(piece.Get<Confetti>()!);
        piece.Active = false;
    }

    public void Begin()
    {
        m_IsActive = true;
        m_LastSpawnTime = 0;
        m_Time = 0;
    }

    public void End()
    {
        m_IsActive = false;
        m_LastSpawnTime = 0;
        m_Time = 0;
    }

    protected override void OnFrame()
    {
        if (!IsRaining || m_BoxCollider is null || PauseManager.Instance.IsPaused)
            return;
        var area = m_BoxCollider.Bounds;
        if (m_IsActive)
        {
            m_Time += Time.Delta;
            int due = (int)((m_Time - m_LastSpawnTime) * SPAWN_RATE);
            if (due > 0)
            {
                for (int i = 0; i < due; i++)
                    Spawn(area);
                m_LastSpawnTime = m_Time;
            }
        }
        float bottom = area.Min.Y;
        bool fell = false;
        for (int i = m_AliveConfettis.Count - 1; i >= 0; i--)
        {
            var piece = m_AliveConfettis[i];
            var at = piece.Transform;
            at.Position += piece.PositionVelocity * Time.Delta;
            if (piece.m_UseRotation)
                at.LocalAngle += piece.RotationVelocity * Time.Delta;
            if ((piece.Painter?.Bounds.Max.Y ?? at.Position.Y) > bottom)
                continue;
            piece.Owner.Active = false;
            m_AliveConfettis.RemoveAt(i);
            m_DeadConfettis.Add(piece);
            fell = true;
        }
        if (fell && !m_IsActive && m_AliveConfettis.Count == 0)
            NotifyObservers(null);
    }

    void Spawn(Box area)
    {
        if (m_DeadConfettis.Count == 0)
            AddDeadConfetti();
        if (m_DeadConfettis.Count == 0)
            return;
        int chosen = Random.Range(0, m_DeadConfettis.Count);
        var piece = m_DeadConfettis[chosen];
        m_DeadConfettis.RemoveAt(chosen);
        piece.Owner.Active = true;
        piece.PositionVelocity = new Vector3(0, -Random.Range(MIN_POSITION_VELOCITY, MAX_POSITION_VELOCITY));
        if (!m_IsLowEndDevice && m_RandomColors.Length > 0 && piece.Painter?.OwnMaterial is { } material)
            material.Color = m_RandomColors[Random.Range(0, m_RandomColors.Length)];
        if (piece.m_UseRotation)
        {
            piece.Transform.LocalAngle = Random.Range(0, LargestTurn);
            piece.RotationVelocity = Random.Range(MIN_ROTATION_VELOCITY, MAX_ROTATION_VELOCITY) * (Random.Value < 0.5f ? -1 : 1);
        }
        piece.Transform.Position = new Vector3(
            Random.Range(area.Min.X, area.Max.X),
            area.Max.Y + (piece.Painter?.Bounds.Extents.Y ?? 0),
            Transform.Position.Z
        );
        m_AliveConfettis.Add(piece);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var piece in m_AliveConfettis)
            Destroy(piece.Live?.Owner);
        foreach (var piece in m_DeadConfettis)
            Destroy(piece.Live?.Owner);
        m_AliveConfettis.Clear();
        m_DeadConfettis.Clear();
    }
}
