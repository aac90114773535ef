namespace Corvel.Patterns.GameEvents;

/// <summary>Names of events; a handler has a method of the same name.</summary>
public class GameEvent : TypeSafeEnum
{
    public static readonly GameEvent OnGameEventExample1 = new();

    public static implicit operator GameEvent(string value) => CastedImplicitOperator<GameEvent>(value);
}
