using Corvel.Localization.Assets;
using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.UI.Components.Text;

namespace Corvel.UI.Components;

/// <summary>Writes in the font that the player's language needs.</summary>
public class LocalizedFontText : Component
{
    public Vector3 DefaultObjectScale = Vector3.One;
    bool _isInitialized;
    Vector3 _originalPosition;
    Font? _initialFont;
    SceneText? _textMesh;
    BoundedText? _boundedText;
    ILocalizationService? _service;
    float _scale = 1;

    protected override void OnWake()
    {
        Initialize();
        _service = CoreServices.Get<ILocalizationService>();
        _service?.LocaleUpdated += OnLocaleUpdated;
    }

    protected override void OnDestroyed() => _service?.LocaleUpdated -= OnLocaleUpdated;

    void OnLocaleUpdated(Locale locale) => ForceRefresh();

    void Initialize()
    {
        if (_isInitialized)
            return;
        (_isInitialized, _originalPosition) = (true, Transform.LocalPosition);
        UpdateFont();
    }

    LocalizedFont? FindFont() =>
        CoreServices.Get<ILocalizationService>() is { Locale: { } locale } service ? service.GetFont(locale, _initialFont) : null;

    void UpdateFont()
    {
        _textMesh ??= Get<SceneText>();
        if (_textMesh is not { } mesh)
            return;
        _initialFont = mesh.Font;
        _boundedText ??= Get<BoundedText>();
        if (CoreServices.Get<ILocalizationService>() is null)
            return;
        Transform.LocalScale = DefaultObjectScale;
        if (FindFont() is not { Font: { } font } entry)
        {
            ScaleLetters(mesh, 1);
            Transform.LocalPosition = _originalPosition;
            return;
        }
        mesh.Font = font;
        ScaleLetters(mesh, entry.Scale);
        if (_boundedText is not null)
            Reapply(_boundedText, mesh.Text);
        if (!ReferenceEquals(font, _initialFont))
            Transform.LocalPosition = _originalPosition + entry.Offset;
    }

    /// <summary>In place of what the language before needed.</summary>
    void ScaleLetters(SceneText mesh, float scale)
    {
        mesh.CharacterSize *= scale / _scale;
        _boundedText?.ScaleLetters(scale / _scale);
        _scale = scale;
    }

    static void Reapply(BoundedText bounded, string text)
    {
        bounded.UpdateText("");
        bounded.UpdateText(text);
    }

    public void SetCharacterSize(float size)
    {
        Initialize();
        if (_textMesh is null || FindFont() is not { Font: not null } entry)
            return;
        _textMesh.CharacterSize = entry.Scale * size;
        if (_boundedText is not null)
        {
            _boundedText.CharacterSizeMin = entry.Scale * size;
            Reapply(_boundedText, _textMesh.Text);
        }
        Transform.LocalScale = DefaultObjectScale;
    }

    public void ForceRefresh()
    {
        Initialize();
        if (_textMesh is not null && _initialFont is not null)
        {
            _textMesh.Font = _initialFont;
            UpdateFont();
        }
        Refresh();
    }

    public void Refresh() => Get<LocalizedText>()?.RefreshText();
}
