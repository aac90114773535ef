/*
 * Drags four things onto a plate and checks that they snap to it and that the last one opens the
 * next step. The recipe and its only prefab, a bare RecipeItem, are written for these tests, so
 * nothing but the dragging takes part. The tests load the recipe, wait for the view, give the
 * items names and then drag them by these names.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

public sealed class DraggingTests : IDisposable
{
    const string Toy = "<object name='Toy'><RecipeItem/></object>";
    const string Recipe = """
        <recipe exitAction="HOME">
          <Components>
            <Component name="Plate" prefabName="Toy" type="RECIPE_ITEM"/>
            <Component name="A" prefabName="Toy" type="RECIPE_ITEM"/><Component name="B" prefabName="Toy" type="RECIPE_ITEM"/>
            <Component name="C" prefabName="Toy" type="RECIPE_ITEM"/><Component name="D" prefabName="Toy" type="RECIPE_ITEM"/>
          </Components>
          <steps>
            <DragToAnchors>
              <components>
                <component name="Plate" tag="ReceiverObject"/><component name="A" tag="DraggableObject"/><component name="B" tag="DraggableObject"/>
                <component name="C" tag="DraggableObject"/><component name="D" tag="DraggableObject"/>
              </components>
            </DragToAnchors>
            <Empty/>
          </steps>
        </recipe>
        """;

    readonly CookingGame game = new(("XML/Recipes/Toys.xml", Recipe), ("Prefabs/GameScene/RecipeItem/Toy.template.xml", Toy));

    public void Dispose() => game.Dispose();

    static RecipeItem Item(string name) => RecipeManager.Instance.GetRecipeItem(name)!;

    [Fact]
    public void Things_snap_onto_the_plate_and_the_last_one_leads_on()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Toys"));
        game.Host.Play("wait view DRAG_TO_ANCHORS within 15\nwait 2");
        // A and D start at the same place, so A has to be dragged away before D.
        Assert.Equal(Item("A").Transform.Position, Item("D").Transform.Position); // more things than places
        var plate = (Vector2)Item("Plate").Transform.Position;
        foreach (string name in (string[])["A", "B", "C"])
        {
            var thing = Item(name);
            // All items are copies of the one Toy prefab, so the script could not tell them apart
            // by name without this.
            thing.Owner.Name = name;
            game.Host.Play($"drag {name} to PlatePlace in 1\nwait 1");
            // Only X and Y are compared, as the depth may differ, but those must match exactly:
            // the thing snaps to the plate wherever in reach it is let go.
            Assert.Equal(plate, (Vector2)thing.Transform.Position);
            // The component is gone after the snap, so a thing on the plate cannot be dragged off
            // again.
            Assert.Null(thing.Get<DraggableItem>());
        }
        Item("D").Owner.Name = "D";
        // The fourth thing completes the plate, and the view changes without a Next button.
        game.Host.Play("drag D to PlatePlace in 1\nwait view EMPTY within 15");
    }

    [Fact]
    public void A_thing_can_be_dragged_while_another_finger_rests_on_the_screen()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Toys"));
        game.Host.Play("wait view DRAG_TO_ANCHORS within 15\nwait 2");
        (Item("A").Owner.Name, Item("B").Owner.Name) = ("A", "B");
        // The hold lasts 2 seconds and the drag only 1, so the other finger is still down when A
        // is let go.
        game.Host.Play("hold B for 2\nand drag A to PlatePlace in 1\nwait 1");
        Assert.Null(Item("A").Get<DraggableItem>());
    }
}
