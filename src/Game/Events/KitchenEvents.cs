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

/// <summary>The dough is as flat as it gets.</summary>
public class DoughFlattenedEvent : BaseGameEvent
{
    public static void Send() => GameEventDispatcher.DispatchEvent(GameEventDispatcher.GetEvent<DoughFlattenedEvent>());
}
