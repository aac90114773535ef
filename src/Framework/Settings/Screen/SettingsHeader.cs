using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Platforms;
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
        bool isPortrait = CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is { AspectRatio: < 1 };
        string key = isPortrait ? _portraitTitleKey : _landscapeTitleKey;
        if (_title != null && key.Length > 0)
            _title.SetLocalizationKey(key);
    }
}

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

/// <summary>Tells the makers' own devices apart.</summary>
public class InternalDeviceText : Component
{
    [Authored(Find = FindIn.Self)]
    CUIText? _text;

    protected override void OnWake()
    {
        if (_text == null)
            return;
        bool isInternal = !App.IsEditor && Corvel.Configurations.DynamicConfiguration.IsDeviceAuthenticated();
        _text.SetValue(isInternal ? "This is an internal device" : "");
        if (!isInternal)
            _text.Owner.Active = false;
    }
}

/// <summary>The sign of the board that rates games by age.</summary>
public class ESRBTag : Component
{
    [Authored]
    WidgetRect? _tag;

    SettingsConfiguration? _heard;

    protected override void OnWake()
    {
        _heard = SettingsInitializer.Configuration;
        if (_heard is not null)
            _heard.Updated += OnUpdated;
        OnUpdated(null);
    }

    protected override void OnDestroyed()
    {
        if (_heard is not null)
            _heard.Updated -= OnUpdated;
    }

    void OnUpdated(Corvel.Configurations.DynamicConfiguration? configuration) => _tag.Live?.Owner.Active = _heard is { ShowESRB: true };
}
