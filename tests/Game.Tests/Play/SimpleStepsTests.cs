/*
 * Runs four small recipes through the real flow and checks step order, the way back, the
 * narrator's timing, tool choice and the pause state. The recipes are handed to the game as asset
 * texts, and a test loads one by its file name without the ending. Script lines and Hears both let
 * game time pass, so the seconds of successive calls add up. The game is a field, and since xUnit
 * builds a new instance for each test case, each one starts with a fresh game and disposes it
 * afterwards.
 */
using Corvel.Audio;
using Corvel.Configurations;
using Corvel.Flow;
using Corvel.QZB;
using Corvel.QZB.Steps.WaitForAnimatorEvent;

namespace Corvel.Game.Tests.Play;

/// <summary>A recipe of the steps that need no cooking, in the game's own scenes.</summary>
public sealed class SimpleStepsTests : IDisposable
{
    /// <summary>
    /// The steps count from 0: Empty, Preparation, WaitForAnimatorEvent, Payoff. The tests rely on
    /// the names of the voice files and on firstPromptTime, so a change to either has to be
    /// followed there.
    /// </summary>
    const string Recipe = """
        <recipe exitAction="HOME">
          <Components><Component name="Cupcake" prefabName="Cupcake" type="DESSERT"/></Components>
          <steps>
            <Empty text="Cupcakes!">
              <VoiceOvers>
                <IntroVoiceOver><VoiceOver path="en/Recipes/Cupcake/Batter"/></IntroVoiceOver>
                <OutroVoiceOver><VoiceOver path="en/Recipes/Cupcake/Cups" doNotPlayTime="60"/></OutroVoiceOver>
                <PromptVoiceOver key="Default" promptTime="20" firstPromptTime="4"><VoiceOver path="en/Recipes/Cupcake/Mixing"/></PromptVoiceOver>
              </VoiceOvers>
            </Empty>
            <Preparation hideOnEnd="true"><components><component name="Cupcake"/></components></Preparation>
            <WaitForAnimatorEvent><components><component name="Cupcake"/></components></WaitForAnimatorEvent>
            <Payoff takeRecipePhotoInPayoff="false"/>
          </steps>
        </recipe>
        """;

    /// <summary>
    /// Between the two Empty steps, at index 0 and 4, stand three that the test leaves without a
    /// touch. AddIngredients names a bowl but no ingredient.
    /// </summary>
    const string RecipeWithNothingToAdd = """
        <recipe exitAction="HOME">
          <Components><Component name="CupcakeBowl" prefabName="CupcakeBowl" type="BOWL"/><Component name="Sandwich" prefabName="Sandwich" type="DESSERT"/></Components>
          <steps>
            <Empty/>
            <AddIngredients><components><component name="CupcakeBowl"/></components></AddIngredients>
            <BowlCopy/>
            <SandwichSplit><components><component name="Sandwich"/></components></SandwichSplit>
            <Empty/>
          </steps>
        </recipe>
        """;

    /// <summary>
    /// Both selections are for MixingTool and so concern the same key in SelectedAppliances. Only
    /// the second one offers the ElectricMixer.
    /// </summary>
    const string RecipeWithUpgrade = """
        <recipe exitAction="HOME">
          <steps>
            <ApplianceSelection><Appliances applianceType="MixingTool"><Appliance name="WoodenSpoon"/></Appliances></ApplianceSelection>
            <LunchboxApplianceSelection selectUpgradeAutomatically="true">
              <Appliances applianceType="MixingTool"><Appliance name="WoodenSpoon"/><Appliance name="ElectricMixer"/></Appliances>
            </LunchboxApplianceSelection>
            <Empty/>
          </steps>
        </recipe>
        """;

    const string RecipeWithFlour = """
        <recipe exitAction="HOME">
          <Components><Component name="CookieBowl" prefabName="CookieBowl" type="BOWL"/></Components>
          <steps>
            <AddDynamicIngredients ingredientType="CUP">
              <components><component name="CookieBowl"/></components>
              <Tray><ScrollData name="Powders" spacing="0" spriteAtlas="Ingredients"><ScrollItem name="Flour"/><ScrollItem name="Sugar"/></ScrollData></Tray>
            </AddDynamicIngredients>
          </steps>
        </recipe>
        """;

