namespace Corvel.QZB;

/// <summary>The cafeteria and its shelf are one room: on the way between them its sounds go on.</summary>
static class CafeteriaSounds
{
    const string GalleryView = "GALLERY";

    public static void Play(Component room)
    {
        room.StartAmbience(CustomGalleryView.AMBIANCE_LOOPING_SFX_KEY, CustomGalleryView.AMBIANCE_LOOPING_SFX_PATH);
        if (FlowManager.Instance.LastActiveViewKey is GalleryView or CustomGalleryView.MainMenuViewKey)
            return;
        AudioManager.Instance?.SetMusicAsLooping(true);
        AudioManager.Instance?.PlayMusic(GameConstants.MENU_BACKGROUND_MUSIC);
    }
}
