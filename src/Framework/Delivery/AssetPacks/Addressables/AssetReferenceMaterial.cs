/*
 * Lets a material be loaded by its key, with the asset type already fixed.
 */
namespace Corvel.Addressables;

/// <summary>The key of a material.</summary>
[Authored]
public sealed class AssetReferenceMaterial : AssetKey
{
    public AssetReferenceMaterial() { }

    public AssetReferenceMaterial(string guid)
        : base(guid) { }

    public AssetHandle Load() => Load<Material>();
}
