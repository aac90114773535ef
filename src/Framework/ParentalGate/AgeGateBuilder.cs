/*
 * Gathers the options for showing a gate and hands them to the flow system as a dictionary under
 * the names in Keys. The answer comes back through two delegates in that dictionary, one for
 * opening and one for closing, which raise the builder's events. CreateFlowParameters copies the
 * options as they are at that moment, so set them and subscribe to Closed before ShowAgeGate.
 * Entries in FlowParameters are written over the rest.
 */
using Corvel.Flow;
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>What the gate asks.</summary>
public enum AgeGateChallengeType
{
    /// <summary>
    /// Means that no kind was chosen. The builder then leaves the kind out of the parameters
    /// altogether.
    /// </summary>
    Default,
    Age,
    BirthYear,
    Multiplication,
    Sequence,
    Shape,
    CustomMixedAudienceGate,
    ShapeImage,
    AccessCode,
    ExitGate,
    ExitShapeImage,
    YearDropdownGate,
}

public enum AgeGateChallengeResult
{
    /// <summary>
    /// Being the first value, it is also what an unset result reads as; putting another one before
    /// it would change that.
    /// </summary>
    Cancelled,
    Failed,
    Success,
}

/// <summary>
/// Asks for a grown-up before something that children must not reach. Set it up, listen, then call `ShowAgeGate`. One of `Succeeded`,
/// `Failed` and `Cancelled` comes when the gate closes, and `Closed` after it.
/// </summary>
public class AgeGateBuilder
{
    /// <summary>
    /// The names are the contract with whoever reads the parameters, so a changed text must change
    /// on both sides.
    /// </summary>
    public static class Keys
    {
        public const string Style = "STYLE";
        public const string ClosedAction = "CLOSED_ACTION";
        public const string OpenedAction = "OPENED_ACTION";
        public const string MaxAttempts = "MAX_ATTEMPTS";
        public const string SaveBirthYear = "SAVE_BIRTHYEAR";
        public const string ShowChallengeMessage = "SHOW_CHALLENGE_MESSAGE";
        public const string ShowTitle = "SHOW_TITLE";
        public const string ShowCloseButton = "SHOW_CLOSE_MESSAGE";
        public const string ShowResultMessage = "SHOW_RESULT_MESSAGE";
        /// <summary>
        /// Carries ShowLeavingAgeGate; the text of that note travels under NoteMessage.
        /// </summary>
        public const string ShowNoteMessage = "SHOW_NOTE_MESSAGE";
        public const string FullScreenCloseButton = "FULL_SCREEN_CLOSE_BUTTON";
        public const string ChallengeParameters = "CHALLENGE_PARAMETERS";
        public const string NoteMessage = "NOTE_MESSAGE";
        public const string ForceBuilderChallengeType = "FORCE_BUILDER_CHALLENGE_TYPE";
        public const string TitleMessage = "TITLE_MESSAGE";
        public const string ChallengeObserver = "CHALLENGE_OBSERVER";
        public const string ChallengeType = "CHALLENGE_TYPE";
        /// <summary>
        /// CreateFlowParameters does not write this one, nor Parameter or Result. A caller who
        /// needs them adds them through FlowParameters.
        /// </summary>
        public const string FiringLocation = "AGE_GATE_FIRING_LOCATION";
        public const string Parameter = "PARAMETER";
        public const string Result = "RESULT";
    }

    public const string LeavingNote = "AGEGATE_LEAVING_APP";

    /// <summary>
    /// Looked up when the gate opens, so a listener added after ShowAgeGate but before the opening
    /// is still called. The same holds for Succeeded, Failed and Cancelled at closing.
    /// </summary>
    public event Action? Opened;
    public event Action? Succeeded;
    public event Action? Failed;
    public event Action? Cancelled;
    public event Action<AgeGateChallengeResult>? Closed;

    public IAgeGateChallengeObserver? ChallengeObserver { get; set; }

    /// <summary>Written last: they replace what the builder says.</summary>
    public Dictionary<string, object?> FlowParameters { get; } = [];
    /// <summary>
    /// Passed on as this same dictionary, not as a copy, so later changes to it show in parameters
    /// already made.
    /// </summary>
    public Dictionary<string, object?> ChallengeParameters { get; } = [];
    public AgeGateChallengeType ChallengeType { get; set; }
    public CUIStyleResource? Style { get; set; }

