using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Corvel.Engine;

/// <summary>The device that takes the mix, and the clock that all voices are counted on.</summary>
public interface ISoundDevice : IDisposable
{
    /// <summary>Called once a frame on the main thread; answers the seconds of sound that have been heard.</summary>
    double Advance(Mixer mixer);
}

/// <summary>Without a device the sound runs with the frames, so that everything that waits for it goes on.</summary>
public sealed class NoSoundDevice : ISoundDevice
{
    /// <summary>Takes the mix, for tests that listen.</summary>
    public Action<float[], int>? Heard;
    double owed;

    public double Advance(Mixer mixer)
    {
        owed += Time.Step * Mixer.Rate;
        int frames = (int)(owed + 1e-6);
        owed -= frames;
        var mix = mixer.Mix(frames);
        Heard?.Invoke(mix, frames);
        return mixer.Mixed / (double)Mixer.Rate;
    }

    public void Dispose() { }
}

/// <summary>Sound as a whole: master volume, clock, device.</summary>
public static class Sound
{
    internal static readonly List<SoundSource> Sources = [];
    static readonly List<SoundSource> later = [];
    static readonly List<Voice> voices = [];
    static Voice[] published = [];
    static Mixer mixer = new();
    static ISoundDevice device = new NoSoundDevice();

    static Sound() =>
        Statics.OnReset(() =>
        {
            Sources.Clear();
            later.Clear();
            published = [];
            device.Dispose();
            mixer = new Mixer();
            device = new NoSoundDevice();
            Clock = 0;
        });

    /// <summary>Seconds of mixed sound, read once a frame; it never stands still and never goes back.</summary>
    public static double Clock { get; private set; }
    internal static double Now => Math.Max(Clock, mixer.Mixed / (double)Mixer.Rate);

    /// <summary>0 to 1, over everything.</summary>
    public static float Volume
    {
        get => mixer.Volume;
        set => mixer.Volume = Numbers.Clamp01(value);
    }
    public static string Route => "";
    public static int VoiceCount => published.Length;

    public static ISoundDevice Device
    {
        get => device;
        set
        {
            device.Dispose();
            device = value;
        }
    }

    /// <summary>Opens the system's device; without one silence runs on in real time.</summary>
    public static void Open()
    {
        try
        {
            Device = new SdlSoundDevice(mixer);
        }
        catch (NoWindowException e)
        {
            Log.Warning($"There is no sound device: {e.Message}");
        }
    }

    internal static void Later(SoundSource source) => later.Add(source);

    internal static void Advance()
    {
        foreach (var source in later)
            source.PlayIfMeant();
        later.Clear();
        voices.Clear();
        for (int i = 0; i < Sources.Count; i++)
            Sources[i].Look(voices);
        if (!System.Runtime.InteropServices.CollectionsMarshal.AsSpan(voices).SequenceEqual(published))
            mixer.Publish(published = [.. voices]);
        Clock = Math.Max(Clock + 1e-9, device.Advance(mixer));
    }
}

/// <summary>The system's output through the window library.</summary>
sealed unsafe class SdlSoundDevice : ISoundDevice
{
    static SdlSoundDevice? current;

    readonly SDL_AudioStream* stream;
    readonly Mixer mixer;
    long fedBefore;
    long fedAt;

    public SdlSoundDevice(Mixer mixer)
    {
        this.mixer = mixer;
        current = this;
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "512"u8);
        stream = Start();
        if (stream == null)
        {
            string? why = SDL_GetError();
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy"u8); // it asks for sound in real time all the same
            stream = Start();
            if (stream == null)
                throw new NoWindowException(why ?? "unknown");
            Log.Warning($"No sound device: {why}. The game plays silently.");
        }
        SDL_ResumeAudioStreamDevice(stream);
    }

    static SDL_AudioStream* Start()
    {
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_AUDIO))
            return null;
        var spec = new SDL_AudioSpec
        {
            format = SDL_AUDIO_F32,
            channels = 2,
            freq = Mixer.Rate,
        };
        return SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Feed, 0);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Feed(nint user, SDL_AudioStream* stream, int bytes, int total)
    {
        if (current is not { } device)
            return;
        Volatile.Write(ref device.fedBefore, device.mixer.Mixed);
        Volatile.Write(ref device.fedAt, (long)SDL_GetTicksNS());
        for (int frames = bytes / 8; frames > 0; frames -= 1024)
        {
            int n = Math.Min(frames, 1024);
            fixed (float* p = device.mixer.Mix(n))
                SDL_PutAudioStreamData(stream, (nint)p, n * 8);
        }
    }

    public double Advance(Mixer mixer)
    {
        double since = ((long)SDL_GetTicksNS() - Volatile.Read(ref fedAt)) / 1e9;
        return Math.Min(Volatile.Read(ref fedBefore) / (double)Mixer.Rate + since, mixer.Mixed / (double)Mixer.Rate);
    }

    public void Dispose()
    {
        current = null;
        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }
}
