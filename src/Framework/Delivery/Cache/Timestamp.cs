using Corvel.Ntp;

namespace Corvel.Downloads.Requests;

/// <summary>The device's clock as a number, and the validated one as a date.</summary>
public static class Timestamp
{
    public static double GetUnixTimestamp() => Now.ToUnixTimeSeconds();

    public static double GetUnixTimestampMilliseconds() => Now.ToUnixTimeMilliseconds();

    public static DateTime GetDateTime() => ValidatedTime.UtcTime.Date;

    public static DateTime GetUTCDateTime() => ValidatedTime.UtcTime;

    static DateTimeOffset Now => new(Time.UtcNow, TimeSpan.Zero);
}
