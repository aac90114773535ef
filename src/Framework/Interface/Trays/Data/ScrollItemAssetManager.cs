/*
 * Turns an item ID into a new object, either by copying the asset found under PrefabPath or by
 * asking the subscribers of OnLoadedDropItem.
 */
namespace Corvel.UI.Scrollers;

/// <summary>Makes what the child pulls out of a tray.</summary>
public class ScrollItemAssetManager : SingletonComponent<ScrollItemAssetManager>
{
    public delegate void OnLoadDropItemDelegate(string itemID, out SceneObject? dropItem);
    public event OnLoadDropItemDelegate? OnLoadedDropItem;
    public string PrefabPath = "";
    public bool UseDefaultLoadDropItem = true;

    public SceneObject? TemplateOf(string itemId) => PrefabPath.Length > 0 ? Assets.ByPath<SceneObject>(PrefabPath + "/" + itemId) : null;

    public virtual SceneObject? LoadDropItem(string itemId)
    {
        SceneObject? made = null;
        // Without subscribers the result stays null; with several, the last one's object is
        // returned.
        if (!UseDefaultLoadDropItem)
            OnLoadedDropItem?.Invoke(itemId, out made);
        else if (TemplateOf(itemId) is { } template)
            made = Copy(template);
        return made;
    }
}
