/*
 * Authored music and ambience clips, handed out read-only together with a music volume that is 1
 * unless authored otherwise. Each clip may be missing, so whoever plays them must allow for null.
 */
namespace Corvel.Audio;

public sealed class LocationAudioData : DataAsset
{
    [Authored]
    SoundClip? _gameMusicIntro;

    [Authored]
    SoundClip? _gameMusicLoop;

    [Authored]
    SoundClip? _ambienceIntro;

    [Authored]
    SoundClip? _ambienceLoop;

    [Authored]
    SoundClip? _ambienceEnd;

    [Authored]
    float _gameMusicVolume = 1;
    public SoundClip? GameMusicIntro => _gameMusicIntro;
    public SoundClip? GameMusicLoop => _gameMusicLoop;
    public float GameMusicVolume => _gameMusicVolume;
    public SoundClip? AmbienceIntro => _ambienceIntro;
    public SoundClip? AmbienceLoop => _ambienceLoop;
    public SoundClip? AmbienceEnd => _ambienceEnd;
}
