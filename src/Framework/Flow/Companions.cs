using Corvel.Cameras;

namespace Corvel.Flow.LoadingScreens;

/// <summary>A thing that the next scene goes on with: on a way through the room it goes along instead of staying behind.</summary>
public interface IGoesAlong
{
    bool IsGoingAlong { get; }
}

/// <summary>Things that go along while the camera walks, lifted to another layer meanwhile.</summary>
sealed class Companions
{
    readonly List<(SceneObject Thing, SceneObject? Parent)> _things = [];
    readonly List<(SceneObject Part, int Layer)> _lifted = [];

    public bool AreThere => _things.Count > 0;
    public bool AreLifted => _lifted.Count > 0;

    public void Find()
    {
        _things.Clear();
        foreach (var thing in SceneObject.FindAll<IGoesAlong>())
            if (thing is Component component && thing.IsGoingAlong)
                _things.Add((component.Owner, component.Owner.Parent));
    }

    /// <summary>
    /// Sets down what the next scene has put away, or into something; from now on that may go along instead. Tells whether there was any.
    /// </summary>
    public bool SetDownTaken(int layer)
    {
        int taken = _things.RemoveAll(static t =>
            t.Thing is not { IsDestroyed: false, ActiveInScene: true } || !ReferenceEquals(t.Thing.Parent, t.Parent)
        );
        if (taken == 0)
            return false;
        PutDown();
        Find();
        Lift(layer);
        return true;
    }

    public void Lift(int layer)
    {
        foreach (var (thing, _) in _things)
            Lift(thing, layer);
    }

    /// <summary>What the room does not show stays unseen.</summary>
    void Lift(SceneObject part, int layer)
    {
        if (part.Layer != layer && CameraManager.Instance.MainCamera is { } camera && camera.Mask.Has(part.Layer))
        {
            _lifted.Add((part, part.Layer));
            part.Layer = layer;
        }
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
