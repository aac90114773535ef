using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>One list of things in a tray.</summary>
public class BakingStepScrollData
{
    public readonly record struct sScrollItem(string m_ItemId);

    public const string DEFAULT_SCROLLDATA_PREFAB_PATH_SUFFIX = "DefaultScrollData";
    public const string DEFAULT_SCROLLITEM_PREFAB_SUFFIX = "DefaultScrollDataItem";
    public const string DEFAULT_CLEAR_SCROLLITEM_PREFAB_SUFFIX = "DefaultClear";
    public const string NAME_ATTRIBUTE_TAG = "name";
    public const string SPECIAL_ATTRIBUTE_TAG = "special";
    public const string USE_CLEAR_ITEM_TAG = "useClearItem";
    public const string CLEAR_ITEM_PREFAB_TAG = "clearItemPrefab";
    public const string ITEM_PREFAB_TAG = "itemPrefab";
    public const string SCROLL_DATA_PREFAB_TAG = "scrollDataPrefab";
    public const string SPRITE_ATLAS_ATTRIBUTE_TAG = "spriteAtlas";
    public const string SPACING_BETWEEN_ITEMS_TAG = "spacing";
    public const string CENTERED_TRAY_ITEMS_TAG = "centered";
    public const string HIGHLIGHT_ATTRIBUTE_TAG = "highlightSelected";
    public const string DefaultItemIdAttributeTag = "defaultHighlightedItemId";
    public const string LOAD_FROM_ITEMS_ADDED_IN_STEP_TAG = "loadFromItemsAddedInStep";
    public const string DefaultSelectedItemIDTag = "defaultSelectedItemID";
    public const string ELEMENT_SCROLLITEM = "ScrollItem";

    string m_ID = "";
    string m_ClearItemPrefab = DEFAULT_CLEAR_SCROLLITEM_PREFAB_SUFFIX;
    string m_ScrollItemPrefab = DEFAULT_SCROLLITEM_PREFAB_SUFFIX;
    string m_ScrollDataPrefab = DEFAULT_SCROLLDATA_PREFAB_PATH_SUFFIX;
    string m_IconAtlasPath = "";
    string m_LoadScrollDataFromItemsAddedInStep = "";
    bool m_UseClearItem;
    bool m_CenteredTrayItems = true;
    bool m_HighlightSelectedItem;
    float m_Spacing = 120;
    string? _defaultHighlightedItem;
    string? _defaultSelectedItemID;
    readonly List<sScrollItem> m_Items = [];

    public BakingStepScrollData(XElement element) => LoadScrollData(element);

    public string ID => m_ID;
    public bool UseClearItem => m_UseClearItem;
    public string ClearItemPrefab => m_ClearItemPrefab;
    public string ScrollItemPrefab => m_ScrollItemPrefab;
    public string ScrollDataPrefab => m_ScrollDataPrefab;
    public string IconAtlasPath => m_IconAtlasPath;
    public float Spacing => m_Spacing;
    public bool CenteredTrayItems => m_CenteredTrayItems;
    public bool HightlightSelectedItem => m_HighlightSelectedItem;
    public string? DefaultHighlightedItem => _defaultHighlightedItem;
    public List<sScrollItem> ScrollItems => m_Items;
    public string LoadScrollDataFromItemsAddedInStep => m_LoadScrollDataFromItemsAddedInStep;
    public string? DefaultSelectedItemID => _defaultSelectedItemID;

    protected virtual void LoadScrollData(XElement element)
    {
        LoadScrollAttributes(element);
        LoadScrollItems([.. element.Elements(ELEMENT_SCROLLITEM)]);
    }

    protected virtual void LoadScrollAttributes(XElement element)
    {
        m_ID = element.Text(NAME_ATTRIBUTE_TAG) ?? m_ID;
        m_UseClearItem = element.Flag(USE_CLEAR_ITEM_TAG, m_UseClearItem);
        m_ClearItemPrefab = element.Text(CLEAR_ITEM_PREFAB_TAG) ?? m_ClearItemPrefab;
        m_ScrollItemPrefab = element.Text(ITEM_PREFAB_TAG) ?? m_ScrollItemPrefab;
        m_ScrollDataPrefab = element.Text(SCROLL_DATA_PREFAB_TAG) ?? m_ScrollDataPrefab;
        m_IconAtlasPath = element.Text(SPRITE_ATLAS_ATTRIBUTE_TAG) ?? m_IconAtlasPath;
        m_Spacing = element.StrictNumber(SPACING_BETWEEN_ITEMS_TAG, m_Spacing);
        m_CenteredTrayItems = element.Flag(CENTERED_TRAY_ITEMS_TAG, m_CenteredTrayItems);
        m_HighlightSelectedItem = element.Flag(HIGHLIGHT_ATTRIBUTE_TAG, m_HighlightSelectedItem);
        _defaultHighlightedItem = element.Text(DefaultItemIdAttributeTag);
        m_LoadScrollDataFromItemsAddedInStep = element.Text(LOAD_FROM_ITEMS_ADDED_IN_STEP_TAG) ?? m_LoadScrollDataFromItemsAddedInStep;
        _defaultSelectedItemID = element.Text(DefaultSelectedItemIDTag);
    }

    protected virtual void LoadScrollItems(IReadOnlyList<XElement> elements)
    {
        foreach (var element in elements)
            if (element.Text(NAME_ATTRIBUTE_TAG) is { } name)
                m_Items.Add(new sScrollItem(name));
    }
}
