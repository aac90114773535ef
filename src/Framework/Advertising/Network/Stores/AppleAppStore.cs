/*
 * Builds a web address from the configured store host and the id among the parameters, then opens
 * it in the browser.
 */
namespace Corvel.CorvelNetwork;

/// <summary>Opens the page on the web; the sheet over the game belongs to the phone.</summary>
public sealed class AppleAppStore : AppDistributor
{
    public override void OpenProductPage(string appIdentifier, Dictionary<string, object> parameters)
    {
        ArgumentNullException.ThrowIfNull(parameters);
        // Written into the caller's own dictionary, which keeps both entries afterwards.
        parameters["mt"] = "8";
        parameters["pt"] = CorvelNetworkService.ProviderToken;
        // Without a host nothing opens. The host must end in a slash, and a missing id throws.
        if (CorvelNetworkCrossPromotionSettings.Current.StoreHost is { Length: > 0 } host)
            OpenUrl($"{host}app/id{parameters["id"]}");
    }

    public override void OpenPreloadedProductPage(string appIdentifier, Dictionary<string, object> parameters) =>
        OpenProductPage(appIdentifier, parameters);

    public override void PreloadProductPage(string appIdentifier, Dictionary<string, object> parameters) { }
}
