/*
 * Runs short made-up recipes through the whole game and checks what a player would meet on the
 * way. A test writes its components and steps as XML; Start wraps them into a recipe called Bench,
 * builds a CookingGame around it and loads it. From then on the returned host plays scripts of
 * touches, drags and waits, and assertions between the scripts look at live scene objects.
 * RecipeManager, FlowManager and PauseManager are reached through their Instance, so a game has to
 * be started before they are asked anything. Where a recipe alone can't bring about a case,
 * Changed hands the game an altered copy of one of its own documents.
 */
using System.Xml.Linq;
using Corvel.Audio;
using Corvel.Configurations;
using Corvel.Flow;
using Corvel.Gameplay.Drawing;
using Corvel.QZB;
using Corvel.Sprites;
using Corvel.UI.Components;
using Corvel.UI.Scrollers;

namespace Corvel.Game.Tests.Play;

/// <summary>Steps that no dish uses, in the game's own scenes.</summary>
public sealed class WorkshopTests : IDisposable
{
    /// <summary>
    /// Null until a test starts a game. Start overwrites it without disposing what was there, so a
    /// test that starts a second game has to dispose the first one itself.
    /// </summary>
    CookingGame? game;

    /// <summary>
    /// xUnit makes a new instance of the class for every test case and disposes it afterwards, so
    /// no game outlives its test. The null check covers a test that fails before it has a game.
    /// </summary>
    public void Dispose() => game?.Dispose();

    /// <summary>
    /// Both strings go into the recipe as raw XML, with no escaping, so they must be well formed
    /// when joined. Further documents in more are path and text pairs that the game gets together
    /// with the recipe.
    /// </summary>
    TestHost Start(string components, string steps, params (string File, string Text)[] more)
    {
        string recipe = $"""<recipe exitAction="HOME"><Components>{components}</Components><steps>{steps}</steps></recipe>""";
        // The file name has to match the name given to LoadRecipe on the next line, and the
        // document must be in the game's content before it is asked for.
        game = new CookingGame([("XML/Recipes/Bench.xml", recipe), .. more]);
        // A recipe that can't be loaded fails the test here, with a clear cause, instead of later
        // as a view that never comes.
        Assert.True(RecipeManager.Instance.LoadRecipe("Bench"));
        return game.Host;
    }

    /// <summary>
    /// Takes the kinds of step from the game's own flow document rather than from a list, so a kind
    /// added there is tested without a change here. Every step is an empty element: it has no
    /// components, appliances or ingredients to work with.
    /// </summary>
    [Fact]
    public void No_kind_of_step_keeps_the_child_when_its_things_are_missing()
    {
        // Inside this method the constant hides the method of the same name, which is why the call
        // below is written with this.
        const string Start = "GO_TO_";
        const string End = "_RECIPE_STEP";
        // The slice cuts the six characters of GO_TO_ from the front and the twelve of
        // _RECIPE_STEP from the back: GO_TO_ABC_RECIPE_STEP leaves ABC, which EnumToAssetName
        // turns into the element's name. Only the ending is filtered on, so the slice relies on
        // such keys having that beginning too.
        var kinds = XDocument
            .Load(Path.Combine(PlayTests.content.Value, "XML/Flow.xml"))
            .Descendants("action")
            .Select(action => (string?)action.Attribute("key") ?? "")
            .Where(key => key.EndsWith(End))
            .Select(key => $"<{BakingEnums.EnumToAssetName(key[Start.Length..^End.Length])}/>");
        var host = this.Start("", string.Concat(kinds));
        host.Expect(""); // each says what it lacks
        // A button counts when it can be used now and hangs under an object called Next; a hidden
        // or disabled one does not let the child go on.
        static bool MayGoOn() => SceneObject.FindAll<UIButton>().Exists(b => b.IsActiveAndEnabled && b.Owner.Parent?.Name == "Next");
        host.Play("wait view INTRO within 10");
        // START is the view that comes after the last step, so the loop ends when the whole recipe
        // has been walked through, however many kinds there are.
        while (FlowManager.Instance.CurrentView is not { Key: "START" })
        {
            // Remembered before waiting, because a step may pass by itself: a different current
            // view is then as good as a usable button. The message names the step that did neither
            // within 30 seconds.
            var step = FlowManager.Instance.CurrentView;
            Assert.True(host.Until(() => FlowManager.Instance.CurrentView != step || MayGoOn(), 30), $"The child is stuck in {step?.Key}.");
            // Asked again because the wait may have ended through a change of view, with nothing
            // to press. The second of waiting lets the touch take effect before the next round
            // looks at the current view.
            if (MayGoOn())
                host.Play("touch Next/Button\nwait 1");
        }
    }

    /// <summary>
    /// The first two rows name a canvas parent X that the components don't have; the third stirs in
    /// a bowl without a MixingToolController. The kind is used twice, as the element in the recipe
    /// and as the name in the expected message, so a row can't pass on another step's report.
    /// </summary>
    [Theory]
    [InlineData("Revealing", "PartyCupcake", "RevealingObject", "ChocolateBag", "canvas 'X'")]
    [InlineData("DipAndReveal", "PartyCupcake", "ObjectToReveal", "Spreader", "canvas 'X'")]
    [InlineData("Mixing", "DipBowl", "", "WoodenSpoon", "MixingToolController")]
    public void Where_nothing_can_be_painted_or_stirred_the_child_is_led_on(string kind, string thing, string tag, string tool, string lack)
    {
        var host = Start(
            """<Component name="PartyCupcake" prefabName="PartyCupcake" type="DESSERT"/><Component name="DipBowl" prefabName="DipBowl" type="BOWL"/>""",
            $"""<{kind} canvasParent="X"><components><component name="{thing}" tag="{tag}"/><component name="DipBowl"/></components><Appliances><Appliance name="{tool}"/></Appliances></{kind}>"""
        );
        // The message is announced before the script is played, since the step reports what it
        // lacks while it runs. Reaching START afterwards shows that the report did not stop the
        // recipe.
        host.Expect($"The step {kind} has no {lack}: it is passed by.");
        host.Play("wait view START within 20");
    }

    /// <summary>
    /// The sandwich is loaded fresh and no earlier step has put anything on it, so the step for its
    /// top slice finds no part to move.
    /// </summary>
    [Fact]
    public void A_slice_of_bread_that_is_not_there_yet_is_not_waited_for()
    {
        var host = Start(
            """<Component name="Sandwich" prefabName="Sandwich" type="DESSERT"/>""",
            """<BreadAssembling assemblingType="TopBread"><components><component name="Sandwich"/></components></BreadAssembling>"""
        );
        const string Reason = "no part of the kind";
        host.Expect(Reason);
        // Waits for the report first, so that the 10 seconds on the next line are counted from the
        // moment the step knows it has nothing to do, not from the loading of the game.
        Assert.True(host.Until(() => host.Errors.Exists(e => e.Contains(Reason)), 20));
        host.Play("wait view START within 10");
    }

