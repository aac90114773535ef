using Corvel.UI;

namespace Corvel.Legal;

/// <summary>A link of the notice as a button of its own.</summary>
public class LegalLink : Component, ILegalPopupUIElement
{
    [Authored]
    CUIText? _label;

    [Authored]
    OpenLinkButtonEffect? _effect;

    public void Setup(PopupItem item)
    {
        _label.Live?.SetLocalizationKey(item.TextKey);
        if (_effect != null)
        {
            _effect.URL = item.UrlMap.Url;
            _effect.UseAgeGate = item.UseAgeGate;
            _effect.Tag = item.Tag;
        }
    }
}
