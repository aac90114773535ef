/*
 * Pours between vessels in three kinds of step: from a pot into a blender jar, by the spoonful
 * into cups, and from a slush machine into a glass. Each test starts a workshop with just the
 * bowls it needs, plays touches and reads the contents or the events afterwards. The pot and jar
 * tests share their components, the step built by Pour and the reading made by Milk. The other two
 * listen through an Ears component, which has to be registered before the events it is to hear.
 */
using Corvel.Audio;
using Corvel.Flow;
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

/// <summary>From one bowl into another, or from a machine into a glass.</summary>
public sealed class PouringTests : Workshop
{
    const string PotAndJar =
        """<Component name="SoupPot" prefabName="SoupPot" type="BOWL"/><Component name="SoupBlenderJar" prefabName="SoupBlenderJar" type="BOWL"/>""";

    /// <summary>
    /// The settings go into the element as raw attributes, so a caller passes name and value pairs,
    /// or nothing for a plain transfer.
    /// </summary>
    static string Pour(string settings) =>
        $"""<BowlTransfer sceneSetupIndex="2" {settings}><components><component name="SoupPot" tag="BowlFrom"/><component name="SoupBlenderJar" tag="BowlTo"/></components></BowlTransfer>""";

    /// <summary>
    /// Rounds to whole millilitres, so that tiny float differences do not count. A bowl without
    /// milk reads as "0 ml".
    /// </summary>
    static string Milk(string bowl) =>
        $"{RecipeManager.Instance.BowlsInRecipe![bowl].Get<Bowl>()!.CurrentIngredientsInBowl.GetValueOrDefault("Milk"):0} ml";

