/*
 * Checks CorvelVideoPlayer and what stands around it: VideoResource with its view count and sound
 * tracks, the views that show films, and the controls. Player builds a screen from a template and
 * writes the events into told, while Resource wraps a clip, or null for a resource without a film.
 * Films come from Reel and are awaited with reel.Wait before seconds are counted with the host.
 * Two of the tests also run the flow and the audio manager, to see what becomes of the music
 * around a film.
 */
using Corvel.Audio;
using Corvel.Flow;
using Corvel.UI;
using Corvel.Video;

namespace Corvel.Game.Tests.Film;

public sealed class VideoTests : IDisposable
{
    readonly TestHost host = new();
    readonly Reel reel;
    readonly List<string> told = [];

    public VideoTests() => reel = new Reel(host);

    public void Dispose()
    {
        reel.Dispose();
        host.Dispose();
    }

    static VideoResource Resource(FilmClip? clip)
    {
        var made = (VideoResource)DataAsset.Create(typeof(VideoResource));
        made.SetClip(clip);
        return made;
    }

    /// <summary>
    /// Writes the screen as a template, loads it and returns the player of a copy. The film player,
    /// both targets and the video player sit on one object, which is why '#' is enough to join them
    /// and why Get finds the others from the player.
    /// </summary>
    CorvelVideoPlayer Player()
    {
        string root = Directory.CreateDirectory(host.DataFolder + "/screens").FullName;
        File.WriteAllText(
            root + "/Screen.template.xml",
            """
            <object name="Screen"><FilmPlayer/><MeshPainter/><MeshRendererVideoTarget Renderer="#"/><AudioDeviceTarget/>
              <CorvelVideoPlayer _player="#" _videoTarget="#" _audioTarget="#"/></object>
            """
        );
        Assets.AddRoot(root);
        var player = EngineObject.Copy(Assets.ByPath<SceneObject>("Screen")!).Get<CorvelVideoPlayer>()!;
        player.Get<MeshPainter>()!.SharedMaterial = new Material();
        // This is the room a film is fitted into; the tests read the fitted size from the same
        // scale.
        player.Transform.LocalScale = new Vector3(400, 300, 1);
        player.PrepareCompleted += _ => told.Add("prepared");
        player.PlaybackStarted += _ => told.Add("started");
        player.PlaybackCompleted += _ => told.Add("completed");
        player.PlaybackLooped += _ => told.Add("looped");
        player.PlaybackSkipped += _ => told.Add("skipped");
        player.ErrorReceived += (_, kind) => told.Add("error " + kind);
        return player;
    }

    [Fact]
    public void A_film_takes_its_shape_and_is_counted_when_it_was_seen_to_its_end()
    {
        var resource = Resource(reel.Make());
        var player = Player();
        player.Prepare(resource);
        Assert.True(reel.Wait(() => player.IsPrepared));
        player.Play(resource);
        host.Seconds(0.5f);
        // The film is 16 x 8, twice as wide as high, so the full width of 400 leaves a height of
        // 200.
        Assert.Equal(new Vector3(400, 200, 1), player.Transform.LocalScale);
        Assert.Equal(0.5f, player.NormalizedTime, 0.05f);
        Assert.False(resource.IsSkippable);
        // Skip works on the player even while IsSkippable is false. The film counts as skipped,
        // and a film that was broken off adds no view.
        player.Skip();
        Assert.Equal(0, resource.ViewCount);
        player.Play(resource);
        host.Seconds(1.1f);
        // 'prepared' stands there once, as the same resource is played again without a new
        // preparation.
        Assert.Equal(["prepared", "started", "skipped", "started", "completed"], told);
        Assert.Equal((1, true, "Ball_ViewCount"), (resource.ViewCount, resource.IsSkippable, resource.ViewCountKey));
        resource.IsLooping = true;
        player.Play(resource);
        // 2.1 s hold two full passes. Each of them counts as a view, which makes 1 + 2 = 3.
        host.Seconds(2.1f);
        Assert.Equal((2, 3), (told.Count(t => t == "looped"), resource.ViewCount));
        player.Get<MeshRendererVideoTarget>()!.Resize(new Vector2(100, 100), FilmFit.Inside); // a film of another shape
        // A square in the first room of 400 x 300 is 300 x 300. Measured from the 400 x 200 of the
        // film before, it would be only 200 x 200, so the target has to remember the room it began
        // with.
        Assert.Equal(new Vector3(300, 300, 1), player.Transform.LocalScale);
    }

