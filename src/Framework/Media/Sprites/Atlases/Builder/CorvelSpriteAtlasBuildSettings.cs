/*
 * Holds the options for packing an atlas, with their defaults, and copies them by way of JSON.
 * CorvelSpriteAtlasBuilder owns one such object and fills it from its own fields as long as
 * IsInitialized is false.
 */
namespace Corvel.Sprites;

/// <summary>
/// Each value is one bit, so that several can be combined: BestAreaFit with BottomLeftRule is 9. A
/// further value would have to be 16.
/// </summary>
[Flags]
public enum CorvelSpritePackingAlgorithm
{
    BestAreaFit = 1,
    BestLongSideFit = 2,
    BestShortSideFit = 4,
    BottomLeftRule = 8,
}

public enum CorvelSpriteShaderType
{
    PreMultipliedAlpha,
    BlendAlpha,
    Custom,
}

public enum CorvelSpriteTextureCompression
{
    Uncompressed,
    Reduced16Bit,
    Compressed,
}

/// <summary>How an atlas is packed.</summary>
[Authored]
public sealed class CorvelSpriteAtlasBuildSettings
{
    public const int DefaultMaxVerticesCount = 2;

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
    public bool DiscardPaddedTransparency = true;

    [Authored]
    public bool UsePvrtcExtraPadding;

    [Authored]
    public int PvrtcExtraPadding = 9;

    [Authored]
    public bool UseDicing;

    [Authored]
    public bool NormalizeVertices;

    [Authored]
    public int MaxVerticesCount = DefaultMaxVerticesCount;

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
    public bool UseDithering;

    [Authored]
    public Color32 DiscardColor = new(255, 0, 255, 255);

    [Authored]
    public Color32 DiscardColorTolerance;

    [Authored]
    public bool AutoSyncFiles = true;

    [Authored]
    public bool UseDiscardColor;

    [Authored]
    public bool UseResolutionInName = true;

    [Authored]
    public bool OverlapVertices = true;

    [Authored]
    public bool DeleteSourceTextures;

    [Authored]
    public bool UseSpriteGroups;

    /// <summary>
    /// False in a new object. While it is false, the builder's CheckSettingsFormat overwrites many
    /// of these options, so a default that exists in both classes has to be changed in both.
    /// </summary>
    [Authored]
    public bool IsInitialized;

    /// <summary>
    /// Goes through text, so what is carried over is what Fields writes and reads back. The other
    /// object is not changed.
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
