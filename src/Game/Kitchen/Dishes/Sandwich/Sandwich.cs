using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>Bread, spread, fillings, bread, picks, and at last two cuts through all of it.</summary>
public partial class Sandwich : Dessert, IRemembersState
{
    public enum eState
    {
        EMPTY_PLATE,
        BREAD_SLICE,
        SANDWICH,
        SLICING,
        COCKTAIL_PICKS,
    }

    public const float SLICING_BOTTOM_DEPTH = -30;
    public const string BOTTOM_BREAD_ANCHOR_TYPE = "BottomBreadAnchor";
    public const string PESTO_MASK_PATH = "Textures/Masks/PestoMask";
    public const string WORLD_SPACE_MASK_PATH = "Textures/Masks/SandwichMask";
    public const string WORLD_SPACE_MASK_RIGHT_PATH = "Textures/Masks/SandwichMaskRight";
    public const string WORLD_SPACE_MASK_LEFT_PATH = "Textures/Masks/SandwichMaskLeft";
    public const string SANDWICH_CONTENT_DUPLICATE_RIGHT = "DuplicatedContentRight";
    public const string SANDWICH_CONTENT_DUPLICATE_LEFT = "DuplicatedContentLeft";
    const float TimeUp = 0.35f;
    const string FirstSection = "SliceSections/SliceSection01";
    const string SecondSection = "SliceSections/SliceSection02";
    const string Overlay = "/Overlay";
    const float SlideInSeconds = 1;
    const float StripDepth = 0.1f;

    static readonly Vector2 WORLD_SPACE_MASK_SIZE = new(1024, 768);
    static readonly Vector3 TOP_SLICE_OFFSET_FROM_ASSEMBLED_ANCHOR = new(0, 210, 0);

    // One depth for each of the two cuts: the half on the knife's way comes to the front.
    static readonly float[] TOP_BREAD_LEFT_SLICE_DEPTHS = [-10, 0];
    static readonly float[] TOP_BREAD_RIGHT_SLICE_DEPTHS = [1, -10];
    static readonly float[] BOTTOM_BREAD_LEFT_SLICE_DEPTHS = [-10, 0];
    static readonly float[] BOTTOM_BREAD_RIGHT_SLICE_DEPTHS = [0, -10];
    static readonly float[] COCKTAIL_PICK_LEFT_SLICE_DEPTHS = [-10, 1];
    static readonly float[] COCKTAIL_PICK_RIGHT_SLICE_DEPTHS = [1.5f, -10];
    static readonly float[] BOTTOM_BREAD_LEFT_CONTENT_DEPTHS = [-15, -1];
    static readonly float[] BOTTOM_BREAD_RIGHT_CONTENT_DEPTHS = [-1, -15];

    BreadSlice? m_BottomBreadSlice;
    public BreadSlice? m_TopBreadSlice;
    public SandwichCocktailPicks? m_CocktailPicks;
    public SceneObject? m_Slicing;
    public SceneObject? m_Spread;
    public Transform? m_WorldSpaceMaskAnchor;

    [Authored]
    Transform? _foodAnchor;

    [Authored]
    Transform? _onFillings;

    [Authored]
    Vector3 _foodOffsetOntoPlate = new(0, 30, 0);

    [Authored]
    Vector3 _lidStart;

    Tween? _wayUp;
    eState m_CurrentState;
    int m_SliceCount;
    CorvelSprite? m_OverlayMask1;
    CorvelSprite? m_OverlayMask2;
    bool m_SlicingStarted;
    bool m_SlicingSequenceStarted;
    InterpolationAnimation? m_SlideInAnimation;
    InterpolationCompleteDelegate? m_OnSlideInComplete;
    SceneObject? m_ContentDuplicateRight;
    SceneObject? m_ContentDuplicateLeft;

    public BreadSlice? TopBreadSlice => m_TopBreadSlice;
    public SandwichCocktailPicks? CocktailPicks => m_CocktailPicks;
    public eState CurrentState => m_CurrentState;

    /// <summary>What a child who goes back finds again.</summary>
    readonly record struct Look(eState State, bool IsClosed, bool HasPicks, bool IsSplit);

