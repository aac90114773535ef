/*
 * Passes its authored voiceover to VoiceoverManager.Play, and does nothing when no manager is
 * present.
 */
namespace Corvel.Voiceovers;

/// <summary>Lets buttons and clips speak.</summary>
public sealed class VoiceoverBehaviour : Component
{
    [Authored]
    VoiceoverResource? _voiceover;

    [Callable]
    public void Play()
    {
        VoiceoverManager.Present?.Play(_voiceover);
    }
}
