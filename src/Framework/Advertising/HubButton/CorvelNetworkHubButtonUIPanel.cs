/*
 * Turns the movements of the panel into statuses of the hub button. Each override lets the base
 * panel act first and reports afterwards: SLIDING_IN or SLIDING_OUT at the start, DISPLAYED or
 * HIDDEN when the interpolation ends.
 */
using Corvel.UI.Components;
using Status = Corvel.CorvelNetwork.CorvelNetworkHubButtonService.CorvelNetworkHubButtonStatus;

namespace Corvel.CorvelNetwork;

/// <summary>Slides the hub button in and out, and tells it how far it is.</summary>
public class CorvelNetworkHubButtonUIPanel : UIPanel
{
    public enum eSlideAxis
    {
        HORIZONTAL,
        VERTICAL,
    }

    /// <summary>
    /// Also chooses which coordinate KeepHiddenPlace corrects; the other of X and Y becomes 0. On
    /// the horizontal axis a difference of -200 becomes -230 when the button moves by 30, so both
    /// together still lead to the same hidden place.
    /// </summary>
    [Authored]
    eSlideAxis m_CustomSlideAxis;

    [Authored]
    CorvelNetworkHubButton? m_CorvelNetworkHubButton;

    /// <summary>The button stands elsewhere by so much, but leaves to the same place.</summary>
    internal void KeepHiddenPlace(Vector3 moved) =>
        HiddenPositionDiff =
            m_CustomSlideAxis == eSlideAxis.VERTICAL
                ? new Vector3(0, HiddenPositionDiff.Y - moved.Y, HiddenPositionDiff.Z)
                : new Vector3(HiddenPositionDiff.X - moved.X, 0, HiddenPositionDiff.Z);

    public override void Show(bool playSFX, bool canPause = true, bool useUnscaledTime = false)
    {
        base.Show(playSFX, canPause, useUnscaledTime);
        Tell(Status.SLIDING_IN);
        // The button does not count as visible while it slides in; InterpolationCompleteDelegate
        // sets the flag again at the end.
        m_CorvelNetworkHubButton.Live?.IsVisible = false;
    }

    public override void Hide(bool playSFX, bool canPause = true, bool useUnscaledTime = false)
    {
        base.Hide(playSFX, canPause, useUnscaledTime);
        Tell(Status.SLIDING_OUT);
    }

    public override void HideImmediate(bool stopAnimation)
    {
        base.HideImmediate(stopAnimation);
        // No slide is reported here: the status goes straight to HIDDEN.
        Tell(Status.HIDDEN);
    }

    protected override void InterpolationCompleteDelegate(SceneObject animatedObj)
    {
        base.InterpolationCompleteDelegate(animatedObj);
        // Both directions end here, so IsHidden tells them apart. The status goes out before
        // IsVisible is set.
        Tell(IsHidden ? Status.HIDDEN : Status.DISPLAYED);
        m_CorvelNetworkHubButton.Live?.IsVisible = !IsHidden;
    }

    void Tell(Status status) => m_CorvelNetworkHubButton.Live?.SetCurrentStatus(status);
}
