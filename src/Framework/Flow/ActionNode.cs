/*
 * Holds one action of the flow: its key, the view it leads to, its flags and the parameters that
 * go with it. It is built from an XML element or straight from code, and both ways end with the
 * same defaults. The flags are fixed once it is built, while parameters can still be added.
 */
using System.Xml;

namespace Corvel.Flow;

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
        // Read writes only when the attribute parses, so a missing one leaves the field's initial
        // value: false here, but true for Reposition and Overlay.
        a.Read("loading", ref Loading);
        a.Read("reload", ref Reload);
        a.Read("popup", ref Popup);
        a.Read("reposition", ref Reposition);
        a.Read("overlay", ref Overlay);
        a.Read("queue", ref Queue);
        a.Read("unstackAllPopup", ref UnstackAllPopup);
        a.Read("unstackPreviousPopup", ref UnstackPreviousPopup);
        // Goes in before the document's parameters: the first value of a key holds, so none of
        // them can replace the action's own key.
        AddParameter(ActionParam, Key);
        ViewNode.ReadParameters(element, AddParameter);
    }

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
        // A second value for a key is logged and dropped.
        if (!Parameters.TryAdd(key, value))
            Log.Info("A parameter with the key " + key + " already exists in the action " + Key);
    }

    public object? GetParameter(string key) => Parameters.GetValueOrDefault(key);
}
