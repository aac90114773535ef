/*
 * Asks for the code held by AccessCodeAgeGate on the number keypad, with the shapes hidden for as
 * long as the numbers are shown.
 */
namespace Corvel.AgeGates;

/// <summary>The code by which developers reach their panel. Without one nobody passes.</summary>
public class AccessCodeChallenge(AgeGateViewUi? ui) : NumberChallenge(ui)
{
    public const string Name = "AccessCode";

    public override void EnableUI() => ShowKeypad(true);

    public override void DisableUI() => ShowKeypad(false);

    void ShowKeypad(bool isShown)
    {
        AgeGateViewUi.Show(isShown, UI?.UserInputField, UI?.KeypadNumbers, UI?.InputLayout);
        AgeGateViewUi.Show(!isShown, UI?.KeypadShapes);
    }

    public override void Reset()
    {
        Answer = AccessCodeAgeGate.Instance?.AccessCode ?? "";
        AttemptsCount = 1;
        // AgeGateChallenge.Attempt compares the failures with this, so the first wrong code, 1 <
        // 0, gives Fail and not Retry.
        MaxRetryCount = 0;
        Prompt = "";
        Title = "Please Enter Access Code";
    }
}
