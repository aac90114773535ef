namespace Corvel.Engine;

/// <summary>
/// Sums the voices into interleaved floats. Its thread takes no lock and allocates nothing: the main thread publishes a list of
/// voices once per frame, so that all calls of one frame take effect at one place.
/// </summary>
public sealed class Mixer
{
    public const int Rate = 48000;
    const int LeaveFrames = Rate * 3 / 1000;

    volatile Voice[] voices = [];
    float[] buffer = new float[2048 * 2];
    readonly float[] own = new float[2048 * 2];
    long mixed;

    /// <summary>Frames mixed so far.</summary>
    public long Mixed => Volatile.Read(ref mixed);
    public volatile float Volume = 1;

    internal void Publish(Voice[] next) => voices = next;

    /// <summary>The next frames, two floats each; the array is the mixer's own.</summary>
    public float[] Mix(int frames)
    {
        if (buffer.Length < frames * 2)
            buffer = new float[frames * 2];
        Array.Clear(buffer, 0, frames * 2);
        for (int done = 0; done < frames; )
        {
            int part = Math.Min(frames - done, 2048);
            foreach (var voice in voices)
                Add(voice, done, part);
            done += part;
            Volatile.Write(ref mixed, mixed + part);
        }
        float master = Volume;
        for (int i = 0; i < frames * 2; i++)
        {
            float v = buffer[i] * master;
            float a = MathF.Abs(v);
            buffer[i] = a <= 0.8f ? v : MathF.CopySign(0.8f + 0.2f * MathF.Tanh((a - 0.8f) * 5), v); // loud sums bend before they break
        }
        return buffer;
    }

    void Add(Voice voice, int offset, int frames)
    {
        var order = voice.Order;
        if (!ReferenceEquals(order, voice.Playing))
        {
            voice.Playing = order;
            voice.Finished = order is null;
            voice.Loudness = -1;
            if (order is not null)
            {
                voice.Position = order.Position;
                voice.L1 = 0;
                voice.L2 = 0;
                voice.R1 = 0;
                voice.R2 = 0;
            }
        }
        bool isLeaving = voice.IsLeaving;
        bool isPaused = voice.Paused;
        bool isFading = isLeaving || isPaused;
        if (
            order is null
            || voice.Finished
            || isPaused && voice.Loudness <= 0
            || order is { Long: null, Samples: null }
            || isFading && order.Start > mixed
        )
        {
            voice.Finished |= isLeaving;
            return;
        }
        int first = 0;
        if (order.Start > mixed)
        {
            first = (int)Math.Min(frames, order.Start - mixed);
            if (first == frames)
                return;
        }
        int last = isFading ? Math.Min(frames, LeaveFrames) : frames;
        float target = isFading ? 0 : voice.Volume;
        float loudness = voice.Loudness < 0 ? target : voice.Loudness;
        float step = (target - loudness) / (last - first);
        float pitch = voice.Pitch;
        float cutoff = voice.Cutoff;
        long end = Volatile.Read(ref voice.EndAt);
        var samples = order.Samples ?? [];
        int length = samples.Length / 2;
        double position = voice.Position;
        bool filtered = cutoff < 21000;
        bool special = voice.Filter is not null;
        float f = 2 * MathF.Sin(MathF.PI * Math.Min(cutoff, Rate / 6f) / Rate);
        float damp = 1 / MathF.Max(0.5f, voice.Resonance);
        if (special)
            Array.Clear(own, 0, frames * 2);
        for (int i = first; i < last; i++)
        {
            if (mixed + i >= end)
            {
                voice.Finished = true;
                break;
            }
            float left;
            float right;
            if (order.Long is { } stream)
            {
                if (!stream.Next(out left, out right))
                {
                    voice.Finished = true;
                    break;
                }
                position++;
            }
            else
            {
                if (position >= length || position < 0)
                {
                    if (!order.Loop || length == 0)
                    {
                        voice.Finished = true;
                        break;
                    }
                    position = position < 0 ? position + length : position - length;
                }
                int at = (int)position;
                int next =
                    at + 1 < length ? at + 1
                    : order.Loop ? 0
                    : at;
                float share = (float)(position - at);
                left = (samples[at * 2] + (samples[next * 2] - samples[at * 2]) * share) / 32768f;
                right = (samples[at * 2 + 1] + (samples[next * 2 + 1] - samples[at * 2 + 1]) * share) / 32768f;
                position += pitch;
            }
            if (filtered)
            {
                voice.L1 += f * voice.L2;
                voice.L2 += f * (left - voice.L1 - damp * voice.L2);
                voice.R1 += f * voice.R2;
                voice.R2 += f * (right - voice.R1 - damp * voice.R2);
                left = voice.L1;
                right = voice.R1;
            }
            loudness += step;
            if (special)
                (own[i * 2], own[i * 2 + 1]) = (left * loudness, right * loudness);
            else
            {
                buffer[(offset + i) * 2] += left * loudness;
                buffer[(offset + i) * 2 + 1] += right * loudness;
            }
        }
        if (special)
        {
            voice.Filter!(own, 2);
            for (int i = 0; i < frames * 2; i++)
                buffer[offset * 2 + i] += own[i];
        }
        voice.Finished |= isLeaving;
        voice.Loudness = isFading ? 0 : loudness;
        if (isPaused)
            return; // it goes on from where it was told to rest
        voice.Position = position;
        Volatile.Write(ref voice.Reported, position);
    }
}
