namespace Corvel.Engine;

/// <summary>The folders that the game may use.</summary>
public static class Paths
{
    static string? data;

    static Paths() =>
        Statics.OnReset(() =>
        {
            data = null;
            Settings_ = null;
            Shipped = AppContext.BaseDirectory;
        });

    static string? Settings_;

    /// <summary>Writable, per user; made at start.</summary>
    public static string Data =>
        data ??= Make(
            Path.Combine(
                Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
                App.FolderName
            )
        );

    /// <summary>The user's settings, apart from the data: they outlive its deletion.</summary>
    public static string Settings =>
        Settings_ ??= Make(
            Path.Combine(
                Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify),
                App.FolderName
            )
        );

    /// <summary>Read-only, beside the program.</summary>
    public static string Shipped { get; set; } = AppContext.BaseDirectory;
    public static string Cache => Make(Path.Combine(Data, "Cache"));
    public static string Pictures =>
        Environment.GetFolderPath(Environment.SpecialFolder.MyPictures) is { Length: > 0 } own && !isOwnFolder
            ? own
            : Make(Path.Combine(Data, "Pictures"));

    static bool isOwnFolder;

    /// <summary>Everything below one folder: a start option, and tests.</summary>
    public static void Use(string folder)
    {
        isOwnFolder = true;
        data = Make(Path.GetFullPath(folder));
        Settings_ = Make(Path.Combine(data, "Settings"));
    }

    static string Make(string folder)
    {
        Directory.CreateDirectory(folder);
        return folder;
    }

    /// <summary>A path from a server or document below a folder of ours; what leaves it is refused.</summary>
    public static bool TryJoin(string root, string untrusted, out string path)
    {
        path = "";
        string decoded = Uri.UnescapeDataString(untrusted).Replace('\\', '/');
        if (
            decoded.Length == 0
            || decoded.StartsWith('/')
            || decoded.Contains('\0')
            || decoded.Contains(':')
            || decoded.Split('/').Contains("..")
        )
            return false;
        string full = Path.GetFullPath(Path.Combine(root, decoded));
        string home = Path.TrimEndingDirectorySeparator(Path.GetFullPath(root)) + Path.DirectorySeparatorChar;
        if (!full.StartsWith(home, StringComparison.Ordinal))
            return false;
        path = full;
        return true;
    }

    public static string Join(string root, string untrusted) =>
        TryJoin(root, untrusted, out string path)
            ? path
            : throw new ArgumentException($"The path '{untrusted}' leaves its folder.", nameof(untrusted));
}
