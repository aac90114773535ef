using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>Where its drops land they splash.</summary>
public class CustomFoodColoringIngredientObject : FoodColoringIngredientObject
{
    public static readonly Vector3 DROP_OFFSET_Y = new(0, 45);

    static readonly int s_highlight = Shaders.Property("_HighlightColor");
    static readonly int s_base = Shaders.Property("_BaseColor");
    static readonly int s_outline = Shaders.Property("_OutlineColor");

    public Particles? m_SplashParticle;
    readonly List<SceneObject> m_Particles = [];
    ColorPalette? _palette;

    /// <summary>The bottle, and all that will come out of it.</summary>
    public void SetColors(ColorPalette palette)
    {
        _palette = palette;
        Paint(GetInChildren<CorvelSprite>(true)?.Get<Renderer>());
    }

    void Paint(Renderer? painter)
    {
        if (
            _palette is null
            || painter?.OwnMaterial is not { } material
            || Shaders.ByName("Corvel Studios/GiftBoxColouring") is not { } shader
        )
            return;
        material.Shader = shader;
        material.SetColor(s_highlight, _palette.m_ColourHighlight);
        material.SetColor(s_base, _palette.m_ColourBase);
        material.SetColor(s_outline, _palette.m_ColourOutline);
    }

    protected override SceneObject CloneDrop()
    {
        var drop = base.CloneDrop();
        Paint(drop.Get<Renderer>()); // a sprite gets its material when it first shows
        return drop;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var splash in m_Particles)
            Destroy(splash);
        m_Particles.Clear();
    }

    protected override InterpolationAnimation InterpolateObject(SceneObject drop, Vector3 landing) =>
        base.InterpolateObject(drop, landing + DROP_OFFSET_Y);

    protected override void OnDropSplashEnded(SceneObject drop)
    {
        if (drop != null && m_SplashParticle != null)
        {
            var splash = Copy(m_SplashParticle.Owner);
            if (Owner.Parent is { } parent)
                splash.MoveUnder(parent);
            (splash.Transform.Position, splash.Transform.Rotation, splash.Active) = (
                drop.Transform.Position,
                m_SplashParticle.Transform.Rotation,
                true
            );
            Paint(splash.Get<Renderer>());
            m_Particles.Add(splash);
        }
        base.OnDropSplashEnded(drop!);
    }
}
