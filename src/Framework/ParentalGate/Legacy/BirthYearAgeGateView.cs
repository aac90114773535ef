/*
 * Makes the inherited digit-key gate ask for a birth year.
 */
namespace Corvel.AgeGates.Legacy.Views;

public class BirthYearAgeGateView : NumberAgeGateView
{
    public override AgeGateChallengeType GetChallengeType() => AgeGateChallengeType.BirthYear;
}
