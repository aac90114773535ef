/*
 * Shows the tag only while the configuration found at wake has ShowESRB set, and checks again on
 * its updates.
 */
using Corvel.Settings.Configurations;

namespace Corvel.Settings;

/// <summary>The sign of the board that rates games by age.</summary>
public class ESRBTag : Component
{
    [Authored]
    WidgetRect? _tag;

    SettingsConfiguration? _heard;

    protected override void OnWake()
    {
        _heard = SettingsInitializer.Configuration;
        _heard?.Updated += OnUpdated;
        OnUpdated(null);
    }

    protected override void OnDestroyed() => _heard?.Updated -= OnUpdated;

    /// <summary>
    /// Reads the kept configuration, not the argument, so OnWake can pass null.
    /// </summary>
    void OnUpdated(Corvel.Configurations.DynamicConfiguration? configuration) => _tag.Live?.Owner.Active = _heard is { ShowESRB: true };
}
