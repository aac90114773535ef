namespace Corvel.Gameplay.Stickers;

/// <summary>Marks where stickers are thrown away.</summary>
public class StickerDeletionArea : Component;
