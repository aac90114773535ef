using System.Globalization;
using Corvel.Analytics;

namespace Corvel.QZB;

public partial class RecipeStepView<T>
{
    static RecipeManager Recipes => RecipeManager.Instance;

    public SceneSetup? SceneSetup =>
        m_RecipeStep is { } step && step.SceneSetupIndex >= 0 && step.SceneSetupIndex < m_SceneSetups.Length
            ? m_SceneSetups[step.SceneSetupIndex]
            : null;

    protected virtual void LoadSceneSetups()
    {
        if (m_RecipeStep is null)
            return;
        foreach (var setup in m_SceneSetups)
            setup.Live?.Owner.Active = false;
        SceneSetup.Live?.Owner.Active = true;
    }

    protected virtual void LoadTray()
    {
        if (m_RecipeStep?.TrayData is not { } data)
            return;
        m_TrayController = RecipeAssetsLoader.LoadAssetItem<BakingTrayController>(data.TrayPrefabName, "Tray");
        if (m_TrayController == null)
            return;
        InitTray();
        if (this is IBakingTrayListener listener)
            m_TrayController.TrayListener = listener;
    }

    protected virtual void InitTray()
    {
        m_TrayController!.Owner.MoveUnder(Owner);
        m_TrayController.m_OnTrayOpenEvent += OnTrayOpened;
        m_TrayController.m_OnTrayCloseEvent += OnTrayClosed;
    }

    protected void LetTrayHandleSeveralFingers(bool several)
    {
        foreach (var item in m_TrayController?.TrayDataController?.m_ScrollItemController?.ItemContainers ?? [])
            item.Get<ItemContainer>()?.HandleMultipleTouch = several;
    }

    /// <summary>Comes, and calls a child who hesitates: until something is taken from it, or as long as more is awaited.</summary>
    protected void OfferTray(Func<bool>? isMoreAwaited = null)
    {
        if (m_TrayController == null)
            return;
        m_TrayController.OpenTray(true);
        m_TrayController.InviteWhile(isMoreAwaited, () => _nextArrow is { IsShown: true });
    }

    protected virtual void OnTrayOpened() { }

    protected virtual void OnTrayClosed() { }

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
        bool liesHere = recipeItem.StaysBehind;
        recipeItem.StaysBehind = next is { TakesFromDish: true } && recipeItem is Dessert;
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

    protected virtual void DeactivateUnusedComponentForStep()
    {
        if (RecipeManager.Present?.Recipe is not { } recipe || Recipes.GetCurrentRecipeStep() is not { } step)
            return;
        foreach (var (type, components) in recipe.Components)
        foreach (var (id, _) in components)
            if (
                (step.ComesAnew || !step.IsUsingComponent(id)) && Recipes.GetRecipeItem<RecipeItem>(id, type) is { IsDestroyed: false } item
            )
                item.Owner.Active = false;
    }

    protected virtual void DestroyPersistantIngredients()
    {
        if (m_RecipeStep?.StepParameters?.GetValueOrDefault("Ingredient") is RecipeIngredient ingredient)
            Recipes.PersistantIngredients?.Remove(ingredient.IngredientType);
    }

    protected virtual void DestroyItem(RecipeItem recipeItem) => Recipes.DestroyItem(recipeItem);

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

    protected virtual void AddItem(string item, float quantity)
    {
        if (m_RecipeStep is null)
            return;
        if (m_RecipeStep.SaveItems)
            Recipes.AddToSaveItemList(item, m_RecipeStep.StepNickName);
        m_RecipeStep.AddItem(item, quantity);
        AddItemToTelemetry(item);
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
        if (m_RecipeStep.SaveItems)
            foreach (var (item, _) in m_RecipeStep.AddedItems)
                Recipes.ForgetSavedItem(item, m_RecipeStep.StepNickName);
        m_RecipeStep.ClearAddedItems();
    }

    protected void SendEvent(string eventName, object? parameter) =>
        m_RecipeStepListener.Live?.OnRecipeStepEvent(this, m_RecipeStep, eventName, parameter);

    public void AddItemToTelemetry(string item)
    {
        if (!string.IsNullOrEmpty(item) && !m_ItemsForTelemetry.Contains(item))
            m_ItemsForTelemetry.Add(item);
    }

    public void RemoveItemFromTelemetry(string item) => m_ItemsForTelemetry.Remove(item);

    protected void LogTelemetryEvents()
    {
        if (CorvelTelemetry.GetCurrentContext() is not { } context)
            return;
        var done = new TelemetryEvent(EventNameKey);
        done.AddParameter(DurationKey, ((int)(Time.Now - _telemetryStepStartTimeStamp)).ToString(CultureInfo.InvariantCulture));
        done.AddParameter(RecipeNameKey, RecipeManager.Instance.Recipe?.RecipeName ?? "");
        done.AddParameter(StepNameKey, context.ContextName);
        done.AddParameter(SelectionAppliedKey, m_ItemsForTelemetry.Count == 0 ? "no_selection" : string.Join(",", m_ItemsForTelemetry));
        context.AddEvent(done);
    }

    protected bool IsPreviousViewMainMenu => m_FromView == GameConstants.MAIN_MENU;

    protected void OnFinish() { }
}
