namespace Corvel.QZB;

/// <summary>
/// Nothing in the kitchen is deaf: a touch into the bowl opens the thing that hangs over it, a thing whose turn has not come says so,
/// and anything else gives way a little.
/// </summary>
static class IdleTouches
{
    public static void Answer(TouchEvent evt)
    {
        var finger = TouchPoints.Of(evt);
        var touched = FindAt(finger);
        var hanging = FindOver(finger);
        hanging?.Tap();
        if (touched is null || Tweens.IsTweening(touched.GivesWay.Owner))
            return; // it may have answered already
        if (hanging is null && touched.Get<ICarriable>() is { } waiting && float.IsFinite(waiting.DistanceToGoal(waiting.Part.Position)))
            Moves.Refuse(touched.Transform);
        else
            Moves.Squash(touched.GivesWay);
    }

    static ICarriable? FindOver(Vector3 finger) =>
        SceneObject.FindAll<ICarriable>().Find(thing => thing.AwaitsTap && thing.DistanceToGoal(finger) <= 0);

    public static bool IsOn(RecipeItem item, Vector3 at) =>
        item.GetAllInChildren<Renderer>().Any(painter => painter.Enabled && DropZones.IsIn(painter.Bounds, at));

    /// <summary>The foremost thing there that stands still.</summary>
    static RecipeItem? FindAt(Vector3 finger)
    {
        RecipeItem? found = null;
        float depth = float.MaxValue;
        foreach (var item in SceneObject.FindAll<RecipeItem>())
        {
            if (item.MarkedAsHiding || !item.IsReadyToExit() || Tweens.IsTweening(item.Transform))
                continue;
            foreach (var painter in item.GetAllInChildren<Renderer>())
                if (painter.Enabled && painter.Bounds is var seen && seen.Center.Z < depth && DropZones.IsIn(seen, finger))
                    (found, depth) = (item, seen.Center.Z);
        }
        return found;
    }
}
