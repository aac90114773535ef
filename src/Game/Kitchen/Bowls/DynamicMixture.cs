namespace Corvel.QZB;

/// <summary>What is in a bowl seen from the side. It climbs the wall as the bowl tilts, and runs out over the rim.</summary>
public class DynamicMixture : BowlContent, IPouring
{
    /// <summary>A straight part of the bowl's wall.</summary>
    public readonly record struct Segment(Vector2 P1, Vector2 P2)
    {
        public float Length => Vector2.Distance(P1, P2);

        public bool HoldsHeight(float y) => y >= MathF.Min(P1.Y, P2.Y) && y <= MathF.Max(P1.Y, P2.Y);

        public float GetX(float y) => P2.Y == P1.Y ? P1.X : P1.X + (y - P1.Y) / (P2.Y - P1.Y) * (P2.X - P1.X);
    }

    public enum ePouringEvent
    {
        POURING_IN_STARTED,
        POURING_OUT_STARTED,
        MIXTURE_RATIO_CHANGED,
        POURING_MIXTURE_RATIO_CHANGED,
    }

    public enum ePouringState
    {
        IDLE,
        POURING_IN,
        POURING_OUT,
    }

    public const float UNIQUE_SLOPE_DIFFERENCE_PERMITTED = 0.01f;
    public const float ROTATION_SPEED_WHEN_NOT_POURING = 4;
    public const float LIQUID_FILL_TRESHOLD = 0.05f;
    public const float FULL_BOWL_RATIO = 0.8f;
    public const float DEFAULT_STOP_POURING_TIME = 0.1f;
    const float RoomForStream = 70;
    const float SameLevel = 1e-4f; // sums of shares miss a level by less

    public ClipPlayer? m_PouringAnimation;
    public string m_PouringInAnimation = "";
    public string m_PouringOutAnimation = "";
    public Transform? m_RotationComponent;
    public Particles? m_TransferParticleSystem;
    protected readonly List<Particles> m_ParticleSystemChildren = [];
    public bool m_Pausable = true;
    public float m_RotationSpeedWhileNotPouring = ROTATION_SPEED_WHEN_NOT_POURING;
    public PouringTilt? m_PouringTilt;
    public FlatEdge? m_RefPath;
    public FlatEdge? m_FacingPath;
    public float m_FillLiquidTreshold = LIQUID_FILL_TRESHOLD;
    public float m_LiquidFullRatio = FULL_BOWL_RATIO;
    public float m_PourSpeed = 1;

    [Authored]
    float _updatePouringDelay;

    [NotAuthored]
    public float m_CurrentMixRatio;

    [NotAuthored]
    public float m_MinimumMixtureRatio;

    protected float m_BowlSideAngle;
    protected float m_RefPathDistance;
    protected float m_ParticlePouringTimer;
    public float m_StartPouringRatio;
    protected bool m_IsContentPouringOut;
    protected ePouringState m_PouringState;
    bool _isAwaitedAnew;
    protected List<Segment> m_UniqueSegmentsOnRef = [];
    protected List<Segment> m_UniqueSegmentsOnFacingPath = [];
    protected List<Segment> m_UpdatedSegmentsRef = [];
    protected List<Segment> m_UpdatedSegmentsFacingPath = [];

    public float CurrentMixtureRatio => m_CurrentMixRatio;

    /// <summary>The height on which the stream lands; without one its drops live as long as their emitter says.</summary>
    public float? LandsAt { get; set; }

    /// <summary>Not while the bowl is on its way to the next cup: nothing falls beside them.</summary>
    public bool IsOverGoal { get; set; } = true;

    /// <summary>Down to where pouring ends.</summary>
    public bool IsPouredOut => m_CurrentMixRatio <= m_MinimumMixtureRatio + SameLevel;
    public float MinimumMixtureRatio
    {
        get => m_MinimumMixtureRatio;
        set => m_MinimumMixtureRatio = value;
    }

