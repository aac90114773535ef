using Corvel.Settings.Configurations;
using Corvel.UI;

namespace Corvel.Settings.Sections;

/// <summary>"Start all over"; only where the game knows how.</summary>
public class ResetSection : SettingsSection
{
    [Authored]
    CUIButton? _resetButton;

    protected override bool IsSectionEnabled() => base.IsSectionEnabled() && SettingsConfiguration.ResetHandler is not null;

    protected override void RegisterDelegates()
    {
        if (_resetButton != null)
            _resetButton.Released += OnResetButtonReleased;
    }

    protected override void UnregisterDelegates()
    {
        if (_resetButton != null)
            _resetButton.Released -= OnResetButtonReleased;
    }

    static void OnResetButtonReleased(ICUIButton button) => SettingsConfiguration.ResetHandler?.ShowConfirmationPrompt();
}
