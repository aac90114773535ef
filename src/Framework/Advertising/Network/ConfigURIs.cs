/*
 * Picks one address at random, in proportion to its weight. FromArrayList builds the choices from
 * a document's list and skips entries that are not tables; CalculateWeightedCreative draws and
 * leaves the winner in WeightSelectedURI.
 */
using System.Collections;
using Corvel.Advertising;
using Corvel.Extensions;

namespace Corvel.Downloads.Requests.Configurations;

/// <summary>Addresses of which one is drawn by weight.</summary>
public class ConfigURIs
{
    const int UsualWeight = 100;

    public sealed class CreativeInfo
    {
        public string URI = "";
        public float Weight = UsualWeight;
    }

    public CreativeInfo[] Creatives { get; private set; } = [];

    /// <summary>The last one drawn; none before the first draw.</summary>
    public string? WeightSelectedURI { get; private set; }

    public static ConfigURIs FromArrayList(ArrayList? list) =>
        new()
        {
            Creatives =
            [
                .. (list ?? [])
                    .OfType<Hashtable>()
                    .Select(item => new CreativeInfo { URI = item.Text("URI"), Weight = item.GetValue("Weight", UsualWeight) }),
            ],
        };

    /// <summary>Without a winner the last one stays.</summary>
    public void CalculateWeightedCreative()
    {
        float sum = Creatives.Sum(creative => creative.Weight);
        float drawn = Random.Value;
        float share = 0;
        foreach (var creative in Creatives)
        {
            // The shares add up along the list: weights of 100 and 300 give 0.25 and then 1, so a
            // draw of 0.2 takes the first and 0.6 the second.
            share += creative.Weight / sum;
            // If all weights are 0, the division gives NaN and no entry wins.
            if (share < drawn || float.IsNaN(share))
                continue;
            WeightSelectedURI = creative.URI;
            return;
        }
    }
}
