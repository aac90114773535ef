/*
 * Keeps one thread's row of pieces and slides them to their places. Adding and inserting change
 * the row first and then have the goals worked out anew; OnFrame afterwards moves each current
 * ratio towards its goal. While a piece is dragged, a placeholder stands in the row as a gap, and
 * InsertThreadableObject swaps the piece into it. Pieces whose goals reach beyond the path are
 * thrown off again. Observers hear of the row through ThreadableObjectEvents and of slides through
 * ThreadableObjectSlide.
 */
namespace Corvel.Gameplay.Beading;

/// <summary>
/// Shifted goes out when the gap opens, moves to another index or is closed by RemoveShift, Deleted
/// for each piece thrown off for lack of room, and New after that, when the added piece has
/// settled.
/// </summary>
public enum ThreadableObjectEvents
{
    Shifted,
    Deleted,
    New,
}

/// <summary>
/// Started and Ended frame the slide of an added piece; NoSlide stands for one put straight into
/// its place. Pieces that only make room send none of these.
/// </summary>
public enum ThreadableObjectSlide
{
    Started,
    Ended,
    NoSlide,
}

/// <summary>One thread with its row of pieces. Who is new slides in, the others make room, and what has no room any more goes.</summary>
public partial class ThreadingLace : Subject
{
    public const float DefaultThreadableObjectMovingSpeed = 0.5f;
    public const float BiggestThreadableObjectWidth = 100;
    public const float DefaultThreadableObjectFallingSpeed = 1;
    public const float ThreadableObjectZDepth = -1;
    public const float DefaultDepthBetweenObjects = -0.01f;
    public const string EmptyThreadableObjectPrefabPath = "Prefabs/EmptyThreadableObject";
    public const string DefaultLayerType = "Default";
    const float AlmostNothing = 1e-5f;
    const float TangentStep = 0.01f;

    public ThreadPath? ThreadPath;

    [Authored]
    string _threadableLayerType = DefaultLayerType;

    public float MaxThreadableObjectWidth = BiggestThreadableObjectWidth;
    public float ThreadableObjectMovingSpeed = DefaultThreadableObjectMovingSpeed;
    public float ThreadableObjectFallingSpeed = DefaultThreadableObjectFallingSpeed;
    public float DepthBetweenObjects = DefaultDepthBetweenObjects;
    public float ThreadableObjectScaleMultiplier = 1;

    /// <summary>From the beginning of the way to its end; the gap and the spacer stand in it too.</summary>
    [NotAuthored]
    public List<ThreadableObject> ThreadableObjects = [];
    public ThreadableObject? EmptySpaceThreadableObject { get; private set; }
    public ThreadableObject? CenteredSpacerThreadableObject { get; private set; }
    /// <summary>
    /// -1 while no gap is known. CheckForNewShift compares with it, so that a gap at the same index
    /// is not announced twice.
    /// </summary>
    public int LastEmptyThreadableObjectIndex { get; private set; } = -1;

    /// <summary>
    /// A new list each time, without the spacer but with the gap while one is open.
    /// </summary>
    public List<ThreadableObject> ThreadableObjectsList =>
        ThreadableObjects.FindAll(o => !ReferenceEquals(o, CenteredSpacerThreadableObject));
    public int NumThreadableObjects => ThreadableObjects.Count - (CenteredSpacerThreadableObject is null ? 0 : 1);

    protected override void OnFrame()
    {
        if (ThreadPath == null || PauseManager.Instance.IsPaused)
            return;
        // Slide tells observers, who may change the row; an index loop bears that, where foreach
        // would throw.
        for (int i = 0; i < ThreadableObjects.Count; i++)
            if (ThreadableObjects[i] is var o && o.CurrentRatioOnThreadingLace != o.GoalRatioOnThreadingLace)
                Slide(o);
    }

    void Slide(ThreadableObject o)
    {
        float goal = o.GoalRatioOnThreadingLace;
        float from = o.CurrentRatioOnThreadingLace;
        float step = Time.Delta * o.Speed * ThreadPath!.ThreadableObjectSpeedModifier;
        o.IsEnabled = false;
        // Min and Max stop exactly on the goal, which the equality tests here and in OnFrame need.
        // From 0.41 towards 0.4 with a step of 0.02, Max(0.4, 0.39) gives 0.4.
        o.CurrentRatioOnThreadingLace = goal > from ? MathF.Min(goal, from + step) : MathF.Max(goal, from - step);
        if (o.SlideInitiated)
        {
            o.IsSliding = true;
            o.SlideInitiated = false;
            NotifyObservers(ThreadableObjectSlide.Started);
        }
        if (o.CurrentRatioOnThreadingLace == goal)
        {
            o.IsEnabled = true;
            if (o.IsSliding)
                NotifyObservers(ThreadableObjectSlide.Ended);
            o.IsSliding = false;
        }
        SetThreadableObjectOnThreadingLace(o, o.CurrentRatioOnThreadingLace);
    }

    // ---- on and off ----

    public virtual bool IsInSafeZone(Vector2 position) => ThreadPath != null && ThreadPath.IsInSafeZone(position);

