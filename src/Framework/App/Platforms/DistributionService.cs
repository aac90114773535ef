/*
 * Builds the address of a product page from the shop's address and a query string, then opens it
 * in the browser. The caller's parameters are kept, but the app identifier is put in by
 * OpenProductPage itself.
 */
using System.Text;
using Corvel.WebViews;

namespace Corvel.Platforms;

public interface IDistributionService
{
    void OpenProductPage(string appIdentifier, IList<KeyValuePair<string, string[]>>? parameters);
}

/// <summary>Opens an app's page in a shop. Which shop that is, the settings tell; without one nothing opens.</summary>
public sealed class DistributionService(string storeAddress, string identifierKey) : IDistributionService
{
    public void OpenProductPage(string appIdentifier, IList<KeyValuePair<string, string[]>>? parameters)
    {
        ArgumentNullException.ThrowIfNull(appIdentifier);
        if (storeAddress.Length == 0)
            return;
        // Works on a new list, so the caller's is not changed.
        List<KeyValuePair<string, string[]>> all = [.. parameters ?? []];
        // An entry already under the identifier's key is replaced where it stands, otherwise one
        // is appended.
        int at = all.FindIndex(p => p.Key == identifierKey);
        if (at < 0)
            all.Add(new(identifierKey, [appIdentifier]));
        else
            all[at] = new(identifierKey, [appIdentifier]);
        Browser.Open($"{storeAddress}?{ToQueryString(all)}");
    }

    /// <summary>
    /// A key with several values is repeated: id with [x] and tag with [a, b] give
    /// "id=x&amp;tag=a&amp;tag=b". A key without values leaves no trace.
    /// </summary>
    public static string ToQueryString(IEnumerable<KeyValuePair<string, string[]>> parameters)
    {
        ArgumentNullException.ThrowIfNull(parameters);
        var text = new StringBuilder();
        foreach (var (key, values) in parameters)
        foreach (string value in values)
            text.Append(text.Length > 0 ? "&" : "").Append(Uri.EscapeDataString(key)).Append('=').Append(Uri.EscapeDataString(value));
        return text.ToString();
    }
}
