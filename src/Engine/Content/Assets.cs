using System.Collections.Concurrent;
using System.Xml;

namespace Corvel.Engine;

/// <summary>One file of a resource, and what the build noted of it.</summary>
public sealed record AssetFile(string Path, string File, IReadOnlyDictionary<string, string> Options)
{
    public static readonly IReadOnlyDictionary<string, string> NoOptions = new Dictionary<string, string>();

    public string Name => Path[(Path.LastIndexOf('/') + 1)..];
    public string ReadText() => System.IO.File.ReadAllText(File);
    public byte[] ReadBytes() => System.IO.File.ReadAllBytes(File);
    public bool Has(string option) => Options.TryGetValue(option, out string? value) && value == "true";
}

/// <summary>Faults in documents: the game logs each and goes on, the build collects them all and fails.</summary>
public static class Faults
{
    static Faults() => Statics.OnReset(() => Reported = null);

    /// <summary>Takes the finished lines in place of the log.</summary>
    public static Action<string>? Reported { get; set; }

    /// <summary>"FILE(line,column): WHAT"; the place comes from an element or attribute read with line numbers.</summary>
    public static void Report(string file, object? at, string what)
    {
        string place = at is IXmlLineInfo line && line.HasLineInfo() ? $"({line.LineNumber},{line.LinePosition})"
            : at is XmlException e ? $"({e.LineNumber},{e.LinePosition})" : "";
        string text = $"{file}{place}: {what}";
        if (Reported is { } collect) collect(text);
        else Log.Error(text);
    }
}

/// <summary>Resources by path: relative to a resource root, with "/", without ending, exact case.</summary>
public static partial class Assets
{
    sealed record Kind(string Ending, Type Type, Func<AssetFile, object?> Read);

    static readonly List<Kind> kinds = [];

    /// <summary>
    /// Each area registers its kinds once: what a file with that ending becomes. The reader answers none, and reports the fault,
    /// when the file is no good. Assets get their name and path afterwards.
    /// </summary>
    public static void Register<T>(string ending, Func<AssetFile, T?> read) where T : class => kinds.Add(new Kind(ending, typeof(T), read));
}
