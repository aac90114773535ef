/*
 * Runs FilmPlayer on films that Reel builds from small pictures, and checks pictures, sound,
 * events, sources and failures. Player makes a film player that writes its events into a list
 * owned by the test, so what happened and in which order can be compared at once. Loading has to
 * be awaited with reel.Wait, while playback moves on with the host's frames, through host.Seconds
 * and host.Frames. Reel works in the data folder of the host, so the host is made first and
 * disposed last.
 */
using System.Net;

namespace Corvel.Game.Tests.Film;

public sealed class FilmTests : IDisposable
{
    readonly TestHost host = new();
    readonly Reel reel;

    public FilmTests() => reel = new Reel(host);

    public void Dispose()
    {
        reel.Dispose();
        host.Dispose();
    }

    /// <summary>
    /// A null clip leaves the choice of the film to the test, which then sets Source and Url.
    /// Failures keep their reason, so that a test can match the words behind 'failed: '.
    /// </summary>
    FilmPlayer Player(FilmClip? clip, List<string> told)
    {
        var player = new SceneObject("Player").Add<FilmPlayer>();
        player.Clip = clip;
        player.Prepared += () => told.Add("prepared");
        player.Begun += () => told.Add("begun");
        player.Ended += () => told.Add("ended");
        player.Sought += () => told.Add("sought");
        player.Failed += why => told.Add("failed: " + why);
        return player;
    }

    [Fact]
    public void A_folder_becomes_a_film_that_plays_once()
    {
        List<string> told = [];
        List<long> seen = [];
        var clip = reel.Make();
        Assert.Equal((16, 8, 12, 1), (clip.Width, clip.Height, clip.PictureCount, clip.Length));
        var player = Player(clip, told);
        player.ReportsPictures = true;
        player.PictureReady += seen.Add;
        player.Play();
        Assert.True(reel.Wait(() => player.IsPlaying));
        host.Seconds(0.51f);
        // 0.51 s at 12 pictures a second is 6.12, so picture 6 is up, with the shade 6 * 20 = 120.
        // This also needs the files in the order of their numbers: sorted as plain text, p10 and
        // p11 would come before p2, and p4 with shade 80 would stand here.
        Assert.Equal(6, player.PictureIndex);
        Assert.Equal(120, player.Picture![3, 3].R, 4f);
        host.Seconds(1);
        Assert.Equal(["prepared", "begun", "ended"], told);
        Assert.Equal(Enumerable.Range(0, Reel.Pictures).Select(i => (long)i), seen);
        // At its end the film keeps its last picture, and Time rests at the full length instead of
        // going back to 0.
        Assert.Equal((false, 11, 1), (player.IsPlaying, player.PictureIndex, player.Time));
        player.Play(); // anew
        host.Frames(2);
        Assert.Equal((true, 0), (player.IsPlaying, player.PictureIndex));
        // 0.75 s * 12 is picture 9, and the jump is reported after the picture events of the new
        // pass have begun.
        player.Time = 0.75;
        host.Frames(2);
        Assert.Equal((9, "sought"), (player.PictureIndex, told[^1]));
        player.Pause();
        host.Seconds(1);
        Assert.Equal(9, player.PictureIndex);
        player.Stop();
        Assert.Equal((0, 0), (player.PictureIndex, player.Time));
    }

    [Fact]
    public void A_film_begins_where_it_was_told_to_whatever_ran_before()
    {
        var player = Player(reel.Make(), []);
        player.Play();
        // Time tells a film that has ended from one that is still loading, as IsPlaying is false
        // for both.
        Assert.True(reel.Wait(() => player is { IsPlaying: false, Time: 1 }));
        player.Clip = FilmClip.Open(reel.MakeFile(rate: 4));
        player.Play();
        Assert.True(reel.Wait(() => player.IsPlaying));
        // The former film ended at 1 s; the new one, 12 pictures at 4 a second and so 3 s long,
        // must not begin there.
        Assert.InRange(player.Time, 0, 0.1);
        player.Clip = FilmClip.Open(reel.MakeFile(rate: 3));
        // Three pictures a second make 4 s, so 3.5 lies within the new film though not within the
        // one of 3 s before it. The wish is set before loading and has to outlast it.
        player.Time = 3.5;
        player.Play();
        // Length is asked as well, because the film before could still be the one that is playing.
        Assert.True(reel.Wait(() => player is { IsPlaying: true, Length: 4 }));
        Assert.InRange(player.Time, 3.5, 3.6);
    }

