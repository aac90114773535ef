/*
 * Turns one game's table from the creatives document into its names, flags and weighted addresses.
 * The constructor reads the table once; nothing is drawn yet. SetWeightSelectedURI makes a draw on
 * one of the address lists, and ImageURI, IconURI and VideoURI then pass on the result.
 */
using System.Collections;
using Corvel.Advertising;
using Corvel.Extensions;

namespace Corvel.Downloads.Requests.Configurations;

public partial class CorvelNetworkCreativesConfiguration
{
    /// <summary>One advertised game.</summary>
    public class AppMetadata
    {
        public string Name { get; }
        public string? Brand { get; }
        public ConfigURIs? VideoURIInfo { get; }
        public ConfigURIs? IconURIInfo { get; }
        public ConfigURIs? ImageURIInfo { get; }
        public bool CheckUserInterest { get; }
        public string? StoreKey { get; }

        /// <summary>The full name.</summary>
        public string? EndCardText { get; }

        /// <summary>Shown without the maker's own marks.</summary>
        public bool HiziZoradaBranding { get; }
        public string AppNameLine1 { get; }
        public string AppNameLine2 { get; }

        /// <summary>Opened in place of the shop's page.</summary>
        public string Url { get; }

        /// <summary>
        /// Null before the first draw with a winner, and also when the document has no list for
        /// this key; the two addresses below behave alike.
        /// </summary>
        public string? ImageURI => ImageURIInfo?.WeightSelectedURI;
        public string? IconURI => IconURIInfo?.WeightSelectedURI;
        public string? VideoURI => VideoURIInfo?.WeightSelectedURI;

        public AppMetadata(string name, Hashtable table)
        {
            Name = name;
            // A missing key or a value that is not text gives null, not an exception.
            Brand = table["Brand"] as string;
            StoreKey = table["StoreKey"] as string;
            EndCardText = table["EndCardText"] as string;
            if (ReadURIs(table, "VideoURI") is { } videos)
            {
                // The call takes the list by reference and may put another in its place, so
                // VideoURIInfo is set afterwards. The tiers have to be read before a game is
                // built, as LoadFromJsonFile does.
                Tier.ApplyQualityTier(ref videos);
                VideoURIInfo = videos;
            }
            IconURIInfo = ReadURIs(table, "IconURI");
            ImageURIInfo = ReadURIs(table, "ImageURI");
            CheckUserInterest = table.GetValue("CheckUserInterest", false);
            HiziZoradaBranding = table.GetValue("HiziZoradaBranding", false);
            AppNameLine1 = table.Text("AppNameLine1");
            AppNameLine2 = table.Text("AppNameLine2");
            Url = table.Text("Url");
        }

        /// <summary>
        /// Null means that the key holds no list; an empty list gives a ConfigURIs without
        /// creatives.
        /// </summary>
        static ConfigURIs? ReadURIs(Hashtable table, string key) => table[key] is ArrayList list ? ConfigURIs.FromArrayList(list) : null;

        /// <summary>Draws anew, and answers what was drawn.</summary>
        public static string? SetWeightSelectedURI(ConfigURIs? uris)
        {
            uris?.CalculateWeightedCreative();
            // After a draw without a winner this is still the earlier address.
            return uris?.WeightSelectedURI;
        }
    }
}
