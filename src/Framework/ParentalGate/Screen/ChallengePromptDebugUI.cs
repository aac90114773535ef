using Corvel.UI;

namespace Corvel.AgeGates;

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
