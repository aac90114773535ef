using System.Diagnostics;

namespace Corvel.Advertising;

/// <summary>What promotions tell their developers. Nothing is written, unless the build defines ADVERTISEMENT_LOG.</summary>
public static class AdvertisementConsole
{
    public enum eLevel
    {
        SUCCESS,
        INFO,
        WARNING,
        ERROR,
    }

    const string Tag = "Advertising";

    [Conditional("ADVERTISEMENT_LOG")]
    public static void LogMessage(eLevel level, string message) => Zizorada.Log(Tag, $"{level}: {message}");

    [Conditional("ADVERTISEMENT_LOG")]
    public static void LogServiceResponse(eLevel level, string message) => LogMessage(level, "|-> SDK response: " + message);
}
