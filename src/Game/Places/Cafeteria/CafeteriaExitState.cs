namespace Corvel.QZB;

public class CafeteriaExitState : CafeteriaState
{
    public override void OnBegin()
    {
        Init();
        base.OnBegin();
        StartEndPhase();
    }
}
