namespace Corvel.QZB;

/// <summary>Somebody who is happy or surprised when the child touches them, as long as they have nothing else to do.</summary>
public class Ticklish : Component, ITouchable
{
    static readonly string[] s_answers = ["Happy", "Surprised"];

    public ClipPlayer? m_Player;
    public SoundClip? m_Sound;
    TouchableComponent? _touch;
    int _next;

    protected override void OnStart()
    {
        _touch = new TouchableComponent(this, swallowsTouches: false);
        _touch.RegisterTouchComponent(TouchPriority.Lowest);
    }

    protected override void OnDestroyed() => _touch?.Dispose();

    public bool OnTouchBegan(TouchEvent evt)
    {
        if (m_Player is not { Default.Length: > 0 } player || player[player.Default] is not { IsPlaying: true })
            return false;
        string answer = s_answers[_next++ % s_answers.Length];
        player[answer]?.Wrap = ClipWrap.Once;
        player.FadeTo(answer, 0.1f);
        player.PlayNext(player.Default);
        if (m_Sound != null)
            AudioManager.Instance?.PlaySFX(m_Sound);
        return true;
    }

    public void OnTouchMoved(TouchEvent evt) { }

    public void OnTouchEnded(TouchEvent evt) { }
}
