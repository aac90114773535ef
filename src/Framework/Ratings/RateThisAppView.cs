/*
 * Shows the rating question as a view that hides the stars and moves the message when it wakes,
 * and pauses voiceovers from opening to closing.
 */
using Corvel.Audio;
using Corvel.Flow;
using Corvel.UI.Components;
using Corvel.Voiceovers;

namespace Corvel.Ratings;

/// <summary>The same question as a screen of its own. Nobody speaks while it is open.</summary>
public class RateThisAppView : View
{
    public SceneObject? StarsContainer;
    public SceneObject? Message;
    public Vector3 NewPosition;
    public UIButton? RemindLater;
    bool _voiceoversEnableOnPause;

    protected override void OnWake()
    {
        base.OnWake();
        // Without a stars container the message keeps its place too.
        if (StarsContainer == null)
            return;
        StarsContainer.Active = false;
        Message.Live?.Transform.Position = NewPosition;
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        // Remembered for OnViewClosed, which then resumes only if this opening paused, even when
        // the setting changes in between.
        _voiceoversEnableOnPause = AudioManager.Instance is { IsVOEnabled: true };
        if (!_voiceoversEnableOnPause)
            return;
        AudioManager.Instance!.PauseVOSFX();
        VoiceoverManager.Present?.Pause();
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        if (!_voiceoversEnableOnPause)
            return;
        AudioManager.Instance?.ResumeVOSFX();
        VoiceoverManager.Present?.Resume();
    }
}
