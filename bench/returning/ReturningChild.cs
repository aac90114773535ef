using Corvel.Engine;
using Corvel.QZB;
using Corvel.UI.Components;

/// <summary>
/// Makes dishes by the scripts of `tests/Play`. After some touches in each step it goes back to the one before, does that again and comes
/// back. Names what looks otherwise than the first time.
/// </summary>
sealed class ReturningChild(string content, string dish, int touchesBefore) : ScriptedChild(content, dish)
{
    /// <summary>A drawing on the screen; what a child paints has none of its own.</summary>
    readonly record struct Look(Texture? Drawing, float Left, float Bottom, Area Box, uint Color);

    /// <summary>What stands still, by its path; what moves has no looks.</summary>
    sealed record Sight(Dictionary<string, List<Look>> Looks, uint[] Picture);

    const string End = "LunchBoxShape"; // the kitchen is left
    const float Seen = 0.3f; // opacity
    const float SamePlace = 12;
    const float SameSize = 1.05f;
    const int SameColor = 24; // of 255
    const float Edge = 20;
    const float Least = 8;
    const float LeastShare = 0.1f; // of a thing, in another colour; else it is covered
    const int Looks = 4; // what moves meanwhile does not count
    const float BetweenLooks = 0.7f;
    const float Rest = 3;
    const float Moment = 0.3f; // what was touched still moves
    const int Patience = 5; // lines that come too late, since a step was done earlier

    /// <summary>Parts of names of what lies as it fell, or as the child has put it there.</summary>
    static readonly string[] s_random = ["Pieces/", "IcingDone", "StickerOnStage"];

    /// <summary>What the child has chosen stays while it may choose again.</summary>
    const string Chosen = "/Fondant/";

    readonly List<ScriptLine> lines = DishScripts.Read(dish);
    readonly Dictionary<int, Sight> first = []; // by step
    readonly PictureRow pictures = new();
    readonly Dictionary<int, int> begins = []; // the line with which a step begins
    readonly SortedSet<string> found = [];
    int returns;

    /// <summary>Dishes may follow the number of touches in each step before it goes back; without one it goes back at once.</summary>
    public static int Run(string content, string[] args)
    {
        TouchScript.RealPatience = 0;
        using var window = new GameWindow("Returning", 1024, 768, offscreen: true);
        bool isInMiddle = int.TryParse(args.FirstOrDefault(), out int touches);
        int returns = 0;
        int faults = 0;
        foreach (string dish in DishScripts.AllOr(isInMiddle ? args[1..] : args))
        {
            using var child = new ReturningChild(content, dish, touches);
            child.Play();
            foreach (string finding in child.found)
                Console.WriteLine($"{dish} {finding}");
            returns += child.returns;
            faults += child.found.Count;
        }
        Console.WriteLine($"went back {returns} times: {faults} things looked otherwise");
        return faults == 0 ? 0 : 1;
    }

    static bool IsAt(int step) => StepNow()?.StepIndex == step;

    void Play()
    {
        Arrives();
        int late = 0;
        int step = -1;
        int touches = 0; // in this step
        for (int i = 0; i < lines.Count; i++)
        {
            if (StepNow()?.StepName == End)
                return;
            if (!lines[i].IsWait && StepNow() is { StepIndex: var next } && !begins.ContainsKey(next))
            {
                if (!Arrives() || !IsAt(next))
                    continue;
                host.Seconds(Rest);
                (step, touches) = (next, 0);
                begins[step] = i;
                first[step] = See();
                if (StepNow() is RevealPayoffRecipeStep)
                    TakesDishBack(first[step]);
            }
            if (touches == touchesBefore && begins.Count > 1 && IsAt(step))
            {
                touches++;
                if (GoesBack(step))
                {
                    if (StepNow()?.StepIndex < step && !ReturnsTo(step))
                        return;
                    if (IsAt(step))
                        i = begins[step];
                }
            }
            if (!lines[i].IsWait)
                touches++;
            late = Does(lines[i].Text) || lines[i].IsWait ? 0 : late + 1;
            if (late <= Patience)
                continue;
            found.Add($"{StepNow()?.StepIndex} {StepNow()?.StepName}: the script fails at '{lines[i].Text}'");
            return;
        }
        if (!host.Until(() => StepNow() is RevealPayoffRecipeStep, 30))
            found.Add($"{StepNow()?.StepIndex} {StepNow()?.StepName}: the script ends before the dish is done");
        else if (!begins.ContainsKey(StepNow()!.StepIndex))
        {
            Arrives();
            host.Seconds(Rest);
            TakesDishBack(See());
        }
    }

    /// <summary>In the lunchbox's steps the dish is out of sight, and still goes back with the child.</summary>
    void TakesDishBack(Sight old)
    {
        var step = StepNow()!;
        RecipeManager.Instance.RestoreItems(step);
        Compare($"{step.StepIndex} {step.StepName}, back to the lunchbox", old, See());
    }

