/*
 * Supplies the configuration's credits as the row's text, or an empty string without one.
 */
using Corvel.Settings.Configurations;

namespace Corvel.Settings.Sections;

public class CreditsSection : TextSection
{
    protected override string GetContent(SettingsConfiguration? configuration) => configuration?.Credits ?? "";
}
