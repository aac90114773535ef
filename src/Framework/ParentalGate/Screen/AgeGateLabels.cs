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

    public CUIText? TitleText => _title;
    public CUIText? TopTitleText => _topTitle;

    static string Read(CUIText? label) => label == null ? "" : label.Value;

    static void Write(CUIText? label, string value)
    {
        if (label == null)
            return;
        label.Owner.Active = !string.IsNullOrEmpty(value);
        label.SetValue(value);
    }
}

/// <summary>The question in front of another game, in four pieces.</summary>
public class ExitGateTitleText : Component
{
    const string AppNamePlace = "[APP_NAME]";

    [Authored]
    WidgetText? _firstPart;

    [Authored]
    WidgetText? _appName;

    [Authored]
    WidgetText? _middlePart;

    [Authored]
    WidgetText? _endPart;

    public void SetText(string firstPart, string appName, string middlePart, string endPart)
    {
        foreach (
            var (place, text) in ((WidgetText?, string)[])
                [
                    (_appName, appName),
                    (_endPart, endPart),
                    (_firstPart, firstPart.Replace(AppNamePlace, appName)),
                    (_middlePart, middlePart),
                ]
        )
            place.Live?.Text = text;
    }
}

/// <summary>The right answer, for those who test development builds.</summary>
public class ChallengePromptDebugUI : Component
{
    [Authored]
    CUIText? _text;

    protected override void OnWake() => Owner.Active = App.IsDevelopmentBuild;

    public void SetDebugDisplay(AgeGateChallenge? challenge)
    {
        if (!Owner.ActiveInScene)
            return;
        if (challenge is not IAnswerableChallenge answerable)
            Owner.Active = false;
        else if (_text != null && !string.IsNullOrEmpty(answerable.Answer))
            _text.SetValue(answerable.Answer);
    }
}

/// <summary>The picture on a key of the gate in front of other games.</summary>
public class ExitGateShirtGraphic : Component
{
    [Authored]
    CUIImage? _target;

    public void SetSprite(Texture texture)
    {
        _target.Live?.SetTexture(texture);
        SetAlpha(1);
    }

    public void SetAlpha(float alpha)
    {
        if (_target != null)
            _target.Color = _target.Color.WithAlpha(alpha);
    }
}
