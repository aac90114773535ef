/*
 * Sets up the header of the settings screen from three sides. Waking picks the title key by the
 * display's shape, the configuration supplies the home button's flow action, and the style colours
 * the background and title.
 */
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Settings.Configurations;
using Corvel.UI;

namespace Corvel.Settings;

/// <summary>The title, and the button that leads back.</summary>
public class SettingsHeader : Component, ISettingsConfigurable, ICUIStylable<CUIStyleResource?>
{
    public static class DefaultKeys
    {
        public const string Landscape = "SETTINGS_TITLE_LABEL";
        public const string Portrait = "SETTINGS_TITLE_LABEL_PORTRAIT";
    }

    [Authored]
    CUIImage? _background;

    [Authored]
    CUIText? _title;

    [Authored]
    string _landscapeTitleKey = DefaultKeys.Landscape;

    [Authored]
    string _portraitTitleKey = DefaultKeys.Portrait;

    [Authored]
    FlowButtonEffect? _homeButtonEffect;

    public SettingsConfiguration? Configuration
    {
        set
        {
            // A null configuration leaves the button's earlier action in place.
            if (value != null && _homeButtonEffect != null)
                _homeButtonEffect.Action = value.HomeButtonFlowAction;
        }
    }

    public CUIStyleResource? Style
    {
        set
        {
            if (value == null || _background == null)
                return; // on a painted ribbon the title keeps its own colour
            _background.Color = value.NeutralColor;
            _title.Live?.Color = value.PrimaryColor;
        }
    }

    protected override void OnWake()
    {
        // A ratio below 1 is narrower than tall, such as 9:16 at about 0.56; without a display the
        // landscape key is used.
        bool isPortrait = CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is { AspectRatio: < 1 };
        string key = isPortrait ? _portraitTitleKey : _landscapeTitleKey;
        // An empty key leaves the title's text untouched.
        if (_title != null && key.Length > 0)
            _title.SetLocalizationKey(key);
    }
}
