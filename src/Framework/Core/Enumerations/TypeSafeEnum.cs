using System.Reflection;
using System.Runtime.CompilerServices;

namespace Corvel.Types;

/// <summary>Base of enumerations whose members are objects: each is held by a public static field and bears its name.</summary>
public abstract class TypeSafeEnum
{
    [Lasts]
    static readonly Dictionary<Type, List<TypeSafeEnum>> s_typeDictionary = [];

    [Lasts]
    static readonly Dictionary<Type, List<TypeSafeEnum>> s_distinctValues = [];

    string _value = "";

    protected TypeSafeEnum()
    {
        if (!s_typeDictionary.TryGetValue(GetType(), out var list))
            s_typeDictionary[GetType()] = list = [];
        list.Add(this);
    }

    public string Value => _value.Length > 0 ? _value : _value = FindValue();

    string FindValue()
    {
        foreach (
            var field in GetType()
                .GetFields(BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy)
                .OrderBy(f => f.MetadataToken)
        )
            if (typeof(TypeSafeEnum).IsAssignableFrom(field.FieldType) && ReferenceEquals(field.GetValue(null), this))
                return field.Name;
        return "";
    }

    /// <summary>The members; where several have the same value, the one made last.</summary>
    public List<TypeSafeEnum> Values
    {
        get
        {
            if (s_distinctValues.TryGetValue(GetType(), out var known))
                return known;
            var all = s_typeDictionary[GetType()];
            return s_distinctValues[GetType()] = [.. all.Where((m, i) => !all.Skip(i + 1).Any(later => later.Value == m.Value))];
        }
    }

    public override string ToString() => Value;

    public static implicit operator string(TypeSafeEnum member) => member.Value;

    /// <summary>Finds a member by its text in all enumerations; the last match counts.</summary>
    public static implicit operator TypeSafeEnum(string value)
    {
        TypeSafeEnum? found = null;
        foreach (var list in s_typeDictionary.Values)
        foreach (var member in list)
            if (member.Value == value)
                found = member;
        return found ?? throw new InvalidCastException();
    }

    public static T CastedImplicitOperator<T>(string value)
        where T : TypeSafeEnum => TryCast<T>(value) ?? throw new InvalidCastException();

    /// <summary>The member of exactly that class, or none. The class is initialised first: else its members may not exist yet.</summary>
    public static T? TryCast<T>(string value)
        where T : TypeSafeEnum => (T?)TryCast(typeof(T), value);

    public static TypeSafeEnum? TryCast(Type type, string value)
    {
        RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        return s_typeDictionary.GetValueOrDefault(type)?.Find(m => m.Value == value);
    }
}

/// <summary>Names the enumeration that an editor offers for a text.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TypeSafeEnumAttribute(Type type) : Attribute
{
    public Type Type { get; } = type;
}
