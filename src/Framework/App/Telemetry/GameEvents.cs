/*
 * Builds the game's own telemetry events, adding a reason for leaving and a duration to what Event
 * offers. A caller starts the clock with MonitorDuration, sets the static ExitReason, and later
 * has the properties added; for pop-ups AddEventProperties does this in one call. ExitReason is
 * shared by all these events, so it must hold the right reason at the moment the property is
 * added. Some values also go to SaveManager under the event's name and the property's key.
 */
using System.Globalization;
using Corvel.Analytics.Events;
using Corvel.Analytics.Services;
using Corvel.Saving;

namespace Corvel.QZB.Telemetry
{
    /// <summary>What the game's own events have in common: a reason for leaving and a duration.</summary>
    public abstract class QZBEvent : Event
    {
        const string DurationKey = "duration";
        const string ExitReasonKey = "exit_reason";
        /// <summary>
        /// Minus one means the clock was never started, which HasDuration tests. Duration alone
        /// can't tell: before the start it gives Time.Now + 1.
        /// </summary>
        float _durationMonitoringStartTime = -1;

        public static string? ExitReason { get; set; }
        public float Duration => MathF.Max(0, Time.Now - _durationMonitoringStartTime);
        public bool HasDuration => _durationMonitoringStartTime >= 0;

        public void MonitorDuration() => _durationMonitoringStartTime = Time.Now;

        public void AddExitReasonProperty() => AddProperty(ExitReasonKey, ExitReason!);

        public void AddDurationProperty(bool save)
        {
            // Rounded to a whole number, so 12.6 becomes "13", and the invariant culture keeps the
            // text alike on all devices. An event whose clock never ran gets "0", which is added
            // but not saved.
            string value = HasDuration ? Duration.ToString("0", CultureInfo.InvariantCulture) : "0";
            AddProperty(DurationKey, value);
            if (save && HasDuration)
                SaveManager.Instance.Save($"{EventName}.{DurationKey}", value);
        }
    }

    public interface ITelemetryService
    {
        void Initialize();
        IEventService? EventService { get; }
    }

    public sealed class TelemetryService : ITelemetryService
    {
        public void Initialize() { }

        public IEventService? EventService => CoreServices.Get<IEventService>();
    }
}

namespace Corvel.QZB.Telemetry.Popups
{
    /// <summary>How a pop-up was left.</summary>
    public abstract class ExitPopupEvent : QZBEvent
    {
        const string PopupIdKey = "popup_id";
        const string EntryPointKey = "entry_point";
        public override string EventName => PopupEventName;
        public abstract string PopupEventName { get; }

        public void AddEntryPointProperty(string entryPoint) => AddProperty(EntryPointKey, entryPoint);

        public void AddPopupIdProperty(string popupId) => AddAndSaveProperty(PopupIdKey, popupId);

        public void AddAndSaveProperty(string key, string value)
        {
            AddProperty(key, value);
            SaveManager.Instance.Save(ToSaveKey(key), value);
        }

        /// <summary>
        /// For ExitWhatsHotPopupEvent the key "popup_id" becomes "CloseWhatsHotPopup.popup_id".
        /// Changing an event name therefore also loses touch with values saved before.
        /// </summary>
        public string ToSaveKey(string key) => $"{EventName}.{key}";

        public void AddEventProperties(string? popupId)
        {
            AddExitReasonProperty();
            // Without this test an unmeasured pop-up would report a duration of "0".
            if (HasDuration)
                AddDurationProperty(true);
            if (!string.IsNullOrEmpty(popupId))
                AddPopupIdProperty(popupId);
        }
    }

    public sealed class ExitWhatsHotPopupEvent : ExitPopupEvent
    {
        public override string PopupEventName => "CloseWhatsHotPopup";
    }
}
