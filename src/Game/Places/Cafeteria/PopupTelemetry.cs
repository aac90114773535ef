/*
 * Follows one pop-up from opening to closing and reports it through the event service. Initialize
 * comes first and sets the id and the monitored event, MonitorDuration starts the clock, and
 * LogEvent sends the event and clears both the pending note and the monitored event. A pause in
 * between stores the event's type name and saves its duration.
 */
using Corvel.Analytics.Services;
using Corvel.CorvelNetwork.Utilities;

namespace Corvel.QZB.Telemetry.Popups;

/// <summary>How long a pop-up was open and why it closed. What a pause interrupts is noted, so that it is not lost.</summary>
public static class PopupTelemetry
{
    const string s_pendingSaveKey = "PopupEvent.pending";
    static ExitPopupEvent? s_monitoredEvent;

    public static string PendingEvent
    {
        get => SaveManager.Instance.Load(s_pendingSaveKey, "") ?? "";
        set => SaveManager.Instance.Save(s_pendingSaveKey, value);
    }

    /// <summary>
    /// Null without an event service, which turns the calls built on it into no-ops.
    /// </summary>
    static T? Find<T>()
        where T : ExitPopupEvent, new() => CoreServices.Get<IEventService>()?.Get<T>();

    public static void Initialize<T>(string popupId)
        where T : ExitPopupEvent, new()
    {
        AppEventsHelper.Init();
        // Removed before it is added, so repeated calls leave one handler and not several.
        AppEventsHelper.OnApplicationPaused -= SavePendingEventOnPause;
        AppEventsHelper.OnApplicationPaused += SavePendingEventOnPause;
        if (Find<T>() is not { } popup)
            return;
        popup.AddPopupIdProperty(popupId);
        s_monitoredEvent = popup;
    }

    public static void MonitorDuration<T>()
        where T : ExitPopupEvent, new() => Find<T>()?.MonitorDuration();

    public static void SetEntryPointProperty<T>(string entryPoint)
        where T : ExitPopupEvent, new() => Find<T>()?.AddEntryPointProperty(entryPoint);

    public static void LogEvent<T>(string popupId)
        where T : ExitPopupEvent, new()
    {
        if (Find<T>() is { } popup)
        {
            popup.AddEventProperties(popupId);
            CoreServices.Get<IEventService>()!.LogEvent<T>();
        }
        PendingEvent = "";
        s_monitoredEvent = null;
    }

    static void SavePendingEventOnPause(bool isPaused)
    {
        if (!isPaused || s_monitoredEvent is not { } popup || CoreServices.Get<IEventService>() is null)
            return;
        // No id is passed, since Initialize has already added and saved it.
        popup.AddEventProperties(null);
        PendingEvent = popup.GetType().Name;
    }
}
