using Corvel.Flow;
using Corvel.UI;
using Corvel.UI.Components;

namespace Corvel.Settings;

/// <summary>Opens the settings from a scene.</summary>
public class InfoMenuButton : UIButton
{
    public override void OnButtonFire()
    {
        base.OnButtonFire();
        SettingsFunctionHandler.TriggerFlowAction(ActionKey);
    }
}

/// <summary>Opens the settings from a canvas.</summary>
public class CUISettingsButton : CUIButton
{
    public const string ActionKey = "GO_TO_SETTINGS";

    public override void OnReleased(PointerEvent e)
    {
        base.OnReleased(e);
        SettingsFunctionHandler.TriggerFlowAction(ActionKey);
    }
}
