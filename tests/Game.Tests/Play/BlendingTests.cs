/*
 * Fills a jar with basil and oil, blends it with one of two blenders and checks the contents, the
 * place of the jar and the button that swaps the blenders. The test framework makes a new instance
 * for each test, so the constructor starts and loads a fresh game and Dispose ends it. Most tests
 * play Fill first and then ChooseAutomatic or TakeAutomatic, which need the appliance menu that
 * follows the filling. The static properties look up the jar anew at each use and so show its
 * present state.
 */
using Corvel.Configurations;
using Corvel.Flow;
using Corvel.QZB;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Play;

/// <summary>A jar of pesto and two blenders.</summary>
public sealed class BlendingTests : IDisposable
{
    /// <summary>
    /// The Empty step keeps the jar in the scene, so its contents can be examined after blending.
    /// The outro voice in the Blend step matters to the test about praise.
    /// </summary>
    const string Recipe = """
        <recipe exitAction="HOME">
          <Components><Component name="PestoJar" prefabName="PestoJar" type="BOWL"/></Components>
          <steps>
            <AddIngredients sceneSetupIndex="1">
              <components><component name="PestoJar"/></components>
              <ingredients><ingredient name="Basil"><quantity value="1" type="UNIT"/></ingredient><ingredient name="OliveOil"><quantity value="1/4" type="CUP"/></ingredient></ingredients>
            </AddIngredients>
            <Blend>
              <components><component name="PestoJar"/></components>
              <Appliances applianceType="Blender"><Appliance name="ManualBlender"/><Appliance name="AutomaticBlender"/></Appliances>
              <VoiceOvers><OutroVoiceOver><VoiceOver path="en/Recipes/Cupcake/Cups"/></OutroVoiceOver></VoiceOvers>
            </Blend>
            <Empty text="Done"><components><component name="PestoJar"/></components></Empty>
          </steps>
        </recipe>
        """;
    const string Fill = """
        wait view ADD_INGREDIENTS within 15
        drag Basil/Handle to PestoJar
        wait 2
        drag OliveOil/Handle to PestoJar
        wait 1
        touch TiltButtonContainer/Button
        """;
    /// <summary>
    /// Ends when the blender is displayed, which is before the jar has arrived on it. The blank
    /// last line is needed, because callers join further script to this text.
    /// </summary>
    const string ChooseAutomatic = """
        wait view APPLIANCE_MENU within 15
        wait 0.5
        touch ApplianceButtonEnhanced
        wait value AutomaticBlender CustomAutomaticBlender.ItemState = DISPLAYED within 5

        """;
    /// <summary>
    /// The extra 2.5 seconds let the jar arrive, so that the button can be held right away.
    /// </summary>
    const string TakeAutomatic = ChooseAutomatic + "wait 2.5";

    readonly CookingGame game = new(("XML/Recipes/Small.xml", Recipe));

    public BlendingTests() => Assert.True(RecipeManager.Instance.LoadRecipe("Small"));

    public void Dispose() => game.Dispose();

    static Bowl Jar => (Bowl)RecipeManager.Instance.BowlsInRecipe!["PestoJar"];
    static DynamicMixture Pesto => (DynamicMixture)Jar.BowlContentController!.CurrentBowlContent!;
    /// <summary>
    /// The product of both ratios, so it is 0 while either of them is 0.
    /// </summary>
    static float Height => Pesto.m_CurrentMixRatio * Pesto.m_LiquidFullRatio;
    /// <summary>
    /// The tallest picture of the whirl stands for all of it, so a small value means that none is
    /// raised. Max throws if there are no renderers at all.
    /// </summary>
    static float WhirlHeight =>
        ((BlenderContentController)Jar.BowlContentController!)
            .m_BlenderAnimation!.GetAllInChildren<Renderer>(true)
            .Max(static p => p.Bounds.Size.Y);
    /// <summary>
    /// The first picture of the first layer stands for all the leaves.
    /// </summary>
    static bool IsLeafSeen => Jar.GetInChildren<BlenderLayer>(true)!.m_LayerSprites[0].Get<Renderer>()!.Enabled;

