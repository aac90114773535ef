/*
 * Drives the whole game through a TestHost with random touches, keys and window events, and keeps
 * the first thing that goes wrong as the Fault. Run plays the seeds one after another in this
 * process, or splits them into lots for child processes. A game is a loop: wait until something
 * can be touched, look for faults and for a new place, make one gesture, and now and then check
 * for leftovers. Find refills the shared list aims, from which the gestures choose. Choices come
 * from one seeded generator, so adding, removing or reordering a draw changes what a seed plays.
 */
using System.Diagnostics;
using Corvel.Engine;
using Corvel.Flow;
using Corvel.QZB;
using Corvel.TouchInput;
using Corvel.UI;

/// <summary>
/// Plays like a child who touches everything: taps, drags, strokes, circles, lets go too early, pauses, goes back, goes home.
/// Whoever has played about in one place for a while becomes diligent, and must then be able to get on. One seed is one game, and
/// plays the same each time.
/// </summary>
sealed class RandomChild : IDisposable
{
    const int TouchesPerGame = 1000;
    const int LinesOfMany = 40;
    /// <summary>
    /// Run splits anything above this into lots of at most this size, so a lot that comes back to
    /// Run is played and not split again.
    /// </summary>
    const int GamesOfOneProcess = 50;
    const int MostProcesses = 4;
    /// <summary>
    /// Has to leave room within TouchesPerGame: after up to 59 playful touches the fault comes once
    /// 859 touches in one place are passed, which a game of 1000 can still reach.
    /// </summary>
    const int DiligentTouches = 800;
    /// <summary>
    /// Carry and Pull spell this name out themselves, so a change has to be made there too.
    /// </summary>
    const string Knife = "Handle";
    const float LongestWait = 60;
    /// <summary>
    /// Fingers 1 and 2 belong to the gestures. With a number of its own this one can stay down
    /// while they come and go.
    /// </summary>
    const int RestingFinger = 3;
    const int TouchesToRest = 12;
    const float Rest = 4;
    const float LongestEnd = 10;

    static readonly string[] recipes =
    [
        "Burger",
        "Cake",
        "CakeChristmas",
        "CakeEaster",
        "CakeHalloween",
        "CakeValentine",
        "Cookie",
        "Cupcake",
        "Kebabs",
        "Lunchbox",
        "Milkshake",
        "Pizza",
        "Sandwich",
        "Soup",
        "Sushi",
    ];

    /// <summary>
    /// A diligent child leaves these alone, or it would walk out of the place it is meant to
    /// finish.
    /// </summary>
    static readonly string[] s_waysOut = ["PauseButton", "Back", "Home"];

    /// <summary>What the game says when it gave up waiting: nobody is stuck, but something went wrong.</summary>
    static readonly string[] s_lastResorts = ["did not end", "does not get ready"];

    /// <summary>Scenes are read within the frame that asks for them: how fast the disk is changes nothing.</summary>
    sealed class ReadAtOnce(ISceneSource source) : ISceneSource
    {
        public IReadOnlyList<string> Names => source.Names;

        /// <summary>
        /// No task means nothing to wait for; the work is left to Read.
        /// </summary>
        public Task? Prepare(string name) => null;

        public SceneObject? Read(string name) => source.Read(name);
    }

    /// <summary>
    /// At is the middle on the screen and Reach half the size, so the thing spans At minus Reach to
    /// At plus Reach. The default of this struct has a null Name, which is how searches in aims
    /// tell that nothing was found.
    /// </summary>
    readonly record struct Aim(string Name, Vector2 At, Vector2 Reach);

    readonly TestHost host;
    readonly System.Random chance;
    readonly Queue<string> diary = [];
    readonly int linesOfDiary;

    /// <summary>Every fourth child is: it hurries, and goes back as often as on, in the middle of anything.</summary>
    readonly bool isRestless;
    readonly List<Aim> aims = [];
    /// <summary>
    /// The last answer of PlaceNow. When it changes, touchesHere and playfulTouches start afresh,
    /// also on coming back to a place played before.
    /// </summary>
    string place = "";
    int touchesHere;
    int playfulTouches;
    /// <summary>
    /// Index of the first log line not yet looked at, so that Look checks each line once.
    /// </summary>
    int linesRead;
    bool isHandResting;

