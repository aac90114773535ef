/*
 * Reads the order of the recipe cards and the current cake from the main menu layout document. The
 * order holds the general cake name as a placeholder, which Dishes replaces with the configured
 * cake.
 */
using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Json;

namespace Corvel.QZB;

/// <summary>
/// Its initial values hold until a document has been read: no order, and the ordinary cake.
/// </summary>
public sealed class MainMenuLayoutData
{
    public List<string> RecipeOrder = [];
    public string Cake = GameConstants.CAKE_RECIPE_NAME;
}

/// <summary>The order of the cards, and which cake there is.</summary>
public sealed class MainMenuLayoutConfiguration : FilterableConfiguration
{
    readonly MainMenuLayoutData _mainMenuLayoutData = new();
    public override string Key => "MainMenuLayout";
    public List<string> RecipeOrder => _mainMenuLayoutData.RecipeOrder;
    public string Cake => _mainMenuLayoutData.Cake;

    /// <summary>The recipes behind the cards, in their order.</summary>
    public IEnumerable<string> Dishes => RecipeOrder.Select(dish => dish == GameConstants.CAKE_RECIPE_NAME ? Cake : dish);

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (document == null)
            return;
        // Entries that are not strings are dropped, and a missing list becomes an empty one.
        _mainMenuLayoutData.RecipeOrder = [.. (document.GetObjectValue("RecipeOrder") as ArrayList ?? []).OfType<string>()];
        _mainMenuLayoutData.Cake = document.GetObjectValue("Cake") as string ?? GameConstants.CAKE_RECIPE_NAME;
    }
}
