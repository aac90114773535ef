using Corvel.Downloads.Updates;

namespace Corvel.QZB;

/// <summary>Opens the chosen recipe; one that cannot be cooked gives the cards back.</summary>
public class CafeteriaEmptyState : CafeteriaState
{
    bool _hasBegun;

    public override void OnBegin()
    {
        Init();
        base.OnBegin();
        InstalledContent.BeginTrial();
        _hasBegun = RecipeManager.Instance.LoadWholeRecipe(m_CafeteriaContext!.SelectedFood);
        if (!_hasBegun)
        {
            InstalledContent.Refuse();
            m_CafeteriaContext.SelectedCard.Live?.ReleaseInput();
            m_CafeteriaContext.Zoom = CafeteriaEnterFromClassroomState.Selection;
        }
        StartEndPhase();
    }

    public override string GetNextStateId() => _hasBegun ? "" : eCafeteriaStateId.ZOOM_STATE;
}
