/*
 * Turns the XML flow documents into a graph of views and actions, and holds the depths that apply
 * to the whole flow. Initialize calls Load, which parses each document, reads the root's
 * attributes into static fields and builds the nodes; a ViewNode builds the actions nested in it.
 * LoadOverrides then replaces whole nodes by key, so it has to come after Load. Within the
 * ordinary documents the first node of a key stays, while for root attributes the last document
 * that sets one wins.
 */
using System.Globalization;
using System.Xml;

namespace Corvel.Flow;

public static class XmlAttributeCollectionExtensions
{
    /// <summary>
    /// A missing attribute gives null, which does not parse: the answer is false, and so is the
    /// result.
    /// </summary>
    public static bool TryParseBool(this XmlAttributeCollection self, string name, out bool result)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(name);
        return bool.TryParse(self[name]?.Value, out result);
    }

    public static bool TryParseFloat(
        this XmlAttributeCollection self,
        string name,
        NumberStyles style,
        IFormatProvider provider,
        out float result
    )
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(name);
        return float.TryParse(self[name]?.Value, style, provider, out result);
    }

    /// <summary>
    /// Leaves the value alone when the attribute is missing or does not parse. That is how the
    /// defaults of the nodes and of the flow hold: reposition="yes" leaves Reposition true.
    /// </summary>
    internal static void Read(this XmlAttributeCollection self, string name, ref bool value)
    {
        if (self.TryParseBool(name, out bool read))
            value = read;
    }

    internal static void Read(this XmlAttributeCollection self, string name, ref float value)
    {
        // The invariant culture makes "-2.9" read the same whatever the language of the device.
        if (self.TryParseFloat(name, NumberStyles.Any, CultureInfo.InvariantCulture, out float read))
            value = read;
    }

    /// <summary>
    /// A missing attribute and an empty one are the same to the callers.
    /// </summary>
    internal static string Text(this XmlAttributeCollection self, string name) => self[name]?.Value ?? "";
}

/// <summary>One step of navigation.</summary>
public sealed class ActionNode
{
    public const string ActionParam = "ACTION";
    public const string FromParam = "FROM";

    public ActionNode(XmlElement element)
    {
        var a = element.Attributes;
        Key = a.Text("key");
        View = a.Text("view");
        // The flags are passed by reference, which readonly fields allow only in a constructor.
        a.Read("loading", ref Loading);
        a.Read("reload", ref Reload);
        a.Read("popup", ref Popup);
        a.Read("reposition", ref Reposition);
        a.Read("overlay", ref Overlay);
        a.Read("queue", ref Queue);
        a.Read("unstackAllPopup", ref UnstackAllPopup);
        a.Read("unstackPreviousPopup", ref UnstackPreviousPopup);
        // Must come before the document's parameters. As the first value of a key holds, a
        // parameter named ACTION is logged and dropped.
        AddParameter(ActionParam, Key);
        ViewNode.ReadParameters(element, AddParameter);
    }

    /// <summary>
    /// For steps made in code. The defaults must agree with the initial values of the fields, which
    /// are what a document gets when it leaves a flag out.
    /// </summary>
    public ActionNode(
        string key,
        string view,
        bool loading = false,
        bool popup = false,
        bool reload = false,
        bool reposition = true,
        bool overlay = true,
        bool unstackAllPopup = false,
        bool unstackPreviousPopup = false,
        bool queue = false
    )
    {
        Key = key;
        View = view;
        Loading = loading;
        Popup = popup;
        Reload = reload;
        Reposition = reposition;
        Overlay = overlay;
        UnstackAllPopup = unstackAllPopup;
        UnstackPreviousPopup = unstackPreviousPopup;
        Queue = queue;
        AddParameter(ActionParam, key);
    }

    public readonly string Key;
    public readonly string View;
    public readonly bool Loading;
    public readonly bool Reload;
    public readonly bool Popup;
    public readonly bool Reposition = true;
    public readonly bool Overlay = true;
    public readonly bool UnstackAllPopup;
    public readonly bool UnstackPreviousPopup;
    public readonly bool Queue;
    public Dictionary<string, object?> Parameters { get; } = [];

