using Corvel.Advertising.Helpers;
using Corvel.Settings.Configurations;

namespace Corvel.Settings.Sections;

/// <summary>Only where there are promotions that a parent may switch off.</summary>
public class AdvertisementsSection : ToggleSwitchSection
{
    protected override bool LoadState() => UserPreferences.AreAdvertisementsEnabled();

    protected override void SaveState(bool isOn) => UserPreferences.SetAdvertisementsEnabled(isOn);

    protected override bool IsSectionEnabled() => base.IsSectionEnabled() && AdvertisementHelper.CanToggleAdvertisement;
}
