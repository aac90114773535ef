using Corvel.Engine;
using Corvel.QZB;

/// <summary>
/// Makes dishes by the scripts of `tests/Play`. After some touches in each step it goes back to the one before, does that again and comes
/// back. Names what looks otherwise than the first time.
/// </summary>
sealed class ReturningChild(string content, string dish, int touchesBefore) : ScriptedChild(content, dish)
{
    const string End = "LunchBoxShape"; // the kitchen is left
    const float Rest = 3;
    const float Moment = 0.3f; // what was touched still moves
    const int Patience = 5; // lines that come too late, since a step was done earlier

    readonly List<ScriptLine> lines = DishScripts.Read(dish);
    readonly Dictionary<int, Sight> first = []; // by step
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
                first[step] = Sight.See(host);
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
            TakesDishBack(Sight.See(host));
        }
    }

    /// <summary>In the lunchbox's steps the dish is out of sight, and still goes back with the child.</summary>
    void TakesDishBack(Sight old)
    {
        var step = StepNow()!;
        RecipeManager.Instance.RestoreItems(step);
        Compare($"{step.StepIndex} {step.StepName}, back to the lunchbox", old, Sight.See(host));
    }

    bool GoesBack(int step)
    {
        host.Seconds(Moment);
        if (!PressesBack())
            return false;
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
            Compare($"{before.StepIndex} {before.StepName}, back from {step}", old, Sight.See(host));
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
        Compare($"{step} {StepNow()!.StepName}, for the second time", first[step], Sight.See(host));
        return true;
    }

    void Compare(string place, Sight old, Sight now)
    {
        foreach (var (path, what) in old.Compare(now))
            found.Add($"{place}: {path} {what}");
    }
}
