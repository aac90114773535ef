namespace Corvel.QZB;

/// <summary>
/// The finished lunchboxes, from 0 on. Gaps (somebody took pictures away, a kill while they moved up) are closed at the start. The
/// shelf lets go of the oldest when there are more than it has places.
/// </summary>
public sealed class GalleryItemManager
{
    const int Places = 8;

    static GalleryItemManager? m_Instance;

    static GalleryItemManager() =>
        Statics.OnReset(() =>
        {
            m_Instance?.FinishSaving();
            m_Instance = null;
        });

    readonly List<GalleryItemData> m_GalleryItemsData = [];
    Task<bool>? m_Saving;
    Exception? m_Refusal;

    GalleryItemManager() => Load();

    public static GalleryItemManager Instance => m_Instance ??= new GalleryItemManager();
    public static bool IsInstanceNull => m_Instance is null;
    public static GalleryItemManager? Present => m_Instance;

    public IReadOnlyList<GalleryItemData> GalleryItems
    {
        get
        {
            FinishSaving();
            return m_GalleryItemsData;
        }
    }

    public int GetNbTotalItems() => Places;

    public void GetNbTotalItems(out int count) => count = Places;

    public GalleryItemData? GetGalleryItem(int itemIndex) =>
        (uint)itemIndex < (uint)GalleryItems.Count ? m_GalleryItemsData[itemIndex] : null;

    /// <summary>The one that goes to school: chosen on the shelf, else the newest.</summary>
    public int PackedIndex => RecipeManager.m_GalleryItemIndex < 0 ? GalleryItems.Count - 1 : RecipeManager.m_GalleryItemIndex;

    void Load()
    {
        m_GalleryItemsData.AddRange(GalleryItemData.FindAll());
        ReorderItems();
        ReplaceLostNames();
    }

    /// <summary>What was made on a lunchbox whose shape nobody knows any more is still there: it goes onto a plain one.</summary>
    void ReplaceLostNames()
    {
        try
        {
            foreach (var item in m_GalleryItemsData)
                if (string.IsNullOrEmpty(item.ShapeID))
                    item.SaveData(LunchboxBuilder.DefaultShape);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"A lunchbox stays without a shape: {e.Message}");
        }
    }

    /// <summary>Says so when the disk has refused a lunchbox since the last time. False when there is nothing to say.</summary>
    public bool TellOfRefusal()
    {
        FinishSaving();
        if (m_Refusal is not { } refusal)
            return false;
        m_Refusal = null;
        GenericFunctions.ShowMessageBox(SafeFile.IsFull(refusal) ? GameConstants.NO_MEMORY_KEY : GameConstants.LOCKED_FOLDER_KEY, "");
        return true;
    }

    /// <summary>False when the disk refuses; nothing half written is left then.</summary>
    public bool AddToGallery(Texture? thumbnail, Dictionary<string, object?> parameters)
    {
        int place = m_GalleryItemsData.Count == 0 ? 0 : m_GalleryItemsData[^1].ItemIndex + 1; // those before may not have moved up yet
        try
        {
            m_GalleryItemsData.Add(new GalleryItemData(place, thumbnail, parameters));
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The lunchbox was not kept: {e.Message}");
            m_Refusal = e;
            try
            {
                new GalleryItemData(place).DeleteItem();
            }
            catch (Exception again) when (again is IOException or UnauthorizedAccessException) { } // the next one takes the place
            return false;
        }
    }

    public bool SaveLunchboxPhotosToGallery(
        string? shapeIndex,
        Texture? thumbnail,
        Texture? highResTexture,
        Texture? thumbnailStickers,
        Texture? highRestTextureStickers,
        Texture? highResGlitter
    )
    {
        FinishSaving();
        return Save(shapeIndex, thumbnail, highResTexture, thumbnailStickers, highRestTextureStickers, highResGlitter);
    }

    bool Save(
        string? shapeIndex,
        Texture? thumbnail,
        Texture? highResTexture,
        Texture? thumbnailStickers,
        Texture? highRestTextureStickers,
        Texture? highResGlitter
    )
    {
        if (
            string.IsNullOrEmpty(shapeIndex)
            || thumbnail == null
            || highResTexture == null
            || thumbnailStickers == null
            || highRestTextureStickers == null
            || highResGlitter == null
        )
            return false;
        return AddToGallery(
            thumbnail,
            new()
            {
                [GalleryItemData.LUNCHBOX_SHAPE_KEY] = shapeIndex,
                [GalleryItemData.HIGH_RES_TEXTURE_KEY] = highResTexture,
                [GalleryItemData.HIGH_RES_TEXTURE_STICKER_KEY] = highRestTextureStickers,
                [GalleryItemData.THUMBNAIL_TEXTURE_STICKER_KEY] = thumbnailStickers,
                [GalleryItemData.HIGH_RES_GLITTER_KEY] = highResGlitter,
            }
        );
    }

    /// <summary>The same on another thread: six pictures take a while. Who asks for the lunchboxes before it is done waits for it.</summary>
    public void SaveLunchboxPhotosLater(
        string? shapeIndex,
        Texture? thumbnail,
        Texture? highResTexture,
        Texture? thumbnailStickers,
        Texture? highRestTextureStickers,
        Texture? highResGlitter
    )
    {
        FinishSaving();
        App.Quitting -= FinishSaving;
        App.Quitting += FinishSaving;
        Texture?[] pictures = [thumbnail, highResTexture, thumbnailStickers, highRestTextureStickers, highResGlitter];
        for (int i = 0; i < pictures.Length; i++)
            if (pictures[i] is { IsDestroyed: false } given)
                pictures[i] = new Texture(given.PixelWidth, given.PixelHeight, given.Pixels); // outlives the given one
        m_Saving = Task.Run(() => Save(shapeIndex, pictures[0], pictures[1], pictures[2], pictures[3], pictures[4]));
    }

    void FinishSaving()
    {
        var saving = m_Saving;
        m_Saving = null;
        saving?.GetAwaiter().GetResult();
    }

    /// <summary>False when the disk keeps it.</summary>
    public bool RemoveFromGallery(int itemIndex)
    {
        if (GetGalleryItem(itemIndex) is { } item)
        {
            item.CleanItem();
            try
            {
                item.DeleteItem();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"A lunchbox was not removed entirely: {e.Message}");
                if (item.Exist)
                    return false;
            }
            m_GalleryItemsData.RemoveAt(itemIndex);
        }
        ReorderItems();
        return true;
    }

    /// <summary>Upwards: each one moves into a place that is already free. What the disk refuses now is done at the next start.</summary>
    public void ReorderItems()
    {
        FinishSaving();
        try
        {
            for (int i = 0; i < m_GalleryItemsData.Count; i++)
                m_GalleryItemsData[i].ItemIndex = i;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The lunchboxes stay where they are: {e.Message}");
        }
    }

    public void ResetGallery()
    {
        for (int i = GalleryItems.Count - 1; i >= 0; i--)
            RemoveFromGallery(i);
    }

    public void CleanGallery()
    {
        foreach (var item in GalleryItems)
            item.CleanItem();
    }

    public void CleanItemFullResolution(int itemIndex) => GetGalleryItem(itemIndex)?.CleanFullResolution();
}