    /// <summary>False where there is no way back: in a menu, or at a present that waits for its child.</summary>
    bool GoesBack(int step)
    {
        host.Seconds(Moment);
        if (!Does("touch PauseButton"))
            return false;
        if (!Does("wait 1\ntouch Panel/Back"))
        {
            Does("touch Panel/Play");
            return false;
        }
        host.Until(() => !IsAt(step), 5);
        Arrives();
        if (IsAt(step) && touchesBefore == 0) // else it was just over, and the way back from the next one leads here
            found.Add($"{step}: nobody comes back from here");
        return true;
    }

    /// <summary>Does again what leads here; false if it leads elsewhere.</summary>
    bool ReturnsTo(int step)
    {
        var before = StepNow()!;
        returns++;
        host.Seconds(Rest);
        if (first.TryGetValue(before.StepIndex, out var old))
            Compare($"{before.StepIndex} {before.StepName}, back from {step}", old, See());
        for (int i = begins.Where(b => b.Key <= before.StepIndex).Max(b => b.Value); i < begins[step]; i++)
            Does(lines[i].Text);
        host.Until(() => IsAt(step), 10);
        Arrives();
        host.Seconds(Rest);
        if (!IsAt(step))
        {
            found.Add($"{before.StepIndex} {before.StepName}: done again, it leads to {StepNow()?.StepIndex}, not to {step}");
            return false;
        }
        Compare($"{step} {StepNow()!.StepName}, for the second time", first[step], See());
        return true;
    }

    // ---- what is seen ----

    Sight See()
    {
        var seen = LookAround();
        for (int i = 1; i < Looks; i++)
        {
            host.Seconds(BetweenLooks);
            var now = LookAround();
            foreach (var (path, looks) in now)
                if (!seen.TryGetValue(path, out var others) || !AreSame(looks, others))
                    seen[path] = [];
            foreach (string path in seen.Keys)
                if (!now.ContainsKey(path))
                    seen[path] = [];
        }
        return new Sight(seen, PictureRow.Read());
    }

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
            if ((look.Color >> 24) / 255f * material.Color.A < Seen || look.Box.Width < Least || look.Box.Height < Least)
                continue;
            if (!looks.TryGetValue(path, out var same))
                looks[path] = same = [];
            same.Add(look);
        }
        return looks;
    }

    static string PathOf(SceneObject o) => (o.Parent is { } above ? PathOf(above) + "/" : "") + o.Name.Replace("(Clone)", "");

    // ---- what differs ----

    void Compare(string place, Sight old, Sight now)
    {
        pictures.Compare(old.Picture, now.Picture);
        foreach (var (path, looks) in old.Looks)
            if (!now.Looks.TryGetValue(path, out var others))
                Tell(place, path, looks, "is gone");
            else if (looks.Count > 0 && others.Count > 0 && !AreSame(looks, others))
                Tell(place, path, [.. looks, .. others], WhatDiffers(looks, others));
        foreach (var (path, looks) in now.Looks)
            if (!old.Looks.ContainsKey(path) && !path.Contains(Chosen))
                Tell(place, path, looks, "is new");
    }

    void Tell(string place, string path, List<Look> looks, string what)
    {
        if (looks.Exists(look => pictures.Changed(look.Box, out float share) > 0 && share > LeastShare))
            found.Add($"{place}: {path} {what}");
    }

    static bool AreSame(List<Look> a, List<Look> b) =>
        a.Count == b.Count && a.TrueForAll(look => b.Exists(other => WhatDiffers(look, other) is null));

    static string WhatDiffers(List<Look> old, List<Look> now)
    {
        if (old.Count != now.Count)
            return $"is there {now.Count} times, not {old.Count}";
        var look = old.Find(look => !now.Exists(other => WhatDiffers(look, other) is null));
        return WhatDiffers(look, now.MinBy(other => Vector2.Distance(other.Box.Center, look.Box.Center)))!;
    }

    static string? WhatDiffers(Look old, Look now) =>
        (old.Drawing, old.Left, old.Bottom) != (now.Drawing, now.Left, now.Bottom) ? "is another drawing"
        : Vector2.Distance(old.Box.Center, now.Box.Center) > SamePlace ? $"stands {now.Box.Center - old.Box.Center} away"
        : IsOtherSize(old.Box.Width, now.Box.Width) || IsOtherSize(old.Box.Height, now.Box.Height)
            ? $"measures {now.Box.Size}, not {old.Box.Size}"
        : IsOtherColor(old.Color, now.Color) ? $"has the colour {now.Color:X8}, not {old.Color:X8}"
        : null;

    static bool IsOtherSize(float a, float b) => MathF.Max(a, b) > MathF.Min(a, b) * SameSize + 2;

    static bool IsOtherColor(uint a, uint b)
    {
        for (int shift = 0; shift < 32; shift += 8)
            if (Math.Abs((int)(a >> shift & 255) - (int)(b >> shift & 255)) > SameColor)
                return true;
        return false;
    }
}
