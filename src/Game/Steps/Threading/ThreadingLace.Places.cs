/*
 * Works out where each piece belongs on the thread, as a ratio of the curve's length, and puts it
 * there. Widths are summed along the row, divided by the curve's length and set against the path's
 * alignment, which gives the goal ratio. OnFrame lets pieces run to that goal, while
 * CenterThreadableObjects puts them there at once. The tests for room read the goals too, so these
 * must be fresh before one asks.
 */
namespace Corvel.Gameplay.Beading;

/// <summary>Where everything belongs: as shares of the way's length.</summary>
public partial class ThreadingLace
{
    /// <summary>
    /// A spacer counts as the centre only on a thread aligned to the middle; elsewhere it is
    /// measured like any other piece.
    /// </summary>
    bool HasSpacer => CenteredSpacerThreadableObject != null && ThreadPath is { Alignment: ThreadAlignment.Middle };

    /// <summary>What has no room any more waits at the end.</summary>
    public virtual Vector2 GetThreadPathPosition(float ratio) =>
        ThreadPath?.Bezier is { } curve ? curve.PositionOnBezier(MathF.Min(1, ratio)) : default;

    /// <summary>
    /// Falls back to 1 without a curve or with one of no length, so that the divisions by it stay
    /// finite.
    /// </summary>
    public virtual float GetThreadPathLength() => ThreadPath?.Bezier is { Length: > 0 } curve ? curve.Length : 1;

    public virtual float GetThreadingLaceLength(int startIndex, int endIndexExclusive)
    {
        float sum = 0;
        for (int i = startIndex; i < endIndexExclusive; i++)
            sum += ThreadableObjects[i].Width;
        return sum;
    }

    /// <summary>False once the one looked for is reached, of which half counts.</summary>
    protected virtual bool AddToLength(ThreadableObject onLace, ThreadableObject lookedFor, ref float length)
    {
        bool isFound = ReferenceEquals(onLace, lookedFor);
        length += isFound ? onLace.Width / 2 : onLace.Width;
        return !isFound;
    }

    /// <summary>From the row's beginning, or from the spacer in its middle.</summary>
    public virtual float GetThreadableObjectPosition(ThreadableObject o)
    {
        // With a spacer the walk starts beside it and goes outwards, so the result is a distance
        // from the middle without a sign. Without one, at is -1 and the walk starts at index 0.
        int at = HasSpacer ? ThreadableObjects.IndexOf(CenteredSpacerThreadableObject!) : -1;
        int step = 1;
        float length = 0;
        if (at >= 0)
        {
            length = CenteredSpacerThreadableObject!.Width / 2;
            if (ThreadableObjects.IndexOf(o) is >= 0 and var place && place < at)
                step = -1;
        }
        // Widths 10, 20 and 30 without a spacer give 10 + 20 + 15 = 45 for the third piece. For a
        // piece that is not in the row the whole sum walked over comes back.
        for (int i = at + step; i >= 0 && i < ThreadableObjects.Count; i += step)
            if (!AddToLength(ThreadableObjects[i], o, ref length))
                break;
        return length;
    }

    public virtual float GetThreadableObjectRatio(ThreadableObject o)
    {
        // The spacer has to leave here, because the walk starts beside it and would never meet it.
        if (ThreadPath == null || HasSpacer && ReferenceEquals(o, CenteredSpacerThreadableObject))
            return 0.5f;
        float at = GetThreadableObjectPosition(o);
        float way = GetThreadPathLength();
        // The distance has no sign, so the side is read from the order in the row.
        if (HasSpacer)
            return ThreadableObjects.IndexOf(o) < ThreadableObjects.IndexOf(CenteredSpacerThreadableObject!)
                ? 0.5f - at / way
                : 0.5f + at / way;
        float row = GetThreadingLaceLength(0, ThreadableObjects.Count);
        // On a way of 200 with widths 10, 20 and 30 the second piece has at 20 and row 60. That
        // gives MinRatio + 0.1 from the left, MaxRatio - 0.2 from the right and 0.5 - 0.05 = 0.45
        // in the middle.
        return ThreadPath.Alignment switch
        {
            ThreadAlignment.LeftOrTop => ThreadPath.MinRatio + at / way,
            ThreadAlignment.RightOrBottom => ThreadPath.MaxRatio - (row - at) / way,
            _ => 0.5f + (at - row / 2) / way,
        };
    }

    public virtual void SetThreadableObjectGoalRatio(ThreadableObject o) => o.GoalRatioOnThreadingLace = GetThreadableObjectRatio(o);

    /// <summary>What still falls to the same place does so as fast as before: the next one would overtake it.</summary>
    public virtual void SetThreadableObjectsGoalRatio()
    {
        foreach (var o in ThreadableObjects)
        {
            float before = o.GoalRatioOnThreadingLace;
            SetThreadableObjectGoalRatio(o);
            if (MathF.Abs(o.GoalRatioOnThreadingLace - before) > AlmostNothing)
                o.Speed = ThreadableObjectMovingSpeed;
        }
    }

