namespace Corvel.QZB;

/// <summary>The rule for a row of places: what is let go lies at the nearest free one.</summary>
static class FreePlaces
{
    /// <summary>Where the middle of a place is, or nothing for one that is taken. Without a drop the first one is chosen.</summary>
    public static T? Choose<T>(IReadOnlyList<T> places, Vector3? drop, Func<T, Vector3?> middleOfFree)
        where T : class
    {
        T? nearest = null;
        float least = float.PositiveInfinity;
        for (int i = 0; i < places.Count; i++)
        {
            if (middleOfFree(places[i]) is not { } middle)
                continue;
            if (drop is not { } at)
                return places[i];
            float distance = Vector2.Distance(middle, at);
            if (distance < least)
                (nearest, least) = (places[i], distance);
        }
        return nearest;
    }
}
