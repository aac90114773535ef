/*
 * Chooses the first playable state from the "FROM" parameter: the main menu key leads to lunch,
 * while a missing, different or non-string value leads to the intro.
 */
namespace Corvel.QZB;

/// <summary>Morning or lunch, by where the child comes from.</summary>
public class SchoolYardEnterState : SchoolYardState
{
    public const string CAFETERIA_VIEW = GameConstants.MAIN_MENU;

    public override void OnBegin()
    {
        base.OnBegin();
        var context = m_SchoolYardContext!;
        bool isLunch = context.ViewParameters.GetValueOrDefault("FROM") as string == CAFETERIA_VIEW;
        context.SetNight(isLunch ? 0 : 1);
        // Only cleared once "FROM" has been read.
        context.ViewParameters.Clear();
        context.SetCurrentState(isLunch ? eSchoolYardStateId.LUNCHBOXOPENING_STATE : eSchoolYardStateId.INTRO_STATE);
    }
}
