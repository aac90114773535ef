namespace Corvel.QZB;

public class LunchboxImprovedFreezer : LunchboxFreezer
{
    public override float OkStateStartThreshold => 0.55f;
    public override float FailStateStartThreshold => 0.8f;
}
