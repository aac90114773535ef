using Corvel.Advertising.Helpers;
using Corvel.Advertising.Views;

namespace Corvel.QZB;

/// <summary>The word to parents, on a page of the game's own. The page shows only when there is something to say.</summary>
public class CustomAdvertisementWarningView : AdvertisementWarningView
{
    public SceneObject? m_Background;

    protected override void OnWake()
    {
        base.OnWake();
        m_Background?.Active = false;
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        if (AdvertisementHelper.ShouldShowAdvertisementWarning())
            m_Background?.Active = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Background = null;
    }
}
