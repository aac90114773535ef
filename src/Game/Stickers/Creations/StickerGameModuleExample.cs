/*
 * Wires four buttons to the sticker stage and the creations on disk. OnStart loads the newest
 * creation; after that a button press arrives in OnNotify and is told apart by its id. Saving goes
 * from the stage through StickerGameCreationData to a slot, and loading goes the other way.
 */
namespace Corvel.Gameplay.Stickers;

/// <summary>
/// The numbers are compared with UIButtonID, so the order must match the ids set on the buttons: 0
/// saves, 3 chooses a texture.
/// </summary>
public enum StickerExampleButtonId
{
    SaveStickers,
    LoadStickers,
    DeleteStickers,
    ChooseTexture,
}

/// <summary>A whole sticker game behind four buttons.</summary>
public class StickerGameModuleExample : Observer
{
    public List<Texture> Textures = [];

    protected override void OnStart()
    {
        base.OnStart();
        LoadLast();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Textures.Clear();
        StickerGameCreationData.Clear();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not UIButton button || argument is not ButtonComponentState.ButtonFire)
            return;
        switch ((StickerExampleButtonId)button.UIButtonID)
        {
            case StickerExampleButtonId.SaveStickers:
                StickerGameManager.Instance?.SaveScene();
                // When all twelve slots are taken, the oldest creation gives way.
                StickerGameCreationData.SaveDataInFirstEmptyCreationSlot(true);
                break;
            case StickerExampleButtonId.LoadStickers:
                LoadLast();
                break;
            case StickerExampleButtonId.DeleteStickers:
                ClearScene();
                break;
            case StickerExampleButtonId.ChooseTexture when Textures.Count > 0:
                // A copy, because the data destroys its former texture and the list's own must
                // survive.
                StickerGameCreationData.BackgroundTexture = Copy(Textures[Random.Range(0, Textures.Count)]);
                StickerGameManager.Instance?.LoadBackground();
                break;
        }
    }

    void LoadLast()
    {
        ClearScene();
        StickerGameCreationData.LoadDataFromLastCreationSlot();
        StickerGameManager.Instance?.LoadScene();
    }

    void ClearScene()
    {
        StickerGameCreationData.Clear();
        StickerOnStageManager.Instance?.RemoveAllStickers();
        // Must follow Clear, so that the material lets go of the destroyed texture.
        StickerGameManager.Instance?.LoadBackground();
    }
}