    AssembleController? Lid => m_TopBreadSlice?.Get<AssembleController>();
    List<CocktailPickAssembleController> Picks => m_CocktailPicks?.GetAllInChildren<CocktailPickAssembleController>(true) ?? [];
    public object State
    {
        get => new Look(m_CurrentState, Lid is { IsAssembled: true }, Picks.Exists(static pick => pick.IsAssembled), IsSplit);
        set
        {
            var (state, isClosed, hasPicks, isSplit) = (Look)value;
            if (isSplit)
                return; // nothing changes the quarter any more
            bool liesThere = isClosed || state == eState.SANDWICH && Lid is { IsAssembled: true }; // and is lifted from there
            UndoSplit();
            UndoCuts();
            if (!hasPicks)
                foreach (var pick in Picks)
                    pick.TakeOut();
            SetState(eState.EMPTY_PLATE);
            while (m_CurrentState != state)
                SetState(NextState);
            SetAssemblablesActive(m_CocktailPicks?.Owner, state == eState.COCKTAIL_PICKS && !hasPicks);
            if (Lid is not { } lid)
                return;
            m_SlideInAnimation.Live?.StopAnimation(false);
            lid.Get<HoverAnimation>()?.StopHovering();
            lid.Reset();
            lid.IsAssembled = isClosed;
            if (liesThere && lid.AssembledAnchor is { } closed)
                lid.Transform.Position = closed.Transform.Position;
            else
                lid.Transform.LocalPosition = _lidStart;
        }
    }
    eState NextState =>
        m_CurrentState switch
        {
            eState.EMPTY_PLATE => eState.BREAD_SLICE,
            eState.BREAD_SLICE => eState.SANDWICH,
            eState.SANDWICH => eState.COCKTAIL_PICKS,
            _ => eState.SLICING,
        };

    protected override void OnWake()
    {
        base.OnWake();
        Reset();
    }

    /// <summary>A slice that still hangs over the fillings when the child goes back leaves upwards, as it came.</summary>
    public override void OnStepChange()
    {
        base.OnStepChange();
        if (m_CurrentState != eState.SANDWICH || Lid is not { IsAssembled: false } lid)
            return;
        m_SlideInAnimation.Live?.StopAnimation(false);
        lid.Get<HoverAnimation>()?.StopHovering();
        _wayUp = Tweens.MoveLocally(lid.Transform, _lidStart.WithZ(lid.Transform.LocalPosition.Z), TimeUp).Ease(Ease.InQuad).With(lid);
    }

    public override bool IsReadyToExit() => base.IsReadyToExit() && _wayUp is not { IsActive: true };

    // ---- what is on the plate ----

    static void Show(SceneObject? part, bool visible) => part.Live?.Active = visible;

    void SetState(eState state)
    {
        m_CurrentState = state;
        switch (state)
        {
            case eState.EMPTY_PLATE:
                Show(m_TopBreadSlice?.Owner, false);
                Show(m_CocktailPicks?.Owner, false);
                Show(m_Slicing, false);
                Show(m_Spread, false);
                SetAssemblablesActive(m_TopBreadSlice?.Owner, false);
                SetAssemblablesActive(m_CocktailPicks?.Owner, false);
                break;
            case eState.BREAD_SLICE:
                Show(m_Spread, true);
                break;
            case eState.SANDWICH:
                LiftOntoFillings();
                Show(m_TopBreadSlice?.Owner, true);
                break;
            case eState.COCKTAIL_PICKS:
                Show(m_CocktailPicks?.Owner, true);
                SetAssemblablesActive(m_CocktailPicks?.Owner, true);
                UpdateCocktailPickHeightClippers(m_CocktailPicks?.Owner);
                break;
            case eState.SLICING:
                PlaceOverlays();
                Show(m_Slicing, true);
                break;
        }
    }

    public override void UpdateState(int stateIndex)
    {
        if (!HasState(stateIndex, (int)eState.COCKTAIL_PICKS))
            return;
        base.UpdateState(stateIndex);
        if (m_CurrentState != eState.SLICING)
            SetState(NextState);
    }

    /// <summary>The upper bread, the picks and the cuts lie as high as there are fillings.</summary>
    void LiftOntoFillings()
    {
        if (_onFillings == null || Get<SandwichContentController>()?.m_IngredientLayerController is not { m_MinLayer: { } ground } stack)
            return;
        float height =
            stack.GetLastLayerContainingCollider() == null ? 0 : (stack.GetLayersHeight() - ground.Position.Y) / Transform.WorldScale.Y;
        _onFillings.LocalPosition = _onFillings.LocalPosition.WithY(height);
    }

    public override void Reset()
    {
        base.Reset();
        (
            m_SliceCount switch
            {
                0 => Section(FirstSection),
                1 => Section(SecondSection),
                _ => null,
            }
        )?.Reset();
        if (!m_SlicingStarted && FlowManager.Present?.CurrentView is not SlicingStepView)
            SetState(eState.EMPTY_PLATE);
    }

    SandwichSliceSection? Section(string path) => m_Slicing?.Child(path)?.Get<SandwichSliceSection>();

    public static void SetAssemblablesActive(SceneObject? root, bool enabled)
    {
        if (root != null)
            foreach (var part in root.GetAllInChildren<AssembleController>(true))
                part.Enabled = enabled;
    }

