using System.Diagnostics;
using System.Globalization;
using Corvel;
using Corvel.Engine;
using Corvel.Flow;
using Corvel.Gameplay.Drawing;
using Corvel.QZB;

/// <summary>
/// Makes dishes by the scripts of `tests/Play`, but reaches for the next thing while the last one is still at work. Names what is deaf
/// to it, what vanishes in its hand, where the dish is otherwise in the end, and where nobody can go on after that.
/// </summary>
sealed partial class HastyChild : ScriptedChild
{
    const string Arrow = "Next/Button"; // whatever comes after it is too late for the step
    const float Moment = 0.3f;
    const float LongestMoment = 3;
    const float LongestEnd = 15;
    const float LongestSearch = 2;
    const int CalmRounds = 3;
    const int LongestRow = 10;
    const int FramesBetweenLines = 3;
    const float SamePlace = 60;
    const int OneStepOf = 2; // is done again calmly: that takes as long as the hurry
    const int OneLunchOf = 3;
    const string BeginsWith = "wait view ";

    readonly System.Random chance;
    readonly string dish;
    readonly int seed;
    readonly HastyFindings findings;

    /// <summary>What was done since the step began, as a script.</summary>
    readonly List<string> diary = [];
    readonly List<Grip> grips = [];
    readonly HashSet<int> fingersDown = [];

    /// <summary>What takes the place of a thing is there a frame or two before that goes.</summary>
    readonly Picture[] pictures = [new(), new(), new(), new()];
    readonly Exchange exchange = new();
    (SceneObject, string)? told;
    Reach? reach;
    int begun; // the line with which the part begins
    string line = "";
    List<ScriptLine.Goal> goals = []; // of the line

    /// <summary>One seed is one game of a dish, and plays the same each time.</summary>
    public static int Run(string content, int games, int firstSeed, string[] dishes)
    {
        TouchScript.RealPatience = 0;
        var time = Stopwatch.StartNew();
        dishes = DishScripts.AllOr(dishes);
        using var window = new GameWindow("Hasty", 1024, 768, offscreen: true);
        var findings = new HastyFindings();
        for (int game = 0; game < games; game++)
            Play(content, dishes[game % dishes.Length], firstSeed + game, findings);
        int places = findings.Tell();
        Console.WriteLine($"{findings.Fingers} fingers in {games} games, {time.Elapsed.TotalSeconds:0} s: {places} places lose them");
        return places == 0 ? 0 : 1;
    }

    /// <summary>Where nobody gets on, another child goes on with the next step.</summary>
    static void Play(string content, string dish, int seed, HastyFindings findings)
    {
        var lines = DishScripts.Read(dish);
        LeaveOutAside(lines);
        int lunch = lines.FindIndex(l => l.Text.StartsWith(BeginsWith + School, StringComparison.Ordinal));
        if (lunch >= 0)
            lines.RemoveRange(lunch, lines.Count - lunch);
        int next = 0;
        for (int? step = 0; step is { } first; )
        {
            using var child = new HastyChild(content, dish, first, seed, findings);
            step = child.Play(lines, ref next);
            if (step is null && child.chance.Next(OneLunchOf) == 0)
                child.HasLunch();
        }
    }

    /// <summary>What leads back leads to the same step once more.</summary>
    static void LeaveOutAside(List<ScriptLine> lines)
    {
        int aside = lines.FindIndex(l => l.IsAside);
        if (aside < 0)
            return;
        var begin = lines[..aside].FindLast(l => l.Text.StartsWith(BeginsWith, StringComparison.Ordinal));
        int again = lines.LastIndexOf(begin!);
        lines.RemoveRange(aside, Math.Max(aside, again + 1) - aside);
    }

    HastyChild(string content, string dish, int step, int seed, HastyFindings findings)
        : base(content, dish, step)
    {
        (this.dish, this.seed, this.findings) = (dish, seed, findings);
        chance = new System.Random(seed + step);
    }

    // ---- the game ----

    /// <summary>The step after the one where it is stuck.</summary>
    int? Play(List<ScriptLine> lines, ref int next)
    {
        Arrives();
        while ((FindPart(lines, ref next) ?? FindUntold()) is { } part)
        {
            if (StepNow() is not { } step)
            {
                part.ForEach(l => Does(l));
                continue;
            }
            diary.Clear();
            diary.Add($"start --recipe {dish} --step {step.StepIndex} --seed {seed}");
            deeds.Begin(step);
            PlayPart(part, step);
            if (next == lines.Count && !step.ShowPausePanel()) // the dish is done
                continue;
            if (GetsOn(part, step))
            {
                if (chance.Next(OneStepOf) == 0 && !CompareWithCalm(part, step))
                    return step.StepIndex + 1;
                continue;
            }
            findings.Add("stuck", step.StepName, "nobody gets on", Where(step), Again, diary);
            return step.StepIndex + 1;
        }
        return null;
    }

