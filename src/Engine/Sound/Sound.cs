namespace Corvel.Engine;

/// <summary>The device that takes the mix, and the clock that all voices are counted on.</summary>
public interface ISoundDevice : IDisposable
{
    /// <summary>Called once a frame on the main thread; answers the seconds of sound that have been heard.</summary>
    double Advance(Mixer mixer);
}

/// <summary>Sound as a whole: master volume, clock, device.</summary>
public static class Sound
{
    internal static readonly List<SoundSource> Sources = [];
    static readonly List<SoundSource> later = [];
    static readonly List<Voice> voices = [];
    static readonly List<Voice> leaving = [];
    static Voice[] published = [];
    static Mixer mixer = new();
    static ISoundDevice device = new NoSoundDevice();

    static Sound() =>
        Statics.OnReset(() =>
        {
            Sources.Clear();
            later.Clear();
            leaving.Clear();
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

    /// <summary>Without a device a second of sound lasts as long as the frames of a second.</summary>
    internal static bool IsCountedByFrames => device is NoSoundDevice;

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

    internal static void Leave(Voice voice)
    {
        if (!ReferenceEquals(voice.Playing, voice.Order))
            return; // nobody has heard it yet
        voice.IsLeaving = true;
        leaving.Add(voice);
    }

    internal static void Advance()
    {
        foreach (var source in later)
            source.PlayIfMeant();
        later.Clear();
        voices.Clear();
        for (int i = 0; i < Sources.Count; i++)
            Sources[i].Look(voices);
        for (int i = leaving.Count - 1; i >= 0; i--)
            if (leaving[i].Finished)
                leaving.RemoveAt(i);
            else
                voices.Add(leaving[i]);
        if (!System.Runtime.InteropServices.CollectionsMarshal.AsSpan(voices).SequenceEqual(published))
            mixer.Publish(published = [.. voices]);
        Clock = Math.Max(Clock + 1e-9, device.Advance(mixer));
    }
}
