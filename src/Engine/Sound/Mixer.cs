using NVorbis;

namespace Corvel.Engine;

/// <summary>What a voice plays, as the main thread last said. Written whole, read by the mixer's thread.</summary>
sealed class VoiceOrder
{
    public volatile short[]? Samples; // none yet: another thread still decodes them
    public Stream? Long;
    public long Start; // in frames of the mix
    public long End = long.MaxValue;
    public double Position; // where it begins, in frames of the clip
    public bool Loop;

    /// <summary>A long sound that another thread decodes ahead.</summary>
    public sealed class Stream(string file, bool loop)
    {
        public volatile bool Loop = loop;
        const int Ahead = Mixer.Rate * 2; // frames
        readonly short[] ring = new short[Ahead * 2];
        long written;
        long read;
        volatile bool ended;
        volatile bool stop;
        readonly AutoResetEvent wanted = new(true);
        Thread? thread;
        public int Skip; // frames before the first

        public void Begin()
        {
            thread = new Thread(Decode) { IsBackground = true, Name = "Music" };
            thread.Start();
        }

        void Decode()
        {
            try
            {
                var piece = new float[8192];
                Resampler? resampler = null; // goes on from pass to pass, so that the loop closes
                do
                {
                    using var reader = new VorbisReader(file); // a new one for each pass: seeking in it is not exact
                    resampler ??= new Resampler(reader.Channels, reader.SampleRate);
                    int n;
                    while (!stop && (n = reader.ReadSamples(piece, 0, piece.Length / reader.Channels * reader.Channels)) > 0)
                    {
                        var mix = resampler.Next(piece, n);
                        for (int i = 0; i < mix.Length && !stop; )
                        {
                            if (Skip > 0)
                            {
                                int skip = Math.Min(Skip, (mix.Length - i) / 2);
                                Skip -= skip;
                                i += skip * 2;
                                continue;
                            }
                            int room = (int)(ring.Length - (written - Volatile.Read(ref read)));
                            if (room <= 0)
                            {
                                wanted.WaitOne(100);
                                continue;
                            }
                            int take = Math.Min(room, mix.Length - i);
                            int at = (int)(written % ring.Length);
                            take = Math.Min(take, ring.Length - at);
                            mix.Slice(i, take).CopyTo(ring.AsSpan(at));
                            i += take;
                            Volatile.Write(ref written, written + take);
                        }
                    }
                } while (Loop && !stop);
            }
            catch (Exception e)
            {
                MainThread.Post(() => Log.Error($"The music '{file}' cannot be decoded: {e.Message}"));
            }
            ended = true;
        }

        /// <summary>False at the end; silence while the decoder is behind.</summary>
        public bool Next(out float left, out float right)
        {
            left = 0;
            right = 0;
            if (Volatile.Read(ref written) - read < 2)
                return !ended;
            int at = (int)(read % ring.Length);
            left = ring[at] / 32768f;
            right = ring[at + 1] / 32768f;
            Volatile.Write(ref read, read + 2);
            if (read % (ring.Length / 4) == 0)
                wanted.Set();
            return true;
        }

        public void Close()
        {
            stop = true;
            wanted.Set();
        }
    }
}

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

/// <summary>One playing sound. The fields above the line are the main thread's wishes, those below the mixer's state.</summary>
sealed class Voice
{
    public volatile VoiceOrder? Order;
    public volatile bool Paused;
    public volatile float Volume = 1;
    public volatile float Pitch = 1;
    public volatile float Cutoff = 22000;
    public volatile float Resonance = 1;
    public long EndAt = long.MaxValue;
    public Action<float[], int>? Filter;

    public VoiceOrder? Playing;
    public double Position;
    public float Loudness = -1;
    public volatile bool Finished;
    public double Reported;
    public float L1;
    public float L2;
    public float R1;
    public float R2; // of the low pass
}

/// <summary>
/// Sums the voices into interleaved floats. Its thread takes no lock and allocates nothing: the main thread publishes a list of
/// voices once per frame, so that all calls of one frame take effect at one place.
/// </summary>
public sealed class Mixer
{
    public const int Rate = 48000;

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
        if (order is null || voice.Finished || voice.Paused || order is { Long: null, Samples: null })
            return;
        int first = 0;
        if (order.Start > mixed)
        {
            first = (int)Math.Min(frames, order.Start - mixed);
            if (first == frames)
                return;
        }
        float target = voice.Volume;
        float loudness = voice.Loudness < 0 ? target : voice.Loudness;
        float step = (target - loudness) / (frames - first);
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
        for (int i = first; i < frames; i++)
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
        voice.Position = position;
        voice.Loudness = loudness;
        Volatile.Write(ref voice.Reported, position);
    }
}