    public static void UpdateCocktailPickHeightClippers(SceneObject? root)
    {
        if (root == null)
            return;
        foreach (var pick in root.GetAllInChildren<CocktailPickAssembleController>(true))
            if (pick.GetInChildren<CocktailPickHeightClipper>(true) is { } clipper)
            {
                clipper.Anchor = pick.m_IndentSprite?.Owner;
                clipper.UpdateClipPositions(); // its photograph is taken before the next frame
            }
    }

    public void ResetCocktailPickHeightClippers() => UpdateCocktailPickHeightClippers(m_CocktailPicks?.Owner);

    // ---- bread ----

    public BreadSlice? GetBottomBreadSlice()
    {
        foreach (var anchor in GetAllInChildren<RecipeItemAnchor>(true))
            if (anchor.AnchorType == BOTTOM_BREAD_ANCHOR_TYPE)
                return anchor.Placed?.GetInChildren<BreadSlice>(true); // the one before may still be leaving
        return null;
    }

    public void SetBreadSprites(string breadPrefix)
    {
        if (m_TopBreadSlice != null)
        {
            m_TopBreadSlice.SetBreadType(breadPrefix);
            m_TopBreadSlice.ToggleCutMaskVisibility(false, 3, 4);
        }
        m_OverlayMask1 = m_Slicing?.Child(FirstSection + Overlay)?.Get<CorvelSprite>();
        m_OverlayMask2 = m_Slicing?.Child(SecondSection + Overlay)?.Get<CorvelSprite>();
        if (BreadSlice.LoadMasks(breadPrefix)?.Get<CorvelSpriteAtlasData>() is { } masks)
        {
            DressOverlay(m_OverlayMask1, masks, BreadSlice.MaskName(breadPrefix, 1), BreadSlice.ClipHeight);
            DressOverlay(m_OverlayMask2, masks, BreadSlice.MaskName(breadPrefix, 2), BreadSlice.ClipWidth);
            PlaceOverlays();
        }
        m_BottomBreadSlice = GetBottomBreadSlice();
        if (m_BottomBreadSlice == null)
            return;
        if (m_BottomBreadSlice.Crumb is { } crumb)
            m_TopBreadSlice?.Crumb?.Color = crumb.Color;
        m_BottomBreadSlice.ToggleCutMaskVisibility(false, 3);
        m_BottomBreadSlice.SetShadersForMasksAndOverlays();
        Section(FirstSection)?.SecondOverlayLayer = m_BottomBreadSlice.OverlayRight;
        Section(SecondSection)?.SecondOverlayLayer = m_BottomBreadSlice.OverlayLeft;
    }

    static void DressOverlay(CorvelSprite? overlay, CorvelSpriteAtlasData masks, string sprite, string shader)
    {
        if (overlay == null)
            return;
        overlay.SwitchCollectionAndSprite(masks, sprite);
        BreadSlice.SetShader(overlay, shader);
    }

    /// <summary>On the cuts of the upper slice, wherever it lies now.</summary>
    void PlaceOverlays()
    {
        if (m_TopBreadSlice == null)
            return;
        m_TopBreadSlice.SetOverlayPositions(1, m_OverlayMask1?.Transform);
        m_TopBreadSlice.SetOverlayPositions(2, m_OverlayMask2?.Transform);
    }

    public bool HasTopSlice => m_TopBreadSlice is { IsActiveAndEnabled: true };

    public void PlaceTopBreadSlice(InterpolationCompleteDelegate? callback)
    {
        if (m_TopBreadSlice == null)
        {
            callback?.Invoke(Owner);
            return;
        }
        var slice = m_TopBreadSlice.Transform;
        m_OnSlideInComplete = callback;
        var to = m_TopBreadSlice.Get<AssembleController>()?.AssembledAnchor is { } anchor
            ? anchor.Transform.LocalPosition + TOP_SLICE_OFFSET_FROM_ASSEMBLED_ANCHOR
            : default;
        m_SlideInAnimation = InterpolationAnimation.InterpolateObject(
            slice.Owner,
            to,
            slice.LocalEuler,
            slice.LocalScale,
            SlideInSeconds,
            InterpolationEaseInOutType.Quad,
            OnTopSliceThere
        );
        m_SlideInAnimation.StartAnimation();
    }

    void OnTopSliceThere(SceneObject animated)
    {
        SetAssemblablesActive(m_TopBreadSlice?.Owner, true);
        m_TopBreadSlice?.Get<HoverAnimation>()?.StartHovering(true);
        var call = m_OnSlideInComplete;
        m_OnSlideInComplete = null;
        call?.Invoke(animated);
    }

    public void StopBreadAssemblingInactivityAnimation()
    {
        m_TopBreadSlice?.Get<HoverAnimation>()?.StopHovering();
        m_TopBreadSlice?.Get<SnapToAnchorAssembleController>()?.ReturnToStart();
    }
}
