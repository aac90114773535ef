/*
 * Adds a solid part to a liquid mixture. Each tint update can raise the solid ratio, which places
 * the top surface on the bowl's wall, fits its width and cuts the solid sprites at that height.
 * The top has to be placed before the solid is updated, because the cut reads its position.
 */
namespace Corvel.QZB;

/// <summary>A liquid with something solid in it that stays low.</summary>
public class DynamicLiquidSolidMixture : DynamicLiquidMixture
{
    public const float SOLID_FILL_TRESHOLD = 0.05f;
    public const float SOLID_FULL_BOWL_RATIO = 0.45f;

    protected float m_SolidRatio;
    protected float m_InitialSolidTopExtentsX;
    public SceneObject? m_SolidTopObject;
    public SceneObject? m_SolidTopAssetContainer;
    public CorvelSprite? m_SolidAsset;
    public CorvelSprite? m_BackSolidAsset;
    public CorvelSprite? m_SolidTopAsset;
    public CorvelSprite? m_BackSolidTopAsset;
    public float m_FillSolidTreshold = SOLID_FILL_TRESHOLD;
    public float m_SolidFullRatio = SOLID_FULL_BOWL_RATIO;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_SolidTopAssetContainer != null)
            m_InitialSolidTopExtentsX = UnitHalf(m_SolidTopAsset, m_SolidTopAssetContainer.Transform);
    }

    public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        base.UpdateContentAverageTint(liquidRatio, solidRatio, averageTint);
        // The level only rises here: after 0.3, an update with 0.2 leaves it at 0.3.
        SetSolidRatio(m_SolidRatio = MathF.Max(m_SolidRatio, solidRatio));
    }

    public void SetSolidRatio(float ratio)
    {
        UpdateSolidTop(ratio);
        UpdateSolid(ratio);
    }

    protected virtual void UpdateSolidTop(float ratio)
    {
        if (m_SolidTopObject == null)
            return;
        var top = m_SolidTopObject.Transform;
        // Threshold and full ratio bound the range on the wall; the surface keeps its own depth.
        top.Position = PlaceOnWall(ratio, m_FillSolidTreshold, m_SolidFullRatio, top.Position.Z);
        UpdateSolidTopAsset(ratio);
    }

    protected virtual void UpdateSolidTopAsset(float ratio)
    {
        if (m_SolidTopAssetContainer == null || m_UpdatedSegmentsRef.Count == 0)
            return;
        var surface = m_SolidTopAssetContainer.Transform;
        // This field belongs to the liquid's surface, so its value is kept and put back after Span
        // has worked on the solid's.
        float liquidHalf = m_DistanceBetweenEdges;
        // Measured again if waking gave no usable width.
        if (m_InitialSolidTopExtentsX <= 0)
            m_InitialSolidTopExtentsX = UnitHalf(m_SolidTopAsset, surface);
        bool isSeen = Span(m_SolidTopObject!.Transform.Position, surface, m_InitialSolidTopExtentsX, ratio, m_FillSolidTreshold);
        m_DistanceBetweenEdges = liquidHalf;
        Show(m_SolidTopAsset, isSeen);
        Show(m_BackSolidTopAsset, isSeen);
        if (m_BackSolidTopAsset == null)
            return;
        // The back sprite copies the front surface in place, turn and size but keeps its own Z, so
        // the two stay at different depths.
        var back = m_BackSolidTopAsset.Transform;
        (back.LocalPosition, back.Rotation, back.LocalScale) = (
            surface.LocalPosition.WithZ(back.LocalPosition.Z),
            surface.Rotation,
            surface.LocalScale
        );
    }

    protected virtual void UpdateSolid(float ratio)
    {
        // The threshold itself is still hidden: with 0.05, a ratio of 0.05 shows nothing and 0.06
        // does.
        bool isSeen = ratio > m_FillSolidTreshold;
        foreach (var sprite in (ReadOnlySpan<CorvelSprite?>)[m_SolidAsset, m_BackSolidAsset])
        {
            Show(sprite, isSeen);
            if (isSeen && m_SolidTopObject != null)
                CutAbove(sprite, m_SolidTopObject.Transform.Position.Y);
        }
    }
}
