/*
 * Lists the scenes found in the resource roots once, at construction, and reads them by name.
 * `Prepare` may start parsing a scene on a worker ahead of time; `Read` then takes that result, or
 * parses on the spot, and builds the scene from it.
 */
using System.Collections.Concurrent;
using System.Xml.Linq;

namespace Corvel.Engine;

/// <summary>The scenes of the resource roots: "Scenes/NAME.scene.xml". "Initialization" is the first.</summary>
public sealed class SceneFiles : ISceneSource
{
    const string Ending = ".scene.xml";
    const string First = "Initialization";

    readonly ConcurrentDictionary<string, Task<XElement?>> ahead = [];
    readonly List<string> names;

    public SceneFiles()
    {
        // `At` also yields "a.scene" for "a.scene.xml"; the ending check drops it and keeps "a". A
        // name present in several roots is listed once.
        names =
        [
            .. Assets
                .Roots.SelectMany(r => r.At("Scenes"))
                .Select(p => p["Scenes/".Length..])
                .Where(n => Assets.FileAt("Scenes/" + n, Ending) is not null)
                .Distinct(),
        ];
        names.Sort(
            (a, b) =>
                a == First ? (b == First ? 0 : -1)
                : b == First ? 1
                : string.CompareOrdinal(a, b)
        );
    }

    public IReadOnlyList<string> Names => names;

    public Task? Prepare(string name) =>
        Assets.FileAt("Scenes/" + name, Ending) is { } file
            ? ahead.GetOrAdd(name, _ => Workers.Run(() => Documents.Parse(file.File, file.ReadText())))
            : null;

    public SceneObject? Read(string name)
    {
        if (Assets.FileAt("Scenes/" + name, Ending) is not { } file)
            return null;
        // Removing the task makes each preparation serve one read; a later read parses again. An
        // unfinished task blocks here until it is done.
        var root = ahead.TryRemove(name, out var task) ? task.Result : Documents.Parse(file.File, file.ReadText());
        return root is null ? null : Documents.ReadScene(file.File, root, name);
    }
}
