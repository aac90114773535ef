using System.Xml;

namespace Corvel.Engine;

/// <summary>Faults in documents: the game logs each and goes on, the build collects them all and fails.</summary>
public static class Faults
{
    static Faults() => Statics.OnReset(() => Reported = null);

    /// <summary>Takes the finished lines in place of the log.</summary>
    public static Action<string>? Reported { get; set; }

    /// <summary>"FILE(line,column): WHAT"; the place comes from an element or attribute read with line numbers.</summary>
    public static void Report(string file, object? at, string what)
    {
        string place =
            at is IXmlLineInfo line && line.HasLineInfo() ? $"({line.LineNumber},{line.LinePosition})"
            : at is XmlException e ? $"({e.LineNumber},{e.LinePosition})"
            : "";
        string text = $"{file}{place}: {what}";
        if (Reported is { } collect)
            collect(text);
        else
            Log.Error(text);
    }
}
