using System.Globalization;
using System.Text;
using Corvel.Images;

namespace Corvel.QZB;

/// <summary>One finished lunchbox on the shelf: its files, and those of its pictures that somebody asked for.</summary>
public class GalleryItemData
{
    public const string THUMBNAIL_FILE_PATH = "Thumbnail_{0}.png";
    public const string HIGH_RES_FILE_PATH = "HighRes_{0}.png";
    public const string HIGH_RES_STICKER_FILE_PATH = "HighResSticker_{0}.png";
    public const string THUMBNAIL_STICKER_FILE_PATH = "ThumbnailSticker_{0}.png";
    public const string HIGH_RES_GLITTER_FILE_PATH = "HighResGlitter_{0}.png";
    public const string THUMBNAIL_GLITTER_FILE_PATH = "ThumbnailGlitter_{0}.png";
    public const string ITEM_DATA_FILE_PATH = "Data_{0}.bin";
    public const string LUNCHBOX_SHAPE_KEY = "LUNCHBOX_SHAPE_KEY";
    public const string HIGH_RES_TEXTURE_KEY = "HIGH_RES_TEXTURE_KEY";
    public const string HIGH_RES_TEXTURE_STICKER_KEY = "HIGH_RES_TEXTURE_STICKER_KEY";
    public const string THUMBNAIL_TEXTURE_STICKER_KEY = "THUMBNAIL_TEXTURE_STICKER_KEY";
    public const string HIGH_RES_GLITTER_KEY = "HIGH_RES_GLITTER_KEY";

    static readonly string[] s_otherFiles =
    [
        ITEM_DATA_FILE_PATH,
        THUMBNAIL_GLITTER_FILE_PATH,
        HIGH_RES_FILE_PATH,
        THUMBNAIL_STICKER_FILE_PATH,
        HIGH_RES_STICKER_FILE_PATH,
        HIGH_RES_GLITTER_FILE_PATH,
    ];

    readonly string GALLERY_PATH = Folder;
    int m_ItemIndex;
    Texture? m_Thumbnail;
    Texture? m_FullResolutionTexture;
    Texture? m_FullResolutionStickerTexture;
    Texture? m_ThumbnailStickerTexture;
    Texture? m_GlitterTexture;
    string? m_ShapeId;

    public GalleryItemData(int itemIndex) => m_ItemIndex = itemIndex;

    /// <summary>Writes a new one. The thumbnail comes last, since it is what makes the place taken: a kill half-way leaves it free.</summary>
    public GalleryItemData(int itemIndex, Texture? thumbnail, Dictionary<string, object?> parameters)
        : this(itemIndex)
    {
        DeleteItem();
        PostInit(parameters);
        Thumbnail = thumbnail;
    }

    static string Folder => Path.Combine(Paths.Data, "Gallery");

    /// <summary>All that the disk keeps, in order.</summary>
    public static List<GalleryItemData> FindAll()
    {
        if (!Directory.Exists(Folder))
            return [];
        GalleryItemData[] items =
        [
            .. Directory
                .GetFiles(Folder, "*_*.png", new EnumerationOptions())
                .Select(file => Path.GetFileNameWithoutExtension(file).Split('_')[^1])
                .Select(place => int.TryParse(place, NumberStyles.None, CultureInfo.InvariantCulture, out int index) ? index : -1)
                .Where(index => index >= 0)
                .Distinct()
                .Order()
                .Select(index => new GalleryItemData(index)),
        ];
        return [.. items.Where((item, i) => item.Exist || item.LacksOnlyThumbnail && !(i + 1 < items.Length && items[i + 1].IsMoving))];
    }

    static string NameOf(string pattern, int index) => string.Format(CultureInfo.InvariantCulture, pattern, index);

    string FileOf(string pattern) => Path.Combine(GALLERY_PATH, NameOf(pattern, m_ItemIndex));

    Texture? Load(string pattern) => ImageManager.LoadTextureFromDisk(GALLERY_PATH, NameOf(pattern, m_ItemIndex));

