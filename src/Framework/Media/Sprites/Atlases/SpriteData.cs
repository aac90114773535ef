using Corvel.Sprites.AtlasBuilder;

namespace Corvel.Sprites.AtlasBuilder
{
    public enum CorvelSpriteAnchor
    {
        TopLeft,
        TopCenter,
        TopRight,
        MiddleLeft,
        MiddleCenter,
        MiddleRight,
        BottomLeft,
        BottomCenter,
        BottomRight,
        Custom,
    }
}

namespace Corvel.Sprites
{
    /// <summary>One sprite in one resolution: its mesh, in place, and the path of the material that draws it.</summary>
    [Authored]
    public sealed class SpriteData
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
        public string Material = "";

        [Authored]
        public string? MaterialAssetReferenceGuid;

        [Authored]
        public string? SourceTextureGuid;

        [Authored]
        public CorvelSpriteAnchor Anchor;

        Vector4[]? _meshUvs;

        /// <summary>The places in the texture as meshes keep them. All that show this sprite share the array.</summary>
        internal Vector4[] MeshUvs => _meshUvs ??= Array.ConvertAll(Uvs ?? [], v => (Vector4)v);
    }
}
