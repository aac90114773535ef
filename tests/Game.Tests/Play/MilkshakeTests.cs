using Corvel.QZB;

namespace Corvel.Game.Tests.Play;

/// <summary>Scoops for the blender.</summary>
public sealed class MilkshakeTests : IDisposable
{
    const string Recipe = """
        <recipe exitAction="HOME">
          <Components><Component name="MilkshakeJar" prefabName="MilkshakeJar" type="BOWL"/></Components>
          <steps>
            <MilkshakeAddDynamicIngredients removeUsedItemsFromScrollData="true" minNumberOfIngredientToAdd="1" maxNumberOfIngredientToAdd="2">
              <components><component name="MilkshakeJar" tag="Blender"/></components>
              <Tray><ScrollData name="IceCreams" spacing="0" spriteAtlas="Ingredients"><ScrollItem name="VanillaIceCream"/><ScrollItem name="StrawberryIceCream"/><ScrollItem name="MintIceCream"/></ScrollData></Tray>
            </MilkshakeAddDynamicIngredients>
            <Empty text="Done"><components><component name="MilkshakeJar"/></components></Empty>
          </steps>
        </recipe>
        """;

    readonly CookingGame game = new(("XML/Recipes/Small.xml", Recipe));
    public void Dispose() => game.Dispose();

    [Fact]
    public void A_waiting_scoop_may_be_swapped_and_its_flavour_can_still_be_had()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Small"));
        game.Host.Play("""
            wait view MILKSHAKE_ADD_DYNAMIC_INGREDIENTS within 15
            wait 1
            touch ItemContainer0
            wait object VanillaIceCream/Handle
            wait 1.5
            touch ItemContainer1
            wait not object VanillaIceCream/Handle within 5
            drag StrawberryIceCream/Handle to MilkshakeJar
            wait 4
            touch ItemContainer0
            wait object VanillaIceCream/Handle
            drag VanillaIceCream/Handle to MilkshakeJar
            wait view EMPTY within 15
            """);
        Assert.Equal(["StrawberryIceCream", "VanillaIceCream"], ((Bowl)RecipeManager.Instance.BowlsInRecipe!["MilkshakeJar"]).CurrentIngredientsInBowl.Keys);
    }
}
