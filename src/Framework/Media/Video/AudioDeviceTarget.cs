/*
 * Selects direct output, which leaves the volume to the player itself.
 */
namespace Corvel.Video;

public sealed class AudioDeviceTarget : AudioTarget
{
    public override FilmSound OutputMode => FilmSound.Direct;
}
