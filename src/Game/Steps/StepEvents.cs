namespace Corvel.QZB;

/// <summary>What steps tell their listeners beside their own events.</summary>
public static class StepEvents
{
    public const string IngredientSelected = "INGREDIENT_SELECTED";
    public const string ItemAdded = "ON_ITEM_ADDED";
    public const string AddedToAnchor = "ADDED_TO_ANCHOR";
    public const string Assembled = "ASSEMBLE_COMPLETE";
    public const string Slicing = "ON_SLICING";
}
