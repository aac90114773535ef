namespace Corvel.AgeGates;

/// <summary>A number to be typed digit by digit. What is shorter than the answer is still being typed.</summary>
public abstract class NumberChallenge(AgeGateViewUi? ui) : AgeGateChallenge(ui), IAnswerableChallenge
{
    public string Answer { get; protected set; } = "";

    public override void EnableUI() { }

    public override void DisableUI() { }

    public override void Attempt(string answer, Action<AgeGateChallengeResponse> onResponse)
    {
        if (Answer.Length > 0 && answer.Length == Answer.Length)
            base.Attempt(answer, onResponse);
    }

    public override bool IsValidResponse(string answer) => answer == Answer;
}
