/*
 * Gives fields and properties one face, so that callers read and write either through Get and Set.
 * The constructor takes a FieldInfo or a PropertyInfo, and exactly one of the two private members
 * is set from then on; the type and the mark's settings are worked out there once.
 */
using System.Reflection;

namespace Corvel.Engine;

/// <summary>A field or property that documents, copies and records store.</summary>
public sealed class AuthoredField
{
    readonly FieldInfo? field;
    readonly PropertyInfo? property;

    internal AuthoredField(MemberInfo member)
    {
        field = member as FieldInfo;
        property = member as PropertyInfo;
        var mark = member.GetCustomAttribute<AuthoredAttribute>();
        Name = member.Name;
        // A member without the mark counts as having no former names and no place to search.
        FormerNames = mark?.FormerNames ?? [];
        Find = mark?.Find ?? FindIn.Nowhere;
        Type = field?.FieldType ?? property!.PropertyType;
        IsPlain = Fields.IsPlain(Type);
    }

    public string Name { get; }
    public string[] FormerNames { get; }
    public FindIn Find { get; }
    public Type Type { get; }

    /// <summary>Its values hold no references: copying one is assigning it.</summary>
    internal bool IsPlain { get; }

    public object? Get(object target) => field is not null ? field.GetValue(target) : property!.GetValue(target);

    public void Set(object target, object? value)
    {
        if (field is not null)
            field.SetValue(target, value);
        else
            property!.SetValue(target, value);
    }
}
