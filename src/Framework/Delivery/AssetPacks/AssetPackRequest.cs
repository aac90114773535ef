namespace Corvel.AssetDelivery.Workers;

/// <summary>An asset pack on its way. Once it is here it tells where its bundles lie.</summary>
public sealed class AssetPackRequest(string packName, string folder) : Operation
{
    /// <summary>Of use once it is done.</summary>
    public AssetPackError ErrorCode { get; private set; }

    internal void End(AssetPackError error)
    {
        ErrorCode = error;
        if (error == AssetPackError.NoError)
            Finish();
        else
            Fail(error.ToString());
    }

    /// <summary>The file that holds the bundle, and where it begins inside; none while the pack is not here.</summary>
    public (string Path, long Offset)? GetAssetLocation(string bundleName) =>
        Succeeded && Paths.TryJoin(folder, bundleName, out string path) && File.Exists(path) ? (path, 0) : null;

    public Operation<Bundle> LoadAssetBundle(string relativePath)
    {
        if (GetAssetLocation(relativePath) is { } place)
            return Bundle.OpenLater(place.Path, place.Offset);
        var failed = new Operation<Bundle>();
        failed.Fail($"The asset pack '{packName}' has no bundle '{relativePath}'.");
        return failed;
    }
}