    public void AddParameter(string key, object? value)
    {
        // Keeps the first value. To change one later, write to Parameters directly.
        if (!Parameters.TryAdd(key, value))
            Log.Info("A parameter with the key " + key + " already exists in the action " + Key);
    }

    public object? GetParameter(string key) => Parameters.GetValueOrDefault(key);
}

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
        // OverlayOffset can be null and so cannot be passed as a plain float; a local takes its
        // place. The initial 1 is what remains when the attribute is missing.
        float offset = OverlayOffset.Value;
        a.Read("overlayOffset", ref offset);
        OverlayOffset = offset;
        a.Read("trackTelemetry", ref TrackTelemetry);
        a.Read("clearActionQueue", ref ClearActionQueue);
        ReadParameters(element, AddParameter);
        // These belong to the view alone and do not enter the actions of the whole flow, so their
        // keys may repeat there.
        foreach (var action in element.ChildNodes.OfType<XmlElement>().Where(e => e.Name == "action"))
            AddAction(new ActionNode(action));
    }

    /// <summary>
    /// Only here can the overlay offset be null, as a document always gives a number. Parameters
    /// and actions start empty and are added afterwards.
    /// </summary>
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

    /// <summary>What telemetry calls it; a step names it after itself.</summary>
    public string ContextName;
    public string DefaultAction;
    public bool ExitsOnBack;
    public bool TrackTelemetry = true;
    public bool ClearActionQueue;
    public float? OverlayOffset = 1;
    public Dictionary<string, object?> Parameters { get; } = [];
    public Dictionary<string, ActionNode> Actions { get; } = [];

    /// <summary>
    /// Serves both kinds of node, each passing its own AddParameter, which settles duplicates.
    /// Values from a document are always strings, and a parameter without a key is passed over.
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

    public object? GetParameter(string key) => Parameters.GetValueOrDefault(key);

    public void AddAction(ActionNode action)
    {
        // The first action of a key stays, as with parameters.
        if (!Actions.TryAdd(action.Key, action))
            Log.Info("An action with the key " + action.Key + " already exists in the view " + Key);
    }

    public ActionNode? GetAction(string key) => Actions.GetValueOrDefault(key);
}

/// <summary>
/// The struct is readonly, but its two tables are not: Load fills them, and LoadOverrides may
/// change them afterwards.
/// </summary>
public readonly record struct FlowManagerXMLData(Dictionary<string, ViewNode> Views, Dictionary<string, ActionNode> FlowActions);

/// <summary>Depths and habits of the whole flow, from the root of its documents.</summary>
public sealed partial class FlowManager
{
    public const float LoadingDepth = -75;
    public const float PopupDepth = -3;
    public const float PopupDepthOffset = -1;
    public const float OverlayDepth = -2.9f;
    public const float OverlayOffset = 1;
    public const string ScriptName = "FlowManager";
    const string BasePath = "XML/Flow";

    /// <summary>
    /// From here on, what the documents' roots can change. The values are static, so they outlast a
    /// single FlowManager until they are reset.
    /// </summary>
    static bool s_clearActionQueue = true;
    static float s_loadingDepth = LoadingDepth;
    static float s_overlayDepth = OverlayDepth;
    static float s_overlayOffset;
    static float s_popupDepth = PopupDepth;
    static float s_popupDepthOffset = PopupDepthOffset;

    /// <summary>
    /// The reset repeats the initial values above. A new static setting needs its line in both
    /// places, or a value read earlier would survive the reset.
    /// </summary>
    static FlowManager() =>
        Statics.OnReset(() =>
        {
            s_clearActionQueue = true;
            s_loadingDepth = LoadingDepth;
            s_overlayDepth = OverlayDepth;
            s_overlayOffset = 0;
            s_popupDepth = PopupDepth;
            s_popupDepthOffset = PopupDepthOffset;
        });

