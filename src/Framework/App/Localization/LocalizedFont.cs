/*
 * Describes one replacement font: the locales it serves, the fonts it replaces, and its offset and
 * scale. LocalizationService indexes it by Locales and checks ReplacedFonts in GetFont, where an
 * empty list means that it replaces any font.
 */
using Corvel.Localization.Locales;

namespace Corvel.Localization.Assets;

/// <summary>A font that stands in for others in some locales.</summary>
[Authored]
public sealed class LocalizedFont : IBeforeWrite, IAfterRead
{
    [Authored]
    string _name = "";

    [Authored]
    Font? _font;

    [Authored]
    Vector3 _offset = Vector3.One;

    [Authored]
    float _scale = 1;

    [Authored]
    List<Locale> _locales = [];

    [Authored]
    List<Font> _replacedFonts = [];

    public LocalizedFont() { }

    public LocalizedFont(Font font, params Locale[] locales)
    {
        _font = font == null ? throw new ArgumentNullException(nameof(font)) : font;
        _locales.AddRange(locales);
    }

    public Font? Font
    {
        get => _font;
        set => _font = value;
    }
    public List<Locale> Locales => _locales;
    public string Name => _name;
    public Vector3 Offset
    {
        get => _offset;
        set => _offset = value;
    }
    public List<Font> ReplacedFonts => _replacedFonts;
    public float Scale
    {
        get => _scale;
        set => _scale = value;
    }

    public void BeforeWrite()
    {
        // The locales prepare themselves first, since GetName below reads their IDs.
        foreach (var locale in _locales)
            locale?.BeforeWrite();
        _name = GetName();
        // A scale of 0 is stored as 1; other values, negative ones too, stay as they are.
        if (_scale == 0)
            _scale = 1;
    }

    public void AfterRead() { }

    /// <summary>
    /// Builds a readable summary. Locales "ja" and "ko" with no replaced fonts and a font named
    /// "Sans" give "ja, ko: * → Sans"; the star stands for any font. Null entries and locales with
    /// an empty ID are left out.
    /// </summary>
    string GetName()
    {
        string locales = string.Join(", ", _locales.Where(l => l is { ID.Length: > 0 }).Select(l => l.ID));
        string replaced = string.Join(", ", (_replacedFonts ?? []).Where(f => f != null).Select(f => f.Name));
        return (locales.Length > 0 ? locales + ": " : "")
            + (replaced.Length > 0 ? replaced : "*")
            + " "
            + (_font != null ? "→ " + _font.Name : "");
    }
}
