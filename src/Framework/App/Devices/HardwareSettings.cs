/*
 * Holds the authored limits and screen profiles of the hardware module, which other code reads
 * through properties. Left as they are, the limits run from 0 to float.MaxValue, so they bound no
 * real aspect ratio.
 */
using Corvel.Hardware.Screens;
using Corvel.Initialization;

namespace Corvel.Hardware.Initialization;

public sealed class HardwareSettings : ModuleSettings
{
    [Authored]
    float _minAspectRatio;

    [Authored]
    float _maxAspectRatio = float.MaxValue;

    [Authored]
    List<ScreenAspectProfile> _screenAspectProfiles = [];

    [Authored]
    ScreenAspectProfile? _splitScreenAspectProfile = new();
    public float MaxAspectRatio => _maxAspectRatio;
    public float MinAspectRatio => _minAspectRatio;
    public IReadOnlyList<ScreenAspectProfile> ScreenAspectProfiles => _screenAspectProfiles;
    public IScreenAspectProfile? SplitScreenAspectProfile
    {
        get => _splitScreenAspectProfile;
        // The field holds the concrete type, so any other implementation of the interface is
        // stored as null.
        set => _splitScreenAspectProfile = value as ScreenAspectProfile;
    }
}
