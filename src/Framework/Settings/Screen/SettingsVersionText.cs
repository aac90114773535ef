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
        bool isKnown =
            CoreServices.Get<IApplicationService>() is { } app
            && !string.IsNullOrWhiteSpace(app.Version)
            && !string.IsNullOrWhiteSpace(app.Revision);
        _text.SetValue(
            isKnown ? $"{CoreServices.Get<IApplicationService>()!.Version} {CoreServices.Get<IApplicationService>()!.Revision}" : "dev"
        );
    }
}