    /// <summary>
    /// The second step lists no ingredients of its own. What turns up there can therefore only have
    /// been handed over by the choice made in the first.
    /// </summary>
    [Fact]
    public void The_chosen_ingredient_goes_into_the_next_step_and_the_others_do_not()
    {
        const string Bowl = """<components><component name="DipBowl"/></components>""";
        static string Offer(string name) => $"""<ingredient name="{name}"><quantity value="1" type="UNIT"/></ingredient>""";
        var host = Start(
            """<Component name="DipBowl" prefabName="DipBowl" type="BOWL"/>""",
            $"""
            <ChooseIngredient>{Bowl}<ingredients>{Offer("MintIceCream")}{Offer("Gravel")}{Offer(
                "MangoIceCream"
            )}</ingredients></ChooseIngredient>
            <AddIngredients sceneSetupIndex="3">{Bowl}</AddIngredients>
            """
        );
        host.Play("wait view CHOOSE_INGREDIENT within 15\nwait 1");
        // Three things are offered but Gravel gets no button, and the ids still run 0, 1 without a
        // gap. Sorting them keeps the check independent of the order in which the buttons are
        // found.
        Assert.Equal([0, 1], SceneObject.FindAll<UIButton>().Where(b => b.Name == "SelectionButton").Select(b => b.UIButtonID).Order());
        host.Play("touch MangoIceCream/Handle\nwait view ADD_INGREDIENTS within 15\nwait 1");
        // Exactly one ingredient may be there: a leftover MintIceCream would fail here, just as a
        // missing MangoIceCream would.
        Assert.Equal("MangoIceCream", Assert.Single(SceneObject.FindAll<IngredientObject>(true)).IngredientType);
        Assert.DoesNotContain(SceneObject.FindAll<UIButton>(true), b => b.Name == "SelectionButton");
        host.Play("drag MangoIceCream/Handle to DipBowl\nwait view START within 20");
    }

    /// <summary>
    /// Follows one spoon through a miss, a refused cup and three filled ones, by the events that
    /// the bowl and the spoon's animation send out.
    /// </summary>
    [Fact]
    public void Each_cup_gets_one_spoonful_and_a_spoon_let_go_beside_them_stays_full()
    {
        var host = Start(
            """<Component name="PuddingBowl" prefabName="PuddingBowl" type="BOWL"/><Component name="DessertCups" prefabName="DessertCups" type="BOWL"/>""",
            """<SpoonTransfer><components><component name="PuddingBowl" tag="GiverObject"/><component name="DessertCups" tag="ReceiverObject"/></components></SpoonTransfer>"""
        );
        host.Play("wait view SPOON_TRANSFER within 15");
        // One listener is registered with two senders, so Heard mixes the events of both and each
        // check below has to pick out its own kind.
        var ears = new SceneObject("Ears").Add<Ears>();
        SceneObject.FindAll<BowlAndSpoon>()[0].RegisterObserver(ears);
        int scoops = 0;
        SceneObject.FindAll<SpoonTransferAnimation>()[0].RegisterObserver(ears);
        // The spoon is dragged to a point 160 above its own place, where there is no cup, so that
        // it is let go outside the target.
        host.Play("wait 2\ndrag PuddingBowl/Spoon to PuddingBowl/Spoon 0,160\nwait 2");
        Assert.Contains(BowlAndSpoon.eObjectEvent.DRAG_RELEASE_OUTSIDE_TARGET_ZONE, ears.Heard);
        // The spoon has been filled once by now. Taking the count here leaves that first scoop out
        // of the difference checked at the end.
        scoops = ears.Heard.Count(h => h is SpoonTransferAnimation.SpoonTransferAnimationEvents.SCOOP);
        host.Play("drag PuddingBowl/Spoon to Cup1\nwait 4\ndrag PuddingBowl/Spoon to Cup1\nwait 2"); // that one is full
        var cups = SceneObject.FindAll<SpoonBowlReceiver>()[0];
        // Two drags went to Cup1, yet the other two cups are still empty: the second spoonful was
        // neither accepted nor passed on to a neighbour.
        Assert.Equal([false, true, true], cups.m_Anchors.Select(cup => cup.IsEmpty));
        host.Play("drag PuddingBowl/Spoon to Cup2\nwait 4\ndrag PuddingBowl/Spoon to Cup3\nwait view START within 15");
        // Three cups take only two further scoops. The spoon was full before Cup1, is refilled
        // after Cup1, stays full when Cup1 refuses it, is refilled after Cup2 and has nothing left
        // to do after Cup3.
        Assert.Equal(2, ears.Heard.Count(h => h is SpoonTransferAnimation.SpoonTransferAnimationEvents.SCOOP) - scoops);
        Assert.Single(ears.Heard, BowlAndSpoon.eObjectEvent.SEQUENCE_FINISHED);
    }

    /// <summary>
    /// Checks the limit on running tanks first, then pours with one and two colours and watches
    /// that the machine's sound and its event for a full glass are right.
    /// </summary>
    [Fact]
    public void Two_colours_run_at_a_time_and_the_glass_is_full_once()
    {
        var host = Start(
            """<Component name="SlushGlass" prefabName="SlushGlass" type="BOWL"/><Component name="SlushMachineBowl" prefabName="SlushMachineBowl" type="BOWL"/>""",
            """<SlushPouring><components><component name="SlushGlass"/><component name="SlushMachineBowl"/></components></SlushPouring>"""
        );
        host.Play("wait view SLUSH_POURING within 15\nwait 1.5");
        var machine = Assert.Single(SceneObject.FindAll<SlushMachineController>());
        var ears = new SceneObject("Ears").Add<Ears>();
        machine.RegisterObserver(ears);
        var tanks = SceneObject.FindAll<SlushContainer>();
        // Select is lazy, so the tanks are started one after another while the results are
        // compared. The third is refused because two are running by then.
        Assert.Equal([true, true, false], tanks.Select(machine.StartSlush));
        Assert.False(machine.StartSlush(tanks[0]));
        // Everything is stopped again, so that the pouring measured below comes from the first
        // tank alone.
        foreach (var tank in tanks)
            tank.StopSlush();
        tanks[0].StartSlush();
        host.Seconds(5);
        var glass = (SlushMixture)SceneObject.FindAll<SlushBowl>()[0].BowlContentController!.CurrentBowlContent!;
        // Five seconds of one colour leave the glass partly filled: above 0.1 proves that
        // something flows, below 0.6 that there is room for the second colour.
        Assert.InRange(glass.CurrentMixtureRatio, 0.1f, 0.6f);
        tanks[1].StartSlush();
        host.Seconds(2);
        tanks[1].StopSlush();
        // Until returning false means that the sound never stopped in those 3 seconds. Stopping
        // one tank must not silence the pouring of the other.
        Assert.False(host.Until(() => !machine.IsLooping("PoorSlush"), 3)); // the first colour still runs
        host.Seconds(3);
        // By now the first tank has run for about 13 seconds and the glass is full, so a further
        // start is refused although only one tank was still pouring.
        Assert.False(machine.StartSlush(tanks[1]));
        // Leaves time for a second GlassFull to be sent, if there were one, before the events are
        // counted.
        host.Seconds(2);
        Assert.Single(ears.Heard, SlushMachineController.eSlushEvent.GlassFull);
        host.Play("wait view START within 15");
    }

    /// <summary>
    /// The alpha of the crust serves as the measure of baking: it rises while the oven works and is
    /// 1 when the muffin is done.
    /// </summary>
    [Fact]
    public void The_oven_bakes_as_long_as_its_dial_says_and_stands_still_while_the_game_does()
    {
        var host = Start(
            """<Component name="Muffin" prefabName="Muffin" type="DESSERT"/>""",
            """<BakingConventionnal timer="15"><components><component name="Muffin" tag="BakingObject"/></components><Appliances applianceType="Oven"><Appliance name="ClassicOven"/></Appliances></BakingConventionnal>"""
        );
        // The muffin must not be there before the dial is turned, so its appearance in the next
        // script is known to come from the dial.
        host.Play(
            "wait view BAKING_CONVENTIONNAL within 15\nwait 1\nexpect not object Muffin\ncircle clockwise Dial radius 90 turns 0.3 in 1"
        );
        host.Play("wait object Muffin\nwait 0.5");
        var crust = SceneObject.Find("Crust")!.Get<CorvelSprite>()!;
        PauseManager.Instance.Pause();
        // Read after the pause has begun, so the value can't move on between the reading and the
        // standstill that is checked against it.
        float brown = crust.Alpha;
        // The crust has to be somewhere in between. At 0 nothing would have started, and near 1
        // the wait during the pause would prove little.
        Assert.InRange(brown, 0.05f, 0.5f);
        // Four seconds are more than the 2.5 that finish the baking below, so an oven that ignored
        // the pause would show a darker crust here.
        host.Seconds(4);
        Assert.Equal(brown, crust.Alpha);
        PauseManager.Instance.Resume();
        host.Seconds(2.5f);
        Assert.Equal(1, crust.Alpha);
        host.Play("wait view START within 15");
    }

