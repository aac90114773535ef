/*
 * Loads one scroll list of the current step's tray at a time, fills it with items and answers
 * questions about what is on show. InitTrayData takes the records from the step and loads the
 * first; SetScrollData switches to another. Both go through LoadScrollData, which removes the old
 * list, loads the new prefab, adds the clear, static and dynamic items and hands the result to the
 * scroll controller. The other methods work on whatever list m_ScrollData holds, and have to cope
 * with null while none is loaded.
 */
using System.Globalization;

namespace Corvel.QZB;

/// <summary>Fills the tray with what the step offers: things of its document, or what the child took in an earlier step.</summary>
public class BakingTrayDataController : Component
{
    public const string SCROLLDATA_PATH_PREFIX = "Tray/ScrollData/";
    public const string SCROLLITEM_PREFAB_PREFIX = "Tray/ScrollDataItem/";
    public const string SPRITE_DATA_PATH_PREFIX = "SpriteCollections/Tray/Icons/";
    public const string CLEAR_ID = "Clear";
    const float NoLimit = 1000;

    public ScrollItemController? m_ScrollItemController;
    public ScrollTouchController? m_ScrollTouchController;
    public Shader? m_ClippingShader;
    public ItemManager? m_ItemManager;
    int m_ScrollDataIndex;
    /// <summary>
    /// Null before the first load, after an unload and after a prefab that could not be loaded.
    /// </summary>
    ScrollData? m_ScrollData;
    SortedList<string, BakingStepScrollData> m_StepScrollDatas = [];
    float m_DefaultTraySpacing;
    /// <summary>
    /// Kept only to be reused: FindVisibleItem empties and refills it on each call.
    /// </summary>
    readonly List<ScrollDataItem> _visible = [];

    public ScrollData? CurrentScrollData => m_ScrollData;
    /// <summary>
    /// An index past the end, such as 0 on a step without lists, gives null. The index itself must
    /// be zero or more.
    /// </summary>
    public BakingStepScrollData? CurrentStepScrollData =>
        m_ScrollDataIndex < m_StepScrollDatas.Count ? m_StepScrollDatas.Values[m_ScrollDataIndex] : null;

    protected override void OnStart()
    {
        // A list may have been loaded before this component starts; its clipping is then set once
        // more.
        if (m_ScrollData != null)
            RefreshAssetClipping(m_ScrollData.Owner, true);
    }

    protected override void OnDestroyed()
    {
        // Only the references are dropped here. UnloadScrollData is what destroys a list and its
        // items.
        m_ScrollItemController = null;
        m_ScrollTouchController = null;
        m_ScrollData = null;
        m_ItemManager = null;
    }

    public virtual void InitTrayData()
    {
        // The records are shared with the step's tray data, not copied, so they must not be
        // changed from here. Without a step or tray the previous records stay, which at first is
        // an empty list.
        if (RecipeManager.Instance.GetCurrentRecipeStep()?.TrayData is { } tray)
            m_StepScrollDatas = tray.ScrollDatas;
        // Has to be read before the load below, which overwrites FixedPadding with the spacing of
        // the record.
        if (m_ScrollItemController != null)
            m_DefaultTraySpacing = m_ScrollItemController.FixedPadding;
        LoadScrollData(0);
        // LoadScrollData has already set this mark, but before it snapped to the default
        // selection; here it is set again after the snap.
        if (CurrentStepScrollData?.DefaultHighlightedItem is { } marked && m_ScrollData != null)
            m_ScrollData.HighlightItem(marked);
    }

    public virtual void SetScrollData(int index) => LoadScrollData(index);

