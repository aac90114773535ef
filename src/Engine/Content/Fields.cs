/*
 * Decides by reflection which members of a type are authored and may be stored. Of builds the list
 * for a type; Find and Found search that list, and IsStorable, IsRecord and IsPlain judge the
 * types of members. The answers are kept per type in concurrent dictionaries, so threads can ask
 * at once and later calls need no reflection.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Corvel.Engine;

/// <summary>
/// The fields that documents fill and copies take over: public ones and those marked `[Authored]`, beginning with the base class.
/// </summary>
public static partial class Fields
{
    /// <summary>
    /// Callers get the kept array itself, not a copy, so they must not change it.
    /// </summary>
    static readonly ConcurrentDictionary<Type, AuthoredField[]> known = [];
    static readonly ConcurrentDictionary<Type, bool> storable = [];
    static readonly ConcurrentDictionary<Type, bool> records = [];

    public static AuthoredField[] Of(Type type) => known.GetOrAdd(type, static type =>
        {
            const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            List<Type> line = [];
            // Inserting at the front puts the base class first. With DeclaredOnly below, each
            // class then adds just its own members.
            for (var t = type; t is not null && t != typeof(object); t = t.BaseType)
                line.Insert(0, t);
            List<AuthoredField> fields = [];
            // Plain engine structures may keep their data in automatic properties, which count
            // without a mark only for them.
            bool isValue = type.IsValueType && IsPlain(type);
            // GetMembers promises no order, so the metadata token gives a steady one; within a
            // class, fields come before properties.
            foreach (var t in line)
            foreach (var member in t.GetMembers(Own).OrderBy(m => m.MetadataToken))
            {
                bool marked = member.IsDefined(typeof(AuthoredAttribute));
                // The mark lets in private and read-only fields of any type. Without it a field
                // must be public, writable, not marked as NotAuthored and of a storable type.
                if (
                    member is FieldInfo { IsStatic: false } f
                    && (marked || f.IsPublic && !f.IsInitOnly && !f.IsDefined(typeof(NotAuthoredAttribute)) && IsStorable(f.FieldType))
                )
                    fields.Add(new AuthoredField(f));
                else if (member is PropertyInfo { CanWrite: true } p && (marked || isValue && IsStored(p) && IsStorable(p.PropertyType)))
                    fields.Add(new AuthoredField(p));
            }
            return [.. fields];
        });

    /// <summary>It has a field that the compiler made, as those of short structures have.</summary>
    static bool IsStored(PropertyInfo property) => property.GetMethod?.IsDefined(typeof(CompilerGeneratedAttribute)) == true;

    static readonly ConcurrentDictionary<Type, AuthoredField[]> searching = [];

    /// <summary>Fields that look for their value among the objects around when the document gives none.</summary>
    internal static AuthoredField[] Found(Type type) =>
        searching.GetOrAdd(type, static type => Array.FindAll(Of(type), f => f.Find != FindIn.Nowhere));

    public static AuthoredField? Find(Type type, string name)
    {
        // Present names are searched through before former ones. If one field was once called
        // "Speed" and a later one is called so now, "Speed" finds the later one.
        foreach (var field in Of(type))
            if (field.Name == name)
                return field;
        foreach (var field in Of(type))
            if (Array.IndexOf(field.FormerNames, name) >= 0)
                return field;
        return null;
    }

    /// <summary>A class or structure marked `[Authored]` that is no engine object.</summary>
    public static bool IsRecord(Type type) =>
        records.GetOrAdd(type, static type =>
            !typeof(EngineObject).IsAssignableFrom(type) && type.IsDefined(typeof(AuthoredAttribute), true)
        );

    /// <summary>Numbers, texts and the engine's own values.</summary>
    internal static bool IsPlain(Type type) =>
        type.IsPrimitive
        || type.IsEnum
        || type == typeof(string)
        || type == typeof(decimal)
        || type == typeof(Type)
        || type.IsValueType && type.Namespace == "Corvel.Engine" && !IsRecord(type);

    /// <summary>
    /// Only arrays and List itself have items; a class derived from List gives null and is not
    /// treated as a list.
    /// </summary>
    public static Type? ItemOf(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0]
        : null;

    /// <summary>
    /// Lists are followed inwards: a List of int[] leads to int[], then to int. Records count by
    /// their mark alone, without a look at their fields. An "int?" is not storable, so such a field
    /// needs the mark.
    /// </summary>
    public static bool IsStorable(Type type) =>
        storable.GetOrAdd(type, static type =>
            type.IsPrimitive
            || type.IsEnum
            || type == typeof(string)
            || type == typeof(Type)
            || type == typeof(decimal)
            || type == typeof(Curve)
            || type == typeof(Gradient)
            || typeof(EngineObject).IsAssignableFrom(type)
            || IsRecord(type)
            || type.IsValueType && type.Namespace == "Corvel.Engine"
            || ItemOf(type) is { } item && IsStorable(item)
        );
}
