/*
 * Decides which lace takes a piece and passes on what happens as ThreadEvents and ThreadState.
 * OnNotify sorts by subject: what a lace tells is translated in OnLace, while an enabled piece
 * leads to OnDragged or OnDropped. Both look for the lace with the closest curve and accept it if
 * the piece lies in its safe zone. Tapped pieces come in through AddThreadableObject instead. Each
 * of these ways can end in SendThreadingLaceState, which speaks up when fullness has changed.
 */
namespace Corvel.Gameplay.Beading;

public enum ThreadEvents
{
    Deleted,
    Inserted,
    New,
    Shifted,
    SlideEnded,
    SlideStarted,
}

public enum ThreadState
{
    Full,
    NotFull,
}

public delegate void ThreadLaceEventDelegate(ThreadableObject threadableObject);

/// <summary>Has the threads of one thing and gives each piece to the one it is dropped on.</summary>
public class ThreadController : SubjectObserver
{
    public const string ThreadPathID = "ThreadPath";

    /// <summary>
    /// Called each time a piece is threaded. When a known piece is threaded by a drop,
    /// OnThreadableObjectRemoved follows at once, so a listener that adds and subtracts ends where
    /// it was.
    /// </summary>
    public ThreadLaceEventDelegate? OnThreadableObjectAdded;
    public ThreadLaceEventDelegate? OnThreadableObjectRemoved;

    /// <summary>Where in the tray such a piece lies now.</summary>
    public Func<string, ItemContainer?>? HomeOf;
    public Transform? ThreadingLaceAnchor;
    public List<ThreadingLace> ThreadingLaces = [];
    /// <summary>
    /// Kept as it was given, neither halved nor scaled, so that AddThreadableObject can restore the
    /// usual limits.
    /// </summary>
    float _biggestThreadableObject;

