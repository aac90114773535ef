using Corvel.Audio;

namespace Corvel.Video;

/// <summary>The source that the game keeps for films.</summary>
public sealed class AudioManagerTarget : AudioSourceTarget
{
    public override SoundSource? GetAudioSource() => AudioManager.Present is { } audio ? audio.VideoAudioSource : base.GetAudioSource();
}
