/*
 * Authored settings of the voiceover module; VoiceoversInitializer reads IsAudioEnabled from here,
 * so Settings must be present by then.
 */
using Corvel.Initialization;

namespace Corvel.Voiceovers;

public sealed class VoiceoversSettings : ModuleSettings
{
    [Authored]
    AssetBundleSettings? _assetBundleSettings = new();

    [Authored]
    bool _isAudioEnabled = true;
    public AssetBundleSettings? AssetBundleSettings => _assetBundleSettings;
    public bool IsAudioEnabled => _isAudioEnabled;
}
