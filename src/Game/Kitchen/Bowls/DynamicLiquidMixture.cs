namespace Corvel.QZB;

/// <summary>A liquid between two walls: its surface always reaches from one to the other and grows flat as the bowl tilts.</summary>
public class DynamicLiquidMixture : DynamicMixture
{
    public const float LIQUID_TOP_Y_SCALE_MIN = 0.04f;
    public const float EXCEEDING_DEGRES_TO_COMPLETE = 4;
    public const string POSITION_MAX_PROPERTY = "_PositionMax";
    protected const float Nothing = 0.0001f;
    protected static readonly int s_positionMax = Shaders.Property(POSITION_MAX_PROPERTY);

    public SceneObject? m_LiquidTopObject;
    public CorvelSprite? m_LiquidTopAsset;
    public CorvelSprite? m_LiquidAsset;
    public List<CorvelSprite> m_AdditionalLiquidLayerTopAssets = [];
    public List<CorvelSprite> m_AdditionalLiquidLayerAssets = [];
    public bool m_ColourLiquidAsset = true;
    public bool m_ColourLiquidTopAsset = true;
    public bool m_ColourAdditionalLiquidLayerAssets = true;
    public bool m_ColourAdditionalLiquidLayerTopAssets = true;
    public bool m_ResetMixtureOnStart = true;
    public bool m_UpdateLiquidColors = true;

    [Authored]
    float m_MixtureStartRatio;

    public float m_ExceedingDegreesToComplete = EXCEEDING_DEGRES_TO_COMPLETE;
    protected float m_DistanceBetweenEdges;
    protected float m_InitialLiquidTopExtentsX;
    Vector3 _cutAt;

    public float MixtureStartRatio
    {
        get => m_MixtureStartRatio;
        set => m_MixtureStartRatio = value;
    }

    public float GetTopAssetHeight() => m_LiquidTopObject == null ? 0 : m_LiquidTopObject.Transform.Position.Y;

    protected static Renderer? PainterOf(CorvelSprite? sprite) => sprite.Live?.Get<Renderer>();

    protected static void Show(CorvelSprite? sprite, bool visible)
    {
        if (PainterOf(sprite) is { } painter && painter.Enabled != visible)
            painter.Enabled = visible;
    }

