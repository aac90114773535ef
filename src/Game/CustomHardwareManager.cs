/*
 * Compares the reported memory and display size with fixed limits; a value equal to its limit
 * counts as low or small, and so does a missing service or display.
 */
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.QZB;

/// <summary>What the game does differently on a weak or small device.</summary>
public sealed class CustomHardwareManager : Singleton<CustomHardwareManager>
{
    public const int MEMORY_512 = 512;
    public const float SMALL_SCREEN_THRESHOLD = 4.1f;

    public bool IsLowEndDevice() => CoreServices.Get<IHardwareService>() is not { SystemMemorySize: > MEMORY_512 };

    public bool IsSmallScreenDevice() =>
        CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>() is not { PhysicalSize: > SMALL_SCREEN_THRESHOLD };
}
