namespace Corvel.QZB;

public class EGalleryState : TypeSafeEnum
{
    public static readonly EGalleryState Idle = new();
    public static readonly EGalleryState Payoff = new();

    public static implicit operator EGalleryState(string value) => CastedImplicitOperator<EGalleryState>(value);
}

/// <summary>The shelf with all kept lunchboxes. A new one from here is put up as soon as it is finished.</summary>
public class CustomGalleryView : View
{
    public const string AMBIANCE_LOOPING_SFX_PATH = "Ambiance/QZLUNCHBOX_INTRO_SFX_CafAmbiance_LOOP";
    public const string AMBIANCE_LOOPING_SFX_KEY = GameConstants.AMBIANCE_LOOPING_SFX;
    public const string MainMenuViewKey = GameConstants.MAIN_MENU;
    const string StickerStepKey = "LUNCH_BOX_STICKER";

    public Renderer? m_Background;

    [Authored]
    SceneObject? _galleryContent;

    [Authored]
    Context? _galleryContext;

    string? _from;
    bool _isMade;

    protected override void OnWake()
    {
        base.OnWake();
        m_Background?.OwnMaterial?.Color = Color.White;
        CafeteriaSounds.Play(this);
    }

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        _from = parameters?.GetValueOrDefault("FROM") as string;
        base.OnViewLoaded(parameters);
        CafeteriaZoom.ShowWholeRoom();
        _isMade = _from == StickerStepKey && RecipeManager.Instance.m_LunchBoxID.Length > 0 && KeepNewLunchbox();
        (_galleryContext?.GetState(_isMade ? EGalleryState.Payoff : EGalleryState.Idle) as IPreparedShelf)?.Prepare();
    }

    static bool KeepNewLunchbox()
    {
        var recipe = RecipeManager.Instance;
        bool isKept = GalleryItemManager.Instance.SaveLunchboxPhotosToGallery(
            recipe.m_LunchBoxID,
            recipe.m_LunchBoxSurfaceThumbnail,
            recipe.m_LunchBoxSurface,
            recipe.m_LunchBoxSurfaceThumbnailStickers,
            recipe.m_LunchBoxSurfaceStickers,
            recipe.m_LunchBoxSurfaceGlitter
        );
        recipe.ForgetLunchboxPictures();
        return isKept;
    }

    public override void StartOpeningSequence()
    {
        base.StartOpeningSequence();
        _galleryContext.Live?.SetCurrentState(_isMade ? EGalleryState.Payoff : EGalleryState.Idle);
        _galleryContent.Live?.SetLayer(Layers.ByName("UI"), true);
        GalleryItemManager.Instance.TellOfRefusal();
    }

    public override void StartClosingSequence()
    {
        _galleryContext.Live?.Enabled = false; // else a state that ends meanwhile would ask for the cafeteria again
        base.StartClosingSequence();
    }
}
