/*
 * Times the update steps of timers, observers, delayed calls, a pool and state machines, and apart
 * from them the start of the modules. Run fills one system after another with many objects and
 * hands its step to Measure, which wants at most 1 ms and no garbage. Start runs frames in a test
 * host until the initializer is done. Both return 0 for good and 1 for too slow.
 */
using System.Diagnostics;
using Corvel.Engine;
using Corvel.Initialization;
using Corvel.Patterns.Observer;
using Corvel.Patterns.Pooling.Generic;
using Corvel.Patterns.States;
using Corvel.Timing;

/// <summary>What the small things that run everywhere cost in a frame, and how long the modules take to start.</summary>
static class CoreBench
{
    const int Many = 10000;
    /// <summary>
    /// Static, so that the measured lambda captures nothing.
    /// </summary>
    static readonly List<Context> machines = [];

    sealed class Ear : IObserver
    {
        public int Heard;

        public void OnNotify(ISubject subject, object? argument) => Heard++;
    }

    sealed class Step : State;

    public static int Run()
    {
        MainThread.Adopt();
        for (int i = 0; i < Many; i++)
            new AutoTimer(1e6f).Start();
        bool good = Measure("10000 timers", TimingPlayerLoop.OnUpdated);

        var subject = new BaseSubject();
        for (int i = 0; i < Many; i++)
            subject.RegisterObserver(new Ear());
        good &= Measure("10000 observers", () => subject.NotifyObservers(null));

        Statics.Reset();
        long start = Stopwatch.GetTimestamp();
        // A million seconds are over eleven days, so no call falls due while the waiting ones are
        // measured. The scheduling time is printed but not judged.
        for (int i = 0; i < Many; i++)
            DelayCall.BySeconds(1e6f, static () => { });
        Console.WriteLine($"10000 delayed calls take {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0.0} ms to schedule");
        // Finds the update phase and in it the step of DelayCall, to time that step without the
        // rest of the frame.
        var update = Array.Find(FrameLoop.Current.Children, p => p.Id == typeof(FrameLoop.Update))!;
        good &= Measure("10000 delayed calls", Array.Find(update.Children, s => s.Id == typeof(DelayCall))!.Update!);

        var pool = new Pool<Ear>(static () => new Ear());
        // One object is enough, since each Get is followed by its Release before the next.
        pool.Fill(1);
        good &= Measure("10000 ways out of a pool and back", () =>
        {
            for (int i = 0; i < Many; i++)
                pool.Release(pool.Get());
        });

        Statics.Reset();
        for (int i = 0; i < Many / 10; i++)
        {
            var machine = new SceneObject("machine").Add<Context>();
            foreach (string id in (string[])["a", "b"])
            {
                var state = machine.Owner.Add<Step>();
                state.StateId = id;
                // The two states name each other, so a measured step moves every machine on: a, b,
                // a and so forth.
                state.NextStateID = id == "a" ? "b" : "a";
                machine.States.Add(state);
            }
            machine.SetCurrentState("a");
            machines.Add(machine);
        }
        good &= Measure("1000 state machines that change their state", static () =>
        {
            foreach (var machine in machines)
                machine.SetCurrentState(machine.CurrentState!.GetNextStateId());
        });
        return good ? 0 : 1;
    }

    static bool Measure(string what, Action step)
    {
        // Warms up, so that compiling and first growth of lists stay out of the figures.
        for (int i = 0; i < 300; i++)
            step();
        double best = double.MaxValue;
        long garbage = GC.GetAllocatedBytesForCurrentThread();
        for (int round = 0; round < 20; round++)
        {
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; i < 50; i++)
                step();
            // The best of 20 rounds counts, each the mean of 50 calls, as other work on the
            // machine can only slow a round down.
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds / 50);
        }
        // 20 rounds of 50 calls are 1000. The division drops the remainder: 999 bytes in the whole
        // run count as 0, 1000 as 1.
        garbage = (GC.GetAllocatedBytesForCurrentThread() - garbage) / 1000;
        Console.WriteLine($"{what}: {best:0.000} ms, {garbage} bytes a frame (limit 1 ms)");
        return best <= 1 && garbage == 0;
    }

    /// <summary>Cold, as a player's start is: every method runs for the first time.</summary>
    public static int Start(string content)
    {
        using var host = new TestHost();
        host.Expect("");
        Assets.AddRoot(content);
        ContentRules.ReadLayers();
        long start = Stopwatch.GetTimestamp();
        EngineObject.Copy(Assets.ByPath<SceneObject>("Initialization/StartUp")!);
        List<double> frames = [];
        // The first frame is timed from start, so it includes the copying of the prefab. After 600
        // frames the loop gives up, and the result is a failure.
        for (long frame = start; !AppInitializer.IsDone && frames.Count < 600; frame = Stopwatch.GetTimestamp())
        {
            host.Frame();
            frames.Add(Stopwatch.GetElapsedTime(frame).TotalMilliseconds);
        }
        bool done = AppInitializer.IsDone;
        double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        Console.WriteLine($"modules and configurations: {time:0} ms in {frames.Count} frames{(done ? "" : ", not done")} (limit 500 ms)");
        Console.WriteLine("each frame: " + string.Join(" ", frames.Select(f => f.ToString("0"))));
        foreach (string error in host.Errors)
            Console.WriteLine(error.Split('\n')[0]);
        return done && time <= 500 ? 0 : 1;
    }
}
