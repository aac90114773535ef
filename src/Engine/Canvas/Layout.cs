/*
 * Gathers changed rectangles and waiting listeners, and works them off in rounds. Mark queues the
 * topmost governing rectangle above a change; AllNow empties both queues, runs Now on the
 * rectangles and calls the listeners around it. Now handles the whole width before the height,
 * measuring from the children up and placing from the parents down. Groups and fitters learn the
 * wishes of a rectangle through Smallest, Preferred and Flexible, which all rest on Ask.
 */
namespace Corvel.Engine;

/// <summary>An element with wishes for its size. Axis 0 is the width, 1 the height; -1 is no wish.</summary>
public interface ISized
{
    float Smallest(int axis);
    float Preferred(int axis);
    float Flexible(int axis);
}

/// <summary>
/// Before is told ahead of the placing; During and After follow one another when the rectangles of
/// the round are placed.
/// </summary>
public enum LayoutPhase
{
    Before,
    During,
    After,
}

/// <summary>Takes part in the next layout.</summary>
public interface ILayoutUpdate
{
    void OnLayout(LayoutPhase phase);
    void LayoutComplete();

    /// <summary>Its place and looks are final for this picture.</summary>
    void GraphicComplete();
}

/// <summary>Sizes and places what groups and fitters govern, once per frame and only where something changed.</summary>
public static class Layout
{
    /// <summary>
    /// Listeners may register or mark again in each round; this limit ends such a circle, and what
    /// is left waits for the next call.
    /// </summary>
    const int MostRounds = 10;

    static readonly List<WidgetRect> marked = [];
    static readonly List<ILayoutUpdate> updates = [];
    /// <summary>
    /// On while Now runs, so that size changes made by the layout itself don't queue more work.
    /// </summary>
    static bool isPlacing;

    static Layout() =>
        Statics.OnReset(() =>
        {
            marked.Clear();
            updates.Clear();
            isPlacing = false;
        });

    /// <summary>Asks to be called once, in the next layout.</summary>
    public static void Register(ILayoutUpdate update)
    {
        if (!updates.Contains(update))
            updates.Add(update);
    }

    public static void Unregister(ILayoutUpdate update) => updates.Remove(update);

    /// <summary>Call it when a rectangle has changed: its group or fitter then lays it out anew.</summary>
    public static void Mark(WidgetRect rect)
    {
        if (isPlacing || rect.owner is null)
            return;
        WidgetRect? top = Governs(rect) ? rect : null;
        // Climbs while each parent has a layout part and stops at the first that has none. A text
        // in a row inside another row queues the outer row, since its size can change both; a
        // plain panel in between would end the climb at the inner row.
        for (
            var above = rect.owner.Parent?.transform as WidgetRect;
            above is not null && Governs(above);
            above = above.owner.Parent?.transform as WidgetRect
        )
            top = above;
        if (top is not null && !marked.Contains(top))
            marked.Add(top);
    }

    static bool Governs(WidgetRect rect)
    {
        // Disabled parts count here too; Measure and Place are what pass over them.
        foreach (var c in rect.owner.components)
            if (c is LayoutPart)
                return true;
        return false;
    }

    internal static void Advance()
    {
        WidgetGraphic.AdvanceFades();
        AllNow();
    }

    /// <summary>Does now what otherwise waits for the next picture.</summary>
    public static void AllNow()
    {
        // Canvases come first, so that the rectangles below are placed into the new size.
        WidgetCanvas.FitAll();
        for (int round = 0; round < MostRounds && marked.Count + updates.Count > 0; round++)
        {
            using var lease = Pooled<ILayoutUpdate>.Borrow(out var asked);
            using var lease2 = Pooled<WidgetRect>.Borrow(out var rects);
            // Works on copies and empties the queues beforehand: what callbacks register or mark
            // goes into the next round and doesn't disturb these loops.
            asked.AddRange(updates);
            rects.AddRange(marked);
            updates.Clear();
            marked.Clear();
            Tell(asked, LayoutPhase.Before);
            foreach (var rect in rects)
                if (!rect.IsDoomed && rect.owner.ActiveInScene)
                    Now(rect);
            Tell(asked, LayoutPhase.During);
            Tell(asked, LayoutPhase.After);
            foreach (var update in asked)
                if (IsThere(update))
                    Guarded.Call(update.LayoutComplete, update);
            foreach (var update in asked)
                if (IsThere(update))
                    Guarded.Call(update.GraphicComplete, update);
        }
    }

