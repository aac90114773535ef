namespace Corvel.QZB;

public class LunchboxPausePanel : PausePanel
{
    protected override void OnPreOpen()
    {
        base.OnPreOpen();
        if (RecipeManager.Present is { } recipes)
            m_SpecialOrderParent.Live?.Owner.Active = !recipes.HideChallenge;
    }
}