    protected virtual void LoadScrollData(int index)
    {
        UnloadScrollData();
        // CurrentStepScrollData and the item loaders below all go through this index, so it is set
        // before any of them is asked. If it points past the end, the old list is gone and the
        // tray stays empty.
        m_ScrollDataIndex = index;
        if (CurrentStepScrollData is not { } record)
            return;
        // A spacing of 2 is taken as it is; 0 or less brings back the padding remembered by
        // InitTrayData, so the spacing of the previous list does not linger.
        m_ScrollItemController.Live?.FixedPadding = record.Spacing > 0 ? record.Spacing : m_DefaultTraySpacing;
        m_ScrollData = RecipeAssetsLoader.LoadAsset<ScrollData>(record.ScrollDataPrefab, SCROLLDATA_PATH_PREFIX);
        if (m_ScrollData == null)
        {
            Log.Error("Could not load ScrollData named : " + record.ScrollDataPrefab);
            return;
        }
        if (m_ItemManager != null)
        {
            // The manager gets the new list before it is registered, so it never observes this
            // tray while still holding the old one.
            m_ItemManager.ScrollData = m_ScrollData;
            m_ScrollItemController.Live?.RegisterObserver(m_ItemManager);
        }
        LoadScrollItems();
        // Comes after the items are loaded, because it walks the children of the list. Whatever is
        // put under the list later needs another call.
        RefreshAssetClipping(m_ScrollData.Owner, true);
        m_ScrollItemController.Live?.Owner.Active = true;
        m_ScrollTouchController.Live?.Owner.Active = true;
        m_ScrollData.Owner.MoveUnder(Owner);
        m_ScrollData.Initialization(true);
        if (m_ScrollItemController != null)
            (m_ScrollItemController.ScrollData, m_ScrollItemController.ForceAlignToCenter) = (m_ScrollData, record.CenteredTrayItems);
        if (m_ScrollData is BakingInGameScrollData own)
            own.HighlightSelectedItem = record.HightlightSelectedItem;
        // Goes straight to the list, whereas HighlightItem of this class first asks for the
        // HighlightSelectedItem flag set above.
        if (record.DefaultHighlightedItem is { } marked)
            m_ScrollData.HighlightItem(marked);
        // The controller was given the new list a few steps above, so this snap looks for the item
        // there.
        if (record.DefaultSelectedItemID is { } selected && m_ScrollItemController != null)
            m_ScrollItemController.SnapToItem(selected);
    }

    /// <summary>Offers only the rest.</summary>
    public void Hide(List<string> items)
    {
        // Only a BakingInGameScrollData can hide items. With another kind of list, or none, the
        // call is logged and changes nothing.
        if (m_ScrollData is not BakingInGameScrollData list)
        {
            Log.Error("InGameScrollData is null.", Owner);
            return;
        }
        // The names are replaced as a whole, so a caller passes all that shall be missing and not
        // just the new ones. The component list is then fed again before the scroll controller is
        // reset to it.
        list.HiddenItems = items;
        list.FeedComponentList();
        m_ScrollItemController.Live?.ResetScrollController();
    }

    /// <summary>Takes things away before the child's eyes. The others stay where they are: a hand may be on its way to them.</summary>
    public void LeaveOut(List<string> items)
    {
        // Unlike Hide, this neither feeds the list again nor resets the controller; it only
        // switches off the place around each picture.
        foreach (var (id, picture) in Shown)
        {
            if (!items.Contains(id))
                continue;
            TouchManager.Instance.CancelTouches(picture.Parent!); // a hand that rests there would pull it out unseen
            // Must come before the place is switched off, while the picture can still be seen.
            Moves.LeaveLook(picture.Parent!, picture.GetInChildren<TrayCard>()?.Get<CorvelSprite>(), picture.Get<CorvelSprite>());
            picture.Parent!.Active = false;
        }
    }

    /// <summary>What a finger reaches for in vain shakes its head.</summary>
    public void RefuseAt(Vector3 finger)
    {
        // The finger is tested against the collider of the place, but only the picture shakes, so
        // the area that can be touched keeps still.
        foreach (var (_, picture) in Shown)
            if (picture.Parent?.Get<Collider>() is { } place && DropZones.IsIn(place.Bounds, finger))
                Moves.Refuse(picture.Transform);
    }

