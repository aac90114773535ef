using Corvel.Audio;
using Corvel.Flow;
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB
{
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
        public const string AMBIANCE_LOOPING_SFX_KEY = "AMBIANCE_LOOPING_SFX";
        public const string MainMenuViewKey = "MAIN_MENU";
        const string StickerStepKey = "LUNCH_BOX_STICKER";
        const float WholeRoom = 384;

        public Renderer? m_Background;

        [Authored]
        SceneObject? _galleryContent;

        [Authored]
        Context? _galleryContext;

        string? _from;

        protected override void OnWake()
        {
            base.OnWake();
            if (m_Background?.OwnMaterial is { } material)
                material.Color = Color.White;
            if (FlowManager.Instance.LastActiveViewKey == MainMenuViewKey || AudioManager.Instance is not { } audio)
                return;
            audio.StopAllLoopingSFX();
            audio.SetMusicAsLooping(true);
            audio.PlayMusic("Music_MM_Music");
            audio.PlayLoopingSFX(AMBIANCE_LOOPING_SFX_KEY, AMBIANCE_LOOPING_SFX_PATH);
        }

        public override void OnViewLoaded(Dictionary<string, object?>? parameters)
        {
            _from = parameters?.GetValueOrDefault("FROM") as string;
            base.OnViewLoaded(parameters);
        }

        public override void StartOpeningSequence()
        {
            base.StartOpeningSequence();
            CafeteriaZoom.ForceCameraTo(WholeRoom, default);
            var recipe = RecipeManager.Instance;
            bool isMade = _from == StickerStepKey && recipe.m_LunchBoxID.Length > 0;
            if (isMade)
            {
                GalleryItemManager.Instance.SaveLunchboxPhotosToGallery(
                    recipe.m_LunchBoxID,
                    recipe.m_LunchBoxSurfaceThumbnail,
                    recipe.m_LunchBoxSurface,
                    recipe.m_LunchBoxSurfaceThumbnailStickers,
                    recipe.m_LunchBoxSurfaceStickers,
                    recipe.m_LunchBoxSurfaceGlitter
                );
                recipe.ForgetLunchboxPictures();
            }
            _galleryContext.Live?.SetCurrentState(isMade ? EGalleryState.Payoff : EGalleryState.Idle);
            _galleryContent.Live?.SetLayer(Layers.ByName("UI"), true);
        }
    }

    /// <summary>One kept lunchbox, large on a photograph.</summary>
    public class GalleryPolaroidView : View
    {
        public const string FULL_RES_BUILD_PATH = "Prefabs/LunchboxCustomization/LunchboxShapes/";
        static readonly Dictionary<string, Vector3> LunchBoxAnchorScale = Enumerable
            .Range(1, 12)
            .ToDictionary(n => "Lunchbox" + n, n => n is 8 or 9 or 11 or 12 ? new Vector3(0.4f, 0.4f, 1) : new Vector3(0.5f, 0.5f, 1));
        static readonly Dictionary<string, Vector3> LunchBoxAnchorPosition = Enumerable
            .Range(1, 12)
            .ToDictionary(
                n => "Lunchbox" + n,
                n => new Vector3(
                    0,
                    n == 8 ? 0
                        : n is 9 or 12 ? 25
                        : 50
                )
            );

        public Transform? m_PolaroidLunchboxAnchor;
        public Transform? m_FullScreenLunchboxAnchor;
        public Transform? m_OffScreenBottomLeftAnchor;
        public Transform? m_OffScreenBottomRightAnchor;
        int m_GalleryItemIndex = -1;

        public static float RenderWidth => Window.Width;
        public static float RenderHeight => Window.Height;

        public override void OnViewLoaded(Dictionary<string, object?>? parameters)
        {
            base.OnViewLoaded(parameters);
            if (parameters?.GetValueOrDefault("GALLERY_TEXTURE_INDEX") is not int index)
                return;
            m_GalleryItemIndex = index;
            if (
                GalleryItemManager.Instance.GetGalleryItem(index) is { } item
                && LunchboxBuilder.LoadFullResLunchbox(FULL_RES_BUILD_PATH, item) is { } box
            )
            {
                box.EnableLatchButton(false, null);
                if (m_PolaroidLunchboxAnchor is { } frame)
                {
                    var copy = Copy(box.Owner);
                    (frame.LocalPosition, frame.LocalScale) = (
                        LunchBoxAnchorPosition.GetValueOrDefault(item.ShapeID!, LunchBoxAnchorPosition["Lunchbox1"]),
                        LunchBoxAnchorScale.GetValueOrDefault(item.ShapeID!, LunchBoxAnchorScale["Lunchbox1"])
                    );
                    Put(copy, frame);
                    copy.SetLayer(Layers.ByName("GUI"), true);
                }
                if (m_FullScreenLunchboxAnchor is { } whole)
                    Put(box.Owner, whole);
                else
                    Destroy(box.Owner);
            }
            if (m_OffScreenBottomLeftAnchor is { } left)
                left.Position = left.Position with { X = -RenderWidth / 2 };
            if (m_OffScreenBottomRightAnchor is { } right)
                right.Position = right.Position with { X = RenderWidth / 2 };
        }

        static void Put(SceneObject box, Transform place)
        {
            box.MoveUnder(place.Owner, keepWorld: false);
            (box.Transform.LocalPosition, box.Transform.LocalScale, box.Transform.LocalRotation) = (
                Vector3.Zero,
                Vector3.One,
                Quaternion.Identity
            );
            if (box.Get<LunchboxShape>()?.QZLunchBoxTextures is not { } pictures)
                return;
            pictures.m_ScalingParent = place;
            pictures.SetMaskSize();
        }

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            if (m_GalleryItemIndex >= 0 && !GalleryItemManager.IsInstanceNull)
                GalleryItemManager.Instance.CleanItemFullResolution(m_GalleryItemIndex);
        }
    }
}

