using System.Reflection;

namespace Corvel.Engine;

public enum Platform
{
    Linux,
    Windows,
    MacOS,
    Android,
    IOS,
}

public static partial class App
{
    static readonly Assembly program = typeof(App).Assembly;

    public static Platform Platform =>
        OperatingSystem.IsWindows() ? Platform.Windows
        : OperatingSystem.IsMacOS() ? Platform.MacOS
        : Platform.Linux;

    /// <summary>The shop that the build is for, as documents and requests name it.</summary>
    public static string Distribution => "GooglePlay";
    public static string ProductName { get; private set; } = program.GetName().Name!;

    /// <summary>A part of save keys, cache folders and addresses; tests set it.</summary>
    public static string Version { get; set; } = program.GetName().Version is { } v ? $"{v.Major}.{v.Minor}.{v.Build}" : "0.0.0";
    public static int BuildNumber => program.GetName().Version?.Revision ?? 0;
    public static string Identifier { get; private set; } = program.GetName().Name!;

    /// <summary>What the game's folders are called among the user's.</summary>
    public static string FolderName { get; private set; } = program.GetName().Name!;

    /// <summary>The game gives its names here, before anything asks for them.</summary>
    public static void Introduce(string productName, string identifier, string folderName)
    {
        ProductName = productName;
        Identifier = identifier;
        FolderName = folderName;
    }

    /// <summary>The system's language and region as a tag such as en-CA; "C" and "POSIX" give none.</summary>
    public static string Locale
    {
        get
        {
            if (LocaleOverride is { } forced)
                return forced;
            foreach (string name in (string[])["LC_ALL", "LC_MESSAGES", "LANG"])
                if (Environment.GetEnvironmentVariable(name) is { Length: > 0 } value)
                    return ToTag(value) is { Length: > 0 } tag ? WantedForTexts ?? tag : "";
            return OperatingSystem.IsLinux() ? "" : GameWindow.SystemLanguage();
        }
    }
    public static string? LocaleOverride { get; set; }

    /// <summary>A desktop may speak another language than its numbers and dates.</summary>
    static string? WantedForTexts =>
        Environment.GetEnvironmentVariable("LANGUAGE") is { Length: > 0 } list ? ToTag(list.Split(':')[0]) : null;

    static string ToTag(string value)
    {
        string name = value.Split('.', '@')[0].Replace('_', '-');
        return name is "C" or "POSIX" ? "" : name;
    }

    /// <summary>The region's two letters, or none.</summary>
    public static string Region => Locale.Split('-') is [_, .., { Length: 2 } region] ? region.ToUpperInvariant() : "";

    /// <summary>The screen does not go dark meanwhile, though nobody touches anything.</summary>
    public static bool KeepsAwake { get; set; }
}
