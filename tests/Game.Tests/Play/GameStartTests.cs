/*
 * Starts the game from command-line words and checks which scenes load, when start-up counts as
 * done and when a start is given up. Start writes two tiny scenes into the host's data folder,
 * adds that folder as an asset root, reads the words and runs GameStart. The tests then advance
 * the host by frames or seconds and read static state such as Scenes, AppInitializer and
 * GameStart. Other files that a test needs, such as a preload scene, have to be written before
 * Start is called.
 */
using Corvel.Initialization;
using Corvel.Platforms;
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

public sealed class GameStartTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>Scenes and the parts that they need, without art.</summary>
    void Write(string file, string text) => TestHost.Write(Path.Combine(host.DataFolder, "content", file), text);

    /// <summary>
    /// Without a --scene word, scene stays null and Run picks the first scene itself. The files
    /// must lie in the folder before Run looks for them.
    /// </summary>
    void Start(params string[] words)
    {
        Write("Scenes/Initialization.scene.xml", "<scene><object name='Initialization'><AppInitializer/></object></scene>");
        Write("Scenes/Yard.scene.xml", "<scene><object name='Yard'/></scene>");
        Assets.AddRoot(Path.Combine(host.DataFolder, "content"));
        var options = new StartOptions();
        string? scene = null;
        options.Add("scene", "NAME", "", v => scene = v);
        GameStart.AddOptions(options);
        options.Read(words);
        GameStart.Run(scene);
    }

    [Theory]
    [InlineData("", "Initialization", "Initialization")]
    [InlineData("--scene=Yard", "Initialization Yard", "Yard")] // start-up comes along
    [InlineData("--scene Yard --alone", "Yard", "Yard")]
    public void The_game_begins_in_any_scene(string words, string loaded, string active)
    {
        // RemoveEmptyEntries turns the empty row into no words at all, instead of one empty word
        // that the options would have to read.
        Start(words.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        Assert.Equal((loaded, active), (string.Join(' ', Scenes.Loaded.Select(s => s.Name)), Scenes.Active.Name));
        // The two scenes written above hold no camera, so one that is enabled under --alone was
        // not loaded with them.
        Assert.Equal(words.Contains("alone"), Camera.AllEnabled.Count > 0);
        host.Frames(3);
        // With --alone the Initialization scene is not loaded, so its AppInitializer cannot
        // finish; otherwise three frames are enough.
        Assert.Equal(!words.Contains("alone"), AppInitializer.IsDone);
        Assert.True(Corvel.Addressables.SyncAddressables.Ready);
    }

    [Fact]
    public void Asset_packs_come_before_the_first_scene()
    {
        Write("Configs/PlayAssetPackConfig.json", """{"assetPacks": [{"name": "Songs", "deliveryMode": "FastFollow"}]}""");
        Write(
            "Scenes/Preload.scene.xml",
            "<scene><object name='Preload'><PreloadView m_AssetDeliveryService='#Packs'/><object name='Packs'><AssetDeliveryService/></object></object></scene>"
        );
        // The download fails, and the start must still go on to Initialization within two seconds.
        host.Expect("Error Downloading Pack \"Songs\"");
        Start();
        Assert.Equal("Preload", Scenes.Loaded.Single().Name);
        Assert.True(host.Until(() => AppInitializer.IsDone, 2));
        Assert.Equal("Initialization", Scenes.Active.Name);
    }

    [Fact]
    public void A_start_without_a_screen_ends_the_game()
    {
        Start();
        // At the first check 22.5 seconds have passed, 14 of them without the question on screen;
        // two more seconds must end the game.
        host.Seconds(7);
        var dialog = new SceneObject("Question").Add<WindowDialogPanel>();
        host.Seconds(8.5f);
        EngineObject.Destroy(dialog.Owner);
        host.Seconds(7); // whenever a parent answers, the start goes on from there
        Assert.False(GameStart.HasFailed);
        host.Seconds(2);
        Assert.True(GameStart.HasFailed && App.IsQuitAsked);
    }

    [Fact]
    public void A_recipe_opens_at_its_step_once_the_start_is_over()
    {
        Start("--recipe", "Cupcake", "--step", "3");
        string opened = "";
        // Set before the first frame runs, so that the request is recorded and no recipe is
        // opened. Five frames are too early for it, a second later it has come.
        GameStart.RecipeOpener = (name, step) => opened = $"{name} {step}";
        host.Frames(5);
        Assert.Equal("", opened);
        host.Seconds(1);
        Assert.Equal("Cupcake 3", opened);
        // The step has to be a number, so this start throws.
        Assert.Throws<OptionException>(() => Start("--step", "three"));
    }
}
