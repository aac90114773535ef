/*
 * Checks what leads from one view to another: the end of a meal, a dish in a tray, a button that
 * names a recipe, and the page about privacy. The game runs with a small flow, two bare scenes and
 * a recipe of one step in place of real ones, so a test can tell from the key of the view where it
 * has landed. Components are mostly made on the spot and called directly, without a script of
 * touches.
 */
using Corvel.Flow;
using Corvel.QZB;
using Corvel.QZB.Inputs;
using Corvel.QZB.TouchInput;
using Corvel.TouchInput;
using Corvel.WebViews;

namespace Corvel.Game.Tests.Play;

/// <summary>Things that lead the child from one screen to another.</summary>
public sealed class WaysTests : IDisposable
{
    /// <summary>
    /// Each action leads to the view with the name of a scene: EAT to EATING, for instance, whose
    /// scene holds the EatingView. Bench has a single empty step, so starting it shows as EMPTY.
    /// </summary>
    readonly CookingGame game = new(
        (
            "XML/Flow.xml",
            """
            <flow>
              <action key="EAT" view="EATING"/><action key="GO_TO_MAIN_MENU" view="MENU"/><action key="GO_TO_EMPTY_RECIPE_STEP" view="EMPTY"/>
              <view key="EATING" name="Eating"/><view key="MENU" name="Menu"/><view key="EMPTY" name="EmptyStep"/>
            </flow>
            """
        ),
        ("Scenes/Eating.scene.xml", "<scene><object name='Eating'><EatingView/></object></scene>"),
        ("Scenes/Menu.scene.xml", "<scene><object name='Menu'><View/></object></scene>"),
        ("XML/Recipes/Bench.xml", "<recipe exitAction='HOME'><steps><Empty text='Hello'/></steps></recipe>")
    );

    public void Dispose() => game.Dispose();

    [Fact]
    public void After_the_last_bite_the_menu_comes_back()
    {
        FlowManager.Instance.TriggerAction("EAT", new() { [GameConstants.FOOD_KEY] = "Sandwich" });
        game.Host.Play("wait view EATING within 5\nwait 0.5");
        // Goes straight to the end of the meal without any bites; the menu must follow by itself.
        SceneObject.FindAll<EatingView>()[0].StartPayOff();
        game.Host.Play("wait view MENU within 5");
    }

    [Theory, InlineData("Cupcake", "MENU"), InlineData("Heart", "START")]
    public void A_dish_in_a_tray_leads_to_its_card_and_a_sticker_does_not(string item, string view)
    {
        var place = new SceneObject("Place").Add<LunchBoxDraggableItemContainer>();
        place.AssignedCamera = Camera.Main;
        place.ItemID = item;
        game.Host.Frame();
        Assert.True(place.OnTouchBegan(new TouchEvent { Phase = FingerPhase.Began }));
        place.OnTouchEnded(new TouchEvent { Phase = FingerPhase.Ended });
        game.Host.Seconds(2);
        // Cupcake has a card and ends in MENU. For Heart, two seconds must pass without leaving
        // START.
        Assert.Equal(view, FlowManager.Instance.CurrentView?.Key);
    }

    [Fact]
    public void A_lock_that_ends_on_the_way_lets_no_finger_onto_a_screen_that_is_not_there_yet()
    {
        var input = new InputService();
        input.AddHandler(new TouchManagerInputHandler());
        input.SetInputEnabled(false, "Cards");
        FlowManager.Instance.TriggerAction("GO_TO_MAIN_MENU");
        // The lock is lifted under the same name while the change to the menu is still going on.
        // Touches must stay off until the new view has come, and then come on without a further
        // call.
        input.SetInputEnabled(true, "Cards");
        Assert.False(TouchManager.Instance.IsHandlingTouches);
        game.Host.Play("wait view MENU within 5");
        Assert.True(TouchManager.Instance.IsHandlingTouches);
    }

    [Fact]
    public void A_button_starts_the_recipe_that_it_names()
    {
        var button = new SceneObject("Button").Add<RecipeUIButtonActivation>();
        // The key is the name of the recipe file, not an action of the flow.
        button.ActionKey = "Bench";
        button.OnButtonFire();
        game.Host.Play("wait view EMPTY within 5");
    }

    [Fact]
    public void The_page_about_privacy_opens_without_a_network()
    {
        new SceneObject("Button").Add<PrivacyPolicyButton>().OnButtonFire();
        Assert.False(NativeWebViewManager.Instance.OpenNativeWebView(GamePages.Thanks)); // one at a time

        NativeWebViewManager.CloseNativeWebView();
        // Now the first page is opened through the static method, and it must block a second one
        // just as the page from the button did. The page before it has to be closed first, or this
        // would only test that one again.
        NativeWebViewManager.OpenUrlInNativeWebView(GamePages.Thanks);
        Assert.False(NativeWebViewManager.Instance.OpenNativeWebView(GamePages.Thanks)); // whichever way the first one came
    }
}
