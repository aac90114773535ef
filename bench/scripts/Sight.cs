/*
 * Tells whether a scene looks the same at two moments, by its drawings and by the window's pixels.
 * See looks around four times while the host runs on, and empties the list of each path that
 * changed meanwhile. Compare then reports a path only if its drawings differ and the pixels in
 * their boxes changed as well, so neither a covered change nor mere flicker counts.
 */
using Corvel.Engine;
using Corvel.UI.Components;

/// <summary>What stands still in the window, by its path; what moves has no looks.</summary>
sealed class Sight
{
    /// <summary>A drawing on the screen; what a child paints has none of its own.</summary>
    readonly record struct Look(Texture? Drawing, float Left, float Bottom, Area Box, uint Color);

    const float Seen = 0.3f; // opacity
    const float SamePlace = 12;
    const float SameSize = 1.05f;
    const int SameColor = 24; // of 255
    const float Edge = 20;
    const float Least = 8;
    const float LeastShare = 0.1f; // of a thing, in another colour; else it is covered
    const int Looks = 4; // what moves meanwhile does not count
    const float BetweenLooks = 0.7f;

    /// <summary>Parts of names of what lies as it fell, or as the child has put it there.</summary>
    static readonly string[] s_random = ["Pieces/", "IcingDone", "StickerOnStage"];

    /// <summary>What the child has chosen stays while it may choose again.</summary>
    const string Chosen = "/Fondant/";

    /// <summary>
    /// Filled as the object is made, so the constructor call in See is already the first of the
    /// four looks.
    /// </summary>
    readonly Dictionary<string, List<Look>> seen = LookAround();
    uint[] picture = [];

    Sight() { }

    public static Sight See(TestHost host)
    {
        var sight = new Sight();
        var seen = sight.seen;
        for (int i = 1; i < Looks; i++)
        {
            host.Seconds(BetweenLooks);
            var now = LookAround();
            // An empty list marks what moves, and it stays empty, since no later look has the same
            // count. The path is kept so that Compare does not call it new.
            foreach (var (path, looks) in now)
                if (!seen.TryGetValue(path, out var others) || !AreSame(looks, others))
                    seen[path] = [];
            foreach (string path in seen.Keys)
                if (!now.ContainsKey(path))
                    seen[path] = [];
        }
        // Read after the last look with no frame between, so that pixels and boxes belong
        // together.
        sight.picture = PictureRow.Read();
        return sight;
    }

    /// <summary>
    /// Things of the same name under one parent share a path, hence a list for each.
    /// </summary>
    static Dictionary<string, List<Look>> LookAround()
    {
        Dictionary<string, List<Look>> looks = [];
        var cameras = Camera.AllEnabled;
        foreach (var painter in SceneObject.FindAll<MeshPainter>())
        {
            string path = PathOf(painter.Owner);
            if (!painter.Enabled || painter.Drawn is not { } material || painter.GetInParents<UIButton>() is not null)
                continue;
            if (Array.Exists(s_random, path.Contains))
                continue;
            // The last fitting camera that draws to the window gives the place; what none shows is
            // left out.
            if (cameras.LastOrDefault(c => c.Target == null && c.Mask.Has(painter.Owner.Layer)) is not { } camera)
                continue;
            Vector2 low = camera.WorldToScreen(painter.Bounds.Min);
            Vector2 high = camera.WorldToScreen(painter.Bounds.Max);
            if (high.X < Edge || high.Y < Edge || low.X > Window.Width - Edge || low.Y > Window.Height - Edge)
                continue;
            var drawing = material.MainTexture is TargetTexture ? null : material.MainTexture;
            var look = new Look(drawing, 0, 0, new Area(low, high - low), Vertex.Pack(material.Color));
            if (painter.IsSprite(out var r))
                look = look with { Left = r.U0, Bottom = r.V0, Color = r.Color };
            // A sprite's own opacity counts together with its material's: 0.5 of 0.5 is 0.25, too
            // faint.
            if ((look.Color >> 24) / 255f * material.Color.A < Seen || look.Box.Width < Least || look.Box.Height < Least)
                continue;
            if (!looks.TryGetValue(path, out var same))
                looks[path] = same = [];
            same.Add(look);
        }
        return looks;
    }