    static void Release(ref Texture? texture)
    {
        EngineObject.DestroyNow(texture);
        texture = null;
    }

    public int ItemIndex
    {
        get => m_ItemIndex;
        set
        {
            if (value == m_ItemIndex)
                return;
            RenameItem(m_ItemIndex, value);
            m_ItemIndex = value;
        }
    }

    public bool Exist => File.Exists(FileOf(THUMBNAIL_FILE_PATH));

    /// <summary>Somebody has taken the small picture away.</summary>
    bool LacksOnlyThumbnail => !Exist && s_otherFiles.All(file => file == THUMBNAIL_GLITTER_FILE_PATH || File.Exists(FileOf(file)));

    /// <summary>A kill came between its last two files: the others lie at the place before.</summary>
    bool IsMoving => Exist && !File.Exists(FileOf(HIGH_RES_GLITTER_FILE_PATH));

    // The small and the large pictures show the same: one serves for both when the other is lost.

    /// <summary>Setting it writes the file and releases the texture.</summary>
    public Texture? Thumbnail
    {
        get => m_Thumbnail ??= Load(THUMBNAIL_FILE_PATH) ?? GetHighResPhoto();
        set
        {
            if (value != null)
                Save(THUMBNAIL_FILE_PATH, value);
            if (!ReferenceEquals(value, m_Thumbnail))
                CleanThumbnail();
            m_Thumbnail = value;
            CleanThumbnail();
        }
    }
    public string? ShapeID => string.IsNullOrEmpty(m_ShapeId) ? m_ShapeId = GetShapeIndex() : m_ShapeId;
    public Texture? FullResolutionTexture => m_FullResolutionTexture ??= GetHighResPhoto() ?? Load(THUMBNAIL_FILE_PATH);
    public Texture? FullResolutionStickerTexture =>
        m_FullResolutionStickerTexture ??= GetHighResStickerPhoto() ?? GetThumbnailStickerPhoto();
    public Texture? ThumbnailStickerTexture => m_ThumbnailStickerTexture ??= GetThumbnailStickerPhoto() ?? GetHighResStickerPhoto();
    public Texture? FullResolutionGlitter => m_GlitterTexture ??= GetGlitter();

    public Texture? GetHighResPhoto() => Load(HIGH_RES_FILE_PATH);

    public Texture? GetHighResStickerPhoto() => Load(HIGH_RES_STICKER_FILE_PATH);

    public Texture? GetThumbnailStickerPhoto() => Load(THUMBNAIL_STICKER_FILE_PATH);

    public Texture? GetGlitter() => Load(HIGH_RES_GLITTER_FILE_PATH);

    public string? GetShapeIndex() => LoadData();

    public bool LoadThumbnail(bool reload)
    {
        if (reload)
            CleanThumbnail();
        return Thumbnail is not null;
    }

    public bool LoadShapeID(bool reload)
    {
        if (reload)
            CleanShapeID();
        return ShapeID is not null;
    }

    public bool LoadThumbnailGlitter(bool reload)
    {
        if (reload)
            CleanGlitterTexture();
        return FullResolutionGlitter is not null;
    }

    public bool LoadFullResolution(bool reload)
    {
        if (reload || m_FullResolutionTexture is null || m_GlitterTexture is null)
            CleanFullResolution();
        return FullResolutionTexture is not null & FullResolutionGlitter is not null;
    }

    // ---- files ----

    void PostInit(Dictionary<string, object?> parameters)
    {
        if (parameters.GetValueOrDefault(LUNCHBOX_SHAPE_KEY) is string shape)
            SaveData(shape);
        SaveByParameterString(parameters, HIGH_RES_TEXTURE_KEY, HIGH_RES_FILE_PATH);
        SaveByParameterString(parameters, HIGH_RES_TEXTURE_STICKER_KEY, HIGH_RES_STICKER_FILE_PATH);
        SaveByParameterString(parameters, THUMBNAIL_TEXTURE_STICKER_KEY, THUMBNAIL_STICKER_FILE_PATH);
        SaveByParameterString(parameters, HIGH_RES_GLITTER_KEY, HIGH_RES_GLITTER_FILE_PATH);
    }

