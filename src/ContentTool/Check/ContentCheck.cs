/*
 * Loads the documents of a folder through the engine, gathers what it reports, then runs the
 * content rules and prints the faults. The loaded objects are dropped: what counts is the text
 * that the handlers on Log and Faults catch meanwhile, so both are set before the loop. The sorted
 * set drops repeated texts and lists the same faults in the same order.
 */
using System.Diagnostics;
using Corvel.Engine;

namespace Corvel.ContentTool;

/// <summary>Loads every document as the game does and lists all that is wrong.</summary>
static class ContentCheck
{
    public static int Run(string folder)
    {
        var time = Stopwatch.StartNew();
        SortedSet<string> faults = new(StringComparer.Ordinal);
        Log.ToConsole = false;
        Log.Written += (text, _, level) => { if (level is LogLevel.Error or LogLevel.Exception) faults.Add(text); };
        Assets.AddRoot(folder);
        ContentRules.ReadLayers();
        Faults.Reported = text => faults.Add(Path.GetRelativePath(folder, text));
        int count = 0;
        foreach (var root in Assets.Roots)
            foreach (var file in root.Files.DistinctBy(f => f.File).OrderBy(f => f.File, StringComparer.Ordinal))
            {
                // Other kinds of files count too, though the branches below load nothing for them.
                count++;
                if (file.File.EndsWith(".scene.xml"))
                {
                    if (Documents.Parse(file.File, file.ReadText()) is { } e) Documents.CheckScene(file.File, e);
                }
                else if (file.File.EndsWith(".template.xml")) Assets.ByPath<SceneObject>(Clean(file.File, ".template.xml"));
                else if (file.File.EndsWith(".asset.xml")) Assets.ByPath<DataAsset>(Clean(file.File, ".asset.xml"));
                else if (file.File.EndsWith(".material.xml")) Assets.ByPath<Material>(Clean(file.File, ".material.xml"));
                else if (file.File.EndsWith(".clip.xml")) Assets.ByPath<Clip>(Clean(file.File, ".clip.xml"));
                else if (file.File.EndsWith(".states.xml")) Assets.ByPath<StateGraph>(Clean(file.File, ".states.xml"));
            }
        foreach (var check in ContentRules.All) check.Check(text => faults.Add(text));
        foreach (string fault in faults) Console.Error.WriteLine(fault);
        Console.WriteLine($"{count} resources checked in {time.Elapsed.TotalSeconds:0.0} s, {faults.Count} faults");
        return faults.Count > 0 ? 1 : 0;

        // Resource paths have forward slashes and no ending: Sprites/ui.template.xml below the
        // folder becomes Sprites/ui.
        string Clean(string file, string ending) => Path.GetRelativePath(folder, file).Replace('\\', '/')[..^ending.Length];
    }
}
