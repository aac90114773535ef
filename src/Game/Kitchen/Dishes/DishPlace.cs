namespace Corvel.QZB;

/// <summary>Finds room for dishes that are of any size and have their origin anywhere.</summary>
static class DishPlace
{
    const float TallAbove = 1.15f;
    const float HighestAbove = 1.4f;

    /// <summary>Of all its parts, or of those of one layer.</summary>
    public static Box? SeenBounds(SceneObject dish, string layer = "")
    {
        Box? seen = null;
        bool isShown = dish.Active;
        dish.Active = true; // what is hidden has no parts to be seen
        foreach (var painter in dish.GetAllInChildren<Renderer>())
        {
            if (!painter.Enabled || painter.SharedMaterial is { Color.A: 0 } || painter.Get<CorvelSprite>() is { Alpha: 0 })
                continue;
            if (layer.Length > 0 && painter.Owner.Layer != Layers.ByName(layer))
                continue;
            var all = seen ?? painter.Bounds;
            all.Enclose(painter.Bounds);
            seen = all;
        }
        dish.Active = isShown;
        return seen;
    }

    public static Vector3 MiddleOf(SceneObject dish) => SeenBounds(dish)?.Center ?? dish.Transform.Position;

    /// <summary>All dishes are equally large here: a flat one fills the width, a high one stands out above.</summary>
    public static void Present(Box space, SceneObject dish)
    {
        if (SeenBounds(dish) is not { } seen)
            return;
        float scale = MathF.Min(
            MathF.Sqrt(space.Size.X * space.Size.Y / (seen.Size.X * seen.Size.Y)),
            MathF.Min(space.Size.X / seen.Size.X, HighestAbove * space.Size.Y / seen.Size.Y)
        );
        var at = dish.Transform.Position;
        dish.Transform.LocalScale = new Vector3(scale, scale, 1);
        dish.Transform.Position = at.WithY(MathF.Max(at.Y, space.Min.Y + (at.Y - seen.Min.Y) * scale));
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

    /// <summary>Lays its plate into a space as large as it goes; what stands on the plate looks out above.</summary>
    public static void Lay(Box space, SceneObject dish)
    {
        if (SeenBounds(dish) is not { } seen)
            return;
        if (SeenBounds(dish, SaveDessertManager.FoodProp) is { } plate)
            seen.Max = seen.Max.WithY(plate.Max.Y);
        float growth = MathF.Min(space.Size.X / seen.Size.X, space.Size.Y / seen.Size.Y);
        var at = dish.Transform.Position;
        dish.Transform.Position = (space.Center - (seen.Center - at) * growth).WithZ(at.Z);
        dish.Transform.LocalScale = (dish.Transform.LocalScale * growth).WithZ(1);
    }

    static bool IsTall(Box seen) => seen.Size.Y > 1.25f * seen.Size.X;
}
