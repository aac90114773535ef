/*
 * Elements become objects and components at once, but their fields wait in a list until the whole
 * tree stands, because a reference may name an object further down. Read walks the document
 * through Element, which calls itself for children and AddComponent for the rest, and then FillAll
 * works through the list. There the order counts: written values, then defaults for fields still
 * empty, then hooks, then checks. Faults are reported with the element or attribute they belong
 * to, and reading goes on with the rest. The lists are not emptied, so a reader serves one
 * document.
 */
using System.Collections;
using System.Xml.Linq;

namespace Corvel.Engine;

/// <summary>
/// Builds the tree that one document describes, then fills its fields, since they may refer to any part of it. Nothing wakes.
/// </summary>
sealed class DocumentReader(string file)
{
    readonly Dictionary<string, SceneObject?> names = []; // of this document; null: several have it
    /// <summary>
    /// Names given by an id attribute. They go before object names in references, whichever comes
    /// first in the document.
    /// </summary>
    readonly HashSet<string> ids = [];
    readonly List<(XElement Element, object Target, SceneObject? Owner)> fields = []; // set when the whole tree stands
    /// <summary>
    /// Roots stamped from templates, each with the element that asked for it, for the later search
    /// for defaults and lost references.
    /// </summary>
    readonly List<(XElement Element, SceneObject Made)> copies = [];

    /// <summary>
    /// Called once, with the first top object, before its attributes, components and children are
    /// read; a listener sees it unfinished.
    /// </summary>
    public Action<SceneObject>? RootMade;

    public void Read(IEnumerable<XElement> elements, SceneObject parent)
    {
        foreach (var e in elements)
            if (e.Name.LocalName is "object" or "copy")
                Element(e, parent, false);
            else
                Fault(e, $"'{e.Name}' stands in no object");
        FillAll();
    }

    /// <summary>
    /// For a target that belongs to no object. Without an owner, "#" and "#./Child" lead nowhere,
    /// and the search for defaults and needed components is skipped.
    /// </summary>
    public void FillAlone(XElement e, object target)
    {
        fields.Add((e, target, null));
        FillAll();
    }

    void FillAll()
    {
        // All written values are set before any default is sought, so that a default only fills
        // what the document left empty.
        foreach (var (element, target, owner) in fields)
            Fill(element, target, owner);
        foreach (var (element, target, owner) in fields)
        {
            if (owner is null)
                continue;
            FindDefaults(target, owner);
            foreach (var needed in SceneObject.NeedsOf(target.GetType()))
                if (!owner.components.Exists(needed.IsInstanceOfType))
                    Fault(element, $"{target.GetType().Name} needs a {needed.Name} beside it");
        }
        // A copy can be destroyed after it was listed, by its own "gone" or by that of a part
        // around it.
        copies.RemoveAll(static copy => copy.Made.IsDestroyed);
        foreach (var (_, copy) in copies)
            FindDefaultsBelow(copy); // their template did not know what is above them
        // Other targets get no hook here. A component from a template had its hook when it was
        // stamped and gets it again if this document changes it.
        foreach (var (_, target, _) in fields)
            if (target is Component && target is IAfterRead hook)
                Guarded.Call(hook.AfterRead, target);
        if (Faults.Reported is null)
            return; // the game itself does not look for more
        foreach (var (element, target, _) in fields)
            if (target is IChecked own)
                foreach (string fault in own.FindFaults())
                    Fault(element, fault);
        foreach (var (element, copy) in copies)
            FindLostBelow(copy, element);
    }

    /// <summary>What a copy leaves out of its template may be needed by what it keeps.</summary>
    void FindLostBelow(SceneObject o, XElement copy)
    {
        foreach (var component in o.components)
        foreach (var field in Fields.Of(component.GetType()))
            if (!field.IsPlain && IsLost(field.Get(component)))
                Fault(copy, $"{component.GetType().Name}.{field.Name} of '{o.Name}' refers to what is gone");
        foreach (var child in o.children)
            FindLostBelow(child, copy);
    }

    /// <summary>
    /// Looks into lists, also nested ones, but not into the fields of records.
    /// </summary>
    static bool IsLost(object? value) =>
        value is EngineObject { IsDestroyed: true } || value is System.Collections.IList items && items.Cast<object?>().Any(IsLost);

