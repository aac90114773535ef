namespace Corvel.QZB;

/// <summary>Glides after the finger and saws from side to side on its way. It is heard as long as it moves, also when the finger has gone.</summary>
public class RegularKnife : CuttingTool
{
    public const float SLICING_REGULAR_KNIFE_VELOCITY = 150;
    public const float SIDE_SLICING_VELOCITY = 200;

    public float m_SlicingVelocity = SLICING_REGULAR_KNIFE_VELOCITY;
    public Transform? m_ToolObject;
    public Vector3 m_Displacement;
    public float m_SideSlicingVelocity = SIDE_SLICING_VELOCITY;
    const float SilentAfter = 0.1f;
    float m_SideSlicingTime;
    float _stillFor;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_IsSlicing && !PauseManager.Instance.IsPaused)
            Advance(m_SlicingVelocity);
        _stillFor += Time.Delta;
        if (m_IsPlayingSLicingSFX && _stillFor >= SilentAfter)
            base.StopSlicingSFX();
    }

    protected override void StopSlicingSFX()
    {
        if (_stillFor >= SilentAfter)
            base.StopSlicingSFX();
    }

    protected override void OnToolTouchMoved()
    {
        base.OnToolTouchMoved();
        if (IsMovingTowardsTarget(Finger))
            SetTargetRatio(Finger);
    }

    protected override void OnToolMoved()
    {
        _stillFor = 0;
        if (m_CurrentRatio < 1)
            PlaySlicingSFX();
        else
            base.StopSlicingSFX();
        var way = (Vector2)m_Displacement;
        float half = way.Length * 2 / m_SideSlicingVelocity;
        if (m_ToolObject == null || half <= 0)
            return;
        m_SideSlicingTime += Time.Delta;
        float swing = Numbers.Clamp01((half - MathF.Abs(m_SideSlicingTime % (2 * half) - half)) / half) * 2 - 1;
        m_ToolObject.LocalPosition = new Vector3(way.X * swing, way.Y * swing, m_ToolObject.LocalPosition.Z);
    }
}
