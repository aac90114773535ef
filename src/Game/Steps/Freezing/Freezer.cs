namespace Corvel.QZB;

/// <summary>The freeze step takes only these.</summary>
public class Freezer : PushButtonApplianceTool
{
    protected override void OnCompletionRatioUpdated()
    {
        base.OnCompletionRatioUpdated();
        (Dessert as IFreezable)?.OnFreezing(CompletionRatio);
    }
}
