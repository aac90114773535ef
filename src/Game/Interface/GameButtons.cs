namespace Corvel.QZB;

/// <summary>Starts the recipe that it names.</summary>
public class RecipeUIButtonActivation : UIButton
{
    public override void OnButtonFire()
    {
        base.OnButtonFire();
        if (!string.IsNullOrEmpty(ActionKey))
            RecipeManager.Instance.LoadRecipe(ActionKey);
    }
}

/// <summary>Leads to the question whether to leave.</summary>
public class HomeButton : OffSetUIButton
{
    public const string OpenQuitPopupKey = GameConstants.GO_TO_QUIT_POPUP;

    public override void OnButtonFire()
    {
        base.OnButtonFire();
        FlowManager.Instance.TriggerAction(OpenQuitPopupKey);
    }
}
