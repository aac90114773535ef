/*
 * Holds the authored switches for music, effects and voiceovers behind read-only properties, so
 * that other code can read but not set them. Without authored values everything is on except
 * addressable voiceovers.
 */
using Corvel.Initialization;

namespace Corvel.Audio.Initialization;

public sealed class AudioSettings : ModuleSettings
{
    [Authored]
    bool _isMusicEnabled = true;

    [Authored]
    bool _isSoundEffectsEnabled = true;

    [Authored]
    bool _isVoiceoversEnabled = true;

    [Authored]
    bool _isVoiceoverLocalized = true;

    [Authored]
    bool _isVoiceOverAddressable;
    public bool IsMusicEnabled => _isMusicEnabled;
    public bool IsSoundEffectsEnabled => _isSoundEffectsEnabled;
    public bool IsVoiceoversEnabled => _isVoiceoversEnabled;
    public bool IsVoiceoverLocalized => _isVoiceoverLocalized;
    public bool IsVoiceOverAddressable => _isVoiceOverAddressable;
}
