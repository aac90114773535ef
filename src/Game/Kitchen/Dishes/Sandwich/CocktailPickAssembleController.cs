namespace Corvel.QZB;

/// <summary>A pick that the child pushes down into the bread. It leaves a hole.</summary>
public class CocktailPickAssembleController : SnapToAnchorAssembleController
{
    const float IndentStartAlpha = 0;
    const float MinDistance = 1;

    public HoverAnimation? m_HoverAnimation;
    public HoverShadow? m_Shadow;
    public CorvelSprite? m_IndentSprite;
    float m_OriginalDistance;
    float m_PreviousY;

    public bool IsCocktailPickAddedToAnchor() => GetInChildren<Renderer>() != null;

    protected override void OnWake()
    {
        base.OnWake();
        SetIndentSpriteAlpha(IndentStartAlpha);
    }

    protected override void OnEnabled()
    {
        if (IsAssembled || !IsCocktailPickAddedToAnchor())
            return;
        base.OnEnabled();
        Float();
    }

    protected override void OnDisabled()
    {
        if (!IsCocktailPickAddedToAnchor())
            return;
        base.OnDisabled();
        Hover(false);
        m_Shadow.Live?.SetShadowAlpha(0);
    }

    /// <summary>Half in the bread it no longer bobs.</summary>
    void Float()
    {
        Hover(!m_IsAssembling);
        if (m_Shadow == null)
            return;
        m_Shadow.SetShadowAlpha(HoverShadow.DEFAULT_ALPHA);
        m_Shadow.Animate = true;
    }

    public void Hover(bool isHovering)
    {
        if (m_HoverAnimation == null)
            return;
        if (isHovering)
            m_HoverAnimation.StartHovering(true);
        else
            m_HoverAnimation.StopHovering();
    }

    public void SetIndentSpriteAlpha(float alpha)
    {
        if (m_IndentSprite == null)
            return;
        if (m_IndentSprite.Get<Renderer>()?.OwnMaterial is { } material)
            material.Color = material.Color.WithAlpha(alpha);
        else
            Log.Warning("indentSpriteMaterial is null.", Owner);
    }

    public override void Reset()
    {
        if (!IsCocktailPickAddedToAnchor())
        {
            if (m_TopLayer != null && m_TopLayerSeparatedAnchor != null)
                m_TopLayer.Transform.Position = m_TopLayerSeparatedAnchor.Transform.Position;
            IsAssembled = m_IsAssembling = false;
            SetTopLayerActive(true);
            return;
        }
        base.Reset();
        SetIndentSpriteAlpha(IndentStartAlpha);
        Float();
    }

    /// <summary>No pick, no hole, no shadow.</summary>
    public void TakeOut()
    {
        Get<RecipeItemAnchor>()?.RemoveItem();
        Reset();
        Hover(false);
        SetIndentSpriteAlpha(IndentStartAlpha);
        HideShadow();
    }

    void HideShadow()
    {
        if (m_Shadow == null)
            return;
        m_Shadow.Animate = false;
        m_Shadow.SetShadowAlpha(0);
    }

    protected override void StartAssembling()
    {
        base.StartAssembling();
        Hover(false);
        ReturnToStart();
        if (m_TopLayerSeparatedAnchor == null || m_TopLayerAssembledAnchor == null)
            return;
        m_PreviousY = m_TopLayerSeparatedAnchor.Transform.Position.Y;
        m_OriginalDistance = MathF.Max(m_PreviousY - m_TopLayerAssembledAnchor.Transform.Position.Y, MinDistance);
    }

    protected override void SetPositionY(float y)
    {
        if (y >= m_PreviousY)
            return;
        m_PreviousY = y;
        base.SetPositionY(y);
    }

    protected override void OnAssemblingUpdate()
    {
        base.OnAssemblingUpdate();
        if (m_IndentSprite == null)
            Log.Warning("m_IndentSprite is null.", Owner);
        else if (m_TopLayerAssembledAnchor != null && m_OriginalDistance > 0 && IsCocktailPickAddedToAnchor())
            SetIndentSpriteAlpha(
                1 - MathF.Abs((Transform.Position.Y - m_TopLayerAssembledAnchor.Transform.Position.Y) / m_OriginalDistance)
            );
    }

    protected override void OnAssemblingCompleted()
    {
        base.OnAssemblingCompleted();
        SetIndentSpriteAlpha(1); // a quick push arrives without an update
        HideShadow();
    }
}
