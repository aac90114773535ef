/*
 * Choices and settings that voiceovers are authored with.
 */
namespace Corvel.Voiceovers;

/// <summary>
/// VoiceoverManager compares these as numbers, so their order decides who interrupts whom.
/// </summary>
public enum VoiceoverInterruptPriority
{
    VeryLow = -2000,
    Low = -1000,
    Medium = 0,
    Default = 0,
    High = 1000,
    VeryHigh = 2000,
}

/// <summary>
/// All puts a whole random voiceover to rest after a start, Individual only the member that was
/// picked.
/// </summary>
public enum DisableDurationMode
{
    All = 0,
    Default = 0,
    Individual = 1,
}

public enum RandomVoiceoverMode
{
    Exhaustive = 0,
    Default = 0,
    PreviousExcluded = 1,
    PreviousIncluded = 2,
}

[Authored]
public sealed class AssetBundleSettings
{
    [Authored]
    string _baseFileName = "voiceovers";

    [Authored]
    string _fileExtension = "bundle";

    [Authored]
    string _relativePath = "Bundles/";
    public string BaseFileName => _baseFileName;
    public string FileExtension => _fileExtension;
    public string RelativePath => _relativePath;
}
