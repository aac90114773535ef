namespace Corvel.Flow.LoadingScreens;

/// <summary>A thing that the next scene goes on with: on a way through the room it goes along instead of staying behind.</summary>
public interface IGoesAlong
{
    bool IsGoingAlong { get; }
}

/// <summary>What goes along, lifted to another layer for as long as the camera walks.</summary>
sealed class Companions
{
    readonly List<SceneObject> _things = [];
    readonly List<(SceneObject Part, int Layer)> _lifted = [];

    public bool AreThere => _things.Exists(static t => t is { IsDestroyed: false, ActiveInScene: true });

    public void Find()
    {
        _things.Clear();
        foreach (var thing in SceneObject.FindAll<IGoesAlong>())
            if (thing is Component component && thing.IsGoingAlong)
                _things.Add(component.Owner);
    }

    public void Lift(int layer)
    {
        foreach (var thing in _things)
            if (!thing.IsDestroyed)
                Lift(thing, layer);
    }

    void Lift(SceneObject part, int layer)
    {
        if (part.Layer != layer)
            _lifted.Add((part, part.Layer));
        part.Layer = layer;
        foreach (var child in part.Children)
            Lift(child, layer);
    }

    public void PutDown()
    {
        foreach (var (part, layer) in _lifted)
            if (!part.IsDestroyed)
                part.Layer = layer;
        _lifted.Clear();
    }
}
