/*
 * Lets clips drive a sprite through plain numbers: the late frame step carries the sprite number,
 * the alpha and the visibility over to the sprite, each only if its flag is set. A number written
 * straight into a field shows when OnLateFrame runs, while the properties apply theirs at once.
 */
namespace Corvel.Sprites;

/// <summary>A sprite whose picture, alpha and visibility are driven by clips, which write plain numbers.</summary>
public class CorvelAnimationCurveSprite : CorvelSprite
{
    [Authored]
    public float EnabledThreshold = 0.5f;

    [Authored]
    bool _isAnimatingSpriteId;

    [Authored]
    bool _isAnimatingAlpha;

    [Authored]
    bool _isAnimatingRenderer;

    [Authored]
    float _animationSpriteId;

    [Authored]
    float _isRendererEnabled = 1;

    Renderer? _renderer;

    public bool IsAnimatingSpriteId
    {
        get => _isAnimatingSpriteId;
        set => _isAnimatingSpriteId = value;
    }
    public bool IsAnimatingAlpha
    {
        get => _isAnimatingAlpha;
        set => _isAnimatingAlpha = value;
    }
    public bool IsAnimatingRenderer
    {
        get => _isAnimatingRenderer;
        set => _isAnimatingRenderer = value;
    }
    public Renderer? Renderer => _renderer ??= Get<Renderer>();

    public float AnimationSpriteId
    {
        get => _animationSpriteId;
        set
        {
            _animationSpriteId = value;
            SpriteId = (int)value;
        }
    }

    public float IsRendererEnabled
    {
        // Reads the renderer itself and not the stored number: with the threshold at 0.5, a
        // written 0.3 reads back as 0.
        get => Renderer is { Enabled: true } ? 1 : 0;
        set
        {
            _isRendererEnabled = value;
            ShowRenderer();
        }
    }

    protected override void OnLateFrame()
    {
        // A curve at 2.7 shows sprite 3, and a half goes to the even number, 2.5 to 2. SpriteId
        // ignores a number outside the atlas.
        if (_isAnimatingSpriteId)
            SpriteId = (int)MathF.Round(_animationSpriteId);
        if (_isAnimatingAlpha && _alpha != Color.A) // a tint brings an alpha of its own
            SetAlpha(_alpha);
        if (_isAnimatingRenderer)
            ShowRenderer();
    }

    void ShowRenderer() => Renderer?.Enabled = _isRendererEnabled >= EnabledThreshold;

    protected override void OnCopied(Component original)
    {
        base.OnCopied(original);
        // The copy has to look up the renderer beside itself, not switch that of the original.
        _renderer = null;
    }
}