    /// <summary>
    /// The lines for the view that is open now; a hasty hand may have done some parts already, and steps of one kind may share theirs.
    /// </summary>
    List<ScriptLine>? FindPart(List<ScriptLine> lines, ref int next)
    {
        Until(() => FlowManager.Instance is { IsBusy: false, CurrentView.State: ViewStateId.Opened }, LongestEnd);
        string begin = $"{BeginsWith}{FlowManager.Instance.CurrentView?.Key} ";
        bool Begins(ScriptLine l) => l.Text.StartsWith(begin, StringComparison.Ordinal);
        bool isShared = StepNow() != deeds.Step && Begins(lines[begun]) && !(next < lines.Count && Begins(lines[next]));
        int from = isShared ? begun : lines.FindIndex(next, Begins);
        if (from < 0)
            return null;
        begun = from;
        next = lines.FindIndex(from + 1, l => l.Text.StartsWith(BeginsWith, StringComparison.Ordinal));
        if (next < 0)
            next = lines.Count;
        return lines[from..next];
    }

    /// <summary>No script has lines for a step in which there is nothing to choose, and little to do.</summary>
    List<ScriptLine>? FindUntold() => StepNow() is { } step && step != deeds.Step && step.ShowPausePanel() ? [] : null;

    void PlayPart(List<ScriptLine> part, RecipeStep step)
    {
        foreach (var l in part)
            if (StepNow() != step)
                return;
            else if (l.IsWait || l.Text.Contains(Arrow) || chance.Next(2) == 0)
                Does(l);
            else if (Until(() => l.FindGoals().Count > 0, LongestSearch))
                DoesHastily(l.UsesShelf && chance.Next(2) == 0 ? Pulled(l) : l);
    }

    /// <summary>What a touch takes from the tray can be pulled out as well.</summary>
    static ScriptLine Pulled(ScriptLine l)
    {
        var words = l.Text.Split(' ');
        return words is ["touch", var thing, ..] ? new ScriptLine($"drag {thing} to {Reach.Text(Reach.Middle)} in 0.4") : l;
    }

    /// <summary>What a hurry has left undone is done calmly.</summary>
    bool GetsOn(List<ScriptLine> part, RecipeStep step)
    {
        bool IsOver() => StepNow() != step;
        if (Until(IsOver, LongestEnd))
            return true;
        for (int round = 0; round < CalmRounds; round++)
        {
            foreach (var l in part.Append(new ScriptLine("touch Next/Button")))
                if (IsOver())
                    return true;
                else
                    Does(l);
            for (int way = 0; way < LongestRow && !IsOver() && FindWay() is { } shown; way++)
                Does(shown);
            if (Until(IsOver, LongestEnd))
                return true;
        }
        return false;
    }

    /// <summary>What the script does not name, since another thing was chosen: it is carried or touched as its hand shows.</summary>
    ScriptLine? FindWay()
    {
        List<string> ways = [];
        foreach (var thing in SceneObject.FindAll<IKnowsWay>())
            if (thing.TryFindWay(out var from, out var to))
                ways.Add($"drag {Reach.Text(OnScreen(from))} to {Reach.Text(OnScreen(to))}");
        foreach (var thing in SceneObject.FindAll<TapTarget>())
            if (TouchScript.PlaceOf(thing.Owner) is { } at)
                ways.Add($"touch {Reach.Text(at)}");
        foreach (var canvas in SceneObject.FindAll<TouchableCanvas>())
            if (canvas is { IsEnabled: true, Renderer.Bounds: var area })
            {
                var (low, high) = (OnScreen(area.Min), OnScreen(area.Max)); // it may reach beyond the window
                float y = Numbers.Lerp(MathF.Max(low.Y, 0), MathF.Min(high.Y, Window.Height), chance.NextSingle());
                var from = new Vector2(MathF.Max(low.X, 1), y);
                ways.Add($"drag {Reach.Text(from)} to {Reach.Text(new Vector2(MathF.Min(high.X, Window.Width - 1), y))}");
            }
        return ways.Count == 0 ? null : new ScriptLine(ways[chance.Next(ways.Count)]);
    }

    static Vector2 OnScreen(Vector3 place) => Camera.Main!.WorldToScreen(place);

    bool Until(Func<bool> condition, float seconds)
    {
        int frames = 0;
        for (; frames < seconds * 60 && !condition(); frames++)
            Frame();
        Note(frames);
        return condition();
    }

    void Note(int frames)
    {
        if (frames > 0)
            diary.Add(string.Create(CultureInfo.InvariantCulture, $"wait {frames / 60f:0.00}"));
    }

    void Does(ScriptLine l)
    {
        if (!l.IsWait && !Until(() => l.FindGoals().Count > 0, LongestSearch))
            return;
        Begin(l);
        var play = TouchScript.FromText(line);
        int frames = 0;
        for (; play.Step(); frames++)
            Frame();
        if (play.Fault is null)
            return;
        diary.RemoveAt(diary.Count - 1);
        Note(frames);
    }

