using Corvel.Extensions;

namespace Corvel.QZB;

/// <summary>The box itself: its lid, its latch, and what of it may be decorated.</summary>
public class LunchboxShape : SubjectObserver
{
    public delegate void OnAnimationEnd();
    public delegate void OnAnimationUpdate();
    public delegate void OnLatchPress();

    public readonly record struct PositionScale(Vector3 m_Position, Vector3 m_LocalScale);

    public readonly record struct LunchBoxAnchors(
        PositionScale m_FullViewCustomizationAnchor,
        PositionScale m_ZoomedViewCustomizationAnchor
    );

    public const string START_ANIMATION_NAME = "Close";
    public const string SFX_OPEN = "GeneralFeedback/QZLUNCHBOX_MainMenu_LunchboxOpened";
    public const string SFX_CLOSE = "GeneralFeedback/QZLUNCHBOX_MainMenu_LunchboxClosed";

    public static readonly ShapeTable<LunchBoxAnchors> LUNCH_BOX_ANCHORS = new(static shape =>
        new(At(shape._fullView), At(shape._zoomedView))
    );

    const float InsideAppearsAt = 0.05f;
    const float LidComesDownAt = 0.3f;
    const float InsideDisappearsAt = 0.637f;

    static PositionScale At(Vector2 heightAndSize) => new(new(0, heightAndSize.X), new(heightAndSize.Y, heightAndSize.Y, 1));

    public ClipPlayer? m_LunchboxAnimation;
    public string m_AnimationParentNullMaskName = "NullMask";
    public string m_AnimationOpenClipName = "Open";
    public string m_AnimationCloseClipName = START_ANIMATION_NAME;
    public float m_AnimationOpenDisappearTime = 0.283f;
    public float m_AnimationCloseDisappearTime = 0.367f;
    public Transform? m_StickerOnTapPosition;
    public FlatPolygon? m_StickerCollider;
    public UIButton? m_LatchButton;
    public LunchboxLineHintArrow? m_LatchHint;
    public Transform? m_MaskScalingTransform;
    public QZLunchbox? m_QZLunchBoxTextures;
    public SceneObject? m_GradientTexture;

    [Authored]
    Transform? _lunchboxBottomAnchor;

    /// <summary>Height and size while it is chosen and filled.</summary>
    [Authored]
    Vector2 _fullView = new(0, 1);

    /// <summary>Height and size while it is decorated.</summary>
    [Authored]
    Vector2 _zoomedView = new(0, 1);

    /// <summary>How far above the middle of its place it stands, so that its foot is always at the same height.</summary>
    [Authored]
    Vector2 _centerOffset;

    /// <summary>Of its own size. Where its textures know how large their mask is on the shelf, that counts.</summary>
    [Authored("_sizeOnShelf")]
    public float SizeOnShelf { get; private set; } = 0.2f;

    /// <summary>So much larger than its textures' mask is in the school room.</summary>
    [Authored("_sizeInHand")]
    public float SizeInHand { get; private set; } = 1;

    /// <summary>What one sees of its inside between the rims.</summary>
    [Authored("_opening")]
    public FlatPolygon? Opening { get; private set; }

    /// <summary>Where a dish stands.</summary>
    [Authored("_standing")]
    public BoxShape? Standing { get; private set; }

    [Authored]
    bool _ajustLayerSizeToMaskTexture;

    bool m_AnimationPlaying;

    [NotAuthored]
    public OnAnimationEnd? AnimationEndDelegate;

    [NotAuthored]
    public OnAnimationUpdate? AnimationUpdateDelegate;

    [NotAuthored]
    public OnLatchPress? LatchPressDelegate;

    LunchboxManager? m_LunchboxManagerParent;

    public Transform? StickerOnTapPosition => m_StickerOnTapPosition;
    public FlatPolygon? StickerCollider => m_StickerCollider;
    public LunchboxLineHintArrow? LatchHint => m_LatchHint;
    public Transform? MaskScalingTransform => m_MaskScalingTransform;
    public QZLunchbox? QZLunchBoxTextures => m_QZLunchBoxTextures;
    public ClipPlayer? LunchboxAnimation => m_LunchboxAnimation;
    public bool AjustLayerScaleToMask => _ajustLayerSizeToMaskTexture;
    public Transform? LunchboxBottomAnchor => _lunchboxBottomAnchor;
    public Vector3 CenterOffset => (Vector3)_centerOffset;

    // ---- lid and latch ----

    protected override void OnWake()
    {
        base.OnWake();
        ResetAnimation();
        if (m_LunchboxAnimation == null)
            return;
        var events = m_LunchboxAnimation.Owner.Add<LunchboxAnimationEvents>();
        events.m_QZLunchBox = m_QZLunchBoxTextures;
        events.m_LunchBoxGradient = m_GradientTexture;
        events.m_Standing = Standing;
        Call(m_AnimationOpenClipName, m_AnimationOpenDisappearTime, nameof(LunchboxAnimationEvents.LunchboxOpening));
        Call(m_AnimationCloseClipName, m_AnimationCloseDisappearTime, nameof(LunchboxAnimationEvents.LunchboxClosing));
        Call(m_AnimationOpenClipName, InsideAppearsAt, nameof(LunchboxAnimationEvents.InsideAppears));
        Call(m_AnimationCloseClipName, LidComesDownAt, nameof(LunchboxAnimationEvents.LidComesDown));
        Call(m_AnimationCloseClipName, InsideDisappearsAt, nameof(LunchboxAnimationEvents.InsideDisappears));
        m_LatchButton.Live?.RegisterObserver(this);
        m_LatchHint.Live?.ShowWhile(() => LatchPressDelegate is not null);
    }

