namespace Corvel.UI;

/// <summary>Fades several graphics as one.</summary>
public class GraphicFader : Component
{
    [Authored]
    WidgetGraphic?[] _targetGraphics = [];

    [Authored]
    Ease _easeInType = Ease.InQuad;

    [Authored]
    Ease _easeOutType = Ease.OutQuad;

    [Authored]
    bool _isVisibleOnAwake = true;

    [Authored]
    bool _toggleRaycastTarget = true;

    [Authored]
    float _easeInDuration = 0.25f;

    [Authored]
    float _easeOutDuration = 0.25f;

    [Authored]
    float _maxAlpha = 1;

    [Authored]
    float _minAlpha;

    protected override void OnStart()
    {
        if (_isVisibleOnAwake)
            return;
        SetAlpha(_minAlpha);
        ToggleRaycasts(false);
    }

    protected override void OnDestroyed() => Tweens.Kill(this);

    public void FadeIn() => CrossFadeAlpha(_maxAlpha, _easeInDuration, _easeInType, () => ToggleRaycasts(true));

    public void FadeOut() => CrossFadeAlpha(_minAlpha, _easeOutDuration, _easeOutType, () => ToggleRaycasts(false));

    /// <summary>Fades from the present alpha. A fade that still runs ends there and tells nobody.</summary>
    public void CrossFadeAlpha(float targetAlpha, float duration, Ease ease, Action? onComplete = null)
    {
        float from = GetAlpha();
        Tweens.Kill(this);
        Tweens.Value(from, targetAlpha, duration, SetAlpha, this).Ease(ease).Id(this).Done(onComplete);
    }

    public void SetAlpha(float alpha)
    {
        foreach (var graphic in _targetGraphics)
            if (graphic != null)
                graphic.Color = graphic.Color.WithAlpha(alpha);
    }

    public float GetAlpha() => _targetGraphics is [{ } first, ..] ? first.Color.A : 0;

    void ToggleRaycasts(bool isEnabled)
    {
        if (_toggleRaycastTarget)
            SetTargetGraphicRaycastsEnabled(isEnabled);
    }

    public void SetTargetGraphicRaycastsEnabled(bool isEnabled)
    {
        foreach (var graphic in _targetGraphics)
            graphic.Live?.TakesRays = isEnabled;
    }
}