    void Begin(ScriptLine l)
    {
        line = l.Text;
        diary.Add(line);
        goals = l.IsWait ? [] : l.FindGoals();
    }

    /// <summary>At once, or still during the touch, it reaches for another thing.</summary>
    void DoesHastily(ScriptLine l)
    {
        Begin(l);
        var free = FreeThing.FindAll();
        bool isDuring = chance.Next(4) == 0;
        float moment = chance.NextSingle() * (isDuring || chance.Next(3) > 0 ? Moment : LongestMoment);
        int left = (int)(moment * 60);
        bool hasTouched = false;
        bool hasReached = false;
        var play = TouchScript.FromText(line);
        while (true)
        {
            bool isBusy = play.Step();
            hasTouched |= fingersDown.Count > 0;
            bool isDue = !isBusy || hasTouched && (isDuring || fingersDown.Count == 0);
            if (!hasReached && isDue && left-- <= 0)
            {
                hasReached = true;
                reach = Choose(free, isDuring);
                if (!isDuring)
                    Note((int)(moment * 60) - FramesBetweenLines);
                if (reach is not null)
                {
                    string when = string.Create(CultureInfo.InvariantCulture, $"{moment:0.00} s {(isDuring ? "into" : "after")} '{line}'");
                    reach.How = $"{reach.Kind} {when}";
                    diary.Add($"{(isDuring ? "and " : "")}{reach.Line} # {reach.Aim.Name}, {when}");
                }
            }
            bool isReaching = reach?.Script.Step() == true;
            if (!isBusy && !isReaching && hasReached)
                break;
            Frame();
        }
        reach = null;
    }

    Reach? Choose(List<FreeThing> free, bool isOtherAtWork)
    {
        free.RemoveAll(f => !f.LooksFree);
        foreach (var other in FreeThing.FindAll())
            if (!free.Exists(f => f.Owner == other.Owner))
                free.Add(other);
        free.RemoveAll(f => f.IsHeld);
        if (isOtherAtWork)
            free.RemoveAll(f => goals.Exists(g => Vector2.Distance(g.At, f.At) < SamePlace));
        return free.Count == 0 ? null : Reach.Make(free[chance.Next(free.Count)], chance);
    }

    // ---- what happens ----

    void Frame()
    {
        host.Frame();
        deeds.Watch(StepNow());
        if (isCalm)
            return;
        foreach (var finger in Inputs.Fingers)
            if (finger.Phase == FingerPhase.Began)
                TakeUp(finger);
            else if (finger.Phase >= FingerPhase.Ended)
                fingersDown.Remove(finger.Id);
        if (reach is { IsDown: false })
            reach.Before = Picture.Of(reach.Aim.Owner);
        WatchExchange();
        if (grips.Count == 0)
            return;
        pictures.AsSpan(1).CopyTo(pictures);
        pictures[^1] = Picture.OfEverything();
        foreach (var grip in grips)
            grip.Watch(pictures[0], pictures[^1]);
        foreach (var grip in grips)
            if (grip is { IsOver: true, Name: { } thing })
                findings.CountFinger(grip.Step.StepName, thing);
        grips.RemoveAll(g => g.IsOver);
    }

    void TakeUp(in Finger finger)
    {
        fingersDown.Add(finger.Id);
        if (StepNow() is not { } step)
            return;
        bool isReach = reach is { IsDown: false } && reach.IsAt(finger.Position);
        if (isReach)
            reach!.IsDown = true;
        var grip = isReach
            ? new Grip(step, finger.Id, finger.Position, reach, reach!.Goal, reach.How, Tell)
            : new Grip(step, finger.Id, finger.Position, null, goals.Count > 0 ? goals[^1].At : null, $"'{line}' itself", Tell);
        grips.Add(grip);
    }

    void WatchExchange()
    {
        var found = FlowManager.Instance is { IsBusy: false, CurrentView.State: ViewStateId.Opened } ? exchange.Find() : null;
        if (found is { } now && told != now && StepNow() is { } step)
            findings.Add(now.Fault, step.StepName, FreeThing.NameOf(now.Thing), Where(step), $"{reach?.How ?? line}; {Again}", diary);
        told = found;
    }

    void Tell(Grip grip, string fault, bool isUnanswered)
    {
        if (!isUnanswered || grip.Step == StepNow() && !FlowManager.Instance.IsBusy) // nobody answers where the child leaves
            findings.Add(fault, grip.Step.StepName, grip.Name!, Where(grip.Step), $"{grip.How}; {Again}", diary);
    }

    string Where(RecipeStep step) => $"{dish} {step.StepIndex}";

    string Again => $"bench hasty 1 {seed} {dish}";
}
