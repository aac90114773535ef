namespace Corvel.Extensions;

public static class DateTimeExtensions
{
    public static DateTime FromUnixTimeInMilliseconds(long milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds);

    public static DateTime FromUnixTimeInSeconds(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);

    /// <summary>Seconds since 1970. The time counts as UTC, whatever its `Kind` says.</summary>
    public static long ToUnixTime(this DateTime self) => (self.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerSecond;
}