namespace Corvel
{
    using QZB;

    /// <summary>The child looks at its lunchboxes, or makes one more.</summary>
    public class GalleryIdleState : State
    {
        [Authored]
        string _stateId = "";

        [Authored]
        UIButton? _newLunchBoxButton;

        public LunchboxGalleryController? m_GalleryController;

        protected override void OnWake() => StateId = _stateId;

        public override void OnBegin()
        {
            base.OnBegin();
            m_GalleryController.Live?.Initialize(true);
            if (_newLunchBoxButton == null)
                return;
            _newLunchBoxButton.Owner.Active = true;
            _newLunchBoxButton.ButtonFiredResponse += MakeNew;
        }

        public override void OnEnd()
        {
            base.OnEnd();
            if (_newLunchBoxButton != null)
                _newLunchBoxButton.ButtonFiredResponse -= MakeNew;
        }

        public override string GetNextStateId() => "";

        void MakeNew()
        {
            RecipeManager.Instance.LoadRecipe(GameConstants.LunchboxRecipeName);
            RecipeManager.Instance.LogGalleryLunchboxStarted();
        }
    }

    /// <summary>The new lunchbox appears in its place; then the cafeteria.</summary>
    public class GalleryPayoffState : State
    {
        public const float PayoffDuration = 5;
        public const float LunchBoxRevealDelay = 0.3f;

        [Authored]
        string _stateId = "";

        [Authored]
        LunchboxGalleryController? _galleryController;

        [Authored]
        SceneObject? _newLunchBoxButton;

        [Authored]
        SceneObject? _homeButton;

        Timer? _payoffTimer;
        Timer? _lunchBoxRevealDelayTimer;

        protected override void OnWake() => StateId = _stateId;

        int Last => _galleryController == null ? -1 : _galleryController.Slots.Count - 1;

        public override void OnBegin()
        {
            base.OnBegin();
            if (_galleryController is { } shelf)
            {
                shelf.Initialize(true);
                shelf.ToggleGalleryButtons(false);
                shelf.ToggleItemSlotVisibility(Last, false);
            }
            foreach (var button in (SceneObject?[])[_newLunchBoxButton, _homeButton])
                button.Live?.Active = false;
            _lunchBoxRevealDelayTimer = new Timer(LunchBoxRevealDelay) { OnDone = () => _galleryController?.RevealLunchbox(Last) };
            _payoffTimer = new Timer(PayoffDuration) { OnDone = () => IsDone = true };
            _lunchBoxRevealDelayTimer.Start();
            _payoffTimer.Start();
        }

        public override void UpdateState()
        {
            base.UpdateState();
            _lunchBoxRevealDelayTimer?.Update();
            _payoffTimer?.Update();
        }

        public override void OnEnd()
        {
            base.OnEnd();
            RecipeManager.Instance.LogGalleryLunchboxCompleted(true);
            FlowManager.Instance.TriggerAction("GO_TO_MAIN_MENU", []);
        }

        public override string GetNextStateId() => "";

        protected override void OnDestroyed()
        {
            base.OnDestroyed();
            _payoffTimer = null;
            _lunchBoxRevealDelayTimer = null;
        }
    }
}
