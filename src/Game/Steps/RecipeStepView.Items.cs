using Corvel.Configurations;

namespace Corvel.QZB;

public partial class RecipeStepView<T>
{
    /// <summary>Which tool shall it be? Asked in a menu over the step, as soon as nothing else lies over it.</summary>
    enum ToolQuestion
    {
        None,
        Waiting,
        Asked,
    }

    static RecipeManager Recipes => RecipeManager.Instance;
    ToolQuestion _toolQuestion;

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
        if (SceneSetup is { IsDestroyed: false } wanted)
            wanted.Owner.Active = true;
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
        recipeItem.StaysBehind = next is { TakesFromDish: true } && recipeItem is Dessert;
        recipeItem.SetupRecipeItem(
            displayPosition,
            displayScale,
            fromLeftSide,
            m_RecipeStep is { ComesAnew: true } || Recipes.GetPreviousRecipeStep()?.IsUsingComponent(recipeItem.m_ItemID) != true,
            next?.IsUsingComponent(recipeItem.m_ItemID) != true,
            shouldMove
        );
        m_ItemPositionner.Live?.RegisterItem(recipeItem);
    }

    protected void RegisterRecipeItem(RecipeItem recipeItem, Transform anchor, bool fromLeftSide = true, bool shouldMove = true) =>
        RegisterRecipeItem(recipeItem, anchor.Position, anchor.LocalScale, fromLeftSide, shouldMove);

    protected virtual void UnregisterRecipeItem(RecipeItem recipeItem) => m_ItemPositionner.Live?.UnregisterItem(recipeItem);

    protected virtual void DeactivateUnusedComponentForStep()
    {
        if (RecipeManager.IsInstanceNull || Recipes.Recipe is not { } recipe || Recipes.GetCurrentRecipeStep() is not { } step)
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
        if (m_RecipeStep is null || RecipeManager.IsInstanceNull || Recipes.Recipe is null)
            return;
        foreach (var action in m_RecipeStep.Actions)
            if (action.ActionTime == actionTime)
                ExecuteAction(action);
    }

    protected virtual void ExecuteAction(RecipeAction action)
    {
        if (Recipes.GetRecipeItem(action.ItemID) is not { IsDestroyed: false } item)
            return;
        if (action.ActionType == RecipeAction.ACTION_COPY_KEY)
            item.Copy();
        else if (action.ActionType == RecipeAction.ACTION_RESET_KEY)
            item.Reset();
        else if (action.ActionType == RecipeAction.ACTION_UPDATE_STATE_KEY && Recipes.MayUpdate(action, item))
            item.UpdateState(0);
        else if (action.ActionType == RecipeAction.ACTION_CUSTOM_KEY)
            item.CustomAction();
        else if (action.ActionType == RecipeAction.ACTION_DESTROY_KEY)
            DestroyItem(item);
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

    protected virtual void OnApplianceSelection()
    {
        if (!m_LoadApplianceOnViewOpened || m_RecipeStep is not { Appliances.Count: > 0 } step)
            OnStepStarted();
        else if (step.Appliances.Count > 1)
            LoadApplianceMenu();
        else
            TakeAppliance(step.Appliances[0]);
    }

    protected virtual void LoadApplianceMenu()
    {
        if (!m_RecipeStep!.SelectAppliance)
        {
            TakeEarlierAppliance("No appliance selected");
            return;
        }
        _toolQuestion = ToolQuestion.Waiting;
        AskForTool();
    }

    protected bool IsAskingForTool => _toolQuestion != ToolQuestion.None;

    void AskForTool()
    {
        var flow = FlowManager.Instance;
        if (
            _toolQuestion != ToolQuestion.Waiting
            || m_StepState is not (eStepState.LOADING or eStepState.PLAYING)
            || flow.IsBusy
            || !ReferenceEquals(flow.CurrentView, this)
        )
            return;
        _toolQuestion = ToolQuestion.Asked;
        if (
            !flow.TriggerAction(
                APPLIANCE_MENU_ACTION,
                new() { ["ApplianceList"] = m_RecipeStep!.Appliances, ["ApplianceVOList"] = m_RecipeStep.PromoVOs }
            )
        )
            OnToolChosen(null);
    }

    /// <summary>The menu may answer in two ways; one answer counts. One that did not open leaves the first tool.</summary>
    void OnToolChosen(string? name)
    {
        if (_toolQuestion != ToolQuestion.Asked)
            return;
        _toolQuestion = ToolQuestion.None;
        TakeAppliance(name ?? m_RecipeStep!.Appliances[0]);
    }

    /// <summary>The tool chosen in an earlier step; without one the step begins with the first of its list.</summary>
    protected void TakeEarlierAppliance(string complaint)
    {
        if (Recipes.Recipe?.SelectedAppliances.GetValueOrDefault(m_RecipeStep!.ApplianceType) is { } earlier)
            TakeAppliance(earlier);
        else
        {
            Log.Error(complaint);
            TakeAppliance(m_RecipeStep!.Appliances[0]);
        }
    }

    void TakeAppliance(string name) => InitAppliance(LoadApplianceTool(name));

    protected virtual void InitAppliance(ApplianceTool? appliance)
    {
        m_CurrentApplianceTool = appliance;
        OnStepStarted();
    }

    /// <summary>From the right to its place, and from now on the view hears of it.</summary>
    protected void BringTool(ApplianceTool tool, Transform place)
    {
        tool.Owner.MoveUnder(Owner);
        tool.Owner.Active = false;
        RegisterRecipeItem(tool, place, false);
        m_ItemPositionner.Live?.DisplaySingleItem(tool);
        tool.RegisterObserver(this);
    }

    protected virtual ApplianceTool? LoadApplianceTool(string applianceName)
    {
        var tool = Recipes.GetTool(applianceName);
        if (tool != null && !Recipes.IsPersistentTool(applianceName))
            tool.Owner.MoveUnder(Owner);
        if (m_RecipeStep is { SelectAppliance: true })
            Remember(applianceName);
        return tool;
    }

    /// <summary>For the steps to come that want one of its kind.</summary>
    void Remember(string tool)
    {
        if (m_RecipeStep is { ApplianceType.Length: > 0 } step && Recipes.Recipe is { } recipe)
            recipe.SelectedAppliances[step.ApplianceType] = tool;
    }

    protected void OnStepLoaded() => ConfigureApplianceSwapButton();

    protected void ConfigureApplianceSwapButton()
    {
        if (m_ApplianceToolSelectionButton == null || ConfigurationManager.Instance.GetBoolValue(APPLIANCE_TOOL_SWAPPING_KEY))
            return;
        Destroy(m_ApplianceToolSelectionButton);
        m_ApplianceToolSelectionButton = null;
    }

    string NextApplianceAfter(string id) =>
        m_RecipeStep!.Appliances[(m_RecipeStep.Appliances.IndexOf(id) + 1) % m_RecipeStep.Appliances.Count];

    protected virtual void InitializeApplianceToolSelectionButton(ApplianceTool? appliance)
    {
        if (m_ApplianceToolSelectionButton == null)
            return;
        if (m_RecipeStep is not { Appliances.Count: > 1 })
            m_ApplianceToolSelectionButton.Owner.Active = false;
        else if (appliance != null)
            m_ApplianceToolSelectionButton.SetVisual(NextApplianceAfter(appliance.m_ItemID));
    }

    protected virtual void ReplaceAppliance(ApplianceTool? appliance)
    {
        if (appliance != null)
            m_CurrentApplianceTool = appliance;
    }

    protected virtual void SelectNextApplianceToolIfUnlocked(ApplianceTool? appliance)
    {
        if (appliance == null)
            Log.Error("ApplianceTool is null.", Owner);
        else if (string.IsNullOrEmpty(appliance.m_ItemID))
            Log.Error("ApplianceTool item ID is null or empty.", Owner);
        else if (
            m_RecipeStep is { Appliances.Count: > 0 }
            && NextApplianceAfter(appliance.m_ItemID) is { Length: > 0 } next
            && LoadApplianceTool(next) is { } tool
        )
        {
            Remember(next);
            ReplaceAppliance(tool);
            InitializeApplianceToolSelectionButton(tool);
        }
    }

    protected virtual void HideApplianceSelectionButton() => Moves.ShowButton(m_ApplianceToolSelectionButton, false);

    protected virtual void ShowApplianceSelectionButton() =>
        Moves.ShowButton(m_ApplianceToolSelectionButton, m_RecipeStep is { Appliances.Count: > 1 });

    protected bool IsPreviousViewMainMenu => m_FromView == GameConstants.MAIN_MENU;

    protected void OnFinish() { }
}
