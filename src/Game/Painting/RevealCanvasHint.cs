using Corvel.QZB.Hints;

namespace Corvel.QZB.Steps.Revealing;

/// <summary>Shows where to rub: a veil that comes, goes and rests.</summary>
public class RevealCanvasHint : Component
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

    [Authored]
    Hint? _additionalHint;

    Renderer? _renderer;
    Material? _hintMaterial;
    Color _startColor;
    float _time;
    bool _isActive;

    /// <summary>Whether the hint shows. Switching it on twice stops it: switch it off first to begin anew.</summary>
    public bool IsActive
    {
        get => _isActive;
        set
        {
            if (!value || _isActive)
                StopHint();
            else
                StartHint();
            _isActive = value;
        }
    }

    protected override void OnWake()
    {
        _renderer = Get<Renderer>();
        _hintMaterial = _renderer?.OwnMaterial;
        StopHint();
    }

    protected override void OnDestroyed()
    {
        _renderer = null;
        _hintMaterial = null;
    }

    void Show(bool visible)
    {
        _isActive = visible;
        _renderer.Live?.Enabled = visible;
        UpdateMaskAlpha(0);
    }

    void StartHint()
    {
        Show(true);
        StartFadeIn();
        _additionalHint.Live?.Enable();
    }

    void StopHint()
    {
        Show(false);
        _additionalHint.Live?.Disable();
    }

    void StartFadeIn()
    {
        _time = 0;
        _startColor = _hintMaterial?.Color ?? default;
    }

    protected override void OnFrame()
    {
        if (_renderer is not { Enabled: true } || PauseManager.Instance.IsPaused)
            return;
        if (QZB.Hand.IsBusy)
        {
            Fade(_color1, _startAlpha, _color1, _startAlpha, 1);
            StartFadeIn();
            return;
        }
        _time += Time.Delta;
        float goingFor = _time - _fadeInDuration;
        if (goingFor < 0)
            Fade(_startColor, _startColor.A, _color2, _endAlpha, _time / _fadeInDuration);
        else if (goingFor < _fadeOutDuration + _hintWaitingTime)
            Fade(_color2, _endAlpha, _color1, _startAlpha, _fadeOutDuration > 0 ? goingFor / _fadeOutDuration : 1);
        else
            StartFadeIn();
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

    void UpdateMaskColor(Color color)
    {
        if (_hintMaterial is not null)
            _hintMaterial.Color = color;
    }

    /// <summary>Some surfaces get their shape only in play.</summary>
    public void SetTexture(Texture? texture, Vector2 tiling)
    {
        if (!_isMainTextureDynamic || _hintMaterial is null || !_hintMaterial.Has(Shaders.Property(_dynamicTextureName)))
            return;
        _hintMaterial.SetTexture(_dynamicTextureName, texture);
        _hintMaterial.SetTextureScale(_dynamicTextureName, tiling);
    }
}
