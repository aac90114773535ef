/*
 * Follows the heat updates and tells the subclass how raw, cooked or burnt to look. Only a ratio
 * above the highest so far changes the cooked look, so a falling ratio takes nothing back, while
 * exactly 0 starts over. A burnt update restarts the timer; its ticks fade the blackening in, and
 * its completion shows the burnt look alone.
 */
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
        // Reaches 1 when the food is done: with a threshold of 0.6, a ratio of 0.3 gives 0.5. It
        // is not capped, so ShowCooked may get more than 1, whereas OnBaking is no longer called
        // then.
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
        // The completed state is left to OnBurntTimerCompleted, which also takes the raw and
        // cooked looks away.
        if (!timer.IsCompleted)
            ShowBurnt(timer.CompletionRatio);
    }

    void OnBurntTimerCompleted(ITimer timer) => Show(0, 0, 1);
}
