using Corvel.Initialization;

namespace Corvel.Analytics.Amplitude;

public sealed class AmplitudeSettings : ModuleSettings
{
    [Authored]
    public bool IsSearchAdAttributionEnabled { get; private set; } = true;
}
