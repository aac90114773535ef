using Corvel.Localization.Services;
using Corvel.UI;

namespace Corvel.Legal;

public enum TextOrientationOptions
{
    Landscape,
    Portrait,
}

/// <summary>How large a text is in one language.</summary>
[Authored]
public sealed class TextOverrideData
{
    public int FontSize;
    public int MinTextSize;
    public int MaxTextSize;
    public TextOrientationOptions Orientation;
    public string LocaleId = "";
}

/// <summary>Some languages need smaller letters for the same words.</summary>
public class AdjustTextBasedOnLocale : Component
{
    [Authored]
    CUIText? _text;

    [Authored]
    TextOverrideData[] _overrides = [];

    protected override void OnWake()
    {
        if (_text == null || CoreServices.Get<ILocalizationService>()?.Locale is not { } locale)
            return;
        var orientation = Window.Width < Window.Height ? TextOrientationOptions.Portrait : TextOrientationOptions.Landscape;
        if (Array.Find(_overrides, o => o.LocaleId == locale.ID && o.Orientation == orientation) is not { } found)
            return;
        var settings = _text.Settings.Copy();
        settings.Size = found.FontSize;
        settings.SmallestSize = found.MinTextSize;
        settings.LargestSize = found.MaxTextSize;
        _text.Settings = settings;
    }
}
