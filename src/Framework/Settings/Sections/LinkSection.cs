using Corvel.Settings.Configurations;

namespace Corvel.Settings.Sections;

/// <summary>Leads to a page; without an address there is no such row.</summary>
public class LinkSection : SettingsSection
{
    [Authored]
    SettingsUrlType _urlType;

    protected override bool IsSectionEnabled() => base.IsSectionEnabled() && Configuration!.GetUrl(_urlType).Length > 0;
}
