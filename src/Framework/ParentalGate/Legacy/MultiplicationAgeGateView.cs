/*
 * Makes the inherited digit-key gate ask for a product.
 */
namespace Corvel.AgeGates.Legacy.Views;

public class MultiplicationAgeGateView : NumberAgeGateView
{
    public override AgeGateChallengeType GetChallengeType() => AgeGateChallengeType.Multiplication;
}
