/*
 * Checks streaming assets as plain files, taking the text as a file path.
 */
namespace Corvel.Platforms;

public interface IStreamingAssets
{
    bool FileExists(string uri);
}

public sealed class GenericStreamingAssets : IStreamingAssets
{
    public bool FileExists(string uri) => File.Exists(uri ?? throw new ArgumentNullException(nameof(uri)));
}