    public virtual void SetThreadableObjectOnThreadingLace(ThreadableObject o, float ratio)
    {
        if (o.State == ThreadableObjectState.Dragging || ThreadPath == null)
            return;
        // Count minus index is largest for the first piece: of three, with the default of -0.01,
        // the first gets -0.03 and the last -0.01 on top of the common depth.
        float depth =
            ThreadPath.Transform.Position.Z
            + ThreadableObjectZDepth
            + DepthBetweenObjects * (ThreadableObjects.Count - ThreadableObjects.IndexOf(o));
        o.Transform.Position = ((Vector3)GetThreadPathPosition(ratio)).WithZ(depth);
        // The direction comes from two points, 0.01 to either side. From ratio 1.01 on both are
        // held at the end of the way and coincide; then a zero vector is handed on, as no length
        // cannot be normalized.
        var tangent = GetThreadPathPosition(ratio + TangentStep) - GetThreadPathPosition(ratio - TangentStep);
        o.SetPerpendicularToTangent((Vector3)(tangent.Length > AlmostNothing ? tangent.Normalized : default));
    }

    /// <summary>
    /// Current and goal ratio become equal, so OnFrame finds nothing to slide.
    /// </summary>
    public virtual void SetThreadableObjectOnThreadingLaceWithoutAnimation(ThreadableObject o)
    {
        float ratio = GetThreadableObjectRatio(o);
        SetThreadableObjectOnThreadingLace(o, ratio);
        o.CurrentRatioOnThreadingLace = ratio;
        o.GoalRatioOnThreadingLace = ratio;
        o.IsEnabled = true;
    }

    protected virtual float GetClosestRatio(ThreadableObject o) =>
        ThreadPath?.Bezier is { } curve
            ? Numbers.Clamp(curve.ClosestRatioOnBezier(o.Transform.Position), ThreadPath.MinRatio, ThreadPath.MaxRatio)
            : 0;

    // ---- room ----

    float Reach(ThreadableObject o, float newWidth) => (o.Width / 2 + newWidth) / GetThreadPathLength();

    /// <summary>
    /// Measures from where the piece will rest, not from where it is now, so one still sliding
    /// counts as arrived. A width of 0 asks about the piece's own edge. ThreadPath must be set.
    /// </summary>
    public virtual bool IsThreadableObjectExceedingLeft(ThreadableObject o, float newThreadableObjectToAddWidth) =>
        ThreadPath!.MinRatio - (o.GoalRatioOnThreadingLace - Reach(o, newThreadableObjectToAddWidth)) > AlmostNothing;

    public virtual bool IsThreadableObjectExceedingRight(ThreadableObject o, float newThreadableObjectToAddWidth) =>
        o.GoalRatioOnThreadingLace + Reach(o, newThreadableObjectToAddWidth) - ThreadPath!.MaxRatio > AlmostNothing;

    /// <summary>
    /// Asks for a piece of MaxThreadableObjectWidth, so the answer may be no though a narrower one
    /// would still fit.
    /// </summary>
    public virtual bool CanAddOnTheRight() =>
        ThreadableObjects.Count == 0 || !IsThreadableObjectExceedingRight(ThreadableObjects[^1], MaxThreadableObjectWidth);

    public bool CanAddOnTheLeft() =>
        ThreadableObjects.Count == 0 || !IsThreadableObjectExceedingLeft(ThreadableObjects[0], MaxThreadableObjectWidth);

    /// <summary>
    /// A row held at one end grows only at the other, so just that one is asked. A centred row
    /// gives way to both sides and is full when neither end has room.
    /// </summary>
    public bool ThreadingLaceFull =>
        ThreadPath?.Alignment switch
        {
            ThreadAlignment.LeftOrTop => !CanAddOnTheRight(),
            ThreadAlignment.RightOrBottom => !CanAddOnTheLeft(),
            _ => !CanAddOnTheRight() && !CanAddOnTheLeft(),
        };

    // ---- something fixed in the middle ----

    public virtual void InsertCenteredSpacer(ThreadableObject spacer)
    {
        if (CenteredSpacerThreadableObject != null)
            return;
        // The spacer goes in before the middle piece, which becomes its next neighbour; in an
        // empty row it takes index 0.
        int middle = GetMiddleThreadableObject() is { } o ? ThreadableObjects.IndexOf(o) : 0;
        ThreadableObjects.Insert(middle, CenteredSpacerThreadableObject = spacer);
        spacer.CurrentRatioOnThreadingLace = 0.5f;
        spacer.GoalRatioOnThreadingLace = 0.5f;
        SetThreadableObjectOnThreadingLace(spacer, 0.5f);
        spacer.Owner.MoveUnder(Owner);
        CenterThreadableObjects();
    }

