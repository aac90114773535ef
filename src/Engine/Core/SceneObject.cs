using System.Collections.Concurrent;
using System.Reflection;

namespace Corvel.Engine;

[Flags]
public enum HideFlags
{
    None,
    HideInHierarchy = 1,
    HideInInspector = 2,
    DontSave = 52,
    NotEditable = 8,
    HideAndDontSave = 61,
}

/// <summary>A named place in a scene's tree that components give meaning to.</summary>
public sealed class SceneObject : EngineObject
{
    internal readonly List<Component> components = [];
    internal readonly List<SceneObject> children = [];
    internal Transform transform = null!;
    Scene? scene; // of the root
    bool active = true;
    int layer;

    /// <summary>An empty object at the origin, as a root of the active scene.</summary>
    public SceneObject(string name = "")
        : this(name, null, true) { }

    public SceneObject(string name, params Type[] components)
        : this(name, null, true)
    {
        foreach (var type in components)
            Add(type);
    }

    /// <summary>An object below another one. Without a parent it is part of no scene, and wakes only when it is moved into one.</summary>
    public SceneObject(string name, SceneObject? parent)
        : this(name, parent, false) { }

    SceneObject(string name, SceneObject? parent, bool asRoot)
    {
        Name = name;
        Create(typeof(Transform));
        if (asRoot)
            Scenes.Current.Adopt(this);
        else if (parent is not null)
            Attach(parent, parent.children.Count);
        if (ActiveInScene)
            WakeAll();
    }

    public override bool IsDoomed
    {
        get
        {
            for (var o = this; o is not null; o = o.Parent)
                if (o.IsDestroyed || o.Marked)
                    return true;
            return false;
        }
    }

    public Transform Transform
    {
        get
        {
            CheckAlive();
            return transform;
        }
    }
    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<Component> Components => components;

    /// <summary>The scene of its root; none for templates.</summary>
    public Scene? Scene
    {
        get
        {
            var o = this;
            while (o.Parent is { } p)
                o = p;
            return o.scene;
        }
        internal set => scene = value;
    }
    public string Tag { get; set; } = "Untagged";
    public HideFlags HideFlags { get; set; }

    public int Layer
    {
        get => layer;
        set
        {
            if (layer == value)
                return;
            layer = value;
            Scenes.TreeVersion++;
        }
    }

    public void SetLayer(int layer, bool below)
    {
        Layer = layer;
        if (below)
            foreach (var child in children)
                child.SetLayer(layer, true);
    }

    /// <summary>Its own switch; it shows only when all above are on too.</summary>
    public bool Active
    {
        get => active;
        set
        {
            CheckAlive();
            if (active == value)
                return;
            active = value;
            UpdateActive();
        }
    }

    public bool ActiveInScene { get; private set; }

    [Callable]
    public void Activate() => Active = true;

    [Callable]
    public void Deactivate() => Active = false;

    // --- components

    /// <summary>Adds what the class needs, then the class; it has woken when the call returns, if the object is active.</summary>
    public T Add<T>()
        where T : Component => (T)Add(typeof(T));

    public Component Add(Type type)
    {
        CheckAlive();
        using var lease = Pooled<Component>.Borrow(out var before);
        before.AddRange(components);
        var component = Create(type);
        if (!ActiveInScene)
            return component;
        using var lease2 = Pooled<Component>.Borrow(out var added);
        foreach (var c in components)
            if (!before.Contains(c))
                added.Add(c); // the others may still wait for their turn
        foreach (var c in added)
        {
            if (ActiveInScene)
                c.Wake();
            c.Sync();
        }
        return component;
    }

    static readonly ConcurrentDictionary<Type, Type[]> needs = [];

    internal static Type[] NeedsOf(Type type) =>
        needs.GetOrAdd(type, static type => [.. type.GetCustomAttributes<NeedsAttribute>(true).SelectMany(n => n.Types)]);

    /// <summary>Adds without waking: the caller wakes the finished tree.</summary>
    internal Component Create(Type type)
    {
        foreach (var needed in NeedsOf(type))
            if (!needed.IsAbstract && !components.Exists(needed.IsInstanceOfType))
                (NeededOnly ??= []).Add(Create(needed));
        if (typeof(Transform).IsAssignableFrom(type) && transform is not null)
        {
            if (type.IsInstanceOfType(transform))
                return transform;
            return ReplaceTransform(type);
        }
        return CreateAlone(type);
    }

    internal Component CreateAlone(Type type)
    {
        var component = (Component)Activator.CreateInstance(type, true)!;
        component.owner = this;
        component.Kinds = FrameLists.Of(type);
        components.Add(component);
        if (component is Transform t)
            transform = t;
        component.place = transform;
        if (component is Renderer)
            Scenes.TreeVersion++;
        return component;
    }

    /// <summary>Components that others needed while a document was read; their own elements fill them later.</summary>
    internal List<Component>? NeededOnly;

