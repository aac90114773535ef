namespace Corvel.QZB;

/// <summary>Names what it makes like the thing itself: stickers and food are found by it.</summary>
public class LunchboxScrollItemAssetManager : ScrollItemAssetManager
{
    protected override void OnStart()
    {
        base.OnStart();
        OnLoadedDropItem += OnLoadDropItem;
    }

    protected override void OnDestroyed()
    {
        OnLoadedDropItem -= OnLoadDropItem;
        base.OnDestroyed();
    }

    void OnLoadDropItem(string itemId, out SceneObject? dropItem)
    {
        dropItem = TemplateOf(itemId) is { } template ? Copy(template) : null;
        dropItem?.Name = itemId;
    }
}
