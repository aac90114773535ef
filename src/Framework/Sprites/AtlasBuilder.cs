/*
 * Holds what is needed to build a sprite atlas: packing settings, lists of source textures and,
 * per density, figures about the atlases. CorvelSpriteAtlasBuilder is the component that ties them
 * together; nothing is packed here, the types only keep, sort and convert data. Settings exist
 * twice, as loose fields on the builder and as a settings object, and BeforeWrite copies the
 * former into the latter as long as IsInitialized is false. Texture names are derived from their
 * paths and sorted so that digits in them count as numbers.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Corvel.Sprites
{
    /// <summary>
    /// Each value is a bit of its own, so one setting can name several algorithms: BestAreaFit with
    /// BottomLeftRule is 9.
    /// </summary>
    [Flags] public enum CorvelSpritePackingAlgorithm { BestAreaFit = 1, BestLongSideFit = 2, BestShortSideFit = 4, BottomLeftRule = 8 }
    public enum CorvelSpriteShaderType { PreMultipliedAlpha, BlendAlpha, Custom }
    public enum CorvelSpriteTextureCompression { Uncompressed, Reduced16Bit, Compressed }

    /// <summary>How an atlas is packed.</summary>
    [Authored]
    public sealed class CorvelSpriteAtlasBuildSettings
    {
        public const int DefaultMaxVerticesCount = 2;
        [Authored] public CorvelSpriteShaderType ShaderType = CorvelSpriteShaderType.BlendAlpha;
        [Authored] public string? CustomShader;
        [Authored] public bool FixBilinearFiltering = true;
        [Authored] public int BilinearFilteringPassCount = 1;
        [Authored] public float ScaleFactor = 1;
        [Authored] public CorvelSpritePackingAlgorithm PackAlgorithms = CorvelSpritePackingAlgorithm.BottomLeftRule;
        [Authored] public bool DiscardPaddedTransparency = true, UsePvrtcExtraPadding;
        [Authored] public int PvrtcExtraPadding = 9;
        [Authored] public bool UseDicing, NormalizeVertices;
        [Authored] public int MaxVerticesCount = DefaultMaxVerticesCount;
        [Authored] public bool DetectIdentical;
        [Authored] public float ColorTolerance = 0.02f, AlphaTolerance = 0.05f;
        [Authored] public bool CanCreateMultipleAtlases = true;
        [Authored] public CorvelSpriteTextureCompression AtlasCompression;
        [Authored] public bool UseDithering;
        [Authored] public Color32 DiscardColor = new(255, 0, 255, 255), DiscardColorTolerance;
        /// <summary>
        /// IsInitialized starts false, which tells CheckSettingsFormat that the builder's loose
        /// fields still have to be copied in. An initialiser belongs to one name only, so
        /// UseDiscardColor and its unset neighbours start false too.
        /// </summary>
        [Authored] public bool AutoSyncFiles = true, UseDiscardColor, UseResolutionInName = true, OverlapVertices = true, DeleteSourceTextures, UseSpriteGroups, IsInitialized;

        /// <summary>
        /// Only what survives the round trip through Fields as text reaches this object, so a new
        /// setting has to be of a kind that Fields can write and read.
        /// </summary>
        public void CopyFrom(CorvelSpriteAtlasBuildSettings other) => DeserializeJson(SerializeToJson(other), this);
        public CorvelSpriteAtlasBuildSettings Copy()
        {
            var copy = new CorvelSpriteAtlasBuildSettings();
            copy.CopyFrom(this);
            return copy;
        }
        public static string SerializeToJson(CorvelSpriteAtlasBuildSettings settings) => Fields.ToJson(settings);
        public static void DeserializeJson(string json, CorvelSpriteAtlasBuildSettings settings) => Fields.FromJson(json, settings);
    }
}

namespace Corvel.Sprites.AtlasBuilder
{
    [Authored]
    public sealed class CorvelSpriteAtlasBuilderTextureInfo
    {
        [Authored] string _texturePath = "", _name = "";
        [Authored] CorvelSpriteAnchor _anchor = CorvelSpriteAnchor.MiddleCenter;
        [Authored] float _customAnchorX, _customAnchorY;
        [Authored] bool _overlapVertices, _isEmpty;

        public CorvelSpriteAtlasBuilderTextureInfo() { }
        public CorvelSpriteAtlasBuilderTextureInfo(string texturePath) => TexturePath = texturePath;

        public string Name { get => _name; set => _name = value; }
        public CorvelSpriteAnchor Anchor { get => _anchor; set => _anchor = value; }
        public float CustomAnchorX { get => _customAnchorX; set => _customAnchorX = value; }
        public float CustomAnchorY { get => _customAnchorY; set => _customAnchorY = value; }
        public bool OverlapVertices { get => _overlapVertices; set => _overlapVertices = value; }
        public bool IsEmpty { get => _isEmpty; set => _isEmpty = value; }
        /// <summary>
        /// Setting the path also overwrites the name, so a custom Name has to be set afterwards.
        /// "art/hero.png" gives "hero".
        /// </summary>
        public string TexturePath
        {
            get => _texturePath;
            set
            {
                _texturePath = value;
                string name = Path.GetFileName(value), ending = Path.GetExtension(value);
                // The extension includes its dot, so no dot is left behind. The length test is
                // needed because Replace throws on an empty search text, which is what a file
                // without an extension would give.
                _name = ending.Length > 0 ? name.Replace(ending, "") : name;
            }
        }
    }

    [Authored]
    public sealed partial class CorvelSpriteAtlasBuilderTextureListContainer
    {
        [Authored] public List<CorvelSpriteAtlasBuilderTextureInfo> TextureInfos = [];

        public CorvelSpriteAtlasBuilderTextureInfo this[int index] { get => TextureInfos[index]; set => TextureInfos[index] = value; }
        public int Count => TextureInfos.Count;
        /// <summary>
        /// Compares paths exactly, letter case included, so two spellings of one file count as two.
        /// </summary>
        public bool Contains(string path) => TextureInfos.Exists(t => t.TexturePath == path);
        public void Add(string path) => TextureInfos.Add(new CorvelSpriteAtlasBuilderTextureInfo(path));
        public void AddTextureInfo(CorvelSpriteAtlasBuilderTextureInfo entry) => TextureInfos.Add(entry);
        public void Clear() => TextureInfos.Clear();
        public void RemoveRange(int index, int count) => TextureInfos.RemoveRange(index, count);
        public void RemoveAt(int index) => TextureInfos.RemoveAt(index);
        public int FindIndex(Predicate<CorvelSpriteAtlasBuilderTextureInfo> match) => TextureInfos.FindIndex(match);
        /// <summary>
        /// Takes out the first match only, and does nothing when FindIndex gives -1.
        /// </summary>
        public void Remove(Predicate<CorvelSpriteAtlasBuilderTextureInfo> match) { if (FindIndex(match) is >= 0 and var at) RemoveAt(at); }
        /// <summary>
        /// List.Sort is not stable: entries whose names compare equal may change places.
        /// </summary>
        public void SortByName() => TextureInfos.Sort(CompareTextureName);
        public void SetOverlapForAll(bool overlap) { foreach (var info in TextureInfos) info.OverlapVertices = overlap; }
        public static int CompareTextureName(CorvelSpriteAtlasBuilderTextureInfo a, CorvelSpriteAtlasBuilderTextureInfo b) => NaturalSort(a.Name, b.Name);

        /// <summary>frame2 comes before frame10.</summary>
        public static int NaturalSort(string a, string b)
        {
            string[] runsOfA = [.. Runs().Matches(a).Select(m => m.Value)], runsOfB = [.. Runs().Matches(b).Select(m => m.Value)];
            // One pad for both names, as long as the longest run in either, so that numbers line
            // up digit by digit. For "frame2" and "frame10" it is five zeros, giving "frame00002"
            // and "frame00010". Two empty names have no runs, and Max would throw without the
            // default of 1.
            string pad = new('0', runsOfA.Concat(runsOfB).Select(r => r.Length).DefaultIfEmpty(1).Max());
            // Culture rules order the letters, so the result can differ between machines. "a1" and
            // "a01" both become "a01" and compare equal.
            return string.Compare(GetNaturalString(runsOfA, pad), GetNaturalString(runsOfB, pad), StringComparison.CurrentCulture);
        }

        /// <summary>
        /// Uses the pad as a number format for runs that parse as int: 7 with "000" gives "007".
        /// Other text does not parse and goes in unchanged, and so does a digit run above
        /// 2147483647.
        /// </summary>
        public static string GetNaturalString(string[] runs, string padFormat) =>
            string.Concat(runs.Select(run => int.TryParse(run, NumberStyles.Any, CultureInfo.InvariantCulture, out int number) ? number.ToString(padFormat, CultureInfo.InvariantCulture) : run));

        /// <summary>
        /// Each character is either a digit or not, so the runs put together again give the whole
        /// name.
        /// </summary>
        [GeneratedRegex(@"\d+|\D+")] private static partial Regex Runs();
    }

    [Authored]
    public sealed class AtlasBuilderResolutionAtlas
    {
        /// <summary>
        /// Already a percentage: ToString adds the sign without multiplying by 100, so 3.5 is shown
        /// with two decimals as 3.50%.
        /// </summary>
        [Authored] float _wastage;
        [Authored] int _width, _height;
        public AtlasBuilderResolutionAtlas() { }
        public AtlasBuilderResolutionAtlas(float wastage, int width, int height) => (_wastage, _width, _height) = (wastage, width, height);
        public float Wastage => _wastage;
        public int Width => _width;
        public int Height => _height;
        public override string ToString() => string.Format(CultureInfo.CurrentCulture, "{0} x {1}, {2:F2}% of wastage", _width, _height, _wastage);
    }

    [Authored]
    public sealed class AtlasBuilderResolution : AssetResolution
    {
        [Authored] List<AtlasBuilderResolutionAtlas> _atlases = [];
        [Authored] float _reuse;
        [Authored] List<string> _textures = [];
        public List<string> Textures => _textures;
        public List<List<string>> TextureGroups { get; } = [];
        public List<AtlasBuilderResolutionAtlas> Atlases => _atlases;
        /// <summary>
        /// Dividing zero by zero gives NaN; reading turns that into 0, while the field keeps what
        /// was set.
        /// </summary>
        public float Reuse { get => float.IsNaN(_reuse) ? 0 : _reuse; set => _reuse = value; }
        public bool IsFoldout { get; set; }
    }

    /// <summary>What the content build needs to know to make an atlas.</summary>
    public sealed class CorvelSpriteAtlasBuilder : Component, IBeforeWrite
    {
        [Authored] CorvelSpriteAtlasBuilderTextureListContainer _textureInfoContainer = new();
        /// <summary>
        /// Begins with one empty container, so a new builder has a first group to fill.
        /// </summary>
        [Authored] List<CorvelSpriteAtlasBuilderTextureListContainer> _textureGroupInfoContainers = [new()];
        [Authored] List<AtlasBuilderResolution> _resolutions = [];
        [Authored] CorvelSpriteAtlasBuildSettings _settings = new();
        [Authored] int _finalAtlasWidth, _finalAtlasHeight;
        [Authored] float _finalAtlasWastage;
        [Authored] CorvelSpriteAtlasData? _atlasData;

        /// <summary>
        /// From here down to UseResolutionInName are the loose settings. CheckSettingsFormat copies
        /// them while the settings object is not initialised; after that, a change here no longer
        /// reaches it.
        /// </summary>
        [Authored] public CorvelSpriteShaderType ShaderType = CorvelSpriteShaderType.BlendAlpha;
        [Authored] public string? CustomShader;
        [Authored] public bool FixBilinearFiltering = true;
        [Authored] public int BilinearFilteringPassCount = 1;
        [Authored] public float ScaleFactor = 1;
        [Authored] public CorvelSpritePackingAlgorithm PackAlgorithms = CorvelSpritePackingAlgorithm.BottomLeftRule;
        [Authored] public bool UsePvrtcExtraPadding;
        [Authored] public int PvrtcExtraPadding = 9;
        [Authored] public bool UseDicing, NormalizeVertices;
        [Authored] public int MaxVerticesCount = CorvelSpriteAtlasBuildSettings.DefaultMaxVerticesCount;
        [Authored] public bool DetectIdentical;
        [Authored] public float ColorTolerance = 0.02f, AlphaTolerance = 0.05f;
        [Authored] public bool CanCreateMultipleAtlases = true;
        [Authored] public CorvelSpriteTextureCompression AtlasCompression;
        [Authored] public bool AutoSyncFiles = true, UseResolutionInName = true;

        public Material[]? AtlasMaterials;
        public Texture[]? AtlasTextures;

        public CorvelSpriteAtlasBuilderTextureListContainer TextureInfoContainer { get => _textureInfoContainer; set => _textureInfoContainer = value; }
        public List<CorvelSpriteAtlasBuilderTextureListContainer> TextureGroupInfoContainers { get => _textureGroupInfoContainers; set => _textureGroupInfoContainers = value; }
        public List<AtlasBuilderResolution> Resolutions { get => _resolutions; set => _resolutions = value; }
        /// <summary>
        /// An object given here with IsInitialized false is overwritten from the loose fields at
        /// the next CheckSettingsFormat, so set the flag on one that is already filled in.
        /// </summary>
        public CorvelSpriteAtlasBuildSettings Settings { get => _settings; set => _settings = value; }
        public int FinalAtlasWidth { get => _finalAtlasWidth; set => _finalAtlasWidth = value; }
        public int FinalAtlasHeight { get => _finalAtlasHeight; set => _finalAtlasHeight = value; }
        public float FinalAtlasWastage { get => _finalAtlasWastage; set => _finalAtlasWastage = value; }
        public CorvelSpriteAtlasData? AtlasData { get => _atlasData; set => _atlasData = value; }
        public int NumberOfAtlases => AtlasTextures?.Length ?? 0;

        /// <summary>
        /// Gives the builder at least one resolution and marks the settings as filled. The mark
        /// stops CheckSettingsFormat from copying, so a builder whose values are still in the loose
        /// fields needs that method first.
        /// </summary>
        public void Initialize()
        {
            if (_resolutions.Count == 0) _resolutions.Add(new AtlasBuilderResolution());
            _settings.IsInitialized = true;
        }

        public void BeforeWrite() => CheckSettingsFormat();

        /// <summary>Builders were once stored without a settings object.</summary>
        public void CheckSettingsFormat()
        {
            // Without this test each write would put the loose fields back over later edits to the
            // settings.
            if (_settings.IsInitialized) return;
            (_settings.ShaderType, _settings.CustomShader, _settings.FixBilinearFiltering, _settings.BilinearFilteringPassCount, _settings.ScaleFactor, _settings.PackAlgorithms) =
                (ShaderType, CustomShader, FixBilinearFiltering, BilinearFilteringPassCount, ScaleFactor, PackAlgorithms);
            (_settings.UsePvrtcExtraPadding, _settings.PvrtcExtraPadding, _settings.UseDicing, _settings.NormalizeVertices, _settings.MaxVerticesCount, _settings.DetectIdentical) =
                (UsePvrtcExtraPadding, PvrtcExtraPadding, UseDicing, NormalizeVertices, MaxVerticesCount, DetectIdentical);
            (_settings.ColorTolerance, _settings.AlphaTolerance, _settings.CanCreateMultipleAtlases, _settings.AtlasCompression, _settings.AutoSyncFiles, _settings.UseResolutionInName) =
                (ColorTolerance, AlphaTolerance, CanCreateMultipleAtlases, AtlasCompression, AutoSyncFiles, UseResolutionInName);
            // Settings without a loose counterpart, such as UseDithering, are not part of the copy
            // and keep the value they had.
            _settings.IsInitialized = true;
        }
    }
}
