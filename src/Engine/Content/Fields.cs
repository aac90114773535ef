using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Corvel.Engine;

/// <summary>A field or property that documents, copies and records store.</summary>
public sealed class AuthoredField
{
    readonly FieldInfo? field;
    readonly PropertyInfo? property;

    internal AuthoredField(MemberInfo member)
    {
        (field, property) = (member as FieldInfo, member as PropertyInfo);
        var mark = member.GetCustomAttribute<AuthoredAttribute>();
        (Name, FormerNames, Find) = (member.Name, mark?.FormerNames ?? [], mark?.Find ?? FindIn.Nowhere);
        Type = field?.FieldType ?? property!.PropertyType;
    }

    public string Name { get; }
    public string[] FormerNames { get; }
    public FindIn Find { get; }
    public Type Type { get; }
    public object? Get(object target) => field is not null ? field.GetValue(target) : property!.GetValue(target);
    public void Set(object target, object? value)
    {
        if (field is not null) field.SetValue(target, value);
        else property!.SetValue(target, value);
    }
}

/// <summary>What classes store: public fields, and members marked `[Authored]`, those of base classes first.</summary>
public static partial class Fields
{
    static readonly ConcurrentDictionary<Type, AuthoredField[]> known = [];
    static readonly ConcurrentDictionary<Type, bool> storable = [];

    public static AuthoredField[] Of(Type type) => known.GetOrAdd(type, static type =>
    {
        const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        List<Type> line = [];
        for (var t = type; t is not null && t != typeof(object); t = t.BaseType) line.Insert(0, t);
        List<AuthoredField> fields = [];
        foreach (var t in line)
            foreach (var member in t.GetMembers(Own).OrderBy(m => m.MetadataToken))
            {
                bool marked = member.IsDefined(typeof(AuthoredAttribute));
                if (member is FieldInfo { IsStatic: false } f && (marked || f.IsPublic && !f.IsInitOnly && !f.IsDefined(typeof(NotAuthoredAttribute)) && IsStorable(f.FieldType)))
                    fields.Add(new AuthoredField(f));
                else if (marked && member is PropertyInfo { CanWrite: true } p) fields.Add(new AuthoredField(p));
            }
        return [.. fields];
    });

    public static AuthoredField? Find(Type type, string name)
    {
        foreach (var field in Of(type)) if (field.Name == name) return field;
        foreach (var field in Of(type)) if (Array.IndexOf(field.FormerNames, name) >= 0) return field;
        return null;
    }

    /// <summary>A class or structure marked `[Authored]` that is no engine object.</summary>
    public static bool IsRecord(Type type) =>
        !typeof(EngineObject).IsAssignableFrom(type) && type.IsDefined(typeof(AuthoredAttribute), true);

    public static Type? ItemOf(Type type) =>
        type.IsArray ? type.GetElementType() : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;

    public static bool IsStorable(Type type) => storable.GetOrAdd(type, static type =>
        type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(Type) || type == typeof(decimal)
        || type == typeof(Curve) || type == typeof(Gradient)
        || typeof(EngineObject).IsAssignableFrom(type) || IsRecord(type)
        || type.IsValueType && type.Namespace == "Corvel.Engine"
        || ItemOf(type) is { } item && IsStorable(item));
}

/// <summary>Copies trees and assets: authored fields as they stand, references inside the tree led into the copy.</summary>
static class Copier
{
    public static EngineObject Copy(EngineObject original, Transform? parent, (Vector3 Position, Quaternion Rotation)? place, bool keepWorld)
    {
        if (original is Asset asset) return asset.Duplicate();
        var source = original as SceneObject ?? ((Component)original).Owner;
        var map = new Dictionary<EngineObject, EngineObject>(ReferenceEqualityComparer.Instance);
        var copy = Tree(source, null, map);
        Fill(map);
        copy.Name = source.Name + "(Clone)";
        if (keepWorld && place is null) place = (source.transform.Position, source.transform.Rotation);
        if (parent is not null) copy.Attach(parent.Owner, parent.ChildCount);
        else Scenes.Current.Adopt(copy);
        copy.transform.Dirty = false;
        copy.transform.Changed();
        if (place is { } p) copy.transform.Place(p.Position, p.Rotation);
        copy.WakeAll();
        return map[original];
    }

    /// <summary>A sleeping copy with the plain name, part of no scene.</summary>
    public static SceneObject Stamp(SceneObject template, SceneObject? parent)
    {
        var map = new Dictionary<EngineObject, EngineObject>(ReferenceEqualityComparer.Instance);
        var copy = Tree(template, parent, map);
        Fill(map);
        return copy;
    }

    static SceneObject Tree(SceneObject source, SceneObject? parent, Dictionary<EngineObject, EngineObject> map)
    {
        var copy = new SceneObject(source.Name, (SceneObject?)null) { Tag = source.Tag, HideFlags = source.HideFlags, Layer = source.Layer, Active = source.Active };
        if (parent is not null) copy.Attach(parent, parent.children.Count);
        map[source] = copy;
        foreach (var component in source.components)
        {
            var type = component.GetType();
            var made = component is Transform ? copy.Create(type) : copy.CreateAlone(type);
            if (component is Transform t) ((Transform)made).TakePlace(t);
            made.SetEnabledSilently(component.Enabled);
            map[component] = made;
        }
        foreach (var child in source.children) if (!child.IsDoomed) Tree(child, copy, map);
        return copy;
    }

    static void Fill(Dictionary<EngineObject, EngineObject> map)
    {
        foreach (var original in map.Keys) if (original is IBeforeWrite hook) Guard(hook.BeforeWrite, original);
        foreach (var (original, copy) in map)
        {
            if (original is not Component component) continue;
            foreach (var field in Fields.Of(component.GetType())) field.Set(copy, Value(field.Get(component), map));
            ((Component)copy).OnCopied(component);
        }
        foreach (var copy in map.Values) if (copy is IAfterRead hook) Guard(hook.AfterRead, copy);
    }

    static void Guard(Action hook, EngineObject about)
    {
        try { hook(); }
        catch (Exception e) { Log.Exception(e, about); }
    }

    public static object? Value(object? value, Dictionary<EngineObject, EngineObject>? map)
    {
        switch (value)
        {
            case null or string or Type: return value;
            case EngineObject o: return o.IsDestroyed ? null : map is not null && map.TryGetValue(o, out var copy) ? copy : o;
            case Curve c: return new Curve(c.Keys) { Before = c.Before, After = c.After };
            case Gradient g: return new Gradient { Colors = [.. g.Colors], Alphas = [.. g.Alphas], Mode = g.Mode };
            case Array a:
                var array = Array.CreateInstance(a.GetType().GetElementType()!, a.Length);
                for (int i = 0; i < a.Length; i++) array.SetValue(Value(a.GetValue(i), map), i);
                return array;
            case IList list when Fields.ItemOf(value.GetType()) is not null:
                var items = (IList)Activator.CreateInstance(value.GetType())!;
                foreach (object? item in list) items.Add(Value(item, map));
                return items;
        }
        var type = value.GetType();
        if (!Fields.IsRecord(type)) return value;
        if (value is IBeforeWrite before) before.BeforeWrite();
        object record = type.IsValueType ? value : Activator.CreateInstance(type, true)!;
        foreach (var field in Fields.Of(type)) field.Set(record, Value(field.Get(value), map));
        if (record is IAfterRead after) after.AfterRead();
        return record;
    }
}
