/*
 * Gives a gate's texts to the other classes as plain strings, through an interface that
 * scene-built gates implement too. Each property goes through the same Read and Write, so an
 * unassigned label reads as empty and swallows what is written, and a screen may leave out texts
 * it does not need.
 */
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>The texts of a gate; an empty one does not show.</summary>
public interface IAgeGateLabels
{
    string BottomTitle { get; set; }
    string ChallengePrompt { get; set; }
    string DetailedMessage { get; set; }
    string MiddleTitle { get; set; }
    string Title { get; set; }
    string TopTitle { get; set; }
    string UserInput { get; set; }
}

public class AgeGateLabels : Component, IAgeGateLabels
{
    [Authored]
    CUIText? _bottomTitle;

    [Authored]
    CUIText? _challengePrompt;

    [Authored]
    CUIText? _detailedMessage;

    [Authored]
    CUIText? _middleTitle;

    [Authored]
    CUIText? _title;

    [Authored]
    CUIText? _topTitle;

    [Authored]
    CUIText? _userInput;

    public string BottomTitle
    {
        get => Read(_bottomTitle);
        set => Write(_bottomTitle, value);
    }
    public string ChallengePrompt
    {
        get => Read(_challengePrompt);
        set => Write(_challengePrompt, value);
    }
    public string DetailedMessage
    {
        get => Read(_detailedMessage);
        set => Write(_detailedMessage, value);
    }
    public string MiddleTitle
    {
        get => Read(_middleTitle);
        set => Write(_middleTitle, value);
    }
    public string Title
    {
        get => Read(_title);
        set => Write(_title, value);
    }
    public string TopTitle
    {
        get => Read(_topTitle);
        set => Write(_topTitle, value);
    }
    public string UserInput
    {
        get => Read(_userInput);
        set => Write(_userInput, value);
    }

    /// <summary>
    /// The text objects themselves, for styling that strings cannot carry: ShapeImageChallenge
    /// makes the title bold and copies the top title's colour.
    /// </summary>
    public CUIText? TitleText => _title;
    public CUIText? TopTitleText => _topTitle;

    static string Read(CUIText? label) => label == null ? "" : label.Value;

    static void Write(CUIText? label, string value)
    {
        if (label == null)
            return;
        // Hiding the owner takes the whole object off the screen. The value is set even when
        // empty, so no former text stays behind in a hidden label.
        label.Owner.Active = !string.IsNullOrEmpty(value);
        label.SetValue(value);
    }
}
