namespace Corvel.QZB;

/// <summary>An advertisement may be fetched while the next step loads.</summary>
public class CustomBakeStepView : BakeStepView
{
    protected override bool LeavesTimeForPromotion => true;
}
