namespace Corvel.Sprites.AtlasBuilder;

/// <summary>What the content build needs to know to make an atlas.</summary>
public sealed class CorvelSpriteAtlasBuilder : Component, IBeforeWrite
{
    [Authored]
    CorvelSpriteAtlasBuilderTextureListContainer _textureInfoContainer = new();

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
    public int NumberOfAtlases => AtlasTextures?.Length ?? 0;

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
        if (_settings.IsInitialized)
            return;
        (
            _settings.ShaderType,
            _settings.CustomShader,
            _settings.FixBilinearFiltering,
            _settings.BilinearFilteringPassCount,
            _settings.ScaleFactor,
            _settings.PackAlgorithms
        ) = (ShaderType, CustomShader, FixBilinearFiltering, BilinearFilteringPassCount, ScaleFactor, PackAlgorithms);
        (
            _settings.UsePvrtcExtraPadding,
            _settings.PvrtcExtraPadding,
            _settings.UseDicing,
            _settings.NormalizeVertices,
            _settings.MaxVerticesCount,
            _settings.DetectIdentical
        ) = (UsePvrtcExtraPadding, PvrtcExtraPadding, UseDicing, NormalizeVertices, MaxVerticesCount, DetectIdentical);
        (
            _settings.ColorTolerance,
            _settings.AlphaTolerance,
            _settings.CanCreateMultipleAtlases,
            _settings.AtlasCompression,
            _settings.AutoSyncFiles,
            _settings.UseResolutionInName
        ) = (ColorTolerance, AlphaTolerance, CanCreateMultipleAtlases, AtlasCompression, AutoSyncFiles, UseResolutionInName);
        _settings.IsInitialized = true;
    }
}
