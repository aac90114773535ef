namespace Corvel.QZB;

/// <summary>The pause as a view over the step: opens and closes with its panel.</summary>
public class PausePopupView : View
{
    public PausePanel? m_PausePanel;

    protected override void OnStart()
    {
        base.OnStart();
        if (m_PausePanel != null && !SubjectsList.Contains(m_PausePanel))
            m_PausePanel.RegisterObserver(this);
    }

    public override void StartOpeningSequence()
    {
        if (m_PausePanel == null)
            base.StartOpeningSequence();
        else
            m_PausePanel.Open();
    }

    public override void StartClosingSequence()
    {
        if (m_PausePanel == null || m_PausePanel.State == SidePanel.eState.CLOSED)
            base.StartClosingSequence();
        else
            m_PausePanel.Close();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (m_PausePanel == null || !ReferenceEquals(subject, m_PausePanel))
            return;
        if (argument is PausePanel.ePanelEvent.START_CLOSING)
            FlowManager.Instance.TriggerAction("CLOSE");
        else if (argument is SidePanel.eState.OPENED)
            base.StartOpeningSequence();
        else if (argument is SidePanel.eState.CLOSED)
        {
            Parameters ??= [];
            if (m_PausePanel.IsPreviousButtonPressed)
                Parameters[StepNavigation.Key] = StepNavigation.Previous;
            else if (m_PausePanel.IsHomeButtonPressed)
                Parameters[StepNavigation.Key] = StepNavigation.Quit;
            base.StartClosingSequence();
        }
    }
}
