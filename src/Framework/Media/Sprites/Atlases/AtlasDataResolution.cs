/*
 * Stores the sprite data of an atlas for one scale, by sprite name, along with optional references
 * to materials.
 */
using System.Globalization;

namespace Corvel.Sprites;

/// <summary>All sprites of an atlas in one density.</summary>
[Authored]
public sealed class AtlasDataResolution
{
    [Authored]
    float _scale;

    [Authored]
    DictionaryStringSpriteData _spriteDataList = new();

    [Authored]
    List<AssetKey>? _materialAssetReferences;

    AtlasDataResolution() { }

    public AtlasDataResolution(float scale) => _scale = scale;

    public DictionaryStringSpriteData SpriteDataList => _spriteDataList;
    public float Scale
    {
        get => _scale;
        set => _scale = value;
    }
    public List<AssetKey>? MaterialAssetReferences
    {
        get => _materialAssetReferences;
        set => _materialAssetReferences = value;
    }

    /// <summary>
    /// Gives null when there is no list, otherwise the first reference with that key.
    /// </summary>
    public AssetKey? GetMaterialAssetReference(string? guid) => _materialAssetReferences?.Find(r => r.Key == guid);

    /// <summary>
    /// Empties the lookup only; its Keys and Values lists keep their entries until the next
    /// BeforeWrite, and the material references stay.
    /// </summary>
    public void ClearData() => _spriteDataList.Clear();

    public override string ToString() => string.Format(CultureInfo.CurrentCulture, "@{0}x", _scale);

    /// <summary>
    /// Reads the dictionary itself, so an unknown name gives the default value where the indexer
    /// would throw.
    /// </summary>
    internal SpriteData? Find(string? sprite) =>
        sprite is null ? null : _spriteDataList.CorvelSpriteDictionaryData.GetValueOrDefault(sprite);
}
