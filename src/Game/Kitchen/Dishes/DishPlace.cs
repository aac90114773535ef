namespace Corvel.QZB;

/// <summary>Finds room for dishes that are of any size and have their origin anywhere.</summary>
static class DishPlace
{
    const float TallAbove = 1.15f;
    const string PlateAnchor = "PlateAnchor";
    const string Shadow = "Ground";
    const float DepthOfVessel = 0.1f; // of its width, from its lower edge to the middle of its foot
    const float HighestAbove = 1.4f;

    static readonly List<Renderer> s_parts = []; // of one dish; hints look at it in every frame

    /// <summary>Of all its parts, or of those of one layer.</summary>
    public static Box? SeenBounds(SceneObject dish, string layer = "", bool withShadow = true)
    {
        Box? seen = null;
        bool isShown = dish.Active;
        dish.Active = true; // what is hidden has no parts to be seen
        dish.GetAllInChildren(s_parts);
        foreach (var part in s_parts)
        {
            if (!IsSeen(part, layer) || !withShadow && part.Owner.Name == Shadow)
                continue;
            var all = seen ?? part.Bounds;
            all.Enclose(part.Bounds);
            seen = all;
        }
        s_parts.Clear();
        dish.Active = isShown;
        return seen;
    }

    static bool IsSeen(Renderer part, string layer) =>
        part.Enabled
        && part.SharedMaterial is not { Color.A: 0 }
        && part.Get<CorvelSprite>() is not { Alpha: 0 }
        && (layer.Length == 0 || part.Owner.Layer == Layers.ByName(layer));

    public static Vector3 MiddleOf(SceneObject dish) => SeenBounds(dish)?.Center ?? dish.Transform.Position;

    /// <summary>Seen now from elsewhere, it fills the same place until it moves on.</summary>
    public static void Cover(Box space, Transform dish)
    {
        if (SeenBounds(dish.Owner, withShadow: false) is not { Size: { X: > 0, Y: > 0 } } here)
            return;
        var growth = new Vector3(space.Size.X / here.Size.X, space.Size.Y / here.Size.Y, 1);
        var place = dish.Position;
        dish.Position = (space.Center - Vector3.Scale(here.Center - place, growth)).WithZ(place.Z);
        dish.LocalScale = Vector3.Scale(dish.LocalScale, growth);
    }

    /// <summary>
    /// All dishes are equally large here: a flat one fills the width, a high one stands out above. Their feet, or their plates, have their
    /// middle on the floor.
    /// </summary>
    public static void Present(Box space, SceneObject dish)
    {
        if (SeenBounds(dish) is not { } seen)
            return;
        float scale = MathF.Min(
            MathF.Sqrt(space.Size.X * space.Size.Y / (seen.Size.X * seen.Size.Y)),
            MathF.Min(space.Size.X / seen.Size.X, HighestAbove * space.Size.Y / seen.Size.Y)
        );
        var at = dish.Transform.Position;
        var fromFoot = (at - StandsAt(dish, seen)) * scale;
        dish.Transform.LocalScale = new Vector3(scale, scale, 1);
        dish.Transform.Position = (new Vector3(space.Center.X, space.Min.Y) + fromFoot).WithZ(at.Z);
    }

    static Vector3 StandsAt(SceneObject dish, Box seen)
    {
        foreach (var anchor in dish.GetAllInChildren<RecipeItemAnchor>())
            if (anchor.AnchorType == PlateAnchor && anchor.Placed?.Get<Renderer>() is { } plate)
                return plate.Bounds.Center;
        float? foot = null;
        foreach (var part in dish.GetAllInChildren<CorvelSprite>())
            if (part.Owner.Name != Shadow && part.MeshRenderer is { } painter && IsSeen(painter, ""))
                foot = MathF.Min(foot ?? seen.Max.Y, painter.Bounds.Min.Y);
        return new Vector3(seen.Center.X, (foot ?? seen.Min.Y) + DepthOfVessel * seen.Size.X);
    }

    /// <summary>Where a dish has to be, once it has grown by a factor, to lie in the middle of a space. A tall one stands on its floor.</summary>
    public static Vector3 Inside(Box space, SceneObject dish, float growth)
    {
        var at = dish.Transform.Position;
        if (SeenBounds(dish) is not { } seen)
            return space.Center.WithZ(at.Z);
        var middle = (seen.Center - at) * growth;
        float y = IsTall(seen) ? space.Min.Y + seen.Size.Y * growth / 2 : space.Center.Y;
        return new Vector3(space.Center.X - middle.X, y - middle.Y, at.Z);
    }

    /// <summary>By which it grows to fill a space; a tall one may stand out above.</summary>
    public static float Growth(Box space, SceneObject dish) =>
        SeenBounds(dish) is { } seen
            ? MathF.Min(space.Size.X / seen.Size.X, space.Size.Y * (IsTall(seen) ? TallAbove : 1) / seen.Size.Y)
            : 1;

    /// <summary>Lays it into a space as large as it goes.</summary>
    public static void Fill(Box space, SceneObject dish)
    {
        float growth = Growth(space, dish);
        dish.Transform.Position = Inside(space, dish, growth);
        dish.Transform.LocalScale = (dish.Transform.LocalScale * growth).WithZ(1);
    }

    static bool IsTall(Box seen) => seen.Size.Y > 1.25f * seen.Size.X;
}
