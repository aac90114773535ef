using Corvel.Platforms;
using Corvel.UI;

namespace Corvel.Settings;

public class SettingsVersionText : Component
{
    [Authored(Find = FindIn.Self)]
    CUIText? _text;

    /// <summary>Revision 0 says nothing.</summary>
    static string Describe(IApplicationService app) => app.Revision == "0" ? app.Version : $"{app.Version} {app.Revision}";

    protected override void OnWake()
    {
        if (_text == null)
            return;
        bool isKnown =
            CoreServices.Get<IApplicationService>() is { } app
            && !string.IsNullOrWhiteSpace(app.Version)
            && !string.IsNullOrWhiteSpace(app.Revision);
        _text.SetValue(isKnown ? Describe(CoreServices.Get<IApplicationService>()!) : "dev");
    }
}
