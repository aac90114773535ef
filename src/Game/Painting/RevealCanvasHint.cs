/*
 * Animates a veil over the picture by changing the alpha or the whole colour of its material. The
 * timing comes from the authored durations, handed to the base class through the overridden
 * properties, and `Move` turns the time within one showing into a fade in followed by a fade out.
 * `SetTexture` lets other code give the veil the picture it lies on.
 */
namespace Corvel.QZB.Steps.Revealing;

/// <summary>Shows where to rub: a veil that comes, goes and rests.</summary>
public class RevealCanvasHint : Help
{
    public enum FadeType
    {
        Alpha,
        Color,
    }

    [Authored]
    float _fadeInDuration = 1;

    [Authored]
    float _fadeOutDuration = 1;

    [Authored]
    float _hintWaitingTime;

    [Authored]
    float _startAlpha;

    [Authored]
    float _endAlpha = 1;

    [Authored]
    FadeType _fadeType;

    /// <summary>The first when the veil has gone, the second when it has come.</summary>
    [Authored]
    Color _color1 = Color.White;

    [Authored]
    Color _color2 = Color.Black;

    [Authored]
    string _dynamicTextureName = "_MainTex";

    [Authored]
    bool _isMainTextureDynamic;

    Renderer? _renderer;
    Material? _hintMaterial;

    public bool IsActive
    {
        get => IsOffered;
        set => IsOffered = value;
    }

    protected override float FirstWait => 0;
    protected override float ShownTime => _fadeInDuration + _fadeOutDuration;
    protected override float TimeBetween => _hintWaitingTime;

    protected override void OnWake()
    {
        _renderer = Get<Renderer>();
        _hintMaterial = _renderer?.OwnMaterial;
        // Starts hidden, whatever state the renderer was authored in.
        Disappear();
    }

    protected override void OnDestroyed()
    {
        // With these cleared, late calls to the update methods find nothing to change.
        _renderer = null;
        _hintMaterial = null;
    }

    protected override void Appear() => _renderer.Live?.Enabled = true;

    protected override void Disappear()
    {
        _renderer.Live?.Enabled = false;
        UpdateMaskAlpha(0);
    }

    protected override void Move(float time)
    {
        // With both durations 1, time 0.25 is a quarter of the way in, and 1.5 is half of the way
        // out again. A fade in of 0 goes straight to the second branch and is never divided by.
        if (time < _fadeInDuration)
            Fade(_color1, _startAlpha, _color2, _endAlpha, time / _fadeInDuration);
        else
            Fade(_color2, _endAlpha, _color1, _startAlpha, (time - _fadeInDuration) / _fadeOutDuration);
    }

    void Fade(Color from, float fromAlpha, Color to, float toAlpha, float share)
    {
        share = Numbers.Clamp01(share);
        if (_fadeType == FadeType.Color)
            UpdateMaskColor(Color.Lerp(from, to, share));
        else
            UpdateMaskAlpha(fromAlpha + share * (toAlpha - fromAlpha));
    }

    void UpdateMaskAlpha(float alpha)
    {
        if (_hintMaterial is not null)
            _hintMaterial.Color = _hintMaterial.Color.WithAlpha(alpha);
    }

    /// <summary>
    /// Replaces the alpha too, so in `Color` mode the 0 left by `Disappear` does not last.
    /// </summary>
    void UpdateMaskColor(Color color) => _hintMaterial?.Color = color;

    /// <summary>Some surfaces get their shape only in play.</summary>
    public void SetTexture(Texture? texture, Vector2 tiling)
    {
        // Ignored unless the veil is marked as dynamic and its shader has the named property.
        if (!_isMainTextureDynamic || _hintMaterial is null || !_hintMaterial.Has(Shaders.Property(_dynamicTextureName)))
            return;
        _hintMaterial.SetTexture(_dynamicTextureName, texture);
        _hintMaterial.SetTextureScale(_dynamicTextureName, tiling);
    }
}
