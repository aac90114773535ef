/*
 * Acts as the filter of its SoundSource and delays the samples at odd indexes, the second channel
 * in interleaved stereo, by one buffer. A first buffer, or one of a new length, passes unchanged.
 */
namespace Corvel.Audio;

/// <summary>Lets the second channel come a little later: a room around a flat sound.</summary>
public sealed class SimulatedStereoAudio : Component
{
    [Authored]
    public bool IsEnabled = true;

    float[]? Buffer;
    float[]? TempBuffer;

    protected override void OnEnabled() => Get<SoundSource>()?.Filter = OnAudioFilterRead;

    protected override void OnDisabled() => Get<SoundSource>()?.Filter = null;

    public void OnAudioFilterRead(float[] data, int channels)
    {
        if (!IsEnabled)
            return;
        if (Buffer is null || Buffer.Length != data.Length)
        {
            Buffer = [.. data];
            TempBuffer = new float[data.Length];
            return;
        }
        data.CopyTo(TempBuffer!, 0);
        // With [1,2,3,4] before and [5,6,7,8] now, the output is [5,2,7,4].
        for (int i = 1; i < data.Length; i += 2)
            TempBuffer![i] = Buffer[i];
        data.CopyTo(Buffer, 0);
        TempBuffer!.CopyTo(data, 0);
    }
}
