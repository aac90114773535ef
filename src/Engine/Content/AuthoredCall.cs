namespace Corvel.Engine;

/// <summary>One call of an authored event: with a written argument, an object or asset, or the event's own.</summary>
[Authored]
public sealed class AuthoredCall
{
    [Authored]
    internal EngineObject? target;

    [Authored]
    internal string operation = "";

    [Authored]
    internal string? argument;

    [Authored]
    internal EngineObject? reference;

    internal void Run(object? eventArgument)
    {
        if (target != null)
            Operations.Call(target, operation, argument, reference ?? eventArgument);
    }
}
