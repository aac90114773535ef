using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Drawing.Evaluation;
using Timer = Corvel.Utilities.Timer;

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

    readonly Timer m_DelayTimer = new(DELAY);

    protected override void OnWake()
    {
        m_DelayTimer.OnDone = StartHint;
        StartHint();
    }

    protected override void OnFrame()
    {
        if (!PauseManager.Instance.IsPaused)
            m_DelayTimer.Update();
    }

    void StartHint()
    {
        if (m_Animation == null)
            return;
        m_Animation.Owner.Active = true;
        m_Animation.Play(m_AnimationName);
    }

    void EndHint()
    {
        m_DelayTimer.Stop();
        if (m_Animation == null)
            return;
        m_Animation.Stop();
        m_Animation.Owner.Active = false;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is CanvasEvaluation { IsCompleted: true })
        {
            EndHint();
            m_DelayTimer.OnDone = null; // for good
            if (m_Canvas?.Get<BoxShape>() is { } food)
                food.Enabled = false;
        }
        else if (m_Canvas != null && ReferenceEquals(subject, m_Canvas))
        {
            if (argument is TouchableComponentState.TouchBegan)
                EndHint();
            else if (argument is TouchableComponentState.TouchEnded)
                m_DelayTimer.Start();
        }
    }
}