    /// <summary>
    /// A lazy query, run anew by each loop: a place is tested when the loop reaches it. Places with
    /// an empty ID, without an item or with a picture that is not active in the scene are passed
    /// over.
    /// </summary>
    IEnumerable<(string Id, SceneObject Picture)> Shown =>
        from place in m_ScrollItemController.Live?.ItemContainers ?? []
        let container = place.Get<ItemContainer>()
        where container is { ItemID.Length: > 0, Item: { ActiveInScene: true } }
        select (container.ItemID, container.Item);

    protected virtual void UnloadScrollData()
    {
        if (m_ScrollItemController == null)
            return;
        // The controller lets go of the list before the objects it shows are destroyed.
        m_ScrollItemController.ClearScrollController();
        if (m_ScrollData == null)
            return;
        // The items are destroyed one by one besides the list's own object, so those that no
        // longer hang under it go too.
        foreach (var item in m_ScrollData.ComponentList)
            Destroy(item.Live?.Owner);
        Destroy(m_ScrollData.Owner);
        m_ScrollData = null;
    }

    protected virtual void LoadScrollItems()
    {
        // The order decides how the items come to lie under the list. Only the last loader feeds
        // the component list, so an override of it must still call FeedComponentList, or the clear
        // and static items are not collected either.
        LoadClearItem();
        LoadStaticScrollDataItems();
        LoadDynamicScrollDataItems();
    }

    protected virtual void LoadClearItem()
    {
        // Without the flag, or if the prefab does not load, the list simply has no clear item.
        // When made, it keeps the prefab's own picture, since it does not pass through UpdateItem.
        if (
            CurrentStepScrollData is not { UseClearItem: true } record
            || RecipeAssetsLoader.LoadAsset<ScrollDataItem>(record.ClearItemPrefab, SCROLLITEM_PREFAB_PREFIX) is not { } item
        )
            return;
        item.ItemID = CLEAR_ID;
        item.Owner.MoveUnder(m_ScrollData!.Owner);
    }

    protected virtual void LoadStaticScrollDataItems()
    {
        // A record may name no items of its own; the list then has what its prefab brings along.
        if (CurrentStepScrollData is not { ScrollItems.Count: > 0 } record)
            return;
        var atlas = LoadIconAtlas(record.IconAtlasPath);
        foreach (var item in record.ScrollItems)
            if (ScrollItemToScrollDataItem(item, record) is { } made)
                UpdateItem(made, atlas);
    }

    protected virtual void LoadDynamicScrollDataItems()
    {
        // Not null here, because LoadScrollData returns early without a record. The same holds for
        // m_ScrollData.
        var shown = CurrentStepScrollData!;
        // Each thing added in the named step is looked up in every list of that step's tray. One
        // that two of those lists contain therefore appears twice.
        if (
            shown.LoadScrollDataFromItemsAddedInStep.Length > 0
            && RecipeManager.Instance.Recipe?.GetRecipeStep(shown.LoadScrollDataFromItemsAddedInStep) is { } step
        )
            foreach (var (id, _) in step.AddedItems)
            foreach (var record in step.TrayData?.ScrollDatas.Values ?? [])
            {
                // The atlas named by the shown list wins; only if it names none is that of the
                // earlier list used.
                var atlas = LoadIconAtlas(shown.IconAtlasPath.Length > 0 ? shown.IconAtlasPath : record.IconAtlasPath);
                foreach (var item in LoadItemsOf(record, id))
                    UpdateItem(item, atlas);
            }
        // Runs even if no earlier step is named, since the clear and static items wait for it too.
        m_ScrollData!.FeedComponentList();
    }

