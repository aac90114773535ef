/*
 * Checks the static Statistics class, which keeps the list of watched counters and gives a label
 * and a text value for each id. An id is the full type name of a recorder. The list outlives a
 * single test, so the tests that read it first set it themselves, either directly or by touching
 * the developer screen. The last test also starts the game twice to follow a choice through saving
 * and loading.
 */
using Corvel.Debugging.Dashboard.Statistics;
using Corvel.Debugging.Dashboard.Statistics.Profilers;
using Statistics = Corvel.Debugging.Dashboard.Statistics.Statistics;

namespace Corvel.Game.Tests.Developers;

public sealed class StatisticsTests
{
    /// <summary>
    /// Joins the labels in the order of the ids, so one comparison checks both the choice and its
    /// order. An empty list gives an empty text.
    /// </summary>
    static string Names => string.Join(", ", Statistics.GetProfilerIds().Select(Statistics.GetLabelNameForId));

    [Fact]
    public void Exactly_the_chosen_counters_are_watched()
    {
        using var host = new TestHost();
        Statistics.EnableDefaultOptions();
        Assert.Equal("Vertices Count, Triangles Count, Total Used Memory", Names);
        // Draw calls are asked for first, yet triangles come out first: the order is not that of
        // the request. The unknown name is dropped without an error.
        Statistics.UpdateProfilerList([typeof(DrawCallsCountRecorder).FullName!, "Nobody", typeof(TrianglesCountRecorder).FullName!]);
        Assert.Equal("Triangles Count, Draw Calls Count", Names);
        Statistics.UpdateProfilerList([]);
        Assert.Equal(("", ""), (Names, Statistics.GetUpdatedDataForId(typeof(TrianglesCountRecorder).FullName!)));
    }

    [Fact]
    public void Every_counter_is_one_that_the_engine_knows()
    {
        using var host = new TestHost();
        var kinds = typeof(CorvelProfilerRecorder)
            .Assembly.GetTypes()
            .Where(t => !t.IsAbstract && t.IsSubclassOf(typeof(CorvelProfilerRecorder)));
        var recorders = kinds.Select(kind => (CorvelProfilerRecorder)Activator.CreateInstance(kind)!).ToArray();
        Assert.Equal(30, recorders.Length);
        Assert.All(recorders, recorder => Assert.True(new CounterRecorder(recorder.Key, 1).IsValid, recorder.Key));
    }

    [Fact]
    public void Memory_is_measured()
    {
        using var host = new TestHost();
        Statistics.UpdateProfilerList([typeof(GcUsedMemoryRecorder).FullName!, typeof(SystemUsedMemoryRecorder).FullName!]);
        FrameLoop.Run(picture: true);
        // The ids come in the order asserted here: managed memory at 0, memory of the system at 1.
        // Both are in units of 1024 times 1024 bytes, and the managed value may fall to half of
        // what the runtime reports a moment later.
        double[] shown = [.. Statistics.GetProfilerIds().Select(id => double.Parse(Statistics.GetUpdatedDataForId(id)))];
        Assert.InRange(shown[0], GC.GetTotalMemory(false) / 1024.0 / 1024 * 0.5, shown[1]);
        Assert.InRange(shown[1], 20, 16384);
    }

    [Fact]
    public void Chosen_counters_come_back_at_the_next_start()
    {
        using var game = new DeveloperGame(true);
        game.Open("Statistics");
        game.Host.Frames(5);
        game.Host.Play("touch StatisticsButton #3\ntouch FromLaunch\ntouch Apply\nwait object StatisticsLabel");
        Assert.False(DeveloperGame.IsOpen);
        Assert.Equal("Draw Calls Count", Names);
        // Empties the list and removes the labels, so that what appears after the second start can
        // come from nothing but the saved choice.
        Statistics.UpdateProfilerList([]);
        Statistics.DestroyVisuals();
        game.Host.Frames(2);
        game.Start();
        game.Host.Play("wait object StatisticsLabel");
        Assert.Equal("Draw Calls Count", Names);
        Assert.Equal("Draw Calls Count:", SceneObject.Find("Title")!.Get<WidgetText>()!.Text);
        game.Open("Statistics");
        game.Host.Play("touch FromLaunch");
        Assert.Equal(
            (false, ""),
            (Preferences.Has("TabsToPrewarm"), Corvel.Saving.SaveManager.Instance.Load(StatisticsTab.StatisticsTabSaveKey, ""))
        );
    }
}
