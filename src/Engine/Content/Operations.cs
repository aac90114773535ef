/*
 * Calls methods by name through reflection. `Call` looks the method up, takes the argument from
 * written text or else from the event's value, and invokes it under a guard; `CallAll` repeats
 * that for the components of one object. `Messages.Send` posts to the main thread, looks for the
 * object only there, and passes its text to `CallAll` as the event's value, so it is converted by
 * `Fit` and not parsed.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Corvel.Engine;

/// <summary>Operations that documents, clip events and messages call by name: methods marked `[Callable]`.</summary>
public static class Operations
{
    static readonly ConcurrentDictionary<(Type, string), MethodInfo?> known = [];

    /// <summary>
    /// Climbs from the type to its bases one level at a time, so the nearest marked method wins and
    /// private ones of a base class are found too. A miss is cached as null as well.
    /// </summary>
    static MethodInfo? Find(Type type, string name) => known.GetOrAdd((type, name), static key =>
        {
            const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            for (var t = key.Item1; t is not null && t != typeof(object); t = t.BaseType)
                foreach (var method in t.GetMethods(Any))
                    if (method.Name == key.Item2 && method.IsDefined(typeof(CallableAttribute), true) && method.GetParameters().Length <= 1)
                        return method;
            return null;
        });

    public static bool Has(Type type, string name) => Find(type, name) is not null;

    /// <summary>The type of its argument, if it takes one.</summary>
    internal static Type? ArgumentOf(Type type, string name) => Find(type, name)?.GetParameters() is [var one] ? one.ParameterType : null;

    /// <summary>Calls an operation of the target, with the argument that the document writes or else with the event's own.</summary>
    public static bool Call(EngineObject target, string name, string? written = null, object? own = null)
    {
        if (Find(target.GetType(), name) is not { } method)
        {
            Log.Error($"'{target.Name}' ({target.GetType().Name}) offers no operation '{name}'.", target);
            return false;
        }
        var parameters = method.GetParameters();
        // Stays in force unless the method takes an argument and text was written; then the parsed
        // value replaces it. A method without a parameter ignores both.
        object? value = own;
        if (
            parameters is [var wanted]
            && written is not null
            && !FieldValue.TryParse(wanted.ParameterType, written, NoReferences, out value, out string? fault)
        )
        {
            Log.Error($"'{target.Name}'.{name}: {fault}", target);
            return false;
        }
        Guarded.Call(
            () =>
            {
                object?[] arguments = parameters is [var one] ? [Fit(value, one.ParameterType)] : [];
                // The flag lets an exception of the operation through as it is, not inside a
                // TargetInvocationException.
                method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
            },
            target
        );
        // Says that the operation was found and its argument read, not that it ran to its end.
        return true;
    }

    /// <summary>
    /// Text "12" becomes 12 for an int parameter, and a float 2.7 becomes 3, since ChangeType
    /// rounds. Other mismatches, such as a number for an enum, give the type's default or null.
    /// Text like "abc" for an int throws, so this must stay inside the guarded call.
    /// </summary>
    static object? Fit(object? value, Type type) =>
        type.IsInstanceOfType(value) || value is null && !type.IsValueType ? value
        : value is IConvertible && type.IsPrimitive ? Convert.ChangeType(value, type, CultureInfo.InvariantCulture)
        : type.IsValueType ? Activator.CreateInstance(type)
        : null;

    /// <summary>Calls it on every component of the object that offers it; false when none does.</summary>
    public static bool CallAll(SceneObject target, string name, string? written = null, object? own = null)
    {
        bool any = false;
        using var lease = Pooled<Component>.Borrow(out var all);
        // The loop needs its own copy, because an operation may add or remove components while it
        // runs.
        all.AddRange(target.components);
        foreach (var component in all)
            if (!component.IsDestroyed && Has(component.GetType(), name))
                any |= Call(component, name, written, own);
        return any;
    }

    static object? NoReferences(Type type, string reference, out string? fault)
    {
        fault = $"'{reference}' leads nowhere here";
        return null;
    }
}

/// <summary>Sends messages to objects by their names. They arrive on the main thread, in the next frame.</summary>
public static class Messages
{
    public static void Send(string objectName, string operation, string text) =>
        MainThread.Post(() =>
        {
            if (SceneObject.Find(objectName) is not { } target)
                Log.Warning($"No object '{objectName}' takes the message '{operation}'.");
            else if (!Operations.CallAll(target, operation, null, text))
                Log.Warning($"'{objectName}' has no receiver for the message '{operation}'.", target);
        });
}
