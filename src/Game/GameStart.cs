using System.Collections;
using Corvel.AssetDelivery.Configuration;
using Corvel.Downloads.Updates;
using Corvel.Initialization;
using Corvel.Ntp;
using Corvel.Platforms;
using Corvel.Serialization;
using Corvel.Tweening;
using Corvel.Video;

namespace Corvel.QZB;

/// <summary>How the game begins: what runs before and after its first scene, in this order.</summary>
public static class GameStart
{
    const string FirstScene = "Initialization";
    const string PreloadScene = "Preload"; // leads on to the first
    const string Curtain = "Prefabs/UI/LoadingScreen";
    const string Looks = "Materials/Looks";
    const string FirstPanel = "Textures/Interface/PanelDialog";
    const int RestFrames = 30;
    const float LongestWait = 8; // the first screen comes within one second

    /// <summary>They melt into each other without a curtain.</summary>
    static readonly string[] s_firstScenes = ["VideoPlayer", "LegalPrompt"];

    static string? s_recipe;
    static int s_step;
    static bool s_isAlone;
    static string? s_host;

    /// <summary>The game has ended because it came to no screen.</summary>
    public static bool HasFailed { get; private set; }

    /// <summary>Opens a recipe at a step.</summary>
    public static Action<string, int> RecipeOpener { get; set; } = OpenRecipeAt;

    static void OpenRecipeAt(string name, int step)
    {
        if (!RecipeManager.Instance.LoadRecipe(name, step))
            Log.Error($"There is no recipe '{name}'.");
    }

    public static void AddOptions(StartOptions options)
    {
        options.Add("recipe", "NAME", "begins with this recipe", value => s_recipe = value);
        options.Add("step", "N", "the recipe's step to begin with, from 0; what was cut or poured before is missing", value =>
            s_step = StartOptions.Whole(value)
        );
        options.Add("alone", "", "only the scene, without the game's start-up", _ => s_isAlone = true);
        options.Add("host", "ADDRESS", "where new content comes from", value => s_host = value);
    }

    /// <summary>Opens a scene of the content, or the first one.</summary>
    public static void Run(string? scene = null)
    {
        ContentRules.ReadLayers();
        Scenes.Source = new SceneFiles();
        scene ??= new AssetDeliveryConfiguration().AssetPacks.Count > 0 ? PreloadScene : FirstScene;
        Scenes.Announce(scene);
        if (!s_isAlone)
        {
            InstalledContent.BeginTrial();
            ScriptQuestions.Add("view", _ => "the game is still starting"); // until the flow answers
            UpgradeStoredData();
            AnimationPauseHandler.Initialize();
            TweenPauseHandler.Initialize();
            UpdateRunner.CreateInstance();
            StoreLocalization.Initialize();
            CUIInitializer.OnApplicationLaunch();
            if (Scenes.IndexOf(FirstScene) == 0 && scene != PreloadScene)
                InitializationSceneLoader.InitializeOnLoad();
        }
        if (Scenes.Load(scene, added: Scenes.ByName(FirstScene) is not null) is { } first)
            Scenes.Active = first;
        Addressables.SyncAddressables.Initialize();
        if (s_isAlone)
        {
            ShowAlone();
            return;
        }
        UpdateRunner.Instance.StartRoutine(AwaitFirstScreen());
        Foresight.PrepareMore($"panel=\"{FirstPanel}\"", "", (int)CorvelSprite.ScreenScale); // while all else starts
        ValidatedTime.InitializeOnLoad();
        ContentUpdater.Begin(s_host);
        AppInitializer.Initialized += PrepareFirstTouch;
        if (s_recipe is not null)
            AppInitializer.Initialized += () => UpdateRunner.Instance.StartRoutine(OpenRecipe());
    }

    /// <summary>With damaged documents no screen ever comes: who sits before the empty window has to hear why.</summary>
    static IEnumerator AwaitFirstScreen()
    {
        for (float waited = 0; FlowManager.Present?.CurrentView == null; waited += Time.Delta)
        {
            if (MayTakeLong)
                waited = 0;
            if (waited > LongestWait)
            {
                HasFailed = true;
                InstalledContent.Refuse();
                App.Quit();
                yield break;
            }
            yield return null;
        }
        FlowManager.Instance.ScreenFailed += InstalledContent.Refuse;
        yield return AwaitRest();
        InstalledContent.EndTrial();
    }

    /// <summary>More content is on its way, or a parent is asked something.</summary>
    static bool MayTakeLong => Scenes.ByName(PreloadScene) is not null || SceneObject.FindFirst<WindowDialogPanel>() is not null;

    /// <summary>Before anybody reads them. One that breaks off has its next chance at the next start.</summary>
    static void UpgradeStoredData() => Guarded.Call(() => new SerializationUpgrader().TryUpgrade());

    /// <summary>What is wanted from the first screen on; the curtain closes when that is left.</summary>
    static void PrepareFirstTouch()
    {
        Foresight.FetchAll();
        Moves.PrepareSounds();
        Font.Default?.Prepare();
        Foresight.PrepareMore($"curtain=\"{Curtain}\"", "", (int)CorvelSprite.ScreenScale);
        if (Assets.ByPath<TextAsset>(Looks) is { } looks)
        {
            Rehearsal.Prepare(looks.Text);
            Rehearsal.Finish(s_firstScenes);
        }
    }

    /// <summary>The game's cameras come with its start-up.</summary>
    static void ShowAlone()
    {
        if (Camera.AllEnabled.Count > 0)
            return;
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsMain, camera.Transform.Position) = (true, new Vector3(0, 0, -500));
    }

    static IEnumerator OpenRecipe()
    {
        yield return AwaitRest();
        RecipeOpener(s_recipe!, s_step);
    }

    /// <summary>The first screens lead on by themselves to one that stays.</summary>
    static IEnumerator AwaitRest()
    {
        for (int rest = 0; rest < RestFrames; rest++)
        {
            yield return null;
            if (FlowManager.Present is not { } flow)
                continue;
            var film = flow.CurrentView as VideoPlayerView;
            if (flow.IsBusy || flow.CurrentView == null || film != null)
                rest = 0;
            if (s_recipe is not null)
                film.Live?.Close(); // who asks for a dish has seen it
        }
    }
}