    /// <summary>
    /// Each pair is an asset path and the text to be found there. The configuration is for the tool
    /// test, which initializes the configurations again.
    /// </summary>
    readonly CookingGame game = new(
        ("XML/Recipes/Simple.xml", Recipe),
        ("XML/Recipes/NothingToAdd.xml", RecipeWithNothingToAdd),
        ("XML/Recipes/Upgrade.xml", RecipeWithUpgrade),
        ("XML/Recipes/Flour.xml", RecipeWithFlour),
        ("Configs/Configurations.json", "{\"SelectPaidToolAutomatically\": true}")
    );

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Asserts the result at once, so an action that is not accepted fails here and not later in a
    /// wait for its view.
    /// </summary>
    static void Open(string action) => Assert.True(FlowManager.Instance.TriggerAction(action));

    /// <summary>
    /// Runs the game until a source plays the clip of this name. A false result has used up the
    /// whole time, so a second call goes on listening where the first one stopped.
    /// </summary>
    bool Hears(string line, float within) =>
        game.Host.Until(() => SceneObject.FindAll<SoundSource>(true).Any(s => s.IsPlaying && s.Clip?.Name == line), within);

    [Theory, InlineData(true), InlineData(false)]
    public void It_is_played_to_its_end_and_back_with_and_without_the_narrator(bool hasVoices)
    {
        // Set before the recipe is loaded, so the choice already holds when the first step begins.
        CookingGame.SetVoices(hasVoices);
        Assert.True(RecipeManager.Instance.LoadRecipe("Simple"));
        game.Host.Play("wait view EMPTY within 15\nwait 1");
        // Without voices the two seconds pass in silence and the expected answer is false.
        Assert.Equal(hasVoices, Hears("Batter", 2));
        Assert.Equal("Cupcakes!", ((EmptyStepView)FlowManager.Instance.CurrentView!).m_TextMesh!.Text);
        game.Host.Play("touch Next/Button\nwait view PREPARATION within 15\nwait 1");
        Open("GO_TO_PAUSE_POPUP");
        game.Host.Play("wait view PAUSE_POPUP\ntouch Back\nwait view EMPTY within 15\nwait 6"); // praised a moment ago, the child is not praised again
        game.Host.Play("touch Next/Button\nwait view PREPARATION within 15\nwait 1");
        var dish = RecipeManager.Instance.DessertsInRecipe!["Cupcake"];
        // The event ends the Preparation step without any touch. As the step has hideOnEnd, the
        // cupcake must be hidden within 3 seconds.
        PreparationEvent.Send();
        Assert.True(game.Host.Until(() => dish.ItemState == RecipeItem.eItemState.HIDDEN, 3));
        game.Host.Play("wait view WAIT_FOR_ANIMATOR_EVENT within 15\nwait 1");
        // Goes back from index 2 to 1, so that Preparation has to end a second time in the same
        // way after its dish was hidden.
        Open("GO_TO_PAUSE_POPUP");
        game.Host.Play("wait view PAUSE_POPUP\ntouch Back\nwait view PREPARATION within 15\nwait 1");
        PreparationEvent.Send();
        game.Host.Play("wait view WAIT_FOR_ANIMATOR_EVENT within 15\nwait 1");
        ((WaitForAnimatorEventStepView)FlowManager.Instance.CurrentView).OnEvent();
        game.Host.Play("wait view PAYOFF within 15\nwait 1.5");
        Open("GO_TO_QUIT_POPUP");
        game.Host.Play("wait view QUIT_POPUP\ntouch QuitPopup/Play\nwait view PAYOFF");
        Assert.False(AudioManager.Instance!.IsPlayingMusic); // no tune over the fanfare
        // Nothing is touched here: Payoff ends by itself and leads to START, and by then the
        // recipe must be unloaded.
        game.Host.Play("wait view START within 20");
        Assert.Null(RecipeManager.Instance.Recipe);
    }