    public virtual void AddThreadableObject(ThreadableObject added, bool fromDrag)
    {
        if (!ThreadableObjects.Contains(added))
        {
            // The right end comes first, the left only when that is full. In a row held at the
            // right the last piece already reaches MaxRatio, so new ones go in at index 0.
            bool atEnd = CanAddOnTheRight();
            if (ThreadPath == null || !atEnd && !CanAddOnTheLeft())
            {
                Destroy(added.Owner);
                return;
            }
            added.CurrentRatioOnThreadingLace =
                fromDrag ? GetClosestRatio(added)
                : atEnd ? ThreadPath.MaxRatio
                : ThreadPath.MinRatio;
            ThreadableObjects.Insert(atEnd ? ThreadableObjects.Count : 0, added);
            if (!fromDrag)
                SetThreadableObjectOnThreadingLace(added, added.CurrentRatioOnThreadingLace);
            added.SlideInitiated = true;
            Settle(added);
            // Must follow Settle, which gives the normal moving speed to whatever has a new goal
            // and would overwrite this one.
            added.Speed = ThreadableObjectFallingSpeed;
        }
        SetLayerRecursively(added.Transform, Layers.ByName(_threadableLayerType));
    }

    void Settle(ThreadableObject added)
    {
        Take(added);
        // The test for room reads the goals, so these are worked out first.
        SetThreadableObjectsGoalRatio();
        AutoDeleteExcessThreadableObjects(added);
        NotifyObservers(ThreadableObjectEvents.New);
    }

    void Take(ThreadableObject added)
    {
        added.Owner.MoveUnder(Owner);
        added.Transform.LocalScale = new Vector3(
            ThreadableObjectScaleMultiplier,
            ThreadableObjectScaleMultiplier,
            ThreadableObjectScaleMultiplier
        );
    }

    /// <summary>Into the gap, which may still be where another finger has opened it.</summary>
    public virtual void InsertThreadableObject(ThreadableObject? inserted)
    {
        if (inserted == null || ThreadPath == null)
            return;
        ShiftThreadableObjectsAtClosestOpening(inserted);
        int place = EmptySpaceThreadableObject == null ? -1 : ThreadableObjects.IndexOf(EmptySpaceThreadableObject);
        // There is no gap when the row is empty, the curve is missing or the placeholder could not
        // be made.
        if (place < 0)
        {
            AddThreadableObject(inserted, true);
            return;
        }
        ThreadableObjects[place] = inserted;
        Destroy(EmptySpaceThreadableObject!.Owner);
        EmptySpaceThreadableObject = null;
        LastEmptyThreadableObjectIndex = -1;
        Take(inserted);
        bool isFirst = place == 0;
        bool isLast = place == ThreadableObjects.Count - 1;
        // Inside the row and at its held end the neighbours have already made room, so the piece
        // is put straight in. At an open end, which on a centred row is either, it slides in from
        // the point of the way nearest to it.
        if (
            !isFirst && !isLast
            || isFirst && ThreadPath.Alignment == ThreadAlignment.LeftOrTop
            || isLast && ThreadPath.Alignment == ThreadAlignment.RightOrBottom
        )
        {
            SetThreadableObjectOnThreadingLaceWithoutAnimation(inserted);
            NotifyObservers(ThreadableObjectSlide.NoSlide);
        }
        else
        {
            inserted.CurrentRatioOnThreadingLace = GetClosestRatio(inserted);
            inserted.SlideInitiated = true;
        }
        Settle(inserted);
        SetLayerRecursively(inserted.Transform, Layers.ByName(_threadableLayerType));
    }

    /// <summary>
    /// The object itself lives on; only the row closes up behind it. A piece that is not in the row
    /// changes nothing.
    /// </summary>
    public virtual void RemoveThreadableObject(ThreadableObject removed)
    {
        if (ThreadableObjects.Remove(removed))
            SetThreadableObjectsGoalRatio();
    }

    /// <summary>
    /// Goes by place and not by time: the piece at the highest index leaves. The others keep their
    /// goals.
    /// </summary>
    public virtual void RemoveLastThreadableObjectAdded()
    {
        if (ThreadableObjects.Count == 0)
            return;
        TakeAway(ThreadableObjects[^1]);
        ThreadableObjects.RemoveAt(ThreadableObjects.Count - 1);
    }

    static void TakeAway(ThreadableObject piece)
    {
        piece.DisableTouchableComponent(); // it may still be in a hand
        QZB.Moves.Leave(piece.Owner, isHeard: false);
    }

    /// <summary>An empty thread again.</summary>
    public void Clear()
    {
        // The gap is only a placeholder and is destroyed first, so the loop does not send it off
        // like a piece.
        RemoveShift();
        while (ThreadableObjects.Count > 0)
            RemoveLastThreadableObjectAdded();
    }

