/*
 * Stores up to twelve sticker creations on disk, each as an XML text, a thumbnail and a background
 * in a numbered folder. A folder's mere existence marks its slot as taken, whatever lies in it.
 * StickerGameCreationData asks for a slot, then saves or loads through the paths built here.
 * Deleting renumbers the later folders, so a slot number is a position and not a lasting name.
 */
using System.Globalization;
using Corvel.Images;

namespace Corvel.Gameplay.Stickers;

/// <summary>The kept creations, each in a folder with a number. There are no gaps; the newest has the highest.</summary>
public static class CreationPersistencyManager
{
    public const float CreationThumbnailFactor = 0.25f;
    public const float CreationBackgroundWidthRatio = 1.3333f;
    public const int CreationBackgroundHeight = 768;
    public const int MaximumCreations = 12;
    public const string CreationThumbnailFilename = "CreationThumbnail";
    public const string CreationBackgroundFilename = "CreationBackground";
    public const string CreationXMLFilename = "CreationXML";
    public const string CreationDirectoryPath = "StickerGame/Creations";

    static string? s_folder;

    /// <summary>
    /// Falls back to the default folder until UpdateCreationDirectoryPath has been called; worked
    /// out anew at each use.
    /// </summary>
    static string Folder => s_folder ?? Path.Combine(Paths.Data, CreationDirectoryPath);

    public static void UpdateCreationDirectoryPath(string directoryPath) => s_folder = Path.Combine(Paths.Data, directoryPath);

    /// <summary>
    /// Ends in a separator, because the file paths below append the name with a plain +.
    /// </summary>
    public static string GetCreationDirectoryPath(int slot) =>
        Path.Combine(Folder, slot.ToString(CultureInfo.InvariantCulture)) + Path.DirectorySeparatorChar;

    public static bool IsCreationDirectoryExisting(int slot) => Directory.Exists(GetCreationDirectoryPath(slot));

    /// <summary>The slot is taken from then on.</summary>
    public static void CreateDirectoryForCreation(int slot) => Directory.CreateDirectory(GetCreationDirectoryPath(slot));

    public static string GetCreationXMLFilePath(int slot) => GetCreationDirectoryPath(slot) + CreationXMLFilename + ".xml";

    public static string GetCreationThumbnailFilePath(int slot) => GetCreationDirectoryPath(slot) + CreationThumbnailFilename + ".png";

    public static string GetCreationBackgroundFilePath(int slot) => GetCreationDirectoryPath(slot) + CreationBackgroundFilename + ".png";

    public static void SaveCreationXMLToDisk(int slot, string text) => SafeFile.Write(GetCreationXMLFilePath(slot), text);

    public static void SaveCreationThumbnailToDisk(int slot, Texture? texture) => Save(GetCreationThumbnailFilePath(slot), texture);

    public static void SaveCreationBackgroundToDisk(int slot, Texture? texture) => Save(GetCreationBackgroundFilePath(slot), texture);

    /// <summary>
    /// A null texture removes the old picture, so that a later Load gives null and not a picture
    /// from an earlier save.
    /// </summary>
    static void Save(string path, Texture? texture)
    {
        if (texture != null)
            ImageManager.SaveTextureToDisk(Path.GetDirectoryName(path)!, Path.GetFileName(path), texture);
        else if (File.Exists(path))
            File.Delete(path);
    }

    static Texture? Load(string path) =>
        File.Exists(path) ? ImageManager.LoadTextureFromDisk(Path.GetDirectoryName(path)!, Path.GetFileName(path)) : null;

    /// <summary>
    /// A missing file gives an empty text, which LoadCreationFromXML takes as nothing to restore.
    /// </summary>
    public static string GetCreationXML(int slot) =>
        GetCreationXMLFilePath(slot) is var path && File.Exists(path) ? File.ReadAllText(path) : "";

    public static Texture? GetCreationThumbnailTexture2D(int slot) => Load(GetCreationThumbnailFilePath(slot));

    public static Texture? GetCreationBackgroundTexture2D(int slot) => Load(GetCreationBackgroundFilePath(slot));

    /// <summary>
    /// Gives MaximumCreations, 12, when all slots are taken; test for it before saving.
    /// </summary>
    public static int GetFirstEmptyCreationSlot()
    {
        int slot = 0;
        while (slot < MaximumCreations && IsCreationDirectoryExisting(slot))
            slot++;
        return slot;
    }

    /// <summary>
    /// Searches from the top, so the newest is found first. Gives MaximumCreations when nothing is
    /// kept, the same number that means full in GetFirstEmptyCreationSlot.
    /// </summary>
    public static int GetLastCreationSlot()
    {
        for (int slot = MaximumCreations - 1; slot >= 0; slot--)
            if (IsCreationDirectoryExisting(slot))
                return slot;
        return MaximumCreations;
    }

    /// <summary>The later ones move up.</summary>
    public static void DeleteCreationToDisk(int slot)
    {
        if (!IsCreationDirectoryExisting(slot))
            return;
        Directory.Delete(GetCreationDirectoryPath(slot), true);
        // With slots 0 to 3 and slot 1 deleted, 2 becomes 1, then 3 becomes 2, and 3 is free.
        // Going upwards matters, since each move frees the place for the next.
        for (int later = slot + 1; later <= MaximumCreations; later++)
        {
            if (!IsCreationDirectoryExisting(later))
                continue;
            // Directory.Move fails if the target exists, so the target is cleared first.
            if (IsCreationDirectoryExisting(later - 1))
                Directory.Delete(GetCreationDirectoryPath(later - 1), true);
            Directory.Move(GetCreationDirectoryPath(later), GetCreationDirectoryPath(later - 1));
        }
    }
}
