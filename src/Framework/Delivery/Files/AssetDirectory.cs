using Corvel.Downloads.Settings;

namespace Corvel.Downloads.FileIO;

/// <summary>One of the two places of the content folder. Paths that come from outside never lead out of it.</summary>
public abstract class AssetDirectory
{
    sealed record Joined(string Place, string Name, string Path);

    Joined? _known; // asked for several times for each of thousands of files

    public abstract string PathDirectory { get; }

    /// <summary>The content folder in this place.</summary>
    public string Path
    {
        get
        {
            string place = PathDirectory;
            string name = AssetDownloaderConfiguration.Instance?.ContentDirectory ?? AssetDownloaderConfiguration.DefaultDirectory;
            var joined = _known;
            if (joined?.Place != place || joined.Name != name)
                _known = joined = new Joined(place, name, Combine(place, name));
            return joined.Path;
        }
    }

    public virtual bool FileExists(string relativePath) => File.Exists(relativePath);

    internal virtual bool FolderExists(string path) => Directory.Exists(path);

    public virtual byte[]? FileReadAllBytes(string relativePath) => File.ReadAllBytes(relativePath);

    public virtual string? FileReadAllText(string relativePath) => File.ReadAllText(relativePath);

    public static string Combine(string path1, string path2) => System.IO.Path.Combine(path1, path2);

    public bool Exists(string relativePath) => TryResolve(relativePath, out string path) && FileExists(path);

    public byte[]? ReadAllBytes(string relativePath) => FileReadAllBytes(Resolve(relativePath));

    public string? ReadAllText(string relativePath) => FileReadAllText(Resolve(relativePath));

    public string RelativeToAbsolutePath(string path) => Combine(Path, path);

    /// <summary>The separator that followed the folder stays.</summary>
    public string AbsoluteToRelativePath(string? absolutePath) =>
        string.IsNullOrEmpty(absolutePath) ? "" : absolutePath.Replace(Path, "", StringComparison.Ordinal);

    /// <summary>Full paths of the files whose names match a pattern such as "*.png".</summary>
    public string[] GetFileListing(string relativePath, string extension, bool recursive)
    {
        string folder = relativePath.Length == 0 ? Path : Resolve(relativePath);
        return Directory.GetFiles(folder, extension, recursive ? SearchOption.AllDirectories : SearchOption.TopDirectoryOnly);
    }

    /// <summary>False for a path that is empty or leaves the content folder.</summary>
    public bool TryResolve(string? relativePath, out string path)
    {
        path = "";
        return !string.IsNullOrEmpty(relativePath) && Paths.TryJoin(Path, Encode(relativePath), out path);
    }

    protected string Resolve(string relativePath) => Paths.Join(Path, Encode(relativePath));

    /// <summary>`Paths` decodes what it joins, and file names may hold "%".</summary>
    static string Encode(string path) => path.Replace("%", "%25");
}