    [Fact]
    public void One_of_two_liquids_fills_half_a_pot_and_half_of_that_is_poured()
    {
        // Only the milk is dragged in; the attribute for one ingredient of many lets the step end
        // without the broth. Two cups come to 500 ml. The Empty step at the end keeps the workshop
        // open, so that the bowls can still be read after the second pour.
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
        Assert.Equal(("500 ml", "0 ml"), (Milk("SoupPot"), Milk("SoupBlenderJar")));
        // With transferPercentage at 0.5, half of the 500 ml moves: 250 stay and 250 arrive.
        host.Play("drag SoupPot to SoupBlenderJar\nwait 1\ntouch TiltButtonContainer/Button\nwait 5");
        Assert.Equal(("250 ml", "250 ml"), (Milk("SoupPot"), Milk("SoupBlenderJar")));
        host.Play("touch TiltButtonContainer/Button\nwait view EMPTY within 15"); // it has gone there by itself
        Assert.Equal(("0 ml", "500 ml"), (Milk("SoupPot"), Milk("SoupBlenderJar")));
        // Going back from the pause popup returns to the second pour and undoes that one only: 0
        // and 500 become 250 and 250 again, not 500 and 0. Pouring once more must then give the
        // same end as before.
        Assert.True(FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        host.Play("wait view PAUSE_POPUP\ntouch Back\nwait 1\nwait view BOWL_TRANSFER within 15\nwait 2");
        Assert.Equal(("250 ml", "250 ml"), (Milk("SoupPot"), Milk("SoupBlenderJar")));
        host.Play("touch TiltButtonContainer/Button\nwait view EMPTY within 15");
        Assert.Equal(("0 ml", "500 ml"), (Milk("SoupPot"), Milk("SoupBlenderJar")));
    }

    [Fact]
    public void An_empty_pot_is_poured_out_as_well()
    {
        // No step fills the pot here, so the transfer has nothing to move and must still come to
        // its end.
        var host = Start(PotAndJar, Pour(""));
        host.Play("wait view BOWL_TRANSFER within 15\nwait 1.5\ndrag SoupPot to SoupBlenderJar\nwait 1");
        host.Play("touch TiltButtonContainer/Button\nwait view START within 15");
    }

    [Fact]
    public void Each_cup_gets_one_spoonful_and_a_spoon_let_go_beside_them_stays_full()
    {
        var host = Start(
            """<Component name="PuddingBowl" prefabName="PuddingBowl" type="BOWL"/><Component name="DessertCups" prefabName="DessertCups" type="BOWL"/>""",
            """<SpoonTransfer><components><component name="PuddingBowl" tag="GiverObject"/><component name="DessertCups" tag="ReceiverObject"/></components></SpoonTransfer>"""
        );
        host.Play("wait view SPOON_TRANSFER within 15");
        // The spoon and its animation can only be looked up once the view is there, hence the wait
        // before the ears are registered.
        var ears = new SceneObject("Ears").Add<Ears>();
        SceneObject.FindAll<BowlAndSpoon>()[0].RegisterObserver(ears);
        int scoops = 0;
        SceneObject.FindAll<SpoonTransferAnimation>()[0].RegisterObserver(ears);
        // The spoon is let go 160 away from its own place, where there is no cup.
        host.Play("wait 2\ndrag PuddingBowl/Spoon to PuddingBowl/Spoon 0,160\nwait 2");
        Assert.Contains(BowlAndSpoon.eObjectEvent.DRAG_RELEASE_OUTSIDE_TARGET_ZONE, ears.Heard);
        // Scoops heard up to now are set aside, so that only those made after the miss are counted
        // below.
        scoops = ears.Heard.Count(h => h is SpoonTransferAnimation.SpoonTransferAnimationEvents.SCOOP);
        host.Play("drag PuddingBowl/Spoon to Cup1\nwait 4\ndrag PuddingBowl/Spoon to Cup1\nwait 2"); // that one is full
        var cups = SceneObject.FindAll<SpoonBowlReceiver>()[0];
        Assert.Equal([false, true, true], cups.m_Anchors.Select(cup => cup.IsEmpty));
        host.Play("drag PuddingBowl/Spoon to Cup2\nwait 4\ndrag PuddingBowl/Spoon to Cup3\nwait view START within 15");
        // Three cups need only two further scoops, as the spoon was already full when the count
        // was taken. Had it lost its load beside the cups or over the full Cup1, there would be a
        // third.
        Assert.Equal(2, ears.Heard.Count(h => h is SpoonTransferAnimation.SpoonTransferAnimationEvents.SCOOP) - scoops);
        Assert.Single(ears.Heard, BowlAndSpoon.eObjectEvent.SEQUENCE_FINISHED);
    }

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
        // Select is lazy, so the tanks are started one by one while Equal reads the answers. The
        // third is refused because two are running already.
        Assert.Equal([true, true, false], tanks.Select(machine.StartSlush));
        // A tank that is running cannot be started a second time.
        Assert.False(machine.StartSlush(tanks[0]));
        // Stopped before any time passes on the host, so that the next five seconds belong to the
        // first tank alone.
        foreach (var tank in tanks)
            tank.StopSlush();
        tanks[0].StartSlush();
        host.Seconds(5);
        var glass = (SlushMixture)SceneObject.FindAll<SlushBowl>()[0].BowlContentController!.CurrentBowlContent!;
        Assert.InRange(glass.CurrentMixtureRatio, 0.1f, 0.6f);
        tanks[1].StartSlush();
        host.Seconds(2);
        tanks[1].StopSlush();
        // Until is meant to run out here: stopping the second tank must not silence the pouring
        // loop while the first one runs.
        Assert.False(host.Until(() => !machine.IsLooping("PoorSlush"), 3)); // the first colour still runs
        host.Seconds(3);
        // The first tank has run for 13 seconds by now (5 + 2 + 3 + 3) and a further start is
        // refused. Two more seconds follow, in which a second GlassFull would be heard.
        Assert.False(machine.StartSlush(tanks[1]));
        host.Seconds(2);
        Assert.Single(ears.Heard, SlushMachineController.eSlushEvent.GlassFull);
        host.Play("wait view START within 15");
    }
}