    [Fact]
    public void Only_what_the_lost_focus_stopped_goes_on()
    {
        var resource = Resource(reel.Make());
        var player = Player();
        player.Play(resource);
        App.SetFocus(false); // before it is prepared
        // The film is still loading when the focus goes, so the pause must take hold once it is
        // ready.
        Assert.True(reel.Wait(() => player.IsPaused));
        App.SetFocus(true);
        Assert.True(player.VideoPlaying);
        App.SetFocus(false);
        Assert.True(player.IsPaused);
        App.SetFocus(true);
        Assert.True(player.VideoPlaying);
        // This pause was asked for and not caused by the focus, so the return of the focus must
        // not end it.
        player.Pause();
        App.SetFocus(false);
        App.SetFocus(true);
        Assert.True(player.IsPaused);
        player.Play(Resource(null));
        // A resource without a clip is reported through ErrorReceived and does not throw out of
        // Play.
        Assert.True(reel.Wait(() => told.Contains("error Unknown")));
    }

    [Fact]
    public void Tracks_are_named_after_the_film_and_found_by_language()
    {
        string voice = Path.Combine(AppContext.BaseDirectory, "../../../../../content/Audio/VO/en/Recipes/Cake/SmoothFondant.ogg");
        Directory.CreateDirectory(reel.From + "/Films/Ball");
        File.Copy(voice, reel.From + "/Films/Ball/a.ogg");
        var clip = reel.Make(
            "<sound language='eng' file='a.ogg'/><sound language='fre' file='a.ogg'/><sound language='FRE' file='a.ogg'/>"
        );
        var resource = Resource(clip);
        Assert.Equal((3, 3), (resource.AudioTracks.Length, resource.ControlledAudioTrackCount));
        Assert.Matches(@"^Track 1 \(\d ch, \d+ Hz\) \[fre\]$", resource.AudioTracks[1].Name);
        // Case does not matter, and of several tracks in one language the last is found: 'fre'
        // fits tracks 1 and 2 and gives 2. A language that is missing, or empty, gives 65535, the
        // highest index a ushort can hold.
        Assert.Equal([0, 2, 65535, 65535], new[] { "ENG", "fre", "ger", "" }.Select(l => (int)resource.GetAudioLanguageIndex(l)));
        string root = Directory.CreateDirectory(host.DataFolder + "/films").FullName;
        File.WriteAllText(root + "/Intro.asset.xml", "<VideoResource _clip=\"Films/Ball\"/>");
        Assets.AddRoot(root);
        // Here the clip arrives through the field _clip from the XML and not through SetClip, and
        // the languages must be found all the same.
        Assert.Equal(0, Assets.ByPath<VideoResource>("Intro")!.GetAudioLanguageIndex("eng"));
        resource.SetAudioTracks(resource.AudioTracks[..1]);
        // Only the first track, 'eng', was kept, so 'fre' is no longer found.
        Assert.Equal(VideoResource.ErrorCodes.IndexNotFound, resource.GetAudioLanguageIndex("fre"));
        resource.SetClip(null);
        Assert.Equal(0, resource.ControlledAudioTrackCount);
    }

