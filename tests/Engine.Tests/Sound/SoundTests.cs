/*
 * Checks playback by listening to the mixed samples instead of a loudspeaker. The constructor
 * installs a device that hands every mixed block to the list heard, and each host frame adds a
 * sixtieth of a second, 800 samples at 48000 Hz. Tests start, stop or fade the source, advance
 * frames, and then look for silence, peaks or steps in that list. Others compare the Ogg reader,
 * the music stream and the resampler with reference values.
 */
namespace Corvel.Engine.Tests.Hearing;

public sealed class SoundTests : IDisposable
{
    readonly TestHost host = new();
    readonly List<float> heard = [];
    /// <summary>
    /// Has to stay below host: field initialisers run in order, and the scene object needs the host
    /// to be there.
    /// </summary>
    readonly SoundSource source = new SceneObject("a").Add<SoundSource>();

    public SoundTests() =>
        Sound.Device = new NoSoundDevice
        {
            Heard = (mix, frames) =>
            {
                for (int i = 0; i < frames; i++)
                    heard.Add(mix[i * 2]);
            },
        };

    public void Dispose() => host.Dispose();

    static SoundClip Tone(float seconds, float hertz = 480, float loud = 0.5f) =>
        new(
            "tone",
            [.. Enumerable.Range(0, (int)(seconds * 48000)).Select(i => loud * MathF.Sin(i * hertz * MathF.Tau / 48000))],
            1,
            48000
        );

    [Fact]
    public void A_sound_plays_to_its_end_and_reads_as_stopped()
    {
        source.Clip = Tone(0.1f);
        source.Play();
        Assert.True(source.IsPlaying);
        host.Frames(3);
        // Three frames are 0.05 s. The remaining half of the clip fits into the seven frames
        // further down.
        Assert.InRange(source.Time, 0.03f, 0.06f);
        source.Pause();
        float at = source.Time;
        host.Frames(5);
        Assert.Equal((false, at), (source.IsPlaying, source.Time));
        source.Play();
        host.Frames(7);
        Assert.Equal((false, 0f), (source.IsPlaying, source.Time));
        Assert.Equal(0.5f, heard.Max(), 2);
    }

    [Fact]
    public void A_loop_closes_without_a_click_and_a_fade_runs_evenly()
    {
        source.Clip = Tone(0.05f);
        source.Loop = true;
        source.Play();
        host.Frames(30);
        // The steepest change of the tone between two samples, about 0.031, plus a tenth. The clip
        // holds 24 whole periods, so its end meets its start smoothly and a larger step can only
        // come from the player.
        float step = 0.5f * 480 * MathF.Tau / 48000 * 1.1f;
        for (int i = 1000; i < heard.Count; i++)
            Assert.True(MathF.Abs(heard[i] - heard[i - 1]) < step);
        for (int i = 30; i >= 0; i--)
        {
            source.Volume = i / 30f;
            host.Frame();
        }
        for (int i = heard.Count - 800; i < heard.Count; i++)
            Assert.True(MathF.Abs(heard[i] - heard[i - 1]) < step);
        Assert.True(MathF.Abs(heard[^1]) < 0.02f);
    }

    [Fact]
    public void What_is_stopped_paused_or_replaced_in_its_middle_does_not_click()
    {
        void Play(float hertz)
        {
            source.Clip = Tone(5, hertz);
            source.Play();
        }
        Play(480);
        host.Frames(5);
        Play(720); // zero at its start, like every sound
        host.Frames(5);
        source.PlayOnce(Tone(5));
        host.Frames(5);
        source.Pause();
        host.Frames(5);
        // Five frames are 4000 samples, so the fade after Pause has long ended within the last
        // 1000. The sound from PlayOnce must be silent as well.
        Assert.Equal(0, heard.TakeLast(1000).Max(MathF.Abs));
        source.Continue();
        host.Frames(5);
        source.Stop();
        int stopped = heard.Count;
        host.Frames(2);
        // The slopes of overlapping tones add up, as a replaced sound fades out under the new one.
        // The limit is about 0.126, while a hard cut could jump by up to 0.5.
        float step = 0.5f * (480 + 2 * 720) * MathF.Tau / 48000;
        for (int i = 1; i < heard.Count; i++)
            Assert.True(MathF.Abs(heard[i] - heard[i - 1]) < step, $"a step at {i}");
        // The fade after Stop may take 144 samples, which is 3 ms.
        Assert.Equal(0, heard.Skip(stopped + 144).Max(MathF.Abs));
    }

    [Fact]
    public void A_file_tells_its_length_without_the_decoder()
    {
        string folder = Path.Combine(AppContext.BaseDirectory, "../../../../../content/Audio/SFX/Food");
        foreach (string file in Directory.GetFiles(folder, "*.ogg"))
        {
            using var reader = new NVorbis.VorbisReader(file);
            Assert.True(OggLength.TryRead(file, out int channels, out int frequency, out long samples));
            // The decoder serves as the reference for what OggLength reads on its own.
            Assert.Equal((reader.Channels, reader.SampleRate, reader.TotalSamples), (channels, frequency, samples));
        }
        string other = host.DataFolder + "/other.ogg";
        File.WriteAllBytes(other, new byte[100]);
        // A hundred zero bytes are no Ogg file and must give false, not an exception.
        Assert.False(OggLength.TryRead(other, out _, out _, out _));
    }

