/*
 * Plays steps that lack the things they work with and checks that the flow still arrives at the
 * view START. Each test builds a small workshop with Start, from one fragment of components and
 * one of steps. It then names the complaint it will cause through Expect and lets the host play
 * on. The first test draws its steps from the flow document, while the others write out one step
 * and what is absent from it.
 */
using System.Xml.Linq;
using Corvel.Flow;
using Corvel.QZB;
using Corvel.UI.Components;

namespace Corvel.Game.Tests.Play;

/// <summary>Where a step lacks something, the child is led on.</summary>
public sealed class MissingThingsTests : Workshop
{
    [Fact]
    public void No_kind_of_step_keeps_the_child_when_its_things_are_missing()
    {
        const string Start = "GO_TO_";
        const string End = "_RECIPE_STEP";
        // Reading the kinds from Flow.xml means that a step added there is tried here too. Only
        // the suffix is tested; the prefix is cut by its length alone, so GO_TO_X_RECIPE_STEP
        // gives X, and such a key has to begin with GO_TO_.
        var kinds = XDocument
            .Load(Path.Combine(WholeGame.Content, "XML/Flow.xml"))
            .Descendants("action")
            .Select(action => (string?)action.Attribute("key") ?? "")
            .Where(key => key.EndsWith(End))
            .Select(key => $"<{BakingEnums.EnumToAssetName(key[Start.Length..^End.Length])}/>");
        var host = this.Start("", string.Concat(kinds));
        host.Expect(""); // each says what it lacks
        static bool MayGoOn() => SceneObject.FindAll<UIButton>().Exists(b => b.IsActiveAndEnabled && b.Owner.Parent?.Name == "Next");
        host.Play("wait view INTRO within 10");
        // A step may end in two ways: the view changes by itself, or an enabled button under Next
        // appears and is touched. A step that does neither within 30 fails by name. A null view is
        // not START, so the loop goes on through it.
        while (FlowManager.Instance.CurrentView is not { Key: "START" })
        {
            var step = FlowManager.Instance.CurrentView;
            Assert.True(host.Until(() => FlowManager.Instance.CurrentView != step || MayGoOn(), 30), $"The child is stuck in {step?.Key}.");
            if (MayGoOn())
                host.Play("touch Next/Button\nwait 1");
        }
    }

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
        host.Expect($"The step {kind} has no {lack}: it is passed by.");
        host.Play("wait view START within 20");
    }

    [Fact]
    public void A_slice_of_bread_that_is_not_there_yet_is_not_waited_for()
    {
        var host = Start(
            """<Component name="Sandwich" prefabName="Sandwich" type="DESSERT"/>""",
            """<BreadAssembling assemblingType="TopBread"><components><component name="Sandwich"/></components></BreadAssembling>"""
        );
        const string Reason = "no part of the kind";
        host.Expect(Reason);
        // Until returns as soon as the complaint is among the errors, so this proves that it is
        // raised. The wait for START after it would run out if the step still held on for the
        // slice.
        Assert.True(host.Until(() => host.Errors.Exists(e => e.Contains(Reason)), 20));
        host.Play("wait view START within 10");
    }
}
