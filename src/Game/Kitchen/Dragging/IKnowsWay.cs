namespace Corvel.QZB;

/// <summary>Belongs somewhere else, and can tell a hand that shows the way there.</summary>
public interface IKnowsWay
{
    /// <summary>False while a hand can not, or need not, carry it.</summary>
    bool TryFindWay(out Vector3 from, out Vector3 to);
}

static class Ways
{
    /// <summary>The same for one that may be gone: what has arrived is often a plain thing again.</summary>
    public static bool HasWay(this IKnowsWay? thing, out Vector3 from, out Vector3 to)
    {
        if (thing is not null and not EngineObject { IsDestroyed: true })
            return thing.TryFindWay(out from, out to);
        from = to = default;
        return false;
    }
}
