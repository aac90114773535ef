/*
 * Describes one display: measurements that can only be read, next to wishes that can also be set,
 * such as resolution, full screen and the allowed aspect ratios. Callers follow changes of
 * proportion through AspectRatioChanged and supply turning rules as IScreenAspectProfile.
 */
using Corvel.Hardware.Screens;

namespace Corvel.Hardware.Devices;

public interface IDisplay : IHardwareDevice
{
    /// <summary>
    /// Hands over the display itself, so one handler can serve several displays.
    /// </summary>
    event Action<IDisplay>? AspectRatioChanged;
    float AspectRatio { get; }

    /// <summary>Only remembered.</summary>
    float Brightness { get; set; }
    /// <summary>
    /// May be null, as may DepthBuffer: check before drawing into it.
    /// </summary>
    TargetTexture? ColorBuffer { get; }
    Area ContentArea { get; }
    float ContentAspectRatio { get; }
    float ContentPhysicalSize { get; }
    Area ContentSafeArea { get; }
    Area[] Cutouts { get; }
    float DensityDpi { get; }
    float DensityScale { get; }
    TargetTexture? DepthBuffer { get; }
    FullScreenMode FullScreenMode { get; set; }
    bool IsActive { get; }
    bool IsFullScreen { get; set; }
    bool IsLandscape { get; }
    bool IsMain { get; }
    bool IsPortrait { get; }
    float MaxAspectRatio { get; set; }
    float MinAspectRatio { get; set; }
    float NativeAspectRatio { get; }
    Vector2Int NativeResolution { get; }
    ScreenOrientation Orientation { get; }
    float PhysicalSize { get; }
    Vector2Int Resolution { get; set; }
    Area SafeArea { get; }

    /// <summary>Only remembered.</summary>
    int SleepTimeout { get; set; }
    IScreenAspectProfile? SplitScreenAspectProfile { get; set; }
    void AddProfile(IScreenAspectProfile profile);
}
