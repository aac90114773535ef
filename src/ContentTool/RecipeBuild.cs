using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Corvel.ContentTool;

/// <summary>
/// Many recipes say the same, so they bring it in: `&lt;Tray of="Plates"/&gt;` becomes the tray of `XML/Steps/Tray/Plates.xml`, and
/// `&lt;steps of="Lunch" dish="Soup"/&gt;` all steps of `XML/Steps/Lunch.xml`. An attribute that says `{dish}` there becomes "Soup",
/// and one that says `{spoon?}` goes, as no spoon is given here.
/// </summary>
static partial class RecipeBuild
{
    public const string Recipes = "XML/Recipes/";
    public const string Steps = "XML/Steps/";
    const LoadOptions WithPlaces = LoadOptions.PreserveWhitespace | LoadOptions.SetLineInfo;
    static readonly string[] s_shared = ["steps", "VoiceOvers", "Tray"]; // shared steps may bring in the other two

    [GeneratedRegex(@"^(?<recipe>XML/Recipes/\w+\.xml)\((?<line>\d+),(?<column>\d+)\): (?<what>.*)", RegexOptions.Singleline)]
    private static partial Regex FaultOfRecipe { get; }

    public static string[] Inputs(string file)
    {
        string shared = StepsFor(file);
        return Directory.Exists(shared)
            ? [file, .. Directory.GetFiles(shared, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal)]
            : [file];
    }

    public static (string, string, string) Write(string file, string to, string name)
    {
        string target = Path.Combine(to, name);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        File.WriteAllText(target, Text(file));
        return (name[..^4], ".xml", "");
    }

    /// <summary>The recipe as the game reads it.</summary>
    public static string Text(string file) => Read(file).ToString(SaveOptions.DisableFormatting);

    static string StepsFor(string recipe) => Path.GetFullPath(Path.Combine(Path.GetDirectoryName(recipe)!, "../Steps"));

    static XDocument Read(string file)
    {
        var recipe = Load(file);
        foreach (string part in s_shared)
        foreach (var place in recipe.Descendants(part).Where(e => e.Attribute("of") is not null).ToArray())
            place.ReplaceWith(Shared(place, StepsFor(file)));
        return recipe;
    }

    static XDocument Load(string file)
    {
        var document = XDocument.Load(file, WithPlaces);
        foreach (var element in document.Descendants())
            element.AddAnnotation(file); // it may go into a recipe
        return document;
    }

    static string FileOf(XElement element) => element.Annotation<string>()!;

    static XNode[] Shared(XElement place, string folder)
    {
        bool isSteps = place.Name == "steps";
        string name = (isSteps ? "" : place.Name + "/") + place.Attribute("of")!.Value + ".xml";
        string file = Path.Combine(folder, name);
        if (!File.Exists(file))
            throw new FaultInSource(place, $"there is no {Steps}{name}");
        var shared = Load(file).Root!;
        FillIn(shared, place, Steps + name);
        XNode[] nodes = isSteps ? [.. shared.Nodes()] : [shared];
        foreach (var node in nodes)
            node.Remove(); // nodes that still had a parent would be copied, without their places
        return nodes;
    }

    /// <summary>Puts what the recipe gives into the attributes that ask for it.</summary>
    static void FillIn(XElement shared, XElement given, string name)
    {
        HashSet<string> asked = ["of"];
        foreach (var attribute in shared.DescendantsAndSelf().Attributes().ToArray())
        {
            if (attribute.Value is not ['{', .. var wish, '}'])
                continue;
            string wanted = wish.TrimEnd('?');
            asked.Add(wanted);
            if (given.Attribute(wanted) is { } gift)
                attribute.Value = gift.Value;
            else if (wish != wanted)
                attribute.Remove();
            else
                throw new FaultInSource(given, $"{name} needs '{wanted}'");
        }
        if (given.Attributes().FirstOrDefault(a => !asked.Contains(a.Name.LocalName)) is { } unknown)
            throw new FaultInSource(unknown, $"{name} asks for no '{unknown.Name}'");
    }

    /// <summary>In the recipe or in what it brings in.</summary>
    public sealed class FaultInSource(XObject at, string what)
        : XmlException(what, null, ((IXmlLineInfo)at).LineNumber, ((IXmlLineInfo)at).LinePosition)
    {
        public string File { get; } = FileOf(at as XElement ?? at.Parent!);
    }

    /// <summary>A fault that was found in a built recipe, told with the place where its author wrote it.</summary>
    public static string AtItsSource(string fault, string from)
    {
        if (FaultOfRecipe.Match(fault) is not { Success: true } found)
            return fault;
        string recipe = found.Groups["recipe"].Value;
        var written = Read(Path.Combine(from, recipe));
        var built = XDocument.Parse(written.ToString(SaveOptions.DisableFormatting), LoadOptions.SetLineInfo);
        var at = (int.Parse(found.Groups["line"].Value), int.Parse(found.Groups["column"].Value));
        var source = written.Descendants().Zip(built.Descendants()).Last(pair => PlaceOf(pair.Second).CompareTo(at) <= 0).First;
        string file = Path.GetRelativePath(from, FileOf(source)).Replace('\\', '/');
        var (line, column) = PlaceOf(source);
        return $"{file}({line},{column}): {found.Groups["what"].Value}{(file == recipe ? "" : $", for {recipe}")}";
    }

    static (int Line, int Column) PlaceOf(IXmlLineInfo element) => (element.LineNumber, element.LinePosition);
}
