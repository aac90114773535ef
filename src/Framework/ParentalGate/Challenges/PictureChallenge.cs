/*
 * Base for questions answered by tapping one picture. EnableUI hides the typing parts and collects
 * the buttons, a derived class puts pictures on them and sets _answer, and Attempt compares the
 * tapped name with it.
 */
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>One of the pictures on the keys is the right one.</summary>
public abstract class PictureChallenge(AgeGateViewUi? ui) : AgeGateChallenge(ui)
{
    protected readonly List<CUIButton> _buttons = [];
    protected string _answer = "";

    public override void EnableUI()
    {
        SetCommonUIActive(true);
        UI?.LowerBackground();
        // Comes after the switch of layouts, so that the list reflects the buttons then on screen.
        FindButtons();
    }

    public override void DisableUI() => SetCommonUIActive(false);

    /// <summary>What is typed makes room for the pictures.</summary>
    protected virtual void SetCommonUIActive(bool isActive) =>
        AgeGateViewUi.Show(
            !isActive,
            UI?.ChallengePromptText,
            UI?.UserInputField,
            UI?.KeypadNumbers,
            UI?.InputLayout,
            UI?.TopSectionBackground?.Owner
        );

    protected void FindButtons()
    {
        _buttons.Clear();
        if (UI != null)
            _buttons.AddRange(UI.ActiveButtons);
    }

    public override void Attempt(string answer, Action<AgeGateChallengeResponse> onResponse)
    {
        // Lengths are not compared as with typed numbers: one tap is a whole answer, right or
        // wrong.
        if (_answer.Length > 0 && answer.Length > 0)
            base.Attempt(answer, onResponse);
    }

    public override bool IsValidResponse(string answer) => answer == _answer;
}
