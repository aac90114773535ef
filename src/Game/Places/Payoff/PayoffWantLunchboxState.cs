namespace Corvel.QZB;

/// <summary>A new lunchbox, or one from the shelf?</summary>
public class PayoffWantLunchboxState : PayoffState
{
    const float ZoomedCameraSize = 170;
    const float CameraZoomDuration = 1.5f;
    const float NewLunchBoxButtonPopDuration = 1;
    const float NewLunchBoxButtonPopDelay = 1.25f;
    const float YuzetteAnimatorDelay = 0.5f;
    const float YuzetteBesideShelf = -200;
    const float DishBesidePicture = 12;
    const string LunchBoxManager = "LunchBoxManager";
    static readonly Vector3 _zoomedCameraPosition = new(318, 214, -500);
    static readonly Vector3 _newLunchBoxButtonPopScale = new(1.5f, 1.5f, 1);

    public SceneObject? m_NewLunchBoxParent;
    public UIButton? m_NewLunchBoxButton;
    public SceneObject? m_ShelfTouchBlocker;
    public LunchboxGalleryController? m_LunchBoxGalleryController;
    public SceneObject? m_ShelfCloseUpBackground;

    [Authored]
    ShelfHint? _hint;

    Camera? _camera;
    float m_OriginalCameraSize;
    Vector3 m_OriginalCameraLocalPosition;
    Renderer? m_ShelfCloseUpBackgroundRenderer;
    Renderer? m_NewLunchBoxParentRenderer;

    protected override void OnWake()
    {
        base.OnWake();
        (m_ShelfCloseUpBackgroundRenderer, m_NewLunchBoxParentRenderer) = (
            m_ShelfCloseUpBackground?.Get<Renderer>(),
            m_NewLunchBoxParent?.Get<Renderer>()
        );
        _camera = CameraManager.Instance.MainCamera;
        if (_camera != null)
            (m_OriginalCameraSize, m_OriginalCameraLocalPosition) = (_camera.OrthographicSize, _camera.Transform.LocalPosition);
        m_NewLunchBoxParent.Live?.Active = false;
        if (m_ShelfCloseUpBackgroundRenderer?.OwnMaterial is { } veil)
            veil.Color = veil.Color.WithAlpha(0);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (_camera != null)
            (_camera.OrthographicSize, _camera.Transform.LocalPosition) = (m_OriginalCameraSize, m_OriginalCameraLocalPosition);
    }

    public override void OnBegin()
    {
        base.OnBegin();
        if (m_LunchBoxGalleryController is { Slots.Count: > 0 })
            ZoomToShelf();
        else
        {
            RecipeManager.m_GalleryItemIndex = -1; // the one that is made now
            StartEndPhase(null);
        }
    }

    void ZoomToShelf()
    {
        SetPrompt("LUNCHBOX");
        AudioManager.Instance?.PlaySFX("Cafeteria/QZLUNCHBOX_ZoomIn");
        Tweens.Value(0f, 1f, CameraZoomDuration, TurnToShelf).Ease(Ease.InOutQuad).With(this).Done(OpenShelf);
        if (m_ShelfCloseUpBackgroundRenderer?.OwnMaterial is { } veil)
            Tweens.Fade(veil, 1, CameraZoomDuration).With(this);
        if (m_NewLunchBoxParent != null)
        {
            m_NewLunchBoxParent.Active = true;
            if (m_NewLunchBoxParentRenderer?.OwnMaterial is { } cover)
                Tweens.Fade(cover, 0, CameraZoomDuration / 2).With(this);
            PopNewBox(m_NewLunchBoxParent.Transform);
        }
        MoveDishAside();
        _hint.Live?.ShowWhile(() => m_ShelfTouchBlocker is { Active: false });
        if (_payoffContext?.YuzetteAnimation is not { } yuzette)
            return;
        yuzette.Play(YuzetteAnimationConstants.CAFETERIA_AT_SHELF, wrapMode: ClipWrap.Loop);
        Tweens
            .MoveLocallyX(yuzette.Transform, YuzetteBesideShelf, CameraZoomDuration)
            .Delay(YuzetteAnimatorDelay)
            .Ease(Ease.InOutQuad)
            .With(this);
    }

