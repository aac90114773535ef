namespace Corvel.QZB;

/// <summary>A pick that the child pushes down into the bread. It leaves a hole, and never comes up again.</summary>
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
        if (!IsCocktailPickAddedToAnchor())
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

    void Float()
    {
        Hover(true);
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
        StopHintAnimation();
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
        HideShadow();
    }
}

/// <summary>Hides what of the pick is inside the bread.</summary>
public class CocktailPickHeightClipper : Component
{
    const string ClipShader = "Corvel Studios/Clip Height";
    static readonly int s_bottom = Shaders.Property("_PositionBottom");
    static readonly int s_top = Shaders.Property("_PositionTop");

    Renderer? m_Renderer;
    SceneObject? m_Anchor;

    public SceneObject? Anchor
    {
        get => m_Anchor;
        set => m_Anchor = value;
    }
    public float BottomPosition
    {
        set => m_Renderer?.OwnMaterial?.SetFloat(s_bottom, value);
    }
    public float TopPosition
    {
        set => m_Renderer?.OwnMaterial?.SetFloat(s_top, value);
    }

    protected override void OnWake()
    {
        m_Renderer = Get<Renderer>();
        if (m_Renderer?.OwnMaterial is { } material && Shaders.ByName(ClipShader) is { } shader)
            material.Shader = shader;
        var camera = (CameraManager.IsInstanceNull ? null : CameraManager.Instance.MainCamera) ?? Camera.Main;
        if (camera != null)
            SetMaxPositions(camera.PixelHeight);
    }

    public void SetMaxPositions(float height)
    {
        BottomPosition = -height;
        TopPosition = height;
    }

    protected override void OnFrame() => UpdateClipPositions();

    public void UpdateClipPositions()
    {
        if (m_Anchor == null || m_Renderer == null)
            return;
        float anchor = m_Anchor.Transform.Position.Y;
        TopPosition = Transform.Position.Y + m_Renderer.Bounds.Max.Y - anchor;
        BottomPosition = anchor;
    }
}

/// <summary>The four pieces of a pick that is cut with its sandwich.</summary>
public class SandwichCocktailPicks : Component
{
    public SceneObject? m_CocktailPickTop;
    public SceneObject? m_CocktailPickLeft;
    public SceneObject? m_CocktailPickRight;
    public SceneObject? m_CocktailPickBottom;
    public SceneObject? CocktailPickTop => m_CocktailPickTop;
    public SceneObject? CocktailPickLeft => m_CocktailPickLeft;
    public SceneObject? CocktailPickRight => m_CocktailPickRight;
    public SceneObject? CocktailPickBottom => m_CocktailPickBottom;
}
