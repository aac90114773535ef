/*
 * Runs the game's audio without a sound card and judges the samples that come out. For each part,
 * Run resets the engine and sets a new Recorder as the device; the part starts sounds, lets Play
 * run frames and measures what the Recorder has heard. Times in seconds therefore count from the
 * beginning of the part. Say prints a result and keeps any failure in isGood, which becomes the
 * exit code. At the end the samples of all parts are written to one file.
 */
using System.Diagnostics;
using Corvel.Audio;
using Corvel.Engine;

/// <summary>
/// Plays the game's own sounds, writes the mixer's output to a file and measures it: loops without a click, an even fade, ducking by
/// the right amount, nothing that breaks, the time to a tap's sound, the cost of 32 sounds. Needs the built content.
/// </summary>
static class SoundBench
{
    const int Sounds = 32;
    const double CostLimit = 5;
    const double TapLimit = 30;
    const double DeviceFrames = 512;

    sealed class Recorder : ISoundDevice
    {
        public readonly List<float> Heard = [];
        public double Busy;

        public double Advance(Mixer mixer)
        {
            // A sixtieth of a second for each call, in step with Play, which counts 60 frames a
            // second. The mix has two samples a frame, one for each channel.
            const int frames = Mixer.Rate / 60;
            long start = Stopwatch.GetTimestamp();
            var mix = mixer.Mix(frames);
            // Only the mixing is timed, not the storing; Cost sets this back to zero for each
            // round.
            Busy += Stopwatch.GetElapsedTime(start).TotalSeconds;
            Heard.AddRange(mix.AsSpan(0, frames * 2));
            return mixer.Mixed / (double)Mixer.Rate;
        }

        public void Dispose() { }

        /// <summary>The loudest sample within these seconds.</summary>
        public float Level(double from, double to)
        {
            float level = 0;
            // Seconds become frames, and twice that is the index in Heard. The span must have been
            // played already, or the index runs past the end.
            for (int i = (int)(from * Mixer.Rate) * 2; i < (int)(to * Mixer.Rate) * 2; i++)
                level = MathF.Max(level, MathF.Abs(Heard[i]));
            return level;
        }
    }

    static Recorder device = new();
    static bool isGood = true;

    public static int Run(string content, string file)
    {
        MainThread.Adopt();
        Log.ToConsole = false;
        Assets.AddRoot(content);
        if (Assets.ByPath<SoundClip>("Audio/Music/Music_MM_Music") is null)
        {
            Console.WriteLine($"There is no content in '{content}'.");
            return 1;
        }
        List<float> all = [];
        foreach (var part in (Action[])[Loops, Fades, Ducking, Cafeteria, Tap, Cost])
        {
            // After the reset, the thread, the content and the device have to be set again before
            // the part can begin.
            Statics.Reset();
            MainThread.Adopt();
            Assets.AddRoot(content);
            Sound.Device = device = new Recorder();
            part();
            all.AddRange(device.Heard);
        }
        Write(file, all);
        Console.WriteLine($"{all.Count / 2 / Mixer.Rate} s written to {file}");
        return isGood ? 0 : 1;
    }

    static void Say(string what, double value, string unit, bool good)
    {
        isGood &= good;
        Console.WriteLine($"{(good ? "" : "WRONG: ")}{what}: {value:0.###} {unit}");
    }

    static void Play(double seconds, bool isStreamed = false)
    {
        // Counts sound time, not real time: 0.2 s are 12 frames, run as fast as they go.
        for (int i = (int)Math.Round(seconds * 60); i > 0; i--)
        {
            FrameLoop.Run(false);
            if (isStreamed)
                Thread.Sleep(2); // for the thread that decodes
        }
    }

    /// <summary>
    /// One second holds 480 whole waves, so the tone ends where it begins and loops without a seam
    /// of its own.
    /// </summary>
    static SoundClip Tone(float level) =>
        new("tone", [.. Enumerable.Range(0, Mixer.Rate).Select(i => level * MathF.Sin(i * 480 * MathF.Tau / Mixer.Rate))], 1, Mixer.Rate);

