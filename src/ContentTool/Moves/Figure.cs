/*
 * Reads the nested objects of a character's template into a flat table, in which parts are found
 * by name and each knows its parent and its slash-joined path. The constructor starts at the
 * root's objects, and Add goes down through their children.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Corvel.ContentTool.Moves;

/// <summary>The parts of a character as its template places them.</summary>
sealed class Figure
{
    public sealed record Part(string Name, string Path, Part? Parent, Vector3 At, string Sprite);

    readonly Dictionary<string, Part> parts = [];

    public Figure(string template)
    {
        var root = XDocument.Load(template, LoadOptions.SetLineInfo).Root!;
        foreach (var e in root.Elements("object"))
            Add(e, "", null);
    }

    public IEnumerable<Part> Parts => parts.Values;
    public Part? this[string name] => parts.GetValueOrDefault(name);

    void Add(XElement e, string above, Part? parent)
    {
        string name = (string?)e.Attribute("name") ?? "";
        // Two numbers are the least that is accepted; a missing third means depth 0, so "3 4"
        // becomes (3, 4, 0).
        var at = ((string?)e.Attribute("at") ?? "0 0").Split(' ').Select(v => float.Parse(v, CultureInfo.InvariantCulture)).ToArray();
        var part = new Part(
            name,
            above + name,
            parent,
            new Vector3(at[0], at[1], at.Length > 2 ? at[2] : 0),
            (string?)e.Element("CorvelSprite")?.Attribute("_currentSprite") ?? ""
        );
        // Names are the keys regardless of depth: of two parts with the same name, the later one
        // is found.
        parts[name] = part;
        foreach (var child in e.Elements("object"))
            Add(child, part.Path + "/", part);
    }
}
