/*
 * Holds the state of one promotion: its media, the entry and campaign it serves, the layout chosen
 * for it and what was tapped. The service puts one into a slot when caching starts, fills it in,
 * updates it at each tap and releases it at the end or when the slot is cleared.
 */
using Corvel.Advertising;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Video;

namespace Corvel.CorvelNetwork;

public static partial class CorvelNetworkHubAdService
{
    /// <summary>One promotion from its preparation to its end.</summary>
    public sealed class CachedAd
    {
        public struct sVideo
        {
            public string? Path;
            public VideoResource? VideoResource;
            public bool IsReady;
        }

        public struct sImage
        {
            public string? Path;
            public Texture? Texture;
            public bool IsReady;
        }

        public sVideo Video;
        public sImage Image;
        public AdConfig.AdEntry AdEntry;

        /// <summary>The game that is served.</summary>
        public CorvelNetworkCreativesConfiguration.AppMetadata? App;

        /// <summary>What the child tapped last.</summary>
        public UIIcon.IconMetadata? TappedIcon;
        public CorvelNetworkHubCampaignConfiguration.LocationEntry? CurrentServingRequest;
        /// <summary>
        /// Goes up at each download tap, even one that is then turned away at the age gate, and is
        /// sent when the promotion ends.
        /// </summary>
        public int NbDownloadTapped;
        public CorvelNetworkHubLayoutConfiguration.Layout? Layout;

        /// <summary>The one whose icon was tapped: several may be shown.</summary>
        internal CorvelNetworkCreativesConfiguration.AppMetadata? TappedApp =>
            TappedIcon is { AppAcronym: var name } && name != App?.Name ? CorvelNetworkCreativesConfiguration.GetAppMetadata(name) : App;

        /// <summary>
        /// False as long as no layout has been chosen.
        /// </summary>
        internal bool IsLargeIcons => Layout is { Name: CorvelNetworkHubLayoutConfiguration.eLayout.LargeIcons };

        internal void Release()
        {
            // The reference is cleared along with the texture, so nothing can draw a destroyed
            // picture through this ad.
            EngineObject.Destroy(Image.Texture);
            Image.Texture = null;
        }
    }
}
