using System.Diagnostics;
using System.Globalization;
using Corvel.Engine;
using Corvel.QZB;

/// <summary>
/// Makes dishes by the scripts of `tests/Play`, but reaches for the next thing while the last one is still at work. Names what is deaf
/// to it, what vanishes in its hand, and where it cannot go on.
/// </summary>
sealed class HastyChild : ScriptedChild
{
    const float Rest = 1;
    const float Moment = 0.3f;
    const float LongestMoment = 3;
    const int ReachesOfTen = 5;
    const float LongestStep = 15;

    readonly System.Random chance;
    readonly string dish;
    readonly int seed;
    readonly HastyFindings findings;
    readonly List<ScriptLine> lines;
    readonly List<string> done = [];
    readonly List<Grip> grips = [];
    readonly HashSet<int> down = [];
    readonly List<FreeThing> free = [];
    Picture everything = new();
    Reach? reach;
    string line = "";
    string moment = "";
    int reaches;

    public static int Run(string content, int games, int firstSeed, string[] dishes)
    {
        TouchScript.RealPatience = 0;
        var time = Stopwatch.StartNew();
        dishes = DishScripts.AllOr(dishes);
        var findings = new HastyFindings();
        int reaches = 0;
        for (int game = 0; game < games; game++)
        {
            using var child = new HastyChild(content, dishes[game % dishes.Length], firstSeed + game, findings);
            child.Play();
            reaches += child.reaches;
        }
        int places = findings.Tell();
        Console.WriteLine(
            $"reached {reaches} times too early in {games} games, {time.Elapsed.TotalSeconds:0} s: {places} places lose touches"
        );
        return places == 0 ? 0 : 1;
    }

    HastyChild(string content, string dish, int seed, HastyFindings findings)
        : base(content, dish)
    {
        (this.dish, this.seed, this.findings) = (dish, seed, findings);
        chance = new System.Random(seed);
        lines = DishScripts.Read(dish);
        int back = lines.FindIndex(l => l.IsAside);
        if (back >= 0)
            lines.RemoveRange(back, lines.Count - back);
        done.Add($"start --recipe {dish} --seed {seed}");
    }

    // ---- the game ----

    void Play()
    {
        Arrives();
        int from = 0;
        while (from < lines.Count)
        {
            int to = lines.FindIndex(from + 1, l => l.Text.StartsWith("wait view", StringComparison.Ordinal));
            if (to < 0)
                to = lines.Count;
            if (!PlayStep(lines[from..to]))
                return;
            from = to;
        }
    }

    /// <summary>False where nobody gets on.</summary>
    bool PlayStep(List<ScriptLine> step)
    {
        Act(step[0].Text);
        int? here = StepNow()?.StepIndex;
        foreach (var line in step.Skip(1))
        {
            if (StepNow()?.StepIndex != here)
                return true; // it was done earlier
            if (line.IsWait)
                Act(line.Text);
            else if (Until(() => line.FindGoals().Count > 0, 3))
                Act(line.Text, chance.Next(10) < ReachesOfTen);
        }
        return true;
    }

    bool Until(Func<bool> condition, float seconds)
    {
        for (int left = (int)(seconds * 60); left > 0 && !condition(); left--)
            Frame();
        return condition();
    }

    void Act(string text, bool isHasty = false)
    {
        line = text;
        free.Clear();
        if (isHasty)
            free.AddRange(FreeThing.FindAll());
        done.Add(line);
        var right = TouchScript.FromText(line);
        bool isDuring = chance.Next(4) == 0;
        float delay = isDuring || chance.Next(3) > 0 ? chance.NextSingle() * Moment : chance.NextSingle() * LongestMoment;
        int wait = (int)(delay * 60);
        bool isReaching = false;
        while (true)
        {
            bool isBusy = right.Step();
            bool isDue = !isBusy || (isDuring ? down.Count > 0 : down.Count == 0 && hasTouched);
            if (isHasty && !isReaching && isDue && wait-- <= 0)
            {
                isReaching = true;
                reach = Choose();
                moment = string.Create(CultureInfo.InvariantCulture, $"{delay:0.00} s {(isDuring ? "into" : "after")} '{line}'");
                if (reach is not null)
                {
                    reaches++;
                    done.Add($"{(isDuring ? "and " : "")}{reach.Line}   # {reach.Aim.Name}, {moment}");
                }
            }
            bool reaches2 = reach?.Script.Step() == true;
            if (!isBusy && !reaches2 && (!isHasty || isReaching))
                break;
            Frame();
        }
        reach = null;
        hasTouched = false;
    }

    bool hasTouched;

    Reach? Choose()
    {
        free.RemoveAll(f => !f.LooksFree);
        foreach (var other in FreeThing.FindAll())
            if (!free.Exists(f => f.Owner == other.Owner))
                free.Add(other);
        if (free.Count == 0)
            return null;
        var aim = free[chance.Next(free.Count)];
        var goal = new Vector2(300 + chance.Next(400), 250 + chance.Next(300));
        return Reach.Make(aim, goal, chance);
    }

    // ---- what happens ----

    void Frame()
    {
        host.Frame();
        var before = everything;
        bool isSeen = false;
        foreach (var finger in Inputs.Fingers)
            if (finger.Phase == FingerPhase.Began)
            {
                down.Add(finger.Id);
                hasTouched = true;
                bool isReach = reach is { IsDown: false } && (finger.Position - reach.Aim.At).Length < 2;
                if (isReach)
                    reach!.IsDown = true;
                string how = isReach ? $"{reach!.Kind} {moment}" : $"'{line}' itself";
                grips.Add(new Grip(finger.Id, finger.Position, isReach ? reach : null, how, Tell));
            }
            else if (finger.Phase >= FingerPhase.Ended)
                down.Remove(finger.Id);
        Picture Everything()
        {
            if (!isSeen)
                everything = Picture.OfEverything();
            isSeen = true;
            return everything;
        }
        foreach (var grip in grips)
            grip.Watch(before, Everything);
        if (grips.Exists(g => g.HoldsSomething))
            Everything();
        foreach (var grip in grips)
            if (grip is { IsOver: true, Name: { } thing } && StepNow() is { } step)
                findings.CountFinger(step.StepName, thing);
        grips.RemoveAll(g => g.IsOver);
        if (reach is { IsDown: false })
            reach.Before = Picture.Of(reach.Aim.Owner);
    }

    void Tell(Grip grip, string fault, string thing)
    {
        if (StepNow() is { } step)
            findings.Add(fault, step.StepName, thing, $"{dish} {step.StepIndex}", $"{grip.How}; bench hasty 1 {seed} {dish}");
    }
}
