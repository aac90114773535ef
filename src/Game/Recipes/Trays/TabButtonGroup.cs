namespace Corvel.QZB;

/// <summary>The tabs of a tray; the chosen one stands in front.</summary>
public class TabButtonGroup : ToggleButtonGroup
{
    public const float BACK_TAB_DEPTH = 3;
    public const float IN_FRONT_TAB_DEPTH = -1;
    Dictionary<int, BakingPulseHint> m_PulseHintByButtonId = [];
    int m_SelectedButtonId = -1;
    int m_PulsingButtonId = -1;

    [Authored]
    int _defaultTab;

    public int SelectedButtonId
    {
        get => m_SelectedButtonId;
        protected set => m_SelectedButtonId = value;
    }

    protected override void OnWake()
    {
        foreach (var tab in ToggleButtons)
            if (tab.GetInChildren<BakingPulseHint>(true) is { } hint)
                m_PulseHintByButtonId.Add(tab.UIButtonID, hint);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_PulseHintByButtonId = [];
    }

    public void SetDefaultActiveButton()
    {
        SetActiveButton(_defaultTab);
        NotifyObservers(_defaultTab);
    }

    public override void SetActiveButton(int id)
    {
        base.SetActiveButton(id);
        BringCategoryToFront(id);
        StartPulsing(m_PulsingButtonId);
    }

    protected virtual void BringCategoryToFront(int buttonId)
    {
        m_SelectedButtonId = buttonId;
        foreach (var tab in ToggleButtons)
            tab.Transform.LocalPosition = tab.Transform.LocalPosition with
            {
                Z = tab.UIButtonID == buttonId ? IN_FRONT_TAB_DEPTH : BACK_TAB_DEPTH,
            };
    }

    public virtual void StartPulsing(int buttonId)
    {
        m_PulsingButtonId = buttonId;
        foreach (var (id, hint) in m_PulseHintByButtonId)
            if (id == buttonId && id != m_SelectedButtonId)
                hint.StartPulsing(false, false);
            else
                hint.StopPulsing(false, false, null);
    }

    public virtual void StopPulsing()
    {
        m_PulsingButtonId = -1;
        foreach (var (_, hint) in m_PulseHintByButtonId)
            hint.StopPulsing(false, false, null);
    }

    public virtual void StopPulsing(int index)
    {
        if (m_PulseHintByButtonId.TryGetValue(index, out var hint))
            hint.StopPulsing(false, false, null);
    }
}