    public int Touches { get; private set; }
    public HashSet<string> Places { get; } = [];
    public string? Fault { get; private set; }

    /// <summary>Plays whole games, beginning with a seed, and tells what went wrong; of a single game with everything that led there.</summary>
    public static int Run(string content, int games, int firstSeed) =>
        games > GamesOfOneProcess ? RunSeveral(games, firstSeed) : Play(content, games, firstSeed);

    /// <summary>One process can play one game at a time.</summary>
    static int RunSeveral(int games, int firstSeed)
    {
        int failed = 0;
        // The number of lots is rounded up: 120 games make (120 + 49) / 50 = 3 lots of 50, 50 and
        // 20 games, the last beginning with firstSeed + 100.
        Parallel.For(
            0,
            (games + GamesOfOneProcess - 1) / GamesOfOneProcess,
            new ParallelOptions { MaxDegreeOfParallelism = MostProcesses },
            lot =>
            {
                int done = lot * GamesOfOneProcess;
                string[] part = ["child", $"{Math.Min(GamesOfOneProcess, games - done)}", $"{firstSeed + done}"];
                using var process = Process.Start(Environment.ProcessPath!, part);
                process.WaitForExit();
                // Only the exit code comes back, so this counts lots with faults, not faults. Lots
                // end on several threads, hence the interlocked count.
                if (process.ExitCode != 0)
                    Interlocked.Increment(ref failed);
            }
        );
        return failed == 0 ? 0 : 1;
    }

    static int Play(string content, int games, int firstSeed)
    {
        var time = Stopwatch.StartNew();
        HashSet<string> places = [];
        int faults = 0;
        int touches = 0;
        for (int seed = firstSeed; seed < firstSeed + games; seed++)
        {
            // Disposed at the end of each turn, before the next child builds its host, because the
            // managers are shared by the whole process.
            using var child = new RandomChild(content, seed, games == 1 ? int.MaxValue : LinesOfMany);
            child.Play();
            touches += child.Touches;
            places.UnionWith(child.Places);
            if (child.Fault is null)
                continue;
            faults++;
            Console.WriteLine($"\nSeed {seed}, touch {child.Touches}, {child.place}: {child.Fault}");
            foreach (string line in child.diary)
                Console.WriteLine("  " + line);
        }
        Console.WriteLine($"{touches} random touches in {places.Count} places, {time.Elapsed.TotalSeconds:0} s: {faults} faults");
        return faults == 0 ? 0 : 1;
    }

    RandomChild(string content, int seed, int linesOfDiary)
    {
        this.linesOfDiary = linesOfDiary;
        isRestless = seed % 4 == 3;
        // The order matters: the host is there before the game starts in it, the options are read
        // before GameStart.Run, and the source is wrapped last, so that one set during the start
        // is wrapped too.
        host = new TestHost(seed);
        chance = new System.Random(seed);
        Assets.AddRoot(content);
        var options = new StartOptions();
        GameStart.AddOptions(options);
        // Seeds divisible by 8 start without a recipe. Seed 21 gets the Workshop, as 21 % 16 is 5,
        // and seed 17 gets recipes[17 % 15], which is CakeChristmas.
        if (seed % 8 > 0)
            options.Read(["--recipe", seed % 16 == 5 ? "Workshop" : recipes[seed % recipes.Length]]);
        GameStart.Run();
        Scenes.Source = new ReadAtOnce(Scenes.Source!);
    }

    public void Dispose()
    {
        host.Errors.Clear(); // they were told
        host.Dispose();
    }

    static View? View => FlowManager.IsInstanceNull ? null : FlowManager.Instance.CurrentView;

