namespace Corvel.Gameplay.Stickers;

/// <summary>Stickers that lie over each other, the newest first and in front.</summary>
public sealed class StickerSheet(string sheetName)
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
