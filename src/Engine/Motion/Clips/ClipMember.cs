/*
 * Finds a component's property or field by name and wraps it in delegates that read and write it
 * as a number, a colour or a plain object. Of looks in the cache first, then lets Find search the
 * type and its bases, and the constructor picks the accessors by the member's type. Which
 * delegates are null tells ClipBinding how the member can be driven; Set is there for every type.
 */
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Corvel.Engine;

/// <summary>
/// A member of a component that clips drive: a public property, whose code runs, or a field, written silently. Driving a property
/// costs no look-up and no garbage; nothing is compiled for it, since the first clip may begin in the middle of play.
/// </summary>
sealed class ClipMember
{
    /// <summary>
    /// Keeps failed searches too, as null, so an unknown name is searched for once per type.
    /// </summary>
    static readonly ConcurrentDictionary<(Type, string), ClipMember?> known = [];

    public readonly Type Type;
    public readonly Func<Component, float>? GetNumber;
    public readonly Action<Component, float>? SetNumber;
    public readonly Func<Component, Color>? GetColor;
    public readonly Action<Component, Color>? SetColor;
    public readonly Action<Component, object?> Set;

    public static ClipMember? Of(Type component, string name) =>
        known.GetOrAdd((component, name), static key => Find(key.Item1, key.Item2) is { } member ? new ClipMember(member) : null);

    static MemberInfo? Find(Type type, string name)
    {
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        // Goes up one class at a time, because reflection on a derived type does not return the
        // private fields of its bases. The nearest class wins, and within a class a property comes
        // before a field. A property without a getter or public setter is passed over, as are
        // readonly fields.
        for (var t = type; t is not null; t = t.BaseType)
            if (t.GetProperty(name, Own) is { GetMethod: not null, SetMethod.IsPublic: true } property)
                return property;
            else if (t.GetField(name, Own) is { IsInitOnly: false } field)
                return field;
        return null;
    }

    ClipMember(MemberInfo member)
    {
        Func<object?, object?> read;
        if (member is PropertyInfo property)
            (Type, read, Set) = (property.PropertyType, property.GetValue, property.SetValue);
        else
        {
            var field = (FieldInfo)member;
            (Type, read, Set) = (field.FieldType, field.GetValue, field.SetValue);
        }
        if (Type == typeof(float))
            (GetNumber, SetNumber) = Access<float>(member);
        else if (Type == typeof(bool))
        {
            var (get, set) = Access<bool>(member);
            GetNumber = c => get(c) ? 1 : 0;
            // A curve value of exactly 0.5 is still false.
            SetNumber = (c, value) => set(c, value > 0.5f);
        }
        else if (Type.IsPrimitive)
        {
            GetNumber = c => Convert.ToSingle(read(c), CultureInfo.InvariantCulture);
            // Truncates first because Convert would round: 2.7 becomes 2, not 3. Only double keeps
            // the fraction. A value outside the type's range, such as 300 for a byte, throws.
            SetNumber = (c, value) =>
                Set(c, Convert.ChangeType(Type == typeof(double) ? value : MathF.Truncate(value), Type, CultureInfo.InvariantCulture));
        }
        else if (Type == typeof(Color))
            (GetColor, SetColor) = Access<Color>(member);
    }

    static (Func<Component, T> Get, Action<Component, T> Set) Access<T>(MemberInfo member)
    {
        if (member is FieldInfo field)
            return (c => (T)field.GetValue(c)!, (c, value) => field.SetValue(c, value));
        // The cast to a delegate is a way to reach the method without naming it in a string. The
        // method is then rebuilt for the declaring class: a float declared in 'Lamp' runs AccessOf
        // with Lamp and float.
        var find = ((Delegate)AccessOf<Component, T>).Method.GetGenericMethodDefinition();
        return ((Func<Component, T>, Action<Component, T>))find.MakeGenericMethod(member.DeclaringType!, typeof(T)).Invoke(null, [member])!;
    }

    static (Func<Component, T>, Action<Component, T>) AccessOf<TOwner, T>(PropertyInfo property)
        where TOwner : Component
    {
        // A delegate on an instance method takes the declaring type as its first parameter, not
        // the wider Component, hence the cast in the lambdas below.
        var get = property.GetMethod!.CreateDelegate<Func<TOwner, T>>();
        var set = property.SetMethod!.CreateDelegate<Action<TOwner, T>>();
        return (c => get((TOwner)c), (c, value) => set((TOwner)c, value));
    }
}
