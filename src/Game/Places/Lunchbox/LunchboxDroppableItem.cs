namespace Corvel.QZB;

/// <summary>Food that falls into a lunchbox is heard when it leaves and when it lands.</summary>
public class LunchboxDroppableItem : DroppableIngredient
{
    public SoundClip? m_StartSfx;
    public SoundClip? m_EndSfx;

    public override void StartDropping()
    {
        base.StartDropping();
        AudioManager.Instance?.PlaySFX(m_StartSfx);
    }

    protected override void OnDropCompleted()
    {
        base.OnDropCompleted();
        AudioManager.Instance?.PlaySFX(m_EndSfx);
    }
}
