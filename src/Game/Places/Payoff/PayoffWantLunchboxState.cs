namespace Corvel.QZB;

/// <summary>A new lunchbox, or one from the shelf?</summary>
public class PayoffWantLunchboxState : PayoffState
{
    const float ZoomedCameraSize = 170;
    const float CameraZoomDuration = 1.5f;
    const float NewLunchBoxButtonPopDuration = 1;
    const float NewLunchBoxButtonPopDelay = 1.25f;
    const float YuzetteAnimatorDelay = 0.5f;
    const float YuzetteAside = -200;
    const float InviteEvery = 5;
    const float InviteDuration = 0.5f;
    const string LunchBoxManager = "LunchBoxManager";
    static readonly Vector3 _zoomedCameraPosition = new(318, 214, -500);
    static readonly Vector3 _newLunchBoxButtonPopScale = new(1.5f, 1.5f, 1);
    static readonly Vector3 s_inviteScale = new(1.25f, 1.25f, 1);
    static readonly Vector3 s_hop = new(0, 12);

    public SceneObject? m_NewLunchBoxParent;
    public UIButton? m_NewLunchBoxButton;
    public SceneObject? m_ShelfTouchBlocker;
    public LunchboxGalleryController? m_LunchBoxGalleryController;
    public SceneObject? m_ShelfCloseUpBackground;
    Camera? _camera;
    float m_OriginalCameraSize;
    float m_ZoomTimer;
    float _quietTime;
    int _invited;
    Vector3 m_OriginalCameraLocalPosition;
    Vector3 m_OriginalQZAnimatorPosition;
    bool m_ZoomActive;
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
        m_ZoomActive = true;
        m_ZoomTimer = 0;
        if (m_ShelfCloseUpBackgroundRenderer?.OwnMaterial is { } veil)
            Tweens.Fade(veil, 1, CameraZoomDuration).With(this);
        if (m_NewLunchBoxParent != null)
        {
            m_NewLunchBoxParent.Active = true;
            Moves.Arrive(m_NewLunchBoxParent);
            if (m_NewLunchBoxParentRenderer?.OwnMaterial is { } cover)
                Tweens.Fade(cover, 0, CameraZoomDuration / 2).With(this);
            Pop(m_NewLunchBoxParent.Transform, _newLunchBoxButtonPopScale, NewLunchBoxButtonPopDuration, NewLunchBoxButtonPopDelay);
        }
        if (_payoffContext?.YuzetteAnimation is not { } yuzette)
            return;
        m_OriginalQZAnimatorPosition = yuzette.Transform.LocalPosition;
        Tweens
            .MoveLocally(yuzette.Transform, m_OriginalQZAnimatorPosition with { X = YuzetteAside }, CameraZoomDuration)
            .Delay(YuzetteAnimatorDelay)
            .Ease(Ease.InOutQuad)
            .With(this);
    }

    void Pop(Transform choice, Vector3 scale, float duration, float delay = 0) =>
        Tweens
            .Scale(choice, scale, duration / 2)
            .Delay(delay)
            .With(this)
            .Done(() => Tweens.Scale(choice, Vector3.One, duration / 2).With(this));

    /// <summary>The new box and the kept ones call in turn while nothing is chosen.</summary>
    void Invite()
    {
        if (m_ShelfTouchBlocker is not { Active: false } || (_quietTime += Time.Delta) < InviteEvery)
            return;
        _quietTime = 0;
        var kept = m_LunchBoxGalleryController!.Slots;
        int choice = _invited++ % (kept.Count + 1);
        if (choice > 0)
            Hop(kept[choice - 1].Transform);
        else if (m_NewLunchBoxParent != null)
            Pop(m_NewLunchBoxParent.Transform, s_inviteScale, InviteDuration);
    }

    void Hop(Transform box) =>
        Tweens
            .MoveLocally(box, s_hop, InviteDuration / 2)
            .Ease(Ease.OutQuad)
            .With(this)
            .Done(() => Tweens.MoveLocally(box, Vector3.Zero, InviteDuration / 2).Ease(Ease.InQuad).With(this));

    public override void UpdateState()
    {
        base.UpdateState();
        if (PauseManager.Instance.IsPaused)
            return;
        if (!m_ZoomActive)
        {
            Invite();
            return;
        }
        m_ZoomTimer += Time.Delta;
        float r = EaseInOut(Numbers.Clamp01(m_ZoomTimer / CameraZoomDuration));
        if (_camera != null)
        {
            _camera.OrthographicSize = Numbers.Lerp(m_OriginalCameraSize, ZoomedCameraSize, r);
            _camera.Transform.LocalPosition = Vector3.Lerp(m_OriginalCameraLocalPosition, _zoomedCameraPosition, r);
        }
        if (m_ZoomTimer < CameraZoomDuration)
            return;
        m_ZoomActive = false;
        m_ShelfTouchBlocker.Live?.Active = false;
    }

    static float EaseInOut(float t) => t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!IsRunningState || subject is not UIButton button || !button.IsFired(subject, argument))
            return;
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
