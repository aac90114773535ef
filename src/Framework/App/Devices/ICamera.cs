/*
 * Describes one camera through read-only values; of its texts, only DepthCameraName may be null.
 */
namespace Corvel.Hardware.Devices;

public interface ICamera : IHardwareDevice
{
    Vector2Int[] AvailableResolutions { get; }
    string? DepthCameraName { get; }
    bool IsAutoFocusPointSupported { get; }
    bool IsFrontFacing { get; }
    string Kind { get; }
    string Name { get; }
}
