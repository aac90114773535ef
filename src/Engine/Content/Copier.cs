/*
 * Copying runs in two passes, so that a reference may lead to any part of the tree, also to one
 * built later. Build first makes bare objects and components and lists each original with its
 * copy. Tree then marks each original with its copy through Twin, and Value swaps references to
 * marked originals for their twins while the fields are filled. Copy puts the finished tree into a
 * scene and wakes it, while Stamp leaves it asleep. Value also serves data assets, which ask it to
 * ignore the marks.
 */
using System.Collections;

namespace Corvel.Engine;

/// <summary>Copies trees and assets: authored fields as they stand, references inside the tree led into the copy.</summary>
static class Copier
{
    public static EngineObject Copy(
        EngineObject original,
        Transform? parent,
        (Vector3 Position, Quaternion Rotation)? place,
        bool keepWorld
    )
    {
        // An asset stands in no scene, so parent, place and keepWorld do not count for it.
        if (original is Asset asset)
            return asset.Duplicate();
        // A component cannot be copied alone: its whole object is copied, and the answer is the
        // component's counterpart in that copy.
        var source = original as SceneObject ?? ((Component)original).Owner;
        EngineObject? answer = null;
        var copy = Tree(source, null, original, ref answer);
        copy.Name = source.Name + "(Clone)";
        if (parent is not null)
        {
            copy.Attach(parent.Owner, parent.ChildCount);
            copy.transform.Rehome(false);
        }
        else
            Scenes.Current.Adopt(copy);
        copy.transform.Dirty = false;
        copy.transform.Changed();
        // A given place wins over keepWorld. With neither, the copy keeps its local values and so
        // moves with the new parent.
        if (place is var (position, rotation))
            copy.transform.Place(position, rotation);
        else if (keepWorld)
        {
            copy.transform.Place(source.transform.Position, source.transform.Rotation);
            copy.transform.WorldScale = source.transform.WorldScale;
        }
        // Waking comes after placing, so that woken code finds the copy under its parent and in
        // its final place.
        copy.WakeAll();
        copy.Parent?.TellChildrenChanged();
        return answer!;
    }

    /// <summary>A copy that is part of no scene, so that nothing in it wakes.</summary>
    public static SceneObject Stamp(SceneObject template, SceneObject? parent)
    {
        EngineObject? answer = null;
        return Tree(template, parent, template, ref answer);
    }

    static SceneObject Tree(SceneObject source, SceneObject? parent, EngineObject asked, ref EngineObject? answer)
    {
        using var lease = Pooled<(EngineObject Original, EngineObject Copy)>.Borrow(out var pairs);
        Build(source, parent, pairs);
        // The hooks run on the originals before any field is read, since they may bring the
        // authored fields up to date.
        foreach (var (original, _) in pairs)
            if (original is IBeforeWrite hook)
                Guarded.Call(hook.BeforeWrite, original);

        // hooks and setters may copy in turn, so what stood in the marks before is put back
        using var lease2 = Pooled<EngineObject?>.Borrow(out var before);
        foreach (var (original, copy) in pairs)
        {
            before.Add(original.Twin);
            original.Twin = copy;
            if (ReferenceEquals(original, asked))
                answer = copy;
        }
        try
        {
            foreach (var (original, copy) in pairs)
            {
                if (original is not Component component)
                    continue;
                // Plain values go over directly; the others pass through Value, which needs the
                // marks of the whole tree to be set by now.
                foreach (var field in Fields.Of(component.GetType()))
                    field.Set(copy, field.IsPlain ? field.Get(component) : Value(field.Get(component), true));
                ((Component)copy).OnCopied(component);
            }
        }
        finally
        {
            // Runs also when a setter throws. The two lists have the same order, so before[i]
            // belongs to pairs[i].
            for (int i = 0; i < pairs.Count; i++)
                pairs[i].Original.Twin = before[i];
        }
        // Only now are the fields of the whole copy filled, so a hook may look at its neighbours
        // in the tree.
        foreach (var (_, copy) in pairs)
            if (copy is IAfterRead hook)
                Guarded.Call(hook.AfterRead, copy);
        return (SceneObject)pairs[0].Copy;
    }

    /// <summary>
    /// Lists the source before its components and children, which is why Tree can take pairs[0] as
    /// the root. A marked child is left out with all that is below it.
    /// </summary>
    static void Build(SceneObject source, SceneObject? parent, List<(EngineObject, EngineObject)> pairs)
    {
        var copy = new SceneObject(source.Name, (SceneObject?)null)
        {
            Tag = source.Tag,
            HideFlags = source.HideFlags,
            Layer = source.Layer,
            Active = source.Active,
        };
        if (parent is not null)
            copy.Attach(parent, parent.children.Count);
        pairs.Add((source, copy));
        foreach (var component in source.components)
        {
            if (component.Marked)
                continue;
            var type = component.GetType();
            var made = component is Transform ? copy.Create(type) : copy.CreateAlone(type);
            if (component is Transform t)
                ((Transform)made).TakePlace(t);
            made.SetEnabledSilently(component.Enabled);
            pairs.Add((component, made));
        }
        foreach (var child in source.children)
            if (!child.Marked)
                Build(child, copy, pairs);
    }

    /// <summary>The value for a copy: lists and records are copied, engine objects shared unless they are copied themselves.</summary>
    public static object? Value(object? value, bool inTree)
    {
        switch (value)
        {
            case null or string or Type:
                return value;
            case EngineObject o:
                // A destroyed object becomes null. Outside the tree, or without a twin, the copy
                // shares the object with the original.
                return o.IsDestroyed ? null
                    : inTree && o.Twin is { } twin ? twin
                    : o;
            case Curve c:
                return new Curve(c.Keys) { Before = c.Before, After = c.After };
            case Gradient g:
                return new Gradient
                {
                    Colors = [.. g.Colors],
                    Alphas = [.. g.Alphas],
                    Mode = g.Mode,
                };
        }
        var type = value.GetType();
        if (Fields.IsPlain(type))
            return value;
        if (Fields.ItemOf(type) is { } item)
        {
            var from = (IList)value;
            if (Fields.IsPlain(item))
                return from is Array plain ? plain.Clone() : Activator.CreateInstance(type, from);
            var items = from is Array ? Array.CreateInstance(item, from.Count) : (IList)Activator.CreateInstance(type)!;
            // Items keep their index: if the second of three refers to a destroyed object, the
            // copy still has three items, with null as the second.
            for (int i = 0; i < from.Count; i++)
                if (items is Array array)
                    array.SetValue(Value(from[i], inTree), i);
                else
                    items.Add(Value(from[i], inTree));
            return items;
        }
        if (!Fields.IsRecord(type))
            return value;
        if (value is IBeforeWrite before)
            Guarded.Call(before.BeforeWrite, value);
        // A struct is boxed already, so its box is filled in place; a class gets a new instance,
        // for which a non-public constructor will do.
        object record = type.IsValueType ? value : Activator.CreateInstance(type, true)!;
        foreach (var field in Fields.Of(type))
            field.Set(record, field.IsPlain ? field.Get(value) : Value(field.Get(value), inTree));
        if (record is IAfterRead after)
            Guarded.Call(after.AfterRead, record);
        return record;
    }
}
