/*
 * Takes a typed age, saves the birth year worked out from it and passes any age from MinAge to
 * MaxAge. Attempt replaces the base version, so there is no Retry: the callback gets Success or
 * Fail.
 */
using System.Globalization;

namespace Corvel.AgeGates;

/// <summary>Asks who plays, and keeps nobody out who answers sensibly.</summary>
public class MixedAudienceChallenge(AgeGateViewUi? ui) : AgeGateChallenge(ui)
{
    public const int AgeStringLength = 3;
    public const int MaxAgeStringLength = 3;

    public int MaxAge = DefaultMaxAge;
    public int MinAge;

    public override bool EnableOkButton => true;
    public override bool EnableResetInputButton => true;
    public override bool ChallengeOnButtonPress => false;
    public override int MaxInputLength => MaxAgeStringLength;

    public override void EnableUI() { }

    public override void DisableUI() { }

    public override void Reset() => (Title, Prompt) = (Localized("AGEGATE_DISABLE_ADS"), Localized("AGEGATE_AGE"));

    /// <summary>
    /// Looks at the length only; Attempt does the parsing, so "abc" passes here and is stopped
    /// there.
    /// </summary>
    public override bool IsValidResponse(string answer) => answer.Length is > 0 and <= AgeStringLength;

    /// <summary>An impossible age gets no second chance.</summary>
    public override void Attempt(string answer, Action<AgeGateChallengeResponse> onResponse)
    {
        if (!IsValidResponse(answer) || !int.TryParse(answer, CultureInfo.InvariantCulture, out int age))
            return;
        // Both limits are included: with MaxAge 114, 114 passes and 115 fails.
        bool isPossible = age >= MinAge && age <= MaxAge;
        // In 2020 an age of 30 is saved as 1990, which is a year late if the birthday is still to
        // come.
        if (isPossible)
            AgeGate.UserInfo.SaveBirthYear(Time.LocalNow.Year - age);
        onResponse(isPossible ? AgeGateChallengeResponse.Success : AgeGateChallengeResponse.Fail);
    }
}
