/*
 * Opens a built resource folder and gathers what is wrong with it as sorted, distinct lines, from
 * which Run makes the error output and the exit code. Find ties both Log.Written and
 * Faults.Reported to one collector before it adds the root, so that errors logged while loading
 * and faults reported by the checks land in the same set. Layers, keys and texts are checked
 * first, then the root is loaded, and the content rules run last on what was loaded.
 */
using System.Diagnostics;
using System.Text.Json;
using System.Xml.Linq;

namespace Corvel.ContentTool;

/// <summary>Loads everything as the game does and lists all that is wrong.</summary>
static class ContentCheck
{
    const int LayerCount = 32;
    const int HubLayer = 31;

    /// <summary>Faults are named in the sources, if these are given, else in what was built.</summary>
    public static int Run(string folder, string? sources = null)
    {
        var time = Stopwatch.StartNew();
        // Find takes logged errors from Log.Written, so they still reach the fault list with the
        // console switched off.
        Log.ToConsole = false;
        var faults = Find(folder);
        foreach (string fault in faults)
            Console.Error.WriteLine(sources is null ? fault : RecipeBuild.AtItsSource(fault, sources));
        Console.WriteLine(
            $"{Assets.Roots[0].Files.DistinctBy(f => f.File).Count()} resources checked in {time.Elapsed.TotalSeconds:0.0} s, {faults.Count} faults"
        );
        // One fault is enough for exit code 1, which lets a calling script stop.
        return faults.Count > 0 ? 1 : 0;
    }

    /// <summary>The faults of a built resource root, by file. It opens the root and leaves it open.</summary>
    public static IReadOnlyCollection<string> Find(string folder)
    {
        // The set drops a fault reported twice, and ordinal order gives the same list under any
        // culture.
        SortedSet<string> faults = new(StringComparer.Ordinal);
        // With the separator at its end, cutting this out of a text leaves a relative path:
        // "/out/res/Clips/a.xml" becomes "Clips/a.xml".
        string home = Path.GetFullPath(folder) + Path.DirectorySeparatorChar;
        void Add(string text) => faults.Add(text.Replace(home, ""));
        Log.Written += (text, _, level) =>
        {
            if (level is LogLevel.Error or LogLevel.Exception)
                Add(text);
        };
        Faults.Reported = Add;

        Assets.AddRoot(folder);
        Scenes.Source = new SceneFiles();
        var root = Assets.Roots[^1];
        CheckLayers();
        CheckKeys(root);
        CheckTexts(root);
        Assets.LoadAll(root);
        foreach (var rule in ContentRules.All)
            try
            {
                // A rule that throws becomes a fault under its type's name, and the rules after it
                // still run.
                rule.Check(Add);
            }
            catch (Exception e)
            {
                Add($"{rule.GetType().Name}: {e.Message}");
            }
        return faults;
    }

    static void CheckLayers()
    {
        if (Assets.FileAt("layers", ".txt") is not { } file)
            return;
        ContentRules.ReadLayers();
        // Without TrimEnd a final line break would count as a line, and 32 layers would be taken
        // for 33.
        if (file.ReadText().TrimEnd().Split('\n').Length > LayerCount)
            Faults.Report(file.File, null, $"there are more than {LayerCount} layers");
        if (Layers.NameOf(HubLayer) != "CorvelNetworkHub")
            Faults.Report(file.File, null, $"layer {HubLayer} is not 'CorvelNetworkHub'");
    }

    static void CheckKeys(ResourceRoot root)
    {
        Dictionary<string, string> paths = [];
        foreach (var (key, _, path) in root.Aliases)
        {
            // The first path of a key is kept for comparison; the same key with the same path
            // again is no fault.
            if (!paths.TryAdd(key, path) && paths[key] != path)
                Faults.Report(key, null, $"this key leads to '{paths[key]}' and to '{path}'");
            if (!Assets.Exists(path) && !root.Provided.Exists(p => p.Key == path))
                Faults.Report(key, null, $"this key leads to '{path}', which is not there");
        }
    }

    /// <summary>Scenes, which are no resources by path, tags, and texts that only the game itself would find broken.</summary>
    static void CheckTexts(ResourceRoot root)
    {
        // "Untagged" is valid without being listed, and is the sole valid tag if there is no
        // tags.txt.
        string[] tags =
        [
            "Untagged",
            .. Assets.ByPath<TextAsset>("tags")?.Text.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                ?? [],
        ];
        foreach (var file in root.Files.DistinctBy(f => f.File))
            if (file.File.EndsWith(".json"))
                CheckJson(file);
            else if (file.File.EndsWith(".xml") && Documents.Parse(file.File, file.ReadText()) is { } document)
            {
                // Scenes and templates have their tags checked; other XML is merely parsed, and a
                // document that Parse gives as null is passed over.
                bool isScene = file.File.EndsWith(".scene.xml");
                if (isScene)
                    Documents.CheckScene(file.File, document);
                if (isScene || file.File.EndsWith(".template.xml"))
                    foreach (
                        var tag in document
                            .DescendantsAndSelf()
                            .Where(e => e.Name.LocalName is "object" or "copy" or "on")
                            .Attributes("tag")
                    )
                        if (!tags.Contains(tag.Value))
                            Faults.Report(file.File, tag, $"there is no tag '{tag.Value}' in tags.txt");
            }
    }

    static void CheckJson(AssetFile file)
    {
        try
        {
            JsonDocument.Parse(file.ReadText()).Dispose();
        }
        catch (JsonException e)
        {
            // JsonException counts lines and bytes from 0, hence the + 1. The message is cut
            // before its own position, which already stands in the place.
            Faults.Report($"{file.File}({e.LineNumber + 1},{e.BytePositionInLine + 1})", null, e.Message.Split(" LineNumber:")[0]);
        }
    }
}
