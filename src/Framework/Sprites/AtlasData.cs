/*
 * Holds a finished sprite atlas as data: the sprite names and, for each density, a map from name
 * to mesh, UVs and material path. In CorvelSpriteAtlasData a sprite's id is its place in Sprites,
 * and a lookup goes from id to name to the record in the chosen AtlasDataResolution. Resolutions
 * have to be sorted densest first, since the choice walks from the end and falls back on the last.
 * Each map is stored as two parallel lists, and AfterRead has to rebuild it from them before it is
 * used.
 */
using System.Globalization;

namespace Corvel.Sprites.AtlasBuilder
{
    public enum CorvelSpriteAnchor { TopLeft, TopCenter, TopRight, MiddleLeft, MiddleCenter, MiddleRight, BottomLeft, BottomCenter, BottomRight, Custom }
}

namespace Corvel.Sprites.Legacy
{
    [Authored]
    public sealed class LegacySpriteData
    {
        [Authored] public string Name = "";
        [Authored] public Vector3[]? Vertices;
        [Authored] public Vector2[]? Uvs;
        /// <summary>
        /// Two triangles over four corners, 0-3-1 and 2-3-0, which share the edge between 0 and 3.
        /// </summary>
        [Authored] public int[] Indices = [0, 3, 1, 2, 3, 0];
        [Authored] public Material? Material;
        [Authored] public string? SourceTextureGuid;
    }
}

namespace Corvel.Sprites
{
    using Corvel.Sprites.AtlasBuilder;
    using Corvel.Sprites.Legacy;

    /// <summary>One sprite in one resolution: its mesh, in place, and the material that draws it.</summary>
    [Authored]
    public sealed class SpriteData
    {
        [Authored] public string Name = "";
        [Authored] public Vector3[]? Vertices;
        [Authored] public Vector2[]? Uvs;
        [Authored] public int[] Indices = [0, 3, 1, 2, 3, 0];
        [Authored] public string Material = "";
        [Authored] public string? MaterialAssetReferenceGuid;
        [Authored] public string? SourceTextureGuid;
        [Authored] public CorvelSpriteAnchor Anchor;
        /// <summary>
        /// Null until CorvelSprite.AtlasDataExists first asks. The answer stays on the record, so
        /// sprites that share the record share the answer.
        /// </summary>
        internal bool? IsMaterialThere;
        Vector4[]? _meshUvs;
        /// <summary>
        /// Converted on first use and kept, so a later change to Uvs is not seen. Null Uvs give an
        /// empty array.
        /// </summary>
        internal Vector4[] MeshUvs => _meshUvs ??= Array.ConvertAll(Uvs ?? [], v => (Vector4)v);
    }

    /// <summary>A map that documents can hold: they know lists only.</summary>
    [Authored]
    public class CorvelSpriteDictionary<TKey, TValue> : IBeforeWrite, IAfterRead where TKey : notnull
    {
        /// <summary>
        /// The stored form. BeforeWrite replaces both lists from the map, so Keys and Values do not
        /// show an Add or a Clear until then.
        /// </summary>
        [Authored] List<TKey> _keys = [];
        [Authored] List<TValue> _values = [];
        readonly Dictionary<TKey, TValue> _dictionary = [];

        public Dictionary<TKey, TValue> CorvelSpriteDictionaryData => _dictionary;
        public List<TKey> Keys => _keys;
        public List<TValue> Values => _values;
        public TValue this[TKey key] { get => _dictionary[key]; set => _dictionary[key] = value; }
        public void Add(TKey key, TValue value) => _dictionary.Add(key, value);
        public void Clear() => _dictionary.Clear();
        public bool ContainsKey(TKey key) => _dictionary.ContainsKey(key);

        /// <summary>
        /// A Dictionary lists its keys and values in the same order, so place i in both lists
        /// belongs to one entry.
        /// </summary>
        public virtual void BeforeWrite() => (_keys, _values) = ([.. _dictionary.Keys], [.. _dictionary.Values]);

        public virtual void AfterRead()
        {
            _dictionary.Clear();
            // Three keys and two values cannot be paired. The map has been cleared by now, so it
            // is empty when this throws; a repeated key makes Add throw further down.
            if (_keys.Count != _values.Count)
                throw new InvalidDataException(string.Format(CultureInfo.InvariantCulture, "There are {0} keys and {1} values after deserialization. Make sure that both key and value types are serializable.", _keys.Count, _values.Count));
            for (int i = 0; i < _keys.Count; i++) _dictionary.Add(_keys[i], _values[i]);
        }
    }

    [Authored] public sealed class DictionaryStringSpriteData : CorvelSpriteDictionary<string, SpriteData>;

    /// <summary>One density of the same art.</summary>
    [Authored]
    public class AssetResolution : IComparable
    {
        public const int DefaultTextureMaximumSize = 1024, DefaultDicingSize = 64;
        [Authored] float _scale = 1;
        [Authored] int _maxAtlasSize = DefaultTextureMaximumSize, _dicingSize = DefaultDicingSize;
        [Authored] bool _isEnabled = true;

        public AssetResolution() { }
        public AssetResolution(float scale) => Scale = scale;

        /// <summary>
        /// Zero, negatives and NaN are ignored and the old value stays, so new AssetResolution(0)
        /// has scale 1.
        /// </summary>
        public float Scale { get => _scale; set { if (value > 0) _scale = value; } }
        public int MaxAtlasSize { get => _maxAtlasSize; set => _maxAtlasSize = value; }
        public int DicingSize { get => _dicingSize; set { if (value > 1) _dicingSize = value; } }
        public bool IsEnabled { get => _isEnabled; set => _isEnabled = value; }

