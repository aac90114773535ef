namespace Corvel.Engine;

/// <summary>Something on the screen that a script names: by its path "A/B", by its number among those of that path, with an offset.</summary>
sealed record ScriptTarget(string Path, int Number, Vector2 Offset)
{
    const string Copied = "(Clone)";

    /// <summary>The first active object whose own name and, in order, names above it are those of the path.</summary>
    public static SceneObject? Find(string path, int number = 1)
    {
        string[] names = path.Split('/');
        List<SceneObject> found = [];
        foreach (var scene in Scenes.AllWithKept)
        foreach (var root in scene.Roots)
            Collect(root, names, found);
        return number <= found.Count ? found[number - 1] : null;
    }

    static void Collect(SceneObject o, string[] names, List<SceneObject> found)
    {
        if (!o.ActiveInScene)
            return;
        if (IsNamed(o, names[^1]))
        {
            int left = names.Length - 2;
            for (var above = o.Parent; above is not null && left >= 0; above = above.Parent)
                if (IsNamed(above, names[left]))
                    left--;
            if (left < 0)
                found.Add(o);
        }
        foreach (var child in o.Children)
            Collect(child, names, found);
    }

    static bool IsNamed(SceneObject o, string name) =>
        o.Name == name
        || o.Name.Length == name.Length + Copied.Length
            && o.Name.StartsWith(name, StringComparison.Ordinal)
            && o.Name.EndsWith(Copied, StringComparison.Ordinal);

    /// <summary>Its place in screen points; none, and why, while it cannot be touched.</summary>
    public Vector2? Place(out string why)
    {
        why = "";
        if (Path.Length == 0)
            return Offset;
        if (Find(Path, Number) is not { } o)
        {
            why = $"there is no active '{Path}'{(Number > 1 ? $" #{Number}" : "")}";
            return null;
        }
        return PlaceOf(o, Offset, Path, out why);
    }

    public static Vector2? PlaceOf(SceneObject o, Vector2 offset, string name, out string why)
    {
        why = "";
        foreach (var finder in Finders)
            if (finder(o) is { } own)
                return own + offset;
        var middle = MiddleOf(o);
        var cameras = Camera.AllEnabled;
        for (int i = cameras.Count - 1; i >= 0; i--) // the topmost picture that shows it
        {
            var camera = cameras[i];
            if (camera.Target != null || !camera.Mask.Has(o.Layer))
                continue;
            var at = (Vector2)camera.WorldToScreen(middle) + offset;
            if (camera.ScreenRect.Contains(at))
                return at;
            why = $"'{name}' lies outside the picture, at {at.X:0},{at.Y:0}";
        }
        if (why.Length == 0)
            why = $"no camera shows '{name}'";
        return null;
    }

    /// <summary>Areas that draw without cameras answer for their own objects.</summary>
    internal static readonly List<Func<SceneObject, Vector2?>> Finders = [];

    /// <summary>What a finger would aim at: the shape that takes it, else the picture.</summary>
    static Vector3 MiddleOf(SceneObject o)
    {
        if (o.Get<Collider>() is { Enabled: true } own)
            return own.Bounds.Center;
        if (o.Get<Renderer>() is { } drawn)
            return drawn.Bounds.Center;
        if (o.GetInChildren<Collider>() is { } inner)
            return inner.Bounds.Center;
        return o.GetInChildren<Renderer>() is { } part ? part.Bounds.Center : o.Transform.Position;
    }

    public override string ToString() => Path.Length == 0 ? $"{Offset.X:0},{Offset.Y:0}" : Path;
}
