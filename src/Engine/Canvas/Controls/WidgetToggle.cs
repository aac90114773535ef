/*
 * Keeps an on or off value, alone or in a group that allows one at most. Clicks, submits, code and
 * the group all write `IsOn`; its setter may refuse, then updates the mark, has the group switch
 * the others off, and calls `Changed` last. The toggle is registered with its group while it is
 * enabled.
 */
namespace Corvel.Engine;

/// <summary>On or off. Code that sets the value tells the listeners too.</summary>
public class WidgetToggle : WidgetControl, IClicked, ISubmitted
{
    bool isOn;
    WidgetToggleGroup? group;

    /// <summary>Shows while it is on.</summary>
    public WidgetGraphic? Mark;
    public AuthoredEvent Changed = new();

    [Authored]
    public WidgetToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Unregister(this);
            group = value;
            if (IsRunning)
                group?.Register(this);
        }
    }

    [Authored]
    public bool IsOn
    {
        get => isOn;
        set
        {
            // Besides an equal value, this refuses to switch off the last toggle that is on in a
            // running group that needs one.
            if (isOn == value || !value && IsRunning && group is { IsRunning: true, MayAllBeOff: false } && group.IsOnlyOne(this))
                return;
            // Must be stored before the others are switched off: `IsOnlyOne` then finds this one
            // on and lets them go off.
            isOn = value;
            ShowMark();
            if (!IsRunning)
                return;
            if (value)
                group?.SwitchOthersOff(this);
            Changed.Invoke(value);
        }
    }

    void ShowMark() => Mark.Live?.Enabled = isOn;

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        group.Live?.Register(this);
        ShowMark();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        group.Live?.Unregister(this);
    }

    public virtual void OnClicked(PointerEvent e)
    {
        if (IsInteractable)
            IsOn = !IsOn;
    }

    public virtual void OnSubmitted()
    {
        if (!IsInteractable)
            return;
        Flash();
        IsOn = !IsOn;
    }
}