    /// <summary>
    /// Needs the shape step first, since the box that the food is dragged into is chosen there; the
    /// same LunchBoxManager is then the receiver in the second step.
    /// </summary>
    [Fact]
    public void The_lid_comes_down_over_all_the_food()
    {
        var host = Start(
            """<Component name="Muffin" prefabName="Muffin" type="DESSERT"/><Component name="DippedStrawberry" prefabName="DippedStrawberry" type="DESSERT"/><Component name="LunchBoxManager" prefabName="LunchBoxManager" type="RECIPE_ITEM"/>""",
            """
            <LunchBoxShape>
              <components><component name="LunchBoxManager"/></components>
              <Tray prefab="LunchboxTray"><ScrollData name="Shapes" spacing="0" spriteAtlas="Shapes" scrollDataPrefab="LunchboxCustomizationScrollData"><ScrollItem name="Lunchbox2"/></ScrollData></Tray>
            </LunchBoxShape>
            <LunchBoxDragToAnchors><components>
              <component name="Muffin" tag="DraggableObject"/><component name="DippedStrawberry" tag="DraggableObject"/><component name="LunchBoxManager" tag="ReceiverObject"/>
            </components></LunchBoxDragToAnchors>
            """
        );
        host.Play(
            "wait view LUNCH_BOX_SHAPE within 15\nwait 1\ntouch ItemContainer0\nwait 1\ntouch Next/Button\nwait view LUNCH_BOX_DRAG_TO_ANCHORS within 15\nwait 2\ndrag Muffin to BoxPlace\nwait 1\ndrag DippedStrawberry to BoxPlace\nwait 2"
        );
        // The list is taken while the lid is still up and kept, because afterwards the food is
        // expected to be inactive and is asked through these references.
        var food = SceneObject.FindAll<Dessert>();
        Assert.Equal(2, food.Count);
        // The wait is short on purpose: both pieces have to be hidden by this point of the
        // closing, not just at some time after it.
        host.Play("touch Latch\nwait 0.68");
        Assert.DoesNotContain(food, f => f.Owner.ActiveInScene);
    }

