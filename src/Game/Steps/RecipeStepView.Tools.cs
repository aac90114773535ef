/*
 * Finds the tool for a step and starts the step with it. OnApplianceSelection starts at once,
 * takes the single tool of the list, or leaves a question that AskForTool puts to the flow as soon
 * as it is free. The answer comes back through OnToolChosen, and TakeAppliance loads the tool and
 * passes it to InitAppliance, which calls OnStepStarted. A chosen tool is noted under its kind in
 * the recipe's SelectedAppliances, where later steps look it up. During play the swap button leads
 * through the step's list in a circle.
 */
using Corvel.Configurations;

namespace Corvel.QZB;

public partial class RecipeStepView<T>
{
    /// <summary>Which tool shall it be? Asked in a menu over the step, as soon as nothing else lies over it.</summary>
    enum ToolQuestion
    {
        None,
        /// <summary>
        /// AskForTool is tried again in each frame that is not paused until the question can be
        /// put.
        /// </summary>
        Waiting,
        Asked,
    }

    public const string APPLIANCE_MENU_ACTION = "OPEN_APPLIANCE_MENU";
    public const string APPLIANCE_TOOL_SWAPPING_KEY = "ApplianceToolSwappingEnabled";

    public ApplianceToolSelectionButton? m_ApplianceToolSelectionButton;
    protected ApplianceTool? m_CurrentApplianceTool;
    /// <summary>
    /// When false, the step starts without a tool, even if its list has some.
    /// </summary>
    protected bool m_LoadApplianceOnViewOpened = true;
    ToolQuestion _toolQuestion;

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
        // Several tools do not always mean a question: a step that does not let the child select
        // takes what was chosen before.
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
        // Set before the action is triggered, because OnToolChosen turns away answers in any other
        // state, also the null given below when the menu does not open.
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
        // Null stands for no choice, as when the view gets the focus back without a selected tool.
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
        // Set first, so that whatever OnStepStarted sets going already finds the tool. A null tool
        // does not keep the step from starting.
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
        // A persistent tool stays where it is; any other is hung under this view.
        if (tool != null && !Recipes.IsPersistentTool(applianceName))
            tool.Owner.MoveUnder(Owner);
        tool.Live?.Owner.Active = true; // one that the recipe keeps is out of sight between its steps
        if (m_RecipeStep is { SelectAppliance: true, ApplianceType: { Length: > 0 } kind } && Recipes.Recipe is { } recipe)
            recipe.SelectedAppliances[kind] = applianceName; // for the steps to come that want one of its kind
        return tool;
    }

    /// <summary>Without asking. Later steps take it only if the child has chosen none of its kind before.</summary>
    protected void AutoLoadAppliance(string applianceName)
    {
        string kind = m_RecipeStep!.ApplianceType;
        // Read before loading, because LoadApplianceTool may overwrite the entry. If "A" was
        // chosen earlier and "B" is loaded now, the entry may become "B" for a moment, and the
        // line after puts "A" back.
        string? chosen = Recipes.Recipe?.SelectedAppliances.GetValueOrDefault(kind);
        var tool = LoadApplianceTool(applianceName);
        if (kind.Length > 0)
            Recipes.Recipe?.SelectedAppliances[kind] = chosen ?? applianceName;
        InitAppliance(tool);
    }

    protected void OnStepLoaded() => ConfigureApplianceSwapButton();

    protected void ConfigureApplianceSwapButton()
    {
        if (m_ApplianceToolSelectionButton == null || ConfigurationManager.Instance.GetBoolValue(APPLIANCE_TOOL_SWAPPING_KEY))
            return;
        // With the reference set to null as well, the other methods skip the button, and a second
        // call does nothing.
        Destroy(m_ApplianceToolSelectionButton);
        m_ApplianceToolSelectionButton = null;
    }

    /// <summary>
    /// In a list of three the last, index 2, gives (2 + 1) % 3 = 0, the first again. An unknown id
    /// has index -1 and gives the first too. The list must not be empty, or the remainder divides
    /// by zero; callers check that.
    /// </summary>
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
            // InitAppliance is left out here, since it would start the step a second time.
            ReplaceAppliance(tool);
            InitializeApplianceToolSelectionButton(tool);
        }
    }

    protected virtual void HideApplianceSelectionButton() => Moves.ShowButton(m_ApplianceToolSelectionButton, false);

    protected virtual void ShowApplianceSelectionButton() =>
        Moves.ShowButton(m_ApplianceToolSelectionButton, m_RecipeStep is { Appliances.Count: > 1 });
}
