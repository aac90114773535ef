using System.Collections;

namespace Corvel.QZB;

/// <summary>What flows sounds higher and higher, as in any vessel that fills.</summary>
public static class FillingSound
{
    const float Full = 1.15f;

    /// <summary>For a looping sound that has just begun, until it ends. `filled` goes from 0 to 1.</summary>
    public static void Lead(LoopingSFX? sound, Func<float> filled)
    {
        if (sound is not null)
            AudioManager.Instance?.StartRoutine(Follow(sound, filled));
    }

    static IEnumerator Follow(LoopingSFX sound, Func<float> filled)
    {
        while (sound.LoopAudioSource is { IsDestroyed: false, IsPlaying: true } loop)
        {
            loop.Pitch = Numbers.Lerp(1, Full, Numbers.Clamp01(filled()));
            sound.EndAudioSource?.Pitch = loop.Pitch;
            yield return null;
        }
    }
}
