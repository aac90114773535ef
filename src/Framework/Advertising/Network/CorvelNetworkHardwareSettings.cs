/*
 * Describes the shape of the screen in two ways: GetAspectRatio gives a text such as 16:9, and
 * PlayerAspect one of six fixed shapes. GetAspectRatio divides the sides of the window, while
 * PlayerAspect prefers the ratio that the display itself reports. IsPortrait asks the display
 * first as well, and without a display the window answers for both.
 */
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;

namespace Corvel.CorvelNetwork;

public enum ePlayerAspect
{
    None,
    _4x3,
    _2x1,
    _16x9,
    _3x4,
    _1x2,
    _9x16,
}

/// <summary>The shape of the screen, by which the hub finds its templates.</summary>
public static class CorvelNetworkHardwareSettings
{
    const float Double = 2;
    const float Wide = 1.77f;
    const string OtherRatio = "Others";

    /// <summary>
    /// The keys are cut to two decimals, not rounded: 1920 by 1080 gives 1.777, which must arrive
    /// as 1.77 to be found. A ratio without a key becomes Others.
    /// </summary>
    static readonly Dictionary<float, string> s_ratios = new()
    {
        [2.11f] = "19:9",
        [2f] = "2:1",
        [1.77f] = "16:9",
        [1.72f] = "160:93",
        [1.6f] = "16:10",
        [1.33f] = "4:3",
        [0.56f] = "75:133",
    };

    static IDisplay? Display => CoreServices.Get<IHardwareService>()?.GetDevice<IDisplay>();
    public static bool IsPortrait => Display is { } display ? display.ContentAspectRatio < 1 : Window.Width < Window.Height;

    /// <summary>The long side by the short one.</summary>
    public static string GetAspectRatio()
    {
        float ratio = IsPortrait ? (float)Window.Height / Window.Width : (float)Window.Width / Window.Height;
        return s_ratios.GetValueOrDefault(MathExtensions.TruncateTwoDecimalsNoRounding(ratio), OtherRatio);
    }

    public static ePlayerAspect PlayerAspect
    {
        get
        {
            float ratio = Display?.ContentAspectRatio ?? (float)Window.Width / Window.Height;
            // An upright ratio is turned over to share the limits of Classify: 1080 by 1920 gives
            // 0.5625, then 1.777, and so _9x16.
            return ratio < 1
                ? Classify(1 / ratio, ePlayerAspect._1x2, ePlayerAspect._9x16, ePlayerAspect._3x4)
                : Classify(ratio, ePlayerAspect._2x1, ePlayerAspect._16x9, ePlayerAspect._4x3);
        }
    }

    static ePlayerAspect Classify(float ratio, ePlayerAspect asDouble, ePlayerAspect asWide, ePlayerAspect otherwise) =>
        ratio >= Double ? asDouble
        : ratio >= Wide ? asWide
        : otherwise;
}
