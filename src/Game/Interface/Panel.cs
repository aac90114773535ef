/*
 * Switches a list of controls on and off along with the panel's transitions. They are locked when
 * showing starts, unlocked by Shown, and locked again as soon as hiding starts. IsShownOrShowing
 * is true from the start of showing to the start of hiding.
 */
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

    /// <summary>It may be shown before its first frame.</summary>
    protected override void OnWake()
    {
        Shown += OnPanelShown;
        ShowTransitionStarted += OnShowTransitionStarted;
        HideTransitionStarted += OnHideTransitionStarted;
        base.OnWake();
    }

    protected override void OnStart()
    {
        base.OnStart();
        // A panel shown before its first frame may have unlocked its controls already, and locking
        // them here would leave them dead.
        if (!IsShownOrShowing)
            SetSelectablesStatus(false);
        if (_showOnStart)
            Show();
    }

    public void SetSelectablesStatus(bool interactable)
    {
        // While this is false, the controls keep whatever state they have, through transitions
        // too.
        if (!IsSettingSelectables)
            return;
        foreach (var control in _selectables)
            control.Live?.Interactable = interactable;
    }

    void OnPanelShown(IShowable element) => SetSelectablesStatus(true);

    void OnShowTransitionStarted()
    {
        // A repeated start on a panel already shown must not lock controls that are in use.
        if (!IsShownOrShowing)
            SetSelectablesStatus(false);
        IsShownOrShowing = true;
    }

    void OnHideTransitionStarted()
    {
        IsShownOrShowing = false;
        SetSelectablesStatus(false);
    }

    /// <summary>For authors: takes every control below.</summary>
    public void CacheSelectablesInChildren() => _selectables = GetAllInChildren<WidgetControl>(true);
}
