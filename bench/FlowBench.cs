/*
 * Holds two measurements that run apart, each in its own TestHost. Touches moves five fingers over
 * 500 overlapping boxes and times the touch manager's dispatch by itself. Screens sends the flow
 * back and forth between two views and estimates how long a player would wait. Both return 0 when
 * the limit is kept.
 */
using System.Diagnostics;
using Corvel.Engine;
using Corvel.Flow;
using Corvel.TouchInput;

/// <summary>What fingers cost that move over many things, and how long the way from screen to screen takes.</summary>
static class FlowBench
{
    const int Things = 500;
    const int Fingers = 5;
    const double DispatchLimit = 0.3;
    const double ScreenLimit = 100;

    /// <summary>
    /// Accepts the finger and does nothing else, so the time is that of the dispatch.
    /// </summary>
    sealed class Thing : Component, ITouchHandler
    {
        public readonly TouchHandler Handler = new() { Priority = TouchPriority.Low, HandleMultipleTouch = true };
        SceneObject? ITouchHandler.Owner => Owner;

        public bool FingerBegin(TouchEvent evt) => true;

        public void FingerCancel(TouchEvent evt) { }

        public void FingerEnd(TouchEvent evt) { }

        public void FingerMove(TouchEvent evt) { }
    }

    public static int Touches()
    {
        using var host = new TestHost();
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsMain, camera.Transform.Position) = (true, new Vector3(0, 0, -500));
        TouchManager.PrewarmInstance();
        for (int i = 0; i < Things; i++)
        {
            var thing = new SceneObject("Thing").Add<Thing>();
            // 25 columns and 20 rows around the middle, 40 and 36 apart. The boxes are 100 wide,
            // so a point has several of them under it, told apart by depth: number 30 is at -280,
            // -306 and 30.
            thing.Transform.Position = new Vector3(i % 25 * 40 - 480, i / 25 * 36 - 342, i);
            thing.Owner.Add<BoxShape>().Size = new Vector3(100, 100, 1);
            thing.Handler.Delegate = thing;
            TouchManager.Instance.AddTouchHandler(thing.Handler);
        }
        // Finger 1 starts at a quarter of the width, finger 5 at 85 hundredths. The offsets wrap
        // at 60 and 45, so a path repeats after 180 steps.
        static Vector2 Place(int finger, int step) =>
            new(Window.Width * (0.1f + 0.15f * finger) + step % 60, Window.Height * 0.5f + step % 45);
        for (int finger = 1; finger <= Fingers; finger++)
            Inputs.ReportDown(finger, Place(finger, 0));
        host.Frame();

        double best = double.MaxValue;
        double sum = 0;
        long garbage = 0;
        const int Warm = 2000;
        const int Steps = 5000;
        for (int step = 1; step <= Warm + Steps; step++)
        {
            for (int finger = 1; finger <= Fingers; finger++)
                Inputs.ReportMove(finger, Place(finger, step));
            // Runs the whole frame outside the clock; the dispatch is then called once more by
            // hand and timed.
            host.Frame();
            long before = GC.GetAllocatedBytesForCurrentThread();
            long start = Stopwatch.GetTimestamp();
            TouchManager.Instance.UpdateTouchInput(null);
            double time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            // The first 2000 steps warm up and leave garbage and times untouched.
            if (step <= Warm)
                continue;
            garbage += GC.GetAllocatedBytesForCurrentThread() - before;
            best = Math.Min(best, time);
            sum += time;
        }
        // Must equal the number of fingers, or a fast result could come from fingers over nothing.
        int held = TouchManager.Instance.PreviousTouchHits.Count(h => h.Value.Count > 0);
        Console.WriteLine(
            $"{Fingers} fingers over {Things} things ({held} of them on something): {sum / Steps:0.000} ms on average, {best:0.000} ms at best, {garbage} bytes in {Steps} frames (limit {DispatchLimit} ms, 0 bytes)"
        );
        return sum / Steps < DispatchLimit && garbage == 0 && held == Fingers ? 0 : 1;
    }

    sealed class Screen : View;

    public static int Screens()
    {
        using var host = new TestHost();
        TouchManager.PrewarmInstance();
        var flow = FlowManager.Instance;
        foreach (string name in new[] { "A", "B" })
        {
            flow.Views[name] = new ViewNode(name, name);
            flow.FlowActions[name] = new ActionNode(name, name);
            host.AddScene(name, root =>
            {
                root.Add<Screen>();
                for (int i = 0; i < 50; i++)
                    new SceneObject("Thing", root).Add<BoxShape>();
            });
        }
        flow.Launch("", "", "A");
        host.Until(() => !flow.IsBusy);
        double worst = 0;
        int frames = 0;
        // The flow starts at A, so even turns go to B and each turn is a real change.
        for (int i = 0; i < 200; i++)
        {
            string next = i % 2 == 0 ? "B" : "A";
            long start = Stopwatch.GetTimestamp();
            flow.TriggerAction(next);
            int count = 0;
            // The count rises only when a frame follows, so it is the number of frames. After 600
            // the wait ends, and the check below throws if the view is not there.
            while (flow.IsBusy && count++ < 600)
                host.Frame();
            if (flow.CurrentView?.Key != next)
                throw new InvalidOperationException($"{next} did not come.");
            // The first 20 changes warm up.
            if (i < 20)
                continue;
            worst = Math.Max(worst, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            frames = Math.Max(frames, count);
        }
        // The worst time and the highest frame count may come from different changes, which makes
        // this an estimate on the high side: 5 ms and 5 frames give 88 ms, while 6 frames alone
        // are 100 and fail.
        double shown = worst + frames * 1000 / 60d; // a window waits for the display in each frame
        Console.WriteLine(
            $"from screen to screen: {frames} frames, {worst:0.0} ms of work at worst, {shown:0} ms in a window (limit {ScreenLimit} ms)"
        );
        return shown < ScreenLimit ? 0 : 1;
    }
}
