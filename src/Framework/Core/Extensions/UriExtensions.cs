/*
 * Resolves relative URIs onto an absolute base one after another, so a base path a/b joined with c
 * gives a/c, while a/b/ gives a/b/c.
 */
namespace Corvel.Extensions;

public static class UriExtensions
{
    public static Uri Combine(this Uri self, params Uri?[]? relativeUris)
    {
        ArgumentNullException.ThrowIfNull(self);
        var result = new Uri(self.ToString());
        foreach (var uri in relativeUris ?? [])
            if (uri is not null)
                result = new Uri(result, uri);
        return result;
    }

    /// <summary>
    /// Null entries pass through and are skipped.
    /// </summary>
    public static Uri Combine(this Uri self, params string?[]? relativePaths) =>
        self.Combine(relativePaths is null ? null : [.. relativePaths.Select(p => p is null ? null : new Uri(p, UriKind.Relative))]);
}