    [Fact]
    public void Back_leads_past_a_step_without_anything_to_do()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("NothingToAdd"));
        // One touch on Next leaves step 0. The 13 seconds give steps 1 to 3 time to pass by
        // themselves, so the index must be 4.
        game.Host.Play("wait view EMPTY within 15\nwait 1\ntouch Next/Button\nwait 13");
        Assert.Equal(4, RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex);
        Open("GO_TO_PAUSE_POPUP");
        // A single Back has to go from 4 to 0. Stopping at 3 would not help, as that step would
        // only lead forward again.
        game.Host.Play("wait view PAUSE_POPUP\ntouch Back\nwait 5");
        Assert.Equal(0, RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex);
    }

    [Fact]
    public void A_tool_that_comes_without_asking_does_not_replace_what_was_chosen()
    {
        // Switched before Initialize, so that it is already in force while the configurations are
        // read.
        DataServerClient.IsOffline = true;
        ConfigurationManager.Instance.Initialize();
        Assert.True(RecipeManager.Instance.LoadRecipe("Upgrade"));
        // No tool is touched: both selections must pass by themselves, and the spoon from the
        // first must still be the chosen one after the second.
        game.Host.Play("wait view EMPTY within 20");
        Assert.Equal("WoodenSpoon", RecipeManager.Instance.Recipe!.SelectedAppliances["MixingTool"]);
    }

    [Fact]
    public void Who_is_at_work_is_not_told_what_to_do()
    {
        CookingGame.SetVoices();
        Assert.True(RecipeManager.Instance.LoadRecipe("Simple"));
        game.Host.Play("wait view EMPTY within 15");
        ((EmptyStepView)FlowManager.Instance.CurrentView!).HideNextButton(); // who can go on is told another thing
        game.Host.Play("hold 300,300 for 8");
        // The finger was down for 8 seconds, twice the firstPromptTime of 4, yet the count starts
        // only when it lifts. Nothing is heard for 2 seconds, and the prompt comes in the 2 after
        // that, 2 + 2 = 4.
        Assert.False(Hears("Mixing", 2));
        Assert.True(Hears("Mixing", 2));
    }

    [Fact]
    public void Who_can_go_on_hears_of_the_arrow_after_each_long_rest()
    {
        CookingGame.SetVoices();
        // The line this test listens for is not named in the recipe, so the whole game's narrator
        // folder is added as a further place to look for assets.
        Assets.AddRoot(Path.Combine(WholeGame.Content, "Audio/VO/en"));
        Assert.True(RecipeManager.Instance.LoadRecipe("Simple"));
        game.Host.Play("wait view EMPTY within 15\nwait 1\nhold 300,300 for 5");
        // Silence for 3.5 seconds after the finger lifts, then the line within one more second: it
        // has to begin between 3.5 and 4.5 seconds of rest.
        Assert.False(Hears("OneMore", 3.5f));
        Assert.True(Hears("OneMore", 1));
        game.Host.Play("wait 3\nhold 300,300 for 5");
        Assert.False(Hears("OneMore", 3.5f));
        Assert.True(Hears("OneMore", 1));
        // This time no touch follows the line, so no new rest begins and it must not come again.
        game.Host.Play("wait 3");
        Assert.False(Hears("OneMore", 12)); // perhaps nobody is there any more
    }

    [Fact]
    public void Home_asks_first()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Simple"));
        game.Host.Play("wait view EMPTY within 15\nwait 1");
        // The shape is fetched once and looked at before, during and after the pop-up: the pause
        // button must be off just while the pop-up is open.
        var pause = SceneObject.Find("PauseButton")!.Get<BoxShape>()!;
        Assert.True(pause.Enabled);
        Open("GO_TO_QUIT_POPUP");
        game.Host.Play("wait view QUIT_POPUP");
        Assert.True(PauseManager.Instance.IsPaused);
        Assert.False(pause.Enabled);
        game.Host.Play("touch QuitPopup/Play\nwait view EMPTY");
        Assert.True(pause.Enabled);
        Assert.False(PauseManager.Instance.IsPaused);
        Open("GO_TO_QUIT_POPUP");
        // Both ways out must lift the pause. Play keeps the recipe, whereas Home also drops it.
        game.Host.Play("wait view QUIT_POPUP\ntouch QuitPopup/Home\nwait view START within 15");
        Assert.Null(RecipeManager.Instance.Recipe);
        Assert.False(PauseManager.Instance.IsPaused);
    }

    [Fact]
    public void A_second_cup_of_the_same_counts_too()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Flour"));
        // ItemContainer0 is Flour, the first item of the tray. The wait for the handle to vanish
        // keeps the second round from taking hold of the first cup.
        game.Host.Play(
            """
            wait view ADD_DYNAMIC_INGREDIENTS within 20
            wait 1
            repeat 2
            touch ItemContainer0
            drag Flour/Handle to CookieBowl
            wait not object Flour/Handle within 8
            wait 1
            end
            """
        );
        // Two cups make 500, so 250 each, and the last argument is a tolerance of 1. If the second
        // cup of the same kind were not counted, about 250 would be left.
        Assert.Equal(500, ((Bowl)RecipeManager.Instance.BowlsInRecipe!["CookieBowl"]).CurrentIngredientsInBowl["Flour"], 1f);
    }
}
