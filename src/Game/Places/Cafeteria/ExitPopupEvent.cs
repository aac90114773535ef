/*
 * Collects what is reported when a pop-up is left: the exit reason, the duration if it was being
 * measured, and the pop-up's id.
 */
using Corvel.Saving;

namespace Corvel.QZB.Telemetry.Popups;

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
    /// The event name keeps the keys of different events apart, as in
    /// "CloseWhatsHotPopup.popup_id".
    /// </summary>
    public string ToSaveKey(string key) => $"{EventName}.{key}";

    public void AddEventProperties(string? popupId)
    {
        AddExitReasonProperty();
        if (HasDuration)
            AddDurationProperty(true);
        // A null or empty id adds nothing, so the caller on pause need not know it.
        if (!string.IsNullOrEmpty(popupId))
            AddPopupIdProperty(popupId);
    }
}
