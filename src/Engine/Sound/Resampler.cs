namespace Corvel.Engine;

/// <summary>Brings a sound that comes in pieces to the mixer's rate; the pieces join without a step.</summary>
sealed class Resampler(int channels, int rate)
{
    readonly double pace = rate / (double)Mixer.Rate;
    short[] mix = [];
    double at; // in frames of the coming piece; below 0 it lies behind the last frame of the one before
    float lastLeft;
    float lastRight;

    /// <summary>Two channels, interleaved; good until the next call.</summary>
    public ReadOnlySpan<short> Next(float[] piece, int count)
    {
        int frames = count / channels;
        int right = channels > 1 ? 1 : 0;
        int made = 0;
        if (frames == 0)
            return [];
        int room = ((int)(frames / pace) + 2) * 2;
        if (mix.Length < room)
            mix = new short[room];
        for (; at < frames - 1; at += pace)
        {
            int low = (int)Math.Floor(at);
            int first = low * channels;
            int next = first + channels;
            float share = (float)(at - low);
            mix[made++] = ToShort(Numbers.LerpFree(low < 0 ? lastLeft : piece[first], piece[next], share));
            mix[made++] = ToShort(Numbers.LerpFree(low < 0 ? lastRight : piece[first + right], piece[next + right], share));
        }
        at -= frames;
        lastLeft = piece[(frames - 1) * channels];
        lastRight = piece[(frames - 1) * channels + right];
        return mix.AsSpan(0, made);
    }

    static short ToShort(float value) => (short)(Numbers.Clamp(value, -1, 1) * 32767);
}