    /// <summary>
    /// The step after the meal gives the child somewhere to come back from. The strawberry is eaten
    /// in the first step, and its picture must be found again once Back has led there.
    /// </summary>
    [Fact]
    public void What_was_eaten_is_there_again_for_who_comes_back_to_eat_it()
    {
        var host = Start(
            """<Component name="DippedStrawberry" prefabName="DippedStrawberry" type="DESSERT"/>""",
            """
            <Eat><components><component name="DippedStrawberry" tag="EatableObject"/></components></Eat>
            <Empty text="Done"><components><component name="DippedStrawberry"/></components></Empty>
            """
        );
        host.Play("wait view EAT within 15\nwait 2\ntouch Food\nwait 0.5\ntouch Next/Button\nwait view EMPTY within 15");
        Assert.True(FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        host.Play("wait view PAUSE_POPUP\ntouch Back\nwait object Fruit/Picture within 5");
    }

    /// <summary>
    /// The drink is given to the game purely as documents, one recipe and one template. It is saved
    /// by the recipe, loaded as lunch and drunk up, with no code written for it.
    /// </summary>
    [Fact]
    public void A_new_drink_is_a_recipe_and_a_template()
    {
        var host = Start(
            """<Component name="Lemonade" prefabName="Lemonade" type="BOWL"/>""",
            """<SaveDessert><components><component name="Lemonade" tag="SavedSceneItem"/></components></SaveDessert>""",
            (
                "Prefabs/GameScene/Bowl/Lemonade.template.xml",
                """
                <object name="Lemonade" layer="Eatable">
                  <Bowl m_UpdateTintOnStart="false"/>
                  <Drink _liquid="#Juice"/>
                  <object name="Juice">
                    <DynamicLiquidMixture m_RotationComponent="#Walls" m_RefPath="#Left" m_FacingPath="#Right" m_LiquidTopObject="#Edge" m_LiquidTopAsset="#Surface" m_LiquidAsset="#Fill"/>
                    <object name="Walls">
                      <object name="Left"><FlatEdge Points="-89 327; -38 74"/></object>
                      <object name="Right"><FlatEdge Points="89 327; 38 74; -38 74"/></object>
                    </object>
                    <object name="Fill" at="0 0 4" layer="Eatable"><MeshPainter Material="Materials/Kitchen/Liquid"/><CorvelSprite _atlasData="Sprites/Milkshake" _currentSprite="GlassTallLiquidTint"/></object>
                    <object name="Edge" at="0 0 3.9"/>
                    <object name="Surface" at="0 0 3.9" layer="Eatable"><CorvelSprite _atlasData="Sprites/Milkshake" _currentSprite="ShakeSurfaceTint"/></object>
                  </object>
                </object>
                """
            )
        );
        // Saving belongs to the recipe's one step, so the lunch below may be loaded only after the
        // flow has reached START.
        host.Play("wait view START within 20");
        var lunch = new SceneObject("Lunch").Add<FoodConsumptionController>();
        lunch.LoadConsumptionItem("Bench", new SceneObject("Box").Transform);
        lunch.DisplayConsumptionItem(true);
        bool isOver = false;
        // The callback is the sign that the drink is finished; the flag carries it to the wait at
        // the end.
        lunch.EnableConsumption(true, () => isOver = true);
        var glass = lunch.GetConsumptionItem()!.Get<LunchboxGlass>()!;
        // No step has poured anything into this glass, so it is filled by hand. Otherwise the
        // touch would have nothing to drink.
        glass.m_BowlMixture!.SetMixtureRatio(1);
        glass.OnDrinkingElementTouched();
        Assert.True(host.Until(() => isOver, 5));
    }

    /// <summary>
    /// The rows differ in unit, amount and kind of tool. The part named is the object that shows
    /// the content, and stays tells whether it is still to be seen once everything is in: the heap
    /// of cocoa goes, the honey's spoon load does not.
    /// </summary>
    [Theory]
    [InlineData("Cocoa", "1/2", "CUP", "Heap", false)]
    [InlineData("BrownSugar", "1/4", "CUP", "Heap1", false)]
    [InlineData("Honey", "3", "TEASPOON", "Load", true)]
    [InlineData("Cinnamon", "3", "TEASPOON", "Load", false)]
    [InlineData("Vanilla", "1", "TEASPOON", "Picture", true)]
    [InlineData("MapleSyrup", "1/2", "CUP", "Picture", true)]
    [InlineData("IcingSugar", "1/4", "CUP", "Picture", true)]
    public void All_of_an_ingredient_goes_in_and_is_gone_from_its_tool(string name, string amount, string unit, string part, bool stays)
    {
        // What is left is a float that shrinks in small portions, so a remainder this small counts
        // as nothing.
        const float Rest = 1e-5f;
        // Flour is there to keep the step open. With the tested ingredient alone the step could
        // end, and its tool could be gone before it is looked at.
        var host = Start(
            """<Component name="CupcakeBowl" prefabName="CupcakeBowl" type="BOWL"/>""",
            $"""
            <AddIngredients><components><component name="CupcakeBowl"/></components><ingredients>
              <ingredient name="{name}"><quantity value="{amount}" type="{unit}"/></ingredient>
              <ingredient name="Flour"><quantity value="1" type="CUP"/></ingredient>
            </ingredients></AddIngredients>
            """
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5");
        var thing = SceneObject.FindAll<IngredientObject>().Single(i => i.IngredientType == name);
        // Found before the drag, because the part may be destroyed or switched off on the way and
        // could then no longer be found by name.
        var content = SceneObject.Find(part);
        host.Play($"drag {name}/Handle to CupcakeBowl");
        // Gives the pouring up to 4 seconds, in 40 steps of 0.1, and stops early once the rest is
        // small enough or the ingredient is no longer attached.
        for (int i = 0; i < 40 && thing.RecipeIngredient is { Quantity: > Rest }; i++)
            host.Seconds(0.1f);
        Assert.InRange(thing.RecipeIngredient!.Quantity, 0, Rest);
        host.Seconds(0.2f);
        // A part can be gone in three ways: destroyed, inactive, or shrunk to a tenth of its width
        // or less. Staying means that none of them has happened.
        Assert.Equal(stays, content is { IsDestroyed: false, Active: true } && content.Transform.LocalScale.X > 0.1f);
        host.Play("wait 2\ndrag Flour/Handle to CupcakeBowl\nwait view START within 15");
    }

    /// <summary>A document of the game with something else in it.</summary>
    static (string File, string Text) Changed(string file, string old, string now)
    {
        // Read from the game's content folder each time, so a test alters what the game really
        // ships. The same relative path is returned with the new text, which is how the game knows
        // which document is meant.
        string text = File.ReadAllText(Path.Combine(PlayTests.content.Value, file));
        // Replace does nothing when the old text is missing. Without this check a later edit of
        // the document would leave the test running on the unchanged game.
        Assert.Contains(old, text);
        // Replace changes every occurrence, so the old text has to be specific enough to hit just
        // what is meant.
        return (file, text.Replace(old, now));
    }

    /// <summary>
    /// Left open on purpose: the caller adds the ingredients and closes both elements, the
    /// ingredients and the step.
    /// </summary>
    const string InDipBowl = """<AddIngredients sceneSetupIndex="3"><components><component name="DipBowl"/></components><ingredients>""";

    /// <summary>
    /// Runs the same bottle of cream with two different components. With the counted kind the shake
    /// clip is also changed to play once.
    /// </summary>
    [Theory]
    [InlineData("TiltableIngredientObject", false)]
    [InlineData("UnitTiltableIngredientObject", true)]
    public void What_is_counted_goes_in_whole_with_the_first_drop(string kind, bool whole)
    {
        var host = Start(
            """<Component name="DipBowl" prefabName="DipBowl" type="BOWL"/>""",
            InDipBowl + """<ingredient name="Cream"><quantity value="1" type="CUP"/></ingredient></ingredients></AddIngredients>""",
            Changed("Prefabs/GameScene/IngredientObject/Cream.template.xml", "<TiltableIngredientObject", "<" + kind),
            Changed("Clips/IngredientTool/IngredientTool_Shake.clip.xml", "Loop", whole ? "Once" : "Loop")
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Cream/Handle to DipBowl\nwait 1");
        var cream = SceneObject.FindAll<IngredientObject>()[0].RecipeIngredient!;
        host.Play("touch TiltButtonContainer/Button");
        // Set as soon as a single frame shows the cream between a tenth and nine tenths. Looking
        // frame by frame is needed, since a jump from full to empty would be missed between longer
        // waits.
        bool isShared = false;
        for (int i = 0; i < 300 && cream.Quantity > 0.001f; i++)
        {
            host.Frame();
            isShared |= cream.Quantity is > 0.1f and < 0.9f;
        }
        // Both cases must end empty within 300 frames. For the counted kind the pair is (false,
        // true), never partly gone; for the other it is (true, true).
        Assert.Equal((!whole, true), (isShared, cream.Quantity <= 0.001f));
        host.Play("wait view START within 15");
    }

    /// <summary>
    /// The template gets a delay of 1 before anything is added, so that a short tilt ends without a
    /// drop.
    /// </summary>
    [Fact]
    public void A_bottle_that_was_set_upright_too_soon_takes_its_whole_time_again()
    {
        const string Bottle = "<TiltableIngredientObject";
        var host = Start(
            """<Component name="DipBowl" prefabName="DipBowl" type="BOWL"/>""",
            InDipBowl + """<ingredient name="Cream"><quantity value="1" type="CUP"/></ingredient></ingredients></AddIngredients>""",
            Changed("Prefabs/GameScene/IngredientObject/Cream.template.xml", Bottle, Bottle + " _addIngredientDelay='1'")
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Cream/Handle to DipBowl\nwait 1");
        var cream = SceneObject.FindAll<IngredientObject>()[0].RecipeIngredient!;
        // Two holds of 1.3 add up to 2.6, well over the delay. If the time from the first hold
        // were kept, the second would already pour, and the quantity would no longer be exactly 1.
        host.Play("key Left for 1.3\nwait 1.5\nkey Left for 1.3\nwait 1.5");
        Assert.Equal(1, cream.Quantity);
        host.Play("key Left for 5\nwait view START within 15");
    }

    /// <summary>
    /// Flour needs no tilting, so its row pours with a wait of 0; the cream has to be tilted with
    /// the button. In both the clip that normally loops ends after one run, and the step must
    /// finish all the same.
    /// </summary>
    [Theory]
    [InlineData("Flour", "wait 0")]
    [InlineData("Cream", "wait 1\ntouch TiltButtonContainer/Button")]
    public void A_shake_that_ends_too_early_holds_nobody_up(string name, string pour)
    {
        var host = Start(
            """<Component name="DipBowl" prefabName="DipBowl" type="BOWL"/>""",
            InDipBowl + $"""<ingredient name="{name}"><quantity value="1" type="CUP"/></ingredient></ingredients></AddIngredients>""",
            Changed("Clips/IngredientTool/IngredientTool_Shake.clip.xml", "Loop", "Once")
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5");
        // Taken before the drag and kept, because the scene with its ingredients has been left by
        // the time the quantity is checked.
        var held = SceneObject.FindAll<IngredientObject>()[0].RecipeIngredient!;
        host.Play($"drag {name}/Handle to DipBowl\n{pour}\nwait view START within 15");
        Assert.Equal(0, held.Quantity);
    }

    /// <summary>
    /// Stops the pouring in two ways, by pausing the game and by a change of step. Just the pause
    /// can be undone, so that row alone goes on to check that the sound comes back.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Pouring_sounds_only_while_something_pours(bool pauses)
    {
        var host = Start(
            """<Component name="DipBowl" prefabName="DipBowl" type="BOWL"/>""",
            InDipBowl + """<ingredient name="Cream"><quantity value="1" type="CUP"/></ingredient></ingredients></AddIngredients>"""
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Cream/Handle to DipBowl\nwait 1");
        var cream = SceneObject.FindAll<TiltableIngredientObject>()[0];
        host.Play("touch TiltButtonContainer/Button\nwait 0.2");
        if (pauses)
            PauseManager.Instance.Pause();
        else
            cream.OnStepChange();
        // False from Until means that the sound was not heard at any moment of this second, so it
        // must already be silent when the wait begins.
        Assert.False(host.Until(() => cream.IsLooping("TiltableIngredientPouring"), 1));
        if (!pauses)
            return;
        PauseManager.Instance.Resume();
        Assert.True(host.Until(() => cream.IsLooping("TiltableIngredientPouring"), 1));
    }

    /// <summary>
    /// Gives the butter a component that tilts, together with the Tilt object it refers to, and
    /// checks that the piece counts as added soon after the tilt.
    /// </summary>
    [Fact]
    public void A_piece_that_slides_is_not_held_back()
    {
        const string Old = "<MeltingIngredientObject m_ItemID=\"Butter\"";
        // The beginning of the element is replaced by a short marker, so that the element can be
        // found again and cut out whatever other attributes it has.
        var (file, text) = Changed("Prefabs/GameScene/IngredientObject/Butter.template.xml", Old, "<Old");
        // Finds the end of the marked element, with 2 added for the length of the closing
        // characters. In a<Old x/>b the marker is at 1 and the closing at 7, so end is 9 and the
        // text goes on with b. This needs an element that closes itself.
        int end = text.IndexOf("/>", text.IndexOf("<Old", StringComparison.Ordinal), StringComparison.Ordinal) + 2;
        text =
            text[..text.IndexOf("<Old", StringComparison.Ordinal)]
            + """
                <MeltingTiltableIngredientObject m_ItemID="Butter" m_Tilt="#Tilt" m_FallingAnimation="#Piece1" m_FallingAnimationName="Fall" m_FellIdleAnimationName="Rest"/>
                <object name="Tilt"><PouringTilt/></object>
                """
            + text[end..];
        var host = Start(
            """<Component name="CupcakeBowl" prefabName="CupcakeBowl" type="BOWL"/>""",
            """
            <AddIngredients><components><component name="CupcakeBowl"/></components><ingredients>
              <ingredient name="Butter"><quantity value="1" type="UNIT"/></ingredient>
              <ingredient name="Cocoa"><quantity value="1" type="CUP"/></ingredient>
            </ingredients></AddIngredients>
            """,
            (file, text)
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Butter/Handle to CupcakeBowl\nwait 1");
        var bowl = SceneObject.FindAll<Bowl>()[0];
        // The butter has been let go over the bowl but not tilted yet, so it must not be counted
        // among the contents.
        Assert.Empty(bowl.CurrentIngredientsInBowl);
        host.Play("touch TiltButtonContainer/Button");
        // One second is enough only if the butter counts as it slides, without being held back
        // until it has melted. The cocoa then completes the step.
        Assert.True(host.Until(() => bowl.CurrentIngredientsInBowl.ContainsKey("Butter"), 1));
        host.Play("wait 1\ndrag Cocoa/Handle to CupcakeBowl\nwait view START within 15");
    }

    /// <summary>
    /// The ordinary view of the step is exchanged for the one that takes several ingredients, and
    /// the cocoa gets anchor offsets so that it has its own place beside the butter.
    /// </summary>
    [Fact]
    public void Several_things_may_wait_over_the_bowl()
    {
        var host = Start(
            """<Component name="CupcakeBowl" prefabName="CupcakeBowl" type="BOWL"/>""",
            """
            <AddIngredients><components><component name="CupcakeBowl"/></components><ingredients>
              <ingredient name="Butter"><quantity value="1" type="UNIT"/></ingredient>
              <ingredient name="Cocoa"><quantity value="1" type="CUP"/></ingredient>
            </ingredients></AddIngredients>
            """,
            Changed("Scenes/AddIngredientsStep.scene.xml", "<AddIngredientsStepView", "<AddMultipleIngredientsStepView"),
            Changed(
                "Prefabs/GameScene/IngredientObject/Cocoa.template.xml",
                "<InactivityObject/>",
                """<InactivityObject/><DraggedIngredientAnchorPriority m_AnchorPositionOffsets="45 0; 145 60"/>"""
            )
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Butter/Handle to CupcakeBowl\nwait 1");
        host.Play("drag Cocoa/Handle to CupcakeBowl\nwait 3");
        // The butter was brought first but has not been touched, so it still waits. The cocoa has
        // gone in past it, which is why it is the only key.
        Assert.Equal(["Cocoa"], SceneObject.FindAll<Bowl>()[0].CurrentIngredientsInBowl.Keys);
        host.Play("repeat 3\ntouch Butter/Handle\nwait 0.7\nend\nwait view START within 15");
    }

    /// <summary>
    /// Two units of butter make two objects with the same name. The script picks the later one with
    /// #2, and both have to stay reachable after one was put back and the egg went in between.
    /// </summary>
    [Fact]
    public void Where_several_things_may_wait_one_put_back_and_one_named_alike_stay_within_reach()
    {
        var host = Start(
            """<Component name="CakeBowl" prefabName="CakeBowl" type="BOWL"/>""",
            """
            <AddIngredients><components><component name="CakeBowl"/></components><ingredients>
              <ingredient name="Butter"><quantity value="2" type="UNIT"/></ingredient>
              <ingredient name="Egg"><quantity value="1" type="UNIT"/></ingredient>
            </ingredients></AddIngredients>
            """,
            Changed("Scenes/AddIngredientsStep.scene.xml", "<AddIngredientsStepView", "<AddMultipleIngredientsStepView")
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5");
        // The butter is dropped away from the bowl. It must not keep a place over the bowl, or the
        // egg and its own second drag would be in trouble.
        host.Play("drag Butter/Handle to Butter/Handle 160,-120 in 0.3\nwait 1"); // put back
        host.Play("drag Egg/Handle to CakeBowl\nwait 1.2\ntouch Egg/Handle\nwait 3");
        host.Play("drag Butter/Handle to CakeBowl\nwait 1\nrepeat 3\ntouch Butter/Handle\nwait 0.7\nend\nwait 2");
        host.Play("drag Butter/Handle #2 to CakeBowl\nwait 1\nrepeat 3\ntouch Butter/Handle #2\nwait 0.7\nend\nwait view START within 15");
    }

    /// <summary>
    /// The step asks for five drops but the tray holds a single bottle, and three touches are
    /// given. The arrow must still lead on.
    /// </summary>
    [Fact]
    public void One_bottle_is_enough_however_many_drops_are_asked_for()
    {
        var host = Start(
            """<Component name="CupcakeBowl" prefabName="CupcakeBowl" type="BOWL"/>""",
            """
            <AddFoodColoring requiredDrops="5"><components><component name="CupcakeBowl"/></components>
              <Tray><ScrollData name="Colours" itemPrefab="ColourScrollDataItem"><ScrollItem name="FoodColoringRed"/></ScrollData></Tray>
            </AddFoodColoring>
            """
        );
        host.Play("wait view ADD_FOOD_COLORING within 15\nwait object FoodColoringRed/Handle\nwait 1");
        host.Play("repeat 3\ntouch FoodColoringRed/Handle\nwait 0.7\nend\ntouch Next/Button\nwait view START within 15");
    }

    /// <summary>
    /// Exploding is switched on in the bowl's template, and the test then checks that a splash puts
    /// the batter back to where it was before the stirring, for a spoon and for a mixer.
    /// </summary>
    [Theory, InlineData("WoodenSpoon"), InlineData("ElectricMixer")]
    public void What_is_stirred_far_too_long_splashes_and_can_be_stirred_anew(string tool)
    {
        var host = Start(
            """<Component name="CupcakeBowl" prefabName="CupcakeBowl" type="BOWL"/>""",
            $"""
            <AddIngredients><components><component name="CupcakeBowl"/></components><ingredients>
              <ingredient name="Milk"><quantity value="1" type="CUP"/></ingredient>
              <ingredient name="Egg"><quantity value="1" type="UNIT"/></ingredient>
              <ingredient name="Flour"><quantity value="1" type="CUP"/></ingredient>
            </ingredients></AddIngredients>
            <Mixing><components><component name="CupcakeBowl"/></components><Appliances applianceType="MixingTool"><Appliance name="{tool}"/></Appliances></Mixing>
            """,
            Changed(
                "Prefabs/GameScene/Bowl/CupcakeBowl.template.xml",
                "<MixingToolController ",
                """<MixingToolController m_ExplosionOnFail="true" """
            )
        );
        // The bowl has to be filled in a step of its own, because the level of the batter is what
        // the test compares before and after the splash.
        host.Play(
            "wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Milk/Handle to CupcakeBowl\nwait 1\ntouch TiltButtonContainer/Button\nwait 5"
        );
        host.Play(
            "drag Egg/Handle to CupcakeBowl\nwait 1.2\ntouch Egg/Handle\nwait 3\ndrag Flour/Handle to CupcakeBowl\nwait view MIXING within 15\nwait 3"
        );
        var batter = SceneObject.FindAll<ScalableMixture>()[0];
        float level = batter.m_LiquidVolume!.Ratio;
        // Eighteen turns are three times the six that finish the step below, at the same speed of
        // two per second. The view must still be MIXING, so stirring too long doesn't count as
        // done.
        host.Play($"circle CupcakeBowl radius 60 turns 18 in 9\nwait 3\nexpect view MIXING");
        // Compared exactly: the level is put back to its old value and the progress to 0, not
        // merely close to them.
        Assert.Equal((level, 0), (batter.m_LiquidVolume.Ratio, SceneObject.FindAll<MixingToolController>()[0].MixingRatio));
        host.Play($"circle CupcakeBowl radius 60 turns 6 in 3\nwait view START within 15");
    }

    /// <summary>
    /// Leaves the mixing while the splash is still going on and plays both steps again. Anything
    /// left of the splash would keep the second stirring from finishing.
    /// </summary>
    [Fact]
    public void Who_goes_back_during_a_splash_leaves_it_behind()
    {
        // Played twice, at the start and after coming back, so it begins at the filling of the
        // bowl and ends with the spoon ready.
        const string ToSpoon =
            "wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Milk/Handle to CupcakeBowl\nwait 1\ntouch TiltButtonContainer/Button\nwait view MIXING within 15\nwait 3\n";
        // The time between failing and the reset is set to 1.5, which keeps the splash going long
        // enough to press the pause button during it.
        var host = Start(
            """<Component name="CupcakeBowl" prefabName="CupcakeBowl" type="BOWL"/>""",
            """
            <AddIngredients><components><component name="CupcakeBowl"/></components><ingredients>
              <ingredient name="Milk"><quantity value="1" type="CUP"/></ingredient>
            </ingredients></AddIngredients>
            <Mixing><components><component name="CupcakeBowl"/></components><Appliances applianceType="MixingTool"><Appliance name="WoodenSpoon"/></Appliances></Mixing>
            """,
            Changed(
                "Prefabs/GameScene/Bowl/CupcakeBowl.template.xml",
                "<MixingToolController ",
                """<MixingToolController m_ExplosionOnFail="true" m_TimeBetweenFailAndReset="1.5" """
            )
        );
        host.Play(ToSpoon + "circle CupcakeBowl radius 60 turns 12 in 6");
        // Makes sure that the pause really falls into the splash; without it the test could pass
        // after an ordinary stirring.
        Assert.True(SceneObject.FindAll<MixingToolController>()[0].Exploding);
        host.Play("touch PauseButton\nwait view PAUSE_POPUP\nwait 0.5\ntouch Panel/Back");
        host.Play(ToSpoon + "circle CupcakeBowl radius 60 turns 6 in 3\nwait view START within 15");
    }

    /// <summary>
    /// Two games in one test: first a muffin without cuts, which has to be reported and passed by,
    /// then one with a cut that is sliced in two steps running.
    /// </summary>
    [Fact]
    public void A_dish_may_be_cut_twice_and_one_without_cuts_holds_nobody()
    {
        const string Slicing =
            """<Slicing><components><component name="Muffin"/></components><Appliances applianceType="Knife"><Appliance name="RegularKnife"/></Appliances></Slicing>""";
        const string Muffin = """<Component name="Muffin" prefabName="Muffin" type="DESSERT"/>""";
        var host = Start(Muffin, Slicing);
        host.Expect("'Muffin' has no cuts.");
        // Waits for the report before the short wait for START, so that the 5 seconds cover just
        // the passing on.
        Assert.True(host.Until(() => host.Errors.Count > 0, 30));
        host.Play("wait view START within 5");
        // Start is about to replace the game, and Dispose at the end of the test reaches only the
        // newest one.
        game!.Dispose();
        host = Start(Muffin, Slicing + Slicing, MuffinWithCut);
        host.Play(Cut + "wait 3.5");
        // Both steps show the view SLICING, so the view can't tell them apart. Index 1 shows that
        // the first cut ended the first step.
        Assert.Equal(1, RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex);
        host.Play(Cut + "wait view START within 15");
    }

    /// <summary>
    /// Pulls the knife 300 straight down from where it is, which is longer than the cut of 200 in
    /// the changed muffin. The line break at the end lets callers add further commands.
    /// </summary>
    const string Cut = "wait view SLICING within 15\nwait 2\ndrag RegularKnife/Handle to RegularKnife/Handle 0,-300 in 0.5\n";

    /// <summary>
    /// Matches the last inner closing tag together with the outer one, so the new object ends up as
    /// a child of the muffin. Its section runs from 100 above its middle to 100 below.
    /// </summary>
    static (string, string) MuffinWithCut =>
        Changed(
            "Prefabs/GameScene/Dessert/Muffin.template.xml",
            "</object>\n</object>",
            """
            </object>
              <object name="Cuts" at="0 100 -3"><SlicingSequence m_SliceSections="#Cut"/>
                <object name="Cut"><SliceSection m_StartTip="#Start" m_EndTip="#End"/><object name="Start" at="0 100"/><object name="End" at="0 -100"/></object>
              </object>
            </object>
            """
        );

    /// <summary>
    /// Two knives are listed, so a menu comes first and the slicing offers a swap. The swap is
    /// expected before the cut and must be gone after it, since a new knife would mean starting
    /// again with a whole dish.
    /// </summary>
    [Fact]
    public void A_dish_that_is_cut_stays_cut_because_no_other_knife_is_offered()
    {
        var host = Start(
            """<Component name="Muffin" prefabName="Muffin" type="DESSERT"/>""",
            """
            <Slicing><components><component name="Muffin"/></components>
              <Appliances applianceType="Knife"><Appliance name="RegularKnife"/><Appliance name="FineKnife"/></Appliances>
            </Slicing>
            """,
            MuffinWithCut
        );
        ConfigurationManager.Instance.Initialize();
        host.Play(
            "wait view APPLIANCE_MENU within 15\nwait 1\ntouch ApplianceButton\nwait view SLICING within 15\nwait 1\nexpect object Swap/Button"
        );
        host.Play(Cut);
        // Returns as soon as the cut is complete, when the step is still on screen. That leaves a
        // moment to see the view without its swap button before the flow moves on.
        Assert.True(host.Until(() => SceneObject.FindAll<SlicingSequence>()[0].IsSequenceDone, 5));
        host.Play("wait 0.5\nexpect view SLICING\nexpect not object Swap/Button\nwait view START within 15");
    }

    /// <summary>
    /// The two anchors of the hat, Above and On, are 80 apart; a stroke of 120 downwards covers
    /// that with some to spare.
    /// </summary>
    const string PutHatOn = "wait view ASSEMBLING within 15\nwait 2\ndrag Hat to Hat 0,-120 in 0.3\nwait 1.5\n";

    /// <summary>
    /// Makes two equal steps that put on the same hat, so the second finds it already in place. The
    /// text in inside goes into both of them. The cupcake takes no part in the assembling and is
    /// there for actions that need another dish.
    /// </summary>
    TestHost StartWithTwoHats(string inside = "")
    {
        string hat = $"""<Assembling assemblingType="Hat"><components><component name="Muffin"/></components>{inside}</Assembling>""";
        return Start(
            """<Component name="Muffin" prefabName="Muffin" type="DESSERT"/><Component name="Cupcake" prefabName="Cupcake" type="DESSERT"/>""",
            hat + hat,
            Changed(
                "Prefabs/GameScene/Dessert/Muffin.template.xml",
                "</object>\n</object>",
                """
                </object>
                  <object name="Above" at="0 240 -3"/><object name="On" at="0 160 -3"/>
                  <object name="Hat" at="0 160 -3"><AssembleController m_AssemblingType="Hat" m_TopLayer="#Hat" m_TopLayerSeparatedAnchor="#Above" m_TopLayerAssembledAnchor="#On"/><BoxShape Size="200 80 10"/></object>
                </object>
                """
            )
        );
    }

    [Fact]
    public void A_part_that_was_put_on_can_be_put_on_again()
    {
        var host = StartWithTwoHats();
        host.Play(PutHatOn);
        // The view is ASSEMBLING in both steps, so the index is what shows that the first hat was
        // accepted. The second round then has to lift the hat off before it can be put on again.
        Assert.Equal(1, RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex);
        host.Play(PutHatOn + "wait view START within 15");
    }

    /// <summary>
    /// Both steps carry the action at their end, so a step left backwards has one that could
    /// wrongly run.
    /// </summary>
    [Fact]
    public void What_is_asked_for_at_the_end_of_a_step_happens_on_the_way_on_and_not_on_the_way_back()
    {
        var host = StartWithTwoHats("""<Actions><Action type="UpdateState" itemID="Cupcake" actionTime="end"/></Actions>""");
        host.Play(PutHatOn);
        var dish = (Cupcake)RecipeManager.Instance.GetRecipeItem("Cupcake")!;
        // One step has ended and its action has run once, which moves the cupcake from EMPTY_PLATE
        // to ICING.
        Assert.Equal(Cupcake.eState.ICING, dish.State);
        Assert.True(FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        host.Play("wait view PAUSE_POPUP\ntouch Back\nwait 1\nwait view ASSEMBLING within 15\nwait 1");
        // Back leads from step 1 to step 0 and undoes the action that step 0 had run. Were the end
        // action of step 1 carried out on leaving it backwards, the plate would not be empty.
        Assert.Equal((0, Cupcake.eState.EMPTY_PLATE), (RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex, dish.State));
    }

    [Fact]
    public void Pieces_may_have_to_go_one_by_one()
    {
        // Uses a dish of the game instead of a bench recipe, so it builds the game itself; the
        // shared field still lets Dispose end it. The step's scene is changed to ask for the
        // pieces in sequence.
        game = new CookingGame([Changed("Scenes/DragToAnchorStep.scene.xml", "_showAllHints=\"true\"", "_sequentialDrag=\"true\"")]);
        CookingGame.Open("Cookie", "Arrange");
        var host = game.Host;
        host.Play("wait view DRAG_TO_ANCHOR within 20\nwait 3");
        // The second piece is tried first and must be refused. If it were accepted, Place1 would
        // be taken and the proper order below could not be completed.
        host.Play("drag Carrier2 to Place1\nwait 2"); // not yet
        host.Play("drag Carrier1 to Place1\nwait 2\ndrag Carrier2 to Place2\nwait 2\ndrag Carrier3 to Place3");
        host.Play("wait view CUSTOM_ICING within 15");
    }

    const string PotAndJar =
        """<Component name="SoupPot" prefabName="SoupPot" type="BOWL"/><Component name="SoupBlenderJar" prefabName="SoupBlenderJar" type="BOWL"/>""";

    /// <summary>
    /// The settings are put in as attributes of the step, so an empty text gives a plain pour that
    /// needs the drag and moves everything.
    /// </summary>
    static string Pour(string settings) =>
        $"""<BowlTransfer sceneSetupIndex="2" {settings}><components><component name="SoupPot" tag="BowlFrom"/><component name="SoupBlenderJar" tag="BowlTo"/></components></BowlTransfer>""";

    /// <summary>
    /// Reads the bowl afresh from the recipe at each call, which matters after going back. A bowl
    /// without milk gives 0, and rounding to whole numbers keeps tiny float remainders from failing
    /// the comparison.
    /// </summary>
    static string Milk(string bowl) =>
        $"{RecipeManager.Instance.BowlsInRecipe![bowl].Get<Bowl>()!.CurrentIngredientsInBowl.GetValueOrDefault("Milk"):0} ml";

    /// <summary>
    /// The milk is followed through three steps: 2 cups are 500 ml, the first pour moves half, and
    /// the second moves the rest without a drag. The last step is there to come back from.
    /// </summary>
    [Fact]
    public void One_of_two_liquids_fills_half_a_pot_and_half_of_that_is_poured()
    {
        var host = Start(
            PotAndJar,
            $"""
            <AddIngredients sceneSetupIndex="2" useOnlyOneIngredientOfManyAttribute="true"><components><component name="SoupPot"/></components><ingredients>
              <ingredient name="Broth"><quantity value="2" type="CUP"/></ingredient>
              <ingredient name="Milk"><quantity value="2" type="CUP"/></ingredient>
            </ingredients></AddIngredients>
            {Pour("""transferPercentage="0.5" """)}
            {Pour("""moveToPouringAnchor="true" """)}
            <Empty text="Done"><components><component name="SoupPot"/><component name="SoupBlenderJar"/></components></Empty>
            """
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Milk/Handle to SoupPot\nwait 1");
        host.Play("touch TiltButtonContainer/Button\nwait view BOWL_TRANSFER within 15\nwait 1.5");
        // Just the milk was brought and the step is complete, so the broth wasn't needed. The jar
        // has had nothing yet.
        Assert.Equal(("500 ml", "0 ml"), (Milk("SoupPot"), Milk("SoupBlenderJar")));
        host.Play("drag SoupPot to SoupBlenderJar\nwait 1\ntouch TiltButtonContainer/Button\nwait 5");
        Assert.Equal(("250 ml", "250 ml"), (Milk("SoupPot"), Milk("SoupBlenderJar")));
        host.Play("touch TiltButtonContainer/Button\nwait view EMPTY within 15"); // it has gone there by itself
        Assert.Equal(("0 ml", "500 ml"), (Milk("SoupPot"), Milk("SoupBlenderJar")));
        Assert.True(FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        host.Play("wait view PAUSE_POPUP\ntouch Back\nwait 1\nwait view BOWL_TRANSFER within 15\nwait 2");
        // Back returns to the second pour, and the bowls are as they were when it began. Going
        // back to 500 and 0 would mean the first pour, and staying at 0 and 500 would leave
        // nothing to pour.
        Assert.Equal(("250 ml", "250 ml"), (Milk("SoupPot"), Milk("SoupBlenderJar")));
        host.Play("touch TiltButtonContainer/Button\nwait view EMPTY within 15");
        // Pouring again gives the same amounts as before, so the milk was moved back and not
        // doubled.
        Assert.Equal(("0 ml", "500 ml"), (Milk("SoupPot"), Milk("SoupBlenderJar")));
    }

    /// <summary>
    /// No step fills the pot here. Pouring has to end through the tilt itself, since no amount will
    /// ever arrive in the jar.
    /// </summary>
    [Fact]
    public void An_empty_pot_is_poured_out_as_well()
    {
        var host = Start(PotAndJar, Pour(""));
        host.Play("wait view BOWL_TRANSFER within 15\nwait 1.5\ndrag SoupPot to SoupBlenderJar\nwait 1");
        host.Play("touch TiltButtonContainer/Button\nwait view START within 15");
    }

    /// <summary>
    /// Covers two ways of removing sprinkles: the eraser among the tools, and the clearing item of
    /// the tray. Two UpdateState actions at the start take the cupcake on from its empty plate,
    /// past the icing.
    /// </summary>
    [Fact]
    public void Grains_that_fall_one_by_one_can_be_rubbed_out_or_taken_off_by_the_sponge()
    {
        var host = Start(
            """<Component name="Cupcake" prefabName="Cupcake" type="DESSERT"/>""",
            """
            <Sprinkles showTools="true" allowDrag="false"><components><component name="Cupcake" tag="SprinkleObject"/></components>
              <Tray><ScrollData name="Sprinkles" spacing="0" scrollDataPrefab="SprinklesScrollData" useClearItem="true" highlightSelected="true" defaultSelectedItemID="StarSprinkles"/></Tray>
              <Actions><Action type="UpdateState" itemID="Cupcake" actionTime="start"/><Action type="UpdateState" itemID="Cupcake" actionTime="start"/></Actions>
            </Sprinkles>
            """
        );
        host.Play("wait view SPRINKLES within 15\nwait 1.5");
        var canvas = SceneObject.FindAll<SprinklesCanvas>()[0];
        Assert.DoesNotContain(SceneObject.FindAll<RevealingCanvas>(), icing => icing.IsEnabled); // the same finger would add icing
        (BrushMode, bool, Texture?) Brush() => (canvas.BrushMode, canvas.AllowDrag, canvas.BrushTexture);
        // Kept with its texture, so that the way back from the eraser can be compared with the
        // whole brush and not just with its mode.
        var stars = Brush();
        Assert.Equal((BrushMode.Blend, false), (stars.Item1, stars.Item2));
        host.Play("touch Eraser\nwait 0.3\nexpect object Eraser/Check\nexpect not object Sprinkles/Check");
        // The step forbids dragging for sprinkles, but rubbing out needs it, so the eraser has to
        // switch it on for itself.
        Assert.Equal((BrushMode.Erase, true), (canvas.BrushMode, canvas.AllowDrag));
        host.Play("drag Icing -40,0 to Icing +40,0\nand hold 250,600 for 0.1"); // a hand that rests beside the cake
        // The stroke went from 40 left to 40 right of the middle, so the last point lies in the
        // right half. The second finger beside the cake must not have stopped it or taken its
        // place.
        Assert.True(canvas.LastCanvasPosition.X > canvas.CanvasSize / 2f);
        host.Play("touch Sprinkles\nwait 0.3\nexpect object Sprinkles/Check\nexpect not object Eraser/Check");
        Assert.Equal(stars, Brush());

        host.Play("drag ItemContainer4 to Icing\nwait 0.5\ntouch Icing");
        // The same collection is looked at again after the sponge, so the removal has to show up
        // in the step's own list of added items.
        var sprinkled = RecipeManager.Instance.GetCurrentRecipeStep()!.AddedItems;
        Assert.Single(sprinkled);
        // The clearing place is found by its item id and handed straight to the view, in the way a
        // tap on it would arrive.
        var sponge = SceneObject.FindAll<ItemContainer>().Find(place => place.ItemID == CustomSprinklesStepView.CLEAR_BUTTON_ITEMID)!;
        SceneObject.FindAll<CustomSprinklesStepView>()[0].OnItemTouchTap(sponge);
        host.Play("drag Icing -40,0 to Icing 40,0");
        Assert.Empty(sprinkled);
    }

    /// <summary>
    /// The canvas that fills in the rest must be off while the child ices and come on with the
    /// arrow. No icing is applied at all, so everything is left plain.
    /// </summary>
    [Fact]
    public void The_arrow_ices_what_was_left_plain()
    {
        var host = Start(
            """<Component name="Cupcake" prefabName="Cupcake" type="DESSERT"/>""",
            """
            <CustomIcing autoCompleteOnNext="true" showNextButton="true"><components><component name="Cupcake" tag="IcingObject"/></components>
              <Appliances applianceType="IcingTool"><Appliance name="IcingBag"/></Appliances>
              <Tray><ScrollData name="IcingColours" itemPrefab="ColourScrollDataItem" defaultSelectedItemID="Pink"><ScrollItem name="Pink"/></ScrollData></Tray>
              <Actions><Action type="UpdateState" itemID="Cupcake" actionTime="start"/></Actions>
            </CustomIcing>
            """
        );
        host.Play("wait view CUSTOM_ICING within 15\nwait 2");
        var canvas = SceneObject.FindAll<CustomIcingCanvas>()[0];
        Assert.False(canvas.AutoFillCanvas!.Enabled);
        // Waits just a tenth of a second, so that the canvas is looked at while the step is still
        // there.
        host.Play("touch Next/Button\nwait 0.1");
        Assert.True(canvas.AutoFillCanvas.Enabled);
    }

    /// <summary>
    /// The knife is chosen in a step of its own and kept for the recipe. The cutting step lists the
    /// same knives but has its own selection turned off, so no second menu comes up.
    /// </summary>
    [Fact]
    public void A_knife_chosen_for_the_whole_recipe_is_seen_only_while_it_cuts()
    {
        const string Knives =
            """<Appliances applianceType="Knife"><Appliance name="RegularKnife"/><Appliance name="FineKnife"/></Appliances>""";
        var host = Start(
            """<Component name="SoupPot" prefabName="SoupPot" type="BOWL"/>""",
            $"""
            <ApplianceSelection addAsPersistentObject="true" hideApplianceAfterSelection="true">{Knives}</ApplianceSelection>
            <IngredientCutting maxNumberOfIngredientToAdd="1" selectAppliance="false"><components><component name="SoupPot"/></components>{Knives}
              <Tray><ScrollData name="Vegetables" spacing="0" spriteAtlas="Ingredients"><ScrollItem name="Carrot"/><ScrollItem name="Tomato"/></ScrollData></Tray>
            </IngredientCutting>
            <Empty text="Done"/>
            """
        );
        host.Play("wait view APPLIANCE_MENU within 15\nwait 1\ntouch ApplianceButton\nwait view INGREDIENT_CUTTING within 15\nwait 1.5");
        // The object is held on to, because it is asked again after the cutting step has been
        // left.
        var knife = RecipeManager.Instance.ToolsInRecipe!["RegularKnife"].Owner;
        // Nothing lies on the board yet, so the knife stays hidden although it has been chosen;
        // touching a vegetable brings it out.
        Assert.False(knife.ActiveInScene);
        host.Play("touch ItemContainer1\nwait 2");
        Assert.True(knife.ActiveInScene);
        host.Play("repeat 3\ndrag RegularKnife/Handle to RegularKnife/Handle 0,-350\nwait 2.5\nend\nwait view EMPTY within 15\nwait 1");
        // Checked before the next line, since a destroyed knife would be out of sight as well. It
        // has to be hidden but still kept for later steps.
        Assert.False(knife.IsDestroyed);
        Assert.False(knife.ActiveInScene);
    }

    [Fact]
    public void Too_large_a_dish_shrinks_onto_the_floor_of_its_oven()
    {
        var host = Start(
            """<Component name="Pizza" prefabName="Pizza" type="DESSERT"/>""",
            """<Bake><components><component name="Pizza" tag="TargetItem"/></components><Appliances applianceType="Oven"><Appliance name="PizzaOven"/></Appliances></Bake>"""
        );
        host.Play("wait view BAKE within 15\nwait 1.5");
        // Takes the lower edge of the one box shape with that name. Single throws when there is
        // none or more than one, so a renamed box can't be overlooked.
        float FootOf(string box) => SceneObject.FindAll<BoxShape>().Single(s => s.Name == box).Bounds.Min.Y;
        // A pizza that had shrunk about its middle would hang above the floor or sink below it.
        // The two edges may differ by 0.1.
        Assert.Equal(FootOf("Room"), FootOf("DraggingZone"), 0.1f);
    }

    /// <summary>
    /// One freezer is chosen at the start and two equal steps use it in turn. It must be in working
    /// order again for the second, after having been used in the first.
    /// </summary>
    [Fact]
    public void A_freezer_chosen_for_the_whole_recipe_serves_in_each_step()
    {
        const string Freezer = """<Appliances applianceType="Freezer"><Appliance name="BasicFreezer"/></Appliances>""";
        const string Freeze = $"""<Freeze><components><component name="Kebabs" tag="TargetItem"/></components>{Freezer}</Freeze>""";
        var host = Start(
            """<Component name="Kebabs" prefabName="Kebabs" type="DESSERT"/>""",
            $"""<ApplianceSelection addAsPersistentObject="true" hideApplianceAfterSelection="true">{Freezer}</ApplianceSelection>{Freeze}{Freeze}<Empty/>"""
        );
        // Both steps have the view FREEZE, so the 4 seconds after the button are needed to get out
        // of the first before the second round waits for that view. EMPTY is reached only when
        // both are done.
        host.Play(
            "repeat 2\nwait view FREEZE within 15\nwait 1.5\nhold BasicFreezer/Button for 2.8\nwait 4\nend\nwait view EMPTY within 15"
        );
    }
}