    /// <summary>
    /// Root first, and without the mark of a copy, so a thing that is made anew keeps its path.
    /// </summary>
    static string PathOf(SceneObject o) => (o.Parent is { } above ? PathOf(above) + "/" : "") + o.Name.Replace("(Clone)", "");

    /// <summary>What looks otherwise later.</summary>
    public IEnumerable<(string Path, string What)> Compare(Sight later)
    {
        var pictures = new PictureRow();
        pictures.Compare(picture, later.picture);
        // The pictures must have been compared before this is asked. Empty looks give false, so
        // what moved is never reported as gone or new.
        bool IsSeen(IEnumerable<Look> looks) => looks.Any(look => pictures.Changed(look.Box, out float share) > 0 && share > LeastShare);
        foreach (var (path, looks) in seen)
            if (!later.seen.TryGetValue(path, out var others))
            {
                if (IsSeen(looks))
                    yield return (path, "is gone");
            }
            else if (looks.Count > 0 && others.Count > 0 && !AreSame(looks, others) && IsSeen(looks.Concat(others)))
                yield return (path, WhatDiffers(looks, others));
        foreach (var (path, looks) in later.seen)
            if (!seen.ContainsKey(path) && !path.Contains(Chosen) && IsSeen(looks))
                yield return (path, "is new");
    }

    static bool AreSame(List<Look> a, List<Look> b) =>
        a.Count == b.Count && a.TrueForAll(look => b.Exists(other => WhatDiffers(look, other) is null));

    /// <summary>
    /// Only for lists that are not empty and that AreSame tells apart: with equal counts, some old
    /// look then has no partner, and it is measured against the nearest one now.
    /// </summary>
    static string WhatDiffers(List<Look> old, List<Look> now)
    {
        if (old.Count != now.Count)
            return $"is there {now.Count} times, not {old.Count}";
        var look = old.Find(look => !now.Exists(other => WhatDiffers(look, other) is null));
        return WhatDiffers(look, now.MinBy(other => Vector2.Distance(other.Box.Center, look.Box.Center)))!;
    }

    /// <summary>
    /// The first difference wins: drawing, then place, size and colour.
    /// </summary>
    static string? WhatDiffers(Look old, Look now) =>
        (old.Drawing, old.Left, old.Bottom) != (now.Drawing, now.Left, now.Bottom) ? "is another drawing"
        : Vector2.Distance(old.Box.Center, now.Box.Center) > SamePlace ? $"stands {now.Box.Center - old.Box.Center} away"
        : IsOtherSize(old.Box.Width, now.Box.Width) || IsOtherSize(old.Box.Height, now.Box.Height)
            ? $"measures {now.Box.Size}, not {old.Box.Size}"
        : IsOtherColor(old.Color, now.Color) ? $"has the colour {now.Color:X8}, not {old.Color:X8}"
        : null;

    /// <summary>
    /// The 2 gives small things some play: 100 and 106 pass as equal, 100 and 108 do not.
    /// </summary>
    static bool IsOtherSize(float a, float b) => MathF.Max(a, b) > MathF.Min(a, b) * SameSize + 2;

    /// <summary>
    /// Compares the four bytes one by one, opacity included; 24 apart is still the same, 25 is not.
    /// </summary>
    static bool IsOtherColor(uint a, uint b)
    {
        for (int shift = 0; shift < 32; shift += 8)
            if (Math.Abs((int)(a >> shift & 255) - (int)(b >> shift & 255)) > SameColor)
                return true;
        return false;
    }
}
