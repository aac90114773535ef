using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>What the game takes from a Linux system. Without some of it the program would end without a word.</summary>
public static class SystemLibraries
{
    static readonly (string[] AnyOf, string Package)[] needed =
    [
        (["libssl.so.3", "libssl.so.1.1"], "libssl3"),
        (["libGL.so.1"], "libgl1"),
        (["libX11.so.6"], "libx11-6"),
        (["libXext.so.6"], "libxext6"),
    ];

    /// <summary>The Debian packages that are missing.</summary>
    public static IEnumerable<string> Missing()
    {
        if (!OperatingSystem.IsLinux())
            return [];
        bool hasOtherScreen = Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is { Length: > 0 };
        return needed
            .Where(n => !(hasOtherScreen && n.AnyOf[0].StartsWith("libX")) && !Array.Exists(n.AnyOf, CanLoad))
            .Select(n => n.Package);
    }

    static bool CanLoad(string name) => NativeLibrary.TryLoad(name, out _);
}
