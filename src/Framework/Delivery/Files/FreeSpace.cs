using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.Downloads.FileIO;

/// <summary>Room on the device, asked for at most once a frame.</summary>
static class FreeSpace
{
    static int frame = -1;
    static long bytes;

    static FreeSpace() => Statics.OnReset(() => frame = -1);

    /// <summary>Without limit when nobody knows.</summary>
    public static long Now
    {
        get
        {
            if (frame == Time.FrameCount)
                return bytes;
            frame = Time.FrameCount;
            bytes = CoreServices.Get<IHardwareService>()?.GetDevice<IStorage>()?.AvailableFreeSpace ?? long.MaxValue;
            return bytes;
        }
    }
}
