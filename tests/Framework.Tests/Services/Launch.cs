using System.Runtime.CompilerServices;

namespace Corvel.Framework.Tests.Services;

/// <summary>The game's own start-up documents in a game without a window.</summary>
sealed class Launch : IDisposable
{
    public readonly TestHost Host = new();

    public Launch()
    {
        Assets.AddRoot(Content);
        ContentRules.ReadLayers();
        foreach (string kind in (string[])["CorvelSpriteAtlasData", "Texture", "Sprite"])
            Host.Expect($"there is no {kind} '"); // drawings come with the content build
        Host.Expect("there is no data asset 'LunchBoxInitializer'"); // the game's own part, a floor above
    }

    public static string Content => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(Here())!, "../../../content"));

    static string Here([CallerFilePath] string path = "") => path;

    public void Run()
    {
        Begin();
        WaitForTheEnd();
    }

    public void Begin() => EngineObject.Copy(Assets.ByPath<SceneObject>("Initialization/StartUp")!);

    public void WaitForTheEnd() => Assert.True(Host.Until(() => Corvel.Initialization.AppInitializer.IsDone, 3));

    public void Dispose() => Host.Dispose();
}
