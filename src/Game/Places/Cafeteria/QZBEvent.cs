/*
 * Adds the exit reason and a measured duration to an event. MonitorDuration must run before the
 * duration is added, or it is reported as "0" and not saved.
 */
using System.Globalization;
using Corvel.Analytics.Events;
using Corvel.Saving;

namespace Corvel.QZB.Telemetry;

/// <summary>What the game's own events have in common: a reason for leaving and a duration.</summary>
public abstract class QZBEvent : Event
{
    const string DurationKey = "duration";
    const string ExitReasonKey = "exit_reason";
    /// <summary>
    /// Negative means not started, which HasDuration tests.
    /// </summary>
    float _durationMonitoringStartTime = -1;

    /// <summary>
    /// Static, so it is set before the event that is to carry it adds its properties.
    /// </summary>
    public static string? ExitReason { get; set; }
    public float Duration => MathF.Max(0, Time.Now - _durationMonitoringStartTime);
    public bool HasDuration => _durationMonitoringStartTime >= 0;

    public void MonitorDuration() => _durationMonitoringStartTime = Time.Now;

    public void AddExitReasonProperty() => AddProperty(ExitReasonKey, ExitReason!);

    public void AddDurationProperty(bool save)
    {
        // Rounded to whole numbers: 2.6 becomes "3".
        string value = HasDuration ? Duration.ToString("0", CultureInfo.InvariantCulture) : "0";
        AddProperty(DurationKey, value);
        if (save && HasDuration)
            SaveManager.Instance.Save($"{EventName}.{DurationKey}", value);
    }
}
