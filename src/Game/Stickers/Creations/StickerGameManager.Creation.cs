/*
 * Moves the stage into StickerGameCreationData and back; the disk is not touched here. SaveScene
 * takes two pictures and the XML text, LoadScene restores the stickers and then the background.
 * Loading only adds stickers, so a caller that wants a clean stage empties it first.
 */
namespace Corvel.Gameplay.Stickers;

/// <summary>Takes down what lies on the stage, and puts it back.</summary>
public partial class StickerGameManager
{
    public void SaveScene()
    {
        SaveCreationAsTexture();
        SaveCreationAsXML();
    }

    public void LoadScene()
    {
        LoadCreationFromXML();
        LoadBackground();
    }

    public void SaveCreationAsXML() => StickerGameCreationData.CreationAsXML = StickerOnStageManager.Instance?.CreationToXML() ?? "";

    public void LoadCreationFromXML()
    {
        if (StickerGameCreationData.CreationAsXML is { Length: > 0 } text)
            StickerOnStageManager.Instance?.XMLToCreation(text);
    }

    public void SaveCreationAsTexture()
    {
        StickerGameCreationData.CreationAsTexture = Photograph(CreationPersistencyManager.CreationBackgroundHeight);
        StickerGameCreationData.CreationThumbnailAsTexture = Photograph(
            CreationPersistencyManager.CreationBackgroundHeight * CreationPersistencyManager.CreationThumbnailFactor
        );
    }

    /// <summary>
    /// Without a camera there is no picture. A height of 768 gives a width of 1023.97, rounded to
    /// 1024; the thumbnail's 192 gives 256.
    /// </summary>
    Texture? Photograph(float height) =>
        CreationCamera == null
            ? null
            : BakingPhotoManager.RenderToTexture(
                CreationCamera,
                (int)MathF.Round(height * CreationPersistencyManager.CreationBackgroundWidthRatio),
                (int)height
            );

    public void LoadBackground()
    {
        // A null texture is put in too, which is how ClearScene takes the background away.
        if (Background != null && Background.OwnMaterial is { } material)
            material.MainTexture = StickerGameCreationData.BackgroundTexture;
    }
}