    /// <summary>Degrees to the left.</summary>
    protected float TiltAngle => m_RotationComponent == null ? 0 : Numbers.DeltaAngle(0, m_RotationComponent.LocalAngle);
    protected float RimAngle => 90 - m_BowlSideAngle;
    ClipState? InClip => m_PouringAnimation.Live?[m_PouringInAnimation];
    ClipState? OutClip => m_PouringAnimation.Live?[m_PouringOutAnimation];

    protected override void OnWake()
    {
        m_PouringTilt.Live?.PouringItem = this;
        if (m_TransferParticleSystem != null)
            m_ParticleSystemChildren.AddRange(m_TransferParticleSystem.GetAllInChildren<Particles>(true));
        RefreshPaths();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_PouringAnimation = null;
        m_RotationComponent = null;
        m_TransferParticleSystem = null;
        m_PouringTilt = null;
        m_RefPath = null;
        m_FacingPath = null;
        m_ParticleSystemChildren.Clear();
    }

    // ---- the wall ----

    public void RefreshPaths()
    {
        (m_UniqueSegmentsOnRef, m_UniqueSegmentsOnFacingPath) = (RetrieveUniqueSegments(m_RefPath), RetrieveUniqueSegments(m_FacingPath));
        UpdateLines();
        (m_BowlSideAngle, m_RefPathDistance) = (CalculateSideAngle(), GetPathDistance(m_UpdatedSegmentsRef));
    }

    protected virtual List<Segment> RetrieveUniqueSegments(FlatEdge? path)
    {
        List<Segment> found = [];
        float last = 0;
        var points = path == null ? [] : path.Points;
        for (int i = 1; i < points.Length; i++)
        {
            Vector2 p = points[i - 1];
            Vector2 q = points[i];
            float slope = MathF.Abs(q.X - p.X) < UNIQUE_SLOPE_DIFFERENCE_PERMITTED ? 0 : (q.Y - p.Y) / (q.X - p.X);
            if (found.Count == 0 || MathF.Abs(slope - last) > UNIQUE_SLOPE_DIFFERENCE_PERMITTED)
                found.Add(new Segment(p, q));
            else
                found[^1] = found[^1] with { P2 = q };
            last = slope;
        }
        return found;
    }

    protected virtual void UpdateLines()
    {
        UpdateLinePositions(m_RefPath, m_UniqueSegmentsOnRef, m_UpdatedSegmentsRef);
        UpdateLinePositions(m_FacingPath, m_UniqueSegmentsOnFacingPath, m_UpdatedSegmentsFacingPath);
    }

    protected virtual void UpdateLinePositions(FlatEdge? path, List<Segment> standardLines, List<Segment> updatedLines)
    {
        updatedLines.Clear();
        if (path != null)
            foreach (var line in standardLines)
                updatedLines.Add(new Segment(path.ToWorld(line.P1), path.ToWorld(line.P2)));
    }

    protected virtual float CalculateSideAngle()
    {
        if (m_UpdatedSegmentsRef.Count == 0)
            return 0;
        var way = m_UpdatedSegmentsRef[0].P1 - m_UpdatedSegmentsRef[^1].P2;
        return MathF.Abs(MathF.Atan2(way.X, way.Y) * Numbers.ToDegrees);
    }

    protected virtual float GetPathDistance(List<Segment> lineList)
    {
        float sum = 0;
        foreach (var line in lineList)
            sum += line.Length;
        return sum;
    }

    protected virtual Segment? FindSegment(List<Segment> lines, float y)
    {
        foreach (var line in lines)
            if (line.HoldsHeight(y))
                return line;
        return null;
    }

    public static bool IsWithinSegmentY(Vector2 start, Vector2 end, float yPosition) => new Segment(start, end).HoldsHeight(yPosition);

