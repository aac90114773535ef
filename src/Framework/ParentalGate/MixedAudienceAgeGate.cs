/*
 * Lets a player type an age and confirm it with a button. Each key is appended to UserInput, and
 * once that is a valid response the button changes to its ready look, at once for an age of full
 * length and otherwise after a delay. Clearing the input brings the plain look back. Success saves
 * a flag that the gate was passed, and destruction logs whether the age was above adulthood.
 */
using System.Globalization;
using Corvel.Analytics;
using Corvel.Saving;
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>Asks who plays, with a button that looks ready once an age was typed.</summary>
public class MixedAudienceAgeGate : AgeGate
{
    public const string PassedMixedAudienceAgeGate = "PASSED_MIXED_AUDIENCE_AGE_GATE";
    const int LongestAge = MixedAudienceChallenge.MaxAgeStringLength;

    [Authored]
    CUIButton? _clearButton;

    [Authored]
    CUIButton? _validateButton;

    [Authored]
    CUIImage? _validateButtonImage;

    [Authored]
    Sprite? _validatedCheckmarkSpriteUnpressed;

    [Authored]
    Sprite? _validatedCheckmarkSpritePressed;

    /// <summary>
    /// Tints the button's image for the whole ready look, not just while it is pressed.
    /// </summary>
    [Authored]
    Color _validatedCheckmarkSpritePressedColor = Color.White;

    Sprite? _checkmarkSpriteUnpressed;
    Sprite? _checkmarkSpritePressed;
    Color _checkmarkSpriteUnPressedColor;
    AutoTimer? _validAgeTimer;
    bool _hasSucceededGate;

    protected override void OnWake()
    {
        base.OnWake();
        if (_validateButton != null && _validateButtonImage != null)
        {
            // The plain look is remembered before anything changes it, since ShowPlain has to
            // restore it.
            _checkmarkSpriteUnpressed = _validateButtonImage.Sprite;
            _checkmarkSpritePressed = _validateButton.Sprites.Pressed;
            _checkmarkSpriteUnPressedColor = _validateButtonImage.Color;
        }
        // Without a configuration the delay is zero. The timer is made even if the button is
        // missing, because the key handlers use it unchecked.
        _validAgeTimer = new AutoTimer(AgeGateConfiguration?.AgeEnteredDelay ?? 0);
        _validAgeTimer.Completed += _ => ShowReady();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _validAgeTimer?.Dispose();
        // Logged however the gate ends; if it was never passed, the result is False.
        CorvelTelemetry.LogEvent("AgeGate.UserType", new() { ["result"] = _hasSucceededGate.ToString() });
    }

    protected override void RegisterDelegates()
    {
        base.RegisterDelegates();
        // Added after the base's handlers, as delegates run in the order they were added and this
        // one judges what already stands in UserInput.
        Keypad?.ButtonReleased += OnKeypadButtonReleased;
        _clearButton.Live?.Released += OnClearButtonReleased;
        _validateButton.Live?.Released += OnValidateButtonReleased;
    }

    protected override void UnregisterDelegates()
    {
        base.UnregisterDelegates();
        Keypad?.ButtonReleased -= OnKeypadButtonReleased;
        _clearButton.Live?.Released -= OnClearButtonReleased;
        _validateButton.Live?.Released -= OnValidateButtonReleased;
    }

    public override void OnButtonReleased(string value, string localizedValue)
    {
        // Keys beyond the longest age are dropped; the key that fills it up locks the keypad.
        if (string.IsNullOrEmpty(value) || UserInput.Length >= LongestAge)
            return;
        UserInput.Append(value);
        SetUserInputText(UserInput.ToString());
        if (UserInput.Length == LongestAge)
            LockKeypad();
    }

    void OnKeypadButtonReleased(string value, string localizedValue)
    {
        if (Challenge is null || !Challenge.IsValidResponse(UserInput.ToString()))
            return;
        // Each further valid key starts the wait anew, so the button does not turn ready while
        // someone is still typing. At full length no more digits can follow, and there is no wait.
        _validAgeTimer!.Reset();
        if (UserInput.Length == LongestAge)
            ShowReady();
        else
            _validAgeTimer.Start();
    }

    public override void Backspace()
    {
        base.Backspace();
        // There is room for a digit again, so the lock set at full length must go.
        if (UserInput.Length < LongestAge)
            UnlockKeypad();
        if (UserInput.Length == 0)
            ShowPlain();
    }

    void OnClearButtonReleased(ICUIButton button)
    {
        // Once the answer is judged, the input is no longer the player's to clear.
        if (IsJudged)
            return;
        ClearUserInput();
        ShowPlain();
        UnlockKeypad();
    }

    /// <summary>
    /// The ready look is only a hint: a press submits whatever is typed, whichever look is shown.
    /// </summary>
    void OnValidateButtonReleased(ICUIButton button) => AttemptChallenge(UserInput.ToString());

    void ShowReady() => Show(_validatedCheckmarkSpriteUnpressed, _validatedCheckmarkSpritePressed, _validatedCheckmarkSpritePressedColor);

    void ShowPlain()
    {
        // Stops a pending wait, which would otherwise turn the emptied gate ready a moment later.
        _validAgeTimer!.Reset();
        Show(_checkmarkSpriteUnpressed, _checkmarkSpritePressed, _checkmarkSpriteUnPressedColor);
    }

    void Show(Sprite? normal, Sprite? pressed, Color colour)
    {
        if (_validateButton == null || _validateButtonImage == null)
            return;
        _validateButton.Sprites.Pressed = pressed;
        _validateButtonImage.Sprite = normal;
        _validateButtonImage.Color = colour;
    }

    protected override void OnChallengeSucceeded()
    {
        // True only above AdulthoodAge: if that were 18, then 18 gives false and 19 gives true.
        // The gate is passed either way.
        _hasSucceededGate = int.TryParse(UserInput.ToString(), CultureInfo.InvariantCulture, out int age) && age > UserInfo.AdulthoodAge;
        base.OnChallengeSucceeded(); // the shown result takes the place of what was typed
        SaveManager.Instance.Save(PassedMixedAudienceAgeGate, true);
    }
}
