using System.Runtime.CompilerServices;
using System.Xml.Linq;
using Corvel.ContentTool;
using Corvel.Flow;
using Corvel.QZB;

namespace Corvel.Game.Tests.Recipes;

public class StandInRecipeStep(XElement element) : RecipeStep(element);

/// <summary>A step of any recipe in which nothing happens but what the test does.</summary>
public class StandInStepView : RecipeStepView<StandInRecipeStep>
{
    protected override void LoadStep()
    {
        base.LoadStep();
        foreach (var (name, _) in m_RecipeStep!.StepComponents)
            if (RecipeWalkTests.ItemNamed(name) is { } item)
            {
                item.Owner.Active = true;
                RegisterRecipeItem(item, Transform);
            }
    }

    public void Finish() => OnStepFinish();
}

public class StandInItem : RecipeItem, IRemembersState
{
    public int Work;
    public object State
    {
        get => Work;
        set => Work = (int)value;
    }
}

/// <summary>A hasty child walks through every recipe: forward, back, home, pausing, looking away, pressing twice.</summary>
public sealed class RecipeWalkTests : IDisposable
{
    /// <summary>WALK_MOVES=10000 takes half a minute.</summary>
    static readonly int s_moves = int.TryParse(Environment.GetEnvironmentVariable("WALK_MOVES"), out int moves) ? moves : 2_000;

