using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>
/// The rule for all that a child carries: it is in as soon as it comes over its goal. Let go anywhere else it glides home. Until it is
/// in, any hand may take it, also on its way home.
/// </summary>
public sealed class Carrying(ICarriable thing)
{
    public const float HomeSpeed = 700;
    const float Stride = 20;
    const float Tap = 40;

    InterpolationAnimation? _flight;
    bool _isGoingHome;
    Vector3? _size;
    Vector3 _seenAt;
    Vector3 _takenAt;

    public bool IsHeld { get; private set; }

    /// <summary>It hangs where a hand or its own flight has brought it, also when nobody carries it any further.</summary>
    public bool IsAway { get; private set; }

    /// <summary>It goes away with its step, and begins nothing new.</summary>
    public bool IsLeaving => (thing as Component)?.Get<RecipeItem>() is { MarkedAsHiding: true };

    public Vector3 Home { get; set; }
    public Vector3 HomeAngles { get; set; }

    /// <summary>It rests at a place of the scene, wherever it was taken.</summary>
    public bool HasFixedHome { get; init; }

    /// <summary>The touches of the part that can be held.</summary>
    public void Hear(object? touch)
    {
        if (touch is not TouchableComponentState phase)
            return;
        if (phase == TouchableComponentState.TouchBegan)
            thing.OnValidTouchBegan();
        else if (phase == TouchableComponentState.TouchMoved)
            thing.OnTouchMoved();
        else if (phase == TouchableComponentState.TouchEnded)
            thing.OnTouchEnd();
    }

    /// <summary>It has slid to its place, which is its home from now on; it was made elsewhere.</summary>
    public void Arrive()
    {
        if (!IsHeld && !_isGoingHome)
            (Home, IsAway) = (thing.Part.Position, false);
    }

    /// <summary>Also on its way home, which stays the same.</summary>
    public void Take(float depth)
    {
        if (!IsHeld && !_isGoingHome)
        {
            _size = thing.Part.LocalScale;
            if (!HasFixedHome)
                (Home, HomeAngles) = (thing.Part.Position, thing.Part.Euler);
        }
        Stop();
        IsHeld = IsAway = true;
        thing.Shadow.Live?.IsDragged = true;
        SetDepth(Home.Z + depth);
        _seenAt = _takenAt = thing.Part.Position;
    }

    public void Follow()
    {
        if (!IsHeld || !ComesOverGoal())
            return;
        GoIn();
        TouchManager.Instance.CancelTouches(thing.Part.Owner);
    }

    public void LetGo()
    {
        if (!IsHeld)
            return;
        if (ComesOverGoal())
        {
            GoIn();
            return;
        }
        IsHeld = false;
        if (Vector2.Distance(thing.Part.Position, _takenAt) < Tap)
            (thing as Component)?.Get<InactivityObject>()?.ComeAtOnce(); // a tap does not move it: this is how it is done
        thing.OnDraggedOutsideZone();
    }

    /// <summary>A quick hand leaps over the goal between two frames: what counts is the whole way, and the thing stays where it came in.</summary>
    bool ComesOverGoal()
    {
        var from = _seenAt;
        var to = _seenAt = thing.Part.Position;
        float strides = MathF.Max(1, MathF.Ceiling(Vector2.Distance(from, to) / Stride));
        for (int i = 1; i <= strides; i++)
        {
            thing.Part.Position = Vector3.Lerp(from, to, i / strides);
            if (thing.IsInDraggingZone())
                return true;
        }
        return false;
    }

    public void GoIn()
    {
        IsHeld = false;
        thing.IsActive = false;
        thing.OnDraggedInsideZone();
    }

    public void GoHome(InterpolationCompleteDelegate arrived, float? seconds = null)
    {
        Glide(
            Home,
            HomeAngles,
            seconds ?? Vector3.Distance(thing.Part.Position, Home) / HomeSpeed,
            moved =>
            {
                _isGoingHome = IsAway = false;
                thing.Shadow.Live?.IsDragged = false;
                arrived(moved);
            },
            _size
        );
        _isGoingHome = true;
    }

    public void Glide(Vector3 place, Vector3 angles, float seconds, InterpolationCompleteDelegate arrived, Vector3? size = null)
    {
        Stop();
        IsAway = true;
        thing.Shadow.Live?.IsDragged = true;
        var part = thing.Part;
        _flight = Moves.Glide(part.Owner, place, angles, size ?? part.LocalScale, seconds, moved =>
        {
            _flight = null;
            arrived(moved);
        });
    }

    /// <summary>The step is left: nobody carries it any further.</summary>
    public void Leave()
    {
        bool wasHeld = IsHeld;
        Stop();
        if (wasHeld)
            TouchManager.Instance.CancelTouches(thing.Part.Owner);
    }

    /// <summary>Where it is; nobody hears of an arrival.</summary>
    public void Stop()
    {
        IsHeld = _isGoingHome = false;
        if (_flight.Live is { } flight)
        {
            flight.InterpolationCompleted = null;
            flight.StopAnimation(false);
        }
        _flight = null;
    }

    public void SetDepth(float z) => thing.Part.Position = thing.Part.Position.WithZ(z);
}
