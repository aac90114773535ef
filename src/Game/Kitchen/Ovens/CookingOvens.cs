/*
 * Two ovens that show food changing with heat, both built on LunchboxImprovedOven. One drives the
 * IOvenCookingAnimation components found below it, such as the sprite fades here; the other moves
 * a rising clip on cupcakes by hand and tints them black on failure. Both divide CompletionRatio
 * by OkStateStartThreshold, so 1 is reached at that threshold, and keep the highest value in
 * _topRatio, so cooling does not undo the look. Reset has to clear that peak, or the next try
 * would show no progress until it was passed.
 */
using Corvel.QZB;
using Timer = Corvel.Utilities.Timer;

namespace Corvel;

/// <summary>Shows how far the food in an oven is.</summary>
public interface IOvenCookingAnimation
{
    void Cook(float ratio);
    void Burn();
    void ResetCooking();
}

/// <summary>Shows any food that cooks in it. What has cooked does not turn raw again when the heat falls.</summary>
public class AnimatedCookingLunchboxOven : LunchboxImprovedOven
{
    IOvenCookingAnimation[] _cookingAnimations = [];
    float _topRatio;

    public override void Init(RecipeItem? dessert)
    {
        base.Init(dessert);
        _cookingAnimations = [.. GetAllInChildren<IOvenCookingAnimation>(true)];
        ResetAnimations();
    }

    void ResetAnimations()
    {
        foreach (var food in _cookingAnimations)
            food.ResetCooking();
    }

    public override void Reset()
    {
        _topRatio = 0;
        ResetAnimations();
        base.Reset();
    }

    protected override void UpdateInteriorAnimation()
    {
        base.UpdateInteriorAnimation();
        // With a threshold of 0.6, a completion of 0.3 gives 0.5; falling back to 0.2 gives 0.33,
        // which is below the peak and skipped.
        if (CompletionRatio / OkStateStartThreshold is var cooked && cooked <= _topRatio)
            return;
        _topRatio = cooked;
        foreach (var food in _cookingAnimations)
            food.Cook(cooked);
    }

    protected override void PlayFailAnimation()
    {
        base.PlayFailAnimation();
        foreach (var food in _cookingAnimations)
            food.Burn();
    }
}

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
        // The tween has to end before the alphas are cleared, or its next step would bring the
        // burnt picture back over raw food.
        _burnTween?.Kill();
        Fade(_burnedSprite, 0);
        Fade(_cookedSprite, 0);
    }

    protected override void OnDestroyed() => _burnTween?.Kill();
}

/// <summary>Cupcakes that rise; too long, and they turn black.</summary>
public class CupcakeOven : LunchboxImprovedOven
{
    public const string OvenInsideAnimationName = "CupCakeRising";
    static readonly int s_baseColor = Shaders.Property("_BaseColor");

    [Authored]
    SceneObject? _cupcakeRoot;

    readonly Timer _blackenMuffinTimer = new(1) { IsHandlingPauseManager = true };
    ClipPlayer[] _animations = [];
    Color _initialTint = Color.White;
    float _topRatio;
    bool _isBlackening;

    public override void Init(RecipeItem? dessert)
    {
        // The tint is taken before ResetMuffinColor paints with it. Without a dessert or a bowl
        // the tint from before stays, which is white at first.
        if (dessert != null && dessert.Get<Bowl>() is { } bowl)
            _initialTint = bowl.GetAverageTint();
        ResetMuffinColor();
        base.Init(dessert);
    }

    protected override void InitializeInteriorAnimation()
    {
        _animations = _cupcakeRoot == null ? [] : [.. _cupcakeRoot.GetAllInChildren<ClipPlayer>(true)];
        foreach (var cake in _animations)
        {
            // The clip is played at speed 0, so it does not advance by itself; ResetAnimation sets
            // its Time from the peak instead.
            cake.Owner.Active = true;
            cake.Play(OvenInsideAnimationName);
            if (cake[OvenInsideAnimationName] is { } rising)
                rising.Speed = 0;
        }
        ResetAnimation();
    }

    protected override void UpdateInteriorAnimation()
    {
        if (CompletionRatio / OkStateStartThreshold is var risen && risen <= _topRatio)
            return;
        _topRatio = risen;
        ResetAnimation();
    }

    /// <summary>Shows them as high as they have got.</summary>
    void ResetAnimation()
    {
        // A clip of 2 seconds stands at 1 second for a peak of 0.5; a peak of 1.3 is capped at 1
        // and shows the end of the clip.
        foreach (var cake in _animations)
            if (cake[OvenInsideAnimationName] is { } rising)
                rising.Time = rising.Length * MathF.Min(1, _topRatio);
    }

    public override void Reset()
    {
        // Both are cleared before the rest: ResetAnimation reads _topRatio, and an _isBlackening
        // left true would keep the next failure from starting the timer.
        _topRatio = 0;
        _isBlackening = false;
        ResetMuffinColor();
        _blackenMuffinTimer.Stop();
        ResetAnimation();
        base.Reset();
    }

    void Paint(Color color)
    {
        // In each child of the root only the first renderer whose material has _BaseColor is
        // tinted; the break leaves the inner loop, and the next cupcake follows.
        foreach (var cake in _cupcakeRoot == null ? [] : _cupcakeRoot.Children)
        foreach (var painter in cake.GetAllInChildren<Renderer>(true))
            if (painter.OwnMaterial is { } material && material.Has(s_baseColor))
            {
                material.SetColor(s_baseColor, color);
                break;
            }
    }

    void ResetMuffinColor() => Paint(_initialTint);

    protected override void OnFrame()
    {
        _blackenMuffinTimer.Update();
        base.OnFrame();
    }

    protected override void PlayFailAnimation()
    {
        base.PlayFailAnimation();
        CreateBlackMuffin();
    }

    /// <summary>The try ends when they are black, and they stay so until the next one.</summary>
    protected override void FailStateBehaviour()
    {
        if (!_blackenMuffinTimer.IsStarted)
            base.FailStateBehaviour();
    }

    void CreateBlackMuffin()
    {
        // However often PlayFailAnimation runs in one try, the flag lets only the first call start
        // the timer.
        if (_isBlackening)
            return;
        _isBlackening = true;
        (_blackenMuffinTimer.OnUpdate, _blackenMuffinTimer.OnDone) = (UpdateMuffinColor, OnEndBlackenMuffinTimer);
        _blackenMuffinTimer.Start();
    }

    /// <summary>
    /// Fades in a straight line: at a ratio of 0.25 a red of 0.8 becomes 0.6. WithAlpha puts the
    /// tint's own alpha back, so the cakes darken without turning transparent.
    /// </summary>
    void UpdateMuffinColor() => Paint((_initialTint * (1 - _blackenMuffinTimer.Ratio)).WithAlpha(_initialTint.A));

    void OnEndBlackenMuffinTimer() => Paint(Color.Black.WithAlpha(_initialTint.A));
}
