using Corvel.Cameras;
using Corvel.Flow.LoadingScreens;
using Corvel.Framework.Tests.Services;

namespace Corvel.Framework.Tests.Flow;

public sealed class RoomTests : IDisposable
{
    static readonly Dictionary<string, object?> s_staying = new() { [""] = null };

    readonly Launch launch = new();
    readonly RoomLoadingScreen screen;
    readonly RoomPlace place;
    int shown;
    int hidden;

    public RoomTests()
    {
        launch.Run();
        var own = new SceneObject("Own");
        own.Keep(); // the game loads its first scene meanwhile
        screen = new SceneObject("Screen", own).Add<RoomLoadingScreen>();
        place = new SceneObject("Background", own).Add<RoomPlace>();
    }

    public void Dispose() => launch.Dispose();

    static Vector3 Camera => CameraManager.Instance.MainCamera!.Transform.Position.WithZ(0);
    static bool IsPictureHanging => SceneObject.Find("LastPicture") is not null;

    void Show()
    {
        screen.Show(() => shown++, s_staying);
        Assert.True(launch.Host.Until(() => !screen.IsBusy, 1));
    }

    void Hide()
    {
        screen.Hide(() => hidden++);
        Assert.True(launch.Host.Until(() => !screen.IsBusy, 1));
    }

    [Fact]
    public void A_camera_keeps_its_name_when_another_one_that_wanted_it_goes()
    {
        launch.Host.Expect("already exists");
        foreach (string name in (string[])["First", "Second"])
        {
            var owner = new SceneObject(name) { Active = false };
            owner.Add<Camera>();
            owner.Add<ManagedCamera>().CameraName = "Photo";
            owner.Active = true;
        }
        EngineObject.DestroyNow(SceneObject.Find("Second")!);
        Assert.Equal("First", CameraManager.Instance["Photo"]?.Name);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 0)]
    [InlineData(0, -1)]
    [InlineData(1, 1)]
    public void From_place_to_place_the_last_picture_stays_until_the_next_is_there(int x, int y)
    {
        Show();
        Assert.True(IsPictureHanging);
        place.m_At = new Vector2(x, y);
        Hide();
        Assert.Equal(x != 0 || y != 0, IsPictureHanging);
        Assert.False(Camera.X != 0 && Camera.Y != 0, "no way goes across");
        launch.Host.Seconds(0.6f);
        Assert.Equal((1, 1, false, default(Vector3)), (shown, hidden, IsPictureHanging, Camera));
    }

    [Fact]
    public void A_change_in_the_middle_of_a_way_begins_in_the_room()
    {
        Show();
        place.m_At = new Vector2(1, 0);
        Hide();
        launch.Host.Seconds(0.2f);
        Assert.NotEqual(default, Camera);
        Show();
        Assert.Equal(default, Camera);
        Hide();
        Assert.Equal((2, 2, false), (shown, hidden, IsPictureHanging));
    }

    [Fact]
    public void A_change_that_begins_as_a_way_ends_is_not_lost()
    {
        for (int frames = 26; frames < 34; frames++)
        {
            place.m_At = default;
            Show();
            place.m_At = new Vector2(1, 0);
            Hide();
            launch.Host.Frames(frames);
            Show();
            Hide();
            launch.Host.Seconds(1);
        }
    }

    [Fact]
    public void A_picture_that_melts_does_not_hang_before_a_pause()
    {
        Tweening.TweenPauseHandler.Initialize();
        MeltingPicture.Hang();
        launch.Host.Frames(2);
        Assert.True(IsPictureHanging);
        PauseManager.Instance.Pause();
        launch.Host.Seconds(0.2f);
        Assert.False(IsPictureHanging);
    }

    [Fact]
    public void A_slow_machine_shows_a_picture_before_it_melts()
    {
        MeltingPicture.Hang();
        Window.IsCatchingUp = true;
        launch.Host.Seconds(0.3f);
        Assert.True(IsPictureHanging);
        Window.IsCatchingUp = false;
        launch.Host.Seconds(0.2f);
        Assert.False(IsPictureHanging);
    }

    sealed class Bowl : Component, IGoesAlong
    {
        public bool IsGoingAlong => true;
    }

    [Fact]
    public void What_goes_along_is_lifted_out_of_the_room_while_the_camera_walks()
    {
        var bowl = new SceneObject("Bowl", place.Owner.Parent);
        bowl.Add<Bowl>();
        var (seen, unseen) = (Layers.ByName("Eatable"), Layers.ByName("FoodInside"));
        var batter = new SceneObject("Batter", bowl) { Layer = seen };
        var inside = new SceneObject("Inside", bowl) { Layer = unseen };
        screen.Owner.Layer = 5;
        Show();
        Assert.Equal((0, seen, unseen), (bowl.Layer, batter.Layer, inside.Layer));
        place.m_At = new Vector2(0, -1);
        Hide();
        Assert.Equal((5, 5, unseen), (bowl.Layer, batter.Layer, inside.Layer));
        launch.Host.Seconds(0.7f);
        Assert.Equal((0, seen, unseen), (bowl.Layer, batter.Layer, inside.Layer));
    }

    [Theory]
    [InlineData("no room")]
    [InlineData("a curtain")]
    [InlineData("no camera")]
    public void Elsewhere_the_curtain_closes(string why)
    {
        if (why == "no room")
            EngineObject.DestroyNow(place.Owner);
        else if (why == "a curtain")
            place.m_IsLeftByCurtain = true;
        else
        {
            launch.Host.Expect("Camera is not registered");
            EngineObject.DestroyNow(CameraManager.Instance.GUICamera!.Owner);
        }
        Show();
        Assert.False(IsPictureHanging);
        Hide();
        Assert.Equal((1, 1), (shown, hidden));
    }
}