    /// <summary>Any plausible year passes, and is kept.</summary>
    public bool SaveBirthYear { get; set; }
    public bool ShowChallengeMessage { get; set; } = true;
    public bool ShowTitle { get; set; } = true;
    public bool ShowCloseButton { get; set; } = true;
    public bool ShowResultMessage { get; set; } = true;

    /// <summary>The note that one is about to leave the game.</summary>
    public bool ShowLeavingAgeGate { get; set; } = true;

    /// <summary>A tap beside the panel closes it.</summary>
    public bool FullScreenCloseButtonEnabled { get; set; } = true;
    public int MaxAttempts { get; set; } = 2;
    /// <summary>
    /// An empty action makes ShowAgeGate do nothing.
    /// </summary>
    public string FlowAction { get; set; } = "GO_TO_AGE_GATE";
    public string NoteMessage { get; set; } = LeavingNote;

    /// <summary>The settings from afar don't choose another kind.</summary>
    public bool ForceBuilderChallengeType { get; set; }
    public string TitleMessage { get; set; } = "";

    /// <summary>Who listens to `Closed` later than this does not hear of this showing.</summary>
    public Dictionary<string, object?> CreateFlowParameters()
    {
        // Delegates are immutable, so this local keeps the listeners of this moment. A builder
        // shown twice can thus have different Closed listeners for each showing.
        var closed = Closed;
        Dictionary<string, object?> all = new()
        {
            [Keys.Style] = Style,
            [Keys.ClosedAction] =
                (Action<AgeGateChallengeResult>)(
                    result =>
                    {
                        // The specific event goes first, so listeners of Closed can count on
                        // Succeeded, Failed or Cancelled having run.
                        OnClosed(result);
                        closed?.Invoke(result);
                    }
                ),
            [Keys.OpenedAction] = () => Opened?.Invoke(),
            [Keys.MaxAttempts] = MaxAttempts,
            [Keys.SaveBirthYear] = SaveBirthYear,
            [Keys.ShowChallengeMessage] = ShowChallengeMessage,
            [Keys.ShowTitle] = ShowTitle,
            [Keys.ShowCloseButton] = ShowCloseButton,
            [Keys.ShowResultMessage] = ShowResultMessage,
            [Keys.ShowNoteMessage] = ShowLeavingAgeGate,
            [Keys.FullScreenCloseButton] = FullScreenCloseButtonEnabled,
            [Keys.ChallengeParameters] = ChallengeParameters,
            [Keys.NoteMessage] = NoteMessage,
            [Keys.ForceBuilderChallengeType] = ForceBuilderChallengeType,
            [Keys.TitleMessage] = TitleMessage,
            [Keys.ChallengeObserver] = ChallengeObserver,
        };
        // Left out rather than written as Default, so a reader can tell by the missing key that
        // the builder has no preference.
        if (ChallengeType != AgeGateChallengeType.Default)
            all[Keys.ChallengeType] = ChallengeType;
        // With MaxAttempts at 2 and 5 under MAX_ATTEMPTS here, the result is 5. Replacing
        // CLOSED_ACTION this way also cuts off Succeeded, Failed, Cancelled and Closed, since they
        // are raised from the delegate it replaces.
        foreach (var (key, value) in FlowParameters)
            all[key] = value;
        return all;
    }

    public void ShowAgeGate() => ShowAgeGate(CreateFlowParameters());

    /// <summary>
    /// Takes ready parameters, for a caller who changed the result of CreateFlowParameters. Without
    /// a FlowManager no action is triggered, and so no event follows.
    /// </summary>
    public void ShowAgeGate(Dictionary<string, object?> parameters)
    {
        if (!string.IsNullOrEmpty(FlowAction))
            FlowManager.Present?.TriggerAction(FlowAction, parameters);
    }

    void OnClosed(AgeGateChallengeResult result)
    {
        if (result == AgeGateChallengeResult.Success)
            Succeeded?.Invoke();
        else if (result == AgeGateChallengeResult.Failed)
            Failed?.Invoke();
        else if (result == AgeGateChallengeResult.Cancelled)
            Cancelled?.Invoke();
    }
}
