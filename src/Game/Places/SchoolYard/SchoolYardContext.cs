namespace Corvel.QZB;

public class eSchoolYardStateId : TypeSafeEnum
{
    public static readonly eSchoolYardStateId ENTER_STATE = new();
    public static readonly eSchoolYardStateId INTRO_STATE = new();
    public static readonly eSchoolYardStateId ENTERSCHOOL_STATE = new();
    public static readonly eSchoolYardStateId LUNCHBOXOPENING_STATE = new();
    public static readonly eSchoolYardStateId EATING_STATE = new();
    public static readonly eSchoolYardStateId DAYNIGHTCYCLE_STATE = new();

    public static implicit operator eSchoolYardStateId(string value) => CastedImplicitOperator<eSchoolYardStateId>(value);
}

/// <summary>A day in the school yard: morning at the launch, lunch after a recipe.</summary>
public class SchoolYardContext : Context
{
    public const string LUNCH_BOX_PATH = ShapeLayer.ShapesPath;
    public const string SMALL_LUNCH_BOX_PATH = "Prefabs/SchoolRoom/";
    public const string GoToMainMenuAction = GameConstants.GO_TO_MAIN_MENU_ACTION;
    const string DefaultFood = GameConstants.SOUP_RECIPE_NAME;

    public static readonly Vector3 LUNCH_BOX_STARTING_POSITION = new(-2000, 0, -15);
    public static readonly Vector3 LUNCH_BOX_SHAPE_BENCH_SCALE = new(0.08f, 0.08f, 1);
    public static readonly Vector3 FIRST_LEVEL_SKY_POSITION = new(0, -612);
    public static readonly Vector3 SECOND_LEVEL_SKY_POSITION = new(0, -612);
    static readonly Vector3 OutOfSight = new(-5000, 0);

    [NotAuthored]
    public LunchboxShape? m_LunchBoxShape;

    [NotAuthored]
    public QZLunchbox? m_SmallQZLunchbox;

    [NotAuthored]
    public Transform? m_OldMaskScalingTransform;

    public QZAnimator? m_Yuzette;
    public SceneObject? m_LunchBoxHandAnchor;
    public FoodConsumptionController? m_FoodConsumptionController;
    public SceneObject? m_LunchBoxBenchAnchor;
    public QZAnimator? m_Bus;
    public SceneObject? m_SkyRenderer;
    public SceneObject? m_PibboRatAnimation;
    public ClockAnimationController? m_Clock;
    public Transform? m_FirstSkyLevel;
    public Transform? m_SecondSkyLevel;
    public ClipPlayer? m_FallingStar;

    [Authored]
    UIButton? _skipButton;

    [Authored]
    Transform? _lunchboxAnchor;

    Dictionary<string, object?> m_ViewParameters = [];
    bool _isLunchMusicDue;

    public Dictionary<string, object?> ViewParameters
    {
        get => m_ViewParameters;
        set => m_ViewParameters = value;
    }
    public QZAnimator? Yuzette => m_Yuzette;
    public FoodConsumptionController? FoodConsumptionController => m_FoodConsumptionController;
    public SceneObject? LunchBoxBenchAnchor => m_LunchBoxBenchAnchor;
    public QZAnimator? Bus => m_Bus;
    public SceneObject? SkyRenderer => m_SkyRenderer;
    public SceneObject? PibboRatAnimation => m_PibboRatAnimation;
    public ClockAnimationController? Clock => m_Clock;
    public Transform? FirstSkyLevel => m_FirstSkyLevel;
    public Transform? SecondSkyLevel => m_SecondSkyLevel;
    public UIButton? SkipButton => _skipButton;

    /// <summary>The night over everything; clear by day.</summary>
    public Material? Sky => m_SkyRenderer?.Get<Renderer>()?.OwnMaterial;

    public void SetNight(float alpha)
    {
        if (Sky is { } sky)
            sky.Color = sky.Color.WithAlpha(alpha);
    }

    /// <summary>She waits where her way into the school begins.</summary>
    public void ShowYuzette()
    {
        m_Yuzette?.Show(YuzetteAnimationConstants.SCHOOLYARD_ENTER_SCHOOL);
        if (m_Yuzette?.m_Animation is { } player)
            player.FadeTo(player.Default);
    }

    public static Camera? MainCamera => CameraManager.Present?.MainCamera.Live;

    /// <summary>It begins when the march to school is over.</summary>
    public void PlayLunchMusic() => _isLunchMusicDue = true;

