namespace Corvel.Engine;

/// <summary>One folder of resources. With a catalogue nothing is looked for on the disk; without one the folder itself is read.</summary>
public sealed class ResourceRoot
{
    public const string CatalogueName = "catalogue.tsv";

    readonly Dictionary<string, List<(string Ending, AssetFile File)>> files = new(StringComparer.Ordinal);
    readonly Dictionary<string, SortedSet<string>> folders = new(StringComparer.Ordinal);

    public ResourceRoot(string folder)
    {
        Folder = Path.GetFullPath(folder);
        string catalogue = Path.Combine(Folder, CatalogueName);
        if (File.Exists(catalogue))
            ReadCatalogue(catalogue);
        else if (Directory.Exists(Folder))
            foreach (string file in Directory.EnumerateFiles(Folder, "*", SearchOption.AllDirectories))
                Add(Path.GetRelativePath(Folder, file).Replace('\\', '/'), file, AssetFile.NoOptions);
    }

    public string Folder { get; }

    /// <summary>It did not come with the game: nothing in it is ever handed to the system.</summary>
    public bool IsDelivered { get; init; }

    /// <summary>Further names: key, identifier or none, resource path.</summary>
    public List<(string Key, string Id, string Path)> Aliases { get; } = [];

    /// <summary>Keys whose content comes from a provider.</summary>
    public List<ProvidedAsset> Provided { get; } = [];
    public IEnumerable<AssetFile> Files => files.Values.SelectMany(f => f.Select(x => x.File));

    void ReadCatalogue(string catalogue)
    {
        foreach (string line in File.ReadLines(catalogue))
        {
            var parts = line.Split('\t');
            if (parts.Length < 2)
                continue;
            if (parts[1] == "alias")
            {
                if (parts.Length > 3)
                    Aliases.Add((parts[0], parts[2], parts[3]));
                continue;
            }
            IReadOnlyDictionary<string, string> options = AssetFile.NoOptions;
            if (parts.Length > 3 && parts[3].Length > 0)
            {
                var map = new Dictionary<string, string>();
                foreach (string option in parts[3].Split(' '))
                    if (option.IndexOf('=') is > 0 and var at)
                        map[option[..at]] = option[(at + 1)..];
                options = map;
            }
            if (parts[1] == "provided") // the source is a file of the root, unless it is absolute
                Provided.Add(
                    new ProvidedAsset(
                        parts[0],
                        options.GetValueOrDefault("name", Path.GetFileName(parts[0])),
                        Path.Combine(Folder, options.GetValueOrDefault("source", "")),
                        options.GetValueOrDefault("provider", nameof(BundleFileProvider))
                    )
                );
            else
                Add(parts[0] + parts[1], Path.Combine(Folder, parts[0] + parts[1]), options);
            if (parts.Length > 2 && parts[2].Length > 0)
                Aliases.Add((parts[2], parts[2], parts[0]));
        }
    }

    /// <summary>Strikes files that are not there from a folder's catalogue, since the folder holds only a part of the content.</summary>
    public static void TrimCatalogue(string folder)
    {
        string catalogue = Path.Combine(folder, CatalogueName);
        if (File.Exists(catalogue))
            File.WriteAllLines(catalogue, File.ReadAllLines(catalogue).Where(IsThere));

        bool IsThere(string line)
        {
            string[] parts = line.Split('\t');
            return parts.Length < 2 || !parts[1].StartsWith('.') || File.Exists(Path.Combine(folder, parts[0] + parts[1]));
        }
    }

    void Add(string name, string file, IReadOnlyDictionary<string, string> options)
    {
        int slash = name.LastIndexOf('/') + 1;
        for (int dot = name.IndexOf('.', slash); dot >= 0; dot = name.IndexOf('.', dot + 1)) // "a.clip.xml" is "a" + ".clip.xml" and "a.clip" + ".xml"
        {
            string path = name[..dot];
            if (!files.TryGetValue(path, out var here))
                files[path] = here = [];
            here.Add((name[dot..], new AssetFile(path, file, options)));
            string folder = slash == 0 ? "" : name[..(slash - 1)];
            if (!folders.TryGetValue(folder, out var inside))
                folders[folder] = inside = new SortedSet<string>(StringComparer.Ordinal);
            inside.Add(path);
        }
    }

    public bool Has(string path) => files.ContainsKey(path) || folders.ContainsKey(path);

    public AssetFile? Find(string path, string ending)
    {
        if (!files.TryGetValue(path, out var here))
            return null;
        foreach (var (has, file) in here)
            if (has == ending)
                return file;
        return null;
    }

    /// <summary>Paths of the file itself and of those directly in the folder of that name.</summary>
    public IEnumerable<string> At(string path)
    {
        if (files.ContainsKey(path))
            yield return path;
        if (folders.TryGetValue(path, out var inside))
            foreach (string at in inside)
                yield return at;
    }
}
