/*
 * Plays short recipes in which ingredients go from their tools into a bowl, and checks amounts,
 * pictures, sounds and the end of the step. Start and Changed come from Workshop: Start takes the
 * components and steps as XML, and Changed gives it altered prefabs, scenes or clips where a case
 * needs them. Play scripts then wait for the step's view, drag, touch or tilt, and between them
 * the tests read the live objects. A recipe that has run through shows the START view, so waiting
 * for it proves that nothing has held the step up.
 */
using Corvel.Audio;
using Corvel.QZB;
using Corvel.UI.Components;

namespace Corvel.Game.Tests.Play;

/// <summary>From its tool into the bowl.</summary>
public sealed class IngredientTests : Workshop
{
    /// <summary>
    /// The first step offers three names and the second names no ingredient of its own, so what
    /// turns up there can only be what was chosen before.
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
        // Gravel gets no button, and its place in the middle leaves no gap in the numbers: they
        // are 0 and 1, not 0 and 2.
        Assert.Equal([0, 1], SceneObject.FindAll<UIButton>().Where(b => b.Name == "SelectionButton").Select(b => b.UIButtonID).Order());
        host.Play("touch MangoIceCream/Handle\nwait view ADD_INGREDIENTS within 15\nwait 1");
        Assert.Equal("MangoIceCream", Assert.Single(SceneObject.FindAll<IngredientObject>(true)).IngredientType);
        // The buttons belong to the choosing step, so none may be left on the ingredient that was
        // carried over.
        Assert.DoesNotContain(SceneObject.FindAll<UIButton>(true), b => b.Name == "SelectionButton");
        host.Play("drag MangoIceCream/Handle to DipBowl\nwait view START within 20");
    }

    /// <summary>
    /// Each row names the object that shows the content of the tool, and whether that object is
    /// still to be seen once the amount has gone in.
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
        // Amounts are floats that shrink bit by bit, so a tiny remainder counts as nothing.
        const float Rest = 1e-5f;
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
        var content = SceneObject.Find(part);
        host.Play($"drag {name}/Handle to CupcakeBowl");
        // Waits at most 40 times 0.1, that is 4 seconds, and stops early once the amount is used
        // up.
        for (int i = 0; i < 40 && thing.RecipeIngredient is { Quantity: > Rest }; i++)
            host.Seconds(0.1f);
        Assert.InRange(thing.RecipeIngredient!.Quantity, 0, Rest);
        host.Seconds(0.2f);
        // Content counts as gone when it is missing, destroyed, inactive or shrunk to a tenth of
        // its width or less. Where stays is true, none of these may hold.
        Assert.Equal(stays, content is { IsDestroyed: false, Active: true } && content.Transform.LocalScale.X > 0.1f);
        // Flour is the second ingredient of the step, so the step was still open while the first
        // tool was looked at.
        host.Play("wait 2\ndrag Flour/Handle to CupcakeBowl\nwait view START within 15");
    }

    /// <summary>
    /// Emptying and praise overlap: 1.8 seconds after the checkmark appears the ingredient must be
    /// hidden and the checkmark still there. The wait has to be shorter than the life of the
    /// checkmark, or the last check fails.
    /// </summary>
    [Fact]
    public void What_is_empty_leaves_the_bowl_while_the_child_is_still_praised()
    {
        var host = Start(
            """<Component name="CupcakeBowl" prefabName="CupcakeBowl" type="BOWL"/>""",
            """
            <AddIngredients showCheckmarkOnSuccess="true"><components><component name="CupcakeBowl"/></components><ingredients>
              <ingredient name="Sugar"><quantity value="1/2" type="CUP"/></ingredient>
            </ingredients></AddIngredients>
            <Empty text="Done"><components><component name="CupcakeBowl"/></components></Empty>
            """
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Sugar/Handle to CupcakeBowl");
        Assert.True(host.Until(() => SceneObject.FindAll<Checkmark>().Count > 0, 8));
        host.Seconds(1.8f);
        Assert.Equal(RecipeItem.eItemState.HIDDEN, Assert.Single(SceneObject.FindAll<IngredientObject>(true)).ItemState);
        Assert.Single(SceneObject.FindAll<Checkmark>());
    }

    /// <summary>
    /// Only the beginning of a step: who uses it appends the ingredient and closes both the
    /// ingredients and the step.
    /// </summary>
    const string InDipBowl = """<AddIngredients sceneSetupIndex="3"><components><component name="DipBowl"/></components><ingredients>""";

    /// <summary>
    /// The same cream is tried with two kinds of object. The first kind loses its amount little by
    /// little, the second all at once.
    /// </summary>
    [Theory]
    [InlineData("TiltableIngredientObject", false)]
    [InlineData("UnitTiltableIngredientObject", true)]
    public void What_is_counted_goes_in_whole_with_the_first_drop(string kind, bool whole)
    {
        // Changed swaps the element name in the prefab. In the first case it replaces Loop by
        // Loop, which leaves the clip as it was; only the unit kind gets a shake that runs once.
        var host = Start(
            """<Component name="DipBowl" prefabName="DipBowl" type="BOWL"/>""",
            InDipBowl + """<ingredient name="Cream"><quantity value="1" type="CUP"/></ingredient></ingredients></AddIngredients>""",
            Changed("Prefabs/GameScene/IngredientObject/Cream.template.xml", "<TiltableIngredientObject", "<" + kind),
            Changed("Clips/IngredientTool/IngredientTool_Shake.clip.xml", "Loop", whole ? "Once" : "Loop")
        );
        host.Play("wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Cream/Handle to DipBowl\nwait 1");
        var cream = SceneObject.FindAll<IngredientObject>()[0].RecipeIngredient!;
        host.Play("touch TiltButtonContainer/Button");
        bool isShared = false;
        // Looks after each frame, for at most 300 frames. One amount between 0.1 and 0.9 is enough
        // to show that the cream went in by parts, so the unit kind must go from 1 to nearly 0
        // without being caught in between.
        for (int i = 0; i < 300 && cream.Quantity > 0.001f; i++)
        {
            host.Frame();
            isShared |= cream.Quantity is > 0.1f and < 0.9f;
        }
        // Traced for the unit kind: whole is true, so the pair must be false and true, nothing
        // seen in between and nothing left.
        Assert.Equal((!whole, true), (isShared, cream.Quantity <= 0.001f));
        host.Play("wait view START within 15");
    }

    /// <summary>
    /// The prefab gets a delay of 1 before anything is added, and the bottle is tilted twice for
    /// 1.3 with a rest between.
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
        // The two tilts make 2.6 together. If the first were credited to the second, some cream
        // would have left and the amount would be below 1.
        host.Play("key Left for 1.3\nwait 1.5\nkey Left for 1.3\nwait 1.5");
        Assert.Equal(1, cream.Quantity);
        // A single long tilt outlasts the delay and empties the bottle, which shows that the short
        // ones have not spoiled it.
        host.Play("key Left for 5\nwait view START within 15");
    }

    /// <summary>
    /// The shake clip runs only once here, so it can be over before the ingredient is used up.
    /// Flour needs no further touch, for which its row has a wait of 0; Cream has to be tilted with
    /// the button.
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
        // Taken before the drag, so that the amount can still be read when the step is over and
        // START is open.
        var held = SceneObject.FindAll<IngredientObject>()[0].RecipeIngredient!;
        host.Play($"drag {name}/Handle to DipBowl\n{pour}\nwait view START within 15");
        Assert.Equal(0, held.Quantity);
    }

    /// <summary>
    /// Two ways to interrupt the pouring: a pause, after which the sound must come back, and a
    /// change of step, after which it must not.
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
        // Until would return true at the first sound, so the false result demands silence for the
        // whole second and not just at its end.
        Assert.False(host.Until(() => cream.IsLooping("TiltableIngredientPouring"), 1));
        if (!pauses)
            return;
        // Nothing is touched again: going on with the game must by itself bring the sound back
        // within a second.
        PauseManager.Instance.Resume();
        Assert.True(host.Until(() => cream.IsLooping("TiltableIngredientPouring"), 1));
    }

    /// <summary>
    /// Turns the butter into a kind that is tilted and slides, by cutting its element out of the
    /// prefab and putting another one with its own tilt object in its place.
    /// </summary>
    [Fact]
    public void A_piece_that_slides_is_not_held_back()
    {
        const string Old = "<MeltingIngredientObject m_ItemID=\"Butter\"";
        // Renaming the start of the element to Old gives it a mark that can be searched for; the
        // mark itself is cut away below.
        var (file, text) = Changed("Prefabs/GameScene/IngredientObject/Butter.template.xml", Old, "<Old");
        // The element ends at the first slash and bracket after the mark, and the 2 steps over
        // both characters. This holds only while the element closes itself and has no children.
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
        // Butter that merely waits over the bowl does not count as being in it; only the tilt lets
        // it slide.
        Assert.Empty(bowl.CurrentIngredientsInBowl);
        host.Play("touch TiltButtonContainer/Button");
        // The piece must be counted within one second of the touch. Cocoa follows, because the
        // step needs both.
        Assert.True(host.Until(() => bowl.CurrentIngredientsInBowl.ContainsKey("Butter"), 1));
        host.Play("wait 1\ndrag Cocoa/Handle to CupcakeBowl\nwait view START within 15");
    }

    /// <summary>
    /// Uses the view for multiple ingredients and gives Cocoa two anchor offsets, so that it finds
    /// a place while Butter is still over the bowl.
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
        // Cocoa came second but is in first: Butter still waits for its touches and must not be
        // listed yet.
        Assert.Equal(["Cocoa"], SceneObject.FindAll<Bowl>()[0].CurrentIngredientsInBowl.Keys);
        // The three touches are 0.7 seconds apart and bring the waiting Butter in, which ends the
        // step.
        host.Play("repeat 3\ntouch Butter/Handle\nwait 0.7\nend\nwait view START within 15");
    }

    /// <summary>
    /// Two units of Butter stand there as two objects with one name, which the script tells apart
    /// by the number after the handle. Egg comes between them, so that each Butter has to be
    /// reachable after something else was used.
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
        // This drag ends 160 and 120 away from where it began and not at the bowl. The same Butter
        // is dragged again after the Egg, so it must have stayed usable.
        host.Play("drag Butter/Handle to Butter/Handle 160,-120 in 0.3\nwait 1"); // put back
        host.Play("drag Egg/Handle to CakeBowl\nwait 1.2\ntouch Egg/Handle\nwait 3");
        host.Play("drag Butter/Handle to CakeBowl\nwait 1\nrepeat 3\ntouch Butter/Handle\nwait 0.7\nend\nwait 2");
        // The plain name finds the first Butter, so the second has to be asked for by its number.
        host.Play("drag Butter/Handle #2 to CakeBowl\nwait 1\nrepeat 3\ntouch Butter/Handle #2\nwait 0.7\nend\nwait view START within 15");
    }

    /// <summary>
    /// The step asks for five drops, but the one bottle is touched only three times before the
    /// arrow is used, and the recipe must still come to its end.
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
}