        public override string ToString() => string.Format(CultureInfo.CurrentCulture, "@{0}x", _scale);
        /// <summary>
        /// Negated so that sorting puts the densest first: 2 against 1 compares as 1 and returns
        /// -1. Null or another type throws.
        /// </summary>
        public virtual int CompareTo(object? other) => -_scale.CompareTo(((AssetResolution)other!)._scale);
        public static bool operator ==(AssetResolution? a, AssetResolution? b) => a is null ? b is null : b is not null && a._scale == b._scale;
        public static bool operator !=(AssetResolution? a, AssetResolution? b) => !(a == b);
        /// <summary>
        /// By reference, unlike ==, which compares scales. Two objects of scale 2 are == yet differ
        /// for List.Contains or as dictionary keys, and GetHashCode follows this method.
        /// </summary>
        public override bool Equals(object? other) => ReferenceEquals(this, other);
        public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);
    }

    [Authored]
    public sealed class AtlasDataResolution
    {
        [Authored] float _scale;
        [Authored] DictionaryStringSpriteData _spriteDataList = new();
        [Authored] List<AssetKey>? _materialAssetReferences;

        public AtlasDataResolution() { }
        public AtlasDataResolution(float scale) => _scale = scale;
        public DictionaryStringSpriteData SpriteDataList => _spriteDataList;
        public float Scale { get => _scale; set => _scale = value; }
        public List<AssetKey>? MaterialAssetReferences { get => _materialAssetReferences; set => _materialAssetReferences = value; }
        public AssetKey? GetMaterialAssetReference(string? guid) => _materialAssetReferences?.Find(r => r.Key == guid);
        public void ClearData() => _spriteDataList.Clear();
        public override string ToString() => string.Format(CultureInfo.CurrentCulture, "@{0}x", _scale);
    }

    /// <summary>The sprites of an atlas, in several densities: the densest first.</summary>
    public sealed class CorvelSpriteAtlasData : Component
    {
        public const int InvalidResolutionIndex = -1;
        [Authored] List<AtlasDataResolution> _resolutions = [];
        [Authored] List<string> _sprites = [];
        [Authored] string? _atlasName, _createdVersion, _generatedVersion;
        [Authored] List<LegacySpriteData>? _spriteDataList;
        Dictionary<string, int>? _ids;
        int _currentResolutionIndex = InvalidResolutionIndex;

        public string? AtlasName { get => _atlasName; set => _atlasName = value; }
        public List<string> Sprites { get => _sprites; set => (_sprites, _ids) = (value, null); }
        public List<AtlasDataResolution> Resolutions { get => _resolutions; set => _resolutions = value; }
        public List<LegacySpriteData>? LegacySpriteDataList { get => _spriteDataList; set => _spriteDataList = value; }
        public Bundle? SourceBundle { get; set; }
        public int SpriteCount => _sprites.Count;
        public string? CreatedVersion => _createdVersion;
        public string? GeneratedVersion => _generatedVersion;
        public IList<SpriteData> SpriteDataList => GetCurrentResolutionSpriteDatas();

        /// <summary>-1 when the atlas has no such sprite.</summary>
        public int IdOf(string? name)
        {
            if (name is null) return -1;
            // A name listed twice makes the map smaller than the list, as TryAdd keeps its first
            // place, so smaller is accepted. A larger map means names were removed after it was
            // built.
            if (_ids is null || _ids.Count > _sprites.Count)
            {
                _ids = [];
                for (int i = 0; i < _sprites.Count; i++) _ids.TryAdd(_sprites[i], i);
            }
            return _ids.GetValueOrDefault(name, -1);
        }

        /// <summary>
        /// Walks from the least dense to the densest and stops at the first that is too dense for
        /// the screen. Scales 4, 2, 1 with a screen scale of 2 give index 1. A screen below 1 keeps
        /// the last index, and an empty list gives -1.
        /// </summary>
        public int GetCurrentResolutionIndex()
        {
            int index = _resolutions.Count - 1;
            for (int i = _resolutions.Count - 1; i >= 0; i--)
            {
                if (CorvelSprite.ScreenScale < _resolutions[i].Scale) break;
                index = i;
            }
            return index;
        }

        public SpriteData GetCurrentResolutionSpriteDataByIndex(int index)
        {
            if (_resolutions.Count == 0) return new SpriteData();
            if (_currentResolutionIndex == InvalidResolutionIndex) _currentResolutionIndex = GetCurrentResolutionIndex();
            return GetSpriteDataByIndex(_currentResolutionIndex, index);
        }

        public IList<SpriteData> GetCurrentResolutionSpriteDatas() => _resolutions.Count == 0 ? [] : _resolutions[GetCurrentResolutionIndex()].SpriteDataList.Values;
        public SpriteData GetSpriteDataByIndex(int index) => GetSpriteDataByIndex(_resolutions.Count - 1, index);
        /// <summary>
        /// The id picks a name and the name picks the record. An id outside Sprites, or a name this
        /// resolution lacks, throws; with no resolutions a blank record comes back.
        /// </summary>
        public SpriteData GetSpriteDataByIndex(int resolution, int index) => _resolutions.Count == 0 ? new SpriteData() : _resolutions[resolution].SpriteDataList[_sprites[index]];
    }
}
