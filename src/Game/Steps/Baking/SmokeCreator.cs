/*
 * Switches a group of animated smoke sprites on and off together, with a state that makes a
 * repeated Play harmless.
 */
namespace Corvel.QZB;

public class SmokeCreator : Component
{
    public enum ePlayingState
    {
        STARTED,
        STOPPED,
    }

    public List<Sprites.Animations.CorvelAnimatedSprite> m_Sprites = [];
    protected ePlayingState m_SmokeState = ePlayingState.STOPPED;

    public void Play()
    {
        if (m_SmokeState == ePlayingState.STARTED)
            return;
        m_SmokeState = ePlayingState.STARTED;
        foreach (var sprite in m_Sprites)
        {
            sprite.Owner.Active = true;
            sprite.Play(0);
        }
    }

    /// <summary>
    /// Not guarded by the state, so it also switches off sprites that were left active before the
    /// first Play.
    /// </summary>
    public void Stop()
    {
        m_SmokeState = ePlayingState.STOPPED;
        foreach (var sprite in m_Sprites)
        {
            sprite.Stop();
            sprite.Owner.Active = false;
        }
    }
}
