namespace Corvel.QZB;

public class LunchboxFreezer : Freezer
{
    protected override void OnFailingState()
    {
        base.OnFailingState();
        if (!_failSFXPlayed)
            Play(m_FailSFX);
        _failSFXPlayed = true;
    }
}