    public virtual void AutoDeleteExcessThreadableObjects(ThreadableObject? lastAdded)
    {
        // Walks over a copy, as the row shrinks meanwhile. Goals are renewed after each removal,
        // so the next piece is tested in the closed-up row. Three pieces 40 wide, centred on a way
        // of 100 with ratios from 0 to 1, lie at 0.1, 0.5 and 0.9. The first reaches -0.1 and
        // goes; the others move to 0.3 and 0.7 and stay.
        foreach (var o in ThreadableObjects.ToArray())
        {
            if (!IsThreadableObjectExceedingLeft(o, 0) && !IsThreadableObjectExceedingRight(o, 0))
                continue;
            ThreadableObjects.Remove(o);
            SetThreadableObjectsGoalRatio();
            TakeAway(o);
            NotifyObservers(ThreadableObjectEvents.Deleted);
        }
    }

    // ---- the gap for what is in the child's hand ----

    public virtual void ShiftThreadableObjectsAtClosestOpening(ThreadableObject dragged)
    {
        if (ThreadableObjects.Count == 0 || ThreadPath?.Bezier is not { } curve)
            return;
        var p = curve.ClosestPointOnBezier(dragged.Transform.Position);
        var touched = ThreadableObjects[0];
        foreach (var o in ThreadableObjects)
            if (Vector2.Distance(o.Transform.Position, p) < Vector2.Distance(touched.Transform.Position, p))
                touched = o;
        var middle = touched.Get<BoxShape>()?.Center ?? default;
        // Dividing by the scale gives half the width in the piece's own space, as ToWorld applies
        // the scale again. Both edges so turn with the piece.
        var half = new Vector3(touched.Bounds.Extents.X / MathF.Max(AlmostNothing, MathF.Abs(touched.Transform.WorldScale.X)), 0);
        // The way may lead to the left.
        Vector2 low = touched.Transform.ToWorld(middle - half);
        Vector2 high = touched.Transform.ToWorld(middle + half);
        // A negative product means that the way runs against the piece's own x axis, and then the
        // high edge is nearer the beginning. A way from (10, 0) to (0, 0) and edges 2 apart give
        // -10 * 2 = -20.
        bool leadsLeft = Vector2.Dot(GetThreadPathPosition(1) - GetThreadPathPosition(0), high - low) < 0;
        ShiftThreadableObjects(
            touched,
            dragged,
            leadsLeft ? Vector2.Distance(p, high) <= Vector2.Distance(p, low) : Vector2.Distance(p, low) <= Vector2.Distance(p, high)
        );
    }

    public virtual void ShiftThreadableObjects(ThreadableObject touched, ThreadableObject inserted, bool touchedLeft)
    {
        // The touched piece must stand in the row, for its index is used unchecked.
        InsertEmptyThreadableObject(ThreadableObjects.IndexOf(touched), inserted, touchedLeft);
        SetThreadableObjectsGoalRatio();
        CheckForNewShift();
    }

    protected virtual void InsertEmptyThreadableObject(int index, ThreadableObject inserted, bool touchLeft)
    {
        if (EmptySpaceThreadableObject == null)
        {
            EmptySpaceThreadableObject = InstantiatePrefab<ThreadableObject>(EmptyThreadableObjectPrefabPath);
            if (EmptySpaceThreadableObject == null)
                return;
            EmptySpaceThreadableObject.Owner.MoveUnder(Owner, keepWorld: false);
        }
        var gap = EmptySpaceThreadableObject;
        gap.Get<BoxShape>()?.Size = inserted.Bounds.Size / MathF.Max(AlmostNothing, gap.Transform.WorldScale.X);
        var beside = ThreadableObjects[index];
        if (!ReferenceEquals(beside, gap))
        {
            ThreadableObjects.Remove(gap);
            // The index is looked up again, because taking out the gap moves what follows it. In
            // A, gap, B with B touched on its left, B drops from 2 to 1 and the gap returns to 1;
            // the old index would put it behind B.
            ThreadableObjects.Insert(ThreadableObjects.IndexOf(beside) + (touchLeft ? 0 : 1), gap);
        }
        SetThreadableObjectOnThreadingLaceWithoutAnimation(gap);
    }

    protected virtual void CheckForNewShift()
    {
        int index = EmptySpaceThreadableObject == null ? -1 : ThreadableObjects.IndexOf(EmptySpaceThreadableObject);
        if (index == LastEmptyThreadableObjectIndex)
            return;
        LastEmptyThreadableObjectIndex = index;
        NotifyObservers(ThreadableObjectEvents.Shifted);
    }

    public virtual void RemoveShift()
    {
        if (EmptySpaceThreadableObject == null)
            return;
        DestroyEmptyThreadableObject();
        SetThreadableObjectsGoalRatio();
        CheckForNewShift();
    }

    /// <summary>
    /// LastEmptyThreadableObjectIndex keeps its value, so that CheckForNewShift still sees the
    /// change afterwards.
    /// </summary>
    protected virtual void DestroyEmptyThreadableObject()
    {
        if (EmptySpaceThreadableObject == null)
            return;
        ThreadableObjects.Remove(EmptySpaceThreadableObject);
        Destroy(EmptySpaceThreadableObject.Owner);
        EmptySpaceThreadableObject = null;
    }
}
