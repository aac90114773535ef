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

/// <summary>Screen conversions that hold whatever the camera draws into.</summary>
public static class CameraExtensions
{
    public static Area GetPixelRectInvariant(this Camera self)
    {
        Need.Alive(self, nameof(self));
        return self.ScreenRect;
    }

    public static float GetAspectInvariant(this Camera self) => self.GetPixelRectInvariant() is var r ? r.Width / r.Height : 0;

    public static Vector3 ScreenToViewportPointInvariant(this Camera self, Vector3 point)
    {
        var r = self.GetPixelRectInvariant();
        return new Vector3((point.X - r.X) / r.Width, (point.Y - r.Y) / r.Height, point.Z);
    }

    public static Vector3 ViewportToScreenPointInvariant(this Camera self, Vector3 point)
    {
        var r = self.GetPixelRectInvariant();
        return new Vector3(r.X + point.X * r.Width, r.Y + point.Y * r.Height, point.Z);
    }

    public static Vector3 ScreenToWorldPointInvariant(this Camera self, Vector3 point) =>
        self.ViewportToWorld(self.ScreenToViewportPointInvariant(point));

    public static Vector3 WorldToScreenPointInvariant(this Camera self, Vector3 point) =>
        self.ViewportToScreenPointInvariant(self.WorldToViewport(point));

    public static Ray ScreenPointToRayInvariant(this Camera self, Vector2 point) =>
        self.ViewportRay(self.ScreenToViewportPointInvariant(new Vector3(point.X, point.Y)));
}

public static class ComponentExtensions
{
    /// <summary>Always encloses the world's origin.</summary>
    public static Box GetCompositeRendererBounds(this Component self, bool includeChildren = false, bool includeInactive = false)
    {
        Need.Alive(self, nameof(self));
        using var lease = Pooled<Renderer>.Borrow(out var renderers);
        if (includeChildren)
            self.Owner.GetAllInChildren(renderers, includeInactive);
        else
            self.Owner.GetAll(renderers);
        Box box = default;
        foreach (var renderer in renderers)
            box.Enclose(renderer.Bounds);
        return box;
    }
}

public static class EventSystemExtensions
{
    /// <summary>The whole way of a finger that drags the object, without a place.</summary>
    public static void SimulateDragAndDrop(this WidgetEvents self, SceneObject gameObject)
    {
        Need.Alive(self, nameof(self));
        Need.Alive(gameObject, nameof(gameObject));
        var drag = new PointerEvent { Dragged = gameObject, IsDragging = true };
        var handlers = gameObject.GetAll<IDragged>();
        foreach (var handler in handlers)
            handler.OnDragBegan(drag);
        foreach (var handler in handlers)
            handler.OnDragged(drag);
        foreach (var handler in handlers)
            handler.OnDragEnded(drag);
    }
}

public static class GameObjectExtensions
{
    public static T GetOrAddComponent<T>(this SceneObject self)
        where T : Component
    {
        Need.Alive(self, nameof(self));
        return self.Get<T>() ?? self.Add<T>();
    }

    public static T GetOrAddComponent<T>(this Component self)
        where T : Component
    {
        Need.Alive(self, nameof(self));
        return self.Owner.GetOrAddComponent<T>();
    }

    public static void ChangeLayersRecursively(this SceneObject self, string layerName) =>
        self.ChangeLayersRecursively(Layers.ByName(layerName));

    public static void ChangeLayersRecursively(this SceneObject self, int layer)
    {
        Need.Alive(self, nameof(self));
        self.SetLayer(layer, true);
    }

    public static void SetLayer(this SceneObject self, string layerName, bool isRecursive)
    {
        Need.Alive(self, nameof(self));
        self.SetLayer(Layers.ByName(layerName), isRecursive);
    }

    public static void SetHideFlags(this SceneObject self, HideFlags flags, bool isRecursive = false)
    {
        Need.Alive(self, nameof(self));
        self.HideFlags = flags;
        if (isRecursive)
            foreach (var child in self.Children)
                child.SetHideFlags(flags, true);
    }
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

public static class MeshExtensions
{
    public static Mesh MirrorU(this Mesh self, int startChannel = 0, int endChannel = 0)
    {
        Need.Alive(self, nameof(self));
        if (startChannel is < 0 or > 7)
            throw new ArgumentOutOfRangeException(nameof(startChannel));
        if (endChannel is < 0 or > 7)
            throw new ArgumentOutOfRangeException(nameof(endChannel));
        var copy = EngineObject.Copy(self);
        using var lease = Pooled<Vector2>.Borrow(out var uvs);
        for (int channel = startChannel; channel <= endChannel; channel++)
        {
            copy.GetUv(channel, uvs);
            for (int i = 0; i < uvs.Count; i++)
                uvs[i] = new Vector2(1 - uvs[i].X, uvs[i].Y);
            if (uvs.Count > 0)
                copy.SetUv(channel, uvs);
        }
        return copy;
    }

