/*
 * Plays recipes with ovens, freezers and knives and checks that the appliance works, waits or goes
 * away at the right moment. Start, inherited from Workshop, takes the components, the steps and,
 * where needed, a changed prefab, and returns the host that plays the script. The tests then look
 * at the scene or the managers between two pieces of script. Cut and MuffinWithCut belong
 * together: one is the gesture, the other the dish that can take it.
 */
using Corvel.Configurations;
using Corvel.QZB;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Play;

/// <summary>Ovens, freezers and knives.</summary>
public sealed class ApplianceTests : Workshop
{
    [Fact]
    public void The_oven_bakes_as_long_as_its_dial_says_and_stands_still_while_the_game_does()
    {
        var host = Start(
            """<Component name="Muffin" prefabName="Muffin" type="DESSERT"/>""",
            """<BakingConventionnal timer="15"><components><component name="Muffin" tag="BakingObject"/></components><Appliances applianceType="Oven"><Appliance name="ClassicOven"/></Appliances></BakingConventionnal>"""
        );
        host.Play(
            "wait view BAKING_CONVENTIONNAL within 15\nwait 1\nexpect not object Muffin\ncircle clockwise Dial radius 90 turns 0.3 in 1"
        );
        host.Play("wait object Muffin\nwait 0.5");
        var crust = SceneObject.Find("Crust")!.Get<CorvelSprite>()!;
        PauseManager.Instance.Pause();
        float brown = crust.Alpha;
        // The crust must be caught halfway. If it were still clear or already brown, neither the
        // standstill in the pause nor the rise to 1 afterwards would prove anything.
        Assert.InRange(brown, 0.05f, 0.5f);
        host.Seconds(4);
        // Compared without tolerance, since not a single frame of those 4 seconds may brown the
        // crust.
        Assert.Equal(brown, crust.Alpha);
        PauseManager.Instance.Resume();
        host.Seconds(2.5f);
        Assert.Equal(1, crust.Alpha);
        host.Play("wait view START within 15");
    }

    [Fact]
    public void Too_large_a_dish_shrinks_onto_the_floor_of_its_oven()
    {
        var host = Start(
            """<Component name="Pizza" prefabName="Pizza" type="DESSERT"/>""",
            """<Bake><components><component name="Pizza" tag="TargetItem"/></components><Appliances applianceType="Oven"><Appliance name="PizzaOven"/></Appliances></Bake>"""
        );
        host.Play("wait view BAKE within 15\nwait 1.5");
        // Single also guards the test: it throws if no box, or more than one, has that name.
        float FootOf(string box) => SceneObject.FindAll<BoxShape>().Single(s => s.Name == box).Bounds.Min.Y;
        Assert.Equal(FootOf("Room"), FootOf("DraggingZone"), 0.1f);
    }

    /// <summary>
    /// Only one freezer is listed, and the script reaches FREEZE without touching a menu. The two
    /// rounds of the script match the two Freeze steps, and the Empty step gives it a view to
    /// arrive at after the second.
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
        host.Play(
            "repeat 2\nwait view FREEZE within 15\nwait 1.5\nhold BasicFreezer/Button for 2.8\nwait 4\nend\nwait view EMPTY within 15"
        );
    }

    [Fact]
    public void A_knife_chosen_for_the_whole_recipe_is_seen_only_while_it_cuts()
    {
        const string Knives =
            """<Appliances applianceType="Knife"><Appliance name="RegularKnife"/><Appliance name="FineKnife"/></Appliances>""";
        // With two knives there is something to choose, so the script touches a button here. The
        // cutting step has selectAppliance off and must make do with the knife chosen before, and
        // it ends after a single vegetable.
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
        // The object is fetched once and kept, so the later checks are about the same knife:
        // hidden until a vegetable lies there, seen while it cuts, and at the end hidden again but
        // not destroyed.
        var knife = RecipeManager.Instance.ToolsInRecipe!["RegularKnife"].Owner;
        Assert.False(knife.ActiveInScene);
        host.Play("touch ItemContainer1\nwait 2");
        Assert.True(knife.ActiveInScene);
        host.Play("repeat 3\ndrag RegularKnife/Handle to RegularKnife/Handle 0,-350\nwait 2.5\nend\nwait view EMPTY within 15\nwait 1");
        Assert.False(knife.IsDestroyed);
        Assert.False(knife.ActiveInScene);
    }

    /// <summary>
    /// Ends with a line break so that more script can be joined to it directly.
    /// </summary>
    const string Cut = "wait view SLICING within 15\nwait 2\ndrag RegularKnife/Handle to RegularKnife/Handle 0,-300 in 0.5\n";

    /// <summary>
    /// Hangs a sequence with one section into the muffin, just before its last closing tag. The
    /// text to replace must match the end of the template exactly. The section runs from 100 above
    /// to 100 below its middle, so a single drag of 300 covers its 200 and finishes the sequence.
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

    [Fact]
    public void A_dish_may_be_cut_twice_and_one_without_cuts_holds_nobody()
    {
        const string Slicing =
            """<Slicing><components><component name="Muffin"/></components><Appliances applianceType="Knife"><Appliance name="RegularKnife"/></Appliances></Slicing>""";
        const string Muffin = """<Component name="Muffin" prefabName="Muffin" type="DESSERT"/>""";
        var host = Start(Muffin, Slicing);
        host.Expect("'Muffin' has no cuts.");
        // Waits for the complaint itself and only then gives the recipe 5 seconds to end, so a
        // dish without cuts may not hold the child for long afterwards.
        Assert.True(host.Until(() => host.Errors.Count > 0, 30));
        host.Play("wait view START within 5");
        // The first game has to end before Start makes another one with the changed muffin.
        game!.Dispose();
        host = Start(Muffin, Slicing + Slicing, MuffinWithCut);
        host.Play(Cut + "wait 3.5");
        // Steps count from 0, so 1 is the second slicing. It must accept the same cut on the same
        // muffin once more.
        Assert.Equal(1, RecipeManager.Instance.GetCurrentRecipeStep()!.StepIndex);
        host.Play(Cut + "wait view START within 15");
    }

    [Fact]
    public void A_dish_that_is_cut_lies_there_without_a_knife_and_no_other_one_is_offered()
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
        // Waiting for the sequence itself makes the 0.9 seconds below count from the finished cut,
        // at a time when the view is still SLICING.
        Assert.True(host.Until(() => SceneObject.FindAll<SlicingSequence>()[0].IsSequenceDone, 5));
        host.Play("wait 0.9\nexpect view SLICING\nexpect not object Swap/Button");
        var (knife, dish) = (SceneObject.FindFirst<CuttingTool>()!, SceneObject.FindFirst<Dessert>()!);
        Assert.True(knife.Transform.Position.X > dish.Transform.Position.X + 200);
        host.Play("wait view START within 15");
    }
}
