/*
 * Judges a typed year of birth by the age it gives in the current calendar year. The lower limit
 * is AdultAge, or MinAge for a mixed audience, where an accepted year is also saved.
 */
using System.Globalization;

namespace Corvel.AgeGates;

/// <summary>A year of birth that only a grown-up can have; for a mixed audience any plausible one, which is kept.</summary>
public class BirthYearChallenge : AgeGateChallenge
{
    public const string Name = "BirthYear";
    public const int YearStringLength = 4;

    public int AdultAge;
    public int MaxAge = DefaultMaxAge;
    public int MinAge;
    public bool MixedAudienceChallenge;

    public BirthYearChallenge(AgeGateViewUi? ui)
        : base(ui) => SetGateType(Name);

    public override int MaxInputLength => YearStringLength;

    public override void EnableUI() => AgeGateViewUi.Show(false, UI?.ChallengePromptText);

    public override void DisableUI() => AgeGateViewUi.Show(true, UI?.ChallengePromptText);

    public override void Reset() => Title = Localized("AGEGATE_YOB");

    public override void Attempt(string answer, Action<AgeGateChallengeResponse> onResponse)
    {
        // An incomplete year neither counts as an attempt nor calls onResponse, so typing on costs
        // no try.
        if (answer.Length == YearStringLength)
            base.Attempt(answer, onResponse);
    }

    public override bool IsValidResponse(string answer)
    {
        if (!int.TryParse(answer, CultureInfo.InvariantCulture, out int year))
            return false;
        int age = Time.LocalNow.Year - year;
        if (age > MaxAge || age < (MixedAudienceChallenge ? MinAge : AdultAge))
            return false;
        // Judging has this side effect, so call it once per answer; it follows the limits, and a
        // refused year isn't stored.
        if (MixedAudienceChallenge)
            AgeGate.UserInfo.SaveBirthYear(year);
        return true;
    }
}
