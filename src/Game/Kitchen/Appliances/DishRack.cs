using Corvel.Flow.LoadingScreens;

namespace Corvel.QZB;

/// <summary>On it a dish stands in an appliance. It comes in from where the child last saw it, and out again towards the child.</summary>
public class DishRack : Component, IGoesAlong
{
    const float MeltTime = 0.12f; // of the last picture, in which it may look different
    const float WayIn = 0.45f; // no longer than the camera's way here
    const float WayOut = 0.4f;
    const float LiftTime = 0.5f;
    const float LiftHeight = 110;
    const float Flat = 0.01f; // so deep, food has room between the back and the front of its tin

    [Authored]
    ApplianceDoor? _door;

    [Authored]
    Transform? _outside;

    bool _isComingIn;

    bool IGoesAlong.IsGoingAlong => _isComingIn;

    /// <summary>
    /// The dish is on it already and glides in with it from where it was, or from the side if it was not in sight. Seen from
    /// above before, it is as high at first and tips.
    /// </summary>
    public void TakeIn(Box? seenAt)
    {
        if (DishPlace.SeenBounds(Owner, withShadow: false) is not { Size.X: > 0 } here)
            return;
        var from = seenAt ?? new Box(here.Center.WithX(ScreenEdges.Left - here.Extents.X), here.Size);
        var (place, size) = (Transform.Position, Transform.LocalScale);
        DishPlace.Cover(from, Transform);
        _isComingIn = true;
        _door.Live?.StandOpen();
        Tweens.Scale(Transform, size, WayIn).Ease(Ease.InOutQuad).Delay(MeltTime);
        Tweens
            .Move(Transform, place, WayIn)
            .Ease(Ease.InOutQuad)
            .Delay(MeltTime)
            .Done(() =>
            {
                _isComingIn = false;
                _door.Live?.Close();
            });
    }

    /// <summary>Through the open door, on which it stays. What is in sight all the time is looked at as long.</summary>
    public Tween BringOut()
    {
        _door.Live?.Open();
        var (from, size) = (Transform.LocalPosition, Transform.LocalScale);
        var (to, sizeThere) = _outside == null ? (from, size) : (_outside.LocalPosition, _outside.LocalScale);
        void ComeOut(float share)
        {
            Transform.LocalPosition = Vector3.Lerp(from, to, share).WithZ(to.Z); // over the edge from the start
            Transform.LocalScale = Vector3.Lerp(size, sizeThere, share);
        }
        return Tweens.Value(0f, 1f, WayOut, ComeOut, this).Ease(Ease.InOutQuad).Delay(ApplianceDoor.FoldTime);
    }

    /// <summary>In a tin that does not go along.</summary>
    public bool HoldsFood => GetAllInChildren<StandIn>(true).Exists(static s => s.IsPlace);

    /// <summary>The food takes the place of its stand-ins, then it is lifted out of the tin.</summary>
    public Tween LiftOut(SceneObject food)
    {
        foreach (var standIn in GetAllInChildren<StandIn>(true))
        {
            if (standIn.IsPlace)
                standIn.GiveWayTo(food.Transform);
            standIn.Owner.Active = false;
        }
        var at = food.Transform;
        float size = at.LocalScale.X;
        at.LocalScale = at.LocalScale.WithZ(Flat);
        Tweens.Scale(at, new Vector3(size, size, Flat), LiftTime).Ease(Ease.InOutQuad);
        return Tweens
            .MoveY(at, at.Position.Y + LiftHeight, LiftTime)
            .Ease(Ease.InOutQuad)
            .Done(() => at.LocalScale = new Vector3(size, size, 1));
    }
}
