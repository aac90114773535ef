/*
 * Checks the flow documents without building the flow. Read parses each one, checks the attributes
 * of its elements and files its top-level actions and views by key. Only then are the references
 * between them followed, since an action may name a view of another document. Faults go to the
 * callback with document, line and column.
 */
using System.Xml;
using System.Xml.Linq;

namespace Corvel.Flow;

/// <summary>Ways that lead nowhere, and flags that the flow would silently ignore.</summary>
public sealed class FlowCheck : IContentCheck
{
    /// <summary>
    /// These four lists match what ActionNode and ViewNode read. An attribute added there must be
    /// added here too, or it is reported as unknown.
    /// </summary>
    static readonly string[] s_actionFlags =
    [
        "loading",
        "reload",
        "popup",
        "reposition",
        "overlay",
        "queue",
        "unstackAllPopup",
        "unstackPreviousPopup",
    ];
    static readonly string[] s_viewFlags = ["exitsOnBack", "trackTelemetry", "clearActionQueue"];
    static readonly string[] s_actionTexts = ["key", "view"];
    /// <summary>
    /// The overlayOffset is a number, but here only its name is checked.
    /// </summary>
    static readonly string[] s_viewTexts = ["key", "name", "defaultAction", "contextName", "overlayOffset"];

    readonly Dictionary<string, XElement> _actions = [];
    readonly Dictionary<string, XElement> _views = [];
    Action<string> _fault = _ => { };

    /// <summary>
    /// An instance serves one run: the tables keep their entries, and a second run would find keys
    /// defined twice.
    /// </summary>
    public void Check(Action<string> fault)
    {
        _fault = fault;
        foreach (var text in Assets.AllAt<TextAsset>("XML/Flow"))
            Read(text, false);
        // Comes after the other documents because its entries replace theirs, so the checks below
        // see the flow as the overrides leave it.
        if (Assets.ByPath<TextAsset>("XML/FlowOverrides") is { Text.Length: > 0 } overrides)
            Read(overrides, true);
        foreach (var action in _actions.Values)
            CheckAction(action);
        foreach (var view in _views.Values)
            CheckView(view);
    }

    void Report(XElement at, string what)
    {
        // The line numbers are there only because Read parses with SetLineInfo, and the document's
        // name because Read attaches it as an annotation.
        IXmlLineInfo place = at;
        _fault($"{at.Document!.Annotation<string>()}({place.LineNumber},{place.LinePosition}): {what}");
    }

    static string Text(XElement element, string name) => element.Attribute(name)?.Value ?? "";

    /// <summary>
    /// A missing flag counts as not set, even one that ActionNode takes as true by default.
    /// </summary>
    static bool IsSet(XElement element, string name) => bool.TryParse(Text(element, name), out bool value) && value;

    void Read(TextAsset text, bool replaces)
    {
        XDocument document;
        try
        {
            document = XDocument.Parse(text.Text, LoadOptions.SetLineInfo);
        }
        catch (XmlException)
        {
            return; // reported where all documents are read
        }
        document.AddAnnotation(text.Path + ".xml");
        // Descendants also reaches the actions inside views; the loop after this one files only
        // the children of the root.
        foreach (var element in document.Descendants())
            if (element.Name == "action")
                CheckAttributes(element, s_actionFlags, s_actionTexts);
            else if (element.Name == "view")
                CheckAttributes(element, s_viewFlags, s_viewTexts);
        foreach (var element in document.Root!.Elements())
        {
            if (
                (
                    element.Name == "action" ? _actions
                    : element.Name == "view" ? _views
                    : null
                )
                is not { } table
            )
                continue;
            string key = Text(element, "key");
            if (key.Length == 0)
                Report(element, "the key is missing");
            else if (replaces)
                table[key] = element;
            else if (!table.TryAdd(key, element))
                Report(element, $"{key} is defined twice");
        }
    }

    void CheckAttributes(XElement element, string[] flags, string[] texts)
    {
        foreach (var attribute in element.Attributes())
        {
            string name = attribute.Name.LocalName;
            // An unknown name is reported as such, and only a known flag has its value parsed:
            // popup="yes" is a fault, key="yes" is not.
            if (!flags.Contains(name) && !texts.Contains(name))
                Report(element, $"there is no attribute {name}");
            else if (flags.Contains(name) && !bool.TryParse(attribute.Value, out _))
                Report(element, $"{name}=\"{attribute.Value}\" is neither true nor false");
        }
    }

    void CheckAction(XElement action)
    {
        string key = Text(action, "key");
        string view = Text(action, "view");
        if (view.Length > 0 && !_views.ContainsKey(view))
            Report(action, $"there is no view {view}");
        // Finds the first flag set on an action without a view. The overlay flag is exempt.
        if (view.Length == 0 && s_actionFlags.FirstOrDefault(f => f != "overlay" && IsSet(action, f)) is { } flag)
            Report(action, $"{flag} needs a view to go to");
        // GO_TO_MIX_RECIPE_STEP, for example, must have both flags written as true.
        if (
            key.StartsWith("GO_TO_", StringComparison.Ordinal)
            && key.EndsWith("_RECIPE_STEP", StringComparison.Ordinal)
            && !(IsSet(action, "loading") && IsSet(action, "reload"))
        )
            Report(action, "a step needs loading and reload, or two of one kind cannot follow each other");
    }

    void CheckView(XElement view)
    {
        if (Text(view, "name").Length == 0)
            Report(view, "the view has no scene");
        var own = view.Elements("action").ToList();
        // A parameter counts as naming an action when its key contains ACTION in capitals; the
        // default action is checked along with them.
        var named = view.Elements("parameter")
            .Where(p => Text(p, "key").Contains("ACTION", StringComparison.Ordinal))
            .Select(p => p.Value)
            .Prepend(Text(view, "defaultAction"));
        // An action may be defined for the whole flow or inside this view. Those of another view
        // do not count.
        foreach (string action in named)
            if (action.Length > 0 && !_actions.ContainsKey(action) && !own.Exists(a => Text(a, "key") == action))
                Report(view, $"there is no action {action}");
        // Actions inside a view are not in the table that Check goes through, so they are checked
        // here.
        own.ForEach(CheckAction);
    }
}
