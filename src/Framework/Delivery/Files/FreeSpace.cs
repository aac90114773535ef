using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.Downloads.FileIO;

/// <summary>Room on the device, asked for at most once a frame.</summary>
static class FreeSpace
{
    static int s_frame = -1;
    static long s_bytes;

    /// <summary>Without limit when nobody knows.</summary>
    public static long Now
    {
        get
        {
            if (s_frame == Time.FrameCount)
                return s_bytes;
            s_frame = Time.FrameCount;
            s_bytes = CoreServices.Get<IHardwareService>()?.GetDevice<IStorage>()?.AvailableFreeSpace ?? long.MaxValue;
            return s_bytes;
        }
    }
}