    /// <summary>What the tray of another step has under a name.</summary>
    IEnumerable<ScrollDataItem> LoadItemsOf(BakingStepScrollData record, string id)
    {
        // The result is lazy: each item is made when the caller's loop reaches it. It must be
        // walked only once, as a second walk would load a second set of objects.
        if (record.ScrollItems.Count > 0)
            return record
                .ScrollItems.FindAll(item => item.m_ItemId == id)
                .Select(item => ScrollItemToScrollDataItem(item, record))
                .OfType<ScrollDataItem>();
        // A record without items keeps them in its prefab, so the whole list is loaded, the wanted
        // items are taken out and the rest is thrown away.
        if (
            record.ScrollDataPrefab.Length == 0
            || RecipeAssetsLoader.LoadAsset<ScrollData>(record.ScrollDataPrefab, SCROLLDATA_PATH_PREFIX) is not { } list
        )
            return [];
        list.FeedComponentList();
        var wanted = list.ComponentList.FindAll(item => item.ItemID == id);
        // They must be moved before the loaded list is destroyed, or they would go with it.
        foreach (var item in wanted)
            item.Owner.MoveUnder(m_ScrollData!.Owner);
        Destroy(list.Owner);
        return wanted;
    }

    protected virtual ScrollDataItem? ScrollItemToScrollDataItem(BakingStepScrollData.sScrollItem item, BakingStepScrollData record)
    {
        // A null makes the callers skip this item: the static loader tests for it, and LoadItemsOf
        // filters it out with OfType.
        if (RecipeAssetsLoader.LoadAsset<ScrollDataItem>(record.ScrollItemPrefab, SCROLLITEM_PREFAB_PREFIX) is not { } made)
            return null;
        made.Owner.MoveUnder(m_ScrollData!.Owner);
        made.ItemID = item.m_ItemId;
        // The fifth item with the ID "Cherry" is named "004_Cherry". An item from an earlier step
        // is numbered by its place in that step's record, so numbers can repeat within one list.
        made.Owner.Name = string.Format(CultureInfo.InvariantCulture, "{0:D3}_{1}", record.ScrollItems.IndexOf(item), item.m_ItemId);
        return made;
    }

    protected virtual void UpdateItem(ScrollDataItem item, CorvelSpriteAtlasData? atlas)
    {
        // The ID doubles as the name of the sprite in the atlas. Without an atlas the item keeps
        // the picture of its prefab.
        if (atlas != null && item.GetInChildren<CorvelSprite>(true) is { } sprite)
            sprite.SwitchCollectionAndSprite(atlas, item.ItemID);
    }

    protected virtual CorvelSpriteAtlasData? LoadIconAtlas(string suffix) =>
        suffix.Length == 0 ? null : Assets.ByPath<CorvelSpriteAtlasData>(SPRITE_DATA_PATH_PREFIX + suffix);

    /// <summary>Things are cut off at the tray's ends, unless they are in the child's hand.</summary>
    public virtual void RefreshAssetClipping(SceneObject? parentObject, bool active)
    {
        if (parentObject == null)
            return;
        bool isVertical = m_ScrollItemController is { IsVertical: true };
        // These wide limits stay, and cut nothing within them, if clipping is off or the
        // controller lacks one of its two points.
        float top = NoLimit;
        float bottom = -NoLimit;
        // The top always has to be the larger number. Vertically the tray begins at the top: begin
        // at 3 and end at -4 give 3 and -4. Horizontally it begins at the left, so the points
        // swap: begin at -5 and end at 5 give 5 and -5.
        if (active && m_ScrollItemController is { BeginClippingPoint: { } begin, EndClippingPoint: { } end })
            (top, bottom) = isVertical ? (begin.Position.Y, end.Position.Y) : (end.Position.X, begin.Position.X);
        foreach (var item in parentObject.GetAllInChildren<DraggableScrollDataItem>(true))
        {
            if (item.ToBeDisplayed?.Get<Renderer>()?.OwnMaterial is not { } material)
                continue;
            if (m_ClippingShader is not null && !ReferenceEquals(material.Shader, m_ClippingShader))
                material.Shader = m_ClippingShader;
            // Asked only after the shader was exchanged, because the shader decides which
            // properties the material has.
            if (!material.Has("_PositionTop") || !material.Has("_PositionBottom"))
                continue;
            material.SetFloat("_PositionTop", top);
            material.SetFloat("_PositionBottom", bottom);
        }
    }