    public virtual void RemoveCenteredSpacer()
    {
        if (CenteredSpacerThreadableObject == null)
            return;
        ThreadableObjects.Remove(CenteredSpacerThreadableObject);
        CenteredSpacerThreadableObject = null;
        CenterThreadableObjects();
    }

    public virtual void CenterThreadableObjects()
    {
        // The gap goes first, so that its width no longer pushes the others apart when their
        // places are worked out.
        DestroyEmptyThreadableObject();
        foreach (var o in ThreadableObjects)
            SetThreadableObjectOnThreadingLaceWithoutAnimation(o);
    }

    public virtual ThreadableObject? GetMiddleThreadableObject()
    {
        float half = GetThreadingLaceLength(0, ThreadableObjects.Count) / 2;
        float before = 0;
        foreach (var o in ThreadableObjects)
        {
            // Picks the first piece whose centre is at or past half the row. Widths 10, 20 and 30
            // make a half of 30 and centres at 5, 20 and 45, so it is the third.
            if (before + o.Width / 2 >= half)
                return o;
            before += o.Width;
        }
        return null;
    }

    // ---- the thread itself ----

    public virtual void SwitchThreadPath(string strandId)
    {
        Destroy(ThreadPath.Live?.Owner);
        InstantiateThreadPath(strandId);
        // When the prefab could not be made, ThreadPath is null and the pieces stay where they
        // were.
        if (ThreadPath == null)
            return;
        // Lengths and positions are read from the curve, so it has to stand before the pieces are
        // placed.
        ThreadPath.BuildBezier();
        CenterThreadableObjects();
    }

    protected virtual void InstantiateThreadPath(string path)
    {
        ThreadPath = InstantiatePrefab<ThreadPath>(path);
        if (ThreadPath == null)
            return;
        ThreadPath.Owner.MoveUnder(Owner, keepWorld: false);
        ThreadPath.Transform.LocalPosition = default;
    }

    /// <summary>
    /// The template is checked for the component before it is copied, so a prefab without it leaves
    /// no copy in the scene. Each failure is logged and gives null, which callers must expect.
    /// </summary>
    protected T? InstantiatePrefab<T>(string path)
        where T : Component
    {
        if (path.Length == 0)
            Log.Warning("Could instantiate prefab (invalid path)", Owner);
        else if (Assets.ByPath<SceneObject>(path) is not { } template || template.Get<T>() is null)
            Log.Warning($"Could instantiate prefab at \"{path}\".", Owner);
        else if (Copy(template).Get<T>() is { } made)
            return made;
        else
            Log.Warning($"Instantiated prefab at \"{path}\", but it's null...", Owner);
        return null;
    }

    public virtual void SetLayer(string layerName)
    {
        int layer = Layers.ByName(layerName);
        foreach (var part in GetAllInChildren<Transform>())
            part.Owner.Layer = layer;
    }

    protected virtual void SetLayerRecursively(Transform part, int layer) => part.Owner.SetLayer(layer, true);

    public virtual void EnableAllThreadableObjects()
    {
        foreach (var o in ThreadableObjects)
            o.IsEnabled = true;
    }

    public virtual void DisableAllThreadableObjects()
    {
        foreach (var o in ThreadableObjects)
            o.IsEnabled = false;
    }

    // ---- how large it is with all that is on it ----

    (Vector2 Min, Vector2 Max) Extents
    {
        get
        {
            // The limits start inside out, so that the first box replaces all four.
            float right = float.MinValue;
            float left = float.MaxValue;
            float top = float.MinValue;
            float bottom = float.MaxValue;
            GetExtents(ref right, ref left, ref top, ref bottom);
            return (new Vector2(left, bottom), new Vector2(right, top));
        }
    }

    public virtual Vector2 ThreadingLaceDimensions() => Extents is var (min, max) ? max - min : default;

    public virtual Vector2 ThreadingLaceCenter() => Extents is var (min, max) ? (min + max) / 2 : default;

    protected virtual void GetExtents(ref float widthMaxValue, ref float widthMinValue, ref float heightMaxValue, ref float heightMinValue)
    {
        List<Box> all = [.. ThreadableObjects.Select(o => o.Bounds)];
        foreach (var part in (Component?[])[ThreadPath?.Sprite, ThreadPath?.DecorationAnchor])
            if (part != null)
                all.AddRange(part.GetAllInChildren<Renderer>().Select(r => r.Bounds));
        foreach (var box in all)
        {
            widthMaxValue = MathF.Max(widthMaxValue, box.Max.X);
            widthMinValue = MathF.Min(widthMinValue, box.Min.X);
            heightMaxValue = MathF.Max(heightMaxValue, box.Max.Y);
            heightMinValue = MathF.Min(heightMinValue, box.Min.Y);
        }
    }
}