    /// <summary>
    /// Takes the most exact answer there is: the step of the running recipe, else "start" without a
    /// FlowManager, else the key of the first view on the stack, else an empty text. Look compares
    /// these texts, so one that changed without progress would keep resetting the count of touches
    /// and hide that a child is stuck.
    /// </summary>
    static string PlaceNow() =>
        !RecipeManager.IsInstanceNull
        && RecipeManager.Instance is { Recipe: { } recipe } manager
        && manager.GetCurrentRecipeStep() is { } step
            ? $"{recipe.RecipeName} {step.StepIndex} {step.StepName}"
        : FlowManager.IsInstanceNull ? "start"
        : FlowManager.Instance.Stack is [var first, ..] ? first.Key
        : "";

    void Play()
    {
        try
        {
            host.Seconds(3);
            while (Touches < TouchesPerGame && Fault is null && !App.IsQuitAsked)
            {
                if (!IsPlayful || chance.Next(4) > 0) // it does not always wait until it is its turn
                    WaitForTouches();
                Look();
                if (Fault is null)
                    Touch();
                if (Touches % TouchesToRest == 0)
                    LookAtLeftovers();
            }
        }
        catch (Exception e)
        {
            // An exception ends this game but not the run: it becomes the fault of this seed, and
            // the next seed still plays.
            Fault = e.ToString();
        }
    }

    /// <summary>Nothing that takes the fingers away may last.</summary>
    void WaitForTouches()
    {
        // Find is part of the condition, so after a successful wait aims is freshly filled. Being
        // last, it runs only once touches are enabled and the flow is idle.
        if (!host.Until(() => FlowManager.IsTouchInputEnabled && !FlowManager.Instance.IsBusy && Find() > 0, LongestWait))
            Fault =
                $"no touch for {LongestWait} s: view {View?.Key} {View?.State}, busy {FlowManager.Instance.IsBusy}, "
                + $"touches {FlowManager.IsTouchInputEnabled}, paused {Corvel.Pausing.PauseManager.Instance.IsPaused}";
    }

    void Look()
    {
        // Faults are set with ??= here, so the first one stays; later ones may only follow from
        // it.
        if (host.Errors.Count > 0)
            Fault ??= host.Errors[0];
        for (; linesRead < host.Lines.Count; linesRead++)
            if (Array.Exists(s_lastResorts, host.Lines[linesRead].Text.Contains))
                Fault ??= host.Lines[linesRead].Text;
        // A pause is right only with something on top. With a single view on the stack and no
        // change under way, there is nothing that could end it.
        if (Corvel.Pausing.PauseManager.Instance.IsPaused && FlowManager.Instance is { IsBusy: false, Stack.Count: 1 })
            Fault ??= "stands still, though nothing lies over it";
        string now = PlaceNow();
        if (now != place)
        {
            place = now;
            touchesHere = 0;
            // A restless child plays about for 0 to 7 touches in a new place. The others do so in
            // one place out of three, for 0 to 59 touches, and are diligent at once in the rest.
            playfulTouches =
                isRestless ? chance.Next(8)
                : chance.Next(3) == 0 ? chance.Next(60)
                : 0;
            Places.Add(now);
            Note("-- " + now);
        }
        else if (touchesHere > playfulTouches + DiligentTouches)
        {
            Fault ??= "cannot be finished";
        }
    }

    /// <summary>What is still wrong when nobody has touched anything for a while, stays so.</summary>
    void LookAtLeftovers()
    {
        // The resting finger goes first, otherwise the game would not really be left untouched.
        RestHand(false);
        host.Seconds(Rest);
        string restsAt = PlaceNow();
        var left = Leftovers.Find();
        if (left.Count == 0)
            return;
        host.Seconds(LongestEnd);
        // Counts only what both looks found, and only if the place is still the same: effects that
        // end within these ten seconds and things of a place left meanwhile are no fault.
        left.IntersectWith(Leftovers.Find());
        if (left.Count > 0 && PlaceNow() == restsAt)
            Fault ??= string.Join(", ", left);
    }

    void Note(string text)
    {
        // Keeps the newest lines: with 40 allowed, the 41st pushes out the first.
        diary.Enqueue(text);
        if (diary.Count > linesOfDiary)
            diary.Dequeue();
    }

