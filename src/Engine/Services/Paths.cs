namespace Corvel.Engine;

/// <summary>The folders that the game may use.</summary>
public static class Paths
{
    static readonly string[] remade = ["Cache", "Delivered", "Installed"]; // large, and the game does without

    const long MostCopied = 200_000_000;

    static string? data;
    static string? settings;
    static string? temporary;
    static bool isOwnFolder;

    static Paths() =>
        Statics.OnReset(() =>
        {
            data = null;
            settings = null;
            Refusal = null;
            Shipped = AppContext.BaseDirectory;
        });

    /// <summary>Where the game keeps its data, for each user apart.</summary>
    public static string Data => data ??= Open(OfUser(Environment.SpecialFolder.LocalApplicationData));

    /// <summary>The user's settings, apart from the data: they outlive its deletion. Once they had to lie with the data they stay there.</summary>
    public static string Settings
    {
        get
        {
            if (settings is not null)
                return settings;
            string beside = Path.Combine(Data, "Settings");
            string own = OfUser(Environment.SpecialFolder.ApplicationData);
            if (Directory.Exists(beside))
                return settings = beside;
            if (WhyRefused(own) is null)
                return settings = own;
            CopyReadable(own, beside);
            return settings = Make(beside);
        }
    }

    /// <summary>Why nothing that is made in this run can be kept, or null.</summary>
    public static Exception? Refusal { get; private set; }

    static string OfUser(Environment.SpecialFolder kind) =>
        Path.Combine(Environment.GetFolderPath(kind, Environment.SpecialFolderOption.DoNotVerify), App.FolderName);

    /// <summary>A folder that may not be used must not keep a child from playing: a temporary one takes its place, with what is there.</summary>
    static string Open(string folder)
    {
        Refusal = WhyRefused(folder);
        if (Refusal is null)
            return folder;
        Log.Warning($"Nothing can be kept in '{folder}': {Refusal.Message}");
        if (temporary is null)
            CopyReadable(folder, temporary = Directory.CreateTempSubdirectory(App.FolderName).FullName);
        return temporary;
    }

    /// <summary>Not with the files' rights: the copies can be written.</summary>
    static void CopyReadable(string from, string to)
    {
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        long left = MostCopied;
        foreach (string file in Directory.Exists(from) ? Directory.EnumerateFiles(from, "*", options) : [])
            try
            {
                string path = Path.GetRelativePath(from, file);
                if (remade.Contains(path.Split(Path.DirectorySeparatorChar)[0]))
                    continue;
                if ((left -= new FileInfo(file).Length) < 0)
                    return; // it was not the game that filled it
                Make(Path.GetDirectoryName(Path.Combine(to, path))!);
                File.WriteAllBytes(Path.Combine(to, path), File.ReadAllBytes(file));
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"'{file}' cannot be read: {e.Message}");
            }
    }

    static Exception? WhyRefused(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            string trial = Path.Combine(folder, $".trial-{Environment.ProcessId}");
            new FileStream(trial, FileMode.Create, FileAccess.Write, FileShare.None, 1, FileOptions.DeleteOnClose).Dispose();
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return e;
        }
    }

    /// <summary>Call it at the end of the program.</summary>
    public static void DeleteTemporary()
    {
        if (temporary is null)
            return;
        try
        {
            Directory.Delete(temporary, true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Info($"A temporary folder stays: {e.Message}");
        }
        temporary = null;
    }

    /// <summary>The program's own folder, which is only read.</summary>
    public static string Shipped { get; set; } = AppContext.BaseDirectory;
    public static string Cache => Make(Path.Combine(Data, "Cache"));
    public static string Pictures =>
        Environment.GetFolderPath(Environment.SpecialFolder.MyPictures) is { Length: > 0 } own && !isOwnFolder
            ? own
            : Make(Path.Combine(Data, "Pictures"));

    /// <summary>Puts everything below one folder, for `--data` and for tests.</summary>
    public static void Use(string folder)
    {
        isOwnFolder = true;
        data = Open(Path.GetFullPath(folder));
        settings = Make(Path.Combine(data, "Settings"));
    }

    /// <summary>A file that lies in its place is set aside.</summary>
    static string Make(string folder)
    {
        if (File.Exists(folder))
            File.Move(folder, folder + ".file", true);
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
