/*
 * Tests the record of play time: active days, months, 30-day periods, minutes and sessions. Launch
 * plays a new start of the game on a given day and returns the record that start works with.
 * Records pass from one launch to the next through what was stored, since Launch first makes the
 * static tracker forget its state.
 */
using Corvel.Advertisements.Telemetry;
using Corvel.Advertisements.Utilities;
using Corvel.Analytics.Services;
using Corvel.Saving;

namespace Corvel.Framework.Tests.Promotions;

public sealed class PlayTimeTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>Another start of the game on that day.</summary>
    PlayTimeTracking Launch(string day, bool isFirst = false)
    {
        host.Clock.UtcNow = DateTime.Parse(day + "T12:00:00Z").ToUniversalTime();
        SaveManager.Instance.Save("FirstLaunch", isFirst ? 1 : 0);
        PlayTimeTrackerEvents.Forget();
        PlayTimeTrackerEvents.Initialize();
        // The second call belongs to the same run and must count nothing more; the session counts
        // below depend on it.
        PlayTimeTrackerEvents.Initialize();
        return PlayTimeTrackerEvents.PlayTimeTracking!;
    }

    /// <summary>
    /// A new period begins on the 31st day after the first: January 1 to 31 is 30 days and still
    /// one period, February 1 makes two. Months go by the calendar and include the year, so March
    /// 2026 and March 2024 are two, even with the clock set back.
    /// </summary>
    [Theory]
    [InlineData("2025-01-01 2025-01-01", 1, 1, 1)]
    [InlineData("2025-01-01 2025-01-31", 2, 1, 1)]
    [InlineData("2025-01-31 2025-02-01", 2, 2, 1)]
    [InlineData("2025-01-01 2025-02-01", 2, 2, 2)]
    [InlineData("2025-12-15 2026-01-14", 2, 2, 1)]
    [InlineData("2025-12-15 2026-01-15", 2, 2, 2)]
    [InlineData("2026-03-01 2024-03-01", 2, 2, 2)]
    public void Days_months_and_periods_are_counted(string days, int activeDays, int months, int periods)
    {
        PlayTimeTracking? record = null;
        foreach (string day in days.Split(' '))
            record = Launch(day);
        Assert.Equal((activeDays, months, periods), (record!.ActiveDays, record.ActiveCalendarMonths, record.Active30DayMonths));
    }

    [Fact]
    public void Minutes_outlive_the_saved_game()
    {
        Launch("2025-01-01", isFirst: true);
        using (var tracker = new PlayTimeTracker(60))
        {
            tracker.StartTimer();
            PauseManager.Instance.Pause();
            // 125 seconds make two full minutes although the game is paused. The 60 seconds after
            // the tracker's disposal add nothing.
            host.Seconds(125);
        }
        host.Seconds(60);
        Assert.Equal("2", TelemetryServiceManager.GetUserProperty("TOTAL_PLAYTIME_MIN"));
        // The tuple is evaluated from left to right, so the launch has happened before its
        // sessions are read.
        Assert.Equal(
            (2, 2),
            (Launch("2025-01-02").TotalPlaytimeCurrentInstall, PlayTimeTrackerEvents.PlayTimeTracking!.SessionsCurrentInstall)
        );
        // Without the saved game the total of 2 minutes remains, while the figures of the current
        // installation begin again.
        SaveManager.Instance.Reset();
        var record = Launch("2025-01-03", isFirst: true);
        Assert.Equal((2, 0, 1), (record.TotalPlaytime, record.TotalPlaytimeCurrentInstall, record.SessionsCurrentInstall));
    }

    /// <summary>
    /// 125 minutes over 2 days give 62, cut off. A broken record counts as 0 and does not fall back
    /// on the older TotalPlayTime of 30; an empty one does.
    /// </summary>
    [Theory]
    [InlineData("{\"TotalPlaytime\":125,\"ActiveDays\":2}", 125, "62")]
    [InlineData("{\"TotalPlaytime\":", 0, "0")]
    [InlineData("", 30, "30")]
    public void Older_records_are_taken_over_once(string text, int minutes, string daily)
    {
        SaveManager.Instance.Save("PlayTimeTrackingTelemetry", text);
        SaveManager.Instance.Save("TotalPlayTime", 30);
        Launch("2025-01-01");
        Assert.Equal((minutes, daily), (PlayTimeTrackerEvents.PlayTimeTracking!.TotalPlaytime, PlayTimeTrackerEvents.GetDailyPlaytime()));
        // A later change to the old value must not reach the record, which has been taken over
        // already.
        SaveManager.Instance.Save("TotalPlayTime", 500);
        Assert.Equal(minutes, Launch("2025-01-01").TotalPlaytime);
    }
}
