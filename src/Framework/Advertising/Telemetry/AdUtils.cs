using Corvel.Ntp;

namespace Corvel.Advertising.Utilities;

/// <summary>Times in whole seconds since 1970.</summary>
public static class AdUtils
{
    public static double GetUnixTimestamp() => Time.UnixSeconds;

    /// <summary>By the clock that a child cannot set. As a short number it is exact to two minutes.</summary>
    public static float GetValidatedUnixTimestamp() => (float)ToUnix(ValidatedTime.UtcTime);

    public static DateTime FromUnixTimeStamp(double seconds) => DateTime.UnixEpoch.AddSeconds(seconds);

    public static double GetSecondsSinceInitialization(double initializationTime) =>
        (GetUnixTimestamp() - initializationTime).TruncateDouble();

    public static double GetSecondsSinceDisplayed(double lastShownTime) => (GetUnixTimestamp() - lastShownTime).TruncateDouble();

    public static double GetValidatedSecondsSinceDisplayed(double lastShownTime) =>
        (ToUnix(ValidatedTime.UtcTime) - lastShownTime).TruncateDouble();

    static double ToUnix(DateTime time) => (time - DateTime.UnixEpoch).TotalSeconds.TruncateDouble();
}
