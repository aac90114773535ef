namespace Corvel.AssetDelivery.Workers;

/// <summary>Where asset packs come from.</summary>
public interface IAssetPackStore
{
    AssetPackRequest RetrieveAssetPack(string packName);
    bool IsDownloaded(string packName);

    /// <summary>A bundle by its name alone, wherever it lies.</summary>
    Operation<Bundle> RetrieveAssetBundle(string bundleName);
}
