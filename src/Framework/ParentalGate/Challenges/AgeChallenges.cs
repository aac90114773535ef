/*
 * Three challenges that judge a person by age: BirthYearChallenge takes a typed year,
 * MixedAudienceChallenge a typed age and DropdownChallenge a year from a list. The
 * AgeGateChallenge constructor calls Reset before it sets UI, so Reset has to do without the
 * screen. EnableUI and DisableUI swap parts of the screen where needed, and Attempt reports its
 * verdict to the callback. Years are turned into ages by calendar year alone, whether or not the
 * birthday has passed.
 */
using System.Globalization;
using Corvel.Extensions;
using Corvel.Localization.Services;

namespace Corvel.AgeGates;

/// <summary>A year of birth that only a grown-up can have; for a mixed audience any plausible one, which is kept.</summary>
public class BirthYearChallenge : AgeGateChallenge
{
    public const string Name = "BirthYear";
    public const int YearStringLength = 4;

    /// <summary>
    /// Counts only while MixedAudienceChallenge is false; MinAge takes its place while it is true.
    /// </summary>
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
        // Any key may submit the input, so shorter input is dropped without a response: of 1, 19,
        // 198 and 1985 only the last counts as an attempt.
        if (answer.Length == YearStringLength)
            base.Attempt(answer, onResponse);
    }

    public override bool IsValidResponse(string answer)
    {
        if (!int.TryParse(answer, CultureInfo.InvariantCulture, out int year))
            return false;
        int age = Time.LocalNow.Year - year;
        // Both limits are included. In 2020, with AdultAge 18 and MaxAge 114, the years 1906 to
        // 2002 pass; 2021 gives -1 and fails.
        if (age > MaxAge || age < (MixedAudienceChallenge ? MinAge : AdultAge))
            return false;
        if (MixedAudienceChallenge)
            AgeGate.UserInfo.SaveBirthYear(year);
        return true;
    }
}

/// <summary>Asks who plays, and keeps nobody out who answers sensibly.</summary>
public class MixedAudienceChallenge(AgeGateViewUi? ui) : AgeGateChallenge(ui)
{
    public const int AgeStringLength = 3;
    public const int MaxAgeStringLength = 3;

    public int MaxAge = DefaultMaxAge;
    public int MinAge;

    public override bool EnableOkButton => true;
    public override bool EnableResetInputButton => true;
    /// <summary>
    /// If single keys submitted, the 1 of 12 would already be judged as an age, so the OK button
    /// does it.
    /// </summary>
    public override bool ChallengeOnButtonPress => false;
    public override int MaxInputLength => MaxAgeStringLength;

    public override void EnableUI() { }

    public override void DisableUI() { }

    public override void Reset() => (Title, Prompt) = (Localized("AGEGATE_DISABLE_ADS"), Localized("AGEGATE_AGE"));

    public override bool IsValidResponse(string answer) => answer.Length is > 0 and <= AgeStringLength;

    /// <summary>An impossible age gets no second chance.</summary>
    public override void Attempt(string answer, Action<AgeGateChallengeResponse> onResponse)
    {
        // Input that is no number gets no response at all, and the gate goes on waiting. As
        // base.Attempt isn't called, neither the attempt counters nor the attempt telemetry move.
        if (!IsValidResponse(answer) || !int.TryParse(answer, CultureInfo.InvariantCulture, out int age))
            return;
        bool isPossible = age >= MinAge && age <= MaxAge;
        if (isPossible)
            AgeGate.UserInfo.SaveBirthYear(Time.LocalNow.Year - age);
        onResponse(isPossible ? AgeGateChallengeResponse.Success : AgeGateChallengeResponse.Fail);
    }
}

/// <summary>The year of birth, chosen from a list.</summary>
public class DropdownChallenge : AgeGateChallenge
{
    public const string Name = "DropdownChallenge";
    public const string AgeRange = "AgeRange";
    public const string MinimumAge = "MinimumAge";

    readonly int _minimumAge;

    public DropdownChallenge(AgeGateViewUi? ui, Dictionary<string, object?>? parameters)
        : base(ui)
    {
        int Needed(string key) =>
            parameters?.GetValueOrDefault(key) as int?
            ?? throw new ArgumentException($"No '{key}' parameter was present for the DropdownChallenge Gate.");
        // Both parameters are read before the screen is checked, so a missing one throws even
        // without a screen.
        int count = Needed(AgeRange);
        int thisYear = Time.LocalNow.Year;
        _minimumAge = Needed(MinimumAge);
        if (ui == null || ui.Dropdown == null)
            return;
        ui.Dropdown.Clear();
        for (int i = 0; i < count; i++)
            ui.Dropdown.Options.Add((thisYear - i).ToString(CultureInfo.InvariantCulture));
        ui.Dropdown.RefreshShownValue();
    }

    public override void EnableUI()
    {
        if (UI == null)
            return;
        UI.SetInteractiveUIElementsActive(false);
        UI.ShowLeavingAppDisclaimer = false;
        ShowDropdown(true);
        Title = CoreServices.Get<ILocalizationService>()?.GetText("PARENTS_BIRTHDAYGATE_DOB");
    }

    public override void DisableUI()
    {
        if (UI == null)
            return;
        UI.SetInteractiveUIElementsActive(true);
        UI.ShowLeavingAppDisclaimer = true;
        ShowDropdown(false);
    }

    void ShowDropdown(bool isShown) => AgeGateViewUi.Show(isShown, UI!.Dropdown?.Owner, UI.DropdownConfirmButton?.Owner);

    public override void Reset()
    {
        // UI is still null when the base constructor calls this, so the first call does nothing;
        // the list is filled only afterwards.
        if (UI != null && UI.Dropdown != null)
            UI.Dropdown.Index = 0;
    }

    /// <summary>
    /// The limit is included: with a minimum age of 18, in 2020 the year 2002 passes and 2003
    /// doesn't.
    /// </summary>
    public override bool IsValidResponse(string answer) =>
        int.TryParse(answer, CultureInfo.CurrentCulture, out int year) && Time.LocalNow.Year - year >= _minimumAge;
}
