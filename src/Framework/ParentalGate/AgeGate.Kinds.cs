/*
 * Turns challenge names into kinds and kinds into challenge objects. AgeGateConfiguration calls
 * GetChallengeType for its general kind and for its overrides; null or an unknown name gives
 * Default there. ActivateChallenge calls CreateChallenge, which reads the view, the configuration,
 * SaveBirthYear and ChallengeParameters at that moment, so set them before activating. The two
 * switches are separate lists: a kind that can be named in the settings needs an arm in both.
 */
namespace Corvel.AgeGates;

public partial class AgeGate
{
    /// <summary>
    /// Stands in when UserInfo.AdulthoodAge is below 1: a stored 0 gives 18, a stored 21 stays 21.
    /// </summary>
    const int UsualAdulthoodAge = 18;

    /// <summary>The kind of a name in the settings; an unknown name leaves the choice open.</summary>
    public static AgeGateChallengeType GetChallengeType(string? name) =>
        name switch
        {
            SequenceChallenge.Name => AgeGateChallengeType.Sequence,
            MultiplicationChallenge.Name => AgeGateChallengeType.Multiplication,
            BirthYearChallenge.Name => AgeGateChallengeType.BirthYear,
            ShapeChallenge.Name => AgeGateChallengeType.Shape,
            ShapeImageChallenge.Name => AgeGateChallengeType.ShapeImage,
            AccessCodeChallenge.Name => AgeGateChallengeType.AccessCode,
            ExitGateChallenge.Name => AgeGateChallengeType.ExitGate,
            ExitGateImageChallenge.Name => AgeGateChallengeType.ExitShapeImage,
            DropdownChallenge.Name => AgeGateChallengeType.YearDropdownGate,
            _ => AgeGateChallengeType.Default,
        };

    /// <summary>
    /// Default and CustomMixedAudienceGate have no arm of their own, so they end in the last one
    /// and ask a sequence, just as Sequence does.
    /// </summary>
    AgeGateChallenge CreateChallenge(AgeGateChallengeType type)
    {
        var settings = AgeGateConfiguration;
        // A gate without a configuration uses the same limits as a fresh one, because
        // AgeGateConfiguration.Defaults is built from these constants.
        int youngest = settings?.MinimumAge ?? AgeGateChallenge.DefaultMinAge;
        int oldest = settings?.MaximumAge ?? AgeGateChallenge.DefaultMaxAge;
        var pictures = settings?.ExitGateImages ?? AgeGateConfiguration.Defaults.ExitGateImages;
        AgeGateChallenge challenge = type switch
        {
            AgeGateChallengeType.Age => new MixedAudienceChallenge(_ageGateViewUI) { MaxAge = oldest, MinAge = youngest },
            AgeGateChallengeType.BirthYear => new BirthYearChallenge(_ageGateViewUI)
            {
                AdultAge = UserInfo.AdulthoodAge >= 1 ? UserInfo.AdulthoodAge : UsualAdulthoodAge,
                MaxAge = oldest,
                MinAge = youngest,
                MixedAudienceChallenge = SaveBirthYear,
            },
            AgeGateChallengeType.Multiplication => new MultiplicationChallenge(_ageGateViewUI),
            AgeGateChallengeType.Shape => new ShapeChallenge(_ageGateViewUI, ChallengeParameters),
            AgeGateChallengeType.ShapeImage => new ShapeImageChallenge(_ageGateViewUI, ChallengeParameters),
            AgeGateChallengeType.AccessCode => new AccessCodeChallenge(_ageGateViewUI),
            AgeGateChallengeType.ExitGate => new ExitGateChallenge(_ageGateViewUI, pictures),
            AgeGateChallengeType.ExitShapeImage => new ExitGateImageChallenge(_ageGateViewUI, pictures, ChallengeParameters),
            AgeGateChallengeType.YearDropdownGate => new DropdownChallenge(_ageGateViewUI, ChallengeParameters),
            _ => new SequenceChallenge(_ageGateViewUI, ChallengeParameters),
        };
        // The logo is set through a static call on the view and not through the new challenge, so
        // it needs its own step here. With no configuration the logo counts as wanted.
        if (type == AgeGateChallengeType.ExitShapeImage)
            ExitGateImageChallenge.SetShowESRBLogoInExitGate(_ageGateViewUI, settings?.ShowESRBLogoInExitGate ?? true);
        return challenge;
    }
}
