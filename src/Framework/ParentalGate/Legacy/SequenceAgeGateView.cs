/*
 * Asks for a row of digits whose length is set on the view.
 */
namespace Corvel.AgeGates.Legacy.Views;

public class SequenceAgeGateView : NumberAgeGateView
{
    public int InputLength = 4;

    public override AgeGateChallengeType GetChallengeType() => AgeGateChallengeType.Sequence;

    protected override void ConfigureChallenge()
    {
        // Does nothing while there is no challenge yet; the call on ChallengeCreated then sets the
        // length.
        if (AgeGate?.Challenge is SequenceChallenge challenge)
            challenge.Length = InputLength;
    }
}
