namespace Corvel.QZB.Appliance.Oven;

/// <summary>Bakes what shows by itself how far it is: cakes and cookies.</summary>
public class CakeOven : LunchboxImprovedOven
{
    public override void Reset()
    {
        CookableRatioUpdate.Send(0, false, false, 1);
        base.Reset();
    }

    protected override void OnCompletionRatioUpdated()
    {
        base.OnCompletionRatioUpdated();
        TellFood();
    }
}