    protected virtual bool IsScrollDataVisible(ScrollDataItem item)
    {
        if (
            item.ToBeDisplayed is not { ActiveInScene: true } shown
            || m_ScrollItemController is not { BeginClippingPoint: { } begin, EndClippingPoint: { } end } tray
        )
            return false;
        // Only the position of the thing counts, not its size: one that is half cut off is still
        // visible while its position lies between the points, borders included.
        var at = shown.Transform.Position;
        return tray.IsVertical ? at.Y <= begin.Position.Y && at.Y >= end.Position.Y : at.X >= begin.Position.X && at.X <= end.Position.X;
    }

    public ScrollDataItem? FindFirstVisibleItem() => m_ScrollData.Live?.ComponentList.Find(IsScrollDataVisible);

    /// <summary>One that the child can take without scrolling, and has not.</summary>
    ScrollDataItem? FindVisibleItem()
    {
        _visible.Clear();
        // Without a rewards service the question below yields null, which is not true, so no item
        // is held back as an unclaimed reward.
        var rewards = CoreServices.Get<IRewardsService>();
        if (m_ScrollData != null)
            foreach (var item in m_ScrollData.ComponentList)
                if (
                    item.ItemID != m_ScrollData.HighlightedItemId
                    && IsScrollDataVisible(item)
                    && rewards?.IsUnclaimedReward(item.ItemID) != true
                )
                    _visible.Add(item);
        return _visible.Count == 0 ? null : _visible[Random.Range(0, _visible.Count)];
    }

    /// <summary>The one that calls now. It does not beat beside a thing that is marked as chosen.</summary>
    public virtual ScrollDataItem? PulseRandomItem()
    {
        var item = FindVisibleItem();
        // The item is returned even if it does not pulse because another is highlighted. A caller
        // must not take the result as proof of a pulse.
        if (item is not null && string.IsNullOrEmpty(m_ScrollData!.HighlightedItemId))
            PulseItem(item.ItemID, true);
        return item;
    }

    public virtual void PulseItem(string itemId, bool stopOthers)
    {
        foreach (var item in m_ScrollData == null ? [] : m_ScrollData.ComponentList)
        {
            if (item.ToBeDisplayed?.GetInChildren<BakingPulseHint>(true) is not { } hint)
                continue;
            // An empty ID matches nothing: with stopOthers it stops all the hints, without it
            // nothing happens. PulseItem("Cherry", false) starts one hint and leaves the others as
            // they are.
            if (!string.IsNullOrEmpty(itemId) && item.ItemID == itemId)
                hint.StartPulsing(true, false);
            else if (stopOthers)
                hint.StopPulsing(false, false, null);
        }
    }

    public virtual void StopPulsingItems(bool forceStop, bool tapInput, SceneObject? container)
    {
        foreach (var item in m_ScrollData == null ? [] : m_ScrollData.ComponentList)
            item.ToBeDisplayed?.GetInChildren<BakingPulseHint>(true)?.StopPulsing(forceStop, tapInput, container);
    }

    public virtual void HighlightItem(string itemId)
    {
        // Does nothing unless the record of the loaded list allowed highlighting, which
        // LoadScrollData copied into this flag.
        if (m_ScrollData is BakingInGameScrollData { HighlightSelectedItem: true } list)
            list.HighlightItem(itemId);
    }

    public virtual void SetTopItem(string itemId)
    {
        if (m_ScrollData == null || m_ScrollItemController == null)
            return;
        // The controller is given the position in ComponentList. An unknown ID, or an item with
        // nothing to display, gives -1 and the tray stays where it is.
        int at = m_ScrollData.ComponentList.FindIndex(i => i.ToBeDisplayed != null && i.ItemID == itemId);
        if (at >= 0)
            m_ScrollItemController.SnapToItem(at);
    }
}
