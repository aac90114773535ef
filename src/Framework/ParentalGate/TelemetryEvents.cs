using System.Globalization;
using Corvel.Analytics;
using Corvel.Saving;

namespace Corvel.AgeGates;

/// <summary>How gates ended, for those who want it told under a name of their own.</summary>
public static class TelemetryEvents
{
    const string MixedGateSent = "MixedGateTelemetrySent";
    const string AgeGateName = "AgeGate";

    public static void LogResult(
        string contextName,
        string location,
        AgeGateChallengeType type,
        AgeGateChallengeResult result,
        int failedAttempts,
        string telemetryLocation
    )
    {
        if (!Enum.IsDefined(result))
            return;
        LogResultEvent(
            contextName,
            location,
            type,
            result == AgeGateChallengeResult.Cancelled ? "Closed" : result.ToString(),
            failedAttempts,
            telemetryLocation
        );
        if (type != AgeGateChallengeType.Age || SaveManager.Instance.Load(MixedGateSent, false))
            return;
        SaveManager.Instance.Save(MixedGateSent, true);
        LogMixedGateEvents();
    }

    public static void LogResultEvent(
        string contextName,
        string location,
        AgeGateChallengeType type,
        string result,
        int failedAttempts,
        string telemetryLocation
    )
    {
        var told = new TelemetryEvent(contextName.Contains(AgeGateName) ? AgeGateName : contextName);
        if (!string.IsNullOrEmpty(location))
            told.AddParameter("Location", location);
        if (!string.IsNullOrEmpty(result))
            told.AddParameter("Age Gate Result", result);
        told.AddParameter("Failed Attempts", failedAttempts.ToString(CultureInfo.InvariantCulture));
        told.AddParameter("Challenge Type", type.ToString());
        CorvelTelemetry.LogEvent(Prefix(telemetryLocation) + $"AgeGate.{type}.{result}", told.GetParameters(), true);
        CorvelTelemetry.LogEvent(told, true);
    }

    internal static string Prefix(string location) => string.IsNullOrEmpty(location) ? "" : location + ".";

    public static void LogMixedGateEvents()
    {
        bool isUnderage = AgeGate.UserInfo.IsUnderage;
        var told = new TelemetryEvent("MixedGate");
        told.AddParameter("IsUnderage", isUnderage.ToString());
        CorvelTelemetry.LogEvent("MixedGate." + (isUnderage ? "UnderAge" : "OverAge"), null, true);
        CorvelTelemetry.LogEvent(told, true);
    }
}
