/*
 * Shows a fixed line on authenticated devices outside the editor; elsewhere it empties the text
 * and deactivates its owner.
 */
using Corvel.UI;

namespace Corvel.Settings;

/// <summary>Tells the makers' own devices apart.</summary>
public class InternalDeviceText : Component
{
    [Authored(Find = FindIn.Self)]
    CUIText? _text;

    protected override void OnWake()
    {
        if (_text == null)
            return;
        // In the editor the device check is skipped altogether.
        bool isInternal = !App.IsEditor && Corvel.Configurations.DynamicConfiguration.IsDeviceAuthenticated();
        _text.SetValue(isInternal ? "This is an internal device" : "");
        if (!isInternal)
            _text.Owner.Active = false;
    }
}