    /// <summary>How far up the wall it stands; past the rim it runs out.</summary>
    protected virtual Vector2 GetPositionAtRatio(float ratio)
    {
        if (m_UpdatedSegmentsRef.Count == 0)
            return default;
        if (ratio >= 1)
        {
            if (m_PouringState == ePouringState.POURING_IN && !IsPouredOut)
                StartStream();
            else
                EnableEmission(false);
            return m_UpdatedSegmentsRef[0].P1;
        }
        m_IsContentPouringOut = false;
        float left = MathF.Max(0, ratio) * m_RefPathDistance;
        int i = m_UpdatedSegmentsRef.Count - 1;
        for (; i > 0 && left > m_UpdatedSegmentsRef[i].Length; i--)
            left -= m_UpdatedSegmentsRef[i].Length;
        var line = m_UpdatedSegmentsRef[i];
        return Vector2.Lerp(line.P2, line.P1, line.Length == 0 ? 0 : Numbers.Clamp01(left / line.Length));
    }

    public Vector2 GetLowestPoint() => m_UpdatedSegmentsRef.Count == 0 ? default : m_UpdatedSegmentsRef[^1].P2;

    public override Vector3 GetBottomPosition() => GetLowestPoint() is var p ? new Vector3(p.X, p.Y, Transform.Position.Z) : default;

    /// <summary>Never so far down a pointed glass that the stream would show beside it.</summary>
    public override float? LandingHeight =>
        base.LandingHeight is { } surface ? MathF.Max(surface, LowestWithRoom(RoomForStream * Transform.WorldScale.X)) : null;

    float LowestWithRoom(float width)
    {
        for (int i = m_UpdatedSegmentsRef.Count - 1; i >= 0; i--)
        {
            var (top, bottom) = m_UpdatedSegmentsRef[i];
            if (WidthAt(top) is var above && above < width)
                continue;
            float below = WidthAt(bottom);
            return below >= width ? bottom.Y : Numbers.Lerp(bottom.Y, top.Y, (width - below) / (above - below));
        }
        return float.MinValue;
    }

    float WidthAt(Vector2 wall) =>
        FindSegment(m_UpdatedSegmentsFacingPath, wall.Y) is { } facing ? MathF.Abs(facing.GetX(wall.Y) - wall.X) : 0;

    public override float GetBowlMinWidth() =>
        GetLowestPoint() is var p && FindSegment(m_UpdatedSegmentsFacingPath, p.Y) is { } facing ? MathF.Abs(facing.GetX(p.Y) - p.X) : 0;

    // ---- the stream ----

    void StartStream()
    {
        if (m_TransferParticleSystem != null)
        {
            if (!m_TransferParticleSystem.IsPlaying)
                m_TransferParticleSystem.Play();
            if (LandsAt is { } ground)
                m_TransferParticleSystem.LandOn(ground);
            EnableEmission(IsOverGoal);
        }
        m_ParticlePouringTimer = DEFAULT_STOP_POURING_TIME;
        m_IsContentPouringOut = true;
    }

    protected void EnableEmission(bool enabled)
    {
        foreach (var particles in m_ParticleSystemChildren)
            particles.Live?.Emitting = enabled;
    }

    /// <summary>The last drops still come when it falls back from the rim.</summary>
    protected virtual void DisableParticleEmission()
    {
        if ((m_ParticlePouringTimer -= Time.Delta) <= 0)
            EnableEmission(false);
    }

    // ---- the level ----

    public virtual void SetMixtureRatio(float ratio)
    {
        UpdateLines();
        float level = ratio * m_RatioMultiplier;
        if (level == m_CurrentMixRatio)
            return;
        m_CurrentMixRatio = Numbers.Clamp01(level);
        NotifyObservers(ePouringEvent.MIXTURE_RATIO_CHANGED);
    }

    /// <summary>Shows the present level in the bowl's present tilt.</summary>
    protected void ShowLevel() => SetMixtureRatio(m_RatioMultiplier == 0 ? 0 : m_CurrentMixRatio / m_RatioMultiplier);

