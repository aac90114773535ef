/*
 * Runs one challenge from question to result. ActivateChallenge builds the challenge and
 * InitializeChallenge puts its question on the labels; keys fill two input buffers, and
 * AttemptChallenge hands the answer to the challenge, which replies through OnResponse. Each
 * outcome then goes through DisplayMessage, which locks the keypad, stores the next step in
 * _postWaitActions and starts a timer. When the timer ends, that step either asks again or raises
 * ResultReceived. OnWake must have run before an answer is judged, since it creates the timer.
 */
using System.Text;
using Corvel.Localization.Services;
using Corvel.Saving;
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>Watches how a gate is answered.</summary>
public interface IAgeGateChallengeObserver
{
    /// <summary>
    /// Comes before the judgement. For an IAnswerableChallenge it comes only when the answer is as
    /// long as the right one.
    /// </summary>
    void OnChallengeAttempted(AgeGate gate, string answer);
    /// <summary>
    /// Comes again after a retry, since a retry asks through the same path as the first question.
    /// </summary>
    void OnChallengePresented(AgeGate gate);
    void OnChallengeResponseReceived(AgeGate gate, AgeGateChallengeResponse response);
}

public static class AgeGateUtilities
{
    /// <summary>
    /// The key is put in upper case before the lookup. The default text is returned as it is when
    /// there is no service, and a null from the service becomes an empty text.
    /// </summary>
    public static string GetLocalizedText(string key, string defaultText) =>
        CoreServices.Get<ILocalizationService>() is { } service ? service.GetText(key.ToUpperInvariant(), defaultText) ?? "" : defaultText;
}

/// <summary>Asks one challenge: shows its texts, collects the answer from the keys, and tells the result once it was shown.</summary>
public partial class AgeGate : Component
{
    const char BackspaceSign = '\b';

    /// <summary>
    /// Static, so all gates share one object and a year set through one is seen by the next.
    /// </summary>
    static UserInfo? s_userInfo;

    public AgeGateEventSystemInitializer? EventSystemInitializer;
    /// <summary>
    /// This is the text that is judged; LocalizedUserInput is what the player sees. Both grow and
    /// shrink together, so change them together.
    /// </summary>
    protected readonly StringBuilder UserInput = new();
    protected readonly StringBuilder LocalizedUserInput = new();

    [Authored]
    float _messageDisplayDelayDuration = 1;

    [Authored]
    AgeGateViewUi? _ageGateViewUI;

    [Authored]
    CUIDropdown? _dropdown;

    [Authored]
    CUIButton? _dropdownConfirm;

    /// <summary>
    /// What happens when the message delay ends. While it is set, IsJudged holds and answers are
    /// ignored. InitializeChallenge clears it for a new question; after a final result it stays
    /// set, so the gate takes no further answers.
    /// </summary>
    Action? _postWaitActions;
    AutoTimer? _waitTimer;

    public event Action<AgeGateChallengeResult>? ResultReceived;

    /// <summary>There is a challenge, but no question yet: it can still be set up.</summary>
    public event Action? ChallengeCreated;

    /// <summary>The player's year of birth, for the whole run.</summary>
    public static UserInfo UserInfo
    {
        get
        {
            // The first read creates the object and loads the saves if a SaveManager is present at
            // that moment. Later reads return the same object and do not look at the saves again.
            if (s_userInfo is not null)
                return s_userInfo;
            s_userInfo = new UserInfo();
            if (SaveManager.Present is { } saves)
                s_userInfo.Load(saves);
            return s_userInfo;
        }
    }

    public IAgeGateKeypad? Keypad { get; private set; }
    public IAgeGateLabels? Labels { get; private set; }
    public AgeGateConfiguration? AgeGateConfiguration { get; private set; }
    public AgeGateChallengeType ChallengeType { get; set; } = AgeGateChallengeType.Sequence;
    /// <summary>
    /// Reads Cancelled until an answer has failed or succeeded, because Cancelled is the enum's
    /// zero value.
    /// </summary>
    public AgeGateChallengeResult Result { get; private set; }
    public AgeGateChallenge? Challenge { get; private set; }