    public void PlayNightMusic()
    {
        _isLunchMusicDue = false;
        if (AudioManager.Instance is not { } audio)
            return;
        audio.PlayMusic("Music_Night");
        audio.SetMusicAsLooping(false);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!_isLunchMusicDue || AudioManager.Instance is not { IsPlayingMusic: false, MusicPaused: false, IsAway: false } audio)
            return;
        _isLunchMusicDue = false;
        audio.SetMusicAsLooping(true);
        audio.PlayMusic("Music_Lunch_Loop", false);
    }

    protected override void OnWake()
    {
        base.OnWake();
        _skipButton.Live?.ButtonFiredResponse += SkipTransition;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _skipButton.Live?.ButtonFiredResponse -= SkipTransition;
    }

    /// <summary>Builds the lunchbox that the child packed, small for the hand and large for eating.</summary>
    public void CreateLunchBox()
    {
        var view = Owner.GetInParents<View>(true) ?? FlowManager.Instance.CurrentView;
        var big = LunchboxBuilder.Template(LUNCH_BOX_PATH, RecipeManager.Instance.m_LunchBoxID) is { } template ? Copy(template) : null;
        if (view != null)
            m_SmallQZLunchbox = LunchboxBuilder.LoadPacked(SMALL_LUNCH_BOX_PATH, view.Transform);
        if (m_SmallQZLunchbox != null && _lunchboxAnchor != null)
        {
            m_SmallQZLunchbox.Owner.MoveUnder(_lunchboxAnchor.Owner);
            if (m_SmallQZLunchbox.HandleAnchor is { } handle)
                m_SmallQZLunchbox.Transform.LocalPosition += m_SmallQZLunchbox.Transform.Position - handle.Position;
        }
        Follower?.Follow(m_LunchBoxHandAnchor?.Transform);
        m_LunchBoxShape = big?.Get<LunchboxShape>();
        if (m_LunchBoxShape == null)
            return;
        if (view != null)
            big!.MoveUnder(view.Owner);
        (big!.Transform.LocalScale, big.Transform.Position) = (LUNCH_BOX_SHAPE_BENCH_SCALE, OutOfSight);
        if (RecipeManager.m_GalleryItemIndex < 0)
            m_LunchBoxShape.ApplyLastSurfaceAndGlitterTextures();
        else
            m_LunchBoxShape.ApplySurfaceAndGlitterTexturesFromGalleryIndex(RecipeManager.m_GalleryItemIndex);
        m_LunchBoxShape.ResetAnimation();
        StartRoutine(WaitForAnimationFix());
        if (m_FoodConsumptionController == null)
            return;
        string recipe = RecipeManager.Instance.LastRecipeName is { Length: > 0 } last ? last : DefaultFood;
        m_FoodConsumptionController.LoadConsumptionItem(recipe, m_LunchBoxShape.Transform);
        m_FoodConsumptionController.DisplayConsumptionItem(false);
        if (m_FoodConsumptionController.GetConsumptionItem() is not { } food)
            return;
        m_LunchBoxShape.LunchboxAnimation?.Get<LunchboxAnimationEvents>()?.m_ItemToDeactivateWhenClosed = food;
    }

    /// <summary>What carries the box along with her hand.</summary>
    public AlignWithTarget? Follower =>
        _lunchboxAnchor == null ? null : _lunchboxAnchor.Get<AlignWithTarget>() ?? _lunchboxAnchor.Owner.Add<AlignWithTarget>();

    public System.Collections.IEnumerator WaitForAnimationFix()
    {
        yield return Wait.EndOfFrame;
        if (m_LunchBoxShape == null)
            yield break;
        m_LunchBoxShape.Transform.Position = LUNCH_BOX_STARTING_POSITION;
        m_LunchBoxShape.Owner.Active = false;
    }

    /// <summary>Where the large box covers the small one on the bench.</summary>
    public (Vector3 Place, Vector3 Size) OnBench(LunchboxShape big)
    {
        float depth = big.Transform.Position.Z;
        if (
            m_SmallQZLunchbox is not { IsDestroyed: false, SurfaceTexture.Transform: { } smallLid }
            || big.QZLunchBoxTextures?.SurfaceTexture?.Transform is not { } lid
        )
            return ((LunchBoxBenchAnchor?.Transform.Position ?? default).WithZ(depth), LUNCH_BOX_SHAPE_BENCH_SCALE);
        var (from, to) = (lid.WorldScale, smallLid.WorldScale);
        var shrinking = new Vector3(to.X / from.X, to.Y / from.Y, 1);
        var place = smallLid.Position - Vector3.Scale(lid.Position - big.Transform.Position, shrinking);
        return (place.WithZ(depth), Vector3.Scale(big.Transform.LocalScale, shrinking));
    }

    public void DestroyLunchboxes()
    {
        Destroy(m_LunchBoxShape.Live?.Owner);
        Destroy(m_SmallQZLunchbox.Live?.Owner);
        m_LunchBoxShape = null;
        m_SmallQZLunchbox = null;
    }

    /// <summary>The picture stands still until the curtain has shut. Lunchboxes and the camera's place go with the view.</summary>
    public void SkipTransition()
    {
        Enabled = false; // else a state that ends meanwhile would ask for the cafeteria again
        foreach (var state in States)
        {
            state.StopAllRoutines();
            Tweens.Kill(state);
        }
        FlowManager.Instance.TriggerAction(GoToMainMenuAction, m_ViewParameters);
    }
}
