/*
 * Lists the campaign's games as tappable icons. CachedAd reads the icon pictures ahead and reports
 * success at once; CreateLayout later copies the template for each game whose picture loads and
 * passes its taps to OnButtonClicked. Both take the games from the serving request, and without a
 * request there are none.
 */
using Corvel.Downloads.Requests.Configurations;

namespace Corvel.CorvelNetwork;

/// <summary>All games of the campaign, an icon each.</summary>
public class MoreCorvelHubIcons : MoreCorvelView
{
    const float IconUnits = 200;

    public enum eIconSize
    {
        SMALL,
        LARGE,
    }

    [Authored]
    UIIcon? m_Template;

    [Authored]
    Transform? m_IconsContainer;

    [Authored]
    eIconSize m_IconSize;

    public eIconSize IconSize => m_IconSize;

    /// <summary>The icons came at the start.</summary>
    public override void CachedAd(CorvelNetworkHubAdService.CachedAd ad)
    {
        base.CachedAd(ad);
        foreach (var app in AppsOf(ad))
            IconPicture.ReadAhead(app, IconUnits);
        // Success is reported whatever became of the single icons, even for an empty list; Add
        // leaves out those without a picture.
        CacheSuccess();
    }

    public override void CreateLayout(CorvelNetworkHubAdService.CachedAd ad)
    {
        base.CreateLayout(ad);
        int position = 0;
        // The number rises before Add decides whether to show the icon. If the second of three
        // pictures is missing, the icons shown are numbered 1 and 3. Games without metadata were
        // dropped earlier and take no number.
        foreach (var app in AppsOf(ad))
            Add(app, ++position);
    }

    static IEnumerable<CorvelNetworkCreativesConfiguration.AppMetadata> AppsOf(CorvelNetworkHubAdService.CachedAd ad) =>
        (ad.CurrentServingRequest?.Apps ?? [])
            .Select(CorvelNetworkCreativesConfiguration.GetAppMetadata)
            .OfType<CorvelNetworkCreativesConfiguration.AppMetadata>();

    /// <summary>One whose icon never came keeps its number.</summary>
    void Add(CorvelNetworkCreativesConfiguration.AppMetadata app, int position)
    {
        if (m_Template == null || IconPicture.Load(app, IconUnits) is not { } picture)
            return;
        var icon = Copy(m_Template, m_IconsContainer);
        icon.Transform.LocalPosition = icon.Transform.LocalScale = Vector3.One;
        icon.ButtonTapped += OnButtonClicked;
        icon.SetupIcon(picture, app.StoreKey, app.AppNameLine1, app.AppNameLine2, app.Name, app.IconURI, position);
        UserActivity.CreativesDisplayed(app.Name, app.IconURI ?? "", false);
    }
}
