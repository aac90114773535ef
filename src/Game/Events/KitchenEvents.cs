using Corvel.QZB.GameEvents;

namespace Corvel;

/// <summary>Cheese is being grated; the ratio grows to 1.</summary>
public class CheeseGratingEvent : BaseGameEvent
{
    public float Ratio { get; private set; }

    public static void Send(float ratio)
    {
        if (GameEventDispatcher.GetEvent<CheeseGratingEvent>() is not { } e)
            return;
        e.Ratio = ratio;
        GameEventDispatcher.DispatchEvent(e);
    }
}

/// <summary>The block of cheese is used up.</summary>
public class CheeseShreddedEvent : BaseGameEvent
{
    public static void Send() => GameEventDispatcher.DispatchEvent(GameEventDispatcher.GetEvent<CheeseShreddedEvent>());
}

/// <summary>The press has reached the patty.</summary>
public class PattyPressEvent : BaseGameEvent
{
    public float InitialPressHeight { get; private set; }

    public static void Send(float initialPressHeight)
    {
        if (GameEventDispatcher.GetEvent<PattyPressEvent>() is not { } e)
            return;
        e.InitialPressHeight = initialPressHeight;
        GameEventDispatcher.DispatchEvent(e);
    }
}

/// <summary>A dish is prepared; its step is over.</summary>
public class PreparationEvent : BaseGameEvent
{
    public static void Send() => GameEventDispatcher.DispatchEvent(GameEventDispatcher.GetEvent<PreparationEvent>());
}

/// <summary>How far a grill or an oven has cooked what lies in it.</summary>
public class CookableRatioUpdate : BaseGameEvent
{
    public float Ratio { get; private set; }
    public bool IsCooked { get; private set; }
    public bool IsBurned { get; private set; }

    /// <summary>From this share on it is cooked.</summary>
    public float OkStateStartThreshold { get; private set; }

    public static void Send(float ratio, bool isCooked, bool isBurned, float okStateStartThreshold)
    {
        if (GameEventDispatcher.GetEvent<CookableRatioUpdate>() is not { } e)
            return;
        e.Ratio = ratio;
        e.IsCooked = isCooked;
        e.IsBurned = isBurned;
        e.OkStateStartThreshold = okStateStartThreshold;
        GameEventDispatcher.DispatchEvent(e);
    }
}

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

/// <summary>The dough is as flat as it gets.</summary>
public class DoughFlattenedEvent : BaseGameEvent
{
    public static void Send() => GameEventDispatcher.DispatchEvent(GameEventDispatcher.GetEvent<DoughFlattenedEvent>());
}
