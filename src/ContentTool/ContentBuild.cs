/*
 * Compares the source folder with the state of the last build, makes what differs and writes the
 * catalogue of resources. Run drives it: ReadState fills before and stamps, Collect turns files
 * into jobs, HashOf sums up their inputs, and jobs whose hash or output differs run in parallel.
 * The lines they answer, with path, ending, id and options parted by tabs, pass CheckNames and
 * RemoveOld, get the aliases and become the catalogue. Hashing has to end before the first job
 * runs, because jobs read changed, which hashing fills.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using System.Xml;
using Corvel.ContentTool.Moves;

namespace Corvel.ContentTool;

/// <summary>Turns the sources into what the game loads, again only for what changed. The same input gives the same bytes.</summary>
sealed class ContentBuild(string from, string to)
{
    const string Version = "16"; // raise it when the same sources shall give other files
    const string Aliases = "aliases.txt";

    /// <summary>
    /// Name is the key in the state file, Inputs decide whether Make must run, and the first input
    /// is blamed for a fault that names no file.
    /// </summary>
    sealed record Job(string Name, string[] Inputs, Func<List<(string Path, string Ending, string Options)>> Make);

    readonly HashSet<string> faults = []; // one in a shared document is found by all that use it
    /// <summary>
    /// By job name. Nothing writes to it after ReadState, so parallel jobs read it without a lock.
    /// </summary>
    readonly Dictionary<string, (string Hash, string[] Lines)> before = [];
    /// <summary>
    /// By path relative to the source folder; its lock also guards changed while the hashing runs.
    /// </summary>
    readonly Dictionary<string, (long Ticks, long Length, string Hash)> stamps = [];
    readonly HashSet<string> changed = []; // inputs, since the last build

    /// <summary>
    /// Parallel jobs call this, hence the lock. The place comes from an XML node, an XmlException
    /// or a plain line number, where 12 gives (12,1); for anything else it is left out.
    /// </summary>
    void Fault(string file, object? at, string what)
    {
        string place =
            at is IXmlLineInfo line && line.HasLineInfo() ? $"({line.LineNumber},{line.LinePosition})"
            : at is XmlException e ? $"({e.LineNumber},{e.LinePosition})"
            : at is int n ? $"({n},1)"
            : "";
        lock (faults)
            faults.Add($"{Path.GetRelativePath(".", file)}{place}: {what}");
    }

    public int Run()
    {
        var time = Stopwatch.StartNew();
        if (!Directory.Exists(from))
        {
            Console.Error.WriteLine($"There is no folder '{from}'.");
            return 1;
        }
        Directory.CreateDirectory(to);
        ReadState();
        var jobs = Collect();
        List<string> lines = [];
        List<string> state = [];
        int made = 0;
        var hashes = new string[jobs.Count];
        Parallel.For(0, jobs.Count, i => hashes[i] = HashOf(jobs[i].Inputs));
        var results = new string[jobs.Count][];
        Parallel.For(0, jobs.Count, new ParallelOptions { MaxDegreeOfParallelism = 4 }, i => // more at once take too much memory
        {
            var job = jobs[i];
            // Equal inputs are not enough: a file missing from the target folder makes the job run
            // again.
            if (before.TryGetValue(job.Name, out var old) && old.Hash == hashes[i] && old.Lines.All(l => File.Exists(FileOf(l))))
            {
                results[i] = old.Lines;
                return;
            }
            Interlocked.Increment(ref made);
            try
            {
                results[i] = [.. job.Make().Select(f => $"{f.Path}\t{f.Ending}\t{IdOf(f.Path)}\t{f.Options}")];
            }
            catch (Exception e) when (e is InvalidDataException or IOException or XmlException or AggregateException or ArgumentException)
            {
                string file =
                    e is RecipeBuild.FaultInSource fault ? fault.File
                    : e is XmlException { SourceUri.Length: > 0 } broken ? new Uri(broken.SourceUri).LocalPath
                    : job.Inputs[0];
                string what = (e as AggregateException)?.InnerException?.Message ?? e.Message;
                Fault(file, e, what.Split(" Line ")[0]); // the place stands before it
                (results[i], hashes[i]) = ([], ""); // made again next time
            }
        });
        for (int i = 0; i < jobs.Count; i++)
        {
            lines.AddRange(results[i]);
            // An empty hash marks a failed job. Without an entry in the state it runs again next
            // time, and an atlas then finds no old pages to keep.
            if (hashes[i].Length > 0)
                state.Add(jobs[i].Name + "\u0001" + hashes[i] + "\u0001" + string.Join('\u0002', results[i]));
        }
        // Aliases are added after these two, which take each line for a file in the target folder.
        CheckNames(lines);
        RemoveOld(lines);
        AddAliases(lines);
        lines.Sort(StringComparer.Ordinal);
        string catalogue = Path.Combine(to, Engine.ResourceRoot.CatalogueName);
        if (!File.Exists(catalogue) || !File.ReadLines(catalogue).SequenceEqual(lines))
            File.WriteAllLines(catalogue, lines); // a game that runs may read the same one just now
        // Written at the end, so a build that breaks off leaves the old state, and the changed
        // sources still differ from it.
        File.WriteAllLines(
            StateFile,
            [
                Version,
                .. stamps
                    .Select(s => $"{s.Key}\u0001{s.Value.Ticks}\u0001{s.Value.Length}\u0001{s.Value.Hash}")
                    .Order(StringComparer.Ordinal),
                "---",
                .. state,
            ]
        );
        foreach (string fault in faults)
            Console.Error.WriteLine(fault);
        Console.WriteLine(
            $"{lines.Count} resources, {made} of {jobs.Count} made anew in {time.Elapsed.TotalSeconds:0.0} s{(faults.Count > 0 ? $", {faults.Count} faults" : "")}"
        );
        return faults.Count;
    }

    string StateFile => Path.Combine(to, ".state");

    string FileOf(string line) => Path.Combine(to, string.Concat(line.Split('\t')[..2]));

    static string IdOf(string path) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(path)));

    List<Job> Collect()
    {
        List<Job> jobs = [];
        string[] files = [.. Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)];
        // A folder with a film document becomes one job; the files beside the document get no jobs
        // of their own.
        var films = files.Where(f => Path.GetFileName(f) == FilmBuild.Document).Select(f => Path.GetDirectoryName(f)).ToHashSet();
        foreach (string file in files)
        {
            string name = Path.GetRelativePath(from, file).Replace('\\', '/');
            if (films.Contains(Path.GetDirectoryName(file)))
            {
                string film = name[..name.LastIndexOf('/')];
                if (Path.GetFileName(file) == FilmBuild.Document)
                    jobs.Add(new Job(film, FilmBuild.Inputs(file), () => [FilmBuild.Write(file, to, film)]));
                continue;
            }
            // The first branch that fits wins: an atlas or a texture list below Art/ has to be
            // caught before the branch that passes over the rest of Art/.
            if (name.EndsWith(".atlas.xml"))
            {
                var atlas = new AtlasBuild(file, (at, what) => Fault(file, at, what));
                // Read now, since the drawings it names are inputs of the job. MadeBefore stands
                // inside the lambda, which runs after the hashing; called here, it would find
                // changed still empty.
                if (atlas.Read())
                    jobs.Add(new Job(name, [file, .. atlas.Files], () => atlas.Write(to, MadeBefore(name, file), changed)));
            }
            else if (name.EndsWith(".moves.xml"))
                jobs.Add(
                    new Job(name, MovesBuild.Inputs(file, from), () =>
                        new MovesBuild(file, from, (at, what) => Fault(file, at, what)).Write(to)
                    )
                );
            else if (name.EndsWith("textures.txt") && name.StartsWith("Art/"))
                jobs.AddRange(Textures(file));
            else if (name.StartsWith("Art/") || name.StartsWith(RecipeBuild.Steps) || name == Aliases) { } // others bring them in
            else if (name.EndsWith(".md")) { } // for readers
            else if (name.StartsWith(RecipeBuild.Recipes))
                jobs.Add(new Job(name, RecipeBuild.Inputs(file), () => [RecipeBuild.Write(file, to, name)]));
            else if (name.EndsWith(".svg"))
                jobs.Add(new Job(name, [file], () => [TextureBuild.Write(file, to, name[..^4], "")]));
            else if (name.EndsWith(".ogg") || name.EndsWith(".wav"))
                jobs.Add(new Job(name, [file], () => [SoundBuild.Write(file, to, name)]));
            else
                jobs.Add(new Job(name, [file], () => [Copy(file, name)]));
        }
        return jobs;
    }

    /// <summary>What the last build made of an atlas, if all of it is there and the document is the same.</summary>
    string[] MadeBefore(string name, string document) =>
        !changed.Contains(document) && before.TryGetValue(name, out var old) && old.Lines.All(l => File.Exists(FileOf(l))) ? old.Lines : [];

    IEnumerable<Job> Textures(string list)
    {
        int number = 0;
        foreach (string line in File.ReadLines(list))
        {
            number++;
            string[] parts = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (parts.Length < 2 || line.StartsWith('#'))
                continue;
            // Looked up from the folder above the list's own: icons/a.svg in Art/ui/textures.txt
            // is Art/icons/a.svg.
            string drawing = Path.GetFullPath(Path.Combine(Path.GetDirectoryName(list)!, "..", parts[1]));
            string marks = string.Join(' ', parts[2..]);
            if (!File.Exists(drawing))
            {
                Fault(list, number, $"there is no drawing '{parts[1]}'");
                continue;
            }
            // The marks are part of the job's name, so changing them in the list misses the old
            // state and the texture is made anew.
            yield return new Job(parts[0] + " " + marks, [drawing], () => [TextureBuild.Write(drawing, to, parts[0], marks)]);
        }
    }

    (string, string, string) Copy(string file, string name)
    {
        string target = Path.Combine(to, name);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        if (name.EndsWith(".xml"))
            System.Xml.Linq.XDocument.Load(file, System.Xml.Linq.LoadOptions.SetLineInfo); // a broken one is named here already
        File.Copy(file, target, true);
        // The ending starts at the first dot of the file name: Data/level.asset.xml gives
        // Data/level and .asset.xml, and dots in folder names do not count.
        int dot = name.IndexOf('.', name.LastIndexOf('/') + 1);
        return dot < 0 ? (name, "", "") : (name[..dot], name[dot..], "");
    }

    /// <summary>Unchanged size and time are taken for unchanged content.</summary>
    string HashOf(string[] inputs)
    {
        using var all = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
        foreach (string input in inputs)
        {
            var info = new FileInfo(input);
            string key = Path.GetRelativePath(from, input);
            bool known;
            (long Ticks, long Length, string Hash) stamp;
            lock (stamps)
                known = stamps.TryGetValue(key, out stamp);
            if (!known || stamp.Ticks != info.LastWriteTimeUtc.Ticks || stamp.Length != info.Length)
            {
                string hash = Convert.ToHexString(MD5.HashData(File.ReadAllBytes(input)));
                lock (stamps)
                {
                    // A file saved again with the same content gets a new stamp but does not count
                    // as changed. One not seen before has no old hash to equal, so it does.
                    if (hash != stamp.Hash)
                        changed.Add(input);
                    stamps[key] = stamp = (info.LastWriteTimeUtc.Ticks, info.Length, hash);
                }
            }
            // Path and content hash of the inputs go in by turns, so a renamed, added or removed
            // input changes the job's hash as well.
            all.AppendData(Encoding.UTF8.GetBytes(key + stamp.Hash));
        }
        return Convert.ToHexString(all.GetHashAndReset());
    }

    void ReadState()
    {
        if (!File.Exists(StateFile))
            return;
        var lines = File.ReadAllLines(StateFile);
        if (lines.FirstOrDefault() != Version)
            return;
        int i = 1;
        for (; i < lines.Length && lines[i] != "---"; i++)
            if (lines[i].Split('\u0001') is [var key, var ticks, var length, var hash])
                stamps[key] = (long.Parse(ticks), long.Parse(length), hash);
        // An empty last field means that the job made no lines; Split would turn it into one empty
        // line, which FileOf cannot take apart.
        for (i++; i < lines.Length; i++)
            if (lines[i].Split('\u0001') is [var name, var hash, var own])
                before[name] = (hash, own.Length == 0 ? [] : own.Split('\u0002'));
    }

    void CheckNames(List<string> lines)
    {
        // Compared without case, since some file systems take UI/Logo and UI/logo for one file.
        // Paths spelled exactly alike mean two sources, otherwise the case differs.
        foreach (
            var twins in lines.GroupBy(l => string.Concat(l.Split('\t')[..2]), StringComparer.OrdinalIgnoreCase).Where(g => g.Count() > 1)
        )
            Fault(
                Path.Combine(to, twins.Key),
                null,
                twins.Distinct().Count() == 1 || twins.Select(t => t.Split('\t')[0]).Distinct().Count() == 1
                    ? "two sources make this resource"
                    : "two resources differ only in case"
            );
    }

    /// <summary>Further keys of resources: a line each, with the key and the resource path.</summary>
    void AddAliases(List<string> lines)
    {
        string file = Path.Combine(from, Aliases);
        if (!File.Exists(file))
            return;
        // Taken before any alias is added, so an alias has to name a resource and not another
        // alias.
        var paths = lines.Select(l => l.Split('\t')[0]).ToHashSet();
        int number = 0;
        foreach (string line in File.ReadLines(file))
        {
            number++;
            string[] parts = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (parts.Length == 0 || line.StartsWith('#'))
                continue;
            if (parts.Length != 2)
                Fault(file, number, "an alias is a key and a resource path");
            else if (!paths.Contains(parts[1]))
                Fault(file, number, $"there is no resource '{parts[1]}'");
            else
                lines.Add($"{parts[0]}\talias\t\t{parts[1]}");
        }
    }

    /// <summary>What no source makes any more.</summary>
    void RemoveOld(List<string> lines)
    {
        // What the lines do not name is deleted, the old files of a failed job included, so the
        // target folder must hold nothing but the build's output. Full paths make both spellings
        // comparable.
        var kept = lines.Select(l => Path.GetFullPath(FileOf(l))).ToHashSet();
        foreach (string file in Directory.EnumerateFiles(to, "*", SearchOption.AllDirectories))
            if (!kept.Contains(Path.GetFullPath(file)) && Path.GetFileName(file) is not (Engine.ResourceRoot.CatalogueName or ".state"))
                File.Delete(file);
    }
}