    /// <summary>A class that can be created; otherwise the fault is reported.</summary>
    public Type? ClassOf(string name, Type kind, object at, string what)
    {
        // An abstract class counts as not found, since no object could be made of it.
        if (Classes.Find(name, kind) is { IsAbstract: false } type)
            return type;
        Fault(
            at,
            Classes.IsShared(name, kind) ? $"several classes are named '{name}': write the full name" : $"there is no {what} '{name}'"
        );
        return null;
    }

    /// <summary>
    /// A missing attribute gives the fallback silently; an unreadable one, such as "1", gives it
    /// with a fault.
    /// </summary>
    bool Flag(XElement e, string name, bool otherwise)
    {
        if (e.Attribute(name) is not { } written)
            return otherwise;
        if (bool.TryParse(written.Value, out bool value))
            return value;
        Fault(written, $"'{written.Value}' is not true or false");
        return otherwise;
    }

    /// <summary>
    /// Makes the object, or finds it for "on", then reads its attributes and what is inside. inCopy
    /// says that the parent came from a template, the only case in which "on" is allowed.
    /// </summary>
    void Element(XElement e, SceneObject parent, bool inCopy)
    {
        string kind = e.Name.LocalName;
        SceneObject? o;
        if (kind == "object")
            o = new SceneObject("", parent);
        else if (kind == "on")
        {
            if (!inCopy)
            {
                Fault(e, "only a copy has parts to change");
                return;
            }
            string at = (string?)e.Attribute("at") ?? "";
            // Without "at", the element means the copy's root or the part that is being changed
            // already.
            o = at.Length == 0 ? parent : parent.Child(at);
            if (o is null)
            {
                Fault(e, $"'{parent.Name}' has no part '{at}'");
                return;
            }
        }
        else
        {
            string of = (string?)e.Attribute("of") ?? "";
            if (Assets.ByPath<SceneObject>(of) is not { } template)
            {
                if (Assets.FileAt(of, ".template.xml") is null)
                    Fault(e, $"there is no template '{of}'"); // else its own fault is told
                return;
            }
            // Two templates that copy each other would otherwise stamp a half-built tree.
            if (Assets.IsUnfinished(template))
            {
                Fault(e, $"the template '{of}' refers to this document and cannot be copied in it");
                return;
            }
            o = Copier.Stamp(template, parent);
            copies.Add((e, o));
        }
        if (parent.Parent is null && RootMade is { } tell)
        {
            RootMade = null;
            tell(o);
        }
        // What is inside a removed object is not read, and its name is not remembered.
        if (Flag(e, "gone", false))
        {
            EngineObject.DestroyNow(o);
            return;
        }
        // Has to come before Remember, which files the object under the name that is set here.
        Place(e, o, kind);
        // Parts of a copy are not filed under their own names; a reference reaches them by a path
        // from the copy, as in "#Table/Leg".
        if (kind != "on")
            Remember(e, o);
        List<Component> taken = []; // each element fills another one of its class
        foreach (var child in e.Elements())
            if (child.Name.LocalName is "object" or "copy" or "on")
                Element(child, o, kind != "object");
            else
                AddComponent(child, o, kind != "object", taken);
    }

    /// <summary>
    /// With two objects named "Cup" and no ids, the entry becomes null and "#Cup" is reported as
    /// ambiguous; a third leaves it null. If one has the id "Cup", the entry leads to that one
    /// whatever the others are called. Of two equal ids, the later one is kept.
    /// </summary>
    void Remember(XElement e, SceneObject o)
    {
        if ((string?)e.Attribute("id") is { } id)
        {
            if (!ids.Add(id))
                Fault(e, $"two objects have the id '{id}'");
            names[id] = o;
        }
        if (!ids.Contains(o.Name))
            names[o.Name] = names.ContainsKey(o.Name) ? null : o;
    }