    Transform ReplaceTransform(Type type)
    {
        var next = (Transform)Activator.CreateInstance(type, true)!;
        next.owner = this;
        next.Kinds = FrameLists.Of(type);
        next.ParentPlace = transform.ParentPlace;
        next.Below = transform.Below;
        foreach (var child in children)
            child.transform.ParentPlace = next;
        next.TakePlace(transform);
        var old = transform;
        components[components.IndexOf(old)] = transform = next;
        foreach (var component in components)
            component.place = next;
        old.Gone();
        next.Dirty = false;
        next.Changed();
        next.Rehome(true);
        Scenes.TreeVersion++;
        if (!ActiveInScene)
            return next;
        next.Wake();
        next.Sync();
        return next;
    }

    internal void Forget(Component component)
    {
        components.Remove(component);
        if (component is Renderer)
            Scenes.TreeVersion++;
    }

    public T? Get<T>()
        where T : class
    {
        CheckAlive();
        foreach (var c in components)
            if (c is T found && !c.IsDestroyed)
                return found;
        return null;
    }

    public Component? Get(Type type)
    {
        CheckAlive();
        foreach (var c in components)
            if (type.IsInstanceOfType(c) && !c.IsDestroyed)
                return c;
        return null;
    }

    /// <summary>The first component of that type on this object or below it; on inactive ones only if `inactive` is set.</summary>
    public T? GetInChildren<T>(bool inactive = false)
        where T : class
    {
        CheckAlive();
        if (!inactive && !ActiveInScene)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.GetInChildren<T>(inactive) is { } found)
                return found;
        return null;
    }

    /// <summary>The first component of that type on this object or above it.</summary>
    public T? GetInParents<T>(bool inactive = false)
        where T : class
    {
        for (var o = this; o is not null; o = o.Parent)
            if ((inactive || o.ActiveInScene) && o.Get<T>() is { } found)
                return found;
        return null;
    }

    public List<T> GetAll<T>()
        where T : class
    {
        List<T> found = [];
        GetAll(found);
        return found;
    }

    public List<T> GetAllInChildren<T>(bool inactive = false)
        where T : class
    {
        List<T> found = [];
        GetAllInChildren(found, inactive);
        return found;
    }

    /// <summary>Adds to a list that the caller keeps.</summary>
    public void GetAll<T>(List<T> found)
        where T : class
    {
        CheckAlive();
        foreach (var c in components)
            if (c is T t && !c.IsDestroyed)
                found.Add(t);
    }

    public void GetAllInChildren<T>(List<T> found, bool inactive = false)
        where T : class
    {
        if (!inactive && !ActiveInScene)
            return;
        GetAll(found);
        foreach (var child in children)
            child.GetAllInChildren(found, inactive);
    }

    // --- the tree

    /// <summary>By path, "A/B/C", exact case; inactive ones too.</summary>
    public SceneObject? Child(string path)
    {
        CheckAlive();
        var o = this;
        foreach (var part in path.AsSpan().Split('/'))
        {
            var name = path.AsSpan()[part];
            SceneObject? next = null;
            foreach (var child in o.children)
                if (name.SequenceEqual(child.Name))
                {
                    next = child;
                    break;
                }
            if (next is null)
                return null;
            o = next;
        }
        return o;
    }

    public int SiblingIndex
    {
        get => (Parent?.children ?? scene?.roots)?.IndexOf(this) ?? 0;
        set
        {
            if ((Parent?.children ?? scene?.roots) is not { } list)
                return;
            list.Remove(this);
            list.Insert(Numbers.Clamp(value, 0, list.Count), this);
            Scenes.TreeVersion++;
            Parent?.TellChildrenChanged();
        }
    }

    /// <summary>Moves the tree below another object, or to the root of its scene.</summary>
    public void MoveUnder(SceneObject? parent, bool keepWorld = true, int index = -1)
    {
        CheckAlive();
        if (parent is { IsDestroyed: true })
            throw new DestroyedObjectException(nameof(SceneObject), parent.Name);
        if (ReferenceEquals(parent, Parent))
        {
            if (index >= 0)
                SiblingIndex = index;
            return;
        }
        if (parent?.transform.IsUnder(transform) == true)
            throw new ArgumentException($"'{Name}' cannot move below itself.", nameof(parent));
        if (keepWorld)
            transform.Rebase(Parent?.transform, parent?.transform);
        var home = Scene;
        var old = Parent;
        bool was = ActiveInScene;
        Detach();
        if (parent is not null)
            Attach(parent, index < 0 ? parent.children.Count : index);
        else
            home?.Adopt(this);
        transform.Dirty = false;
        transform.Changed();
        transform.Rehome(keepWorld);
        Settle(was);
        old?.TellChildrenChanged();
        parent?.TellChildrenChanged();
    }

    /// <summary>Lets the object outlive its scene, with all below it; it leaves its parent for that.</summary>
    public void Keep() => MoveTo(Scenes.Kept);

    public void MoveTo(Scene target)
    {
        CheckAlive();
        bool was = ActiveInScene;
        if (Parent is not null)
            transform.Rebase(Parent.transform, null);
        Detach();
        target.Adopt(this);
        transform.Dirty = false;
        transform.Changed();
        transform.Rehome(true);
        Settle(was);
    }

    /// <summary>Tells the components of a moved tree when its new parent has switched it on or off.</summary>
    void Settle(bool wasActive)
    {
        if (ActiveInScene != wasActive)
            WakeAll();
        else
            UpdateActive();
    }

    internal void Attach(SceneObject parent, int index)
    {
        Parent = parent;
        transform.ParentPlace = parent.transform;
        parent.transform.Below++;
        parent.children.Insert(Math.Min(index, parent.children.Count), this);
        Scenes.TreeVersion++;
        SetActiveFlags(parent.ActiveInScene);
    }

    internal void Detach()
    {
        if (Parent is not null)
        {
            if (Parent.children.Remove(this))
                Parent.transform.Below--;
            transform.ParentPlace = null;
        }
        else
            scene?.roots.Remove(this);
        Parent = null;
        scene = null;
        Scenes.TreeVersion++;
    }

    internal void TellChildrenChanged()
    {
        if (!ActiveInScene)
            return;
        for (int i = 0; i < components.Count; i++)
            Guarded.Call(components[i], static c => c.OnChildrenChanged());
    }

    // --- activity

    internal void UpdateActive()
    {
        bool above = Parent?.ActiveInScene ?? scene is not null;
        if (SetActiveFlags(above))
            WakeAll();
    }

    /// <summary>Notes in the whole tree whether it is active, before any component is told.</summary>
    internal bool SetActiveFlags(bool above)
    {
        bool now = above && active;
        if (now == ActiveInScene)
            return false;
        ActiveInScene = now;
        Scenes.TreeVersion++;
        if (!now)
            for (int i = 0; i < components.Count; i++)
                components[i].StopAllRoutines();
        for (int i = 0; i < children.Count; i++)
            children[i].SetActiveFlags(now); // the ends of routines may change the tree
        return true;
    }

    /// <summary>Wakes what has not woken, then brings the running state in line: parents first, in order.</summary>
    internal void WakeAll()
    {
        using var lease = Pooled<Component>.Borrow(out var own);
        own.AddRange(components);
        foreach (var c in own)
        {
            if (ActiveInScene)
                c.Wake(); // an earlier one may have switched the object off
            c.Sync();
        }
        if (children.Count == 0)
            return;
        using var lease2 = Pooled<SceneObject>.Borrow(out var below);
        below.AddRange(children);
        foreach (var child in below)
            if (!child.IsDestroyed)
                child.WakeAll();
    }

    // --- the end

    private protected override void Remove()
    {
        using var lease = Pooled<Component>.Borrow(out var all);
        Gather(all);
        foreach (var c in all)
        {
            c.Dying = true;
            c.Sync();
        }
        foreach (var c in all)
            c.EndWoken();
        var parent = Parent;
        Detach();
        MarkGone();
        parent?.TellChildrenChanged();
    }

    void Gather(List<Component> all)
    {
        foreach (var c in components)
            if (!c.Dying)
                all.Add(c);
        foreach (var child in children)
            if (!child.Dying)
                child.Gather(all);
    }

    void MarkGone()
    {
        ActiveInScene = false;
        Dying = true;
        foreach (var c in components)
            c.Gone();
        foreach (var child in children)
            child.MarkGone();
        IsDestroyed = true;
        components.Clear(); // who still holds one of the tree holds no more than that one, and none of its pictures
        children.Clear();
        Parent = null;
        transform.ParentPlace = null;
    }

    // --- finding

    /// <summary>The first active object of that name, in load order, then tree order.</summary>
    public static SceneObject? Find(string name)
    {
        static SceneObject? In(SceneObject o, string name)
        {
            if (!o.ActiveInScene)
                return null;
            if (o.Name == name)
                return o;
            foreach (var child in o.children)
                if (In(child, name) is { } found)
                    return found;
            return null;
        }
        foreach (var scene in Scenes.AllWithKept)
        foreach (var root in scene.roots)
            if (In(root, name) is { } found)
                return found;
        return null;
    }

    /// <summary>Live components on active objects, in load order, then tree order.</summary>
    public static List<T> FindAll<T>(bool inactive = false)
        where T : class
    {
        List<T> found = [];
        foreach (var scene in Scenes.AllWithKept)
        foreach (var root in scene.roots)
            root.GetAllInChildren(found, inactive);
        return found;
    }

    public static T? FindFirst<T>(bool inactive = false)
        where T : class
    {
        foreach (var scene in Scenes.AllWithKept)
        foreach (var root in scene.roots)
            if (root.GetInChildren<T>(inactive) is { } found)
                return found;
        return null;
    }

    public static List<SceneObject> FindByTag(string tag)
    {
        static void In(SceneObject o, string tag, List<SceneObject> found)
        {
            if (!o.ActiveInScene)
                return;
            if (o.Tag == tag)
                found.Add(o);
            foreach (var child in o.children)
                In(child, tag, found);
        }
        List<SceneObject> found = [];
        foreach (var scene in Scenes.AllWithKept)
        foreach (var root in scene.roots)
            In(root, tag, found);
        return found;
    }
}
