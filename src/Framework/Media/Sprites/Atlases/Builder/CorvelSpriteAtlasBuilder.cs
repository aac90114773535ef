/*
 * Holds the input of an atlas build (textures, densities and settings) together with its resulting
 * figures and the atlas data. Many options exist twice: as fields of this class and inside the
 * settings object. CheckSettingsFormat copies the fields into the settings once, and BeforeWrite
 * calls it so that a builder is stored in the newer form. The flag IsInitialized in the settings
 * decides which side counts: once it is true, the fields here are no longer copied. Initialize
 * sets that flag too, so a builder that still keeps its options in the fields needs
 * CheckSettingsFormat first.
 */
namespace Corvel.Sprites.AtlasBuilder;

/// <summary>What the content build needs to know to make an atlas.</summary>
public sealed class CorvelSpriteAtlasBuilder : Component, IBeforeWrite
{
    [Authored]
    CorvelSpriteAtlasBuilderTextureListContainer _textureInfoContainer = new();

    /// <summary>
    /// Starts with one empty group.
    /// </summary>
    [Authored]
    List<CorvelSpriteAtlasBuilderTextureListContainer> _textureGroupInfoContainers = [new()];

    [Authored]
    List<AtlasBuilderResolution> _resolutions = [];

    [Authored]
    CorvelSpriteAtlasBuildSettings _settings = new();

    [Authored]
    int _finalAtlasWidth;

    [Authored]
    int _finalAtlasHeight;

    [Authored]
    float _finalAtlasWastage;

    [Authored]
    CorvelSpriteAtlasData? _atlasData;

    /// <summary>
    /// This field and the option fields below it are the source for CheckSettingsFormat. Changing
    /// them after the settings are initialized does not change the settings.
    /// </summary>
    [Authored]
    public CorvelSpriteShaderType ShaderType = CorvelSpriteShaderType.BlendAlpha;

    [Authored]
    public string? CustomShader;

    [Authored]
    public bool FixBilinearFiltering = true;

    [Authored]
    public int BilinearFilteringPassCount = 1;

    [Authored]
    public float ScaleFactor = 1;

    [Authored]
    public CorvelSpritePackingAlgorithm PackAlgorithms = CorvelSpritePackingAlgorithm.BottomLeftRule;

    [Authored]
    public bool UsePvrtcExtraPadding;

    [Authored]
    public int PvrtcExtraPadding = 9;

    [Authored]
    public bool UseDicing;

    [Authored]
    public bool NormalizeVertices;

    [Authored]
    public int MaxVerticesCount = CorvelSpriteAtlasBuildSettings.DefaultMaxVerticesCount;

    [Authored]
    public bool DetectIdentical;

    [Authored]
    public float ColorTolerance = 0.02f;

    [Authored]
    public float AlphaTolerance = 0.05f;

    [Authored]
    public bool CanCreateMultipleAtlases = true;

    [Authored]
    public CorvelSpriteTextureCompression AtlasCompression;

    [Authored]
    public bool AutoSyncFiles = true;

    [Authored]
    public bool UseResolutionInName = true;

    /// <summary>
    /// Neither array is marked as authored, unlike the fields above; both are null until assigned.
    /// </summary>
    public Material[]? AtlasMaterials;
    public Texture[]? AtlasTextures;

    public CorvelSpriteAtlasBuilderTextureListContainer TextureInfoContainer
    {
        get => _textureInfoContainer;
        set => _textureInfoContainer = value;
    }
    public List<CorvelSpriteAtlasBuilderTextureListContainer> TextureGroupInfoContainers
    {
        get => _textureGroupInfoContainers;
        set => _textureGroupInfoContainers = value;
    }
    public List<AtlasBuilderResolution> Resolutions
    {
        get => _resolutions;
        set => _resolutions = value;
    }
    public CorvelSpriteAtlasBuildSettings Settings
    {
        get => _settings;
        // An object whose IsInitialized is still false has its options overwritten from the fields
        // of this class at the next write.
        set => _settings = value;
    }
    public int FinalAtlasWidth
    {
        get => _finalAtlasWidth;
        set => _finalAtlasWidth = value;
    }
    public int FinalAtlasHeight
    {
        get => _finalAtlasHeight;
        set => _finalAtlasHeight = value;
    }
    public float FinalAtlasWastage
    {
        get => _finalAtlasWastage;
        set => _finalAtlasWastage = value;
    }
    public CorvelSpriteAtlasData? AtlasData
    {
        get => _atlasData;
        set => _atlasData = value;
    }
    /// <summary>
    /// Counts the textures, not the materials; 0 while no array is set.
    /// </summary>
    public int NumberOfAtlases => AtlasTextures?.Length ?? 0;

    /// <summary>
    /// Gives the builder at least one density, with scale 1, and accepts the settings as they
    /// stand. Calling it again adds nothing as long as the list has an entry.
    /// </summary>
    public void Initialize()
    {
        if (_resolutions.Count == 0)
            _resolutions.Add(new AtlasBuilderResolution());
        _settings.IsInitialized = true;
    }

    public void BeforeWrite() => CheckSettingsFormat();

    /// <summary>Builders were once stored without a settings object.</summary>
    public void CheckSettingsFormat()
    {
        // Without this test, each write would replace edited settings with the old field values.
        if (_settings.IsInitialized)
            return;
        // An option that exists in both classes needs a line here. Those found only in the
        // settings, such as UseDithering or DiscardColor, keep the values they have.
        _settings.ShaderType = ShaderType;
        _settings.CustomShader = CustomShader;
        _settings.FixBilinearFiltering = FixBilinearFiltering;
        _settings.BilinearFilteringPassCount = BilinearFilteringPassCount;
        _settings.ScaleFactor = ScaleFactor;
        _settings.PackAlgorithms = PackAlgorithms;
        _settings.UsePvrtcExtraPadding = UsePvrtcExtraPadding;
        _settings.PvrtcExtraPadding = PvrtcExtraPadding;
        _settings.UseDicing = UseDicing;
        _settings.NormalizeVertices = NormalizeVertices;
        _settings.MaxVerticesCount = MaxVerticesCount;
        _settings.DetectIdentical = DetectIdentical;
        _settings.ColorTolerance = ColorTolerance;
        _settings.AlphaTolerance = AlphaTolerance;
        _settings.CanCreateMultipleAtlases = CanCreateMultipleAtlases;
        _settings.AtlasCompression = AtlasCompression;
        _settings.AutoSyncFiles = AutoSyncFiles;
        _settings.UseResolutionInName = UseResolutionInName;
        // Comes last and makes later calls return at once.
        _settings.IsInitialized = true;
    }
}