    public virtual void Reset(float ratio)
    {
        SetMixtureRatio(ratio);
        EnablePouring(false);
    }

    // ---- pouring ----

    public virtual void EnablePouring(bool enabled)
    {
        _isAwaitedAnew = enabled && m_PouringState == ePouringState.POURING_OUT; // the next step has come while it still turns back
        if (m_PouringTilt != null)
        {
            m_PouringTilt.IsActive = enabled;
            if (enabled)
                m_PouringTilt.ActivateHint(Transform.Position);
            else
                m_PouringTilt.DestroyTilt();
        }
        if (!enabled && m_PouringState == ePouringState.POURING_IN)
            PausePouring();
    }

    public virtual bool IsPouring() => m_PouringState == ePouringState.POURING_IN;

    /// <summary>Plays one clip from the tilt that the other has reached.</summary>
    void Turn(ClipState? to, ClipState? from)
    {
        if (to is null)
            return;
        if (from is { IsPlaying: true })
            to.Time = MathF.Max(0, from.Length - from.Time);
        to.Speed = m_RotationSpeedWhileNotPouring;
        m_PouringAnimation!.Play(to.Name);
    }

    public virtual void BeginPouring()
    {
        if (m_PouringState == ePouringState.POURING_IN)
            return;
        Turn(InClip, OutClip);
        m_PouringTilt.Live?.EnableTiltButton(false);
        m_PouringState = ePouringState.POURING_IN;
        NotifyObservers(ePouringEvent.POURING_IN_STARTED);
    }

    public virtual void PausePouring()
    {
        if (!m_Pausable || m_PouringState != ePouringState.POURING_IN)
            return;
        if (m_CurrentMixRatio < m_FillLiquidTreshold && !IsPouredOut)
            return; // the last bit runs out
        Turn(OutClip, InClip);
        EnableEmission(false);
        m_PouringState = ePouringState.POURING_OUT;
        NotifyObservers(ePouringEvent.POURING_OUT_STARTED);
    }

    protected override void OnLateFrame()
    {
        if (m_PouringState != ePouringState.IDLE && !PauseManager.Instance.IsPaused)
            UpdatePouring();
    }

    protected virtual void UpdatePouring()
    {
        ShowLevel();
        if (m_IsContentPouringOut && !IsPouredOut)
            OnContentPouringOut();
        else
            DisableParticleEmission();
        if (m_PouringState == ePouringState.POURING_IN && InClip is not { IsPlaying: true })
        {
            m_CurrentMixRatio = m_MinimumMixtureRatio; // fully tilted: the rest is out too, and whoever counts must hear of it
            NotifyObservers(ePouringEvent.POURING_MIXTURE_RATIO_CHANGED);
            PausePouring();
        }
        else if (m_PouringState == ePouringState.POURING_OUT && OutClip is not { IsPlaying: true })
        {
            m_PouringState = ePouringState.IDLE;
            if (IsPouredOut && !_isAwaitedAnew)
                m_PouringTilt.Live?.IsActive = false;
            _isAwaitedAnew = false;
        }
    }

    protected virtual void OnContentPouringOut()
    {
        if (InClip is not { } tilting)
            return;
        tilting.Speed = IsOverGoal ? 1 : 0;
        if (!IsOverGoal)
            StartStream(); // nobody else does while the level rests
        else if (tilting.Time > _updatePouringDelay * Time.Scale)
        {
            m_CurrentMixRatio = MathF.Max(
                m_CurrentMixRatio - Time.Delta * m_PourSpeed / (tilting.Length - _updatePouringDelay - m_FillLiquidTreshold),
                m_MinimumMixtureRatio
            );
            NotifyObservers(ePouringEvent.POURING_MIXTURE_RATIO_CHANGED);
        }
    }
}
