namespace Corvel.QZB;

/// <summary>Passes the events of a clip on to whoever observes it.</summary>
public class AnimationEventListener : Subject
{
    [Callable]
    public void OnEvent() => NotifyObservers(null);
}
