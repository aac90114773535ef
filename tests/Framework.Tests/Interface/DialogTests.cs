/*
 * Checks dialogs that run through the flow system, together with connectivity, saving pictures and
 * rendering a camera to a texture. The constructor registers two views and the actions between
 * them, launches view A and waits until the flow is idle. A dialog then opens as a popup whose
 * scene holds a Prompt, which keeps the parameters it was given so that tests can read them and
 * call the actions inside. After whatever opens or closes a dialog, Settle must run before the
 * result is looked at.
 */
using Corvel.Flow;
using Corvel.Images;
using Corvel.Networking;
using Corvel.UI.Dialogs;

namespace Corvel.Framework.Tests.Interface;

public sealed class DialogTests : IDisposable
{
    /// <summary>Stands in for the dialog's scene.</summary>
    sealed class Prompt : View
    {
        /// <summary>
        /// Holds the prompt that is open now, or null. It is static because the flow creates the
        /// view and a test has no other way to reach it.
        /// </summary>
        public static Prompt? Shown;
        public Dictionary<string, object?> Said = [];

        public override void OnViewLoaded(Dictionary<string, object?>? parameters)
        {
            base.OnViewLoaded(parameters);
            Shown = this;
            // Copies the parameters, so that what a test reads stays as it was at the time of
            // loading.
            Said = new(parameters!);
        }

        public void Call(string action) => ((Action)Said[action]!)();

        public override void OnViewClosed()
        {
            // Closing always calls this action, so a dialog opened without CLOSED_ACTION would
            // throw here. It runs before Shown is cleared.
            Call("CLOSED_ACTION");
            Shown = null;
            base.OnViewClosed();
        }
    }

    readonly TestHost host = new();
    readonly FlowManager flow;

    public DialogTests()
    {
        // The static value outlives a test instance, so a prompt left open by an earlier test must
        // not be taken for a new one.
        Prompt.Shown = null;
        Corvel.TouchInput.TouchManager.PrewarmInstance();
        flow = FlowManager.Instance;
        // With exitOnBack set, the back key on this view leads to the quit question.
        flow.Views["A"] = new ViewNode("A", "AScene", exitOnBack: true);
        flow.Views["DIALOG"] = new ViewNode("DIALOG", "DialogScene");
        foreach (var action in new ActionNode[] { new("CLOSE", ""), new("GO_A", "A"), new("GO_TO_DIALOG_PROMPT", "DIALOG", popup: true) })
            flow.FlowActions[action.Key] = action;
        host.AddScene("AScene", root => root.Add<View>());
        host.AddScene("DialogScene", root => root.Add<Prompt>());
        flow.Launch("", "", "A");
        Settle();
    }

    public void Dispose() => host.Dispose();

    /// <summary>
    /// Waits for the flow to finish, failing if it does not within the limit, and then runs two
    /// more frames. It returns the open prompt, or null when none is open, so it serves to check
    /// both opening and closing.
    /// </summary>
    Prompt? Settle()
    {
        Assert.True(host.Until(() => !flow.IsBusy, 5));
        host.Frames(2);
        return Prompt.Shown;
    }

    [Fact]
    public void A_dialog_says_what_its_builder_holds_and_calls_back()
    {
        string told = "";
        // Parameter names are case-sensitive: "message" is passed on beside "MESSAGE" and does not
        // replace the message text.
        var dialog = new DialogBuilder { MessageText = "Hello", FlowParameters = { ["TITLE"] = "Mine", ["message"] = "other" } };
        dialog.AddButton("More", () => told += "more ");
        // A repeated label and an empty one are both dropped, so the dialog receives a single
        // dynamic button, bound to the first action.
        dialog.AddButton("More", () => told += "never");
        dialog.AddButton("", () => { });
        dialog.ShowDialog();
        var said = Settle()!.Said;
        Assert.Equal(
            ("Hello", "Mine", "other", false, false, true, -1),
            (
                said["MESSAGE"],
                said["TITLE"],
                said["message"],
                said["IS_CONFIRM_BUTTON_ENABLED"],
                said["IS_CANCEL_BUTTON_ENABLED"],
                said["IS_CLOSE_BUTTON_ACTIVE"],
                said["TEXT_SIZE_OVERRIDE"]
            )
        );
        // The confirm button was reported as disabled because nobody listened when the dialog was
        // shown. The action still looks up its listeners when it is called, so this late one is
        // heard.
        dialog.Confirmed += () => told += "confirmed"; // also after it was shown
        Assert.Single((Dictionary<string, Action>)said["DYNAMIC_BUTTONS"]!).Value();
        Prompt.Shown!.Call("CONFIRMED_ACTION");
        Assert.Equal("more confirmed", told);
    }

