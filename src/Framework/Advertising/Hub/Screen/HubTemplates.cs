using System.Globalization;

namespace Corvel.CorvelNetwork;

/// <summary>Templates of the hub by the shape of the screen. Shapes that have none of their own use the squarest.</summary>
static class HubTemplates
{
    static string Orientation => CorvelNetworkHardwareSettings.IsPortrait ? "Portrait" : "Landscape";
    static ePlayerAspect UsualAspect => CorvelNetworkHardwareSettings.IsPortrait ? ePlayerAspect._3x4 : ePlayerAspect._4x3;

    /// <summary>The path has places for orientation and shape.</summary>
    public static T? Find<T>(string path)
        where T : Component => Load<T>(path, CorvelNetworkHardwareSettings.PlayerAspect) ?? Load<T>(path, UsualAspect);

    static T? Load<T>(string path, ePlayerAspect aspect)
        where T : Component => Assets.ByPath<T>(string.Format(CultureInfo.InvariantCulture, path, Orientation, aspect));
}