    /// <summary>A click is a bend at the seam that is sharper than any within the sound.</summary>
    static void Loops()
    {
        var source = new SceneObject("Source").Add<SoundSource>();
        source.Loop = true;
        double worst = 0;
        string loudest = "";
        int count = 0;
        foreach (string folder in (string[])["Pour", "Tools", "Heat", "Paint", "SchoolYard", "Ambiance"])
        foreach (string path in Assets.Roots[0].At("Audio/SFX/" + folder).ToArray())
        {
            if (
                !path.Contains("loop", StringComparison.OrdinalIgnoreCase) && !path.EndsWith("/ClockTick") && !path.EndsWith("Ambiance")
                || Assets.ByPath<SoundClip>(path) is not { } clip
            )
                continue;
            _ = clip.Samples; // frames run faster than another thread decodes
            int begin = device.Heard.Count / 2;
            int length = (int)Math.Round(clip.Length * (double)Mixer.Rate);
            source.Clip = clip;
            source.Play();
            Play(clip.Length + 0.2);
            source.Stop();
            FrameLoop.Run(false);
            // The second difference in one channel: 0, 0.1, 0.2 is straight and gives 0, while 0,
            // 0.1, 0 gives 0.2.
            float Bend(int i) => MathF.Abs(device.Heard[(i + 1) * 2] - 2 * device.Heard[i * 2] + device.Heard[(i - 1) * 2]);
            float seam = 0;
            // Not zero, because a silent sound would otherwise lead to a division by zero below.
            float inside = 0.001f;
            // Leaves out the frame in which the sound sets in and goes 0.1 s past the seam, within
            // the extra 0.2 s played. Bends less than 0.02 s from the expected seam belong to it,
            // the others to the sound itself.
            for (int i = begin + Mixer.Rate / 60 + 10; i < begin + length + Mixer.Rate / 10; i++)
                if (Math.Abs(i - begin - length) < Mixer.Rate / 50)
                    seam = MathF.Max(seam, Bend(i)); // the source begins within a frame
                else
                    inside = MathF.Max(inside, Bend(i));
            count++;
            if (seam / inside > worst)
            {
                worst = seam / inside;
                loudest = path;
            }
        }
        // More than 15 loops must have been found, or the check would also pass when most sounds
        // are missing or renamed.
        Say($"{count} loops, sharpest seam ({loudest}) against the sound itself", worst, "times", count > 15 && worst is > 0 and < 1.5);
    }

    static void Fades()
    {
        var audio = AudioManager.Instance!;
        audio.SetMusicAsLooping(true);
        audio.PlayMusic(Tone(0.5f));
        Play(1.2);
        double worst = 0;
        // An even fade over one second is expected, so the level at t should be t times 0.5, for
        // example 0.15 at 0.3 s. The window of 10 ms holds almost five waves of the tone, enough
        // to meet a peak.
        for (double t = 0.1; t < 1; t += 0.1)
            worst = Math.Max(worst, Math.Abs(device.Level(t - 0.005, t + 0.005) / 0.5 - t));
        Say("Fade-in, farthest from an even line", worst * 100, "%", worst < 0.05);
    }

    static void Ducking()
    {
        var audio = AudioManager.Instance!;
        audio.SetMusicAsLooping(true);
        audio.PlayMusic(Tone(0.5f), false);
        Play(0.5);
        audio.DuckMusic(0.3f, 3, 1.4f);
        Play(3.5);
        // The ducking is asked for at 0.5 s. The windows lie before it, well inside it and near
        // the end of the 4 s, so as not to catch the level while it moves. The tone should go from
        // 0.5 to 0.15 and back.
        double before = device.Level(0.2, 0.4);
        double ducked = device.Level(1.5, 2.5);
        double after = device.Level(3.7, 3.9);
        Say("Music under a voice", ducked / before * 100, "% (wanted 30 %)", Math.Abs(ducked / before - 0.3) < 0.01);
        Say("Music after it", after / before * 100, "%", Math.Abs(after / before - 1) < 0.01);
    }

