using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Corvel.Engine;

/// <summary>The system's output through the window library.</summary>
sealed unsafe class SdlSoundDevice : ISoundDevice
{
    static SdlSoundDevice? current;

    readonly SDL_AudioStream* stream;
    readonly Mixer mixer;
    long fedBefore;
    long fedAt;
    bool rests;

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
        bool rested = device.rests;
        device.rests = App.IsPaused;
        if (rested && device.rests)
            return; // a program that nobody sees is silent, and its sound stands still
        Volatile.Write(ref device.fedBefore, device.mixer.Mixed);
        Volatile.Write(ref device.fedAt, (long)SDL_GetTicksNS());
        for (int frames = bytes / 8; frames > 0; frames -= 1024)
        {
            int n = Math.Min(frames, 1024);
            var mix = device.mixer.Mix(n);
            if (rested != device.rests)
                Fade(mix.AsSpan(0, n * 2), rested ? 0 : 1);
            fixed (float* p = mix)
                SDL_PutAudioStreamData(stream, (nint)p, n * 8);
            if (device.rests)
                return;
            rested = false;
        }
    }

    static void Fade(Span<float> mix, int from)
    {
        for (int i = 0; i < mix.Length; i++)
            mix[i] *= MathF.Abs(from - i / (float)mix.Length);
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
