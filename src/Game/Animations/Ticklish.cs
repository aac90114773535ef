namespace Corvel.QZB;

/// <summary>
/// A character that is happy or surprised when the child touches it. While it has something else to do, it only gives way a little, and so
/// does a thing.
/// </summary>
public class Ticklish : Component, ITouchable
{
    public ClipPlayer? m_Player;

    /// <summary>The clips that it answers with, in turn.</summary>
    public List<string> m_Answers = ["Happy", "Surprised"];
    public SoundClip? m_Sound;

    /// <summary>What gives way; by default the object of the clip player, else this one.</summary>
    public Transform? m_Picture;

    /// <summary>Hands the touch on to what lies behind, for characters beside something that small hands aim at and miss.</summary>
    public bool m_SharesTouch;

    /// <summary>For things that only stand there, and are never photographed.</summary>
    public bool m_Wobbles;

    int _next;

    protected override void OnStart()
    {
        var touch = new TouchableComponent(this, swallowsTouches: false);
        touch.TouchHandler.HandleMultipleTouch = true;
        touch.RegisterTouchComponent(TouchPriority.Lowest);
    }

    public bool OnTouchBegan(TouchEvent evt)
    {
        Answer();
        return !m_SharesTouch;
    }

    void Answer()
    {
        if (m_Wobbles)
        {
            Moves.Wobble(m_Picture ?? Transform);
            return;
        }
        string answer = m_Answers[_next++ % m_Answers.Count];
        if (
            m_Player is not { Default.Length: > 0 } player
            || player[player.Default] is not { IsPlaying: true }
            || player[answer] is not { } clip
        )
        {
            Moves.Squash(m_Picture ?? m_Player?.Transform ?? Transform);
            return;
        }
        clip.Wrap = ClipWrap.Once;
        player.FadeTo(answer, 0.1f);
        player.PlayNext(player.Default, 0.2f);
        AudioManager.Instance?.PlaySFX(m_Sound);
    }

    public void OnTouchMoved(TouchEvent evt) { }

    public void OnTouchEnded(TouchEvent evt) { }
}
