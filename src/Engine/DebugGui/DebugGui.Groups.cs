namespace Corvel.Engine;

public static partial class DebugGui
{
    static readonly TextLayout fitting = new();
    static bool isMeasuring;

    /// <summary>
    /// Lays elements out by themselves, one below the other or from the left. The content is called twice: first to learn what it
    /// needs, when nothing is shown and nothing answers, then in earnest. It asks for the same places both times.
    /// </summary>
    public static void Lay(Area room, bool isRow, Action<Group> content, float spacing = 4)
    {
        var group = new Group(isRow, spacing);
        group.Measure(content);
        if (!isMeasuring)
            group.Show(room, content);
        Last = room;
    }

    /// <summary>Elements that share a room.</summary>
    public sealed class Group
    {
        readonly record struct Part(Vector2 Needs, float Share, Group? Inner);

        readonly List<Part> parts = [];
        readonly bool isRow;
        readonly float spacing;
        Area left;
        float spare;
        float shares;
        int next;
        bool isMeasured;

        internal Group(bool isRow, float spacing)
        {
            this.isRow = isRow;
            this.spacing = spacing;
        }

        float Along(Vector2 size) => isRow ? size.X : size.Y;

        Vector2 Size(float along) => isRow ? new Vector2(along, 0) : new Vector2(0, along);

        Vector2 Needs
        {
            get
            {
                float along = spacing * Math.Max(0, parts.Count - 1);
                float across = 0;
                foreach (var part in parts)
                {
                    along += Along(part.Needs);
                    across = MathF.Max(across, isRow ? part.Needs.Y : part.Needs.X);
                }
                return isRow ? new Vector2(along, across) : new Vector2(across, along);
            }
        }

        internal void Measure(Action<Group> content)
        {
            bool before = isMeasuring;
            isMeasuring = true;
            try
            {
                content(this);
            }
            finally
            {
                isMeasuring = before;
            }
            isMeasured = true;
        }

        internal void Show(Area room, Action<Group> content)
        {
            left = room;
            next = 0;
            shares = 0;
            foreach (var part in parts)
                shares += part.Share;
            spare = MathF.Max(0, Along(room.Size) - Along(Needs));
            content(this);
        }

        Area Take(Vector2 needs, float share, Group? inner = null)
        {
            if (!isMeasured)
            {
                parts.Add(new Part(needs, share, inner));
                return default;
            }
            if (next == parts.Count)
                return default; // the content has grown since it was measured: it shows in the next picture
            var part = parts[next++];
            float length = Along(part.Needs) + (part.Share > 0 ? spare * part.Share / shares : 0);
            var line = new Line(left, isRow, spacing);
            var place = line.Next(length);
            left = line.Rest;
            return place;
        }

        /// <summary>A place of fixed length.</summary>
        public Area Next(float length) => Take(Size(length), 0);

        /// <summary>A place that takes its share of what the others leave, and at least some length.</summary>
        public Area Grow(float share = 1, float least = 0) => Take(Size(least), share);

        /// <summary>As large as a text with a little air around it.</summary>
        public Area Fit(string text, int fontSize = 18, float share = 0)
        {
            if (isMeasured)
                return Take(default, share);
            fitting.Set(text, new TextSettings { Size = fontSize, Wraps = false }, default);
            return Take(fitting.Needed + new Vector2(12, 6), share);
        }

        /// <summary>A row or column inside this one, as large as what it holds.</summary>
        public void Within(bool isRow, Action<Group> content, float share = 0)
        {
            if (!isMeasured)
            {
                var inner = new Group(isRow, spacing);
                inner.Measure(content);
                Take(inner.Needs, share, inner);
                return;
            }
            if (next == parts.Count)
                return;
            var shown = parts[next].Inner;
            var room = Take(default, share);
            shown?.Show(room, content);
        }
    }
}
