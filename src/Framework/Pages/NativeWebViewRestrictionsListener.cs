using Corvel.Platforms;
using Corvel.UI.Dialogs;

namespace Corvel.WebViews;

/// <summary>Says that the system forbids its browser. No desktop tells so: whoever learns of it calls it.</summary>
public sealed class NativeWebViewRestrictionsListener : NativeListener
{
    const int FirstVersionWithNewSettings = 12;

    public static void Initialize() => RegisterListener<NativeWebViewRestrictionsListener>();

    [Callable]
    public void SafariRestrictedMessage(string value)
    {
        bool isNew = CoreServices.Get<IPlatformService>()?.Version is { Major: >= FirstVersionWithNewSettings };
        BuildDialogBox(DialogBuilder.ConfirmText, isNew ? "SETTINGS_SAFARI_RESTRICTED_FW_12" : "SETTINGS_SAFARI_RESTRICTED");
    }
}
