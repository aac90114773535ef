/*
 * Chooses a request class by file ending. A fixed table holds one prototype for each class with
 * the endings from its AssetRequest attribute, and CreateRequest clones the first prototype whose
 * endings match. A new kind of request needs the attribute, a working Clone and an entry in the
 * table.
 */
using System.Reflection;

namespace Corvel.Downloads.Requests;

/// <summary>Makes the request that fits a file's ending.</summary>
public static class RequestFactory
{
    /// <summary>
    /// Stands in for a path in the prototypes, which serve only to be cloned.
    /// </summary>
    const string Prototype = "[COPY INSTANCE]";

    sealed record RequestHandler(IReadOnlyList<string> Extensions, AssetDownloadRequest Instance);

    static readonly RequestHandler[] s_requestHandlers =
    [
        HandlerOf(new AudioDownloadRequest(Prototype)),
        HandlerOf(new BundleDownloadRequest(Prototype)),
        HandlerOf(new ManifestRequest(Prototype)),
        HandlerOf(new TextDownloadRequest(Prototype)),
        HandlerOf(new TextureDownloadRequest(Prototype)),
        HandlerOf(new VideoDownloadRequest(Prototype)),
    ];

    /// <summary>
    /// A class in the table without the attribute would fail here while the type initialises, and
    /// the factory could not be used at all.
    /// </summary>
    static RequestHandler HandlerOf(AssetDownloadRequest instance) =>
        new(instance.GetType().GetCustomAttribute<AssetRequestAttribute>()!.SupportedExtensions, instance);

    /// <summary>Files with other endings travel inside a bundle.</summary>
    public static bool IsSupported(string relativePath) =>
        Array.Exists(s_requestHandlers, handler => handler.Extensions.Contains(Path.GetExtension(relativePath)));

    public static AssetDownloadRequest CreateRequest(string relativePath)
    {
        // The ending includes its dot: "a/b.png" gives ".png", as the attributes write it.
        string extension = Path.GetExtension(relativePath);
        if (extension.Length == 0)
            throw new InvalidOperationException("There is no extension on the relative path " + relativePath);
        foreach (var handler in s_requestHandlers)
            if (handler.Extensions.Contains(extension))
                return handler.Instance.Clone(relativePath);
        throw new NotSupportedException($"Unsupported extension '{extension}'. Can't create request for type");
    }

    /// <summary>
    /// The ending decides the class, so a T that does not fit it ends in an InvalidCastException.
    /// </summary>
    public static T CreateRequest<T>(string relativePath)
        where T : AssetDownloadRequest => (T)CreateRequest(relativePath);
}
