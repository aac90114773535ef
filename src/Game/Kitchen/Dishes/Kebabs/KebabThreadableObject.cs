using Corvel.Gameplay.Beading;
using Canvas = Corvel.Gameplay.Drawing.Canvas;

namespace Corvel.QZB;

/// <summary>One piece of a kebab, with its own icing, sprinkles and frost.</summary>
public class KebabThreadableObject : ThreadableObject
{
    public const string EATING_LAYER_NAME = "Eatable";
    const float SameSize = 1e-10f;
    const float BeforeTray = -40;
    const float FrostFrom = 0.1f;
    const float FrostUntil = 0.6f;
    const float FrostThickness = 0.9f;

    public CorvelSprite? m_BurnedAsset;
    public CorvelSprite? m_GrilledAsset;
    public RevealingCanvas? m_GlazeCanvas;
    public SprinklesCanvas? m_SprinkleCanvas;
    public bool m_InvertCanvasX;
    public Vector2 m_SmallerColliderSize = new(125, 125);
    public float m_CookThreshold = 0.5f;

    [Authored]
    CorvelSprite? _frost;

    /// <summary>The coat that is painted free; sprinkles keep to it too.</summary>
    [Authored]
    Texture? _glaze;

    [Authored]
    SceneObject? _shadow;

    public float CookThreshold
    {
        set => m_CookThreshold = value;
    }
    public Vector2 SmallerColliderSize
    {
        get => m_SmallerColliderSize;
        set => m_SmallerColliderSize = value;
    }

    protected override void OnWake()
    {
        base.OnWake();
        OnReset();
    }

    protected override void OnStart()
    {
        base.OnStart();
        SwitchToBigCollider();
    }

    /// <summary>Pieces stay upright on their stick.</summary>
    public override void SetPerpendicularToTangent(Vector3 tangent) { }

    protected override void SetRotation(TouchEvent evt) { }

    // ---- in the hand it lies before the tray, too ----

    protected override void OnItemFirstDrag(TouchEvent evt)
    {
        base.OnItemFirstDrag(evt);
        if (IsDragged)
            Owner.SetLayer(Layers.ByName("GUI"), true);
    }

    protected override void SetPosition(TouchEvent evt)
    {
        base.SetPosition(evt);
        Transform.Position += new Vector3(0, 0, BeforeTray);
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        if (IsDragged)
            Owner.SetLayer(Layers.ByName("Default"), true);
        base.OnTouchEnded(evt);
    }

    // ---- how large it is for the finger, and for its neighbours ----

    static bool IsSame(Vector2 a, Vector2 b) => (a - b).SquaredLength < SameSize;

    bool IsSmall(BoxShape box) => IsSame(box.Size, m_SmallerColliderSize);

    bool HasSmallSize => !IsSame(m_SmallerColliderSize, default);

    public void SwitchToSmallCollider()
    {
        if (HasSmallSize && Get<BoxShape>() is { } box && !IsSmall(box))
            box.Size = (Vector3)m_SmallerColliderSize;
    }

    public void SwitchToBigCollider()
    {
        if (HasSmallSize && Get<BoxShape>() is { } box && Owner.Parent?.Get<BoxShape>() is { } around && IsSmall(box))
            box.Size = around.Size;
    }

    public override void Clone(ref ThreadableObject newObject)
    {
        base.Clone(ref newObject);
        if (newObject is not KebabThreadableObject piece)
            return;
        piece.m_SmallerColliderSize = m_SmallerColliderSize;
        if (Get<BoxShape>() is { } box && IsSmall(box))
            piece.SwitchToSmallCollider();
        else
            piece.SwitchToBigCollider();
    }

    // ---- from step to step ----

    static void Show(Component? part, bool visible) => part.Live?.Owner.Active = visible;

    public void OnThreadingFinished()
    {
        EnableGlazeCanvas();
        SetLayer(EATING_LAYER_NAME);
    }

    public void OnIcingFinished() => EnableSprinklesCanvas();

    public void EnableGlazeCanvas()
    {
        if (m_GlazeCanvas == null)
            return;
        Enable(m_GlazeCanvas, "_SrcTex");
        m_GlazeCanvas.m_Hint.Live?.SetTexture(_glaze, Vector2.One);
        var scale = m_GlazeCanvas.Renderer?.OwnMaterial?.MainScale ?? Vector2.One;
        Mirror(m_GlazeCanvas, m_GlazeCanvas.m_Hint, scale);
    }

    public void EnableSprinklesCanvas()
    {
        if (m_SprinkleCanvas == null)
            return;
        Enable(m_SprinkleCanvas);
        Mirror(m_SprinkleCanvas, m_SprinkleCanvas.Hint, Vector2.One);
    }

    void Enable(Canvas canvas, string? drawing = null)
    {
        canvas.Owner.Active = true;
        canvas.Clear();
        if (_glaze is null || canvas.Renderer?.OwnMaterial is not { } material)
            return;
        material.SetTexture("_MaskTex", _glaze);
        if (drawing is not null)
            material.SetTexture(drawing, _glaze);
    }

    void Mirror(Canvas canvas, Component? hint, Vector2 scale)
    {
        var (size, offset) = m_InvertCanvasX ? (new Vector2(-scale.X, scale.Y), new Vector2(scale.X, 0)) : (scale, default);
        foreach (var painter in (Renderer?[])[canvas.Renderer, hint?.Get<Renderer>()])
            if (painter?.OwnMaterial is { } material)
            {
                material.MainScale = size;
                material.MainOffset = offset;
            }
    }

    /// <summary>Its shadow is no food: pieces whose shadows touch would be bitten as one.</summary>
    public void SetLayer(string layerName)
    {
        Owner.SetLayer(Layers.ByName(layerName), true);
        _shadow.Live?.Layer = Layers.ByName("Default");
    }

    // ---- hot and cold ----

    public void OnGrilling(float ratio)
    {
        if (m_BurnedAsset == null)
            return;
        Show(m_BurnedAsset, true);
        m_BurnedAsset.Alpha = ratio < m_CookThreshold ? 0 : (ratio - m_CookThreshold) / (1 - m_CookThreshold);
    }

    public void OnFreezing(float ratio)
    {
        Show(_frost, ratio > FrostFrom);
        _frost.Live?.Alpha = FrostThickness * Numbers.Clamp01((ratio - FrostFrom) / (FrostUntil - FrostFrom));
    }

    public void OnFlipping() => Transform.LocalScale = Transform.LocalScale with { Y = -Transform.LocalScale.Y };

    public void OnReset() => ReturnTo(false, false, false);

    public void ReturnTo(bool isGlazed, bool isSprinkled, bool isFrozen)
    {
        Show(m_BurnedAsset, false);
        Show(m_GrilledAsset, false);
        Show(m_GlazeCanvas, isGlazed);
        Show(m_SprinkleCanvas, isSprinkled);
        Show(_frost, isFrozen);
    }
}
