namespace Corvel.Engine;

public static partial class DebugGui
{
    const float TitleHeight = 28;

    sealed class Open
    {
        public int Id;
        public int Order;
        public int SeenIn;
        public Area Area; // in screen points, whatever the scale
    }

    static readonly List<Open> windows = [];
    static int top;
    static int raised;
    static int? dragged;

    /// <summary>
    /// A window that is dragged wherever there is no control. Answers where it shall stand next; the content is called with the room below
    /// the title.
    /// </summary>
    public static Area Window(int id, string title, Area area, Action<Area> content)
    {
        var window = windows.Find(w => w.Id == id);
        if (window is null)
            windows.Add(window = new Open { Id = id, Order = ++raised });
        window.SeenIn = Time.FrameCount;
        int before = top;
        top = window.Order;
        window.Area = Scaled(area);
        try
        {
            Box(area);
            Box(new Area(area.X, area.MaxY - TitleHeight, area.Width, TitleHeight), title);
            content(new Area(area.X + 4, area.Y + 4, area.Width - 8, area.Height - TitleHeight - 8));
            if (finger is { Phase: FingerPhase.Began } && IsPressed(area) && !isPressUsed)
                dragged = id;
        }
        finally
        {
            top = before;
        }
        if (dragged == id)
            area.Position += Drag;
        return area;
    }

    /// <summary>Whether a window lies there, so that the game gets no touches.</summary>
    internal static bool Covers(Vector2 point) => TopAt(point) is not null;

    static Open? TopAt(Vector2 point)
    {
        Open? found = null;
        foreach (var window in windows)
            if (window.Area.Contains(point) && (found is null || window.Order > found.Order))
                found = window;
        return found;
    }

    static void Raise(Vector2 point)
    {
        TopAt(point)?.Order = ++raised;
    }

    static void ForgetClosedWindows()
    {
        for (int i = windows.Count - 1; i >= 0; i--)
            if (windows[i].SeenIn < Time.FrameCount - 1)
                windows.RemoveAt(i);
    }

    /// <summary>No window above and no scroll view's edge hides it.</summary>
    static bool IsSeen(Vector2 point) => (clip is not { } seen || seen.Contains(point)) && (TopAt(point)?.Order ?? 0) <= top;
}