    /// <summary>
    /// 'whole' is a film that plays, 'lost' is an address where no file is, and 'none' is no
    /// resource at all. The last two must end as skipped, so that whoever asked for the film is
    /// called back and can go on.
    /// </summary>
    [Theory]
    [InlineData("whole", "completed")]
    [InlineData("lost", "skipped")]
    [InlineData("none", "skipped")]
    public void Whatever_a_film_is_like_the_screen_below_comes_back(string kind, string end)
    {
        host.Expect("cannot be shown");
        Corvel.TouchInput.TouchManager.PrewarmInstance();
        var flow = FlowManager.Instance;
        flow.Views["ROOM"] = new ViewNode("ROOM", "Room");
        flow.Views["FILM"] = new ViewNode("FILM", "Film");
        flow.FlowActions["PLAY_VIDEO"] = new ActionNode("PLAY_VIDEO", "FILM", popup: true);
        host.AddScene("Room", root => root.Add<View>());
        host.AddScene("Film", root =>
        {
            // The root sleeps while the view is added and given its player, so the view does not
            // become active without one.
            root.Active = false;
            root.Add<VideoPlayerView>().Player = Player();
            root.Active = true;
        });
        flow.Launch("", "", "ROOM");
        Assert.True(host.Until(() => !flow.IsBusy));
        var resource = kind == "none" ? null : Resource(kind == "whole" ? reel.Make() : null);
        if (kind == "lost")
            (resource!.Source, resource.Url) = (FilmSource.Url, host.DataFolder + "/lost.film");
        var audio = AudioManager.Instance!;
        audio.PlayMusic(new SoundClip("song", new float[80000], 1, 8000));
        List<string> heard = [];
        // The film is asked for while the focus is away, so the test also covers a start that has
        // to wait for its return.
        App.SetFocus(false); // the child looks away just now
        CorvelVideoPlayer.TriggerVideoView(
            resource,
            new VideoPlayerCallbacks { PlaybackCompleted = _ => heard.Add("completed"), PlaybackSkipped = _ => heard.Add("skipped") }
        );
        // The focus may return only when the film's view is open; the other two kinds are not
        // expected to stay in it.
        if (kind == "whole")
            Assert.True(reel.Wait(() => flow is { IsBusy: false, CurrentView.Key: "FILM" }));
        App.SetFocus(true);
        // A film that is shown silences the music, and one that cannot be shown leaves it playing.
        Assert.Equal(kind != "whole", audio.IsPlayingMusic);
        Assert.True(reel.Wait(() => heard.Count > 0 && flow is { IsBusy: false, CurrentView: { Key: "ROOM", State: ViewStateId.Opened } }));
        // Exactly one callback is expected: a second one, or both kinds, would fail here.
        Assert.Equal([end], heard);
        Assert.True(audio.IsPlayingMusic);
    }

    /// <summary>
    /// The first resource has a film, the second points to a file that is not there, and null
    /// writes no resource and leaves the view without one. Only the first may pause the music.
    /// </summary>
    [Theory]
    [InlineData("", true)] // the film is heard alone
    [InlineData("_source='Url' _url='lost.film'", false)]
    [InlineData(null, false)]
    public void News_without_their_film_leave_the_music_on(string? film, bool isMusicPaused)
    {
        Corvel.TouchInput.TouchManager.PrewarmInstance();
        reel.Make();
        string root = host.DataFolder + "/news";
        Directory.CreateDirectory(root + "/Scenes");
        if (film is not null)
            File.WriteAllText(root + "/Short.asset.xml", $"<VideoResource _clip='Films/Ball' {film}/>");
        string resource = film is null ? "" : "_videoResource='Short'";
        File.WriteAllText(
            root + "/Scenes/News.scene.xml",
            $"<scene><object name='News'><WhatsHotPopupView _videoPlayer='#' {resource}/><FilmPlayer/><CorvelVideoPlayer _player='#'/></object></scene>"
        );
        Assets.AddRoot(root);
        Scenes.Source = new SceneFiles();
        var flow = FlowManager.Instance;
        flow.Views["NEWS"] = new ViewNode("NEWS", "News");
        flow.Launch("", "", "NEWS");
        Assert.True(host.Until(() => flow is { IsBusy: false, CurrentView.State: ViewStateId.Opened }));
        var player = Assert.Single(SceneObject.FindAll<CorvelVideoPlayer>());
        // Without a resource there is nothing to wait for; a lost file is known by its line in the
        // log.
        bool IsRefused() => film is null || host.Lines.Exists(line => line.Text.Contains("cannot be shown"));
        Assert.True(reel.Wait(() => IsRefused() || player.VideoPlaying));
        // Losing the focus and getting it back must neither start the music under a film nor leave
        // it paused without one.
        App.SetFocus(false);
        App.SetFocus(true);
        Assert.Equal(isMusicPaused, AudioManager.Instance!.MusicPaused);
    }

