/*
 * Opens a game's page in the Amazon store through a link made from its package name; nothing is
 * loaded ahead.
 */
using System.Globalization;

namespace Corvel.CorvelNetwork;

public sealed class AmazonAppStore : AppDistributor
{
    public override void OpenProductPage(string appIdentifier, Dictionary<string, object> parameters)
    {
        // Checked first, since formatting would turn null into a link without a package.
        ArgumentNullException.ThrowIfNull(appIdentifier);
        CorvelNetworkNativeUtilities.OpenAmazonStore(
            string.Format(CultureInfo.InvariantCulture, "amzn://apps/android?p={0}", appIdentifier)
        );
    }

    /// <summary>
    /// As nothing was preloaded, this opens the page the ordinary way.
    /// </summary>
    public override void OpenPreloadedProductPage(string appIdentifier, Dictionary<string, object> parameters) =>
        OpenProductPage(appIdentifier, parameters);

    /// <summary>The store loads it itself.</summary>
    public override void PreloadProductPage(string appIdentifier, Dictionary<string, object> parameters) { }
}
