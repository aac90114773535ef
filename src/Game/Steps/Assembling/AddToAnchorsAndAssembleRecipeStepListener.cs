namespace Corvel.QZB;

public class AddToAnchorsAndAssembleRecipeStepListener : CommonRecipeStepListener
{
    protected virtual void OnItemAddedToAnchor(string itemID) { }
}
