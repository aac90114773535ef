/*
 * Decides in each frame whether the hint is seen: until the canvas first notifies, and later
 * whenever the hand has rested for DELAY seconds. A completed evaluation ends it. While the game
 * is paused, the hint stays as it was.
 */
using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Drawing.Evaluation;

namespace Corvel.QZB;

/// <summary>Shows how to eat until the child does, and again when it stops for a while.</summary>
public class EatingHint : Observer
{
    const float DELAY = 3;

    [Authored]
    ClipPlayer? m_Animation;

    [Authored]
    string m_AnimationName = "";

    [Authored]
    TouchableCanvas? m_Canvas;

    bool _hasBegun;
    bool _isEaten;

    protected override void OnWake() => Show(true);

    protected override void OnFrame()
    {
        if (!PauseManager.Instance.IsPaused)
            Show(!_isEaten && (!_hasBegun || Hand.RestTime >= DELAY));
    }

    void Show(bool visible)
    {
        // Asked in each frame, so it must not start a clip that is already running. One that has
        // run out while visible is played again.
        if (m_Animation == null || m_Animation.Owner.Active == visible && m_Animation.IsPlaying() == visible)
            return;
        m_Animation.Owner.Active = visible;
        if (visible)
            m_Animation.Play(m_AnimationName);
        else
            m_Animation.Stop();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is CanvasEvaluation { IsCompleted: true })
        {
            _isEaten = true;
            m_Canvas?.Get<BoxShape>()?.Enabled = false;
        }
        else if (m_Canvas != null && ReferenceEquals(subject, m_Canvas))
            _hasBegun = true;
    }
}
