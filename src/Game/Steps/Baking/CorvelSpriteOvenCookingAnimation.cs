/*
 * Shows baking by the alpha of two sprites: Cook sets the cooked one directly, Burn fades the
 * burnt one in over time, and ResetCooking hides both.
 */
namespace Corvel;

/// <summary>A cooked picture over the raw one, and a burnt one over that.</summary>
public class CorvelSpriteOvenCookingAnimation : Component, IOvenCookingAnimation
{
    [Authored]
    CorvelSprite? _cookedSprite;

    [Authored]
    CorvelSprite? _burnedSprite;

    [Authored]
    float _burnFadeTime = 0.5f;

    Tween? _burnTween;

    static void Fade(CorvelSprite? sprite, float alpha)
    {
        if (sprite != null)
            sprite.Color = sprite.Color.WithAlpha(alpha);
    }

    public void Cook(float ratio) => Fade(_cookedSprite, ratio);

    public void Burn()
    {
        if (_burnedSprite != null)
            _burnTween = Tweens.Value(0, 1, _burnFadeTime, alpha => Fade(_burnedSprite, alpha), this);
    }

    public void ResetCooking()
    {
        // Killed before the alphas are cleared, or a running fade would bring the burnt picture
        // back on its next step.
        _burnTween?.Kill();
        Fade(_burnedSprite, 0);
        Fade(_cookedSprite, 0);
    }

    protected override void OnDestroyed() => _burnTween?.Kill();
}