    static string Documents([CallerFilePath] string here = "") =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(here)!, "../../../content/XML/Recipes"));

    static readonly string[] s_recipes =
    [
        .. Directory
            .GetFiles(Documents(), "*.xml")
            .Select(f => Path.GetFileNameWithoutExtension(f))
            .Where(n => n != "Ingredients")
            .Order(StringComparer.Ordinal),
    ];

    readonly Kitchen kitchen;
    readonly System.Random chance = new(7);

    public RecipeWalkTests()
    {
        kitchen = new Kitchen(k =>
        {
            foreach (string name in s_recipes)
                Prepare(k, name);
            k.Write(
                "XML/Flow.xml",
                """
                <flow>
                  <action key="CLOSE"/>
                  <action key="GO_TO_MAIN_MENU" view="MENU" loading="true" queue="true"/>
                  <action key="GO_TO_GALLERY" view="MENU" loading="true" queue="true"/>
                  <action key="GO_TO_STAND_IN_RECIPE_STEP" view="STEP" loading="true" reload="true" queue="true"/>
                  <action key="ASK" view="POPUP" popup="true"/>
                  <view key="MENU" name="Menu"/><view key="STEP" name="Step"/><view key="POPUP" name="Popup"/>
                </flow>
                """
            );
            k.Write("XML/Start.xml", "<flow/>");
        });
        kitchen.Host.AddScene("Menu", root => root.Add<View>());
        kitchen.Host.AddScene("Popup", root => root.Add<View>());
        kitchen.Host.AddScene("Step", root =>
        {
            root.Add<StandInStepView>();
            root.Add<StepItemPositionner>().m_ItemMovementVelocity = 20_000;
        });
        kitchen.Host.Expect("m_PausePanelContainer is null");
        FlowManager.Instance.Initialize("XML/Flow", "XML/Start", "MENU");
        FlowManager.Instance.Launch();
        Settle("the menu");
    }

    public void Dispose() => kitchen.Dispose();

    /// <summary>The document with its own things and order of steps, and a stand-in for each kind.</summary>
    static void Prepare(Kitchen kitchen, string name)
    {
        var root = XDocument.Parse(RecipeBuild.Text(Path.Combine(Documents(), name + ".xml"))).Root!;
        foreach (var thing in root.Element("Components")!.Elements())
        {
            string folder = BakingEnums.EnumToAssetName((string)thing.Attribute("type")!);
            string prefab = (string)thing.Attribute("prefabName")!;
            kitchen.Write($"Prefabs/GameScene/{folder}/{prefab}.template.xml", $"<object name=\"{prefab}\"><StandInItem/></object>");
        }
        foreach (var step in root.Element("steps")!.Elements())
        {
            foreach (string part in (string[])["Appliances", "Tray", "VoiceOvers"])
                step.Element(part)?.Remove();
            foreach (string told in (string[])["takeRecipePhoto", "playConfettiOnSuccess", "showCheckmarkOnSuccess", "showCirclePayoff"])
                step.Attribute(told)?.Remove();
            step.Name = "StandIn";
        }
        kitchen.Write($"XML/Recipes/{name}.xml", root.ToString());
    }

    internal static StandInItem? ItemNamed(string name)
    {
        foreach (var type in Enum.GetValues<BakingEnums.eComponentTypes>())
            if (RecipeManager.Instance.GetRecipeItem<StandInItem>(name, type) is { IsDestroyed: false } item)
                return item;
        return null;
    }

    static StandInStepView? Step => FlowManager.Instance.CurrentView as StandInStepView;

    void Settle(string after) =>
        Assert.True(
            kitchen.Host.Until(() => !FlowManager.Instance.IsBusy && FlowManager.Instance.CurrentView is { State: ViewStateId.Opened }, 20),
            "stuck after " + after
        );

    void Popup(string? way)
    {
        FlowManager.Instance.TriggerAction("ASK");
        Settle("asking");
        PauseManager.Instance.Pause();
        kitchen.Host.Frames(chance.Next(3));
        FlowManager.Instance.TriggerAction("CLOSE", way is null ? null : new() { ["STEP_NAVIGATION_KEY"] = way });
    }

    [Fact]
    public void Nobody_gets_stuck_and_nothing_is_lost_or_doubled()
    {
        Dictionary<(int Step, string Item), int> workAtStart = [];
        int recipe = 0;
        int last = -1;
        int finished = 0;
        long memory = 0;
        System.Runtime.GCSettings.LatencyMode = System.Runtime.GCLatencyMode.LowLatency;
        for (int move = 0; move < s_moves; move++)
        {
            if (move == s_moves / 4)
                memory = GC.GetTotalMemory(true);
            if (Step is null)
            {
                workAtStart.Clear();
                Corvel.Backtrace.Wrapper.BacktraceWrapper.QueuedBreadcrumbs?.Clear(); // a crash report would have taken them
                kitchen.Host.Lines.Clear();
                kitchen.Host.Errors.RemoveAll(e => e.Contains("m_PausePanelContainer"));
                Assert.Empty(SceneObject.FindAll<StandInItem>(true));
                Assert.True(RecipeManager.Instance.LoadRecipe(s_recipes[recipe++ % s_recipes.Length]));
                last = -1;
                Settle("the card");
            }
            var manager = RecipeManager.Instance;
            var now = manager.GetCurrentRecipeStep()!;
            string place = $"{manager.Recipe!.RecipeName}, step {now.StepIndex}, move {move}";
            Assert.Same(now, Step!.RecipeStep);
            Assert.False(PauseManager.Instance.IsPaused, place);
            var all = SceneObject.FindAll<StandInItem>(true);
            Assert.True(all.Select(i => i.ItemID).Distinct().Count() == all.Count(), "doubled: " + place);
            foreach (var (name, _) in now.StepComponents)
            {
                var item = ItemNamed(name);
                Assert.True(item is not null && item.Owner.Active, $"'{name}' is lost: {place}");
                if (now.StepIndex > last)
                    workAtStart[(now.StepIndex, name)] = item!.Work;
                else if (now.StepIndex < last)
                    Assert.True(workAtStart[(now.StepIndex, name)] == item!.Work, $"'{name}' is not as the step began: {place}");
                item!.Work++;
            }
            last = now.StepIndex;

            int what = chance.Next(100);
            if (what < 55)
            {
                if (manager.IsLastStep())
                    finished++;
                Step.Finish();
                if (what < 10)
                    Step?.Finish();
                if (what is > 10 and < 20)
                    FlowManager.Instance.TriggerAction("ASK"); // too late
            }
            else if (what < 80)
                Popup(now.StepIndex > 0 ? "PREVIOUS_STEP" : null);
            else if (what < 90)
                Popup(null);
            else if (what < 98)
            {
                if (what < 94)
                    Step.Finish(); // in the middle of it
                App.SetFocus(false);
                PauseManager.Instance.OnApplicationPause(true);
                kitchen.Host.Frames(3);
                PauseManager.Instance.OnApplicationPause(false);
                App.SetFocus(true);
            }
            else
                Popup("QUIT_STEP");
            Settle(place);
        }
        Assert.True(finished > s_moves / 500, $"only {finished} dishes were finished");
        System.Runtime.GCSettings.LatencyMode = System.Runtime.GCLatencyMode.Interactive;
        long grown = GC.GetTotalMemory(true) - memory;
        Assert.True(grown < 500_000, $"{grown} bytes more than before");
    }
}
