using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Corvel.Engine;

/// <summary>
/// A member of a component that clips drive: a public property, whose code runs, or a field, written silently. Its access is
/// compiled once per class, so that driving it costs no look-up and no garbage.
/// </summary>
sealed class ClipMember
{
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
        for (var t = type; t is not null; t = t.BaseType)
            if (t.GetProperty(name, Own) is { GetMethod: not null, SetMethod.IsPublic: true } property)
                return property;
            else if (t.GetField(name, Own) is { IsInitOnly: false } field)
                return field;
        return null;
    }

    ClipMember(MemberInfo member)
    {
        Type = member is PropertyInfo p ? p.PropertyType : ((FieldInfo)member).FieldType;
        var target = Expression.Parameter(typeof(Component));
        var place = Expression.MakeMemberAccess(Expression.Convert(target, member.DeclaringType!), member);
        if (Type == typeof(bool))
        {
            GetNumber = Read<float>(Expression.Condition(place, Expression.Constant(1f), Expression.Constant(0f)));
            SetNumber = Write<float>(value => Expression.GreaterThan(value, Expression.Constant(0.5f)));
        }
        else if (Type.IsPrimitive)
        {
            GetNumber = Read<float>(Expression.Convert(place, typeof(float)));
            SetNumber = Write<float>(value => Expression.Convert(value, Type));
        }
        else if (Type == typeof(Color))
        {
            GetColor = Read<Color>(place);
            SetColor = Write<Color>(value => value);
        }
        Set = Write<object?>(value => Expression.Convert(value, Type));

        Func<Component, T> Read<T>(Expression value) => Expression.Lambda<Func<Component, T>>(value, target).Compile();
        Action<Component, T> Write<T>(Func<Expression, Expression> convert)
        {
            var value = Expression.Parameter(typeof(T));
            return Expression.Lambda<Action<Component, T>>(Expression.Assign(place, convert(value)), target, value).Compile();
        }
    }
}
