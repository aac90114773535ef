using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Corvel.Engine;

/// <summary>
/// Brings static state back to its beginning between two games in one process, which only tests and measurements have. The classes
/// of the framework and the game do nothing for it: what their static fields hold at first is noted, and put back.
/// </summary>
public static class Statics
{
    static readonly List<Action> ends = [];
    static readonly List<Action> beginnings = [];
    static readonly HashSet<object> noted = new(ReferenceEqualityComparer.Instance);

    /// <summary>For what has to be ended, not only forgotten; for the engine's classes and generic ones.</summary>
    public static void OnReset(Action end)
    {
        lock (ends)
            ends.Add(end);
    }

    public static void Reset()
    {
        if (beginnings.Count == 0)
            NoteAll();
        Action[] all;
        lock (ends)
            all = [.. ends];
        for (int i = all.Length - 1; i >= 0; i--)
            all[i]();
        foreach (var begin in beginnings)
            begin();
    }

    static void NoteAll()
    {
        var parts = Classes.LoadGame();
        Type[] types =
        [
            .. parts
                .SelectMany(part => part.GetTypes())
                .Where(type => !type.ContainsGenericParameters && !type.IsDefined(typeof(CompilerGeneratedAttribute)))
                .SelectMany(WithBases)
                .Where(type => parts.Contains(type.Assembly))
                .Distinct(),
        ];
        foreach (var type in types)
            RuntimeHelpers.RunClassConstructor(type.TypeHandle); // some add themselves to another one's list
        foreach (var type in types)
            Note(null, type, BindingFlags.Static);
    }

    static IEnumerable<Type> WithBases(Type type)
    {
        for (var one = type; one is not null; one = one.BaseType)
            yield return one;
    }

    static void Note(object? owner, Type type, BindingFlags kind)
    {
        foreach (var field in type.GetFields(kind | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
        {
            if (field.IsLiteral || field.FieldType.IsPointer || field.IsDefined(typeof(LastsAttribute)))
                continue;
            object? value = field.GetValue(owner);
            if (!field.IsInitOnly)
                beginnings.Add(() => field.SetValue(owner, value));
            if (value is null or Delegate or string or Enum || !noted.Add(value))
                continue;
            if (value is IEnumerable things)
                NoteContent(things);
            else if (Classes.LoadGame().Contains(value.GetType().Assembly))
                foreach (var one in WithBases(value.GetType()))
                    Note(value, one, BindingFlags.Instance);
        }
    }

    /// <summary>Lists, sets and tables get back what was in them.</summary>
    static void NoteContent(IEnumerable things)
    {
        var type = things.GetType();
        var add = Array
            .Find(type.GetInterfaces(), i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(ICollection<>))
            ?.GetMethod("Add");
        object[] first = [.. things.Cast<object>()];
        if (type.GetMethod("Clear", []) is not { } clear || add is null && first.Length > 0)
            return;
        beginnings.Add(() =>
        {
            clear.Invoke(things, null);
            foreach (object thing in first)
                add!.Invoke(things, [thing]);
        });
    }
}