    [Theory]
    [InlineData(0.1)]
    [InlineData(30)]
    [InlineData(63.9)]
    public void Music_begins_at_any_moment(double seconds)
    {
        string file = Path.Combine(AppContext.BaseDirectory, "../../../../../content/Audio/Music/Music_MM_Music.ogg");
        using var reader = new NVorbis.VorbisReader(file);
        var data = new float[reader.TotalSamples * reader.Channels];
        for (int at = 0, n; (n = reader.ReadSamples(data, at, Math.Min(8192, data.Length - at))) > 0; )
            at += n;
        int skip = (int)(seconds * Mixer.Rate);
        var whole = new Resampler(reader.Channels, reader.SampleRate).Next(data, data.Length).ToArray();
        // Every second value is the left channel. Zeros are dropped here because the loop below
        // drops them too: it cannot tell a silent sample from one not yet decoded.
        var wanted = whole.Where((_, i) => i % 2 == 0).Skip(skip).Where(v => v != 0).Select(v => v / 32768f);

        var stream = new VoiceOrder.Stream(file, true) { Skip = skip };
        stream.Begin();
        List<float> heard = [];
        // Next does not wait for the decoder, so this asks again and again, for at most 20
        // seconds.
        for (long end = Environment.TickCount64 + 20000; heard.Count < 500 && Environment.TickCount64 < end; )
        {
            stream.Next(out float left, out _);
            if (left != 0) // nothing is decoded yet
                heard.Add(left);
        }
        stream.Close();
        Assert.Equal(500, heard.Count);
        Assert.All(heard.Zip(wanted), pair => Assert.Equal(pair.Second, pair.First, 0.001f));
    }

    [Theory]
    [InlineData(44100, 1)]
    [InlineData(44100, 2)]
    [InlineData(48000, 2)]
    public void A_sound_that_comes_in_pieces_joins_without_a_step(int rate, int channels)
    {
        var resampler = new Resampler(channels, rate);
        List<float> whole = [];
        for (int piece = 0, frame = 0; piece < 20; piece++)
        {
            var data = new float[1000 * channels];
            // The phase runs on from piece to piece through frame, so a step in the result can
            // only come from the resampler losing its place between two calls.
            for (int i = 0; i < data.Length; i++)
                data[i] = 0.5f * MathF.Sin((frame + i / channels) * 441 * MathF.Tau / rate);
            frame += 1000;
            foreach (short value in resampler.Next(data, data.Length))
                whole.Add(value / 32767f);
        }
        // The output is stereo even for mono input, hence the half. 20000 frames at 44100 Hz
        // become 21768, and up to two may still be held back at the end.
        Assert.InRange(whole.Count / 2, 20000 * 48000L / rate - 2, 20000 * 48000L / rate);
        for (int i = 0; i < whole.Count; i++)
            Assert.Equal(0.5f * MathF.Sin(i / 2 * 441 * MathF.Tau / 48000), whole[i], 0.002f);
    }

    [Fact]
    public void Delays_and_ends_are_counted_on_the_sound_clock()
    {
        source.Clip = Tone(1);
        source.PlayAt(Sound.Clock + 0.5);
        source.EndAt(Sound.Clock + 0.75);
        host.Frames(29);
        // 29 frames are 0.483 s, just short of the start: a waiting sound already reads as
        // playing, but its time stands at 0.
        Assert.True(source.IsPlaying && source.Time == 0 && heard.Max() == 0);
        host.Frames(20);
        Assert.False(source.IsPlaying);
        // From 0.5 to 0.75 s is a quarter of a second, 12000 samples; the range leaves some room
        // around that.
        Assert.InRange(heard.Count(h => h != 0), 11000, 12100);
    }

    [Fact]
    public void The_device_rests_while_the_program_is_minimised()
    {
        double Pass()
        {
            host.Frame();
            double before = Sound.Clock;
            // The clock is compared over 150 ms of real time, with no frames in between that could
            // move it.
            Thread.Sleep(150);
            host.Frame();
            return Sound.Clock - before;
        }
        Sound.Open();
        Assert.True(Pass() > 0.05);
        App.SetPaused(true);
        Thread.Sleep(100); // it fades first
        Assert.True(Pass() < 0.001);
        App.SetPaused(false);
        Assert.True(Pass() > 0.05);
    }

    [Fact]
    public void Many_loud_sounds_do_not_break()
    {
        var loud = Tone(0.5f, 480, 1);
        // Together they would peak at 32. The mix must stay within 1 and still be loud.
        for (int i = 0; i < 32; i++)
            source.PlayOnce(loud);
        host.Frames(10);
        Assert.InRange(heard.Max(), 0.9f, 1f);
        // Without a clip, playing does nothing and does not throw.
        source.PlayOnce(null);
        source.Clip = null;
        source.Play();
        source.Stop();
        Assert.False(source.IsPlaying);
    }
}