    /// <summary>
    /// Most attributes take effect as they are met. Those of a rectangle are gathered first,
    /// because they are handed over together and may need another kind of transform.
    /// </summary>
    void Place(XElement e, SceneObject o, string kind)
    {
        string? anchors = null;
        string? pivot = null;
        string? size = null;
        string? at = null;
        foreach (var a in e.Attributes())
            switch (a.Name.LocalName)
            {
                case "name":
                    if (a.Value.Contains('/'))
                        Fault(a, $"the name '{a.Value}' holds a '/'");
                    o.Name = a.Value;
                    break;
                case "active":
                    o.Active = Flag(e, "active", true);
                    break;
                case "tag":
                    o.Tag = a.Value;
                    break;
                case "layer":
                    int layer = Layers.ByName(a.Value);
                    if (layer < 0)
                        Fault(a, $"there is no layer '{a.Value}'");
                    else
                        o.SetLayer(layer, kind == "copy");
                    break;
                case "at" when kind != "on":
                    at = a.Value;
                    break;
                case "place":
                    at = a.Value;
                    break; // "on" uses "at" for the part
                case "turn":
                    o.transform.LocalEuler = Numbers(a, true);
                    break;
                case "scale":
                    o.transform.LocalScale = Numbers(a, false);
                    break;
                case "anchors":
                    anchors = a.Value;
                    break;
                case "pivot":
                    pivot = a.Value;
                    break;
                case "size":
                    size = a.Value;
                    break;
                // Known attributes that are handled elsewhere; they are named here so that they do
                // not count as faults.
                case "id" or "of" or "gone" or "at":
                    break;
                default:
                    Fault(a, $"an object has no '{a.Name}'");
                    break;
            }
        // Any rectangle attribute asks for a rectangle, and so does a plain object under a
        // rectangle even with none of them. A copy keeps the transform of its template unless an
        // attribute asks.
        if (anchors is not null || pivot is not null || size is not null || o.Parent?.transform is Documents.IRectPlace && kind == "object")
        {
            if (o.transform is not Documents.IRectPlace && Classes.Find("WidgetRect") is { } rect)
                o.Create(rect);
            // The transform is asked for anew, since the component just created may have taken its
            // place. If it is still no rectangle, the place is read as a plain position below.
            if (o.transform is Documents.IRectPlace place)
            {
                place.ReadPlace(anchors, pivot, size, at);
                return;
            }
        }
        if (at is null)
            return;
        // A copy or part that is a rectangle already: only its position changes, and the nulls
        // stand for what was not written.
        if (o.transform is Documents.IRectPlace own)
        {
            own.ReadPlace(null, null, null, at);
            return;
        }
        Span<float> f = stackalloc float[3];
        f.Clear();
        // With the two numbers 4 and 5, an object lands at (4, 5, 0), while a copy whose template
        // has Z 7 lands at (4, 5, 7).
        if (!FieldValue.TryFloats(at, f, out int n) || n < 2)
            Fault(e, $"'{at}' is no place");
        else
            o.transform.LocalPosition = new Vector3(f[0], f[1], n == 3 || kind == "object" ? f[2] : o.transform.LocalPosition.Z);
    }

    Vector3 Numbers(XAttribute a, bool angles)
    {
        Span<float> f = stackalloc float[3];
        if (!FieldValue.TryFloats(a.Value, f, out int n))
        {
            Fault(a, $"'{a.Value}' are no numbers");
            return angles ? Vector3.Zero : Vector3.One;
        }
        // A single number means a turn about Z or an even scale in X and Y: 90 gives (0, 0, 90),
        // and 2 gives (2, 2, 1). A missing Z is 1 for a scale, so that it does not flatten the
        // object, and 0 for angles.
        return (n, angles) switch
        {
            (1, true) => new Vector3(0, 0, f[0]),
            (1, false) => new Vector3(f[0], f[0], 1),
            (2, false) => new Vector3(f[0], f[1], 1),
            _ => new Vector3(f[0], f[1], n == 3 ? f[2] : 0),
        };
    }

    void AddComponent(XElement e, SceneObject o, bool inCopy, List<Component> taken)
    {
        string name = e.Name.LocalName;
        if (ClassOf(name, typeof(Component), e, "component") is not { } type)
            return;
        bool gone = Flag(e, "gone", false);
        Component? component = null;
        // Only here can an element mean a component that exists already. In a plain object, two
        // elements of one class make two components; in a copy, they take the first and the second
        // that the template has. The class must match exactly, a subclass does not count.
        if (inCopy || gone || typeof(Transform).IsAssignableFrom(type))
            component = o.components.Find(c => c.GetType() == type && !taken.Contains(c));
        // A component made only because another needs it gives way to the written one. If it has
        // the same class it is used as it is; if it has a base class it is destroyed, so that the
        // object does not end up with both.
        if (component is null && o.NeededOnly?.Find(c => c.GetType().IsAssignableFrom(type)) is { } needed)
        {
            o.NeededOnly.Remove(needed); // another component asked for it: this is the one
            if (needed.GetType() == type)
                component = needed;
            else
                EngineObject.DestroyNow(needed);
        }
        if (gone)
        {
            if (component is null)
                Fault(e, $"'{o.Name}' has no {name} to remove");
            else
                EngineObject.DestroyNow(component);
            return;
        }
        component ??= o.Create(type);
        taken.Add(component);
        // Without the attribute the present state stays, so a component that is switched off in
        // the template remains so.
        component.SetEnabledSilently(Flag(e, "enabled", component.Enabled));
        // Its fields are read in FillAll, when the objects they may refer to exist.
        fields.Add((e, component, o));
    }

