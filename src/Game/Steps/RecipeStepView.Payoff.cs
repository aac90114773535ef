/*
 * Plays the reward at the end of a step and then lets its things leave. StartPayoff picks
 * confetti, a checkmark, a circle or nothing, in that order, and each way ends in OnPayoffEnded.
 * Confetti has no callback: WatchConfetti has to be called regularly to count its time. If
 * StartPayoff is called while confetti already falls, it is put off and runs again afterwards.
 */
namespace Corvel.QZB;

public partial class RecipeStepView<T>
{
    public const float CONFETTI_DURATION = 4;

    protected ConfettiMaker? m_Confetti;
    protected bool m_HasPlayedConfetti;
    protected bool m_IsPlayingConfetti;
    protected float m_Timer;
    bool _isPayoffOver;
    bool _isPayoffWaiting;

    void StartPayoff()
    {
        if (m_IsPlayingConfetti)
        {
            _isPayoffWaiting = true; // what else there is to see comes after it
            return;
        }
        // Confetti that has been played is not repeated; the choice then falls to the checkmark or
        // the circle.
        if (m_RecipeStep is { PlayConfettiOnSuccess: true } && !m_HasPlayedConfetti)
            PlayConfetti();
        else if (m_RecipeStep is { ShowCheckmarkOnSuccess: true })
            ShowCheckmark(OnPayoffEnded);
        else if (m_RecipeStep is { ShowCirclePayoff: true })
            ShowCircle(OnPayoffEnded);
        else
            OnPayoffEnded();
    }

    protected virtual void PlayConfetti()
    {
        m_Confetti = RecipeAssetsLoader.LoadAssetItem<ConfettiMaker>("ConfettiMaker", "Confetti");
        m_TrayController.Live?.CloseTray();
        m_HasPlayedConfetti = true;
        // A missing asset ends the payoff at once, or the step would wait for confetti that never
        // falls.
        if (m_Confetti == null)
        {
            OnPayoffEnded();
            return;
        }
        m_Confetti.Owner.MoveUnder(Owner);
        m_Confetti.Begin();
        BakingAudioManager.Instance.PlayShortPayoffSFX(m_RecipeStep is { MuteMusicForConfetti: true });
        m_Timer = 0;
        m_IsPlayingConfetti = true;
    }

    /// <summary>It falls for a while, and as long as the narrator praises.</summary>
    void WatchConfetti()
    {
        // The timer grows only while confetti plays. At 3.9 it goes on, and at 4.1 it still goes
        // on if the outro voices are speaking.
        if (!m_IsPlayingConfetti || (m_Timer += Time.Delta) < CONFETTI_DURATION || m_PlayingOutroVOs)
            return;
        if (!_isPayoffWaiting)
        {
            OnPayoffEnded();
            return;
        }
        // Both flags must be cleared first, or StartPayoff would only put itself off again.
        _isPayoffWaiting = m_IsPlayingConfetti = false;
        m_Confetti.Live?.End();
        StartPayoff();
    }

    /// <summary>Lets the things leave, once the step is being left.</summary>
    protected virtual void OnPayoffEnded()
    {
        if (IsDestroyed)
            return;
        m_Confetti.Live?.End();
        m_IsPlayingConfetti = false;
        // Confetti may end before the step is being left, and then nothing leaves yet.
        // _isPayoffOver lets the departure start only once.
        if (m_StepState != eStepState.GOING_TO_NEXT || CurrentStateId != ViewStateId.Closing || _isPayoffOver)
            return;
        _isPayoffOver = true;
        if (m_ItemPositionner == null)
            OnHideCompleted();
        else
            m_ItemPositionner.OnStepChange(true);
    }

    protected void ShowCheckmark(OnCheckMarkDisappeared? onCheckmarkDisappeared) =>
        BakingCommonFunctions.Instance.ShowCheckmark(default, onCheckmarkDisappeared);

    protected void ShowCircle(OnCheckMarkDisappeared? onDone) => BakingCommonFunctions.Instance.ShowCheckmark(default, onDone, "Circle");
}
