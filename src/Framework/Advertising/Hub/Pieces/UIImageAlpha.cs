/*
 * Fades an image in from StartFadeIn on, frame by frame, until its alpha is 1; red, green and blue
 * stay. Another StartFadeIn begins again at 0.
 */
using Corvel.UI;

namespace Corvel.CorvelNetwork;

/// <summary>Lets a picture appear slowly.</summary>
public class UIImageAlpha : Component
{
    const float Slowness = 3;

    [Authored]
    CUIImage? _targetImage;

    Color _color;
    float _duration;
    bool _isFading;

    protected override void OnWake() => _color = _targetImage.Live?.Color ?? Color.White;

    protected override void OnDisabled() => _targetImage.Live?.Color = _color;

    public void StartFadeIn()
    {
        if (_targetImage == null)
            return;
        _color = _targetImage.Color.WithAlpha(0);
        _duration = 0;
        _isFading = true;
        _targetImage.Color = _color;
    }

    protected override void OnFrame()
    {
        if (!_isFading || _targetImage == null)
            return;
        _duration += Time.Delta / Slowness;
        // Each frame closes a part of the remaining gap, and that part grows: when Time.Delta has
        // added up to 1, _duration is 1/3 and the sine about 0.33.
        _color.A += (1 - _color.A) * Numbers.Clamp01(MathF.Sin(_duration));
        _targetImage.Color = _color;
        _isFading = _color.A < 1;
    }
}
