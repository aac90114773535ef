namespace Corvel.QZB;

public class LunchboxPausePanel : PausePanel
{
    protected override void OnPreOpen()
    {
        base.OnPreOpen();
        if (!RecipeManager.IsInstanceNull && m_SpecialOrderParent != null)
            m_SpecialOrderParent.Owner.Active = !RecipeManager.Instance.HideChallenge;
    }
}
