namespace Corvel.Gameplay.Stickers;

/// <summary>Boxed in what the stage tells its observers; after an addition it tells the sticker's name instead.</summary>
public enum StickerOnStageEvents
{
    StickerRemoved,
    StickerLimitHit,
}

/// <summary>Something stuck on, and the sheet it belongs to.</summary>
public class Sticker : Component
{
    [Authored]
    string _sheetName = "";

    public string SheetName
    {
        get => _sheetName.Length > 0 ? _sheetName : StickerOnStageManager.DefaultSheetName;
        set => _sheetName = value;
    }
}
