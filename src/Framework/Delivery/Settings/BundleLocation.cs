namespace Corvel.Downloads.Settings;

/// <summary>Where a developer's build takes bundles from.</summary>
public enum BundleLocation
{
    Server,
    Config,
    Ask,
}