    // ---- what there is to touch ----

    int Find()
    {
        // Rebuilds aims as the scene is now, from colliders with an enabled touch handler and from
        // UI buttons. Whoever has filtered the list loses the filter by calling this.
        aims.Clear();
        var cameras = Camera.AllEnabled;
        foreach (var (owner, handler) in TouchManager.Instance.Owners)
            if (owner is { IsDestroyed: false, ActiveInScene: true } && handler.IsEnabled)
                foreach (var collider in owner.GetAll<Collider>())
                    if (collider.Enabled)
                        Add(owner, collider.Bounds, cameras);
        // PlaceOf gives only a point, so buttons get a fixed reach of 10 to each side; those
        // without a place are left out.
        foreach (var button in SceneObject.FindAll<CUIButton>())
            if (TouchScript.PlaceOf(button.Owner) is { } at)
                Add(button.Owner.Name, at, new Vector2(10, 10));
        return aims.Count;
    }

    void Add(SceneObject owner, Box bounds, IReadOnlyList<Camera> cameras)
    {
        // The first camera that draws to the screen and sees the layer decides, so a collider
        // gives at most one aim. Should the projection flip an axis, the reach turns negative,
        // which does no harm because Near covers both signs.
        foreach (var camera in cameras)
            if (camera.Target == null && camera.Mask.Has(owner.Layer))
            {
                Vector2 low = camera.WorldToScreen(bounds.Min);
                Vector2 high = camera.WorldToScreen(bounds.Max);
                Add(owner.Name, (low + high) / 2, (high - low) / 2);
                return;
            }
    }

    void Add(string name, Vector2 at, Vector2 reach)
    {
        // A thing whose middle lies off the screen is no aim, even if its edge can be seen.
        if (at.X > 0 && at.Y > 0 && at.X < Window.Width && at.Y < Window.Height)
            aims.Add(new Aim(name, at, reach));
    }

    Vector2 Anywhere() => new(chance.Next(Window.Width), chance.Next(Window.Height));

    /// <summary>
    /// Needs aims filled by Find. One choice in twelve, and any choice without aims, falls just
    /// anywhere and has an empty name. Of the rest, a third land beside the middle: with a reach of
    /// 10 and Near giving 0.5, by 5.
    /// </summary>
    Vector2 Aimed(out string name)
    {
        if (aims.Count == 0 || chance.Next(12) == 0)
        {
            name = "";
            return Anywhere();
        }
        var aim = aims[chance.Next(aims.Count)];
        name = aim.Name;
        var off = chance.Next(3) == 0 ? new Vector2(Near(), Near()) : default;
        return aim.At + new Vector2(off.X * aim.Reach.X, off.Y * aim.Reach.Y);
    }

    /// <summary>
    /// NextSingle stays below 1, so this gives -1 up to, but not including, 1.
    /// </summary>
    float Near() => chance.NextSingle() * 2 - 1;

    // ---- what a child does ----

    bool IsPlayful => touchesHere < playfulTouches;

