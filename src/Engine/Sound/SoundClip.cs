using System.Runtime.InteropServices;
using NVorbis;

namespace Corvel.Engine;

/// <summary>A sound. Short ones are decoded whole, long ones in pieces while they play.</summary>
public sealed class SoundClip : Asset
{
    const float LongestWhole = 20; // seconds
    const float LongestAhead = 6;

    readonly string? file;
    short[]? samples; // interleaved, two channels, at the mixer's rate
    Task<short[]?>? decoding;

    SoundClip(string file, int channels, int frequency, long count)
    {
        this.file = file;
        Channels = channels;
        Frequency = frequency;
        SampleCount = (int)count;
    }

    /// <summary>From samples of -1 to 1, interleaved.</summary>
    public SoundClip(string name, float[] data, int channels, int frequency)
    {
        Name = name;
        Channels = channels;
        Frequency = frequency;
        SampleCount = data.Length / channels;
        samples = ToMix(data, data.Length, channels, frequency);
    }

    /// <summary>From what `ToMix` made.</summary>
    internal SoundClip(string name, short[] mix)
    {
        Name = name;
        Channels = 2;
        Frequency = Mixer.Rate;
        SampleCount = mix.Length / 2;
        samples = mix;
    }

    public int Channels { get; }
    public int Frequency { get; }

    /// <summary>The number of samples in each channel.</summary>
    public int SampleCount { get; }
    public float Length => Frequency > 0 ? SampleCount / (float)Frequency : 0;
    internal bool IsLong => file is not null && Length > LongestWhole;
    internal string? File => file;
    internal long Bytes => (samples?.Length ?? 0) * (long)sizeof(short);

    internal static SoundClip? FromFile(AssetFile file)
    {
        try
        {
            if (new FileInfo(file.File).Length == 0)
                return new SoundClip(file.File, 2, Mixer.Rate, 0);
            if (!OggLength.TryRead(file.File, out int channels, out int frequency, out long samples))
            {
                using var reader = new VorbisReader(file.File);
                channels = reader.Channels;
                frequency = reader.SampleRate;
                samples = reader.TotalSamples;
            }
            var clip = new SoundClip(file.File, channels, frequency, samples);
            if (clip.Length <= LongestAhead && !Sound.IsCountedByFrames)
                clip.LoadData(); // the scene that names it is going to play it
            return clip;
        }
        catch (Exception e)
        {
            Faults.Report(file.File, null, $"this is no sound: {e.Message}");
            return null;
        }
    }

    internal static SoundClip? FromWav(AssetFile file)
    {
        try
        {
            using var reader = new BinaryReader(System.IO.File.OpenRead(file.File));
            if (new string(reader.ReadChars(4)) != "RIFF")
                throw new FormatException("no RIFF header");
            reader.ReadBytes(8);
            int channels = 1;
            int rate = 0;
            int bits = 16;
            while (true)
            {
                string chunk = new(reader.ReadChars(4));
                int size = reader.ReadInt32();
                if (chunk == "fmt ")
                {
                    reader.ReadInt16();
                    channels = reader.ReadInt16();
                    rate = reader.ReadInt32();
                    reader.ReadBytes(6);
                    bits = reader.ReadInt16();
                    reader.ReadBytes(size - 16);
                }
                else if (chunk == "data")
                {
                    if (bits != 16)
                        throw new FormatException($"{bits} bits a sample are not read");
                    var data = new float[size / 2];
                    for (int i = 0; i < data.Length; i++)
                        data[i] = reader.ReadInt16() / 32768f;
                    return new SoundClip(file.Name, data, channels, rate);
                }
                else
                    reader.ReadBytes(size);
            }
        }
        catch (Exception e) when (e is IOException or FormatException)
        {
            Faults.Report(file.File, null, $"this is no sound: {e.Message}");
            return null;
        }
    }

    /// <summary>Decodes on another thread, so that the first play starts at once.</summary>
    public void LoadData()
    {
        if (samples is null && file is not null && !IsLong)
            decoding ??= Workers.Run(Decode);
    }

    /// <summary>Frees the memory; the next play brings the data back.</summary>
    public void UnloadData()
    {
        if (file is not null)
        {
            samples = null;
            decoding = null;
        }
    }

    /// <summary>At once when decoded, else as soon as another thread has done so: no frame waits for it.</summary>
    internal void Give(VoiceOrder order)
    {
        LoadData();
        if (samples is null && decoding is { IsCompleted: true })
        {
            samples = decoding.Result ?? [];
            decoding = null;
        }
        if (decoding is null)
            order.Samples = samples ?? [];
        else
            decoding.ContinueWith(t => order.Samples = t.Result ?? [], TaskContinuationOptions.ExecuteSynchronously);
    }

    internal short[] Samples
    {
        get
        {
            if (samples is not null)
                return samples;
            LoadData();
            samples = decoding?.Result ?? [];
            decoding = null;
            return samples;
        }
    }

    short[]? Decode()
    {
        try
        {
            if (SampleCount == 0)
                return [];
            using var reader = new VorbisReader(file);
            using var memory = new RawMemory((int)reader.TotalSamples * reader.Channels * sizeof(float));
            var data = MemoryMarshal.Cast<byte, float>(memory.Span);
            int read = 0;
            int n;
            while (read < data.Length && (n = reader.ReadSamples(data[read..])) > 0)
                read += n;
            return ToMix(data, read, reader.Channels, reader.SampleRate);
        }
        catch (Exception e)
        {
            MainThread.Post(() => Log.Error($"The sound '{Name}' cannot be decoded: {e.Message}", this));
            return [];
        }
    }

    internal static short[] ToMix(ReadOnlySpan<float> data, int count, int channels, int rate)
    {
        int frames = count / channels;
        int wanted = rate == Mixer.Rate ? frames : (int)((long)frames * Mixer.Rate / Math.Max(1, rate));
        var mix = new short[wanted * 2];
        for (int i = 0; i < wanted; i++)
        for (int c = 0; c < 2; c++)
        {
            int channel = Math.Min(c, channels - 1);
            float value;
            if (rate == Mixer.Rate)
                value = data[i * channels + channel];
            else
            {
                double at = i * (double)rate / Mixer.Rate;
                int low = (int)at;
                int high = Math.Min(low + 1, frames - 1);
                value = Numbers.LerpFree(data[low * channels + channel], data[high * channels + channel], (float)(at - low));
            }
            mix[i * 2 + c] = (short)(Numbers.Clamp(value, -1, 1) * 32767);
        }
        return mix;
    }

    protected override void OnReleased() => samples = null;

    protected internal override Asset Duplicate() => this;
}
