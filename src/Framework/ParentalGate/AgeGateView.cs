/*
 * Runs the screen of an age gate from opening to result. OnViewLoaded keeps the random state,
 * reads the caller's parameters into the gate and the UI, picks the challenge type and starts it;
 * OpenView tells the caller that the gate is open. A result is kept in _result and turned into the
 * flow action SUCCESS or CLOSE, at once or when the screen gets its focus back. CloseView removes
 * the handlers, reports to telemetry and hands _result to the caller, and OnViewClosed puts the
 * random state back. AgeGate has to be set before OnViewLoaded, which otherwise starts no
 * challenge.
 */
using System.Collections;
using System.Globalization;
using Corvel.Analytics;
using Corvel.Extensions;
using Corvel.Flow;
using Corvel.Localization.Services;
using Corvel.Saving;
using Corvel.TouchInput;
using Corvel.UI;
using static Corvel.AgeGates.AgeGateBuilder;

namespace Corvel.AgeGates;

/// <summary>
/// The screen of a gate, over the one that asked for it. Its questions take random numbers; afterwards the generator is set back, so that
/// a fixed seed gives the same game with and without a gate.
/// </summary>
public class AgeGateView : CUIView
{
    const string SuccessAction = "SUCCESS";
    const string CloseAction = "CLOSE";
    const string SuccessesKey = "AGE_GATE_SUCCESSES_";

    public AgeGate? AgeGate;
    protected IAgeGateViewUi? UI;
    readonly Dictionary<string, int> _ageGateSuccessesTracker = [];
    Action? _opened;
    Action<AgeGateChallengeResult>? _closed;
    /// <summary>
    /// Cancelled is read as no result yet: OnFocusGain leaves only for another value.
    /// </summary>
    AgeGateChallengeResult _result;
    bool _isMultitouchLocked;
    /// <summary>
    /// The caller's own object, handed back unread together with the result.
    /// </summary>
    object? _viewLoadedParameters;
    Random.Snapshot _randomState;
    string _firingLocation = "";
    string _location = "";

    protected override void OnWake()
    {
        base.OnWake();
        UI ??= GetInChildren<IAgeGateViewUi>(true);
        LockMultitouch(true);
        TouchManager.Present?.CancelAllTouches();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        LockMultitouch(false);
    }

    void LockMultitouch(bool isLocked)
    {
        // Makes repeated calls harmless, so that one lock gets one unlock: CloseView and
        // OnDestroyed both unlock, and the later of them returns here.
        if (_isMultitouchLocked == isLocked)
            return;
        _isMultitouchLocked = isLocked;
        if (isLocked)
            Inputs.LockMultiTouch();
        else
            Inputs.UnlockMultiTouch();
    }

    /// <summary>
    /// Has to come before ReseedRandom: a snapshot taken later would hold the gate's seed, and
    /// RestoreRandomState would bring that back.
    /// </summary>
    public void BackupRandomState() => _randomState = Random.State;

    /// <summary>
    /// The cast keeps the low 32 bits of the ticks, which repeat after about 429 seconds.
    /// </summary>
    public static void ReseedRandom() => Random.Seed((int)Time.LocalNow.Ticks);

    public void RestoreRandomState() => Random.State = _randomState;

