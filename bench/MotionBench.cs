/*
 * Times four loads of the motion step, one after the other. Each builder fills the scene and
 * returns an action that advances or queries all of it once; Measure repeats that action and
 * prints its best time and its garbage. Statics.Reset stands between the loads, so that one does
 * not weigh on the next. The exit code is 0 only if each load keeps its time limit and shows no
 * garbage.
 */
using System.Diagnostics;
using Corvel.Engine;

/// <summary>What a full cafeteria asks of the motion step: characters, tweens, fingers.</summary>
static class MotionBench
{
    const int Characters = 50;
    const int Parts = 20;

    public static int Run()
    {
        MainThread.Adopt();
        // The argument Clips() runs before Measure does, so building the characters is not timed.
        bool good = Measure("50 characters, clips", 2, Clips());
        Statics.Reset();
        good &= Measure("50 characters, state graphs", 2, Graphs());
        Statics.Reset();
        good &= Measure("1000 tweens", 0.5, Thousand());
        Statics.Reset();
        // A single & still measures and prints the last load when an earlier one has failed.
        return good & Measure("5 fingers on 500 colliders", 0.3, Fingers()) ? 0 : 1;
    }

    static bool Measure(string what, double limit, Action step)
    {
        // Unmeasured steps first, so that compiling and growing lists do not count.
        for (int i = 0; i < 300; i++)
            step();
        double best = double.MaxValue;
        long garbage = GC.GetAllocatedBytesForCurrentThread();
        for (int round = 0; round < 20; round++)
        {
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; i < 50; i++)
                step();
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds / 50);
        }
        // 20 rounds of 50 steps are 1000 steps. The division drops the remainder: 24 bytes in each
        // step give 24 and fail, 800 bytes over the whole run give 0.
        garbage = (GC.GetAllocatedBytesForCurrentThread() - garbage) / 1000;
        Console.WriteLine($"{what}: {best:0.000} ms, {garbage} bytes a frame (limit {limit} ms)");
        return best <= limit && garbage == 0;
    }

    /// <summary>Place, turn and size of every part, with a key every tenth of a second.</summary>
    public static Clip Dance(int parts = Parts)
    {
        // Four tracks for each part, so 80 for the usual 20. The names "Part0" and so on must
        // agree with the children that Rigs makes.
        List<ClipTrack> tracks = [];
        for (int part = 0; part < parts; part++)
            foreach (string member in (string[])["at.x", "at.y", "turn.z", "scale"])
                tracks.Add(
                    new ClipTrack
                    {
                        At = "Part" + part,
                        Member = member,
                        Curve = new Curve([.. Enumerable.Range(0, 11).Select(k => new CurveKey(k / 10f, k % 3))]),
                    }
                );
        return new Clip
        {
            Name = "Dance",
            Length = 1,
            Wrap = ClipWrap.Loop,
            Tracks = [.. tracks],
            Events = [new ClipEvent { Time = 100, Operation = "Nothing" }],
        };
    }

    /// <summary>
    /// An iterator: a character comes into being only when the caller's loop asks for it.
    /// </summary>
    static IEnumerable<SceneObject> Rigs()
    {
        for (int i = 0; i < Characters; i++)
        {
            var root = new SceneObject("Character" + i);
            for (int part = 0; part < Parts; part++)
                _ = new SceneObject("Part" + part, root);
            yield return root;
        }
    }

    static Action Clips()
    {
        var dance = Dance();
        foreach (var rig in Rigs())
        {
            var player = rig.Add<ClipPlayer>();
            player.Add(dance);
            player.Play();
        }
        return ClipPlayer.AdvanceAll;
    }

    static Action Graphs()
    {
        var state = new GraphState { Name = "Dance", Clip = Dance() };
        var graph = new StateGraph
        {
            Parameters = [new("Go", ParameterKind.Trigger, 0)],
            Layers =
            [
                new GraphLayer
                {
                    // The one state leads back to itself through the trigger "Go", which nothing
                    // here sets.
                    States = [state],
                    Passages = [new GraphPassage { To = state, Conditions = [new(0, Comparison.IsOn, 0)] }],
                },
            ],
        };
        foreach (var rig in Rigs())
            rig.Add<StatePlayer>().Graph = graph;
        return StatePlayer.AdvanceAll;
    }

    static Action Thousand()
    {
        for (int i = 0; i < 500; i++)
        {
            var t = new SceneObject("a").Transform;
            // A duration of a million keeps the tweens from ending while they are measured. Two
            // for each of 500 objects make the thousand.
            Tweens.Move(t, Vector3.One, 1e6f);
            Tweens.Sequence().Append(Tweens.Turn(t, new Vector3(0, 0, 90), 1e6f)).Loop();
        }
        return Tweens.Advance;
    }

    static Action Fingers()
    {
        for (int i = 0; i < 500; i++)
        {
            var o = new SceneObject("a");
            // 25 columns 40 apart and 20 rows 36 apart, from (-500, -350) to (460, 334), each at
            // its own depth. The boxes measure 60 by 40, so neighbours overlap.
            o.Transform.Position = new Vector3(i % 25 * 40 - 500, i / 25 * 36 - 350, i);
            o.Transform.LocalAngle = i;
            if (i % 5 == 0)
                o.Add<FlatBox>().Size = new Vector2(60, 40);
            else
                o.Add<BoxShape>().Size = new Vector3(60, 40, 1);
        }
        // One list serves all queries, so the step need not make a new one.
        List<Hit> hits = [];
        return () =>
        {
            for (int finger = 0; finger < 5; finger++)
            {
                Hits.Along(new Ray(new Vector3(finger * 50, finger * 20, -1000), Vector3.Forward), Layers.DefaultRays, hits);
                Hits.At(finger * 50, finger * 20, Layers.DefaultRays, hits);
            }
        };
    }
}
