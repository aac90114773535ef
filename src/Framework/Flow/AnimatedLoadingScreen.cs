/*
 * Drives a loading screen by three clips: one to show, one that loops, one to hide. PlayAnimation
 * starts a clip and sets one shared timer to its running time; when that ends, CurrentAnimation
 * decides which step follows. Showing leads on to the loop, and hiding may first wait until enough
 * loops are counted. A missing show or hide clip is skipped, so the sequence still reaches its
 * end.
 */
using System.Collections;
using ITimer = Corvel.Timing.ITimer;

namespace Corvel.Flow.LoadingScreens;

/// <summary>A curtain closes, something turns behind it, the curtain opens.</summary>
public class AnimatedLoadingScreen : LoadingScreen
{
    [Authored]
    protected string ShowAnimation = "Start";

    [Authored]
    protected string HideAnimation = "End";

    [Authored]
    protected string LoopingAnimation = "Cycle";

    [Authored]
    protected int MinimumLoops = 1;

    protected ClipPlayer? Animation;
    protected AutoTimer? AnimationTimer;
    protected string CurrentAnimation = "";
    protected int NumberOfLoops;

    protected override void OnWake()
    {
        Animation = GetInChildren<ClipPlayer>(true);
        if (Animation is null)
            Log.Warning(
                "A clip player must be added to the loading screen's hierarchy. Clips of a state player are not supported by this screen.",
                this
            );
        AnimationTimer = new AutoTimer { IsHandlingPauseManager = true };
        AnimationTimer.Completed += OnAnimationTimerDone;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AnimationTimer?.Dispose();
        AnimationTimer = null;
        StopAllRoutines();
    }

    protected override void StartShowSequence()
    {
        StopAllRoutines(); // else it would still open, as it was told before
        OnShowSequenceStarted();
        NumberOfLoops = 0;
    }

    protected override void OnShowSequenceStarted()
    {
        if (!PlayAnimation(ShowAnimation))
            OnShown();
    }

    protected override void StartHideSequence()
    {
        // With a minimum of 1, a hide that is asked for during the first loop waits for its end.
        // Without a looping clip the count would never rise, so there is no waiting.
        if (NumberOfLoops < MinimumLoops && Animation?.Has(LoopingAnimation) == true)
            StartRoutine(WaitForLoop());
        else
            OnHidingSequenceStarted();
    }

    protected override void OnHidingSequenceStarted()
    {
        if (!PlayAnimation(HideAnimation))
            OnHidden();
    }

    /// <summary>False for a clip that is missing: who waits for its end would wait for good.</summary>
    protected virtual bool PlayAnimation(string animationName)
    {
        if (Animation?[animationName] is not { } state)
            return false;
        Animation.Play(animationName);
        CurrentAnimation = animationName;
        // A clip of length 3 at speed 1.5 ends after 2.
        AnimationTimer!.Duration = state.Length / state.Speed;
        AnimationTimer.Start();
        return true;
    }

    protected virtual void OnAnimationTimerDone(ITimer timer)
    {
        if (CurrentAnimation == ShowAnimation)
            OnShown();
        else if (CurrentAnimation == HideAnimation)
            OnHidden();
        else if (CurrentAnimation == LoopingAnimation)
            OnCycle();
    }

    protected override void OnShown()
    {
        base.OnShown();
        // A missing looping clip does no harm here, since nothing waits for its result.
        PlayAnimation(LoopingAnimation);
        IsBusy = false;
    }

    protected virtual void OnCycle()
    {
        NumberOfLoops++;
        // The duration is still that of the looping clip, so only the timer has to start again to
        // count the next one.
        AnimationTimer!.Start();
    }

    IEnumerator WaitForLoop()
    {
        while (NumberOfLoops < MinimumLoops)
            yield return null;
        OnHidingSequenceStarted();
    }

    protected override void OnHidden()
    {
        // When the hide clip is missing, the timer may still be running for the loop and would go
        // on counting.
        AnimationTimer?.Stop();
        base.OnHidden();
        IsBusy = false;
    }
}