    /// <summary>
    /// With 0 views where 1 is needed, tap and skip are held back; with 1 of 1, or when none is
    /// needed, all four are offered.
    /// </summary>
    [Theory]
    [InlineData(0, 1, "pause slider")]
    [InlineData(1, 1, "tap skip pause slider")]
    [InlineData(0, 0, "tap skip pause slider")]
    public void Who_has_seen_a_film_may_skip_it(int views, int needed, string offered)
    {
        var controls = new SceneObject("Controls").Add<VideoPlayerControls>();
        var resource = Resource(reel.Make());
        resource.ViewCount = views;
        resource.ViewsBeforeSkipEnabled = needed;
        // 15 sets the four lowest flags. All cases ask for the same controls, so the view counts
        // alone make the difference.
        resource.UIControlsMask = (VideoResourceControlFlags)15;
        VideoPlayerView.ConfigureControls(controls, resource);
        (bool Is, string Name)[] all =
        [
            (controls.IsFullscreenButtonEnabled, "tap"),
            (controls.IsSkipButtonEnabled, "skip"),
            (controls.IsPauseButtonEnabled, "pause"),
            (controls.IsVideoSliderEnabled, "slider"),
        ];
        Assert.Equal(offered, string.Join(' ', all.Where(c => c.Is).Select(c => c.Name)));
    }

    /// <summary>
    /// The finger comes down once while the controls are fully shown and once just after their fade
    /// has begun, which the press must turn back.
    /// </summary>
    [Theory]
    [InlineData(2)]
    [InlineData(3.1f)] // they fade already
    public void The_controls_stay_as_long_as_a_finger_holds_the_slider(float since)
    {
        string root = Directory.CreateDirectory(host.DataFolder + "/controls").FullName;
        File.WriteAllText(
            root + "/Controls.template.xml",
            """
            <object name="Controls"><VideoPlayerControls _videoSlider="#Slider" _isVideoSliderEnabled="true"/>
              <object name="Slider"><CUIImage/><CUISlider/><GraphicFader _targetGraphics="#" _isVisibleOnAwake="false"/>
                <VideoPlayerSlider _slider="#" _graphicFader="#"/></object>
            </object>
            """
        );
        Assets.AddRoot(root);
        var controls = EngineObject.Copy(Assets.ByPath<SceneObject>("Controls")!).Get<VideoPlayerControls>()!;
        var slider = controls.VideoSlider!.Get<CUISlider>()!;
        var fader = slider.Get<GraphicFader>()!;
        host.Frame();
        controls.Show();
        host.Seconds(since);
        slider.OnPressed(new PointerEvent());
        host.Seconds(5);
        // Five seconds are longer than the controls stay by themselves, so only the held finger
        // can keep them at full alpha.
        Assert.Equal(1, fader.GetAlpha());
        slider.OnReleased(new PointerEvent());
        // The time to stay starts anew at the release; 3.5 s cover both the waiting and the fade.
        host.Seconds(3.5f);
        Assert.Equal(0, fader.GetAlpha());
    }
}