    [Fact]
    public void A_loop_ends_once_in_each_pass_and_goes_faster_when_asked()
    {
        List<string> told = [];
        var player = Player(reel.Make(), told);
        player.Loop = true;
        player.Speed = 2;
        player.Play();
        Assert.True(reel.Wait(() => player.IsPlaying));
        // At double speed a pass of 1 s takes 0.5 s, so 1.6 s hold three ends and a part of the
        // fourth pass.
        host.Seconds(1.6f);
        Assert.Equal((3, true), (told.Count(t => t == "ended"), player.IsPlaying));
    }

    [Fact]
    public void The_sound_of_the_language_leads_the_pictures()
    {
        string voice = Path.Combine(AppContext.BaseDirectory, "../../../../../content/Audio/VO/en/Recipes/Cake/SmoothFondant.ogg");
        Directory.CreateDirectory(reel.From + "/Films/Ball");
        foreach (string language in new[] { "en", "fr" })
            File.Copy(voice, $"{reel.From}/Films/Ball/{language}.ogg");
        var clip = reel.Make("<sound language='en' file='en.ogg'/><sound language='fr' file='fr.ogg'/>");
        Assert.Equal(["en", "fr"], clip.Tracks.Select(t => t.Language));
        var player = Player(clip, []);
        var speaker = new SceneObject("Speaker").Add<SoundSource>();
        player.Sound = FilmSound.Source;
        player.Speaker = speaker;
        player.Track = 1;
        player.Prepare();
        Assert.True(reel.Wait(() => player.IsPrepared));
        player.Time = 0.25;
        player.Play();
        host.Seconds(0.5f);
        Assert.True(speaker.IsPlaying && speaker.Clip!.Length > 0.5f);
        Assert.Equal(player.Time, speaker.Time, 0.02);
        // The start at 0.25 s and half a second of play give 0.75 s, which leaves 0.25 s of the
        // film for the second Play below.
        Assert.Equal(0.75, player.Time, 0.05);
        player.Pause();
        Assert.False(speaker.IsPlaying);
        player.Play();
        host.Seconds(0.5f);
        Assert.False(player.IsPlaying || speaker.IsPlaying);
    }

    /// <summary>
    /// The first content is shorter than any header could be read from, the second is long enough
    /// but of another kind, and null takes a good film cut to its first 300 bytes. Either reason is
    /// accepted for the cut one.
    /// </summary>
    [Theory]
    [InlineData("FILM", 0, "ends too early")]
    [InlineData("no film at all, but long enough", 0, "this is no film")]
    [InlineData(null, 300, "ends too early|damaged")]
    public void A_damaged_film_fails_once(string? content, int cut, string why)
    {
        List<string> told = [];
        reel.Make();
        string file = reel.To + "/Films/Ball.film";
        string damaged = host.DataFolder + "/Damaged.film";
        File.WriteAllBytes(damaged, content is null ? File.ReadAllBytes(file)[..cut] : System.Text.Encoding.ASCII.GetBytes(content));
        var player = Player(null, told);
        player.Source = FilmSource.Url;
        player.Url = damaged;
        player.Play();
        Assert.True(reel.Wait(() => told.Count > 0));
        // A few more frames give a repeated report the time to show up; Assert.Single then refuses
        // it.
        host.Frames(5);
        Assert.Matches("^failed: .*(" + why + ")", Assert.Single(told));
        player.Url = file; // the next one is a new try
        player.Play();
        Assert.True(reel.Wait(() => player.IsPlaying));
    }