    /// <summary>From an answer to the next question no other answer counts.</summary>
    protected bool IsJudged => _postWaitActions is not null;
    /// <summary>
    /// Handed to the birth year challenge when it is created, so a change after ActivateChallenge
    /// does not reach it.
    /// </summary>
    public bool SaveBirthYear { get; set; }
    public bool ShowResultMessage { get; set; } = true;
    public Dictionary<string, object?>? ChallengeParameters { get; set; }

    /// <summary>Stands in place of the challenge's own title.</summary>
    public string LocalizedTitle { get; set; } = "";
    public IAgeGateChallengeObserver? ChallengeObserver { get; set; }
    /// <summary>
    /// Lives in the challenge: without one it reads 0 and a written value is dropped. Set it from
    /// ChallengeCreated or later.
    /// </summary>
    public int MaxRetryCount
    {
        get => Challenge?.MaxRetryCount ?? 0;
        set => Challenge?.MaxRetryCount = value;
    }

    protected override void OnWake()
    {
        _waitTimer = new AutoTimer();
        // The field is read when the timer ends, not now, so whatever DisplayMessage stored last
        // is what runs.
        _waitTimer.Completed += _ => _postWaitActions?.Invoke();
        (Keypad, Labels) = (GetInChildren<IAgeGateKeypad>(true), GetInChildren<IAgeGateLabels>(true));
        // Listening comes first, then the current settings are taken by hand, since updates from
        // before this gate woke were not heard. The event is static and would keep the gate alive,
        // so OnDestroyed must unhook it.
        AgeGateInitializer.ConfigurationUpdated += OnConfigurationUpdated;
        OnConfigurationUpdated(AgeGateInitializer.Configuration);
    }

    protected override void OnDestroyed()
    {
        AgeGateInitializer.ConfigurationUpdated -= OnConfigurationUpdated;
        Challenge?.DisableUI();
        _waitTimer?.Dispose();
        // A timer that still completes after this finds nothing to run.
        _postWaitActions = null;
    }

    void OnConfigurationUpdated(AgeGateConfiguration? configuration)
    {
        // A null update leaves the settings the gate already has.
        if (configuration != null)
            AgeGateConfiguration = configuration;
    }

    protected override void OnEnabled() => RegisterDelegates();

    protected override void OnDisabled() => UnregisterDelegates();

    /// <summary>
    /// Paired with UnregisterDelegates on enable and disable. A handler added here must be removed
    /// there, or a gate that is switched off and on again would hear one key twice.
    /// </summary>
    protected virtual void RegisterDelegates()
    {
        if (Keypad is not null)
        {
            Keypad.ButtonReleased += OnButtonReleased;
            Keypad.OkButtonReleased += OnOkButtonReleased;
            Keypad.ResetInputButtonReleased += ClearUserInput;
        }
        if (_dropdown != null && _dropdownConfirm != null)
            _dropdownConfirm.Released += OnDropdownConfirmed;
    }

    protected virtual void UnregisterDelegates()
    {
        if (Keypad is not null)
        {
            Keypad.ButtonReleased -= OnButtonReleased;
            Keypad.OkButtonReleased -= OnOkButtonReleased;
            Keypad.ResetInputButtonReleased -= ClearUserInput;
        }
        _dropdownConfirm.Live?.Released -= OnDropdownConfirmed;
    }

    // ---- the question ----

    public void ActivateChallenge()
    {
        // The order matters: listeners of ChallengeCreated get the challenge before its UI is
        // enabled and before its first Reset, so what they set already holds for the first
        // question.
        Challenge = CreateChallenge(ChallengeType);
        ChallengeCreated?.Invoke();
        Challenge.EnableUI();
        InitializeChallenge();
    }

