/*
 * Offers the reset button while a static reset handler is set, and opens that handler's
 * confirmation prompt on release.
 */
using Corvel.Settings.Configurations;
using Corvel.UI;

namespace Corvel.Settings.Sections;

/// <summary>"Start all over"; only where the game knows how.</summary>
public class ResetSection : SettingsSection
{
    [Authored]
    CUIButton? _resetButton;

    protected override bool IsSectionEnabled() => base.IsSectionEnabled() && SettingsConfiguration.ResetHandler is not null;

    protected override void RegisterDelegates() => _resetButton.Live?.Released += OnResetButtonReleased;

    protected override void UnregisterDelegates() => _resetButton.Live?.Released -= OnResetButtonReleased;

    /// <summary>
    /// Looks the handler up at the moment of release, so a replaced one is respected and a removed
    /// one does nothing.
    /// </summary>
    static void OnResetButtonReleased(ICUIButton button) => SettingsConfiguration.ResetHandler?.ShowConfirmationPrompt();
}
