/*
 * Describes one screen by its key, name, settings, parameters and actions, built either from an
 * XML element or directly in code. The XML constructor reads attributes over the field defaults,
 * then collects child elements through AddParameter and AddAction. Both dictionaries keep the
 * first entry for a key and log later ones.
 */
using System.Xml;

namespace Corvel.Flow;

/// <summary>One screen.</summary>
public sealed class ViewNode
{
    public ViewNode(XmlElement element)
    {
        var a = element.Attributes;
        Key = a.Text("key");
        Name = a.Text("name");
        DefaultAction = a.Text("defaultAction");
        ContextName = a.Text("contextName");
        a.Read("exitsOnBack", ref ExitsOnBack);
        // Read needs a plain float by reference, so the nullable field goes through a local. Its
        // initializer has already run, so Value is 1 here, and 1 remains if the attribute is
        // missing or unreadable.
        float offset = OverlayOffset.Value;
        a.Read("overlayOffset", ref offset);
        OverlayOffset = offset;
        a.Read("trackTelemetry", ref TrackTelemetry);
        a.Read("clearActionQueue", ref ClearActionQueue);
        ReadParameters(element, AddParameter);
        foreach (var action in element.ChildNodes.OfType<XmlElement>().Where(e => e.Name == "action"))
            AddAction(new ActionNode(action));
    }

    public ViewNode(
        string key,
        string name,
        float? overlayOffset = 1,
        bool exitOnBack = false,
        string contextName = "",
        bool trackTelemetry = true
    )
    {
        Key = key;
        Name = name;
        OverlayOffset = overlayOffset;
        ExitsOnBack = exitOnBack;
        ContextName = contextName;
        TrackTelemetry = trackTelemetry;
        DefaultAction = "";
    }

    public readonly string Key;
    public readonly string Name;

    /// <summary>The name in telemetry. A recipe step puts its own there.</summary>
    public string ContextName;
    public string DefaultAction;
    public bool ExitsOnBack;
    public bool TrackTelemetry = true;
    public bool ClearActionQueue;
    public float? OverlayOffset = 1;
    public Dictionary<string, object?> Parameters { get; } = [];
    public Dictionary<string, ActionNode> Actions { get; } = [];

    /// <summary>
    /// Looks at direct children alone and skips a parameter whose key is missing or empty. Values
    /// arrive as strings, so the text 2 becomes "2", not a number.
    /// </summary>
    internal static void ReadParameters(XmlElement element, Action<string, object?> add)
    {
        foreach (var parameter in element.ChildNodes.OfType<XmlElement>())
            if (parameter.Name == "parameter" && parameter.Attributes.Text("key") is { Length: > 0 } key)
                add(key, parameter.InnerText);
    }

    public void AddParameter(string key, object? value)
    {
        if (!Parameters.TryAdd(key, value))
            Log.Info("A parameter with the key " + key + " already exists in the action " + Key);
    }

    /// <summary>
    /// Null means either that the key is missing or that null was stored under it.
    /// </summary>
    public object? GetParameter(string key) => Parameters.GetValueOrDefault(key);

    public void AddAction(ActionNode action)
    {
        if (!Actions.TryAdd(action.Key, action))
            Log.Info("An action with the key " + action.Key + " already exists in the view " + Key);
    }

    public ActionNode? GetAction(string key) => Actions.GetValueOrDefault(key);
}
