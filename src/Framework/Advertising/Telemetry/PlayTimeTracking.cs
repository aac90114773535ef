namespace Corvel.Advertisements.Telemetry;

/// <summary>How long and how often the game was played. The members are written in this order, under these names.</summary>
public sealed class PlayTimeTracking
{
    /// <summary>In minutes, over all installations.</summary>
    public int TotalPlaytime;
    public int TotalPlaytimeCurrentInstall;

    /// <summary>Only kept: the figure is computed.</summary>
    public int DailyPlayTime;
    public int ActiveDays = 1;
    public int ActiveCalendarMonths = 1;
    public int Active30DayMonths = 1;
    public int SessionsCurrentInstall = 1;
}
