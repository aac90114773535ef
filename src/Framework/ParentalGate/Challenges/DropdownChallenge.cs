/*
 * Fills a dropdown with years, newest first, and passes a year that gives at least the minimum
 * age. The constructor builds the list, EnableUI swaps the usual controls for the dropdown and its
 * confirm button, and DisableUI swaps them back.
 */
using System.Globalization;
using Corvel.Localization.Services;

namespace Corvel.AgeGates;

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
        // The value has to be a boxed int: a string or a long counts as missing and throws.
        int Needed(string key) =>
            parameters?.GetValueOrDefault(key) as int?
            ?? throw new ArgumentException($"No '{key}' parameter was present for the DropdownChallenge Gate.");
        int count = Needed(AgeRange);
        int thisYear = Time.LocalNow.Year;
        _minimumAge = Needed(MinimumAge);
        if (ui == null || ui.Dropdown == null)
            return;
        ui.Dropdown.Clear();
        // A count of 3 in 2020 gives 2020, 2019 and 2018; zero or less leaves the list empty.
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

    /// <summary>
    /// Needs a UI, which both callers check first.
    /// </summary>
    void ShowDropdown(bool isShown) => AgeGateViewUi.Show(isShown, UI!.Dropdown?.Owner, UI.DropdownConfirmButton?.Owner);

    public override void Reset()
    {
        // The first entry is the current year, so an untouched list gives age 0 and fails for any
        // minimum above that.
        if (UI != null && UI.Dropdown != null)
            UI.Dropdown.Index = 0;
    }

    public override bool IsValidResponse(string answer) =>
        int.TryParse(answer, CultureInfo.CurrentCulture, out int year) && Time.LocalNow.Year - year >= _minimumAge;
}
