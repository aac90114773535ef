namespace Corvel.Gameplay.Stickers;

public enum StickerOnStageEvents { StickerRemoved, StickerLimitHit }

public class Sticker : Component
{
    string? _sheetName;
    public string SheetName { get => string.IsNullOrEmpty(_sheetName) ? StickerOnStageManager.DefaultSheetName : _sheetName; set => _sheetName = value; }
}

/// <summary>Stickers that lie over each other, the newest in front.</summary>
public class StickerSheet(string sheetName)
{
    public string SheetName { get; } = sheetName;
    public List<Sticker> Stickers { get; } = [];

    public void AddSticker(Sticker sticker)
    {
        sticker.SheetName = SheetName;
        Stickers.Insert(0, sticker);
    }
    public void RemoveSticker(Sticker sticker)
    {
        sticker.SheetName = "";
        Stickers.Remove(sticker);
    }
}
