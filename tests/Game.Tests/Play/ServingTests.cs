/*
 * Plays the end of a recipe with scripted touches: food is packed into a lunchbox, eaten, left and
 * visited again. Start, inherited from the base class, takes the component declarations, the steps
 * as XML and optional extra asset texts, and returns the host. host.Play then works through its
 * lines in order, so a later touch relies on the waits before it. The drink test leaves the script
 * once START is reached and calls the consumption controller itself.
 */
using Corvel.Flow;
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

/// <summary>Into the lunchbox, and eaten.</summary>
public sealed class ServingTests : Workshop
{
    [Fact]
    public void The_lid_comes_down_over_all_the_food()
    {
        // The steps refer to the components by the names declared in the first string, and the tag
        // gives the role: two things to drag, one that receives them.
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
        // The list is taken while the food is still visible and kept for the check after the lid.
        // The count of 2 matters, because a search for active food in an empty list would pass
        // without showing anything.
        var food = SceneObject.FindAll<Dessert>();
        Assert.Equal(2, food.Count);
        // Both foods must be out of the scene 0.68 seconds after the touch; one that is hidden
        // later fails.
        host.Play("touch Latch\nwait 0.68");
        Assert.DoesNotContain(food, f => f.Owner.ActiveInScene);
    }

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
        // One touch on the food and half a second are enough for Next to lead on to the second
        // step.
        host.Play("wait view EAT within 15\nwait 2\ntouch Food\nwait 0.5\ntouch Next/Button\nwait view EMPTY within 15");
        Assert.True(FlowManager.Instance.TriggerAction("GO_TO_PAUSE_POPUP"));
        // Back leads from Empty to Eat, and the last wait is the check: the picture must be there
        // within 5 seconds.
        host.Play("wait view PAUSE_POPUP\ntouch Back\nwait object Fruit/Picture within 5");
    }

    [Fact]
    public void A_new_drink_is_a_recipe_and_a_template()
    {
        // The third argument is an asset path with its text. A value with # names an object in the
        // same template, such as #Juice. The two edges form the glass: 178 wide at height 327
        // (from -89 to 89) and 76 wide at height 74 (from -38 to 38), where the right edge also
        // closes the bottom.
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
        host.Play("wait view START within 20");
        var lunch = new SceneObject("Lunch").Add<FoodConsumptionController>();
        lunch.LoadConsumptionItem("Bench", new SceneObject("Box").Transform);
        lunch.DisplayConsumptionItem(true);
        bool isOver = false;
        // The callback is the only sign that the drink is finished, so the host runs for up to 5
        // seconds until it has set isOver.
        lunch.EnableConsumption(true, () => isOver = true);
        var glass = lunch.GetConsumptionItem()!.Get<LunchboxGlass>()!;
        glass.m_BowlMixture!.SetMixtureRatio(1);
        glass.OnDrinkingElementTouched();
        Assert.True(host.Until(() => isOver, 5));
    }
}