    /// <summary>In a wide window its edge would look into the picture of the shelf.</summary>
    void MoveDishAside()
    {
        if (_camera == null || _payoffContext?.Dish is not { IsDestroyed: false } dish || DishPlace.SeenBounds(dish) is not { } seen)
            return;
        float pictureEdge = _zoomedCameraPosition.X - ZoomedCameraSize * _camera.Aspect;
        float tooFar = seen.Max.X + DishBesidePicture - pictureEdge;
        if (tooFar > 0)
            Tweens
                .MoveLocallyX(dish.Transform, dish.Transform.LocalPosition.X - tooFar, CameraZoomDuration)
                .Ease(Ease.InOutQuad)
                .With(this);
    }

    void PopNewBox(Transform box) =>
        Tweens
            .Scale(box, _newLunchBoxButtonPopScale, NewLunchBoxButtonPopDuration / 2)
            .Delay(NewLunchBoxButtonPopDelay)
            .With(this)
            .Done(() => Tweens.Scale(box, Vector3.One, NewLunchBoxButtonPopDuration / 2).With(this));

    void TurnToShelf(float share)
    {
        if (_camera == null)
            return;
        _camera.OrthographicSize = Numbers.Lerp(m_OriginalCameraSize, ZoomedCameraSize, share);
        _camera.Transform.LocalPosition = Vector3.Lerp(m_OriginalCameraLocalPosition, _zoomedCameraPosition, share);
    }

    void OpenShelf() => m_ShelfTouchBlocker.Live?.Active = false;

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!IsRunningState || subject is not UIButton button || !button.IsFired(subject, argument))
            return;
        if (m_ShelfTouchBlocker is { Active: true })
            return; // another finger has chosen already
        bool isNew = button == m_NewLunchBoxButton;
        m_LunchBoxGalleryController.Live?.IsNewLunchbox = isNew;
        if (isNew)
            RecipeManager.m_GalleryItemIndex = -1;
        else if (button.Owner.GetInParents<GalleryDataSlotItem>(true) is { GalleryItem: { } kept })
            UseKeptLunchbox(kept);
        ZoomOut();
    }

    static void UseKeptLunchbox(GalleryItemData kept)
    {
        var recipe = RecipeManager.Instance;
        foreach (
            string step in (string[])
                [
                    RecipeManager.LUNCH_BOX_SHAPE_STEP_NICK_NAME,
                    RecipeManager.LUNCH_BOX_DRAWING_STEP_NICK_NAME,
                    RecipeManager.LUNCH_BOX_BACKGROUND_STEP_NICK_NAME,
                    RecipeManager.LUNCH_BOX_STICKER_STEP_NICK_NAME,
                ]
        )
            recipe.Recipe?.RemoveRecipeStep(step);
        RecipeManager.m_GalleryItemIndex = kept.ItemIndex;
        recipe.m_LunchBoxID = kept.ShapeID ?? "";
        recipe.ForgetLunchboxPictures();
        if (recipe.GetRecipeItem(LunchBoxManager) is not LunchboxManager { ShapeLayer: { } shape } box)
            return;
        box.Initialize(); // it may never have been seen
        shape.SwitchLunchboxShape(recipe.m_LunchBoxID);
        shape.LunchboxShape?.ApplySurfaceAndGlitterTextures(kept);
        shape.LunchboxShape?.EnableAndScaleTextures(QZLunchbox.eMaskType.creating, true);
    }

    void ZoomOut()
    {
        AudioManager.Instance?.PlaySFX("Cafeteria/QZLUNCHBOX_ZoomOut");
        m_ShelfTouchBlocker.Live?.Active = true;
        StartEndPhase(null);
    }
}
