/*
 * Gives a gate access to the scene's texts as plain strings. The text objects are set in the scene
 * or handed over by the view, and the string properties go through Read and Write, which put up
 * with a missing label. The three extra titles read as empty and ignore what is written.
 */
namespace Corvel.AgeGates.Legacy.UI;

/// <summary>Texts of the scene; an empty one does not show.</summary>
public class LegacyAgeGateLabels : Component, IAgeGateLabels
{
    [Authored]
    SceneText? _challengePromptText;

    [Authored]
    SceneText? _titleText;

    [Authored]
    SceneText? _userInputText;

    [Authored]
    SceneText? _detailedMessage;

    /// <summary>
    /// Settable, so that NumberAgeGateView can hand over its own texts before the gate wakes.
    /// </summary>
    public SceneText? ChallengePromptText
    {
        get => _challengePromptText;
        set => _challengePromptText = value;
    }
    public SceneText? TitleText
    {
        get => _titleText;
        set => _titleText = value;
    }
    public SceneText? UserInputText
    {
        get => _userInputText;
        set => _userInputText = value;
    }

    public string ChallengePrompt
    {
        get => Read(_challengePromptText);
        set => Write(_challengePromptText, value);
    }
    public string Title
    {
        get => Read(_titleText);
        set => Write(_titleText, value);
    }
    public string UserInput
    {
        get => Read(_userInputText);
        set => Write(_userInputText, value);
    }
    public string DetailedMessage
    {
        get => Read(_detailedMessage);
        set => Write(_detailedMessage, value);
    }

    // These screens have no place for them.
    public string TopTitle
    {
        get => "";
        set { }
    }
    public string MiddleTitle
    {
        get => "";
        set { }
    }
    public string BottomTitle
    {
        get => "";
        set { }
    }

    /// <summary>
    /// A label that was not assigned reads as empty text, so callers need no null check.
    /// </summary>
    static string Read(SceneText? label) => label == null ? "" : label.Text;

    static void Write(SceneText? label, string value)
    {
        if (label == null)
            return;
        // The label's owner is switched, not just its text. An empty value only hides it and
        // leaves the former text in place; a filled one shows it and then replaces the text.
        label.Owner.Active = !string.IsNullOrEmpty(value);
        if (label.Owner.Active)
            label.Text = value;
    }
}
