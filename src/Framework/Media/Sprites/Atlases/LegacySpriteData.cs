namespace Corvel.Sprites.Legacy;

/// <summary>A sprite of an atlas in the older format; nothing builds meshes from it.</summary>
[Authored]
public sealed class LegacySpriteData
{
    [Authored]
    public string Name = "";

    [Authored]
    public Vector3[]? Vertices;

    [Authored]
    public Vector2[]? Uvs;

    [Authored]
    public int[] Indices = [0, 3, 1, 2, 3, 0];

    [Authored]
    public Material? Material;

    [Authored]
    public string? SourceTextureGuid;
}
