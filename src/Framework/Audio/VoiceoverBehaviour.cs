namespace Corvel.Voiceovers;

/// <summary>Lets buttons and clips speak.</summary>
public sealed class VoiceoverBehaviour : Component
{
    [Authored]
    VoiceoverResource? _voiceover;

    [Callable]
    public void Play()
    {
        if (!VoiceoverManager.IsInstanceNull && _voiceover is { IsDestroyed: false })
            VoiceoverManager.Instance.Play(_voiceover);
    }
}
