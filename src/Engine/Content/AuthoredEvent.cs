namespace Corvel.Engine;

/// <summary>What an authored call hands over.</summary>
enum CallArgument { None, Fixed, Event }

/// <summary>One call of an authored event.</summary>
[Authored]
public sealed class AuthoredCall
{
    [Authored] internal EngineObject? target;
    [Authored] internal string operation = "";
    [Authored] internal string? argument;

    internal void Run(object? eventArgument)
    {
        if (target == null) return;
        Operations.Call(target!, operation, argument, eventArgument);
    }
}

/// <summary>
/// Calls that a document lists: "#Panel.Deactivate; #Door.Open(3)". Listeners added in code are kept apart and are not copied.
/// </summary>
[Authored]
public class AuthoredEvent
{
    [Authored] List<AuthoredCall> calls = [];
    Action? listeners;
    Action<object?>? argumentListeners;

    public IReadOnlyList<AuthoredCall> Calls => calls;
    public int Count => calls.Count;

    public void Add(Action listener) => listeners += listener;
    public void Remove(Action listener) => listeners -= listener;
    public void Add(Action<object?> listener) => argumentListeners += listener;
    public void Remove(Action<object?> listener) => argumentListeners -= listener;
    public void RemoveAllListeners() => (listeners, argumentListeners) = (null, null);

    /// <summary>Authored calls in order, then the listeners added in code.</summary>
    public void Invoke(object? argument = null)
    {
        foreach (var call in calls)
            try { call.Run(argument); }
            catch (Exception e) { Log.Exception(e, call.target); }
        listeners?.Invoke();
        argumentListeners?.Invoke(argument);
    }

    internal static AuthoredEvent Parse(string text, FieldValue.Resolve resolve, out string? fault)
    {
        var made = new AuthoredEvent();
        fault = null;
        foreach (string part in text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            string call = part;
            string? argument = null;
            int open = call.IndexOf('(');
            if (open > 0 && call.EndsWith(')')) (argument, call) = (call[(open + 1)..^1], call[..open]);
            int dot = call.LastIndexOf('.');
            if (dot <= 0) { fault = $"'{part}' names no operation"; return made; }
            string operation = call[(dot + 1)..], reference = call[..dot];
            string? className = null;
            if (reference.IndexOf(':') is > 0 and var colon) (reference, className) = (reference[..colon], reference[(colon + 1)..]);
            EngineObject? target;
            if (reference.StartsWith('#'))
            {
                var o = resolve(typeof(SceneObject), reference, out fault) as SceneObject;
                if (o is null) { fault ??= $"there is no object '{reference}'"; return made; }
                target = o.components.Find(c => (className is null || c.GetType().Name == className || c.GetType().FullName == className) && Operations.Has(c.GetType(), operation));
                if (target is null && className is null && Operations.Has(typeof(SceneObject), operation)) target = o;
            }
            else target = Assets.ByPath<DataAsset>(reference) is { } asset && Operations.Has(asset.GetType(), operation) ? asset : null;
            if (target is null) { fault = $"'{reference}' offers no operation '{operation}'"; return made; }
            made.calls.Add(new AuthoredCall { target = target, operation = operation, argument = argument });
        }
        return made;
    }
}
