/*
 * Chooses the layout of a promotion and names the view templates that it consists of.
 * GetRandomLayout takes the candidates of the targeted location or, failing that, those of the ad
 * type, draws one and looks it up in m_Layouts. The two FromHashTable methods turn tables into a
 * Layout or a TargetedLocation.
 */
using System.Collections;
using Corvel.Advertising;
using static Corvel.Advertising.AdConfig;

namespace Corvel.CorvelNetwork;

/// <summary>How the promotions of the maker's own games look, by their kind.</summary>
public class CorvelNetworkHubLayoutConfiguration
{
    public enum eLayout
    {
        VideoPopup,
        ImagePopup,
        LargeIcons,
    }

    public class Layout
    {
        public eLayout Name;

        /// <summary>Templates of views, in their order.</summary>
        public string[] Sections = [];

        public Layout() { }

        public Layout(eLayout name, params string[] sections)
        {
            Name = name;
            Sections = sections;
        }

        public static Layout FromHashTable(Hashtable table)
        {
            var layout = new Layout();
            // A name that cannot be parsed leaves Name at VideoPopup, the first value of the enum,
            // and Sections empty. A good name without sections keeps the name.
            if (!Enum.TryParse(table[nameof(Name)] as string, out layout.Name) || !table.ContainsKey(nameof(Sections)))
                return layout;
            layout.Sections = [.. table.Texts(nameof(Sections))];
            return layout;
        }
    }

    public class TargetedLocation
    {
        public string Location = "";
        public List<eLayout> SupportedLayouts = [];

        /// <summary>
        /// Stricter than Layout.FromHashTable: Enum.Parse throws on a layout name that it does not
        /// know. Without a location the text is empty.
        /// </summary>
        public static TargetedLocation FromHashTable(Hashtable table) =>
            new()
            {
                Location = table[nameof(Location)] as string ?? "",
                SupportedLayouts = [.. table.Texts(nameof(SupportedLayouts), []).Select(Enum.Parse<eLayout>)],
            };
    }

    static readonly List<eLayout> s_stillPictures = [eLayout.ImagePopup];
    static readonly List<eLayout> s_hubButton = [eLayout.LargeIcons];
    static readonly List<eLayout> s_videos = [eLayout.VideoPopup];
    static readonly List<TargetedLocation> s_targetedLocations = [];

    /// <summary>
    /// A new eLayout value needs an entry here, because GetLayoutFromType throws for a missing key.
    /// </summary>
    readonly Dictionary<eLayout, Layout> m_Layouts = new()
    {
        [eLayout.VideoPopup] = new(eLayout.VideoPopup, "VideoPopupTrigger"),
        [eLayout.ImagePopup] = new(eLayout.ImagePopup, "ImagePopup"),
        [eLayout.LargeIcons] = new(eLayout.LargeIcons, "LargeIcons"),
    };

    static List<eLayout> CandidatesFor(AdType type) =>
        type switch
        {
            AdType.Interstitial => s_stillPictures,
            AdType.HubButton => s_hubButton,
            _ => s_videos,
        };

    /// <summary>
    /// Goes by the ad type alone; targeted locations play no part in the answer.
    /// </summary>
    public static bool IsValidLayout(eLayout layout, AdType type) => CandidatesFor(type).Contains(layout);

    public Layout GetLayoutFromType(eLayout layout) => m_Layouts[layout];

    /// <summary>A place may have layouts of its own.</summary>
    public Layout GetRandomLayout(AdEntry entry, AdType type)
    {
        // A targeted location replaces the candidates of the type instead of adding to them. Its
        // list may be empty without being null, and then VideoPopup is taken, as there is nothing
        // to draw from.
        var candidates = s_targetedLocations.FindLast(target => target.Location == entry.Location)?.SupportedLayouts ?? CandidatesFor(type);
        return candidates.Count == 0
            ? GetLayoutFromType(eLayout.VideoPopup)
            : GetLayoutFromType(candidates[System.Random.Shared.Next(candidates.Count)]);
    }
}
