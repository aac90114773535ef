/*
 * Keeps one shared table of text facts about the gate being shown and builds the analytics events
 * from it. Other code fills it through AddProperty; OpenExitGate, AttemptAgeGate and CloseExitGate
 * add what can be derived, then Log picks the keys its event needs. Facts carry over from one
 * event to the next, and from one gate to the next, until ClearAgeGateTelemetry is called. So add
 * the facts before the event that should tell them.
 */
using Corvel.Analytics;

namespace Corvel.AgeGates;

/// <summary>
/// What is known about the gates that are shown. Screens, challenges and gates each add what they know; the events take from it what
/// they tell. A fact stays until it is replaced or all are cleared.
/// </summary>
public static class AgeGateTelemetry
{
    public const string EntryPoint = "entry_point";
    public const string EntryPointDetails = "entry_point_details";
    public const string AppName = "app_name";
    public const string HubType = "hub_type";
    public const string CreativeName = "creative_name";
    public const string AppCurrentlyInstalled = "app_currently_installed";
    public const string CloseReason = "close_reason";
    public const string Duration = "duration";
    public const string Attempts = "attempts";
    public const string FirstAttemptCorrectAnswer = "attempt1_correct_answer";
    public const string SecondAttemptCorrectAnswer = "attempt2_correct_answer";
    public const string FirstAttemptImagesShown = "attempt1_images";
    public const string SecondAttemptImagesShown = "attempt2_images";
    public const string ImageAttempts = "attempt_images";
    public const string CorrectImage = "attempt_correct_answer";
    public const string GateType = "gate_type";
    public const string AttemptResult = "attempt_result";
    public const string ParentPositionNumber = "parent_position_number";
    public const string NotCrossPromo = "NotCrossPromo";
    public const string NotApplicable = "N/A";
    /// <summary>
    /// Sent for a fact that nobody supplied, so an event has the same keys whether or not all are
    /// known.
    /// </summary>
    const string Unknown = "Unknown";
    const string Settings = "Settings";
    const string Store = "Store";

    static readonly Dictionary<string, string> s_ageGateTelemetry = [];
    /// <summary>
    /// Kept apart from the facts, so clearing those does not forget the installed apps.
    /// </summary>
    static string s_listOfInstalledApps = "";
    static Action<string>? _onAttemptGateEvent;

    /// <summary>Tells how many answers were judged. Who is added twice hears it once.</summary>
    public static event Action<string> OnAttemptGateEvent
    {
        add => Once.Add(ref _onAttemptGateEvent, value);
        remove => _onAttemptGateEvent -= value;
    }

    /// <summary>Their identifiers, with commas between them.</summary>
    public static void SetListOfInstalledApps(string apps) => s_listOfInstalledApps = apps;

    /// <summary>
    /// A second value for the same key replaces the first.
    /// </summary>
    public static void AddProperty(string key, string value) => s_ageGateTelemetry[key] = value;

    public static void ClearAgeGateTelemetry() => s_ageGateTelemetry.Clear();

    /// <summary>
    /// Compares whole identifiers, exactly: with "a.b,c.d" the app "c.d" gives "true" and "c" gives
    /// "false". Spaces around the commas would count as part of a name. Null or empty gives
    /// "false".
    /// </summary>
    public static string IsAppInstalled(string? appId) =>
        !string.IsNullOrEmpty(appId) && s_listOfInstalledApps.Split(',').Contains(appId) ? "true" : "false";

    static string? Known(string key) => s_ageGateTelemetry.GetValueOrDefault(key);

    /// <summary>
    /// Copies the chosen facts into a new dictionary, so later changes to the table do not touch an
    /// event already handed over. The Unknown texts go only into this copy.
    /// </summary>
    static void Log(string eventName, params ReadOnlySpan<string> keys)
    {
        Dictionary<string, string> told = [];
        foreach (string key in keys)
            told[key] = Known(key) ?? Unknown;
        CorvelTelemetry.LogEvent(eventName, told);
    }

    public static void OpenExitGate()
    {
        // Worked out anew right before logging, so it fits the app name and the installed list of
        // this moment.
        AddProperty(AppCurrentlyInstalled, IsAppInstalled(Known(AppName)));
        Log("OpenExitGate", EntryPoint, EntryPointDetails, AppName, HubType, CreativeName, AppCurrentlyInstalled);
    }

    public static void CloseExitGate()
    {
        // TryAdd leaves a known value alone and fills a gap with "0". Unlike the gaps that Log
        // fills, this value stays in the table for later events.
        s_ageGateTelemetry.TryAdd(ParentPositionNumber, "0");
        s_ageGateTelemetry.TryAdd(Attempts, "0");
        AddProperty(AppCurrentlyInstalled, IsAppInstalled(Known(AppName)));
        Log(
            "CloseExitGate",
            EntryPoint,
            EntryPointDetails,
            AppName,
            HubType,
            CreativeName,
            Attempts,
            FirstAttemptCorrectAnswer,
            FirstAttemptImagesShown,
            SecondAttemptCorrectAnswer,
            SecondAttemptImagesShown,
            ParentPositionNumber,
            AppCurrentlyInstalled,
            Duration,
            CloseReason
        );
    }

    /// <summary>An answer was judged.</summary>
    public static void AttemptAgeGate()
    {
        // Fills the gaps with texts that differ by key, which is why Log's single Unknown is not
        // enough. Duration and AttemptResult are not in the list and do go out as Unknown when
        // missing. It must run before the next step, which reads the app name.
        foreach (
            var (key, value) in ((string, string)[])
                [
                    (Attempts, "0"),
                    (EntryPoint, Unknown),
                    (EntryPointDetails, NotApplicable),
                    (ImageAttempts, NotCrossPromo),
                    (CorrectImage, NotCrossPromo),
                    (HubType, NotCrossPromo),
                    (CreativeName, NotCrossPromo),
                    (AppName, NotCrossPromo),
                    (GateType, Unknown),
                ]
        )
            s_ageGateTelemetry.TryAdd(key, value);
        // Settings and Store are not apps that can be installed, so they get N/A. For other names
        // the installed list decides, and the filled-in NotCrossPromo is looked up like any name.
        AddProperty(AppCurrentlyInstalled, Known(AppName) is Settings or Store ? NotApplicable : IsAppInstalled(Known(AppName)));
        Log(
            "AttemptGate",
            EntryPoint,
            EntryPointDetails,
            GateType,
            AppName,
            Attempts,
            ImageAttempts,
            CorrectImage,
            HubType,
            CreativeName,
            AppCurrentlyInstalled,
            Duration,
            AttemptResult
        );
        // Attempts cannot be missing here, as the step above added "0" if there was none.
        // Listeners get the count as text, after the event was logged.
        _onAttemptGateEvent?.Invoke(Known(Attempts)!);
    }
}