    void SaveByParameterString(Dictionary<string, object?> parameters, string parameterKey, string filePath)
    {
        if (parameters.GetValueOrDefault(parameterKey) is Texture { IsDestroyed: false } texture)
            Save(filePath, texture);
    }

    void Save(string pattern, Texture texture) => ImageManager.SaveTextureToDisk(GALLERY_PATH, NameOf(pattern, m_ItemIndex), texture);

    /// <summary>The name in UTF-8 behind its length in seven-bit groups.</summary>
    public void SaveData(string data)
    {
        using var bytes = new MemoryStream();
        using (var writer = new BinaryWriter(bytes, new UTF8Encoding(false), true))
            writer.Write(data);
        SafeFile.Write(FileOf(ITEM_DATA_FILE_PATH), bytes.ToArray());
    }

    public string? LoadData()
    {
        string path = FileOf(ITEM_DATA_FILE_PATH);
        if (!File.Exists(path))
            return null;
        try
        {
            using var reader = new BinaryReader(File.OpenRead(path), Encoding.UTF8);
            return reader.ReadString();
        }
        catch (Exception e) when (e is IOException or FormatException or UnauthorizedAccessException)
        {
            Log.Warning($"'{Path.GetFileName(path)}' holds no name: {e.Message}");
            return null;
        }
    }

    public void DeleteItem()
    {
        CleanThumbnail();
        DeleteFile(THUMBNAIL_FILE_PATH);
        PostDeleteItem();
    }

    void PostDeleteItem()
    {
        foreach (string file in s_otherFiles)
            DeleteFile(file);
    }

    void DeleteFile(string relativePath) => ImageManager.DeleteFileFromDisk(GALLERY_PATH, NameOf(relativePath, m_ItemIndex));

    /// <summary>The thumbnail comes last: until then the old place counts, and the move can be begun again.</summary>
    public void RenameItem(int oldItemIndex, int newItemIndex)
    {
        try
        {
            foreach (string file in s_otherFiles)
                RenameFile(file, oldItemIndex, newItemIndex);
            RenameFile(THUMBNAIL_FILE_PATH, oldItemIndex, newItemIndex);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            foreach (string file in s_otherFiles)
                RenameFile(file, newItemIndex, oldItemIndex);
            throw;
        }
    }

    void RenameFile(string relativePath, int oldItemIndex, int newItemIndex) =>
        ImageManager.RenameFileFromDisk(GALLERY_PATH, NameOf(relativePath, oldItemIndex), GALLERY_PATH, NameOf(relativePath, newItemIndex));

    // ---- memory; the files stay ----

    public void CleanThumbnail() => Release(ref m_Thumbnail);

    public void CleanShapeID() => m_ShapeId = null;

    public void CleanThumbnailSticker() => Release(ref m_ThumbnailStickerTexture);

    public void CleanFullResolutionSticker() => Release(ref m_FullResolutionStickerTexture);

    public void CleanGlitterTexture() => Release(ref m_GlitterTexture);

    public void CleanFullResolution()
    {
        Release(ref m_FullResolutionTexture);
        CleanFullResolutionSticker();
        CleanGlitterTexture();
    }

    /// <summary>Whoever shows the pictures keeps them; the next one who asks gets others.</summary>
    public void HandOver()
    {
        m_Thumbnail = null;
        m_ThumbnailStickerTexture = null;
        m_FullResolutionTexture = null;
        m_FullResolutionStickerTexture = null;
        m_GlitterTexture = null;
        CleanShapeID();
    }

    public void CleanItem()
    {
        CleanThumbnail();
        PostCleanItem();
    }

    public void PostCleanItem()
    {
        CleanShapeID();
        CleanFullResolution();
    }
}
