/*
 * Describes one source texture of an atlas: its path, the sprite name taken from it, its anchor
 * and its flags. Assigning the path also sets the name, so a name of one's own must be assigned
 * after the path.
 */
namespace Corvel.Sprites.AtlasBuilder;

[Authored]
public sealed class CorvelSpriteAtlasBuilderTextureInfo
{
    [Authored]
    string _texturePath = "";

    [Authored]
    string _name = "";

    [Authored]
    CorvelSpriteAnchor _anchor = CorvelSpriteAnchor.MiddleCenter;

    [Authored]
    float _customAnchorX;

    [Authored]
    float _customAnchorY;

    [Authored]
    bool _overlapVertices;

    [Authored]
    bool _isEmpty;

    public CorvelSpriteAtlasBuilderTextureInfo() { }

    /// <summary>
    /// Uses the property, not the field, so that the name is filled in as well.
    /// </summary>
    public CorvelSpriteAtlasBuilderTextureInfo(string texturePath) => TexturePath = texturePath;

    public string Name
    {
        get => _name;
        set => _name = value;
    }
    public CorvelSpriteAnchor Anchor
    {
        get => _anchor;
        set => _anchor = value;
    }
    public float CustomAnchorX
    {
        get => _customAnchorX;
        set => _customAnchorX = value;
    }
    public float CustomAnchorY
    {
        get => _customAnchorY;
        set => _customAnchorY = value;
    }
    public bool OverlapVertices
    {
        get => _overlapVertices;
        set => _overlapVertices = value;
    }
    public bool IsEmpty
    {
        get => _isEmpty;
        set => _isEmpty = value;
    }
    public string TexturePath
    {
        get => _texturePath;
        set
        {
            _texturePath = value;
            string name = Path.GetFileName(value);
            string ending = Path.GetExtension(value);
            // "art/hero.png" gives "hero". A file without an ending keeps its whole name; the test
            // is needed because Replace throws on an empty search text.
            _name = ending.Length > 0 ? name.Replace(ending, "") : name;
        }
    }
}
