/*
 * Turns a document's text into a list of calls on scene objects and data assets, and runs that
 * list when the event is raised. Parse has Parts cut the text, ParseCall make an AuthoredCall of
 * each piece and TargetOf look up its target, so targets are settled at parsing and not at each
 * Invoke. Parsing stops at the first faulty piece. Listeners from code live in two delegate
 * fields, which Invoke serves after the list.
 */
namespace Corvel.Engine;

/// <summary>
/// Calls that a document lists: "#Panel.Deactivate; #Door.Open(3)". Listeners added in code are kept apart and are not copied.
/// </summary>
[Authored]
public class AuthoredEvent
{
    [Authored]
    List<AuthoredCall> calls = [];

    Action? listeners;
    Action<object?>? argumentListeners;

    public void Add(Action listener) => listeners += listener;

    /// <summary>
    /// Takes off the last equal listener; one that was never added changes nothing.
    /// </summary>
    public void Remove(Action listener) => listeners -= listener;

    public void Add(Action<object?> listener) => argumentListeners += listener;

    public void Remove(Action<object?> listener) => argumentListeners -= listener;

    /// <summary>
    /// The authored calls stay and still run on Invoke.
    /// </summary>
    public void RemoveAllListeners()
    {
        listeners = null;
        argumentListeners = null;
    }

    /// <summary>Authored calls in order, then the listeners added in code.</summary>
    public void Invoke(object? argument = null)
    {
        foreach (var call in calls)
            call.Run(argument);
        listeners.InvokeEach();
        argumentListeners.InvokeEach(argument);
    }

    internal static AuthoredEvent Parse(string text, FieldValue.Resolve resolve, out string? fault) =>
        Parse(typeof(AuthoredEvent), text, resolve, out fault);

    /// <summary>
    /// A fault does not discard the event: it comes back with the calls that precede the faulty
    /// one, so callers have to look at `fault`. `type` must be AuthoredEvent or derive from it, and
    /// needs a constructor without parameters, which may be private.
    /// </summary>
    internal static AuthoredEvent Parse(Type type, string text, FieldValue.Resolve resolve, out string? fault)
    {
        var made = (AuthoredEvent)Activator.CreateInstance(type, true)!;
        fault = null;
        foreach (string part in Parts(text))
        {
            if (ParseCall(part, resolve, out fault) is not { } call)
                break;
            made.calls.Add(call);
        }
        return made;
    }

    /// <summary>The calls of a text, cut at each ";" that stands outside of arguments.</summary>
    static IEnumerable<string> Parts(string text)
    {
        int start = 0;
        int depth = 0;
        // Runs one step past the end so that the last call is cut off without a closing ";".
        for (int i = 0; i <= text.Length; i++)
        {
            if (i < text.Length && text[i] == '(')
                depth++;
            else if (i < text.Length && text[i] == ')')
                depth--;
            else if (i == text.Length || text[i] == ';' && depth <= 0)
            {
                if (text[start..i].Trim() is { Length: > 0 } part)
                    yield return part;
                start = i + 1;
            }
        }
    }

    static AuthoredCall? ParseCall(string text, FieldValue.Resolve resolve, out string? fault)
    {
        string call = text;
        string? argument = null;
        // "#Door.Open(3)" has "(" at 10, which leaves the argument "3" and the call "#Door.Open".
        int open = call.IndexOf('(');
        if (open > 0 && call.EndsWith(')'))
        {
            argument = call[(open + 1)..^1];
            call = call[..open];
        }
        // Searched after the argument is cut off, so a dot in "(1.5)" does not count.
        int dot = call.LastIndexOf('.');
        if (dot <= 0)
        {
            fault = $"'{text}' names no operation";
            return null;
        }
        string operation = call[(dot + 1)..];
        string at = call[..dot];
        if (TargetOf(at, operation, resolve, out fault) is not { } target)
        {
            fault ??= $"'{at}' offers no operation '{operation}'";
            return null;
        }
        var made = new AuthoredCall { target = target, operation = operation };
        // Without brackets neither argument nor reference is set, and the call passes on what the
        // event was invoked with.
        if (argument is null)
            return made;
        var wanted = Operations.ArgumentOf(target.GetType(), operation);
        if (wanted is null && argument.Length > 0)
            fault = $"'{operation}' takes no argument";
        // Empty brackets are accepted for an operation without an argument.
        if (wanted is null || !FieldValue.TryParse(wanted, argument, resolve, out object? value, out fault))
            return fault is null ? made : null;
        // Other values are parsed here just to find faults; the call keeps their text.
        if (value is EngineObject reference)
            made.reference = reference;
        else
            made.argument = argument;
        return made;
    }

    /// <summary>"#Panel" is the first component of the object that offers the operation, "#Panel:Dashboard" names its class; a path is a data asset.</summary>
    static EngineObject? TargetOf(string at, string operation, FieldValue.Resolve resolve, out string? fault)
    {
        fault = null;
        if (!at.StartsWith('#'))
            return Assets.ByPath<DataAsset>(at) is { } asset && Operations.Has(asset.GetType(), operation) ? asset : null;
        int colon = at.IndexOf(':');
        var kind = colon < 0 ? typeof(Component) : Classes.Find(at[(colon + 1)..], typeof(Component));
        if (kind is null)
        {
            fault = $"there is no component '{at[(colon + 1)..]}'";
            return null;
        }
        if (resolve(typeof(SceneObject), colon < 0 ? at : at[..colon], out fault) is not SceneObject o)
            return null;
        // The object itself is the fallback only when no class was named.
        return o.components.Find(c => kind.IsInstanceOfType(c) && Operations.Has(c.GetType(), operation)) is { } found ? found
            : colon < 0 && Operations.Has(typeof(SceneObject), operation) ? o
            : null;
    }
}
