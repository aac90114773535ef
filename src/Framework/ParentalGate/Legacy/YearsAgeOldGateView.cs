/*
 * Asks for an age and passes the view's minimum on to the challenge.
 */
namespace Corvel.AgeGates.Legacy.Views;

public class YearsAgeOldGateView : NumberAgeGateView
{
    [Authored]
    int _minimumAge = 13;

    public override AgeGateChallengeType GetChallengeType() => AgeGateChallengeType.Age;

    protected override void ConfigureChallenge()
    {
        // The Age type is matched as a BirthYearChallenge here; any other challenge is left alone.
        if (AgeGate?.Challenge is BirthYearChallenge challenge)
            challenge.MinAge = _minimumAge;
    }
}