    void Call(string clip, float at, string operation) =>
        m_LunchboxAnimation![clip]?.Events.Add(new ClipEvent { Time = at, Operation = operation });

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_LatchButton.Live?.UnregisterObserver(this);
    }

    /// <summary>Shows it closed at once.</summary>
    public void ResetAnimation()
    {
        if (m_LunchboxAnimation?[START_ANIMATION_NAME] is not { } close)
            return;
        m_LunchboxAnimation.Play(START_ANIMATION_NAME);
        close.Time = close.Length;
        m_LunchboxAnimation.Pose(START_ANIMATION_NAME, close.Length);
    }

    public void OpenLunchbox(OnAnimationEnd? ended, OnAnimationUpdate? updated = null) =>
        Move(m_AnimationOpenClipName, SFX_OPEN, ended, updated);

    public void CloseLunchbox(OnAnimationEnd? ended, OnAnimationUpdate? updated = null) =>
        Move(m_AnimationCloseClipName, SFX_CLOSE, ended, updated);

    void Move(string clip, string sound, OnAnimationEnd? ended, OnAnimationUpdate? updated)
    {
        AnimationEndDelegate = ended;
        AnimationUpdateDelegate = updated;
        m_AnimationPlaying = true;
        AudioManager.Instance?.PlaySFX(sound);
        m_LunchboxAnimation.Live?.Play(clip);
    }

    protected override void OnLateFrame()
    {
        if (!m_AnimationPlaying || PauseManager.Instance.IsPaused)
            return;
        AnimationUpdateDelegate?.Invoke();
        if (m_LunchboxAnimation != null && m_LunchboxAnimation.IsPlaying())
            return;
        m_AnimationPlaying = false;
        if (AnimationEndDelegate is not { } ended)
            return;
        // Forgotten before the call, which may well move the lid again.
        (AnimationEndDelegate, AnimationUpdateDelegate) = (null, null);
        ended();
    }

    public void EnableLatchButton(bool enable, OnLatchPress? pressed)
    {
        m_LatchButton.Live?.IsEnabled = enable;
        LatchPressDelegate = pressed;
    }

    public void EnableLunchboxButtons(bool enable) => EnableLatchButton(enable, null);

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!m_AnimationPlaying && m_LatchButton != null && m_LatchButton.IsFired(subject, argument))
            LatchPressDelegate?.Invoke();
    }

    // ---- what the child makes on it ----

    public void Initialize(LunchboxManager manager)
    {
        m_LunchboxManagerParent = manager;
        m_LunchboxAnimation?.Get<LunchboxAnimationEvents>()?.m_LunchBoxManager = manager;
        // It shows what is made live; the pictures are for the finished box.
        m_QZLunchBoxTextures.Live?.Owner.Active = false;
    }

    PositionScale? Anchor(bool fullView)
    {
        if (m_LunchboxManagerParent?.ShapeLayer is { } layer && LUNCH_BOX_ANCHORS.TryGetValue(layer.LunchboxName, out var anchors))
            return fullView ? anchors.m_FullViewCustomizationAnchor : anchors.m_ZoomedViewCustomizationAnchor;
        Log.Warning("LunchboxName is undefined.");
        return null;
    }

    public Vector3 GetShapePosition(bool fullView) => Anchor(fullView)?.m_Position ?? Vector3.Zero;

    public Vector3 GetShapeScale(bool fullView) => Anchor(fullView)?.m_LocalScale ?? Vector3.One;

    /// <summary>The layers ride with the lid.</summary>
    public void TransferLayers()
    {
        List<Transform> found = [];
        Transform.FindChildrenByName(found, m_AnimationParentNullMaskName);
        if (m_LunchboxManagerParent is not { } manager || found.Count == 0)
            return;
        foreach (LunchboxLayer? layer in (LunchboxLayer?[])[manager.StickerLayer, manager.DrawingLayer, manager.BackgroundLayer])
        {
            if (layer == null)
                continue;
            float depth = layer.Transform.LocalPosition.Z;
            layer.Owner.MoveUnder(found[0].Owner);
            (layer.Transform.LocalPosition, layer.Transform.LocalScale) = (new(0, 0, depth), Vector3.One);
        }
    }

    // ---- what it was, from its pictures ----

    public void ApplySurfaceAndGlitterTextures(GalleryItemData? item)
    {
        if (item is null || m_QZLunchBoxTextures == null)
            return;
        m_QZLunchBoxTextures.Dress(item.FullResolutionTexture, item.FullResolutionStickerTexture, item.FullResolutionGlitter);
        item.HandOver();
    }

    public void ApplySurfaceAndGlitterTexturesFromGalleryIndex(int index) =>
        ApplySurfaceAndGlitterTextures(GalleryItemManager.Instance.GetGalleryItem(index));

    public void ApplyLastSurfaceAndGlitterTextures() =>
        ApplySurfaceAndGlitterTexturesFromGalleryIndex(GalleryItemManager.Instance.GalleryItems.Count - 1);

    public void EnableAndScaleTextures(QZLunchbox.eMaskType place, bool enable)
    {
        if (m_QZLunchBoxTextures == null)
            return;
        m_QZLunchBoxTextures.m_MaskType = place;
        m_QZLunchBoxTextures.SetMaskSize();
        m_QZLunchBoxTextures.Owner.Active = enable;
    }
}
