namespace Corvel.Gameplay.Stickers;

/// <summary>Shows one set of stickers.</summary>
public class StickerTab : UIButton
{
    public ScrollData? ScrollData;
}
