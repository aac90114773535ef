/*
 * Tests music, effects, held loops and voiceovers by measuring what would reach the loudspeaker.
 * The constructor installs a device without sound that notes the peak of each block in levels, and
 * then fetches the audio manager. Tones are constant, so a peak is the sum of level times volume
 * over what sounds at that moment, and different levels tell the sounds apart. Voice tests build
 * lines with Say and start them with Play, which logs each callback in said. The waiting times are
 * chosen around the clip lengths and fades, so changing one means checking the others.
 */
using Corvel.Audio;
using Corvel.Voiceovers;

namespace Corvel.Framework.Tests.Media;

public sealed class AudioTests : IDisposable
{
    readonly TestHost host = new();
    readonly AudioManager audio;
    readonly List<float> levels = [];

    public AudioTests()
    {
        // An empty block counts as silence, because Max would throw on it. The newest peak is the
        // last entry, which the tests read as levels[^1].
        Sound.Device = new NoSoundDevice { Heard = (samples, _) => levels.Add(samples.Length == 0 ? 0 : samples.Max(MathF.Abs)) };
        audio = AudioManager.Instance!;
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// A mono clip at 8000 samples a second with the same value throughout, so its peak does not
    /// depend on when it is measured. 0.25 seconds are 2000 samples.
    /// </summary>
    static SoundClip Tone(string name, float seconds, float level = 0.5f)
    {
        var data = new float[(int)(seconds * 8000)];
        Array.Fill(data, level);
        return new SoundClip(name, data, 1, 8000);
    }

    [Fact]
    public void Music_fades_from_one_piece_to_the_next()
    {
        SoundClip a = Tone("a", 60);
        SoundClip b = Tone("b", 60);
        audio.PlayMusic(a);
        host.Seconds(0.5f);
        // Half a second in, the volume is about half, so the fade takes about one second.
        Assert.InRange(audio.MusicAudioSource1!.Volume, 0.4f, 0.6f);
        host.Seconds(1);
        audio.PlayMusic(b, 0.4f);
        host.Seconds(0.5f);
        // In the middle of the change both sources play. Afterwards the first one must have let go
        // of its clip, and the second stands at the 0.4 that was asked for.
        Assert.True(audio.MusicAudioSource1.IsPlaying && audio.MusicAudioSource2!.IsPlaying);
        host.Seconds(1);
        Assert.Equal((null, b, 0.4f), (audio.MusicAudioSource1.Clip, audio.PlayingMusicClip, audio.MusicAudioSource2!.Volume));
        // Muting and unmuting must not touch the volume of the source. The level heard is 0.5 *
        // 0.4 = 0.2.
        audio.MuteMusic(true);
        audio.MuteMusic(false);
        Assert.Equal(0.4f, audio.MusicAudioSource2.Volume);
        host.Frames(2);
        Assert.InRange(levels[^1], 0.19f, 0.21f);
        audio.StopMusic();
        host.Seconds(1.2f);
        Assert.Equal(0, levels[^1]);
    }

    /// <summary>
    /// Mutes in mid-fade. The rest of the fade must not make the music audible again, yet it has to
    /// run out silently: after unmuting, the full 0.5 is there at once.
    /// </summary>
    [Fact]
    public void Music_that_is_switched_off_while_it_fades_stays_silent()
    {
        audio.PlayMusic(Tone("a", 60));
        host.Seconds(0.5f);
        audio.MuteMusic(true);
        host.Seconds(1);
        Assert.Equal(0, levels[^1]);
        audio.MuteMusic(false);
        host.Frames(2);
        Assert.InRange(levels[^1], 0.49f, 0.51f);
    }

    /// <summary>
    /// After 0.2 seconds of fading in, the first piece has a level of about 0.5 * 0.2 = 0.1. The
    /// change must start from there, without a jump to full volume.
    /// </summary>
    [Fact]
    public void Music_that_has_hardly_begun_gives_way_as_softly()
    {
        audio.PlayMusic(Tone("a", 60));
        host.Seconds(0.2f);
        audio.PlayMusic(Tone("b", 60));
        host.Frames(3);
        Assert.InRange(levels[^1], 0.05f, 0.15f);
    }

    [Fact]
    public void Paused_music_is_silent_and_goes_on_with_what_was_chosen()
    {
        // Two pieces in a row use both music sources, so the third meets sources that have been
        // played before.
        foreach (string name in (string[])["a", "b"])
        {
            audio.PlayMusic(Tone(name, 60));
            host.Seconds(1.2f);
        }
        audio.PlayMusic(Tone("c", 60, 0.3f));
        host.Seconds(0.3f);
        audio.PauseMusic();
        host.Frames(3);
        Assert.Equal(0, levels[^1]);
        host.Seconds(1);
        // Paused in the middle of the change to c. After going on, 0.3 is heard, the level of c
        // alone, so neither a rest of b nor an unfinished fade is left.
        audio.PlayMusic();
        host.Frames(3);
        Assert.InRange(levels[^1], 0.29f, 0.31f);

        audio.PauseMusic();
        SoundClip jingle = Tone("jingle", 1, 0.2f);
        // A piece that is chosen during the pause becomes the current one but stays silent until
        // PlayMusic is called without a clip.
        audio.PlayMusic(jingle);
        host.Frames(3);
        Assert.Equal((0, jingle), (levels[^1], audio.PlayingMusicClip));
        audio.PlayMusic();
        host.Frames(3);
        Assert.InRange(levels[^1], 0.19f, 0.21f);
        // The jingle lasts one second and has ended by now. Pausing and going on must not start it
        // again.
        host.Seconds(1.2f);
        audio.PauseMusic();
        audio.PlayMusic();
        host.Frames(3);
        Assert.Equal(0, levels[^1]); // it is over
    }

    [Fact]
    public void A_missing_sound_is_named_and_nobody_waits()
    {
        audio.PlaySFX("Gone/Pling");
        audio.PlayMusic("Gone/Song");
        host.Frames(3);
        // Both names get "Audio/" in front in the message, one message each, and the failed music
        // does not count as playing.
        Assert.Equal((false, 2), (audio.IsPlayingMusic, host.Lines.Count(l => l.Text.Contains("There is no sound 'Audio/"))));
    }

    [Fact]
    public void Ten_equal_sounds_of_one_frame_are_as_loud_as_one()
    {
        SoundClip crumb = Tone("crumb", 5, 0.05f);
        // All ten calls fall into one frame and must be heard as one, at 0.05 instead of 0.5.
        for (int i = 0; i < 10; i++)
            audio.PlaySFX(crumb);
        host.Frames(3);
        Assert.InRange(levels[^1], 0.049f, 0.051f);
        // Stopping and starting within one frame must give a new sound. The call three frames
        // later is no longer merged with it, so two tones of 0.05 make 0.1.
        audio.StopSFX(crumb);
        audio.PlaySFX(crumb); // not the one that was stopped
        host.Frames(3);
        audio.PlaySFX(crumb);
        host.Frames(3);
        Assert.InRange(levels[^1], 0.099f, 0.101f);
    }

    [Fact]
    public void Music_sinks_while_somebody_speaks()
    {
        audio.PlayMusic(Tone("song", 60), false);
        // The spoken word has level 0, so the peaks show the music alone: 0.5 falls to half while
        // it lasts and returns afterwards. The volume of the music source is 1 at the end.
        audio.PlayVOSFX(Tone("word", 1, 0));
        host.Seconds(0.5f);
        Assert.InRange(levels[^1], 0.24f, 0.26f);
        host.Seconds(2);
        Assert.InRange(levels[^1], 0.49f, 0.51f);
        Assert.Equal(1, audio.PlayingMusicAudioSource.Volume);
    }

    [Fact]
    public void The_end_of_a_line_may_begin_the_next()
    {
        int ends = 0;
        // The handler starts the next line from inside the event. Stopping the first line must not
        // stop this new one too, and the count of two makes sure that the handler does not set
        // itself off endlessly.
        audio.VOSFXComplete += () =>
        {
            ends++;
            audio.PlayVOSFX(Tone("next", 1, 0.1f));
        };
        audio.PlayVOSFX(Tone("word", 1, 0.2f));
        host.Frames(3);
        Assert.InRange(levels[^1], 0.19f, 0.21f);
        audio.StopVOSFX();
        host.Frames(3);
        Assert.InRange(levels[^1], 0.09f, 0.11f);
        Assert.Equal(2, ends);
    }

    [Fact]
    public void Ducking_lowers_the_music_and_brings_it_back()
    {
        audio.PlayMusic(Tone("a", 60), false, 1);
        host.Frames(3);
        // The music sinks to 0.5 * 0.2 = 0.1. The second call comes while it is low and must not
        // take that lowered volume for the one to return to.
        audio.DuckMusic(0.2f, 3, 0.8f);
        host.Seconds(1.5f);
        Assert.InRange(levels[^1], 0.09f, 0.11f);
        audio.DuckMusic(0.2f, 3, 0.8f); // again, before the first is over
        host.Seconds(3.2f);
        Assert.InRange(levels[^1], 0.49f, 0.51f);
    }

    [Fact]
    public void Ducking_leaves_music_at_the_volume_that_it_was_meant_to_have()
    {
        audio.PlayMusic(Tone("a", 60));
        host.Seconds(0.3f); // it still fades in
        // Ducks at about a third of the fade-in. The music has to come back to its full 0.5, not
        // to the volume it had when the ducking began.
        audio.DuckMusic(0.2f, 3, 0.8f);
        host.Seconds(1.5f);
        Assert.InRange(levels[^1], 0.09f, 0.11f);
        host.Seconds(2);
        Assert.InRange(levels[^1], 0.49f, 0.51f);
        audio.DuckMusic(0.2f, 3, 0.8f);
        host.Seconds(0.5f);
        // A new piece starts while the music is lowered. When the ducking is over it must have its
        // own volume: 0.5 * 0.4 = 0.2.
        audio.PlayMusic(Tone("b", 60), 0.4f);
        host.Seconds(3);
        Assert.InRange(levels[^1], 0.19f, 0.21f);
        audio.MuteMusic(true);
        // Ducking while muted must not store silence as the volume to return to.
        audio.DuckMusic(0.2f, 1, 0.8f);
        audio.MuteMusic(false);
        host.Seconds(2);
        Assert.InRange(levels[^1], 0.19f, 0.21f);
        audio.DuckMusic(0.2f, 1, 0.8f);
        host.Seconds(0.3f);
        // The focus is lost for longer than the ducking lasts. Back in focus, the music must be at
        // 0.2 and not stuck at the lowered level.
        App.SetFocus(false);
        host.Seconds(2);
        App.SetFocus(true);
        host.Frames(3);
        Assert.InRange(levels[^1], 0.19f, 0.21f);
    }

    /// <summary>
    /// Samples alternate between first and second channel, and the filter changes the block in
    /// place. The second channel receives the value of the block before: 4 comes out with 5. What
    /// is kept must therefore be the incoming value, not the one written over it. The first block
    /// has no forerunner and stays as it is.
    /// </summary>
    [Fact]
    public void The_second_channel_comes_a_block_later()
    {
        var room = new SceneObject("Room").Add<SimulatedStereoAudio>();
        float[][] blocks =
        [
            [1, 2],
            [3, 4],
            [5, 6],
        ];
        foreach (float[] block in blocks)
            room.OnAudioFilterRead(block, 2);
        Assert.Equal(
            [
                [1, 2],
                [3, 2],
                [5, 4],
            ],
            blocks
        );
    }

    [Fact]
    public void Effects_share_ten_sources()
    {
        // The short tone has ended after 0.3 seconds, so the next one takes its source and the
        // list stays at one.
        audio.PlaySFX(Tone("short", 0.1f));
        host.Seconds(0.3f);
        audio.PlaySFX(Tone("next", 5));
        Assert.Equal((0, 1), (audio.CurrentSFXAudioSource, audio.SFXAudioSourceList.Count));
        // "next" still holds source 0, so nine of these fill sources 1 to 9 and the tenth wraps
        // round to 0. The list stops growing at ten.
        for (int i = 0; i < 10; i++)
            audio.PlaySFX(Tone("long" + i, 5));
        Assert.Equal((0, 10), (audio.CurrentSFXAudioSource, audio.SFXAudioSourceList.Count));
        audio.StopSFX();
        // Of these two calls with 0.5, the second is the one expected to play 0.6 seconds later.
        audio.PlaySFX(Tone("first", 1), 0.5f);
        var second = Tone("second", 1);
        audio.PlaySFX(second, 0.5f);
        host.Seconds(0.6f);
        Assert.Equal([second], audio.SFXAudioSourceList.Where(s => s.IsPlaying).Select(s => s.Clip!));
        // A sound that is asked for during the pause must not push out the paused one, which goes
        // on afterwards. One that is stopped during the pause must not come back with the resume.
        audio.PauseSFX();
        audio.PlaySFX(Tone("lost", 1));
        audio.ResumeSFX();
        Assert.True(audio.IsSFXPlaying(second));
        audio.PauseSFX();
        audio.StopSFX(second);
        audio.ResumeSFX();
        Assert.False(audio.IsSFXPlaying(second));
    }

    /// <summary>
    /// The three parts have levels 0.1, 0.2 and 0.3, so the peak tells which of them is heard.
    /// </summary>
    [Fact]
    public void A_looping_effect_has_a_beginning_and_an_end()
    {
        SoundClip begin = Tone("begin", 0.5f, 0.1f);
        SoundClip loop = Tone("loop", 0.25f, 0.2f);
        SoundClip end = Tone("end", 0.5f, 0.3f);
        audio.PlayLoopingSFX("mixer", begin, loop, end, 1, false);
        host.Seconds(0.3f);
        Assert.InRange(levels[^1], 0.09f, 0.11f);
        // 0.2 seconds of the beginning are left. The pause lasts a whole second and must not use
        // them up; 0.6 seconds after it, the loop has taken over.
        PauseManager.Instance.Pause();
        audio.PauseAllLoopingSFX();
        host.Seconds(1);
        PauseManager.Instance.Resume();
        audio.ResumeAllLoopingSFX();
        host.Seconds(0.6f);
        Assert.InRange(levels[^1], 0.19f, 0.21f);
        // Without a fade the end follows immediately. The name counts as playing until the end has
        // finished too.
        audio.StopLoopingSFX("mixer", false);
        host.Seconds(0.2f);
        Assert.InRange(levels[^1], 0.29f, 0.31f);
        Assert.True(audio.IsLoopingSFXPlaying("mixer"));
        host.Seconds(0.6f);
        Assert.False(audio.IsLoopingSFXPlaying("mixer"));
        // Stops with a fade while the long beginning still sounds. After 0.8 of about one second,
        // roughly 0.4 * 0.2 = 0.08 is left, and soon afterwards the entry is gone.
        audio.PlayLoopingSFX("oven", Tone("heats", 2, 0.4f), loop, end, 1, false);
        host.Seconds(0.2f);
        audio.StopLoopingSFX("oven");
        host.Seconds(0.8f);
        Assert.InRange(levels[^1], 0.04f, 0.12f);
        host.Seconds(0.4f);
        Assert.Empty(audio.LoopingSFXs);
    }

    /// <summary>
    /// At 0.8 seconds the fade has come down to about 0.08. Clearing levels before the resume makes
    /// Max cover what follows, so a loop that started again at its full 0.4 would be caught.
    /// </summary>
    [Fact]
    public void A_sound_that_fades_goes_on_fading_after_a_pause()
    {
        audio.PlayLoopingSFX("oven", Tone("hum", 0.25f, 0.4f), 1, false);
        host.Seconds(0.5f);
        audio.StopLoopingSFX("oven");
        host.Seconds(0.8f);
        PauseManager.Instance.Pause();
        audio.PauseAllLoopingSFX();
        host.Frames(5);
        levels.Clear();
        PauseManager.Instance.Resume();
        audio.ResumeAllLoopingSFX();
        host.Frames(5);
        Assert.InRange(levels.Max(), 0.04f, 0.09f);
    }

    /// <summary>
    /// The ways in which a held loop can lose what made it; each has a branch in the test below.
    /// The last two cross the stop with a pause, where a loop could be left over after the resume.
    /// </summary>
    public enum WayOut
    {
        Destroyed,
        SwitchedOff,
        ScreenLeft,
        LeftInPause,
        StoppedAsPauseBegins,
    }

    /// <summary>
    /// An empty component to hold loops with: StartLoop and StopLoop are called on it, and its
    /// object can be destroyed or switched off.
    /// </summary>
    sealed class Tool : Component;

    [Theory]
    [InlineData(WayOut.Destroyed)]
    [InlineData(WayOut.SwitchedOff)]
    [InlineData(WayOut.ScreenLeft)]
    [InlineData(WayOut.LeftInPause)]
    [InlineData(WayOut.StoppedAsPauseBegins)]
    public void A_held_sound_ends_with_what_makes_it(WayOut wayOut)
    {
        SoundClip hum = Tone("hum", 0.25f, 0.2f);
        var mixer = new SceneObject("mixer").Add<Tool>();
        Assert.NotNull(mixer.StartLoop("mixer", null, hum, Tone("end", 0.25f)));
        // Starting the same name again from the same holder gives null, and the level of 0.2 below
        // shows that no second hum was added.
        Assert.Null(mixer.StartLoop("mixer", hum));
        host.Seconds(2);
        Assert.InRange(levels[^1], 0.19f, 0.21f);
        switch (wayOut)
        {
            case WayOut.Destroyed:
                EngineObject.Destroy(mixer.Owner);
                break;
            case WayOut.SwitchedOff:
                mixer.Owner.Active = false;
                break;
            case WayOut.ScreenLeft:
                audio.EndHeldSounds();
                break;
            case WayOut.LeftInPause:
                audio.PauseAllLoopingSFX();
                audio.EndHeldSounds();
                audio.ResumeAllLoopingSFX();
                host.Frame();
                Assert.Empty(audio.LoopingSFXs);
                break;
            case WayOut.StoppedAsPauseBegins:
                mixer.StopLoop("mixer");
                audio.PauseAllLoopingSFX();
                audio.ResumeAllLoopingSFX();
                break;
        }
        // Long enough for a fade of one second or the end clip of 0.25 seconds, whichever the way
        // out brings.
        host.Seconds(1.2f);
        Assert.Empty(audio.LoopingSFXs);
    }

    /// <summary>
    /// Both tools hold the same name, and the later one owns the loop. Neither the stop nor the
    /// destruction of the first may end it.
    /// </summary>
    [Fact]
    public void A_held_sound_that_another_takes_over_goes_on_without_the_first()
    {
        SoundClip hum = Tone("hum", 0.25f, 0.2f);
        var first = new SceneObject("first").Add<Tool>();
        var second = new SceneObject("second").Add<Tool>();
        first.StartLoop("room", hum);
        second.StartLoop("room", hum);
        first.StopLoop("room");
        EngineObject.Destroy(first.Owner);
        host.Seconds(2);
        Assert.InRange(levels[^1], 0.19f, 0.21f);
        second.StopLoop("room");
        host.Frames(2);
        // The loop begins again while its end is still under way. That end must not remove the new
        // loop when it finishes, so it is checked a second later.
        second.StartLoop("room", hum); // again at once, also while the end is still heard
        host.Seconds(1);
        Assert.True(second.IsLooping("room"));
    }

    [Fact]
    public void Nothing_is_heard_without_the_focus_whatever_begins_or_ends_meanwhile()
    {
        // Waits three frames for changes to arrive, then compares the sum of all that sounds with
        // a tolerance of 0.01.
        void Hear(float level)
        {
            host.Frames(3);
            Assert.Equal(level, levels[^1], 0.01f);
        }
        audio.Owner.Add<AudioManagerPauseHandler>();
        var mixer = new SceneObject("mixer").Add<Tool>();
        var oven = new SceneObject("oven").Add<Tool>();
        audio.PlayMusic(Tone("a", 60, 0.1f), false);
        mixer.StartLoop("mixer", null, Tone("stirring", 0.25f, 0.4f), Tone("stirred", 5));
        // Music 0.1 and stirring 0.4 make 0.5. The interface sound "open" is paused afterwards and
        // adds nothing, while "tap" brings the sum to 0.7 without waking it.
        Hear(0.5f);
        audio.PlayUISFX(Tone("open", 60, 0.1f), true);
        audio.PauseUISFX();
        audio.PlayUISFX(Tone("tap", 60, 0.2f), true);
        Hear(0.7f);
        PauseManager.Instance.Pause();
        App.SetFocus(false);
        Hear(0.3f); // music and the interface go on in a pause
        PauseManager.Instance.Resume();
        // The pause has ended, but the focus is still away, so everything falls silent now.
        Hear(0);
        mixer.StopLoop("mixer");
        oven.StartLoop("oven", Tone("hum", 0.25f, 0.2f));
        audio.PlayMusic(Tone("b", 60, 0.3f), false);
        audio.PlayUISFX(Tone("click", 5), true);
        audio.PlayUIMusic(Tone("menu", 60, 0.1f), false);
        Hear(0);
        App.SetFocus(true);
        // What remains is the hum at 0.2, the new music at 0.3 and the interface music at 0.1. The
        // end of the stirring, the tap and the click leave nothing behind.
        Hear(0.6f);
        audio.PauseUIMusic();

        // The focus returns while the game is paused, so the music at 0.3 comes back alone. The
        // hum joins it when the pause ends, which makes 0.5.
        App.SetFocus(false);
        PauseManager.Instance.Pause();
        App.SetFocus(true);
        Hear(0.3f);
        PauseManager.Instance.Resume();
        Hear(0.5f);

        App.SetFocus(false);
        // The handling of focus is switched off while the focus is away. What was silenced must
        // still come back, or it would stay mute.
        audio.ShouldHandleFocusChange = false;
        App.SetFocus(true);
        Hear(0.5f);
    }

    /// <summary>
    /// Stops with a fade and starts again before the fade is over. The new start must aim at the
    /// full volume, not at the faded rest, whether it fades in or not.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_begins_again_within_its_fade_is_as_loud_as_before(bool fadeIn)
    {
        SoundClip hum = Tone("hum", 0.25f, 0.2f);
        audio.PlayLoopingSFX("oven", hum, 1, fadeIn);
        host.Seconds(1.2f);
        audio.StopLoopingSFX("oven");
        host.Seconds(0.9f);
        audio.PlayLoopingSFX("oven", hum, 1, fadeIn);
        host.Seconds(1.2f);
        Assert.InRange(levels[^1], 0.19f, 0.21f);
        // Removes the loop, so that the peaks that follow belong to the music alone.
        audio.RemoveAllLoopingSFX();

        SoundClip song = Tone("song", 60, 0.3f);
        audio.PlayUIMusic(song, fadeIn);
        host.Seconds(1.2f);
        float whole = levels[^1];
        foreach (var next in (SoundClip[])[song, Tone("other", 60, 0.3f)])
        {
            audio.StopUIMusic();
            host.Seconds(0.5f);
            audio.PlayUIMusic(next, fadeIn);
            host.Seconds(1.5f);
            Assert.Equal(whole, levels[^1], 2f);
        }
        // Stops without a fade, so no rest of the interface music adds to the measurement below.
        audio.StopUIMusic(false);

        audio.PlayMusic(song, fadeIn);
        host.Seconds(1.2f);
        audio.StopMusic();
        host.Seconds(0.5f);
        audio.ResetBackgroundMusic("song");
        audio.PlayMusic(song, fadeIn);
        host.Seconds(1.5f);
        Assert.InRange(levels[^1], 0.29f, 0.31f);
    }

    /// <summary>
    /// The log of voice callbacks: "+" for a start, "-" for an end, "!" for interrupted and "?" for
    /// ignored, each followed by the name of the voice.
    /// </summary>
    readonly List<string> said = [];

    /// <summary>
    /// Builds a line around a tone of level 0.5 and files it under its name in clips, so that a
    /// test can get hold of it again. Using a name twice replaces the earlier entry.
    /// </summary>
    Voiceover Say(
        string name,
        float seconds = 1,
        VoiceoverInterruptPriority priority = default,
        bool queue = false,
        bool forced = false,
        float pause = 0
    )
    {
        var voice = DataAsset.Create<Voiceover>();
        voice.Name = name;
        voice.SetAudioClip(Tone(name, seconds));
        voice.Priority = priority;
        voice.IsQueueable = queue;
        voice.IsForced = forced;
        voice.PostPlaybackDelayDuration = pause;
        clips[name] = voice;
        return voice;
    }

    readonly Dictionary<string, Voiceover> clips = [];

    void Play(VoiceoverResource voice) =>
        VoiceoverManager.Instance.Play(
            voice,
            r => said.Add("+" + r!.Name),
            r => said.Add("-" + r!.Name),
            onInterrupt: r => said.Add("!" + r!.Name),
            onIgnore: r => said.Add("?" + r!.Name)
        );

    /// <summary>
    /// b is asked for in the middle of a. High priority interrupts, and a gets its end before b
    /// starts. Medium is not enough: b is ignored but still receives a start and an end, so its
    /// caller is not left waiting. A forced line wins even with VeryLow, and a queued one waits its
    /// turn even with High.
    /// </summary>
    [Theory]
    [InlineData(VoiceoverInterruptPriority.High, false, false, "+a !a -a +b -b")]
    [InlineData(VoiceoverInterruptPriority.Medium, false, false, "+a ?b +b -b -a")]
    [InlineData(VoiceoverInterruptPriority.VeryLow, false, true, "+a !a -a +b -b")]
    [InlineData(VoiceoverInterruptPriority.High, true, true, "+a -a +b -b")]
    public void One_voice_speaks(VoiceoverInterruptPriority priority, bool queue, bool forced, string calls)
    {
        Play(Say("a"));
        host.Seconds(0.5f);
        Play(Say("b", 1, priority, queue, forced));
        host.Seconds(2.2f);
        Assert.Equal(calls, string.Join(' ', said));
    }

    /// <summary>
    /// c is forced in at 0.6 seconds and ends a, but b keeps its place in the queue and follows
    /// when c is done. The wait covers both lines of one second.
    /// </summary>
    [Fact]
    public void Who_waits_for_a_turn_has_it_after_the_one_who_interrupts()
    {
        Play(Say("a"));
        host.Seconds(0.3f);
        Play(Say("b", queue: true));
        host.Seconds(0.3f);
        Play(Say("c", forced: true));
        host.Seconds(2.5f);
        Assert.Equal("+a !a -a +c -c +b -b", string.Join(' ', said));
    }

    [Fact]
    public void A_paused_narrator_is_silent_until_she_is_told_to_go_on()
    {
        var narrator = VoiceoverManager.Instance;
        Play(Say("a"));
        host.Seconds(0.3f);
        Play(Say("b", queue: true));
        host.Seconds(0.3f);
        App.SetFocus(false);
        // Pausing by call and losing the focus are two separate reasons for silence. The focus
        // comes back first and must not lift the pause.
        narrator.Pause();
        App.SetFocus(true);
        // Ends a during the pause, without an interrupt callback. The queued b is next, yet
        // nothing may be heard.
        narrator.StopCurrent();
        host.Frames(3);
        Assert.Equal((true, 0), (narrator.IsPaused, levels[^1]));
        App.SetFocus(false);
        // The other way round: the pause is lifted while the focus is away, so the voice waits for
        // the focus.
        narrator.Resume();
        host.Frames(3);
        Assert.Equal(0, levels[^1]);
        App.SetFocus(true);
        host.Frames(3);
        Assert.InRange(levels[^1], 0.49f, 0.51f);
        host.Seconds(1);
        Assert.Equal("+a -a +b -b", string.Join(' ', said));
    }

    /// <summary>
    /// The callbacks carry the name of the sequence: a start for each member, and a single end
    /// after the last. At 1.2 seconds the third of three half-second lines is speaking.
    /// </summary>
    [Fact]
    public void A_sequence_speaks_member_by_member_and_ends_once()
    {
        var sequence = DataAsset.Create<VoiceoverSequence>();
        sequence.Name = "s";
        sequence.Voiceovers.AddRange([Say("a", 0.5f), Say("b", 0.5f), Say("c", 0.5f)]);
        Play(sequence);
        host.Seconds(1.2f);
        Assert.Equal("+s +s +s", string.Join(' ', said));
        host.Seconds(0.5f);
        Assert.Equal("+s +s +s -s", string.Join(' ', said));
        said.Clear();
        sequence.Voiceovers.Clear();
        // a occurs three times. Finding the next member by looking up the current line would
        // return to its first place and go round in circles, so the position has to be kept.
        sequence.Voiceovers.AddRange([clips["a"], clips["b"], clips["a"], clips["c"], clips["a"]]);
        Play(sequence);
        host.Seconds(4);
        Assert.Equal("+s +s +s +s +s -s", string.Join(' ', said)); // a line may come again
    }

    /// <summary>
    /// The group has one line of two seconds. The second request is ignored but gets its start, and
    /// so does b with start and end; the line itself runs on, and "-g" comes once, at the end.
    /// </summary>
    [Fact]
    public void A_group_that_is_asked_for_while_it_speaks_speaks_on()
    {
        var group = DataAsset.Create<RandomVoiceover>();
        group.Name = "g";
        group.Voiceovers.Add(Say("a", 2));
        Play(group);
        host.Seconds(0.3f);
        Play(group);
        host.Seconds(0.3f);
        Play(Say("b"));
        host.Seconds(2);
        Assert.Equal("+g ?g +g ?b +b -b -g", string.Join(' ', said));
    }

    [Fact]
    public void What_is_called_off_when_another_line_begins_is_not_said()
    {
        var group = DataAsset.Create<RandomVoiceover>();
        group.Voiceovers.Add(Say("b"));
        // The start callback of a clears what is waiting. It does not write to said, so the empty
        // log means that the group got none of its four callbacks.
        VoiceoverManager.Instance.Play(Say("a"), _ => VoiceoverManager.Instance.ClearDelayed());
        Play(group);
        host.Frames(3);
        Assert.Empty(said);
    }

    /// <summary>
    /// Asks every half second from 0 to 3.5 seconds for a line that rests for 2. It can be heard
    /// twice in that time. If refused requests began the rest anew, it would be heard once.
    /// </summary>
    [Fact]
    public void A_line_rests_as_long_as_it_was_told_however_often_it_is_asked_for()
    {
        var line = Say("a", 0.5f);
        var group = DataAsset.Create<RandomVoiceover>();
        group.Name = "g";
        group.RandomMode = RandomVoiceoverMode.PreviousIncluded;
        group.DisableDuration = 2;
        group.Voiceovers.Add(line);
        for (int i = 0; i < 8; i++)
        {
            line.SetAudioClip(Tone("a", 0.5f)); // it gives it back when it ends
            Play(group);
            host.Seconds(0.5f);
        }
        // A refused request logs both "?g" and "+g", so the difference gives the number of real
        // playbacks.
        Assert.Equal(2, said.Count(s => s == "+g") - said.Count(s => s == "?g")); // those that were heard
    }

    /// <summary>
    /// a ends at 0.5 seconds and its pause lasts until 2.5. b is asked for at 1, has not begun at
    /// 2.3 and has begun at 2.7.
    /// </summary>
    [Fact]
    public void The_next_voice_waits_for_the_pause_after_the_last_one()
    {
        Play(Say("a", 0.5f, pause: 2));
        host.Seconds(1);
        Play(Say("b", 0.5f));
        host.Seconds(1.3f);
        Assert.Equal("+a -a", string.Join(' ', said));
        host.Seconds(0.4f);
        Assert.Equal("+a -a +b", string.Join(' ', said));
    }

    [Fact]
    public void A_voice_goes_on_when_the_program_is_back_and_has_the_focus()
    {
        Play(Say("a", 3));
        host.Seconds(0.5f);
        App.SetFocus(false);
        // The program is paused and brought back while the focus is away. The voice needs both, so
        // it starts again with the focus, in the same call and without a frame.
        App.SetPaused(true);
        App.SetPaused(false);
        Assert.False(audio.NarratorAudioSource!.IsPlaying);
        App.SetFocus(true);
        Assert.True(audio.NarratorAudioSource.IsPlaying);
    }

    [Fact]
    public void A_voice_that_is_switched_off_falls_silent_in_the_middle_of_its_line()
    {
        Play(Say("a", 3));
        host.Seconds(0.5f);
        var narrator = AudioManager.Instance!.NarratorAudioSource!;
        Assert.True(narrator.IsPlaying);
        // Switching voices off in mid-line stops the source and still sends the end, so whoever
        // waits for it can go on. It is not reported as an interruption.
        VoiceoverManager.Instance.IsEnabled = false;
        host.Frames(2);
        Assert.False(narrator.IsPlaying);
        Assert.Equal("+a -a", string.Join(' ', said));
    }

    /// <summary>
    /// Nothing is spoken, yet the sequence reports a start for each member and one end, and a voice
    /// without a clip reports ignored, start and end.
    /// </summary>
    [Fact]
    public void With_voices_off_every_callback_still_comes()
    {
        VoiceoverManager.Instance.IsEnabled = false;
        var sequence = DataAsset.Create<VoiceoverSequence>();
        sequence.Name = "s";
        sequence.Voiceovers.AddRange([Say("a"), Say("b")]);
        Play(sequence);
        var missing = DataAsset.Create<Voiceover>();
        missing.Name = "missing";
        Play(missing);
        host.Frames(10);
        // The two voices may finish in mixed order. The sort is stable and moves the names that
        // end in 'g' to the back, so the order within each voice is still checked.
        Assert.Equal("+s +s -s ?missing +missing -missing", string.Join(' ', said.OrderBy(s => s.EndsWith('g') ? 1 : 0)));
    }

    [Fact]
    public void Random_voices_do_not_repeat()
    {
        var random = DataAsset.Create<RandomVoiceover>();
        random.Voiceovers = [Say("a"), Say("b"), Say("c")];
        random.RandomMode = RandomVoiceoverMode.PreviousExcluded;
        string? last = null;
        for (int i = 0; i < 50; i++)
        {
            string name = random.GetNextVoiceover()!.Name;
            Assert.NotEqual(last, name);
            last = name;
        }
        // In this mode each line comes once, and after the third there is nothing left until a
        // reset, hence the null.
        random.RandomMode = RandomVoiceoverMode.Exhaustive;
        random.Reset();
        Assert.Equal(3, Enumerable.Range(0, 3).Select(_ => random.GetNextVoiceover()!.Name).Distinct().Count());
        Assert.Null(random.GetNextVoiceover());
    }

    /// <summary>
    /// With two lines and no repeats the choice alternates between one and two seconds, and the
    /// duration of the group must follow the line chosen last.
    /// </summary>
    [Fact]
    public void A_line_lasts_as_long_as_what_is_said()
    {
        var random = DataAsset.Create<RandomVoiceover>();
        random.Voiceovers = [Say("a"), Say("b", 2)];
        random.RandomMode = RandomVoiceoverMode.PreviousExcluded;
        for (int i = 0; i < 4; i++)
        {
            random.GetNextVoiceover();
            Assert.Equal(random.AudioClip!.Length, random.PlaybackDuration);
        }
        Assert.Equal(1, clips["a"].PlaybackDuration);
        // The clip of a is exchanged for a longer one. The duration must be that of the new clip
        // and not the 1 that was read before.
        clips["a"].SetAudioClip(Tone("a", 3)); // in another language
        random.Reset();
        Assert.Equal(3, clips["a"].PlaybackDuration);
    }

    /// <summary>
    /// A 0 under "isMusicOn" is taken over as a choice against music, and that key is removed. If
    /// it stayed, the second Load would mute again and undo the choice made in between.
    /// </summary>
    [Fact]
    public void A_parents_choice_outlives_a_restart()
    {
        Settings.Configurations.UserPreferences.MusicEnabledKey = "MusicEnabled";
        Preferences.Set("isMusicOn", 0);
        Settings.Configurations.UserPreferences.Load();
        Assert.True(audio.IsMusicMuted && !Preferences.Has("isMusicOn"));
        Settings.Configurations.UserPreferences.MusicEnabled = true;
        Settings.Configurations.UserPreferences.Load();
        Assert.False(audio.IsMusicMuted);
    }
}