    /// <summary>
    /// Reads simple values from attributes, and lists and records from child elements. It serves
    /// components, records and lone targets alike; what it skips are the words that the format
    /// itself uses.
    /// </summary>
    void Fill(XElement e, object target, SceneObject? owner)
    {
        foreach (var a in e.Attributes())
        {
            if (target is Component ? a.Name.LocalName is "enabled" or "gone" : a.Name.LocalName is "is" or "none")
                continue;
            if (FieldOf(target, a.Name.LocalName, a) is not { } field)
                continue;
            bool isGood = FieldValue.TryParse(
                field.Type,
                a.Value,
                (Type t, string r, out string? f) => Resolve(t, r, owner, out f),
                out object? value,
                out string? fault
            );
            // A list with some bad entries is still set with what could be read, and the fault is
            // told as well.
            if (isGood || value is IList)
                Set(field, target, value, a);
            if (!isGood)
                Fault(a, $"{target.GetType().Name}.{field.Name}: {fault}");
        }
        foreach (var part in e.Elements())
        {
            if (FieldOf(target, part.Name.LocalName, part) is not { } field)
                continue;
            // A written list replaces the old one as a whole; nothing is added to the items of a
            // template.
            if (Fields.ItemOf(field.Type) is { } item)
                Set(field, target, ReadList(part, field.Type, item, owner), part);
            else
            {
                if (RecordClass(part, field.Type) is not { } type)
                    continue;
                // A record of the same class is filled further, so that fields not written here
                // keep their values. Another class, or an empty field, calls for a new record.
                if ((field.Get(target) is { } old && old.GetType() == type ? old : New(type, part)) is not { } record)
                    continue;
                FillRecord(part, record, owner);
                // Needed even for a record that was there before: a struct was filled in its box,
                // and the field does not see that until it is set.
                Set(field, target, record, part);
            }
        }
    }

    /// <summary>
    /// Inner records are finished before the outer one, so its hook finds them complete. Components
    /// it refers to may still wait for their fields.
    /// </summary>
    void FillRecord(XElement e, object record, SceneObject? owner)
    {
        Fill(e, record, owner);
        if (record is IAfterRead hook)
            Guarded.Call(hook.AfterRead, owner ?? record);
    }

    /// <summary>The field's own class, or the subclass that the element names.</summary>
    Type? RecordClass(XElement e, Type type) => e.Attribute("is") is { } name ? ClassOf(name.Value, type, name, type.Name) : type;

    void Set(AuthoredField field, object target, object? value, object at)
    {
        try
        {
            field.Set(target, value);
        }
        catch (Exception e)
        {
            // Reflection wraps what a setter throws, so the inner message tells more than the
            // outer one.
            Fault(at, $"{target.GetType().Name}.{field.Name}: {e.InnerException?.Message ?? e.Message}");
        }
    }

    object ReadList(XElement part, Type type, Type item, SceneObject? owner)
    {
        List<object?> items = [];
        foreach (var entry in part.Elements())
        {
            if (entry.Name.LocalName != "item")
            {
                Fault(entry, $"a list holds items, not '{entry.Name}'");
                continue;
            }
            // An empty item keeps its place in the list, unlike a faulty one, which is left out:
            // of three values with a bad second, two remain.
            if (Flag(entry, "none", false))
            {
                items.Add(null);
                continue;
            }
            // The short form for simple items. A record with a field of its own called "value" is
            // read as a record, and the attribute fills that field.
            if (entry.Attribute("value") is { } written && !(Fields.IsRecord(item) && Fields.Find(item, "value") is not null))
            {
                if (
                    FieldValue.TryParse(
                        item,
                        written.Value,
                        (Type t, string r, out string? f) => Resolve(t, r, owner, out f),
                        out object? value,
                        out string? fault
                    )
                )
                    items.Add(value);
                else
                    Fault(written, fault!);
                continue;
            }
            // A list of lists: the entry's own children are the items of the inner list.
            if (Fields.ItemOf(item) is { } inner)
            {
                items.Add(ReadList(entry, item, inner, owner));
                continue;
            }
            if (RecordClass(entry, item) is not { } kind || New(kind, entry) is not { } record)
                continue;
            FillRecord(entry, record, owner);
            items.Add(record);
        }
        return FieldValue.ListOf(type, item, items);
    }