    /// <summary>A document that is no good is left out, the others hold.</summary>
    public static FlowManagerXMLData Load(string path)
    {
        var data = new FlowManagerXMLData([], []);
        var documents = Assets.AllAt<TextAsset>(BasePath);
        // A path other than the base folder adds one more document at the end. Its actions and
        // views therefore lose against earlier ones of the same key, while its root attributes
        // win.
        if (path != BasePath)
        {
            if (Assets.ByPath<TextAsset>(path) is { } extra)
                documents.Add(extra);
            else
                Log.Error($"There is no flow document '{path}'.");
        }
        foreach (var text in documents)
        {
            // Passes over a document that did not parse, and one whose root is not named flow.
            if (Parse(text) is not { DocumentElement: { Name: "flow" } root } document)
                continue;
            var a = root.Attributes;
            // Each Read changes only what this root sets. With popupDepth="-5" in one document and
            // none in the next, -5 stays.
            a.Read("clearActionQueue", ref s_clearActionQueue);
            a.Read("loadingDepth", ref s_loadingDepth);
            a.Read("overlayDepth", ref s_overlayDepth);
            a.Read("overlayOffset", ref s_overlayOffset);
            a.Read("popupDepth", ref s_popupDepth);
            a.Read("popupDepthOffset", ref s_popupDepthOffset);
            foreach (var element in root.ChildNodes.OfType<XmlElement>().Where(e => e.Name == "action"))
            {
                var action = new ActionNode(element);
                if (!data.FlowActions.TryAdd(action.Key, action))
                    Zizorada.Log(ScriptName, "An action with the key " + action.Key + " already exists in the FlowManager");
            }
            ProcessXmlViewNodes(document, data.Views);
        }
        return data;
    }

    static XmlDocument? Parse(TextAsset text)
    {
        try
        {
            // Without a resolver the parser does not fetch external resources that a document
            // refers to.
            var document = new XmlDocument { XmlResolver = null };
            document.LoadXml(text.Text);
            return document;
        }
        catch (XmlException e)
        {
            Log.Error($"The flow document '{text.Path}' is no good: {e.Message}");
            return null;
        }
    }

    /// <summary>
    /// Adds to the table it is given and never replaces: a key that is there already keeps its
    /// view, with a warning. Views without a key are passed over.
    /// </summary>
    public static void ProcessXmlViewNodes(XmlDocument document, Dictionary<string, ViewNode> loadedViews)
    {
        foreach (var element in document.DocumentElement!.ChildNodes.OfType<XmlElement>().Where(e => e.Name == "view"))
        {
            string key = element.Attributes.Text("key");
            if (key.Length == 0)
                continue;
            if (loadedViews.ContainsKey(key))
                Zizorada.LogWarning(ScriptName, "A view with the key " + key + " already exists");
            else
                loadedViews[key] = new ViewNode(element);
        }
    }

    public static void LoadOverrides(string path, Dictionary<string, ViewNode> views, Dictionary<string, ActionNode> actions)
    {
        // Overrides are optional, so a missing or empty document ends this without a word; one
        // that does not parse is logged by Parse.
        if (Assets.ByPath<TextAsset>(path) is not { Text.Length: > 0 } text || Parse(text) is not { DocumentElement: { } root } document)
            return;
        // The new node replaces the old one whole, without merging. An override that leaves out
        // popup="true" gets an action that is no popup.
        foreach (var element in root.ChildNodes.OfType<XmlElement>().Where(e => e.Name == "action"))
            actions[element.Attributes.Text("key")] = new ActionNode(element);
        // The views are collected in a table of their own first, because ProcessXmlViewNodes would
        // refuse the keys that the flow already has.
        Dictionary<string, ViewNode> replacing = [];
        ProcessXmlViewNodes(document, replacing);
        foreach (var (key, view) in replacing)
            views[key] = view;
    }

    /// <summary>
    /// Each empty argument skips its step, so overrides can be laid over a graph that is already
    /// loaded, or the first view changed alone.
    /// </summary>
    public void Initialize(string path, string overridesPath, string initialViewKey)
    {
        if (!string.IsNullOrEmpty(path))
        {
            // The pattern always matches; it serves to name the result, whose actions the next
            // line takes.
            Views = Load(path) is var data ? data.Views : [];
            FlowActions = data.FlowActions;
            // A new graph starts with no action and no loading under way.
            _isTriggeringAction = _isLoading = false;
        }
        if (!string.IsNullOrEmpty(overridesPath))
            LoadOverrides(overridesPath, Views, FlowActions);
        if (!string.IsNullOrEmpty(initialViewKey))
            _initialViewKey = initialViewKey;
    }
}
