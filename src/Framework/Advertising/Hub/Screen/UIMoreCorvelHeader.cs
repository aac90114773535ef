/*
 * Puts the headline fetched by LocalizedHeaderRequest on an image, and releases its texture when
 * destroyed.
 */
using Corvel.UI;

namespace Corvel.CorvelNetwork;

public class UIMoreCorvelHeader : Component
{
    [Authored]
    CUIImage? m_HeaderImage;

    /// <summary>A language without a headline shows none; one that was put away stays away.</summary>
    public void SetLocalizedHeader()
    {
        if (m_HeaderImage == null)
            return;
        var picture = CoreServices
            .Get<ICrossPromotionService>()
            ?.MediaProvider?.GetTextureForRemoteUri(LocalizedHeaderRequest.HeaderRemoteURL);
        // The &= can only switch the image off. Once hidden it stays hidden, even if a later
        // picture is found, until ToggleUI(true).
        m_HeaderImage.Enabled &= picture is not null;
        m_HeaderImage.SetTexture(picture);
    }

    public void ToggleUI(bool isVisible) => m_HeaderImage.Live?.Enabled = isVisible;

    protected override void OnDestroyed() => Destroy(m_HeaderImage.Live?.Texture);
}
