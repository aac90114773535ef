namespace Corvel.QZB;

/// <summary>The room that a lunchbox has for a dish.</summary>
static class LunchboxRoom
{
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
            DishPlace.Fill(new Box(boxAt + middle * boxSize, size.WithY(height) * boxSize), dish.Owner);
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
        if (DishPlace.SeenBounds(dish, SaveDessertManager.FoodProp) is not { } foot)
            return DishPlace.SeenBounds(dish);
        if (DishPlace.SeenBounds(dish, SaveDessertManager.Cutlery) is { } cutlery)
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
}