    /// <summary>
    /// Counts first and decides afterwards: with playfulTouches at 5 only four touches are playful,
    /// since the fifth finds 5 &lt; 5 false.
    /// </summary>
    void Touch()
    {
        Touches++;
        touchesHere++;
        bool isPlayful = IsPlayful;
        Find();
        if (!isPlayful)
        {
            RestHand(false);
            aims.RemoveAll(a => s_waysOut.Contains(a.Name));
            // Many containers would crowd out everything else in a random choice, so one of them
            // stands for all. While there is a knife, none is left in the list.
            var choices = aims.FindAll(a => a.Name.StartsWith("ItemContainer", StringComparison.Ordinal));
            aims.RemoveAll(choices.Contains);
            if (choices.Count > 0 && !aims.Exists(a => a.Name == Knife)) // who cuts finishes that first
                aims.Add(choices[chance.Next(choices.Count)]);
        }
        int button = aims.FindIndex(a => a.Name == "Button");
        // One roll decides, and the order of the tests matters. A diligent child goes to the
        // Button below 12, or makes a plain tap if there is none. A playful one presses Escape at
        // 0 to 2, is interrupted at 3 and 4 and turns back at 5 to 9; if restless, it turns back
        // up to 19 and so does not reach the Button line while it plays.
        int what = chance.Next(100);
        if (what < (isPlayful ? 3 : 0))
            Press(Key.Escape);
        else if (what < 5 && isPlayful)
            Interrupt();
        else if (what < (isRestless ? 20 : 10) && isPlayful)
            TurnBack();
        else if (what < 12 && button >= 0)
            TapAt(aims[button].At, "Button");
        else if (what < 30)
            TapAt(Aimed(out string name), name);
        else if (what < 45)
            Carry();
        else if (what < 52)
            Pull();
        else if (what < 67)
            Drag();
        else if (what < 78)
            Stroke();
        else if (what < 84)
            Circle();
        else if (what < 90)
            Hold();
        else if (what < (isPlayful ? 98 : 96))
            TwoFingers();
        else
        {
            Note("waits");
            host.Frames(chance.Next(200));
        }
        host.Frames(chance.Next(isRestless ? 4 : 20));
    }

    /// <summary>
    /// The key stays down for three frames, so that code asking once a frame can see it.
    /// </summary>
    void Press(Key key)
    {
        Note("key " + key);
        Inputs.ReportKey(key, true);
        host.Frames(3);
        Inputs.ReportKey(key, false);
    }

    /// <summary>What comes from beside the game, or from a hand that does not mean it.</summary>
    void Interrupt()
    {
        int what = chance.Next(5);
        if (what < 2)
            LookAway();
        else if (what == 2)
            TurnWheel();
        else if (what == 3)
            ChangeWindow();
        else
            RestHand(!isHandResting);
    }

    void RestHand(bool rests)
    {
        // Returns before the first draw, so a call that changes nothing does not shift the random
        // sequence.
        if (isHandResting == rests)
            return;
        isHandResting = rests;
        var at = Anywhere();
        Note(rests ? $"rests a hand on {at.X:0},{at.Y:0}" : "takes the hand away");
        if (rests)
            Inputs.ReportDown(RestingFinger, at);
        else
            Inputs.ReportUp(RestingFinger, at);
    }

    void ChangeWindow()
    {
        // Aims gathered before this no longer fit the window; Touch calls Find again before the
        // next gesture.
        Window.Aspect = chance.Next(2) == 0 ? 4f / 3 : 16f / 9;
        Note($"makes the window {Window.Width} wide");
    }

    void TurnWheel()
    {
        var at = Aimed(out string name);
        Note($"turns the wheel over {name} {at.X:0},{at.Y:0}");
        Inputs.ReportMouseButton(0, true, at);
        for (int i = 0; i < 5; i++)
        {
            host.Frames(chance.Next(4));
            // Gives -2 to 2, so the wheel also turns back or stands still.
            Inputs.ReportWheel(chance.Next(5) - 2);
        }
        Inputs.ReportMouseButton(0, false, at);
    }

    /// <summary>
    /// Takes away focus and pauses, then undoes both in reverse order, in half the cases with a
    /// finger down all the while. The finger is reported up in either case, so that none stays
    /// behind.
    /// </summary>
    void LookAway()
    {
        Note("looks away");
        if (chance.Next(2) == 0)
            Inputs.ReportDown(1, Aimed(out _));
        host.Frames(chance.Next(4));
        App.SetFocus(false);
        App.SetPaused(true);
        host.Frames(3);
        App.SetPaused(false);
        App.SetFocus(true);
        Inputs.ReportUp(1, default);
    }

    void TapAt(Vector2 at, string name)
    {
        int times = chance.Next(4) == 0 ? 3 : 1;
        Note($"taps {name} {at.X:0},{at.Y:0}{(times > 1 ? " three times" : "")}");
        for (; times > 0; times--)
        {
            Inputs.ReportDown(1, at);
            // Can be zero frames: the finger then goes down and up within the same frame.
            host.Frames(chance.Next(7));
            Inputs.ReportUp(1, at);
            host.Frames(chance.Next(13));
        }
    }

