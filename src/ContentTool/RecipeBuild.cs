using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Corvel.ContentTool;

/// <summary>
/// Many dishes end alike, so their recipes say `&lt;steps of="Lunch" dish="Soup"/&gt;`. The game gets the steps of `XML/Steps/Lunch.xml`
/// in that place; an attribute that says `{dish}` there becomes "Soup", and one that says `{spoon?}` goes, as no spoon is given here.
/// </summary>
static partial class RecipeBuild
{
    public const string Recipes = "XML/Recipes/";
    public const string Steps = "XML/Steps/";
    const LoadOptions WithPlaces = LoadOptions.PreserveWhitespace | LoadOptions.SetLineInfo;

    [GeneratedRegex(@"^(?<recipe>XML/Recipes/\w+\.xml)\((?<line>\d+),(?<column>\d+)\): (?<what>.*)", RegexOptions.Singleline)]
    private static partial Regex FaultOfRecipe { get; }

    public static string[] Inputs(string file)
    {
        string shared = StepsFor(file);
        return Directory.Exists(shared) ? [file, .. Directory.GetFiles(shared).Order(StringComparer.Ordinal)] : [file];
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
        var recipe = XDocument.Load(file, WithPlaces);
        foreach (var place in recipe.Descendants("steps").Where(e => e.Attribute("of") is not null).ToArray())
            place.ReplaceWith(SharedSteps(place, StepsFor(file)));
        return recipe;
    }

    static XNode[] SharedSteps(XElement place, string folder)
    {
        string name = place.Attribute("of")!.Value;
        string file = Path.Combine(folder, name + ".xml");
        if (!File.Exists(file))
            throw Fault(place, $"there is no {Steps}{name}.xml");
        var steps = XDocument.Load(file, WithPlaces).Root!;
        FillIn(steps, place, name);
        foreach (var step in steps.Elements())
            step.AddAnnotation($"{Steps}{name}.xml");
        XNode[] nodes = [.. steps.Nodes()];
        steps.RemoveNodes(); // nodes that still had a parent would be copied, without their places
        return nodes;
    }

    /// <summary>Puts what the recipe gives into the attributes that ask for it.</summary>
    static void FillIn(XElement steps, XElement given, string name)
    {
        HashSet<string> asked = ["of"];
        foreach (var attribute in steps.Descendants().Attributes().ToArray())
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
                throw Fault(given, $"the steps of {name} need '{wanted}'");
        }
        if (given.Attributes().FirstOrDefault(a => !asked.Contains(a.Name.LocalName)) is { } unknown)
            throw Fault(unknown, $"the steps of {name} ask for no '{unknown.Name}'");
    }

    static XmlException Fault(IXmlLineInfo at, string what) => new(what, null, at.LineNumber, at.LinePosition);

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
        string file = source.AncestorsAndSelf().Select(e => e.Annotation<string>()).FirstOrDefault(f => f is not null) ?? recipe;
        var (line, column) = PlaceOf(source);
        return $"{file}({line},{column}): {found.Groups["what"].Value}{(file == recipe ? "" : $", for {recipe}")}";
    }

    static (int Line, int Column) PlaceOf(IXmlLineInfo element) => (element.LineNumber, element.LinePosition);
}