    // ---- opening ----

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        // Stands before the return for a missing gate, since OnViewClosed restores the snapshot in
        // that case too.
        BackupRandomState();
        ReseedRandom();
        _opened = GetParameter(Keys.OpenedAction) as Action;
        _closed = GetParameter(Keys.ClosedAction) as Action<AgeGateChallengeResult>;
        _viewLoadedParameters = GetParameter(Keys.Parameter);
        _location = FromViewKey;
        if (AgeGate == null)
            return;
        // Apply sets _firingLocation, which DetermineAgeGateType needs to look up the override for
        // that location, so it has to run first.
        if (parameters is not null)
            Apply(parameters);
        AgeGate.ChallengeType = DetermineAgeGateType();
        AgeGate.ActivateChallenge();
        // A missing, zero or negative number leaves the gate's own limit.
        if (parameters?.GetOrDefault<int>(Keys.MaxAttempts) is > 0 and var attempts)
            AgeGate.MaxRetryCount = attempts;
        CorvelTelemetry.LogEvent(TelemetryEvents.Prefix(_firingLocation) + $"AgeGate.{AgeGate.ChallengeType}.Open", null, true);
        AgeGate.ResultReceived += OnAgeGateResultReceived;
        UI?.CloseButtonAction += OnCloseButtonReleased;
    }

    void Apply(Dictionary<string, object?> parameters)
    {
        // Tells a missing key from one that is false: a missing key leaves the setting as it was,
        // false switches it off.
        bool Has(string key, out bool value)
        {
            value = parameters.GetOrDefault<bool>(key);
            return parameters.ContainsKey(key);
        }
        // Unlike the flags below, these two are overwritten even without a parameter: whatever
        // isn't of the right type becomes null.
        AgeGate!.ChallengeObserver = GetParameter(Keys.ChallengeObserver) as IAgeGateChallengeObserver;
        AgeGate.ChallengeParameters = GetParameter(Keys.ChallengeParameters) as Dictionary<string, object?>;
        if (Has(Keys.SaveBirthYear, out bool isKept))
            AgeGate.SaveBirthYear = isKept;
        if (Has(Keys.ShowResultMessage, out bool isResultShown))
            AgeGate.ShowResultMessage = isResultShown;
        if (UI is not null)
        {
            if (Has(Keys.ShowChallengeMessage, out bool isMessageShown))
                UI.ShowChallengeMessage = isMessageShown;
            if (Has(Keys.ShowCloseButton, out bool isCloseButtonShown))
                UI.ShowCloseButton = isCloseButtonShown;
            if (Has(Keys.FullScreenCloseButton, out bool closesBeside))
                UI.FullScreenCloseButtonEnabled = closesBeside;
            if (Has(Keys.ShowNoteMessage, out bool isNoteShown))
                UI.ShowLeavingAppDisclaimer = isNoteShown;
            if (Has(Keys.ShowTitle, out bool isTitleShown))
                UI.ShowTitle = isTitleShown;
        }
        _firingLocation = GetParameter(Keys.FiringLocation) as string ?? "";
        string note = AgeGateUtilities.GetLocalizedText(GetParameter(Keys.NoteMessage) as string ?? LeavingNote, LeavingNote);
        AgeGate.Labels?.BottomTitle = note;
        // An empty title leaves the gate's own; without a localization service the title becomes
        // empty.
        if (GetParameter(Keys.TitleMessage) is string { Length: > 0 } title)
            AgeGate.LocalizedTitle = CoreServices.Get<ILocalizationService>()?.GetText(title) ?? "";
    }

    /// <summary>The settings come first, unless the caller insists.</summary>
    AgeGateChallengeType DetermineAgeGateType()
    {
        // Only a boxed true skips the settings; a missing value or the string "true" doesn't.
        if (GetParameter(Keys.ForceBuilderChallengeType) is not true && AgeGate!.AgeGateConfiguration is { } settings)
        {
            // Default means that no choice was made, and the search goes on: the override for the
            // location, the general type of the settings, then the caller's parameter. If "Shop"
            // has no override but a general type is set, that type wins over the caller's.
            var type = _firingLocation.Length > 0 ? settings.GetLocationOverride(_firingLocation) : AgeGateChallengeType.Default;
            if (type == AgeGateChallengeType.Default)
                type = settings.AgeGateChallengeType;
            if (type != AgeGateChallengeType.Default)
                return type;
        }
        return GetParameter(Keys.ChallengeType) switch
        {
            string name => AgeGate.GetChallengeType(name),
            AgeGateChallengeType type => type,
            _ => AgeGateChallengeType.Default,
        };
    }

    public override void OpenView(Dictionary<string, object?>? parameters)
    {
        base.OpenView(parameters);
        _opened?.Invoke();
        if (GetInChildren<AgeGateNavigationLayout>() is { } layout && layout.Get<CanvasElementEvents>() is { } events)
            layout.Initialize(events);
    }

    // ---- the end ----

    void OnAgeGateResultReceived(AgeGateChallengeResult result)
    {
        // Stored before the state is looked at, because OnFocusGain reads it later if this screen
        // isn't open on top now.
        _result = result;
        if (result == AgeGateChallengeResult.Success && _firingLocation.Length > 0)
            SendTelemetryAgeGateSuccess();
        if (State == ViewStateId.Opened)
            Leave();
    }

    void Leave() =>
        TriggerFlowAction(
            _result == AgeGateChallengeResult.Success ? SuccessAction : CloseAction,
            new() { [Keys.Parameter] = _viewLoadedParameters, [Keys.Result] = _result }
        );

    /// <summary>A result that came under another screen, such as the question whether to quit, has waited for this.</summary>
    public override void OnFocusGain()
    {
        base.OnFocusGain();
        if (_result != AgeGateChallengeResult.Cancelled)
            Leave();
    }

    /// <summary>
    /// Leaves _result alone, so the closing callback gets whatever it held before.
    /// </summary>
    void OnCloseButtonReleased() => TriggerFlowAction(CloseAction, null);

    static void TriggerFlowAction(string action, Dictionary<string, object?>? parameters) =>
        FlowManager.Present?.TriggerAction(action, parameters);

    public override void CloseView(Dictionary<string, object?>? parameters)
    {
        // The handlers go first, so that a result arriving during the closing can't trigger
        // another flow action through OnAgeGateResultReceived.
        AgeGate.Live?.ResultReceived -= OnAgeGateResultReceived;
        UI?.CloseButtonAction -= OnCloseButtonReleased;
        base.CloseView(parameters);
        if (AgeGate != null)
            CorvelTelemetry.LogEvent(
                "AgeGate",
                new()
                {
                    ["result"] = AgeGate.Result.ToString(),
                    ["type"] = AgeGate.ChallengeType.ToString(),
                    ["location"] = _firingLocation.Length > 0 ? _firingLocation : _location,
                    ["failedAttempts"] = (AgeGate.Challenge?.AttemptsCount ?? 0).ToString(CultureInfo.InvariantCulture),
                }
            );
        _closed?.Invoke(_result);
        LockMultitouch(false);
    }

    public override void OnViewClosed()
    {
        base.OnViewClosed();
        RestoreRandomState();
    }

    void SendTelemetryAgeGateSuccess()
    {
        // Counts on from the saved number: 4 saved for "Shop" gives 5, which is saved under
        // AGE_GATE_SUCCESSES_Shop and sent as Shop_AgeGateSuccess.
        int count = _ageGateSuccessesTracker[_firingLocation] = SaveManager.Instance.Load(SuccessesKey + _firingLocation, 0) + 1;
        SaveManager.Instance.Save(SuccessesKey + _firingLocation, count);
        Log.Info($"Times age gate at {_firingLocation} has been passed successfully: {count}");
        CorvelTelemetry.SetUserProperties(
            new Hashtable { [_firingLocation + "_AgeGateSuccess"] = count.ToString(CultureInfo.InvariantCulture) }
        );
    }
}