    void Hold()
    {
        var at = Aimed(out string name);
        int frames = chance.Next(240);
        Note($"holds {name} {at.X:0},{at.Y:0} for {frames} frames");
        Inputs.ReportDown(1, at);
        host.Frames(frames);
        Inputs.ReportUp(1, at);
    }

    static Vector2 OnScreen(Vector3 place) => Camera.Main!.WorldToScreen(place);

    /// <summary>Does what the hand shows, as soon as it could.</summary>
    void Carry()
    {
        // Gathers three kinds of ways and takes one at random: those that things can tell
        // themselves, cuts along a slice section, and from a random aim to the middle of each
        // FlatBox.
        List<(string, Vector2, Vector2)> ways = [];
        foreach (var thing in SceneObject.FindAll<Component>())
            if (thing is IKnowsWay carried && carried.TryFindWay(out var from, out var to))
                ways.Add((thing.Owner.Name, OnScreen(from), OnScreen(to)));
        var knife = aims.Find(a => a.Name == "Handle");
        // The finger holds the handle, not the tip, so the handle is moved by the distance from
        // the section's start to its end instead of to the end itself.
        foreach (var cut in SceneObject.FindAll<SliceSection>())
            if (cut is { IsEnabled: true, CurrentTip: { } start, EndTip: { } end } && knife.Name is not null)
                ways.Add((knife.Name, knife.At, knife.At + OnScreen(end.Position) - OnScreen(start.Position)));
        foreach (var goal in SceneObject.FindAll<FlatBox>())
            if (aims.Count > 0 && aims[chance.Next(aims.Count)] is var aim)
                ways.Add((aim.Name, aim.At, OnScreen(goal.Bounds.Center)));
        if (ways.Count == 0)
            Drag();
        else
        {
            var (name, from, to) = ways[chance.Next(ways.Count)];
            Drag((name, from, to + new Vector2(Near(), Near()) * 50), "its goal");
        }
    }

    /// <summary>Straight up, down or to a side, and the same again: a knife needs several cuts.</summary>
    void Pull()
    {
        // Half the pulls want a handle; if there is none, they begin anywhere, with an empty name.
        var handles = chance.Next(2) == 0 ? aims.FindAll(a => a.Name == "Handle") : aims;
        var aim = handles.Count > 0 ? handles[chance.Next(handles.Count)] : new Aim("", Anywhere(), default);
        float reach = 150 + chance.Next(300);
        var way = chance.Next(6) switch
        {
            0 => new Vector2(0, reach),
            1 => new Vector2(reach, 0),
            2 => new Vector2(-reach, 0),
            _ => new Vector2(0, -reach),
        };
        // Makes one to five pulls and calls Find before each, because the thing may have moved. It
        // is found again by name: of several with the same name the first is taken, and one that
        // has gone is pulled from where it was.
        for (int times = chance.Next(5); times >= 0 && Find() > 0; times--)
        {
            int at = aims.FindIndex(a => a.Name == aim.Name);
            var from = at < 0 ? aim.At : aims[at].At;
            Drag((aim.Name, from, from + way), "");
            host.Frames(45);
        }
    }

    void Drag()
    {
        var from = Aimed(out string name);
        var to = Aimed(out string goal);
        Drag((name, from, to), goal);
    }

    void Drag((string Name, Vector2 From, Vector2 To) way, string goal)
    {
        var (name, from, to) = way;
        int frames = 2 + chance.Next(40);
        bool isEarly = chance.Next(6) == 0;
        Note($"drags {name} {from.X:0},{from.Y:0} to {goal} {to.X:0},{to.Y:0} in {frames} frames{(isEarly ? ", lets go early" : "")}");
        Inputs.ReportDown(1, from);
        host.Frames(2);
        // Letting go early keeps the speed and stops half way: of 20 frames only 10 are made, the
        // last at 10 / 20 of the way.
        Move(1, from, to, isEarly ? frames / 2 : frames, frames);
        host.Frames(chance.Next(10));
        Inputs.ReportUp(1, to);
    }

