/*
 * Adds to a density the textures to pack for it and the atlases listed for it, with their figures.
 */
namespace Corvel.Sprites.AtlasBuilder;

[Authored]
public sealed class AtlasBuilderResolution : AssetResolution
{
    [Authored]
    List<AtlasBuilderResolutionAtlas> _atlases = [];

    [Authored]
    float _reuse;

    [Authored]
    List<string> _textures = [];
    public List<string> Textures => _textures;
    public List<List<string>> TextureGroups { get; } = [];
    public List<AtlasBuilderResolutionAtlas> Atlases => _atlases;
    public float Reuse
    {
        // NaN, as 0 divided by 0 gives, reads as 0; the field keeps it.
        get => float.IsNaN(_reuse) ? 0 : _reuse;
        set => _reuse = value;
    }
    public bool IsFoldout { get; set; }
}
