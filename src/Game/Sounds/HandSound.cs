using System.Collections;

namespace Corvel.QZB;

/// <summary>Drawing, icing and sprinkling sound as lively as the hand is, and rest with it.</summary>
public static class HandSound
{
    const float Lively = 500; // screen points a second
    const float Gentle = 0.5f;
    const float Catch = 0.2f; // of the way, each frame
    const float LowPitch = 0.93f;
    const float HighPitch = 1.04f;

    /// <summary>For a looping sound that has just begun, until it ends.</summary>
    public static void Lead(LoopingSFX? sound)
    {
        if (sound is not null)
            AudioManager.Instance?.StartRoutine(Follow(sound.LoopAudioSource));
    }

    static IEnumerator Follow(SoundSource source)
    {
        for (float life = 1; source is { IsDestroyed: false, IsPlaying: true }; )
        {
            float speed = 0;
            foreach (var finger in Engine.Inputs.Fingers)
                speed = MathF.Max(speed, finger.Movement.Length / (float)Time.Step);
            float goal = speed > 0 ? Gentle + (1 - Gentle) * MathF.Min(1, speed / Lively) : 0;
            life += (goal - life) * Catch;
            source.Share = life;
            source.Pitch = Numbers.Lerp(LowPitch, HighPitch, life);
            yield return null;
        }
    }
}