    [Fact]
    public void Leaves_become_a_jar_full_of_green_and_leaves_again_for_who_goes_back()
    {
        game.Host.Play(Fill);
        game.Host.Play(TakeAutomatic);
        // Taken before blending, as the mark to which the contents must have sunk when the child
        // comes back.
        float oil = Height;
        Assert.True(IsLeafSeen);
        game.Host.Play("hold AutomaticBlender/Button for 4.8\nwait view EMPTY within 15");
        Assert.False(IsLeafSeen);
        Assert.Equal(0.8f, Height, 2);
        Assert.True(Jar.GetAverageTint() is var tint && tint.G > tint.R + 0.1f && tint.G > tint.B + 0.1f, "not green: " + tint);
        // After blending the jar must hang under the recipe again and no longer under the blender.
        Assert.Same(RecipeManager.Instance.Owner, Jar.Owner.Parent);

        Assert.True(FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        game.Host.Play("wait view PAUSE_POPUP\ntouch Back\nwait 1");
        game.Host.Play(TakeAutomatic);
        Assert.True(IsLeafSeen);
        Assert.InRange(Height, 0, oil + 0.05f);
    }

    /// <summary>
    /// Holding for 8.2 seconds is too long: the blender fails, becomes idle, and leaves and whirl
    /// are as at the start. After that 3 seconds are not enough, but 2 more are, so presses add up
    /// to 5 while the failed one counts for nothing.
    /// </summary>
    [Fact]
    public void Blending_too_long_begins_anew_and_short_presses_add_up()
    {
        game.Host.Play(Fill);
        game.Host.Play(TakeAutomatic);
        game.Host.Play(
            """
            hold AutomaticBlender/Button for 8.2
            wait value AutomaticBlender CustomAutomaticBlender.CurrentState = FAILED within 1
            wait value AutomaticBlender CustomAutomaticBlender.CurrentState = IDLE within 5
            wait 2.5
            """
        );
        Assert.True(IsLeafSeen);
        Assert.InRange(WhirlHeight, 0, 1);
        game.Host.Play(
            "hold AutomaticBlender/Button for 3\nexpect view BLEND\nhold AutomaticBlender/Button for 2\nwait view EMPTY within 15"
        );
    }

    /// <summary>While the jar is on its way to the first, by a double tap, just after the bang, or not after all.</summary>
    [Theory]
    [InlineData("wait 0.4\ntouch Swap/Button", "ManualBlender")]
    [InlineData("wait 2.5\ntouch Swap/Button\nwait 0.2\ntouch Swap/Button", "ManualBlender")]
    [InlineData("wait 2.5\nhold AutomaticBlender/Button for 8.2\ntouch Swap/Button", "ManualBlender")]
    [InlineData("wait 2.5\ndrag Swap/Button to Swap/Button 0,200", "AutomaticBlender")]
    public void The_other_blender_can_be_taken_at_any_moment(string swap, string taken)
    {
        // The tests that look for Swap/Button make this call before they play.
        ConfigurationManager.Instance.Initialize();
        game.Host.Play(Fill);
        // ChooseAutomatic is used without the long wait so that the first row can swap after 0.4
        // seconds, with the jar still on its way. In the last row the finger slides 200 off the
        // button, which is no tap, and the automatic blender stays.
        game.Host.Play(ChooseAutomatic + swap);
        game.Host.Play($"wait value {taken} Custom{taken}.ItemState = DISPLAYED within 5");
        Assert.Equal(taken == "AutomaticBlender", Jar.GetInParents<BlenderBase>() is not null); // it comes when the blender stands
        game.Host.Play("wait 2.5");
        Assert.True(IsLeafSeen);
        // Each blender wants its own gesture: the automatic one a held button, the manual one a
        // turned crank.
        game.Host.Play(
            taken == "AutomaticBlender" ? "hold AutomaticBlender/Button for 4.8" : "circle clockwise Crank radius 80 turns 8 in 8"
        );
        game.Host.Play("wait view EMPTY within 15");
    }

    [Fact]
    public void A_blender_stands_until_its_jar_is_off_it()
    {
        ConfigurationManager.Instance.Initialize();
        game.Host.Play(Fill);
        game.Host.Play(TakeAutomatic);
        // Kept from before the swap, since afterwards a search from the jar would no longer lead
        // to this blender.
        var old = Jar.GetInParents<BlenderBase>()!.Owner;
        float height = Jar.Transform.Position.Y;
        game.Host.Play("touch Swap/Button");
        // The old blender must still stand when the jar has sunk by more than 100, and be gone
        // half a second later.
        Assert.True(game.Host.Until(() => Jar.Transform.Position.Y < height - 100));
        Assert.True(old is { IsDestroyed: false, ActiveInScene: true });
        game.Host.Seconds(0.5f);
        Assert.True(old.IsDestroyed);
    }

    [Fact]
    public void A_stream_lands_on_what_lies_in_the_jar()
    {
        game.Host.Play("wait view ADD_INGREDIENTS within 15\nwait 1");
        var contents = Jar.BowlContentController!;
        float empty = contents.LandingHeight!.Value;
        game.Host.Play("drag Basil/Handle to PestoJar\nwait 2");
        // A missing height would fail here too, because comparing null with a number gives false.
        Assert.True(contents.LandingHeight > empty + 20);
    }

    [Fact]
    public void While_the_child_is_praised_no_other_blender_is_offered()
    {
        CookingGame.SetVoices();
        ConfigurationManager.Instance.Initialize();
        game.Host.Play(Fill);
        // The button is first seen to be there, so that its absence during the praise means
        // something. The voices set above keep the view at BLEND after the button is released.
        game.Host.Play(TakeAutomatic + "\nexpect object Swap/Button\nhold AutomaticBlender/Button for 4.8\nwait 0.5");
        game.Host.Play("expect view BLEND\nexpect not object Swap/Button\nwait view EMPTY within 15");
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_jar_keeps_its_shape_though_it_or_its_blender_is_touched_as_they_come_together(bool isJar)
    {
        game.Host.Play(Fill);
        game.Host.Play("wait view APPLIANCE_MENU within 15\nwait 0.5\ntouch ApplianceButtonEnhanced\nwait view BLEND within 5");
        float size = Jar.Transform.LocalScale.X;
        // Sixty squashes, 4 frames apart, make 240 frames or about 4 seconds, longer than the jar
        // needs to arrive. Each begins soon after the last, so one is under way whenever the two
        // are joined.
        for (int i = 0; i < 60; i++)
        {
            Moves.Squash(isJar ? Jar.Transform : SceneObject.FindAll<BlenderBase>()[0].Transform, false);
            game.Host.Frames(4);
        }
        game.Host.Seconds(1);
        Assert.NotNull(Jar.GetInParents<BlenderBase>());
        // The size was taken before the first squash. A jar joined to its blender in the middle of
        // one must not keep the squashed scale.
        Assert.Equal(size, Jar.Transform.LocalScale.X, 0.001f);
    }

    /// <summary>
    /// Fifteen turns in 5 seconds, partly before the jar has arrived, leave the view at BLEND,
    /// while a single slow turn over another 5 seconds completes it. A turn the wrong way brings
    /// the arrow, which was absent before.
    /// </summary>
    [Fact]
    public void The_crank_wants_time_not_turns()
    {
        game.Host.Play(Fill);
        game.Host.Play(
            """
            wait view APPLIANCE_MENU within 15
            wait 0.5
            touch ApplianceButton
            wait value ManualBlender CustomManualBlender.ItemState = DISPLAYED within 5
            circle clockwise Crank radius 80 turns 15 in 5 # the jar is on its way
            wait 0.3
            expect view BLEND
            expect not object CircularHint/Arrow
            circle Crank radius 80 turns 1 in 1
            expect object CircularHint/Arrow # that was the wrong way
            circle clockwise Crank radius 80 turns 1 in 5
            wait view EMPTY within 15
            """
        );
    }

    /// <summary>
    /// Pictures follow each other at half a second, and the delay shifts all of them alike: 0.2
    /// turns 0.5, 1 and 1.5 into 0.7, 1.2 and 1.7.
    /// </summary>
    [Theory, InlineData(0, "0.5 1 1.5"), InlineData(0.2f, "0.7 1.2 1.7")]
    public void Separate_pictures_appear_one_after_the_other(float delay, string expected)
    {
        var layer = new SceneObject("Layer").Add<BlenderLayerSeparateSprites>();
        layer.m_LayerSprites =
        [
            .. Enumerable
                .Range(1, 3)
                .Select(n =>
                {
                    var picture = new SceneObject("Picture" + n, layer.Owner);
                    picture.Add<MeshPainter>();
                    return picture.Add<CorvelSprite>();
                }),
        ];
        layer.m_RevealStartDelay = delay;
        // The pictures and the delay have to be set before this. The times are counted from
        // OnDropped, and a picture visible too early would be noted in the first frames.
        layer.Reset();
        layer.OnDropped();
        List<string> seen = [];
        // At 60 frames a second this is 2 seconds, enough for the last picture at 1.7, which is
        // frame 102.
        for (int frame = 1; frame <= 120; frame++)
        {
            game.Host.Frame();
            int shown = layer.m_LayerSprites.Count(s => s.Get<Renderer>()!.Enabled);
            // Turns frames into tenths of a second: frame 30 gives 5 and so 0.5, and frame 31
            // still rounds to the same, so being one frame late does no harm. The invariant
            // culture keeps the point in the number.
            if (shown > seen.Count)
                seen.Add((MathF.Round(frame / 6f) / 10).ToString(System.Globalization.CultureInfo.InvariantCulture));
        }
        Assert.Equal(expected, string.Join(" ", seen));
    }
}
