using Corvel.Localization.IO;
using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.Sprites;

namespace Corvel.UI.Components;

/// <summary>A picture that has words in it: one for each language.</summary>
public class LocalizedSprite : Component, IDisposable
{
    public CorvelSprite? Sprite;

    [Authored]
    string _spriteBaseName = "";

    [Authored]
    string _fallbackLanguage = "";

    ILocalizationService? _service;

    public string SpriteBaseName
    {
        get => _spriteBaseName;
        set => _spriteBaseName = value;
    }

    protected override void OnWake()
    {
        Sprite = Get<CorvelSprite>();
        Localize();
        Dispose();
        _service = CoreServices.Get<ILocalizationService>();
        _service?.LocaleUpdated += OnLocaleUpdated;
    }

    protected override void OnDestroyed() => Dispose();

    public virtual void Dispose()
    {
        _service?.LocaleUpdated -= OnLocaleUpdated;
        _service = null;
    }

    void OnLocaleUpdated(Locale locale) => Localize();

    public void Localize(string? name = null)
    {
        if (!string.IsNullOrEmpty(name))
            _spriteBaseName = name;
        if (Sprite == null || string.IsNullOrEmpty(_spriteBaseName))
            return;
        string found = _spriteBaseName;
        if (CoreServices.Get<ILocalizationService>()?.Locale is { } locale)
        {
            found += XmlContentProvider.GetCorvelLocaleID(locale);
            if (Sprite.AtlasData is { } atlas && atlas.IdOf(found) < 0)
            {
                found = _spriteBaseName + locale.ID;
                if (atlas.IdOf(found) < 0 && _fallbackLanguage.Length > 0)
                    found = _spriteBaseName + _fallbackLanguage;
            }
        }
        Sprite.CurrentSprite = found;
    }
}