    /// <summary>A new question, also after a wrong answer.</summary>
    void InitializeChallenge()
    {
        _postWaitActions = null;
        if (Challenge is not null)
        {
            // Reset must precede the steps below, which read the prompt, titles and button flags
            // of the new question.
            Challenge.Reset();
            ShowAnswerToDevelopers();
            SetUpKeypad();
            SetUpLabels();
        }
        // Also wipes the result message of the previous try, which was written into the same input
        // label.
        ClearUserInput();
        // Undoes the lock that DisplayMessage set.
        UnlockKeypad();
        ChallengeObserver?.OnChallengePresented(this);
    }

    void ShowAnswerToDevelopers()
    {
        if (_ageGateViewUI != null && _ageGateViewUI.DebugPromptText != null)
            _ageGateViewUI.DebugPromptText.SetDebugDisplay(Challenge);
    }

    void SetUpKeypad()
    {
        if (Keypad is null)
            return;
        (Keypad.EnableOkButton, Keypad.EnableResetInputButton) = (Challenge!.EnableOkButton, Challenge.EnableResetInputButton);
        if (_ageGateViewUI == null || _ageGateViewUI.Keypad == null)
            return;
        var digits = _ageGateViewUI.Keypad.ButtonDigitTexts;
        // The place in the list is the digit: the fourth text, i = 3, gets AGEGATE_DIGIT_3. Empty
        // places are skipped but still count, so the list must stay in digit order from 0.
        for (int i = 0; i < digits.Count; i++)
            if (digits[i] != null)
                digits[i]!.SetLocalizationKey("AGEGATE_DIGIT_" + i);
    }

    void SetUpLabels()
    {
        SetChallengePromptText(Challenge!.Prompt);
        // A text of one's own goes to the detailed message, and the title label is then left
        // untouched.
        if (string.IsNullOrEmpty(LocalizedTitle))
            SetTitleText(Challenge.Title);
        else
        {
            _ageGateViewUI.Live?.SetDetailedMessageActive(true);
            SetDetailedMessage(LocalizedTitle);
        }
        SetTopTitleText(Challenge.TopTitle);
        SetMiddleTitleText(Challenge.MiddleTitle);
    }

    /// <summary>
    /// Swaps the challenge and empties the input, no more: labels, UI and a running delay stay as
    /// they are. ActivateChallenge does the full setup.
    /// </summary>
    public void SetChallenge(AgeGateChallenge? challenge)
    {
        Challenge = challenge;
        ClearUserInput();
    }

    /// <summary>
    /// Like the setters below, it does nothing without labels and turns null into an empty text.
    /// </summary>
    public void SetUserInputText(string? text) => Labels?.UserInput = text ?? "";

    public void SetChallengePromptText(string? text) => Labels?.ChallengePrompt = text ?? "";

    public void SetTitleText(string? text) => Labels?.Title = text ?? "";

    public void SetDetailedMessage(string? text) => Labels?.DetailedMessage = text ?? "";

    public void SetTopTitleText(string? text) => Labels?.TopTitle = text ?? "";

    public void SetMiddleTitleText(string? text) => Labels?.MiddleTitle = text ?? "";

    public void LockKeypad() => Keypad?.IsInteractable = false;

    public void UnlockKeypad() => Keypad?.IsInteractable = true;

    // ---- the answer ----

    protected bool CanAppendToInput => Challenge is null || Challenge.MaxInputLength < 0 || UserInput.Length < Challenge.MaxInputLength;

    public virtual void OnButtonReleased(string value, string localizedValue)
    {
        // A negative MaxInputLength means no limit. With a limit of 4 and one character per key,
        // the fifth press is ignored.
        if (string.IsNullOrEmpty(value) || !CanAppendToInput)
            return;
        UserInput.Append(value);
        LocalizedUserInput.Append(localizedValue);
        ShowInput();
        // Such a challenge gets the whole input after each key, not just the new one: pressing 1,
        // 2, 3 attempts "1", "12" and "123".
        if (Challenge is { ChallengeOnButtonPress: true })
            AttemptChallenge(UserInput.ToString());
    }

    /// <summary>
    /// Falls back to the raw input when the keys brought no localized text.
    /// </summary>
    void ShowInput() => SetUserInputText((LocalizedUserInput.Length > 0 ? LocalizedUserInput : UserInput).ToString());