    object? New(Type type, XElement at)
    {
        if (Fields.IsRecord(type) && !type.IsAbstract)
            try
            {
                // Also takes a non-public constructor. If there is none without parameters, the
                // exception leads on to the fault below.
                return Activator.CreateInstance(type, true);
            }
            catch (MissingMethodException) { }
        Fault(at, $"a {type.Name} cannot be written here");
        return null;
    }

    /// <summary>
    /// Null means that the fault is told already and the caller only has to skip the entry.
    /// </summary>
    AuthoredField? FieldOf(object target, string name, object at)
    {
        var field = Fields.Find(target.GetType(), name);
        if (field is null)
            Fault(at, $"{target.GetType().Name} has no field '{name}'");
        return field;
    }

    /// <summary>"#Name/Child", "#" own object, "#./Child" below it, "#Cup[2]" its second of that type.</summary>
    object? Resolve(Type type, string reference, SceneObject? owner, out string? fault)
    {
        fault = null;
        string path = reference[1..];
        int index = 1;
        // "Cup[2]" has its bracket at 3, so the one character from 4 on is read as 2 and the path
        // becomes "Cup". Brackets without a number stay part of the name.
        if (
            path.EndsWith(']')
            && path.LastIndexOf('[') is >= 0 and var open
            && int.TryParse(path.AsSpan(open + 1, path.Length - open - 2), out int n)
        )
        {
            index = n;
            path = path[..open];
        }
        SceneObject? o;
        if (path.Length == 0 || path == ".")
            o = owner;
        else if (path.StartsWith("./"))
            o = owner?.Child(path[2..]);
        else
        {
            // Only the first name is looked up in the document; the rest is a path below that
            // object, so "Table/Leg/Foot" finds "Table" and asks it for "Leg/Foot".
            int slash = path.IndexOf('/');
            string first = slash < 0 ? path : path[..slash];
            if (!names.TryGetValue(first, out o))
            {
                fault = $"there is no object '{first}'";
                return null;
            }
            if (o is null)
            {
                fault = $"several objects are named '{first}'";
                return null;
            }
            if (slash > 0)
                o = o.Child(path[(slash + 1)..]);
        }
        if (o is null)
        {
            fault = $"'{reference}' leads nowhere";
            return null;
        }
        // Holds for a field of type SceneObject or of one of its base classes; the index plays no
        // part then.
        if (type.IsAssignableFrom(typeof(SceneObject)))
            return o;
        // The index goes down only for components that fit, so [2] passes over the first of them.
        // With [0] or a number too high, none is found and the fault follows.
        foreach (var component in o.components)
            if (type.IsInstanceOfType(component) && --index == 0)
                return component;
        fault = $"'{reference}' has no {type.Name}";
        return null;
    }

    static void FindDefaultsBelow(SceneObject o)
    {
        foreach (var component in o.components)
            FindDefaults(component, o);
        foreach (var child in o.children)
            FindDefaultsBelow(child);
    }

    /// <summary>
    /// Fills the fields that are to be found rather than written. A value that is alive stays, and
    /// where nothing fits, the field is left as it is without a fault.
    /// </summary>
    static void FindDefaults(object target, SceneObject owner)
    {
        foreach (var field in Fields.Found(target.GetType()))
        {
            if (EngineObject.Alive(field.Get(target)))
                continue;
            object? found = null;
            if (field.Type == typeof(SceneObject))
                found = owner;
            else if (field.Find == FindIn.Children)
                found = Below(owner, field.Type, target);
            else
                for (var o = owner; o is not null && found is null; o = field.Find == FindIn.Parents ? o.Parent : null)
                    found = Beside(o, field.Type, target);
            if (found is not null)
                field.Set(target, found);
        }
    }

    /// <summary>
    /// The asking component is passed over, or a field of its own class would find itself.
    /// </summary>
    static Component? Beside(SceneObject o, Type type, object asking) =>
        o.components.Find(c => type.IsInstanceOfType(c) && !ReferenceEquals(c, asking));

    /// <summary>
    /// Goes down each child to the end before the next one, so a deep component under the first
    /// child is found before a shallow one under the second.
    /// </summary>
    static Component? Below(SceneObject o, Type type, object asking)
    {
        if (Beside(o, type, asking) is { } own)
            return own;
        foreach (var child in o.children)
            if (Below(child, type, asking) is { } found)
                return found;
        return null;
    }

    void Fault(object at, string what) => Faults.Report(file, at, what);
}
