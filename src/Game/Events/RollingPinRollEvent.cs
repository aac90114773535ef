/*
 * Carries the pin's height, state and direction to listeners through the dispatcher. Send asks the
 * dispatcher for the event object, fills in all three values and only then dispatches it; if it
 * gets null, nothing is sent.
 */
using Corvel.QZB.GameEvents;

namespace Corvel;

/// <summary>The rolling pin moved; at a limit it turns round.</summary>
public class RollingPinRollEvent : BaseGameEvent
{
    public enum eState
    {
        Rolling,
        ReachedLimit,
    }

    public enum eDirection
    {
        Up = 1,
        Down = -1,
    }

    public float YPosition { get; private set; }
    public eState State { get; private set; }
    public eDirection Direction { get; private set; }

    public static void Send(float yPosition, eState state, eDirection direction)
    {
        if (GameEventDispatcher.GetEvent<RollingPinRollEvent>() is not { } e)
            return;
        e.YPosition = yPosition;
        e.State = state;
        e.Direction = direction;
        GameEventDispatcher.DispatchEvent(e);
    }
}