    public void ClearUserInput()
    {
        UserInput.Clear();
        LocalizedUserInput.Clear();
        SetUserInputText("");
    }

    public virtual void Backspace()
    {
        if (UserInput.Length == 0 && LocalizedUserInput.Length == 0)
            return;
        // Both lengths are checked on their own, because a StringBuilder throws when its length
        // goes below zero.
        if (UserInput.Length > 0)
            UserInput.Length--;
        if (LocalizedUserInput.Length > 0)
            LocalizedUserInput.Length--;
        ShowInput();
    }

    protected override void OnFrame()
    {
        // Only the first typed character of the frame is looked at, and an empty text does not
        // match. Release builds ignore the key.
        if (App.IsDevelopmentBuild && !IsJudged && Inputs.Typed is [BackspaceSign, ..])
            Backspace();
    }

    void OnOkButtonReleased() => AttemptChallenge(UserInput.ToString());

    void OnDropdownConfirmed(ICUIButton button)
    {
        if (_dropdown != null)
            AttemptChallenge(_dropdown.CurrentSelection);
    }

    public void AttemptChallenge(string answer)
    {
        // Blocks a second answer while the first one's message is still shown, so one question
        // cannot give two results.
        if (Challenge is null || IsJudged || string.IsNullOrEmpty(answer))
            return;
        // Keeps unfinished input from the observer: with the answer "123", the attempts "1" and
        // "12" go unreported and "123" is told. Challenges without a known answer report all
        // attempts.
        if (Challenge is not IAnswerableChallenge answerable || answerable.Answer.Length == answer.Length)
            ChallengeObserver?.OnChallengeAttempted(this, answer);
        // The verdict comes back through the callback, so the code here does not rely on a return
        // value.
        Challenge.Attempt(answer, OnResponse);
    }

    /// <summary>
    /// A response other than these three changes nothing: the keypad stays open and the input
    /// stays.
    /// </summary>
    void OnResponse(AgeGateChallengeResponse response)
    {
        ChallengeObserver?.OnChallengeResponseReceived(this, response);
        if (response == AgeGateChallengeResponse.Fail)
            OnChallengeFailed();
        else if (response == AgeGateChallengeResponse.Success)
            OnChallengeSucceeded();
        else if (response == AgeGateChallengeResponse.Retry)
            OnChallengeRetry();
    }

    protected virtual void OnChallengeFailed()
    {
        // Stored at once but told through ResultReceived only after the delay, so Result can be
        // read earlier than the event comes.
        Result = AgeGateChallengeResult.Failed;
        DisplayMessage("AGEGATE_FAIL", SignalResult);
    }

    protected virtual void OnChallengeSucceeded()
    {
        Result = AgeGateChallengeResult.Success;
        DisplayMessage("AGEGATE_VALID", SignalResult);
    }

    protected virtual void OnChallengeRetry() => DisplayMessage("AGEGATE_TRY", InitializeChallenge);

    /// <summary>No key counts while the result is read.</summary>
    void DisplayMessage(string key, Action then)
    {
        LockKeypad();
        if (ShowResultMessage)
        {
            // Must come before the message, since clearing empties the same label the message is
            // written to.
            ClearUserInput();
            SetUserInputText(AgeGateUtilities.GetLocalizedText(key, key));
        }
        // Set even when no message is shown, so the delay and the block on further answers apply
        // either way.
        _postWaitActions = then;
        float delay = Challenge?.MessageDisplayDelayDuration ?? AgeGateChallenge.GateDelay;
        // A challenge delay equal to GateDelay counts as no wish of its own, and the authored
        // duration is used, 1 unless changed. Any other delay is taken as it is.
        _waitTimer!.Duration = Numbers.NearlyEqual(delay, AgeGateChallenge.GateDelay) ? _messageDisplayDelayDuration : delay;
        _waitTimer.Start();
    }

    void SignalResult() => ResultReceived?.Invoke(Result);
}
