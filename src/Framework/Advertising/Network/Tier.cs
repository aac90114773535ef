/*
 * Keeps a film resolution per group of countries and puts it into video addresses. Read has to
 * fill the shared table first; ApplyQualityTier then looks up the client's country and rewrites
 * the addresses in place.
 */
using System.Collections;
using Corvel.Advertising;
using Corvel.Configurations;
using Corvel.Extensions;

namespace Corvel.Downloads.Requests.Configurations;

/// <summary>How sharp films are in some countries.</summary>
public class Tier
{
    static readonly OrderedDictionary<string, Tier> s_tiers = [];

    public string Resolution { get; private init; } = "";
    public List<string> Countries { get; private init; } = [];

    internal static void Read(string name, Hashtable table) =>
        s_tiers[name] = new Tier { Resolution = table.GetValue(nameof(Resolution), ""), Countries = table.Texts(nameof(Countries), []) };

    /// <summary>Addresses end in quality and kind, as in promo_720.mp4.</summary>
    public static void ApplyQualityTier(ref ConfigURIs videos)
    {
        string country = DataServerClient.ClientCountryCode;
        // The first tier in reading order that lists the country decides. Without one, or with an
        // empty Resolution, the addresses stay as they are.
        if (s_tiers.Values.FirstOrDefault(tier => tier.Countries.Contains(country)) is not { Resolution.Length: > 0 } tier)
            return;
        // With Resolution 480, promo_720.mp4 splits into promo, 720 and mp4 and becomes
        // promo_480.mp4.
        foreach (var video in videos.Creatives)
            if (video.URI.Split('_', '.') is [.., { Length: > 0 } quality, _])
                video.URI = video.URI.Replace(quality, tier.Resolution);
    }
}
