using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>An egg that has fallen into the bowl slides on a little and spreads.</summary>
public class EggSlideAnimation : Component
{
    protected readonly float RANDOM_RADIUS = 100;
    protected readonly float MAX_ROTATION = 10;
    protected readonly float MIN_ASSET_ALPHA = 0.15f;
    const float LeastDrop = 10;
    const float Near = 1;
    const float YolksApart = 70;
    const int Tries = 10;

    public float m_SlideSpeed = 200;
    public Renderer? m_White;
    public Vector3 m_TargetLocalScale = Vector3.One;
    protected float m_Ratio;
    protected float m_DropOffset;
    protected float m_RotationTarget;
    protected float m_CurrentSlidingTime;
    protected float m_SlideTime;
    protected Vector3 m_StartPosition;
    protected Vector3 m_SlideTarget;
    protected Vector3 m_InitialRotation;
    protected Vector3 m_InitialLocalScale;
    protected bool m_InitialLocalScaleSet;

    public bool IsSliding { get; set; }

    protected override void OnWake() => m_InitialRotation = Transform.Euler;

    Vector2 SpreadSize()
    {
        if (GetInChildren<Renderer>(true) is not { } white)
            return default;
        var (shown, now) = (white.Bounds.Size, Transform.LocalScale);
        return new Vector2(shown.X * m_TargetLocalScale.X / now.X, shown.Y * m_TargetLocalScale.Y / now.Y);
    }

    bool IsOnAnotherEgg() =>
        SceneObject
            .FindAll<EggSlideAnimation>()
            .Exists(egg => egg != this && egg.m_SlideTime > 0 && Vector2.Distance(egg.m_SlideTarget, m_SlideTarget) < YolksApart);

    /// <summary>Somewhere near, but not over the rim, and beside the eggs that are there.</summary>
    public virtual void SetTargetPosition(Vector3 startPosition, float dropOffset, ScalableMixture? bowl = null)
    {
        m_DropOffset = dropOffset;
        int tries = 0;
        do
        {
            var way = new Vector3(Random.Range(-RANDOM_RADIUS, RANDOM_RADIUS), Random.Range(-RANDOM_RADIUS, -LeastDrop));
            m_SlideTarget = startPosition + way;
            if (bowl != null)
                m_SlideTarget = bowl.WithinRim(m_SlideTarget, SpreadSize());
        } while (++tries < Tries && IsOnAnotherEgg());
        m_RotationTarget = m_InitialRotation.Z + Random.Range(MAX_ROTATION, 2 * MAX_ROTATION);
    }

    public virtual void SetSlidingTime(Vector3 startPosition)
    {
        m_StartPosition = startPosition;
        m_CurrentSlidingTime = 0;
        m_SlideTime = Vector3.Distance(startPosition, m_SlideTarget) / m_SlideSpeed;
    }

    public virtual void SetInitialLocalScale(Vector3 scale)
    {
        m_InitialLocalScale = scale;
        m_InitialLocalScaleSet = true;
    }

    /// <summary>It lies in something of another size now.</summary>
    public void MeasureAnew(float factor)
    {
        m_InitialLocalScale *= factor;
        m_TargetLocalScale *= factor;
    }

    protected override void OnFrame()
    {
        if (!IsSliding)
            return;
        UpdateSliding();
        UpdateScaling();
    }

    protected virtual void UpdateSliding()
    {
        m_CurrentSlidingTime += Time.Delta;
        m_Ratio =
            m_SlideTime <= 0
                ? 1
                : InterpolationAnimation.GetInterpolationRatio(
                    0,
                    m_SlideTime,
                    MathF.Min(m_CurrentSlidingTime, m_SlideTime),
                    InterpolationEaseInOutType.QuadEaseOut
                );
        float r = Numbers.Clamp01(m_Ratio);
        Transform.Position = new Vector3(
            Numbers.Lerp(m_StartPosition.X, m_SlideTarget.X, r),
            Numbers.Lerp(m_StartPosition.Y, m_SlideTarget.Y, r) + m_DropOffset,
            Transform.Position.Z
        );
        Transform.Euler = Transform.Euler.WithZ(Numbers.Lerp(m_InitialRotation.Z, m_RotationTarget, r));
        if (m_White != null && m_White.OwnMaterial is { } white)
            white.Color = white.Color.WithAlpha(Numbers.Lerp(1, MIN_ASSET_ALPHA, r));
        if (
            m_CurrentSlidingTime >= m_SlideTime
            && Vector2.Distance(Transform.Position, m_SlideTarget + new Vector3(0, m_DropOffset)) < Near
        )
            OnSlideTargetReached();
    }

    protected virtual void UpdateScaling()
    {
        if (m_InitialLocalScaleSet)
            Transform.LocalScale = Vector3.Lerp(m_InitialLocalScale, m_TargetLocalScale, Numbers.Clamp01(m_Ratio));
    }

    protected virtual void OnSlideTargetReached() => IsSliding = false;
}
