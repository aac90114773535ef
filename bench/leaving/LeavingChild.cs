using Corvel.Audio;
using Corvel.Engine;
using Corvel.Flow;
using Corvel.QZB;

/// <summary>
/// Makes dishes by the scripts of `tests/Play`. Wherever a sound goes on as long as something is done, it leaves in the middle of that,
/// with the finger still down, and names what is heard in the next place.
/// </summary>
sealed class LeavingChild(string content, string recipe, int step) : ScriptedChild(content, recipe, step)
{
    enum Way
    {
        Back,
        Home,
        Next,
        Pause,
    }

    /// <summary>Where a sound is heard, and the line of the dish's script with which that step begins.</summary>
    readonly record struct Heard(string Recipe, int Step, string StepName, string Sound, int Line);

    const int InTheMiddle = 20; // frames
    const float LongestWork = 30; // an oven that has been set bakes on without a finger

    public static int Run(string content, string[] dishes)
    {
        TouchScript.RealPatience = 0;
        HashSet<(string, string)> known = [];
        int tries = 0;
        int faults = 0;
        foreach (string dish in DishScripts.AllOr(dishes))
        {
            var lines = DishScripts.Read(dish);
            List<Heard> sounds;
            using (var child = new LeavingChild(content, dish, 0))
                sounds = child.Listen(lines);
            foreach (var heard in sounds.Where(s => known.Add((s.StepName, s.Sound))))
            foreach (var way in Enum.GetValues<Way>())
            {
                using var child = new LeavingChild(content, heard.Recipe, heard.Step);
                if (child.Leave(heard, lines, way) is not { } left)
                    continue;
                tries++;
                if (left.Length == 0)
                    continue;
                faults++;
                Console.WriteLine($"{heard.Recipe} {heard.Step} {heard.StepName}: after {way}, {left}");
            }
        }
        Console.WriteLine($"left {tries} times in the middle of {known.Count} sounds: {faults} went on");
        return tries > 0 && faults == 0 ? 0 : 1;
    }

    static IEnumerable<string> SoundsNow() =>
        AudioManager.Instance?.LoopingSFXs.Values.Where(s => s.LoopAudioSource is { IsPlaying: true }).Select(s => s.Tag) ?? [];

    /// <summary>Plays the whole dish.</summary>
    List<Heard> Listen(List<ScriptLine> lines)
    {
        Dictionary<(string, int, string), Heard> heard = [];
        RecipeStep? step = null;
        int first = 0;
        for (int i = 0; i < lines.Count; i++)
        {
            var play = TouchScript.FromText(lines[i].Text);
            while (play.Step())
            {
                host.Frame();
                if (StepNow() is not { } now)
                    continue;
                if (!ReferenceEquals(now, step))
                    (step, first) = (now, i);
                string recipe = RecipeManager.Instance.Recipe!.RecipeName;
                foreach (string sound in SoundsNow())
                    heard.TryAdd((recipe, now.StepIndex, sound), new Heard(recipe, now.StepIndex, now.StepName, sound, first));
            }
        }
        return [.. heard.Values];
    }

    /// <summary>What still sounds afterwards; nothing where the sound does not come, or the way is closed.</summary>
    string? Leave(Heard heard, List<ScriptLine> lines, Way way)
    {
        Arrives();
        int left = InTheMiddle;
        TouchScript? play = null;
        for (int i = heard.Line; i < lines.Count && left > 0; i++)
        {
            play = TouchScript.FromText(lines[i].Text);
            while (left > 0 && play.Step())
            {
                host.Frame();
                if (SoundsNow().Contains(heard.Sound))
                    left--;
            }
            if (StepNow()?.StepIndex != heard.Step)
                return null;
        }
        if (left > 0)
            return null;
        var place = FlowManager.Instance.CurrentView;
        Does(
            way switch
            {
                Way.Next => "touch Next/Button",
                Way.Back => "touch PauseButton\nwait 1\ntouch Panel/Back",
                Way.Home => "touch PauseButton\nwait 1\ntouch Panel/Home",
                _ => "touch PauseButton\nwait 1",
            }
        );
        if (way == Way.Pause)
        {
            if (SoundsNow().Contains(heard.Sound))
                return heard.Sound + " sounds in the pause";
            while (play!.Step()) // the finger is lifted while nobody listens
                host.Frame();
            Does("touch Panel/Play");
            host.Until(() => !SoundsNow().Contains(heard.Sound), LongestWork);
        }
        else if (
            !host.Until(() => FlowManager.Instance is { IsBusy: false, CurrentView: { State: ViewStateId.Opened } now } && now != place, 20)
        )
            return null;
        else
            host.Seconds(1);
        if (way != Way.Pause && StepNow()?.StepIndex == heard.Step)
            return null; // a step that plays by itself has brought the child back
        return SoundsNow().Contains(heard.Sound) ? $"{heard.Sound} sounds on in {FlowManager.Instance.CurrentView?.Key}" : "";
    }
}
