namespace Corvel.QZB.UI;

/// <summary>Its controls answer only while it is wholly shown.</summary>
public class Panel : UIElementBehaviour
{
    [Authored]
    bool _showOnStart;

    [Authored]
    List<WidgetControl> _selectables = [];

    public bool IsSettingSelectables { get; set; } = true;
    public bool IsShownOrShowing { get; private set; }

    protected override void OnStart()
    {
        base.OnStart();
        SetSelectablesStatus(false);
        Shown += OnPanelShown;
        ShowTransitionStarted += OnShowTransitionStarted;
        HideTransitionStarted += OnHideTransitionStarted;
        if (_showOnStart)
            Show();
    }

    public void SetSelectablesStatus(bool interactable)
    {
        if (!IsSettingSelectables)
            return;
        foreach (var control in _selectables)
            control.Live?.Interactable = interactable;
    }

    void OnPanelShown(IShowable element) => SetSelectablesStatus(true);

    void OnShowTransitionStarted() => IsShownOrShowing = true;

    void OnHideTransitionStarted()
    {
        IsShownOrShowing = false;
        SetSelectablesStatus(false);
    }

    /// <summary>For authors: takes every control below.</summary>
    public void CacheSelectablesInChildren() => _selectables = GetAllInChildren<WidgetControl>(true);
}
