/*
 * Builds the graph of views and actions from XML documents whose root is "flow". Initialize calls
 * Load for the base graph and then LoadOverrides on top of it. In Load the first entry of a key
 * stays, whereas overrides replace what is there. The depths and the queue habit are static, so
 * they are shared by the documents and outlast a single load.
 */
using System.Xml;

namespace Corvel.Flow;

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
    /// When true, CheckForQueuedActions throws away whatever is still waiting after the due actions
    /// have run, whatever the current view's node says.
    /// </summary>
    static bool s_clearActionQueue = true;
    static float s_loadingDepth = LoadingDepth;
    static float s_overlayDepth = OverlayDepth;
    /// <summary>
    /// Zero means no offset: the overlay then lies at s_overlayDepth unless the view's node brings
    /// its own.
    /// </summary>
    static float s_overlayOffset;
    static float s_popupDepth = PopupDepth;
    static float s_popupDepthOffset = PopupDepthOffset;

    /// <summary>A document that is no good is left out, the others hold.</summary>
    public static FlowManagerXMLData Load(string path)
    {
        var data = new FlowManagerXMLData([], []);
        var documents = Assets.AllAt<TextAsset>(BasePath);
        // The documents under BasePath are read in any case; another path adds one more. If that
        // one is missing, an error is logged and the rest still load.
        if (path != BasePath)
        {
            if (Assets.ByPath<TextAsset>(path) is { } extra)
                documents.Add(extra);
            else
                Log.Error($"There is no flow document '{path}'.");
        }
        foreach (var text in documents)
        {
            if (Parse(text) is not { DocumentElement: { Name: "flow" } root } document)
                continue;
            var a = root.Attributes;
            // Read in the order of the documents into the same fields, so a later document can
            // overwrite what an earlier one set.
            a.Read("clearActionQueue", ref s_clearActionQueue);
            a.Read("loadingDepth", ref s_loadingDepth);
            a.Read("overlayDepth", ref s_overlayDepth);
            a.Read("overlayOffset", ref s_overlayOffset);
            a.Read("popupDepth", ref s_popupDepth);
            a.Read("popupDepthOffset", ref s_popupDepthOffset);
            foreach (var element in root.ChildNodes.OfType<XmlElement>().Where(e => e.Name == "action"))
            {
                var action = new ActionNode(element);
                // The data is shared by the documents, so a key also counts as taken when an
                // earlier document used it.
                if (!data.FlowActions.TryAdd(action.Key, action))
                    Zizorada.Log(ScriptName, "An action with the key " + action.Key + " already exists in the FlowManager");
            }
            ProcessXmlViewNodes(document, data.Views);
        }
        return data;
    }

    /// <summary>
    /// Returns null for malformed XML after logging it. Other exceptions reach the caller.
    /// </summary>
    static XmlDocument? Parse(TextAsset text)
    {
        try
        {
            // Without a resolver, external DTDs and entities are not fetched.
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

    public static void ProcessXmlViewNodes(XmlDocument document, Dictionary<string, ViewNode> loadedViews)
    {
        foreach (var element in document.DocumentElement!.ChildNodes.OfType<XmlElement>().Where(e => e.Name == "view"))
        {
            string key = element.Attributes.Text("key");
            // A view without a key could not be reached through the dictionary and is skipped
            // without a log entry.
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
        // A missing, empty or unreadable document, or one with another root, leaves both
        // dictionaries as they were.
        if (
            Assets.ByPath<TextAsset>(path) is not { Text.Length: > 0 } text
            || Parse(text) is not { DocumentElement: { Name: "flow" } root } document
        )
            return;
        foreach (var element in root.ChildNodes.OfType<XmlElement>().Where(e => e.Name == "action"))
            actions[element.Attributes.Text("key")] = new ActionNode(element);
        // Read apart first, because ProcessXmlViewNodes would keep the existing view of the same
        // key. Each override then replaces the whole node; nothing is merged.
        Dictionary<string, ViewNode> replacing = [];
        ProcessXmlViewNodes(document, replacing);
        foreach (var (key, view) in replacing)
            views[key] = view;
    }

    /// <summary>
    /// An empty argument leaves its part alone, which lets LaunchFromScene start a view on the
    /// graph that is already loaded.
    /// </summary>
    public void Initialize(string path, string overridesPath, string initialViewKey)
    {
        if (!string.IsNullOrEmpty(path))
        {
            Views = Load(path) is var data ? data.Views : [];
            FlowActions = data.FlowActions;
            // A change still under way belongs to the old graph and must not keep the flow busy.
            _change = null;
        }
        if (!string.IsNullOrEmpty(overridesPath))
            LoadOverrides(overridesPath, Views, FlowActions);
        if (!string.IsNullOrEmpty(initialViewKey))
            _initialViewKey = initialViewKey;
    }
}
