/*
 * Offers direct output and output through the audio manager's film source, with the authored
 * source in its place while no manager exists.
 */
using Corvel.Audio;

namespace Corvel.Video;

public sealed class AudioDeviceTarget : AudioTarget
{
    public override FilmSound OutputMode => FilmSound.Direct;
}

/// <summary>The source that the game keeps for films.</summary>
public sealed class AudioManagerTarget : AudioSourceTarget
{
    public override SoundSource? GetAudioSource() =>
        AudioManager.IsInstanceNull ? base.GetAudioSource() : AudioManager.Instance!.VideoAudioSource;
}