    /// <summary>Half of its width for a scale of 1, in a bowl of any size: each step has its own.</summary>
    protected static float UnitHalf(CorvelSprite? measured, Transform scaled) =>
        PainterOf(measured) is { } painter && scaled.WorldScale.X is var size && size != 0 ? painter.Bounds.Extents.X / size : 0;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_LiquidTopAsset != null)
            m_InitialLiquidTopExtentsX = UnitHalf(m_LiquidTopAsset, m_LiquidTopAsset.Transform);
    }

    protected override void OnStart()
    {
        base.OnStart();
        if (m_ResetMixtureOnStart)
            SetMixtureRatio(0);
        else
            SetMixtureRatio(m_MixtureStartRatio);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_LiquidTopObject = null;
        m_LiquidTopAsset = null;
        m_LiquidAsset = null;
        m_AdditionalLiquidLayerTopAssets.Clear();
        m_AdditionalLiquidLayerAssets.Clear();
    }

    public override void SetMixtureRatio(float ratio)
    {
        base.SetMixtureRatio(ratio);
        ForceUpdateLiquid();
    }

    /// <summary>What is cut off at a height of the world must hear when the bowl is carried.</summary>
    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (m_LiquidAsset == null || Transform.Position == _cutAt)
            return;
        _cutAt = Transform.Position;
        UpdateLiquid();
    }

    public virtual void ForceUpdateLiquid()
    {
        UpdateLines(); // the bowl may have been carried
        UpdateLiquidTop(m_CurrentMixRatio);
        UpdateLiquid();
    }

    public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        SetMixtureRatio(liquidRatio);
        if (m_UpdateLiquidColors)
            UpdateLiquidColors(averageTint);
    }

    /// <summary>How high on the wall a level stands: tilting to the rim's angle adds the whole wall.</summary>
    protected Vector3 PlaceOnWall(float level, float threshold, float full, float depth)
    {
        var p =
            level <= threshold ? GetLowestPoint() : GetPositionAtRatio(TiltAngle / RimAngle + full * (level - threshold) / (1 - threshold));
        return new Vector3(p.X, p.Y, depth);
    }

    protected virtual void UpdateLiquidTop(float ratio)
    {
        if (m_LiquidTopObject == null)
            return;
        m_RefPathDistance = GetPathDistance(m_UpdatedSegmentsRef);
        var top = m_LiquidTopObject.Transform;
        top.Position = PlaceOnWall(ratio, m_FillLiquidTreshold, m_LiquidFullRatio, top.Position.Z);
        UpdateLiquidTopAsset(ratio);
    }

    protected virtual void UpdateLiquidTopAsset(float ratio)
    {
        if (m_LiquidTopAsset == null || m_LiquidTopObject == null || m_UpdatedSegmentsRef.Count == 0)
            return;
        var surface = m_LiquidTopAsset.Transform;
        if (m_InitialLiquidTopExtentsX <= 0)
            m_InitialLiquidTopExtentsX = UnitHalf(m_LiquidTopAsset, surface); // it had no picture yet when this woke
        bool isSeen = Span(m_LiquidTopObject.Transform.Position, surface, m_InitialLiquidTopExtentsX, ratio, m_FillLiquidTreshold);
        Show(m_LiquidTopAsset, isSeen && m_CurrentMixRatio > m_FillLiquidTreshold);
        foreach (var layer in m_AdditionalLiquidLayerTopAssets)
        {
            if (layer == null)
                continue;
            Show(layer, isSeen);
            layer.Transform.LocalPosition = surface.LocalPosition.WithZ(layer.Transform.LocalPosition.Z);
            (layer.Transform.Rotation, layer.Transform.LocalScale) = (Quaternion.Identity, surface.LocalScale);
        }
    }

    /// <summary>Lays a surface from the point where the liquid meets one wall to the other wall; false once it has run together at the rim.</summary>
    protected bool Span(Vector3 top, Transform surface, float unitHalf, float ratio, float threshold)
    {
        float tilt = Numbers.Clamp01(TiltAngle / RimAngle);
        float flatness = LIQUID_TOP_Y_SCALE_MIN + (1 - LIQUID_TOP_Y_SCALE_MIN) * (1 - tilt);
        float beyond = TiltAngle - RimAngle;
        Vector2 across;
        if (FindSegment(m_UpdatedSegmentsFacingPath, top.Y) is { } facing)
            across = new Vector2(facing.GetX(top.Y), top.Y);
        else if (beyond >= m_ExceedingDegreesToComplete || m_UpdatedSegmentsFacingPath.Count == 0)
            return false;
        else
            across = Vector2.Lerp(
                m_UpdatedSegmentsRef[0].P1,
                m_UpdatedSegmentsFacingPath[^1].P2,
                Numbers.Clamp01(1 - MathF.Max(0, beyond) / m_ExceedingDegreesToComplete)
            );
        surface.Position = new Vector3((top.X + across.X) / 2, (top.Y + across.Y) / 2, surface.Position.Z);
        surface.Rotation = Quaternion.Identity;
        m_DistanceBetweenEdges = Vector2.Distance(top, surface.Position);
        if (unitHalf <= 0)
            return true;
        float bowlSize = surface.WorldScale.X / surface.LocalScale.X;
        float width = MathF.Max(Nothing, m_DistanceBetweenEdges / (unitHalf * bowlSize) * (ratio < threshold ? ratio / threshold : 1));
        surface.LocalScale = new Vector3(width, flatness * width, surface.LocalScale.Z);
        return true;
    }

    /// <summary>Cuts a drawing off above a height.</summary>
    protected static void CutAbove(CorvelSprite? sprite, float height)
    {
        if (PainterOf(sprite)?.OwnMaterial is { } material && material.Has(s_positionMax))
            material.SetFloat(s_positionMax, height);
    }

    protected virtual void UpdateLiquid()
    {
        bool isSeen = m_CurrentMixRatio > m_FillLiquidTreshold;
        if (!isSeen)
            Show(m_LiquidTopAsset, false);
        Show(m_LiquidAsset, isSeen);
        foreach (var layer in m_AdditionalLiquidLayerAssets)
            Show(layer, isSeen);
        if (!isSeen)
            return;
        CutAbove(m_LiquidAsset, GetTopAssetHeight());
        foreach (var layer in m_AdditionalLiquidLayerAssets)
            CutAbove(layer, m_LiquidTopAsset == null ? GetTopAssetHeight() : m_LiquidTopAsset.Transform.Position.Y);
    }

    protected virtual void UpdateLiquidColors(Color averageColor)
    {
        if (m_ColourLiquidAsset)
            SetColor(PainterOf(m_LiquidAsset), averageColor);
        if (m_ColourLiquidTopAsset)
            SetColor(PainterOf(m_LiquidTopAsset), averageColor);
        if (m_ColourAdditionalLiquidLayerAssets)
            foreach (var layer in m_AdditionalLiquidLayerAssets)
                SetColor(PainterOf(layer), averageColor);
        if (m_ColourAdditionalLiquidLayerTopAssets)
            foreach (var layer in m_AdditionalLiquidLayerTopAssets)
                SetColor(PainterOf(layer), averageColor);
        UpdateParticleColors(averageColor);
    }

    protected virtual void UpdateParticleColors(Color color) => m_TransferParticleSystem.Live?.Color = color;

    protected virtual void SetColor(Renderer? spriteRenderer, Color color) => MixtureLayer.Paint(spriteRenderer, color);
}