    [Fact]
    public void The_back_key_asks_before_the_game_ends()
    {
        new LaunchAndroidAction().Invoke();
        flow.OnBackButtonPressed();
        var prompt = Settle()!;
        Assert.Equal("QUIT_CONFIRMATION_MESSAGE", prompt.Said["MESSAGE"]);
        prompt.Call("CANCELLED_ACTION");
        Assert.Null(Settle());
        // The quit after a confirmation comes with a delay that ends within 0.6 seconds. Waiting a
        // full second here shows that cancelling did not start it.
        host.Seconds(1);
        Assert.False(App.IsQuitAsked);
        flow.OnBackButtonPressed();
        Settle()!.Call("CONFIRMED_ACTION");
        Assert.Null(Settle());
        host.Seconds(0.6f);
        Assert.True(App.IsQuitAsked);
    }

    [Fact]
    public void Without_the_internet_a_dialog_takes_the_place_of_what_needs_it()
    {
        int reached = 0;
        int closed = 0;
        Reach.Forced = Reachability.Network;
        // With a connection the first callback runs at once and no dialog opens. Without one the
        // call returns false and the first callback is not run.
        Assert.True(NetworkReachabilityDialog.EvaluateConnectivity(() => reached++, () => closed++));
        CorvelInternetReachability.Instance.NetworkReachability = Reachability.None;
        Assert.False(NetworkReachabilityDialog.EvaluateConnectivity(() => reached++, () => closed++));
        var prompt = Settle()!;
        Assert.Equal((1, 0, "NO_INTERNET2_POPUP_MSG"), (reached, closed, prompt.Said["TITLE"]));
        prompt.Call("CONFIRMED_ACTION");
        Assert.Null(Settle());
        // Confirming also closes the view, which calls CLOSED_ACTION, yet the closed callback may
        // be counted only once. The refused action is not run afterwards.
        Assert.Equal((1, 1), (reached, closed));
    }

    [Fact]
    public void A_picture_goes_to_the_users_pictures_and_tells_how_it_went()
    {
        List<ImageSaveResult> told = [];
        NativeImageManager.Instance.ImageSaveResultCallback = told.Add;
        NativeImageManager.Instance.SaveImageToLibrary(new Texture(3, 2), "Lunch");
        // The result is not reported within the call but only by the next frame.
        Assert.Empty(told);
        host.Frame();
        string file = Assert.Single(Directory.GetFiles(Path.Combine(Paths.Pictures, "Sharing")));
        Assert.Matches(@"Lunch\d{4}-\d\d-\d\d_\d\d-\d\d-\d\d\.png$", file);
        Assert.Equal(3, ImageManager.LoadTextureFromDisk(Path.GetDirectoryName(file)!, Path.GetFileName(file))!.Width);
        Directory.Delete(Path.GetDirectoryName(file)!, true);
        // A file with the folder's name makes it impossible to create the folder, so the next save
        // must fail. That has to reach the callback as Failure and not as an exception.
        File.WriteAllText(Path.GetDirectoryName(file)!, "in the way");
        NativeImageManager.Instance.SaveImageToLibrary(new Texture(3, 2), "Lunch");
        host.Frame();
        Assert.Equal([ImageSaveResult.Success, ImageSaveResult.Failure], told);
    }

    [Fact]
    public void A_camera_that_takes_a_picture_keeps_only_a_texture_of_the_content()
    {
        string folder = Path.Combine(host.DataFolder, "Content");
        Directory.CreateDirectory(Path.Combine(folder, "Textures"));
        File.WriteAllText(Path.Combine(folder, "Textures/Film.target.xml"), "<target width=\"64\" height=\"48\"/>");
        Assets.AddRoot(folder);
        var camera = new SceneObject("Camera").Add<Camera>();
        Assert.Equal(32, ImageManager.RenderToTexture(camera, 32, 24)!.Width);
        // Without a texture path the camera gets a target only for the shot, and it is taken away
        // again afterwards.
        Assert.Null(camera.Target);
        var album = new Texture(100, 100);
        // The given texture is filled and returned, not a new one. The target named by the path
        // belongs to the content, so it stays on the camera, at its own width of 64 and not the
        // requested 32.
        Assert.Same(album, ImageManager.RenderToTexture(camera, 32, 24, album, renderTexturePath: "Film"));
        Assert.Equal(64, camera.Target!.Width);
    }

    [Fact]
    public void A_picture_that_the_disk_refuses_is_there_until_the_game_closes()
    {
        string folder = Path.Combine(host.DataFolder, "Pictures");
        // A file stands where the folder should be, so writing the picture cannot succeed.
        File.WriteAllText(folder, "in the way");
        host.Expect("stays as it was");
        ImageManager.SaveTextureLater(folder, "a.png", new Texture(3, 2));
        // Nothing reached the disk, so this answer comes from the copy held in memory. Forgetting
        // the texture drops that copy, and the same request then gives null.
        Assert.Equal(3, ImageManager.LoadTextureFromDisk(folder, "a.png")?.Width);
        ImageManager.ForgetTexture(folder, "a.png");
        Assert.Null(ImageManager.LoadTextureFromDisk(folder, "a.png"));
    }
}
