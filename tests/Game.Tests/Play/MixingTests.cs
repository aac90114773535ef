/*
 * Stirs batter in a bowl whose template is changed so that stirring too long ends in a splash.
 * Both tests first fill the bowl through an AddIngredients step, because the Mixing step follows
 * it in the same workshop. One test waits the splash out and stirs anew; the other leaves by the
 * pause popup in the middle of it. Six turns in three seconds then have to finish the step, which
 * shows that nothing of the splash is left over.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

/// <summary>Some bowls splash when they are stirred for too long.</summary>
public sealed class MixingTests : Workshop
{
    [Theory, InlineData("WoodenSpoon"), InlineData("ElectricMixer")]
    public void What_is_stirred_far_too_long_splashes_and_can_be_stirred_anew(string tool)
    {
        // Changed sets m_ExplosionOnFail by replacing the opening of the MixingToolController
        // element in the bowl's template, so the search text has to match that file, its trailing
        // space included.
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
        host.Play(
            "wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Milk/Handle to CupcakeBowl\nwait 1\ntouch TiltButtonContainer/Button\nwait 5"
        );
        host.Play(
            "drag Egg/Handle to CupcakeBowl\nwait 1.2\ntouch Egg/Handle\nwait 3\ndrag Flour/Handle to CupcakeBowl\nwait view MIXING within 15\nwait 3"
        );
        var batter = SceneObject.FindAll<ScalableMixture>()[0];
        // Read before any stirring, as the level to which the bowl has to return after the splash.
        float level = batter.m_LiquidVolume!.Ratio;
        // Eighteen turns in nine seconds is the same pace as the six in three below, but three
        // times as many. The view must still be MIXING after the splash, since a failed stir may
        // not count as a finished one.
        host.Play($"circle CupcakeBowl radius 60 turns 18 in 9\nwait 3\nexpect view MIXING");
        // The liquid is back at its old level and the progress at 0, so the next stirring begins
        // from nothing.
        Assert.Equal((level, 0), (batter.m_LiquidVolume.Ratio, SceneObject.FindAll<MixingToolController>()[0].MixingRatio));
        host.Play($"circle CupcakeBowl radius 60 turns 6 in 3\nwait view START within 15");
    }

    [Fact]
    public void Who_goes_back_during_a_splash_leaves_it_behind()
    {
        // Played twice, because going back from the pause popup leads to ADD_INGREDIENTS again and
        // the bowl has to be filled once more.
        const string ToSpoon =
            "wait view ADD_INGREDIENTS within 15\nwait 1.5\ndrag Milk/Handle to CupcakeBowl\nwait 1\ntouch TiltButtonContainer/Button\nwait view MIXING within 15\nwait 3\n";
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
        // No wait follows the twelve turns, so that Exploding is read while the splash is under
        // way; a pause after it would no longer fall inside the splash.
        host.Play(ToSpoon + "circle CupcakeBowl radius 60 turns 12 in 6");
        Assert.True(SceneObject.FindAll<MixingToolController>()[0].Exploding);
        host.Play("touch PauseButton\nwait view PAUSE_POPUP\nwait 0.5\ntouch Panel/Back");
        host.Play(ToSpoon + "circle CupcakeBowl radius 60 turns 6 in 3\nwait view START within 15");
    }
}