    public static void SetVertexColors(this Mesh self, Color color)
    {
        Need.Alive(self, nameof(self));
        self.Fill(color);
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
    /// <summary>The anchors stay.</summary>
    public static void SetSize(this WidgetRect self, Vector2 size)
    {
        self.SetSize(0, size.X);
        self.SetSize(1, size.Y);
    }

    public static void SetSizeWithCurrentAnchors(this WidgetRect self, Vector2 size) => self.SetSize(size);
}

public static class RendererExtensions
{
    public static void AddSharedMaterials(this Renderer self, IList<Material> materials)
    {
        Need.Alive(self, nameof(self));
        ArgumentNullException.ThrowIfNull(materials);
        using var lease = Pooled<Material>.Borrow(out var all);
        all.AddRange(self.SharedMaterials);
        foreach (var material in materials)
            if (!all.Contains(material))
                all.Add(material);
        self.SharedMaterials = [.. all];
    }

    public static void RemoveSharedMaterials(this Renderer self, IList<Material> materials)
    {
        Need.Alive(self, nameof(self));
        ArgumentNullException.ThrowIfNull(materials);
        using var lease = Pooled<Material>.Borrow(out var all);
        all.AddRange(self.SharedMaterials);
        foreach (var material in materials)
            all.Remove(material);
        self.SharedMaterials = [.. all];
    }
}

public static class RenderTextureExtensions
{
    public static void Clear(
        this TargetTexture self,
        bool clearDepth = true,
        bool clearColor = true,
        Color backgroundColor = default,
        float depth = 1
    )
    {
        Need.Alive(self, nameof(self));
        if (clearColor)
            Paint.Clear(self, backgroundColor);
    }

    public static Texture ToTexture2D(this TargetTexture self, bool mipChain = true)
    {
        Need.Alive(self, nameof(self));
        return self.Read(new AreaInt(0, 0, self.PixelWidth, self.PixelHeight), mipChain);
    }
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

public static class Texture2DExtensions
{
    static void Check(Texture self, int mipLevel)
    {
        Need.Alive(self, nameof(self));
        if (mipLevel < 0 || mipLevel >= self.MipLevels)
            throw new ArgumentOutOfRangeException(nameof(mipLevel));
    }

    public static HashSet<Color> GetPalette(this Texture self, int mipLevel = 0)
    {
        Check(self, mipLevel);
        return [.. self.GetColors(mipLevel)];
    }

    public static HashSet<Color32> GetPalette32(this Texture self, int mipLevel = 0)
    {
        Need.Alive(self, nameof(self));
        if (!self.IsReadable)
            throw new ArgumentException("self");
        Check(self, mipLevel);
        return [.. self.GetColors32(mipLevel)];
    }

    public static Sprite ToSprite(this Texture self)
    {
        Need.Alive(self, nameof(self));
        return new Sprite(self);
    }

    public static void WriteFile(this Texture self, string path, Func<Texture, byte[]?> encoder)
    {
        Need.Alive(self, nameof(self));
        ArgumentNullException.ThrowIfNull(path);
        ArgumentNullException.ThrowIfNull(encoder);
        if (encoder(self) is { } bytes)
            SafeFile.Write(path, bytes);
    }
}

public static class TransformExtensions
{
    public static void FindChildrenByName(this Transform self, List<Transform> found, string name, bool ignoreCase = false)
    {
        if (
            self.Name.Contains(name, ignoreCase ? StringComparison.InvariantCultureIgnoreCase : StringComparison.InvariantCulture)
            || self.Name.Contains(name, ignoreCase ? StringComparison.CurrentCultureIgnoreCase : StringComparison.CurrentCulture)
        )
            found.Add(self);
        for (int i = 0; i < self.ChildCount; i++)
            self.Child(i).FindChildrenByName(found, name, ignoreCase);
    }

    public static string GetRelativePath(this Transform self, Transform? root = null)
    {
        Need.Alive(self, nameof(self));
        string path = self.Name;
        for (var t = self.Parent; t is not null && !ReferenceEquals(t, root); t = t.Parent)
            path = t.Name + "/" + path;
        return path;
    }

    public static void ResetLocalValues(this Transform self)
    {
        self.LocalScale = Vector3.One;
        self.LocalPosition = Vector3.Zero;
        self.LocalEuler = Vector3.Zero;
    }

    public static void SetIdentity(this Transform self)
    {
        Need.Alive(self, nameof(self));
        self.LocalScale = Vector3.One;
        self.PlaceLocally(Vector3.Zero, Quaternion.Identity);
    }

    public static void SetLossyScale(this Transform self, Vector3 scale)
    {
        Vector3 local = self.LocalScale;
        Vector3 world = self.WorldScale;
        self.LocalScale = new Vector3(scale.X * local.X / world.X, scale.Y * local.Y / world.Y, scale.Z * local.Z / world.Z);
    }
}
