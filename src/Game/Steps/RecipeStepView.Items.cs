/*
 * Manages the things a step shows and the record of what the child adds. LoadSceneSetups turns on
 * the set-up chosen by the step's index, and RegisterRecipeItem hands items to the positioner
 * after comparing this step with its neighbours. DeactivateUnusedComponentForStep hides components
 * that have no place in the step. AddItem and RemoveItem keep the step's own list, the saved items
 * and the telemetry in line with each other, and a listener in the scene is told of additions.
 */
namespace Corvel.QZB;

public partial class RecipeStepView<T>
{
    public const string ADD_ITEM_EVENT_NAME = "ADD_ITEM_EVENT";
    public const string ADD_ITEM_DENIED_EVENT_NAME = "ADD_ITEM_DENIED_EVENT";
    const string WaitingObject = "WaitingObject";

    /// <summary>What was made before and is not needed now.</summary>
    protected RecipeItem? WaitingItem => Recipes.GetRecipeItemFromCurrentStep(WaitingObject);

    /// <summary>The one that this step names first, also when the child has left it.</summary>
    protected Bowl? BowlOfStep => Recipes.BowlOf(m_RecipeStep);
    protected RecipeItem? DishOfStep =>
        Recipes.DessertsInRecipe is { Count: > 0 } dishes ? dishes.GetValueOrDefault(m_RecipeStep?.RecipeStepDessert() ?? "") : null;

    /// <summary>What the child has made out of things that only this scene knows.</summary>
    protected virtual RecipeItem? Made => null;

    /// <summary>
    /// An index outside the array gives null: with two set-ups 0 and 1 are valid, -1 and 2 are not.
    /// </summary>
    public SceneSetup? SceneSetup =>
        m_RecipeStep is { } step && step.SceneSetupIndex >= 0 && step.SceneSetupIndex < m_SceneSetups.Length
            ? m_SceneSetups[step.SceneSetupIndex]
            : null;

    protected virtual void LoadSceneSetups()
    {
        if (m_RecipeStep is null)
            return;
        // All are turned off before the chosen one is turned on, since it is in the same array and
        // would be hidden again the other way round.
        foreach (var setup in m_SceneSetups)
            setup.Live?.Owner.Active = false;
        SceneSetup.Live?.Owner.Active = true;
    }

    void LayAsideWhatWaits()
    {
        if (WaitingItem is not { } waiting)
            return;
        if (SceneSetup?.m_WaitingPlace is { } aside)
            RegisterRecipeItem(waiting, aside, false);
        else
            Log.Warning($"The set-up has no m_WaitingPlace for {waiting.ItemID}: it stays where it is.", Owner);
    }

    /// <summary>What the steps beside this one use too stays on screen between them.</summary>
    protected virtual void RegisterRecipeItem(
        RecipeItem recipeItem,
        Vector3 displayPosition,
        Vector3 displayScale,
        bool fromLeftSide,
        bool shouldMove
    )
    {
        var next = Recipes.GetNextRecipeStep();
        // Read before the next line overwrites it: this is what the previous registration left,
        // and an item that stayed behind is not moved in again.
        bool liesHere = recipeItem.StaysBehind;
        // Only a Dessert stays behind, and only when the next step takes from the dish.
        recipeItem.StaysBehind = next is { TakesFromDish: true } && recipeItem is Dessert;
        // The first condition is true when the item was not in use just before: the step comes
        // anew, or the previous step does not use it. The second is true when it is not needed
        // afterwards, which includes having no next step. An item that only the next step shares
        // therefore gives true, then false. What this scene made also gives false for the second
        // if the next step takes it, unless that step comes anew.
        recipeItem.SetupRecipeItem(
            displayPosition,
            displayScale,
            fromLeftSide,
            m_RecipeStep is { ComesAnew: true } || Recipes.GetPreviousRecipeStep()?.IsUsingComponent(recipeItem.m_ItemID) != true,
            next is { ComesAnew: true }
                || next?.IsUsingComponent(recipeItem.m_ItemID) != true
                    && !(next is { TakesWhatWasMade: true } && ReferenceEquals(recipeItem, Made)),
            shouldMove && !liesHere
        );
        m_ItemPositionner.Live?.RegisterItem(recipeItem);
    }

    protected void RegisterRecipeItem(RecipeItem recipeItem, Transform anchor, bool fromLeftSide = true, bool shouldMove = true) =>
        RegisterRecipeItem(recipeItem, anchor.Position, anchor.LocalScale, fromLeftSide, shouldMove);

    protected virtual void UnregisterRecipeItem(RecipeItem recipeItem) => m_ItemPositionner.Live?.UnregisterItem(recipeItem);

    /// <summary>What comes anew comes from elsewhere; the step after it shows it as this one does, so for a child who goes back it stays.</summary>
    protected virtual void DeactivateUnusedComponentForStep(bool isComingBack)
    {
        if (RecipeManager.Present?.Recipe is not { } recipe || Recipes.GetCurrentRecipeStep() is not { } step)
            return;
        // Going forward into a step that comes anew hides every component found, even those it
        // uses. Coming back to it, or in an ordinary step, only the unused ones are hidden.
        foreach (var (type, components) in recipe.Components)
        foreach (var (id, _) in components)
            if (
                (step.ComesAnew && !isComingBack || !step.IsUsingComponent(id))
                && Recipes.GetRecipeItem<RecipeItem>(id, type) is { IsDestroyed: false } item
            )
                item.Owner.Active = false;
    }

    protected virtual void DestroyPersistantIngredients()
    {
        // Does nothing unless the step has an "Ingredient" parameter that holds a
        // RecipeIngredient.
        if (m_RecipeStep?.StepParameters?.GetValueOrDefault("Ingredient") is RecipeIngredient ingredient)
            Recipes.PersistantIngredients?.Remove(ingredient.IngredientType);
    }

    protected virtual void DestroyItem(RecipeItem recipeItem) => Recipes.DestroyItem(recipeItem);

    protected virtual void AddItem(string item, float quantity)
    {
        if (m_RecipeStep is null)
            return;
        // With SaveItems the item is also kept under the step's nickname, so removing and clearing
        // must use the same name.
        if (m_RecipeStep.SaveItems)
            Recipes.AddToSaveItemList(item, m_RecipeStep.StepNickName);
        m_RecipeStep.AddItem(item, quantity);
        AddItemToTelemetry(item);
        // Sent last, so that a listener finds the item already recorded.
        SendEvent(ADD_ITEM_EVENT_NAME, item);
    }

    protected void RemoveItem(string item, float quantity)
    {
        if (m_RecipeStep is null)
            return;
        if (m_RecipeStep.SaveItems)
            Recipes.RemoveFromSaveItemList(item, m_RecipeStep.StepNickName);
        m_RecipeStep.RemoveItem(item, quantity);
        RemoveItemFromTelemetry(item);
    }

    protected virtual void ClearAddedItems()
    {
        if (m_RecipeStep is null)
            return;
        // The saved copies are forgotten first, because the loop reads the list that the last line
        // empties.
        if (m_RecipeStep.SaveItems)
            foreach (var (item, _) in m_RecipeStep.AddedItems)
                Recipes.ForgetSavedItem(item, m_RecipeStep.StepNickName);
        m_RecipeStep.ClearAddedItems();
    }

    protected void SendEvent(string eventName, object? parameter) =>
        m_RecipeStepListener.Live?.OnRecipeStepEvent(this, m_RecipeStep, eventName, parameter);
}
