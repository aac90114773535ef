/*
 * Turns the tray element of a recipe step into two prefab names and a set of scroll list records.
 * All reading happens in the constructor: the attributes first, then one record for each
 * ScrollData child. Afterwards the getters only hand out what was read, and
 * BakingTrayDataController picks its lists from ScrollDatas by position.
 */
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The tray of a step as its document describes it.</summary>
public class BakingTrayData
{
    public const string DEFAULT_TRAY_PREFAB = "DefaultTray";
    public const string TAB_PREFAB_PATH = "Tray/ButtonGroup/";
    public const string PREFAB_PATH_ATTRIBUTE_TAG = "prefab";
    public const string TABS_PREFAB_ATTRIBUTE_TAG = "tabsPrefab";
    public const string ELEMENT_SCROLLDATA = "ScrollData";

    string m_TrayPrefabPath = DEFAULT_TRAY_PREFAB;
    string m_TrayTabsPrefabPath = "";
    readonly SortedList<string, BakingStepScrollData> m_ScrollDatas = new(TextOrder.Default);

    public BakingTrayData(XElement element) => LoadTrayData(element);

    public string TrayPrefabName => m_TrayPrefabPath;
    public string TrayTabsPrefabName => m_TrayTabsPrefabPath;

    /// <summary>The lists of the tray in the order of their names; the first one is the first tab.</summary>
    public SortedList<string, BakingStepScrollData> ScrollDatas => m_ScrollDatas;

    protected virtual void LoadTrayData(XElement element)
    {
        // The field initialisers run before the constructor body, so a null here leaves
        // "DefaultTray" and the empty tabs path standing.
        m_TrayPrefabPath = element.Text(PREFAB_PATH_ATTRIBUTE_TAG) ?? m_TrayPrefabPath;
        m_TrayTabsPrefabPath = element.Text(TABS_PREFAB_ATTRIBUTE_TAG) ?? m_TrayTabsPrefabPath;
        foreach (var list in element.Elements(ELEMENT_SCROLLDATA))
            LoadScrollData(list);
    }

    protected virtual void LoadScrollData(XElement element)
    {
        var list = new BakingStepScrollData(element);
        // Add throws if two lists of a tray have IDs that the comparer holds equal.
        m_ScrollDatas.Add(list.ID, list);
    }
}