    /// <summary>
    /// Begins at 1 because the finger is already down at from. With frames equal to whole the last
    /// step lands on to; whole must not be zero.
    /// </summary>
    void Move(long finger, Vector2 from, Vector2 to, int frames, int whole)
    {
        for (int i = 1; i <= frames; i++)
        {
            Inputs.ReportMove(finger, Vector2.Lerp(from, to, i / (float)whole));
            host.Frame();
        }
    }

    void Stroke()
    {
        var at = Aimed(out string name);
        float reach = 60 + chance.Next(200);
        Note($"strokes over {name} {at.X:0},{at.Y:0}, {reach:0} wide");
        var from = at + new Vector2(Near(), Near()) * reach;
        Inputs.ReportDown(1, from);
        host.Frames(2);
        // Four to eleven strokes without lifting the finger, each beginning where the last one
        // ended.
        for (int i = 4 + chance.Next(8); i > 0; i--)
        {
            var to = at + new Vector2(Near(), Near()) * reach;
            Move(1, from, to, 10, 10);
            from = to;
        }
        Inputs.ReportUp(1, from);
    }

    void Circle()
    {
        var at = Aimed(out string name);
        float radius = 40 + chance.Next(120);
        // Radians for each frame, in either direction. A full turn takes about 31 frames, so 60 to
        // 299 frames make roughly two to nine turns.
        float way = chance.Next(2) == 0 ? 0.2f : -0.2f;
        int frames = 60 + chance.Next(240);
        Note($"circles round {name} {at.X:0},{at.Y:0}, {radius:0} wide, for {frames} frames");
        Vector2 On(int frame) => at + new Vector2(MathF.Cos(frame * way), MathF.Sin(frame * way)) * radius;
        Inputs.ReportDown(1, On(0));
        for (int i = 1; i < frames; i++)
        {
            Inputs.ReportMove(1, On(i));
            host.Frame();
        }
        Inputs.ReportUp(1, On(frames));
    }

    void TwoFingers()
    {
        Vector2 first = Aimed(out string name);
        Vector2 second = Aimed(out string other);
        // Happens only in play, since Touch has taken the PauseButton out of a diligent child's
        // aims.
        if (chance.Next(3) == 0 && aims.Find(a => a.Name == "PauseButton") is { Name.Length: > 0 } pause)
            (second, other) = (pause.At, pause.Name);
        bool isTap = chance.Next(2) == 0;
        Vector2 to = isTap ? second : Anywhere();
        Note(
            $"holds {name} {first.X:0},{first.Y:0} and {(isTap ? "taps" : "drags")} {other} {second.X:0},{second.Y:0}{(isTap ? "" : $" to {to.X:0},{to.Y:0}")}"
        );
        Inputs.ReportDown(1, first);
        host.Frames(chance.Next(5));
        Inputs.ReportDown(2, second);
        Move(2, second, to, isTap ? 2 : 20, isTap ? 2 : 20);
        // Either finger may go first; the two calls at the end see to it that both are up.
        Inputs.ReportUp(chance.Next(2) + 1, to);
        host.Frames(chance.Next(10));
        Inputs.ReportUp(1, first);
        Inputs.ReportUp(2, to);
    }

    /// <summary>To the step before and perhaps on again, as fast as the buttons come.</summary>
    void TurnBack()
    {
        Note("turns back");
        string[] way = ["PauseButton", chance.Next(4) == 0 ? "Play" : "Back"];
        foreach (string button in way)
        {
            // The condition refills aims, so the button is tapped where it was last seen. If it
            // does not come within a second, the child gives up, and that is no fault.
            if (!host.Until(() => Find() > 0 && aims.Exists(a => a.Name == button), 1))
                return;
            TapAt(aims.Find(a => a.Name == button).At, button);
        }
    }
}
