namespace Corvel.QZB;

public partial class RecipeStepView<T>
{
    bool _hasStarted;
    bool _hasEnded;

    /// <summary>What the start actions change is put into the appliance first.</summary>
    protected virtual bool BeginsWithAppliance => false;

    void ExecuteStartActions()
    {
        if (_hasStarted)
            return;
        _hasStarted = true;
        ExecuteActions(RecipeAction.eActionTime.START);
    }

    /// <summary>What the document asks for at the step's end, once, whichever way leads on; never for a child who goes back.</summary>
    protected void ExecuteEndActions()
    {
        if (_hasEnded)
            return;
        _hasEnded = true;
        ExecuteActions(RecipeAction.eActionTime.END);
    }

    protected virtual void ExecuteActions(RecipeAction.eActionTime actionTime)
    {
        if (m_RecipeStep is null || RecipeManager.Present?.Recipe is null)
            return;
        foreach (var action in m_RecipeStep.Actions)
            if (action.ActionTime == actionTime)
                ExecuteAction(action);
    }

    /// <summary>Whether everything that these actions change stands there already.</summary>
    bool IsAllInSight(RecipeAction.eActionTime actionTime) =>
        m_RecipeStep?.Actions.TrueForAll(action =>
            action.ActionTime != actionTime || Recipes.GetRecipeItem(action.ItemID) is { IsDestroyed: false, Owner.ActiveInScene: true }
        ) == true;

    protected virtual void ExecuteAction(RecipeAction action)
    {
        if (Recipes.GetRecipeItem(action.ItemID) is not { IsDestroyed: false } item)
            return;
        if (action.ActionType == RecipeAction.ACTION_DESTROY_KEY)
            DestroyItem(item);
        else
            Recipes.Execute(action, item);
    }
}