    /// <summary>
    /// Tries ports upwards from 42300 until one is free. The filter lets the exception out at
    /// 42400, so the search ends there with an error instead of running on.
    /// </summary>
    static HttpListener Listen(out int port)
    {
        for (port = 42300; ; port++)
        {
            var server = new HttpListener(); // one that could not start is of no further use
            server.Prefixes.Add($"http://localhost:{port}/");
            try
            {
                server.Start();
                return server;
            }
            catch (HttpListenerException) when (port < 42400) { }
        }
    }

    [Theory]
    [InlineData("/gone.film", "failed: ")]
    [InlineData("https://films.example.com/a.film", "failed: 'films.example.com' is not asked")]
    [InlineData("http://localhost:PORT/a.film", "prepared")]
    public void Films_come_from_files_and_from_this_machine_only(string url, string expected)
    {
        List<string> told = [];
        reel.Make();
        using var server = Listen(out int port);
        // Answers one request with the whole film. In the cases that ask no server the listener is
        // disposed while still waiting, and OnlyOnRanToCompletion then keeps the answer from being
        // tried.
        var answer = server
            .GetContextAsync()
            .ContinueWith(
                request => request.Result.Response.Close(File.ReadAllBytes(reel.To + "/Films/Ball.film"), false),
                TaskContinuationOptions.OnlyOnRanToCompletion
            );
        var player = Player(null, told);
        player.Source = FilmSource.Url;
        player.Url = url.Replace("PORT", port.ToString());
        player.Prepare();
        Assert.True(reel.Wait(() => told.Count > 0));
        Assert.StartsWith(expected, told[0]);
    }

    [Fact]
    public void The_picture_goes_where_it_is_wanted()
    {
        var player = Player(reel.Make(), []);
        var painter = new SceneObject("Screen").Add<MeshPainter>();
        painter.SharedMaterial = new Material();
        player.Output = FilmPicture.Material;
        player.Renderer = painter;
        player.Play();
        Assert.True(reel.Wait(() => player.PictureIndex > 0));
        Assert.Same(player.Picture, painter.OwnMaterial!.MainTexture);
        var camera = new SceneObject("Camera").Add<Camera>();
        player.Output = FilmPicture.FarPlane;
        player.Camera = camera;
        player.Loop = true;
        // The loop keeps the film running, so that there is still a picture to put on the plate
        // behind the scene.
        host.Seconds(0.2f);
        var plate = camera.Owner.Child("Film")!;
        Assert.Equal(2 * 384 * camera.Aspect, plate.Transform.LocalScale.X, 1f);
        EngineObject.Destroy(player.Owner);
        host.Frame();
        // The plate hangs under the camera and not under the player, so it has to be removed along
        // with the player on purpose.
        Assert.Null(camera.Owner.Child("Film"));
    }

    /// <summary>
    /// A picture of 200 x 100 in a room of 400 x 300 can grow 2 times by width or 3 times by
    /// height. Inside takes the smaller factor, Outside the larger one, and Stretch gives up the
    /// shape.
    /// </summary>
    [Theory]
    [InlineData(FilmFit.None, 200, 100)]
    [InlineData(FilmFit.Height, 600, 300)]
    [InlineData(FilmFit.Width, 400, 200)]
    [InlineData(FilmFit.Inside, 400, 200)]
    [InlineData(FilmFit.Outside, 600, 300)]
    [InlineData(FilmFit.Stretch, 400, 300)]
    public void Pictures_fit_their_room(FilmFit fit, float width, float height) =>
        Assert.Equal(new Vector2(width, height), FilmPlayer.SizeOf(new Vector2(200, 100), new Vector2(400, 300), fit));

    [Fact]
    public void The_build_names_what_is_wrong_with_a_film()
    {
        reel.Picture("a", 0);
        reel.Picture("b", 0, width: 20);
        File.WriteAllText(reel.From + "/Films/Ball/film.xml", "<film/>");
        // The first picture sets the size, 16 x 8, and b is 20 wide. The reason is found in Faults
        // because Reel catches the error output.
        Assert.Equal(1, reel.Build());
        Assert.Contains("'b.svg' is 20 x 8, the first picture 16 x 8", reel.Faults);
    }
}
