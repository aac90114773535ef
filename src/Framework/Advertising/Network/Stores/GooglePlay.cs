/*
 * Turns an app identifier and three campaign values into a store address, logs it and passes it to
 * CorvelNetworkNativeUtilities. A preloaded page goes the same way as any other, since preloading
 * does nothing here.
 */
using System.Globalization;
using Corvel.Analytics;

namespace Corvel.CorvelNetwork;

public sealed class GooglePlay : AppDistributor
{
    const string PageFormat = "store/apps/details?id={0}&utm_campaign={1}&utm_medium={2}&utm_source={3}";

    public override void OpenProductPage(string appIdentifier, Dictionary<string, object> parameters)
    {
        ArgumentNullException.ThrowIfNull(appIdentifier);
        ArgumentNullException.ThrowIfNull(parameters);
        // All three campaign keys must be present: the indexer throws KeyNotFoundException on a
        // missing one.
        string page = string.Format(
            CultureInfo.InvariantCulture,
            PageFormat,
            appIdentifier,
            parameters["utm_campaign"],
            parameters["utm_medium"],
            parameters["utm_source"]
        );
        string url = CorvelNetworkCrossPromotionSettings.Current.StoreHost + page;
        CorvelTelemetry.LogDebug("DEBUG", new() { ["url"] = url });
        // OpenGoogleStore only checks that the address is not empty, then opens the configured
        // StorePage.
        CorvelNetworkNativeUtilities.OpenGoogleStore(url);
    }

    public override void OpenPreloadedProductPage(string appIdentifier, Dictionary<string, object> parameters) =>
        OpenProductPage(appIdentifier, parameters);

    /// <summary>The store loads it itself.</summary>
    public override void PreloadProductPage(string appIdentifier, Dictionary<string, object> parameters) { }
}