    /// <summary>What the child hears there: music, the room, effects, buttons, a voice.</summary>
    static void Cafeteria()
    {
        var audio = AudioManager.Instance!;
        audio.SetMusicAsLooping(true);
        audio.PlayMusic("Music_MM_Music");
        audio.PlayLoopingSFX("room", "Ambiance/QZLUNCHBOX_INTRO_SFX_CafAmbiance_LOOP", 1, false);
        Play(2, true);
        audio.PlaySFX("Cafeteria/QZLUNCHBOX_INTRO_SFX_Footsteps");
        Play(2, true);
        audio.PlaySFX("Cafeteria/QZLUNCHBOX_ZoomIn");
        audio.PlayUISFX("Interface/ButtonDown");
        Play(0.2, true);
        audio.PlayUISFX("Interface/ButtonFire");
        audio.PlayVOSFX("en/Reactions/OvenDone");
        Play(3, true);
        audio.PlayMusic("Music_IG_Music");
        Play(4, true);
        // The calls of Play above add up to 11.2 s, so 11 lies within what was heard.
        float loudest = device.Level(0, 11);
        float quietest = 1;
        // Searches for gaps, also where the music changes. The first second is left out, as the
        // music is still fading in.
        for (double t = 1; t < 11; t += 0.5)
            quietest = MathF.Min(quietest, device.Level(t, t + 0.5));
        Say("Cafeteria, loudest sample", loudest, "of 1", loudest < 1);
        Say("Cafeteria, quietest half second", quietest, "of 1", quietest > 0.01);
    }

    static void Tap()
    {
        var audio = AudioManager.Instance!;
        _ = audio.FindSFX("Interface/ButtonDown")!.Samples; // in the game it has long been decoded
        Play(0.5);
        int before = device.Heard.Count;
        audio.PlayUISFX("Interface/ButtonDown");
        Play(0.2);
        int first = device.Heard.FindIndex(before, s => MathF.Abs(s) > 0.001f);
        // No sound at all counts as 1000 ms and so fails. If Mixer.Rate were 48,000, the buffer's
        // 10.7 ms and the frame's 16.7 ms would make 27.3 ms, leaving less than 3 ms for the
        // engine.
        double late = first < 0 ? 1000 : ((first - before) / 2 + DeviceFrames) * 1000 / Mixer.Rate + 1000 / 60.0; // the frame that saw the finger, the device's buffer
        Say("From a tap to its sound", late, $"ms (limit {TapLimit} ms)", late <= TapLimit);
    }

    static void Cost()
    {
        string[] names = ["Pour/LiquidLoop", "Tools/MixerLoop", "Heat/CookingLoop", "Paint/IcingLoop"];
        for (int i = 0; i < Sounds; i++)
        {
            var source = new SceneObject("Source").Add<SoundSource>();
            // The 32 sources share four sounds in turn, eight sources to each.
            source.Clip = AudioManager.Instance!.FindSFX(names[i % names.Length]);
            _ = source.Clip!.Samples;
            source.Loop = true;
            source.Volume = 0.1f;
            source.Play();
        }
        Play(2);
        double best = double.MaxValue;
        for (int round = 0; round < 10; round++)
        {
            device.Busy = 0;
            Play(1);
            // Busy is the time spent on mixing one second of sound: 0.03 s are 3 % of a core. The
            // best of ten rounds leaves out disturbances from other work on the machine.
            best = Math.Min(best, device.Busy);
        }
        // Fewer voices than sources would make the cost look too low, so the count has to match as
        // well.
        Say(
            $"{Sound.VoiceCount} sounds at once",
            best * 100,
            $"% of a core (limit {CostLimit} %)",
            Sound.VoiceCount == Sounds && best * 100 <= CostLimit
        );
    }

    static void Write(string file, List<float> samples)
    {
        // Goes by the full path, because a bare file name has no folder part to create.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var writer = new BinaryWriter(File.Create(file));
        int bytes = samples.Count * 2;
        // A WAV header for 16-bit stereo: four bytes a frame, hence Mixer.Rate * 4 bytes a second.
        // The first size leaves out the eight bytes up to its own end, hence 36 and not 44.
        writer.Write("RIFF"u8);
        writer.Write(36 + bytes);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)2);
        writer.Write(Mixer.Rate);
        writer.Write(Mixer.Rate * 4);
        writer.Write((short)4);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(bytes);
        // Expects samples from -1 to 1, which become -32767 to 32767.
        foreach (float sample in samples)
            writer.Write((short)(sample * 32767));
    }
}
