namespace Corvel.QZB;

/// <summary>Sounds exactly while it moves.</summary>
public class LunchboxRegularKnife : RegularKnife
{
    protected override void OnFrame()
    {
        base.OnFrame();
        if (!m_IsSlicing && m_IsPlayingSLicingSFX)
            StopSlicingSFX();
    }

    protected override void OnToolMoved()
    {
        base.OnToolMoved();
        PlaySlicingSFX();
    }
}