    /// <summary>
    /// The state last told to observers, not the present one; SendThreadingLaceState compares the
    /// two.
    /// </summary>
    public bool ThreadingLaceWasPreviouslyFull { get; private set; }
    /// <summary>
    /// With no laces this is true, as TrueForAll is for an empty list.
    /// </summary>
    public bool ThreadingLaceIsFull => ThreadingLaces.TrueForAll(l => l.ThreadingLaceFull);

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var lace in ThreadingLaces)
            lace.RegisterObserver(this);
    }

    // ---- the threads ----

    public virtual void AddThreadingLace(ThreadingLace lace)
    {
        // A lace taken twice would be searched twice and registered twice.
        if (ThreadingLaces.Contains(lace))
            return;
        ThreadingLaces.Add(lace);
        lace.RegisterObserver(this);
    }

    public virtual void ClearThreadingLaces()
    {
        // Has to come before Clear, after which the laces could no longer be reached and would go
        // on reporting here.
        foreach (var lace in ThreadingLaces)
            lace.UnregisterObserver(this);
        ThreadingLaces.Clear();
    }

    /// <summary>
    /// Measures to the nearest place on each curve, not to the lace itself. Laces without a curve
    /// are passed over, the earlier wins a tie, and null means no lace has a curve.
    /// </summary>
    public virtual ThreadingLace? FindClosestThreadingLace(Vector2 position)
    {
        ThreadingLace? found = null;
        float least = float.MaxValue;
        foreach (var lace in ThreadingLaces)
        {
            if (
                lace.ThreadPath?.Bezier is not { } curve
                || Vector2.Distance(curve.ClosestPointOnBezier(position), position) is var distance && distance >= least
            )
                continue;
            found = lace;
            least = distance;
        }
        return found;
    }

    public virtual bool AreAllThreadingLacesEmpty() => ThreadingLaces.TrueForAll(l => l.ThreadableObjects.Count == 0);

    public virtual void EnableAllThreadableObjects()
    {
        foreach (var lace in ThreadingLaces)
            lace.EnableAllThreadableObjects();
    }

    public virtual void DisableAllThreadableObjects()
    {
        foreach (var lace in ThreadingLaces)
            lace.DisableAllThreadableObjects();
    }

    public virtual void InitializeThreadingLaces()
    {
        foreach (var lace in ThreadingLaces)
        {
            if (lace.ThreadPath is not { } path)
                continue;
            path.BuildBezier();
            path.DecorationRailBezier.Live?.BuildBezier();
            // The same word serves as the path's id and as the asset path of its material.
            path.Id = ThreadPathID;
            path.SetMaterial(ThreadPathID);
        }
    }

    public virtual void RebuildCurves()
    {
        foreach (var lace in ThreadingLaces)
            lace.ThreadPath?.BuildBezier();
    }

    /// <summary>
    /// Brings a width into world size: 2 on a lace with world scale 0.5 becomes 1.
    /// </summary>
    static float WidthOn(ThreadingLace lace, float width) => width * lace.Transform.WorldScale.X;

    /// <summary>A thread is full when not even half of the widest piece has room.</summary>
    public virtual void SetMaxThreadableObjectWidth(float width)
    {
        _biggestThreadableObject = width;
        // A width of 4 on a lace with world scale 0.5 gives a limit of 1: half of 4, then scaled.
        foreach (var lace in ThreadingLaces)
            lace.MaxThreadableObjectWidth = WidthOn(lace, width * 0.5f);
    }

    public virtual void SendThreadingLaceState()
    {
        if (ThreadingLaceIsFull == ThreadingLaceWasPreviouslyFull)
            return;
        // The two differ here, so turning the old value round gives the new one.
        ThreadingLaceWasPreviouslyFull = !ThreadingLaceWasPreviouslyFull;
        NotifyObservers(ThreadingLaceWasPreviouslyFull ? ThreadState.Full : ThreadState.NotFull);
    }

    // ---- what was tapped falls onto the first thread with room ----

    public virtual void AddThreadableObject(ThreadableObject tapped)
    {
        bool isTaken = false;
        foreach (var lace in ThreadingLaces)
        {
            float scale = lace.ThreadableObjectScaleMultiplier;
            tapped.Transform.LocalScale = new Vector3(scale, scale, scale);
            // For now the limit is the whole width of this piece, not half of the widest, so that
            // fullness tells whether this very piece has room.
            lace.MaxThreadableObjectWidth = WidthOn(lace, tapped.Width);
            // When no lace has room, the last one gives up its latest pieces until one does. The
            // loop relies on each removal bringing that lace nearer to having room.
            while (ThreadingLaceIsFull)
                ThreadingLaces[^1].RemoveLastThreadableObjectAdded();
            if (lace.ThreadingLaceFull)
                continue;
            lace.AddThreadableObject(tapped, false);
            Count(tapped);
            OnThreadableObjectAdded?.Invoke(tapped);
            isTaken = true;
            break;
        }
        // Without laces the loop above does not run, and the piece would be left lying about with
        // no owner.
        if (!isTaken)
        {
            tapped.UnregisterObserver(this);
            Destroy(tapped.Owner);
        }
        // Puts back the usual limits before fullness is compared, so observers do not hear of a
        // state that held just for the tapped piece's width.
        SetMaxThreadableObjectWidth(_biggestThreadableObject);
        SendThreadingLaceState();
    }

    /// <summary>
    /// Announces a piece as new once in its life and returns whether this was that time. OnDropped
    /// needs the answer to keep its counts even.
    /// </summary>
    bool Count(ThreadableObject o)
    {
        if (!o.IsNewThreadableObject)
            return false;
        NotifyObservers(ThreadEvents.New);
        o.IsNewThreadableObject = false;
        return true;
    }

    // ---- what is dragged and dropped ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // A disabled piece is not listened to, so one that OnDropped has sent away cannot come
        // back by a late message.
        if (subject is ThreadingLace)
            OnLace(argument);
        else if (
            subject is ThreadableObject { IsEnabled: true } o
            && argument is IReadOnlyDictionary<string, object> what
            && what.TryGetValue(ThreadableObject.StateKey, out object? state)
        )
        {
            if (state is ThreadableObjectState.Dragging)
                OnDragged(o);
            else if (state is ThreadableObjectState.Idle)
                OnDropped(o);
        }
    }

    void OnLace(object? argument)
    {
        if (argument is ThreadableObjectSlide.Started)
            NotifyObservers(ThreadEvents.SlideStarted);
        else if (argument is ThreadableObjectSlide.Ended)
            NotifyObservers(ThreadEvents.SlideEnded);
        else if (argument is ThreadableObjectSlide.NoSlide)
            NotifyObservers(ThreadEvents.Inserted);
        else if (argument is ThreadableObjectEvents.Shifted)
            NotifyObservers(ThreadEvents.Shifted);
        else if (argument is ThreadableObjectEvents.Deleted or ThreadableObjectEvents.New)
        {
            // Both can change fullness, but just Deleted is passed on here; New is announced by
            // Count.
            if (argument is ThreadableObjectEvents.Deleted)
                NotifyObservers(ThreadEvents.Deleted);
            SendThreadingLaceState();
        }
    }

    void OnDragged(ThreadableObject o)
    {
        Vector2 at = o.Transform.Position;
        var near = FindClosestThreadingLace(at);
        // The piece reads this on its next move to turn towards the curve.
        o.ClosestThreadingLace = near;
        // Taken off the laces while in the hand, so OnDropped finds it missing and threads it
        // afresh, perhaps elsewhere.
        foreach (var lace in ThreadingLaces)
            lace.RemoveThreadableObject(o);
        bool isOver = near != null && near.IsInSafeZone(at);
        if (isOver)
            near!.ShiftThreadableObjectsAtClosestOpening(o);
        // Closes the gap on each lace the piece is not hovering over, which also covers the one it
        // has just left.
        foreach (var lace in ThreadingLaces)
            if (!isOver || !ReferenceEquals(lace, near))
                lace.RemoveShift();
        SendThreadingLaceState();
    }

    void OnDropped(ThreadableObject o)
    {
        Vector2 at = o.Transform.Position;
        var near = FindClosestThreadingLace(at);
        if (near != null && near.IsInSafeZone(at))
        {
            var picture = o.GetInChildren<CorvelSprite>()?.Owner;
            // Noted before the threading below moves the piece, so that the picture can travel
            // from the finger to its place.
            var inHand = picture?.Transform.Position ?? default;
            // Already on this lace, so it is neither threaded nor counted again.
            if (near.ThreadableObjects.Contains(o))
            {
                if (o.Owner.Parent is null)
                    o.Owner.MoveUnder(near.Owner);
            }
            else
            {
                if (near.ThreadableObjects.Count == 0)
                    near.AddThreadableObject(o, true);
                else
                    near.InsertThreadableObject(o);
                near.SetThreadableObjectOnThreadingLace(o, o.CurrentRatioOnThreadingLace);
                OnThreadableObjectAdded?.Invoke(o);
                if (!Count(o))
                    OnThreadableObjectRemoved?.Invoke(o); // it was counted when it was new
            }
            if (picture is not null)
                QZB.Moves.ComeFrom(picture, inHand);
        }
        bool isAnywhere = false;
        foreach (var lace in ThreadingLaces)
            if (lace.IsInSafeZone(at))
                isAnywhere = true;
            else
                lace.RemoveThreadableObject(o);
        if (isAnywhere)
            return;
        OnThreadableObjectRemoved?.Invoke(o);
        // Disabled before it sets off, so touches and messages on the way are ignored.
        o.IsEnabled = false;
        if (HomeOf?.Invoke(o.ItemId) is { } home)
            QZB.DraggableItemContainer.GlideHome(o.Owner, home);
        else
            QZB.Moves.Leave(o.Owner, isHeard: false);
        NotifyObservers(ThreadEvents.Deleted);
    }
}
