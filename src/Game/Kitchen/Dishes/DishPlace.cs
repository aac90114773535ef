namespace Corvel.QZB;

/// <summary>Finds room for dishes that are of any size and have their origin anywhere.</summary>
static class DishPlace
{
    const float TallAbove = 1.15f;
    const float FlatPlate = 2; // times as wide as high
    const float DepthOfVessel = 0.1f; // of its width, from its lower edge to the middle of its foot
    const float HighestAbove = 1.4f;
    const int OutlinePoints = 32;
    const float SearchStep = 6;
    const float GrowthStep = 0.01f;

    const int StepsAside = 8;

    /// <summary>So much larger a dish has to be beside the middle to lie there.</summary>
    const float WorthGoingAside = 1.1f;

    /// <summary>A jar or a glass does not give way under a lid, so it stands out less.</summary>
    const float HeightOfVessel = 0.7f;

    /// <summary>The ground of a lunchbox is deeper than its rim, which hides so much of a round plate. In corners lies something to be seen.</summary>
    const float BehindRim = 20;

    /// <summary>Of all its parts, or of those of one layer.</summary>
    public static Box? SeenBounds(SceneObject dish, string layer = "")
    {
        Box? seen = null;
        bool isShown = dish.Active;
        dish.Active = true; // what is hidden has no parts to be seen
        foreach (var painter in SeenParts(dish, layer))
        {
            var all = seen ?? painter.Bounds;
            all.Enclose(painter.Bounds);
            seen = all;
        }
        dish.Active = isShown;
        return seen;
    }

    static IEnumerable<Renderer> SeenParts(SceneObject dish, string layer) =>
        dish.GetAllInChildren<Renderer>()
            .Where(part => part.Enabled && part.SharedMaterial is not { Color.A: 0 } && part.Get<CorvelSprite>() is not { Alpha: 0 })
            .Where(part => layer.Length == 0 || part.Owner.Layer == Layers.ByName(layer));

    public static Vector3 MiddleOf(SceneObject dish) => SeenBounds(dish)?.Center ?? dish.Transform.Position;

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
        foreach (var part in SeenParts(dish, SaveDessertManager.FoodProp))
        {
            var (size, middle, lowest) = (part.Bounds.Size, part.Bounds.Center, part.Bounds.Min.Y);
            if (size.X > FlatPlate * size.Y && size.X > seen.Size.X / 2 && lowest - seen.Min.Y < seen.Size.Y / 8)
                return middle; // a plate
        }
        return new Vector3(seen.Center.X, seen.Min.Y + DepthOfVessel * seen.Size.X);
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

    /// <summary>
    /// Packs a dish into an open lunchbox that stands there in that size. What is drawn from above, and therefore pressed flat, lies in it as
    /// large as its opening allows; what is on the plate may look out above. Anything else stands.
    /// </summary>
    public static void Pack(RecipeItem dish, LunchboxShape box, Vector3 boxAt, float boxSize)
    {
        var at = dish.Transform;
        if (at.LocalScale.Y < at.LocalScale.X)
            Lay(dish, box, boxAt, boxSize);
        else if (box.Standing is { } standing)
        {
            var (middle, size) = (standing.Transform.LocalPosition, standing.Size);
            float height = size.Y * (dish.Get<Bowl>() == null ? 1 : HeightOfVessel);
            middle.Y += (height - size.Y) / 2;
            Fill(new Box(boxAt + middle * boxSize, size.WithY(height) * boxSize), dish.Owner);
        }
    }

    static void Lay(RecipeItem dish, LunchboxShape box, Vector3 boxAt, float boxSize)
    {
        if (box.Opening is not { } opening || FootOf(dish.Owner) is not { } foot)
            return;
        var (middle, growth) = FindRoom(opening, (Vector2)foot.Extents, dish.HasCorners);
        growth *= boxSize;
        var at = dish.Transform;
        at.Position = (boxAt + (Vector3)middle * boxSize - (foot.Center - at.Position) * growth).WithZ(at.Position.Z);
        at.LocalScale = (at.LocalScale * growth).WithZ(1);
    }

    /// <summary>Its plate, and what lies beside that.</summary>
    static Box? FootOf(SceneObject dish)
    {
        if (SeenBounds(dish, SaveDessertManager.FoodProp) is not { } foot)
            return SeenBounds(dish);
        if (SeenBounds(dish, SaveDessertManager.Cutlery) is { } cutlery)
            foot.Enclose(cutlery);
        return foot;
    }

    /// <summary>Where something round, or with corners, has the most room to grow, and by how much. That is the middle if there is room enough.</summary>
    static (Vector2 Middle, float Growth) FindRoom(FlatPolygon opening, Vector2 half, bool hasCorners)
    {
        var (middle, growth) = (Vector2.Zero, 0f);
        var rim = opening.GetPath(0);
        var (lowest, highest) = (rim.Min(corner => corner.Y), rim.Max(corner => corner.Y));
        float least = 0;
        for (int aside = 0; aside <= StepsAside; aside++)
        {
            for (float y = lowest; y < highest; y += SearchStep)
            {
                var at = new Vector2((aside % 2 == 0 ? 1 : -1) * (aside + 1) / 2 * SearchStep, y);
                for (float next = MathF.Max(growth, least) + GrowthStep; Holds(at, half * next); next += GrowthStep)
                    (middle, growth) = (at, next);
            }
            if (aside == 0)
                least = growth * WorthGoingAside;
        }
        return (middle, growth);

        bool Holds(Vector2 at, Vector2 size)
        {
            for (int i = 0; i < OutlinePoints; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / OutlinePoints);
                var way = new Vector2(cos, sin) / (hasCorners ? MathF.Max(MathF.Abs(cos), MathF.Abs(sin)) : 1);
                var point = at + way * size + new Vector2(0, hasCorners ? 0 : BehindRim * MathF.Max(0, -way.Y));
                if (!opening.Contains(opening.Transform.ToWorld((Vector3)point)))
                    return false;
            }
            return true;
        }
    }

    static bool IsTall(Box seen) => seen.Size.Y > 1.25f * seen.Size.X;
}
