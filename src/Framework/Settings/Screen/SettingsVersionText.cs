/*
 * Writes the application's version and revision with a space between, or "dev" when the service is
 * missing or either value is blank.
 */
using Corvel.Platforms;
using Corvel.UI;

namespace Corvel.Settings;

public class SettingsVersionText : Component
{
    [Authored(Find = FindIn.Self)]
    CUIText? _text;

    protected override void OnWake()
    {
        if (_text == null)
            return;
        var app = CoreServices.Get<IApplicationService>();
        bool isKnown = !string.IsNullOrWhiteSpace(app?.Version) && !string.IsNullOrWhiteSpace(app.Revision);
        _text.SetValue(isKnown ? $"{app!.Version} {app.Revision}" : "dev");
    }
}
