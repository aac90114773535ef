/*
 * Checks that TimedEventsManager keeps running timings in the SaveManager, that the next manager
 * with the same name and salt logs them, and that a timing ends once. A restart is played by
 * disposing one manager and creating another.
 */
using Corvel.Analytics.TimedEvents;
using Corvel.Saving;

namespace Corvel.Framework.Tests.Services;

public sealed class TimedEventTests : IDisposable
{
    readonly Launch launch = new();

    public void Dispose() => launch.Dispose();

    [Fact]
    public void Timings_outlive_a_restart()
    {
        launch.Run();
        using (var timings = new TimedEventsManager("Timed", "salt"))
        {
            timings.StartTimedEvent("Baking");
            launch.Host.Seconds(6);
        }
        string saved = SaveManager.Instance.Load("Timed", "")!;
        // Six seconds passed, but 4.9-something is expected: a restart may cost a timing its last
        // second or so.
        using (var next = new TimedEventsManager("Timed", "salt"))
            Assert.Contains("\"Baking\",\"4.9", File.ReadAllText(next.Logger.LogFilePath));
        // Changes the name inside the saved text without signing it anew, so the next manager has
        // to reject it.
        SaveManager.Instance.Save("Timed", saved.Replace("Baking", "Eating"));
        using (var next = new TimedEventsManager("Timed", "salt"))
        {
            Assert.DoesNotContain("Eating", File.ReadAllText(next.Logger.LogFilePath));
            next.StartTimedEvent("Washing");
            launch.Host.Seconds(6);
            next.EndTimedEvent("Washing");
            next.FlushSavedTimers();
            Assert.Single(File.ReadLines(next.Logger.LogFilePath), line => line.Contains("Washing"));
        }
    }

    [Fact]
    public void A_timing_ends_once_whatever_happens_around_it()
    {
        List<float> ended = [];
        using var timings = new TimedEventsManager("Timed");
        using (new TimedEventsManager("Others")) { }
        Directory.CreateDirectory(timings.Logger.LogFilePath); // in the way of its lines
        launch.Host.Expect("a listener failed");
        // Added first, so the listener below is reached only if this exception is contained.
        timings.OnEventEnded += _ => throw new InvalidOperationException("a listener failed");
        timings.OnEventEnded += timer =>
        {
            ended.Add(timer.AccumulatedTime);
            // The limit ends the test should restarting a timing from its own listener end it
            // again and again.
            if (ended.Count < 5)
                timings.StartTimedEvent("Baking");
        };
        timings.StartTimedEvent("Baking");
        launch.Host.Seconds(3);
        timings.EndTimedEvent("Baking");
        Assert.Equal(3, Assert.Single(ended), 0.1f);
    }
}