    /// <summary>
    /// Only engine objects can be doomed; other listeners count as present.
    /// </summary>
    static bool IsThere(ILayoutUpdate update) => update is not EngineObject { IsDoomed: true };

    static void Tell(List<ILayoutUpdate> asked, LayoutPhase phase)
    {
        // Each call is guarded by itself, so one failing listener doesn't keep the others from
        // being told.
        foreach (var update in asked)
            if (IsThere(update))
                try
                {
                    update.OnLayout(phase);
                }
                catch (Exception e)
                {
                    Log.Exception(e, update as EngineObject);
                }
    }

    /// <summary>Lays out one rectangle and all below it, now.</summary>
    public static void Now(WidgetRect rect)
    {
        // The earlier value is put back, not false: after a nested call the outer layout is still
        // placing.
        bool before = isPlacing;
        isPlacing = true;
        try
        {
            // The width of the whole tree is settled before any height is measured, because
            // wrapped text and grids take their height from their width.
            for (int axis = 0; axis < 2; axis++)
            {
                Measure(rect.Owner, axis);
                Place(rect.Owner, axis);
            }
        }
        finally
        {
            isPlacing = before;
        }
    }

    static void Measure(SceneObject o, int axis)
    {
        // Children first, because a group adds up wishes that nested groups must have worked out
        // already.
        foreach (var child in o.children)
            if (child.Active)
                Measure(child, axis);
        foreach (var c in o.components)
            if (c is LayoutPart { IsRunning: true } part)
                part.Measure(axis);
    }

    static void Place(SceneObject o, int axis)
    {
        foreach (var c in o.components)
            if (c is LayoutPart { IsRunning: true } and not WidgetLayout)
                ((LayoutPart)c).Place(axis);
        foreach (var c in o.components)
            if (c is WidgetLayout { IsRunning: true } group)
                group.Place(axis); // into the size that the fitters gave
        // Children last, the reverse of Measure: a nested group divides the size that its parent
        // has just set.
        foreach (var child in o.children)
            if (child.Active)
                Place(child, axis);
    }

    public static float Smallest(WidgetRect rect, int axis) => Ask(rect, axis, 0);

    /// <summary>
    /// Never below the smallest size: a smallest of 80 and a preferred of 50 give 80.
    /// </summary>
    public static float Preferred(WidgetRect rect, int axis) => MathF.Max(Smallest(rect, axis), Ask(rect, axis, 1));

    public static float Flexible(WidgetRect rect, int axis) => Ask(rect, axis, 2);

    /// <summary>Written sizes win over what graphics and groups ask for.</summary>
    static float Ask(WidgetRect rect, int axis, int what)
    {
        // Starting at 0 turns "no wish" into 0 when nobody asks for anything.
        float most = 0;
        foreach (var c in rect.owner.components)
        {
            if (c is not ISized sized || !c.Enabled)
                continue;
            float wish = what switch
            {
                0 => sized.Smallest(axis),
                1 => sized.Preferred(axis),
                _ => sized.Flexible(axis),
            };
            // Wins whatever its place among the components: an image that asks for 120 beside a
            // LayoutSize of 80 gives 80. A -1 falls through, and the 120 stands.
            if (wish >= 0 && c is LayoutSize)
                return wish;
            most = MathF.Max(most, wish);
        }
        return most;
    }
}
