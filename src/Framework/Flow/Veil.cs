using Corvel.Sprites;

namespace Corvel.Flow;

/// <summary>Darkens what lies behind a pop-up, and gives it back, both without a flash.</summary>
public sealed class Veil : Component
{
    const float FadeTime = 0.15f;
    CorvelSprite? _picture;
    float _dark;

    protected override void OnWake()
    {
        _picture = Get<CorvelSprite>();
        _dark = _picture?.Color.A ?? 0;
        _picture?.Alpha = 0;
    }

    /// <summary>Over the whole picture, or away from it. One without a veil comes and goes at once.</summary>
    public static void Show(SceneObject? overlay, bool isDark)
    {
        if (overlay == null || !isDark && !overlay.Active)
            return;
        if (isDark)
            overlay.Active = true;
        if (overlay.Get<Veil>() is { _picture: not null } veil)
            veil.FadeTo(isDark);
        else
            overlay.Active = isDark;
    }

    void FadeTo(bool isDark)
    {
        Tweens.Kill(this);
        float from = _picture!.Alpha;
        float to = isDark ? _dark : 0;
        Tweens.Value(0f, 1f, FadeTime, share => _picture.Alpha = Numbers.Lerp(from, to, share), this).Done(() => Owner.Active = isDark);
    }
}
