using System.Globalization;

namespace Corvel.Extensions;

static class Need
{
    public static void Alive(EngineObject? x, string name)
    {
        if (x == null)
            throw new ArgumentNullException(name);
    }
}

public static class BoundsExtensions
{
    public static bool Contains(this Box self, Box other) =>
        self.Contains(other.Center - other.Extents) && self.Contains(other.Center + other.Extents);

    public static Vector3 GetRandomPoint(this Box self) =>
        new(
            Random.Range(self.Center.X - self.Extents.X, self.Center.X + self.Extents.X),
            Random.Range(self.Center.Y - self.Extents.Y, self.Center.Y + self.Extents.Y),
            Random.Range(self.Center.Z - self.Extents.Z, self.Center.Z + self.Extents.Z)
        );

    public static float GetVolume(this Box self) => 2 * self.Extents.X * (2 * self.Extents.Y) * (2 * self.Extents.Z);
}

public static class MaterialExtensions
{
    public static void SetSrcBlendMode(this Material self, BlendFactor factor)
    {
        Need.Alive(self, nameof(self));
        self.SetInt("_SrcBlend", (int)factor);
    }

    public static void SetDstBlendMode(this Material self, BlendFactor factor)
    {
        Need.Alive(self, nameof(self));
        self.SetInt("_DstBlend", (int)factor);
    }
}

public static class ObjectExtensions
{
    public static void Destroy(this EngineObject self)
    {
        Need.Alive(self, nameof(self));
        if (App.IsRunning)
            EngineObject.Destroy(self);
        else
            EngineObject.DestroyNow(self);
    }

    public static string GetNameWithoutClone(this EngineObject self)
    {
        Need.Alive(self, nameof(self));
        return string.IsNullOrEmpty(self.Name) ? self.Name : self.Name.Replace("(Clone)", "");
    }

    public static string ToStringInvariant(this object? self) => string.Format(CultureInfo.InvariantCulture, "{0}", self);
}

public static class RectTransformExtensions
{
    /// <summary>Sets the size; the anchors stay.</summary>
    public static void SetSize(this WidgetRect self, Vector2 size)
    {
        Need.Alive(self, nameof(self));
        self.SetSize(0, size.X);
        self.SetSize(1, size.Y);
    }

    public static void SetSizeWithCurrentAnchors(this WidgetRect self, Vector2 size) => self.SetSize(size);
}

public static class SceneExtensions
{
    public static bool TryGetRootComponent<T>(this Scene self, out T? component)
        where T : class
    {
        component = null;
        foreach (var root in self.Roots)
            if (root != null && (component = root.Get<T>()) is not null)
                return true;
        return false;
    }

    public static T? FindRootComponent<T>(this Scene self)
        where T : class => self.TryGetRootComponent(out T? found) ? found : null;
}
