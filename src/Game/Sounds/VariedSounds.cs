namespace Corvel.QZB;

/// <summary>What is heard a hundred times a dish is never quite the same.</summary>
public static class VariedSounds
{
    const float Lowest = 0.93f;
    const float Highest = 1.07f;

    public static void PlayVaried(this AudioManager audio, SoundClip? clip)
    {
        audio.PlaySFX(clip);
        int slot = audio.CurrentSFXAudioSource;
        if (
            clip is not null
            && slot >= 0
            && audio.SFXAudioSourceList[slot] is { IsPlaying: true } source
            && ReferenceEquals(source.Clip, clip)
        )
            source.Pitch = Random.Range(Lowest, Highest);
    }
}
