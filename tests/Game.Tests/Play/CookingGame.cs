/*
 * Puts the whole game's content on a test host and starts its flow, so that a test can load a
 * recipe and play it. The constructor does the set-up in a fixed order: content first, then
 * scenes, cameras, touch input and saving, and the flow last. Managers and assets are reached
 * through static members, so loading a recipe or opening it at a step relies on an instance having
 * been constructed before. Dispose hands over to the host.
 */
using Corvel.Cameras;
using Corvel.Flow;
using Corvel.QZB;
using Corvel.Saving;
using Corvel.Settings.Configurations;
using Corvel.TouchInput;

namespace Corvel.Game.Tests.Play;

/// <summary>The game's content and flow, at rest before the first recipe.</summary>
sealed class CookingGame : IDisposable
{
    public TestHost Host { get; } = new();

    public CookingGame(params (string File, string Text)[] more)
    {
        Assets.AddRoot(WholeGame.Content);
        ContentRules.ReadLayers();
        // A flow with one empty START view replaces the usual beginning, and HOME leads back to
        // it; recipes written by tests name HOME as their exitAction.
        Write(
            "XML/Start.xml",
            "<flow><action key=\"HOME\" view=\"START\" loading=\"true\" queue=\"true\"/><view key=\"START\" name=\"Start\"/></flow>"
        );
        Write("Scenes/Start.scene.xml", "<scene><object name=\"Start\"><View/></object></scene>");
        foreach (var (file, text) in more)
            Write(file, text);
        // Put first, so that a file a test passes in takes the place of the game's file at the
        // same path, as the Kiwi template does in CuttingTests.
        Assets.AddRoot(Path.Combine(Host.DataFolder, "content"), first: true);
        Scenes.Source = new SceneFiles();
        foreach (string name in (string[])["MainCamera", "GUICamera"])
            EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/Cameras/" + name)!);
        CameraManager.Instance.MainCamera = Camera.Main;
        TouchManager.PrewarmInstance();
        _ = SaveManager.Instance;
        Host.Expect("m_PausePanelContainer is null");
        Host.Expect("Step key not found");
        FlowManager.Instance.Initialize("XML/Flow", "XML/Start", "START");
        FlowManager.Instance.Launch();
        // Launch returns before the view is open, so frames run until it is; otherwise a test
        // would load its recipe into a flow that is still starting.
        if (!Host.Until(() => FlowManager.Instance.CurrentView is { State: ViewStateId.Opened }))
            throw new InvalidOperationException("The flow does not start.");
    }

    public void Dispose() => Host.Dispose();

    /// <summary>Begins with the step of this nickname; one without has that of its kind.</summary>
    public static void Open(string recipe, string step)
    {
        // This Recipe is read only to turn the nickname into an index; LoadRecipe then loads the
        // one that is played. An unknown nickname fails here with a null reference.
        int index = new Recipe(recipe, RecipeManager.PATH + recipe).GetRecipeStep(step)!.StepIndex;
        Assert.True(RecipeManager.Instance.LoadRecipe(recipe, index));
    }

    /// <summary>The narrator speaks, as a parent may choose it.</summary>
    public static void SetVoices(bool enabled = true) =>
        (UserPreferences.VoiceoversEnabledKey, UserPreferences.VoiceoversEnabled) = ("Voices", enabled);

    void Write(string file, string text) => TestHost.Write(Path.Combine(Host.DataFolder, "content", file), text);
}
