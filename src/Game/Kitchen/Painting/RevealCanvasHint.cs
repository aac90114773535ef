/*
 * A hint that pulses: switching IsActive on from rest shows the renderer and an optional second
 * hint, and switching it off hides both. While it is on, OnFrame runs a repeating cycle of fade
 * in, fade out and wait, and UpdateMask turns the share from 0 to 1 into an alpha or a blend of
 * two colours. Until OnWake has taken the material, UpdateMask and SetTexture do nothing.
 */
using Corvel.QZB.Hints;

namespace Corvel.QZB.Steps.Revealing;

/// <summary>Shows where to rub: a veil that comes and goes.</summary>
public class RevealCanvasHint : Component
{
    public enum FadeType { Alpha, Color }

    [Authored] float _fadeInDuration = 1, _fadeOutDuration = 1, _hintWaitingTime, _maxMaskAlpha = 0.6f;
    [Authored] FadeType _fadeType;
    [Authored] Color _startColor = Color.White, _endColor = Color.White;
    [Authored] Renderer? _renderer;
    [Authored] Hint? _additionalHint;
    Material? _hintMaterial;
    float _time;
    bool _isActive;

    public bool IsActive
    {
        get => _isActive;
        set
        {
            if (!value || _isActive) StopHint();
            else StartHint();
            _isActive = value;
        }
    }

    protected override void OnWake()
    {
        if (_renderer == null) _renderer = Get<Renderer>();
        _hintMaterial = _renderer?.OwnMaterial;
        StopHint();
    }

    void StartHint()
    {
        (_isActive, _time) = (true, 0);
        if (_renderer != null) _renderer!.Enabled = true;
        UpdateMask(0);
        if (_additionalHint != null) _additionalHint!.Enable();
    }
    void StopHint()
    {
        _isActive = false;
        UpdateMask(0);
        if (_renderer != null) _renderer!.Enabled = false;
        if (_additionalHint != null) _additionalHint!.Disable();
    }

    protected override void OnFrame()
    {
        if (!_isActive || _renderer is not { Enabled: true } || PauseManager.Instance.IsPaused) return;
        _time += Time.Delta;
        float whole = _fadeInDuration + _fadeOutDuration + _hintWaitingTime;
        // With all three times at zero the remainder would be NaN, so the wrap is skipped.
        if (whole > 0) _time %= whole;
        // With times of 1, 1 and a wait of 2, second 0.25 gives 0.25, second 1.5 gives 0.5, and
        // from 2 to 4 it is 0. A fade time of zero never has its branch chosen, so nothing is
        // divided by zero.
        UpdateMask(_time < _fadeInDuration ? _time / _fadeInDuration : _time < _fadeInDuration + _fadeOutDuration ? 1 - (_time - _fadeInDuration) / _fadeOutDuration : 0);
    }

    void UpdateMask(float share)
    {
        if (_hintMaterial is null) return;
        _hintMaterial.Color = _fadeType == FadeType.Color ? Color.Lerp(_startColor, _endColor, share) : _hintMaterial.Color.WithAlpha(_maxMaskAlpha * share);
    }

    public void SetTexture(Texture? texture, Vector2 scale) { if (_hintMaterial is not null) (_hintMaterial.MainTexture, _hintMaterial.MainScale) = (texture, scale); }
}
