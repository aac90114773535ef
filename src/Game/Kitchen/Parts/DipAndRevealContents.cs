/*
 * Shows what a tool has taken from a bowl and lets it dwindle. InitContent has to come first,
 * because both classes fetch their material there; then Dip shows a full load, UpdateContent
 * reduces it and Hide switches the renderer off. The liquid takes its tint from the bowl and
 * shrinks by its anchor's scale, while the sprite keeps its own colour and loses alpha.
 */
using Corvel.QZB;

namespace Corvel;

/// <summary>What a tool takes out of a bowl and spreads until it is used up.</summary>
public interface IDipAndRevealToolContent
{
    bool IsShown { get; }
    void InitContent();

    /// <summary>What is left, from 1 to 0.</summary>
    void UpdateContent(float ratio);
    void Dip(Bowl bowl);
    void Hide();
}

/// <summary>A spoonful that gets smaller.</summary>
public class LiquidDipAndRevealToolContent : Component, IDipAndRevealToolContent
{
    const float NoLimit = 1000;
    static readonly int s_higherClipHeight = Shaders.Property("_PositionMax");

    [Authored]
    Renderer? _liquidRenderer;

    [Authored]
    Transform? _liquidScaleAnchor;

    Material? _liquidMaterial;

    public bool IsShown => _liquidRenderer is { IsDestroyed: false, Enabled: true };

    public void InitContent()
    {
        Hide();
        _liquidMaterial = _liquidRenderer?.OwnMaterial;
        _liquidMaterial?.SetFloat(s_higherClipHeight, NoLimit);
    }

    public void Dip(Bowl bowl)
    {
        if (_liquidMaterial is not null)
            _liquidMaterial.Color = bowl.GetAverageTint();
        _liquidRenderer.Live?.Enabled = true;
        // Undoes the shrinking of the load before; without it a second dip would start at the size
        // where the first ended.
        _liquidScaleAnchor.Live?.LocalScale = Vector3.One;
    }

    /// <summary>
    /// A ratio of 0.5 halves width and height, so a quarter of the area is left.
    /// </summary>
    public void UpdateContent(float ratio) => _liquidScaleAnchor.Live?.LocalScale = new Vector3(ratio, ratio, 1);

    public void Hide() => _liquidRenderer.Live?.Enabled = false;
}

/// <summary>A picture that fades.</summary>
public class SpriteDipAndRevealToolContent : Component, IDipAndRevealToolContent
{
    [Authored]
    Renderer? _spread;

    Material? _spreadMaterial;
    Color _initialColor = Color.White;

    public bool IsShown => _spread is { IsDestroyed: false, Enabled: true };

    public void InitContent()
    {
        _spreadMaterial = _spread?.OwnMaterial;
        // Read before any fading, since Dip puts this colour back, alpha included.
        if (_spreadMaterial is not null)
            _initialColor = _spreadMaterial.Color;
    }

    public void Dip(Bowl bowl)
    {
        if (_spreadMaterial is not null)
            _spreadMaterial.Color = _initialColor;
        _spread.Live?.Enabled = true;
    }

    public void UpdateContent(float ratio)
    {
        if (_spreadMaterial is not null)
            _spreadMaterial.Color = _spreadMaterial.Color.WithAlpha(ratio);
    }

    public void Hide() => _spread.Live?.Enabled = false;
}
