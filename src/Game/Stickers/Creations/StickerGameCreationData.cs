/*
 * Holds one creation in static memory between the stage and the disk: its XML text and three
 * pictures. StickerGameManager fills it from the stage and puts it back, and
 * CreationPersistencyManager writes and reads the slots. Assigning a picture hands it over, since
 * the setter destroys the one held before.
 */
namespace Corvel.Gameplay.Stickers;

/// <summary>The creation that the child is at. Its pictures belong to it.</summary>
public static class StickerGameCreationData
{
    static Texture? s_background;
    static Texture? s_creation;
    static Texture? s_thumbnail;

    public static string CreationAsXML { get; set; } = "";
    public static Texture? BackgroundTexture
    {
        get => s_background;
        set => Keep(ref s_background, value);
    }
    public static Texture? CreationAsTexture
    {
        get => s_creation;
        set => Keep(ref s_creation, value);
    }
    public static Texture? CreationThumbnailAsTexture
    {
        get => s_thumbnail;
        set => Keep(ref s_thumbnail, value);
    }

    static void Keep(ref Texture? kept, Texture? value)
    {
        // Setting the same texture again must not destroy it, hence the test by reference.
        if (!ReferenceEquals(kept, value))
            EngineObject.DestroyNow(kept);
        kept = value;
    }

    public static void Clear() => BackgroundTexture = CreationAsTexture = CreationThumbnailAsTexture = null;

    public static void LoadData(int slot)
    {
        BackgroundTexture = CreationPersistencyManager.GetCreationBackgroundTexture2D(slot);
        // The picture comes from the thumbnail file, as SaveData writes no full-size one.
        CreationAsTexture = CreationPersistencyManager.GetCreationThumbnailTexture2D(slot);
        CreationAsXML = CreationPersistencyManager.GetCreationXML(slot);
    }

    public static bool LoadDataFromLastCreationSlot()
    {
        int slot = CreationPersistencyManager.GetLastCreationSlot();
        // Here the number means that no slot is taken.
        if (slot == CreationPersistencyManager.MaximumCreations)
            return false;
        LoadData(slot);
        return true;
    }

    public static void SaveData(int slot)
    {
        CreationPersistencyManager.SaveCreationBackgroundToDisk(slot, BackgroundTexture);
        CreationPersistencyManager.SaveCreationThumbnailToDisk(slot, CreationThumbnailAsTexture);
        CreationPersistencyManager.SaveCreationXMLToDisk(slot, CreationAsXML);
    }

    public static bool SaveDataInFirstEmptyCreationSlot(bool removeOlderIfFull)
    {
        if (CreationPersistencyManager.GetFirstEmptyCreationSlot() == CreationPersistencyManager.MaximumCreations)
        {
            if (!removeOlderIfFull)
                return false;
            // With 0 to 11 taken, 0 goes and the rest move down by one, so the search below finds
            // 11 and the newest keeps the highest number.
            CreationPersistencyManager.DeleteCreationToDisk(0);
        }
        SaveData(CreationPersistencyManager.GetFirstEmptyCreationSlot());
        return true;
    }
}
