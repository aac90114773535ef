/*
 * Turns a platform into a name: MacOS gives "OSX", and a platform that is not in the table gives
 * its enum name.
 */
namespace Corvel.Platforms;

public static class PlatformDirectoryResolver
{
    static readonly Dictionary<Platform, string> s_names = new()
    {
        [Platform.Android] = "Android",
        [Platform.IOS] = "iOS",
        [Platform.MacOS] = "OSX",
        [Platform.Windows] = "Windows",
    };

    public static string GetPlatformName(Platform platform) => s_names.GetValueOrDefault(platform) ?? platform.ToString();
}
