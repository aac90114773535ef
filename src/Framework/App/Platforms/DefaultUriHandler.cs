/*
 * Opens an address in the browser in its absolute, escaped form; null throws.
 */
using Corvel.WebViews;

namespace Corvel.Platforms;

public interface IUriHandler
{
    void Open(Uri uri);
}

public sealed class DefaultUriHandler : IUriHandler
{
    public void Open(Uri uri) => Browser.Open((uri ?? throw new ArgumentNullException(nameof(uri))).AbsoluteUri);
}
