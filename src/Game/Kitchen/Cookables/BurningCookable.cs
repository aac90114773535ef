using Corvel.QZB.GameEvents;
using ITimer = Corvel.Timing.ITimer;

namespace Corvel.QZB.Cookables;

/// <summary>Food that bakes with the heat, and burns slowly: while the heat goes on, the blackening starts anew.</summary>
public abstract class BurningCookable : Component
{
    [Authored]
    float _burntTransitionDuration = 1;

    float _currentMaxRatioReached;
    AutoTimer? _burntTimer;

    protected override void OnWake()
    {
        GameEventDispatcher.AddEventHandler<CookableRatioUpdate>(OnRatioUpdate);
        _burntTimer = new AutoTimer(_burntTransitionDuration) { IsHandlingPauseManager = true };
        _burntTimer.Updated += OnBurntTimerUpdated;
        _burntTimer.Completed += OnBurntTimerCompleted;
    }

    protected override void OnDestroyed()
    {
        GameEventDispatcher.RemoveEventHandler<CookableRatioUpdate>(OnRatioUpdate);
        _burntTimer?.Dispose();
    }

    protected abstract void Show(float raw, float cooked, float burnt);
    protected abstract void ShowCooked(float alpha);
    protected abstract void ShowBurnt(float alpha);

    protected virtual void OnBaking(float share) { }

    void OnRatioUpdate(CookableRatioUpdate update)
    {
        if (update.Ratio == 0)
            ResetSprites();
        else if (update.IsBurned)
            OnItemBurnt();
        if (update.Ratio <= _currentMaxRatioReached)
            return;
        _currentMaxRatioReached = update.Ratio;
        float share = update.Ratio / update.OkStateStartThreshold;
        if (!update.IsBurned)
            ShowCooked(share);
        if (share <= 1)
            OnBaking(share);
    }

    protected virtual void ResetSprites()
    {
        _currentMaxRatioReached = 0;
        _burntTimer?.Stop();
        _burntTimer?.Reset();
        Show(1, 0, 0);
    }

    void OnItemBurnt()
    {
        _burntTimer!.Stop();
        _burntTimer.Reset();
        _burntTimer.Start();
    }

    void OnBurntTimerUpdated(ITimer timer)
    {
        if (!timer.IsCompleted)
            ShowBurnt(timer.CompletionRatio);
    }

    void OnBurntTimerCompleted(ITimer timer) => Show(0, 0, 1);
}

/// <summary>A cake that rises until it is done. Burnt, it sinks and gets dark.</summary>
public class CookableCake : BurningCookable
{
    const float BurntCakeDeflateOffset = 15;

    [Authored]
    Transform? _cakeTransform;

    [Authored]
    float _cookedCakeOffset;

    [Authored]
    List<CorvelSprite> _sprites = [];

    [Authored]
    List<CorvelSprite> _burntSprites = [];

    [Authored]
    List<CorvelSprite> _cookedSprites = [];

    float _targetHeight;
    float _burntCakeDeflateHeight;
    Vector3 _initialPosition;

    protected override void OnWake()
    {
        base.OnWake();
        SetAlpha(_cookedSprites, 0);
        SetAlpha(_burntSprites, 0);
        if (_cakeTransform == null)
            return;
        _initialPosition = _cakeTransform.LocalPosition;
        _targetHeight = _initialPosition.Y + _cookedCakeOffset;
        _burntCakeDeflateHeight = _targetHeight - BurntCakeDeflateOffset;
    }

    static void SetAlpha(List<CorvelSprite> sprites, float alpha)
    {
        foreach (var sprite in sprites)
            sprite.Alpha = alpha;
    }

    void Lift(float from, float to, float share)
    {
        if (_cakeTransform != null)
            _cakeTransform.LocalPosition = _cakeTransform.LocalPosition.WithY(from + Numbers.Clamp01(share) * (to - from));
    }

    protected override void Show(float raw, float cooked, float burnt)
    {
        SetAlpha(_sprites, raw);
        SetAlpha(_cookedSprites, cooked);
        SetAlpha(_burntSprites, burnt);
    }

    protected override void ShowCooked(float alpha) => SetAlpha(_cookedSprites, alpha);

    protected override void ShowBurnt(float alpha)
    {
        Lift(_targetHeight, _burntCakeDeflateHeight, alpha);
        SetAlpha(_burntSprites, alpha);
    }

    protected override void OnBaking(float share) => Lift(_initialPosition.Y, _targetHeight, share);

    protected override void ResetSprites()
    {
        base.ResetSprites();
        _cakeTransform.Live?.LocalPosition = _initialPosition;
    }
}
