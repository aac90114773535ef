using System.Globalization;
using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>Bread, spread, fillings, bread, picks, and at last two cuts through all of it.</summary>
public class Sandwich : Dessert, IRemembersState
{
    public enum eState { EMPTY_PLATE, BREAD_SLICE, SANDWICH, SLICING, COCKTAIL_PICKS }

    public const float SLICING_BOTTOM_DEPTH = -30;
    public const string BOTTOM_BREAD_ANCHOR_TYPE = "BottomBreadAnchor", COCKTAIL_PICK_ASSEMBLING_TYPE = "CocktailPick", PESTO_MASK_PATH = "Textures/Masks/PestoMask", WORLD_SPACE_MASK_PATH = "Textures/Masks/SandwichMask",
        WORLD_SPACE_MASK_RIGHT_PATH = "Textures/Masks/SandwichMaskRight", WORLD_SPACE_MASK_LEFT_PATH = "Textures/Masks/SandwichMaskLeft",
        SANDWICH_CONTENT_DUPLICATE_RIGHT = "DuplicatedContentRight", SANDWICH_CONTENT_DUPLICATE_LEFT = "DuplicatedContentLeft";
    const string FirstSection = "SliceSections/SliceSection01", SecondSection = "SliceSections/SliceSection02", Overlay = "/Overlay";
    const float SlideInSeconds = 1;

    static readonly Vector2 WORLD_SPACE_MASK_SIZE = new(1024, 768);
    static readonly Vector3 TOP_SLICE_OFFSET_FROM_ASSEMBLED_ANCHOR = new(0, 210, 0);
    // One depth for each of the two cuts: the half on the knife's way comes to the front.
    static readonly float[] TOP_BREAD_LEFT_SLICE_DEPTHS = [-10, 0], TOP_BREAD_RIGHT_SLICE_DEPTHS = [1, -10], BOTTOM_BREAD_LEFT_SLICE_DEPTHS = [-10, 0], BOTTOM_BREAD_RIGHT_SLICE_DEPTHS = [0, -10],
        COCKTAIL_PICK_LEFT_SLICE_DEPTHS = [-10, 1], COCKTAIL_PICK_RIGHT_SLICE_DEPTHS = [1.5f, -10], BOTTOM_BREAD_LEFT_CONTENT_DEPTHS = [-15, -1], BOTTOM_BREAD_RIGHT_CONTENT_DEPTHS = [-1, -15];

    BreadSlice? m_BottomBreadSlice;
    public BreadSlice? m_TopBreadSlice;
    public SandwichCocktailPicks? m_CocktailPicks;
    public SceneObject? m_Slicing, m_Spread;
    public Transform? m_WorldSpaceMaskAnchor;
    [Authored] Transform? _foodAnchor;
    [Authored] Vector3 _foodOffsetOntoPlate = new(0, 30, 0);
    eState m_CurrentState;
    int m_SliceCount;
    CorvelSprite? m_OverlayMask1, m_OverlayMask2;
    bool m_SlicingStarted, m_SlicingSequenceStarted;
    InterpolationAnimation? m_SlideInAnimation;
    InterpolationCompleteDelegate? m_OnSlideInComplete;
    SceneObject? m_ContentDuplicateRight, m_ContentDuplicateLeft;

    public BreadSlice? TopBreadSlice => m_TopBreadSlice;
    public SandwichCocktailPicks? CocktailPicks => m_CocktailPicks;
    public object State { get => m_CurrentState; set => SetState((eState)value); }

    protected override void OnWake()
    {
        base.OnWake();
        Reset();
    }

    // ---- what is on the plate ----

    static void Show(SceneObject? part, bool visible) { if (part != null) part!.Active = visible; }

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
            case eState.BREAD_SLICE: Show(m_Spread, true); break;
            case eState.SANDWICH: Show(m_TopBreadSlice?.Owner, true); break;
            case eState.COCKTAIL_PICKS:
                Show(m_CocktailPicks?.Owner, true);
                SetAssemblablesActive(m_CocktailPicks?.Owner, true);
                UpdateCocktailPickHeightClippers(m_CocktailPicks?.Owner);
                break;
            case eState.SLICING: Show(m_Slicing, true); break;
        }
    }

    public override void UpdateState(int stateIndex)
    {
        if (stateIndex > (int)eState.COCKTAIL_PICKS)
        {
            Log.Warning(string.Create(CultureInfo.InvariantCulture, $"Invalid state index ({stateIndex})."), Owner);
            return;
        }
        base.UpdateState(stateIndex);
        if (m_CurrentState != eState.SLICING)
            SetState(m_CurrentState switch { eState.EMPTY_PLATE => eState.BREAD_SLICE, eState.BREAD_SLICE => eState.SANDWICH, eState.SANDWICH => eState.COCKTAIL_PICKS, _ => eState.SLICING });
    }

    public override void Reset()
    {
        base.Reset();
        (m_SliceCount switch { 0 => Section(FirstSection), 1 => Section(SecondSection), _ => null })?.Reset();
        if (!m_SlicingStarted && (FlowManager.IsInstanceNull || FlowManager.Instance.CurrentView is not SlicingStepView)) SetState(eState.EMPTY_PLATE);
    }
    SandwichSliceSection? Section(string path) => m_Slicing?.Child(path)?.Get<SandwichSliceSection>();

    public static void SetAssemblablesActive(SceneObject? root, bool enabled) { if (root != null) foreach (var part in root!.GetAllInChildren<AssembleController>(true)) part.Enabled = enabled; }

    public static void UpdateCocktailPickHeightClippers(SceneObject? root)
    {
        if (root == null) return;
        foreach (var pick in root!.GetAllInChildren<AssembleController>(true))
            if (pick.AssemblingType == COCKTAIL_PICK_ASSEMBLING_TYPE && pick.GetInChildren<CocktailPickHeightClipper>(true) is { } clipper) clipper.Anchor = pick.AssembledAnchor;
    }
    public void ResetCocktailPickHeightClippers() => UpdateCocktailPickHeightClippers(m_CocktailPicks?.Owner);

    // ---- bread ----

    public BreadSlice? GetBottomBreadSlice()
    {
        foreach (var anchor in GetAllInChildren<RecipeItemAnchor>(true)) if (anchor.AnchorType == BOTTOM_BREAD_ANCHOR_TYPE) return anchor.GetInChildren<BreadSlice>(true);
        return null;
    }

    public void SetBreadSprites(string breadPrefix)
    {
        if (m_TopBreadSlice != null)
        {
            m_TopBreadSlice!.SetBreadType(breadPrefix);
            m_TopBreadSlice.ToggleCutMaskVisibility(false, 3, 4);
        }
        m_OverlayMask1 = m_Slicing?.Child(FirstSection + Overlay)?.Get<CorvelSprite>();
        m_OverlayMask2 = m_Slicing?.Child(SecondSection + Overlay)?.Get<CorvelSprite>();
        if (BreadSlice.LoadMasks(breadPrefix)?.Get<CorvelSpriteAtlasData>() is { } masks)
        {
            DressOverlay(m_OverlayMask1, masks, BreadSlice.MaskName(breadPrefix, 1), BreadSlice.ClipHeight, 1);
            DressOverlay(m_OverlayMask2, masks, BreadSlice.MaskName(breadPrefix, 2), BreadSlice.ClipWidth, 2);
        }
        m_BottomBreadSlice = GetBottomBreadSlice();
        if (m_BottomBreadSlice == null) return;
        m_BottomBreadSlice!.ToggleCutMaskVisibility(false, 3);
        m_BottomBreadSlice.SetShadersForMasksAndOverlays();
        if (Section(FirstSection) is { } first) first.SecondOverlayLayer = m_BottomBreadSlice.OverlayRight;
        if (Section(SecondSection) is { } second) second.SecondOverlayLayer = m_BottomBreadSlice.OverlayLeft;
    }

    void DressOverlay(CorvelSprite? overlay, CorvelSpriteAtlasData masks, string sprite, string shader, int mask)
    {
        if (overlay == null) return;
        overlay!.SwitchCollectionAndSprite(masks, sprite);
        BreadSlice.SetShader(overlay, shader);
        if (m_TopBreadSlice != null) m_TopBreadSlice!.SetOverlayPositions(mask, overlay.Transform);
    }

    public void PlaceTopBreadSlice(InterpolationCompleteDelegate? callback)
    {
        if (m_TopBreadSlice == null) return;
        var slice = m_TopBreadSlice!.Transform;
        m_OnSlideInComplete = callback;
        var to = m_TopBreadSlice.Get<AssembleController>()?.AssembledAnchor is { } anchor ? anchor.Transform.LocalPosition + TOP_SLICE_OFFSET_FROM_ASSEMBLED_ANCHOR : default;
        m_SlideInAnimation = InterpolationAnimation.InterpolateObject(slice.Owner, to, slice.LocalEuler, slice.LocalScale, SlideInSeconds, InterpolationEaseInOutType.Quad, OnTopSliceThere);
        m_SlideInAnimation.IsLocal = true;
    }
    void OnTopSliceThere(SceneObject animated)
    {
        SetAssemblablesActive(m_TopBreadSlice?.Owner, true);
        m_TopBreadSlice?.Get<HoverAnimation>()?.StartHovering(true);
        var call = m_OnSlideInComplete;
        m_OnSlideInComplete = null;
        call?.Invoke(animated);
    }
    public void StopBreadAssemblingInactivityAnimation() => m_TopBreadSlice?.Get<HoverAnimation>()?.StopHovering();

    // ---- cutting ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not SandwichSlicingSequence || argument is not SlicingSequence.eSlicingEvent what) return;
        if (what == SlicingSequence.eSlicingEvent.SECTION_FINISHED) m_SliceCount++;
        else if (what == SlicingSequence.eSlicingEvent.SECTION_STARTED)
        {
            m_SlicingStarted = true;
            OnSectionStarted();
        }
    }

    void OnSectionStarted()
    {
        if (m_SliceCount == 0 && !m_SlicingSequenceStarted)
        {
            DuplicateContent();
            ApplySandwichMasks(false);
            SetBottomQuarterDepth(SLICING_BOTTOM_DEPTH);
            m_SlicingSequenceStarted = true;
        }
        if (m_SliceCount >= TOP_BREAD_LEFT_SLICE_DEPTHS.Length) return;
        SetDepth(m_BottomBreadSlice?.Left?.Transform, BOTTOM_BREAD_LEFT_SLICE_DEPTHS[m_SliceCount], true);
        SetDepth(m_BottomBreadSlice?.Right?.Transform, BOTTOM_BREAD_RIGHT_SLICE_DEPTHS[m_SliceCount], true);
        SetDepth(m_TopBreadSlice?.Right?.Transform, TOP_BREAD_RIGHT_SLICE_DEPTHS[m_SliceCount], true);
        SetDepth(m_CocktailPicks?.CocktailPickRight?.Transform, COCKTAIL_PICK_RIGHT_SLICE_DEPTHS[m_SliceCount], true);
        SetDepth(m_TopBreadSlice?.Left?.Transform, TOP_BREAD_LEFT_SLICE_DEPTHS[m_SliceCount], true);
        SetDepth(m_CocktailPicks?.CocktailPickLeft?.Transform, COCKTAIL_PICK_LEFT_SLICE_DEPTHS[m_SliceCount], true);
        SetDepth(m_ContentDuplicateRight?.Transform, BOTTOM_BREAD_RIGHT_CONTENT_DEPTHS[m_SliceCount], true);
        SetDepth(m_ContentDuplicateLeft?.Transform, BOTTOM_BREAD_LEFT_CONTENT_DEPTHS[m_SliceCount], true);
        SetOverlayMasks();
    }

    void SetOverlayMasks()
    {
        bool first = m_SliceCount == 0;
        Show(m_OverlayMask2?.Owner, !first);
        if (m_TopBreadSlice != null)
        {
            if (first) m_TopBreadSlice!.ToggleCutMaskVisibility(false, 1, 2);
            m_TopBreadSlice!.ToggleCutMaskVisibility(first, 3, 4);
        }
        if (m_BottomBreadSlice == null) return;
        if (first)
        {
            m_BottomBreadSlice!.ToggleOverlayMaskVisibility(true, "both");
            m_BottomBreadSlice.ToggleCutMaskVisibility(false, 1, 2);
        }
        m_BottomBreadSlice!.ToggleCutMaskVisibility(first, 3);
    }

    public static void SetDepth(Transform? node, float depth, bool isLocal)
    {
        if (node == null) return;
        if (isLocal) node!.LocalPosition = node.LocalPosition.WithZ(depth);
        else node!.Position = node.Position.WithZ(depth);
    }

    Transform? Filling => Get<SandwichContentController>()?.IngredientLayer;

    /// <summary>Each half shows the filling.</summary>
    void DuplicateContent()
    {
        if (Filling is not { } filling) return;
        m_ContentDuplicateRight = CopyOf(filling, SANDWICH_CONTENT_DUPLICATE_RIGHT);
        m_ContentDuplicateLeft = CopyOf(filling, SANDWICH_CONTENT_DUPLICATE_LEFT);
    }
    static SceneObject CopyOf(Transform filling, string name)
    {
        var copy = Copy(filling.Owner);
        copy.Name = name;
        copy.MoveUnder(filling.Parent?.Owner, keepWorld: false);
        copy.Transform.PlaceLocally(default, Quaternion.Identity);
        copy.Transform.LocalScale = Vector3.One;
        foreach (var painter in copy.GetAllInChildren<Renderer>()) painter.Enabled = true;
        return copy;
    }

    void SetBottomQuarterDepth(float depth)
    {
        SetDepth(Filling, depth, true);
        SetDepth(m_Spread?.Transform, depth, true);
        SetDepth(m_BottomBreadSlice?.Bottom?.Transform, depth, true);
        SetDepth(m_TopBreadSlice?.Bottom?.Transform, depth, true);
        SetDepth(m_CocktailPicks?.CocktailPickBottom?.Transform, depth, true);
    }

    // ---- masks ----

    public static bool IsUnderIngredientLayer(WorldSpaceMask mask) => mask.Transform.Parent?.Owner.Get<IngredientLayer>() != null;
    public static bool HasParent(Transform? node, string name)
    {
        if (node is null || string.IsNullOrEmpty(name)) return false;
        for (var above = node.Parent; above is not null; above = above.Parent) if (above.Name == name) return true;
        return false;
    }

    public void ApplySandwichMasks(bool includeBread)
    {
        Texture? whole = Assets.ByPath<Texture>(WORLD_SPACE_MASK_PATH), right = Assets.ByPath<Texture>(WORLD_SPACE_MASK_RIGHT_PATH), left = Assets.ByPath<Texture>(WORLD_SPACE_MASK_LEFT_PATH);
        foreach (var mask in GetAllInChildren<WorldSpaceMask>(true))
        {
            if (!includeBread && !IsUnderIngredientLayer(mask)) continue;
            mask.Owner.Active = true;
            mask.SetMask(m_WorldSpaceMaskAnchor, HasParent(mask.Transform, SANDWICH_CONTENT_DUPLICATE_RIGHT) ? right : HasParent(mask.Transform, SANDWICH_CONTENT_DUPLICATE_LEFT) ? left : whole, WORLD_SPACE_MASK_SIZE);
            mask.SetAlpha(0);
        }
        if (m_Spread == null || Assets.ByPath<Texture>(PESTO_MASK_PATH) is not { } spread) return;
        foreach (var canvas in m_Spread!.GetAllInChildren<RevealingCanvas>()) canvas.Get<Renderer>()?.OwnMaterial?.SetTexture("_MaskTex", spread);
    }

    // ---- the two halves ----

    public void DestroyDuplicatedContent()
    {
        Destroy(m_ContentDuplicateRight);
        Destroy(m_ContentDuplicateLeft);
        (m_ContentDuplicateRight, m_ContentDuplicateLeft) = (null, null);
    }

    public void CenterSandwichPieceOntoPlate()
    {
        if (m_WorldSpaceMaskAnchor != null) m_WorldSpaceMaskAnchor!.Position += _foodOffsetOntoPlate;
        if (_foodAnchor != null) _foodAnchor!.Position += _foodOffsetOntoPlate;
        ApplySandwichMasks(true);
    }

    public void DestroyExtraSandwichPieces()
    {
        foreach (var slice in (BreadSlice?[])[m_TopBreadSlice, m_BottomBreadSlice])
            foreach (var piece in (CorvelSprite?[])[slice?.Top, slice?.Left, slice?.Right]) Destroy(piece?.Owner);
        if (m_CocktailPicks == null) return;
        foreach (var piece in (SceneObject?[])[m_CocktailPicks!.CocktailPickTop, m_CocktailPicks.CocktailPickLeft, m_CocktailPicks.CocktailPickRight]) Destroy(piece);
    }
}

/// <summary>The fillings of the sandwich, and the bread below them.</summary>
public class SandwichContentController : BowlContentController
{
    public const string BREAD_SELECTION_STEP_NICKNAME = "BreadSelection", BREAD_DEFAULT = "BrownBread", LAYER_PATH = "SpecialIngredient/IngredientLayer/Sandwich";

    public IngredientLayerController? m_IngredientLayerController;
    public Transform? m_BottomBreadAnchor;

    public Transform? IngredientLayer => m_IngredientLayerController == null ? null : m_IngredientLayerController!.Transform;

    protected override void OnStart()
    {
        base.OnStart();
        ResetLayers();
        if (RecipeManager.Instance.Recipe?.GetRecipeStep(BREAD_SELECTION_STEP_NICKNAME) is AddToAnchorsRecipeStep { AddedItems.Count: > 0 } step && LoadItemFromAddToAnchorsStep(step, step.AddedItems.GetAt(0).Key) is { } bread)
            AddItemToBreadAnchor(bread is Component part ? part.Owner : bread as SceneObject);
    }

    public static object? LoadItemFromAddToAnchorsStep(AddToAnchorsRecipeStep? step, string itemName) => step is null || string.IsNullOrEmpty(itemName) ? null : RecipeAssetsLoader.LoadAssetItem(step.ItemType ?? typeof(RecipeItem), itemName, step.ItemPrefabPath);

    public void AddItemToBreadAnchor(SceneObject? item)
    {
        if (item == null || m_BottomBreadAnchor == null) return;
        var scale = item!.Transform.LocalScale;
        item.MoveUnder(m_BottomBreadAnchor!.Owner, keepWorld: false);
        item.Transform.PlaceLocally(default, Quaternion.Identity);
        item.Transform.LocalScale = scale;
    }

    protected override void PositionSpecialIngredient(SpecialIngredient specialIngredient) { } // the stack does
    protected override SpecialIngredient? LoadSpecialIngredient(string ingredientType) => RecipeAssetsLoader.LoadAssetItem<SpecialIngredient>(ingredientType, LAYER_PATH);
    protected override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientAdded(specialIngredient);
        if (m_IngredientLayerController != null) m_IngredientLayerController!.OnSpecialIngredientAdded(specialIngredient);
    }
    protected override void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientRemoved(specialIngredient);
        if (m_IngredientLayerController != null) m_IngredientLayerController!.OnSpecialIngredientRemoved(specialIngredient);
    }
    public void AddSpecialIngredientById(string id) { if (LoadSpecialIngredient(id) is { } layer) AddSpecialIngredientObject(id, layer); }
    public virtual void ResetLayers() { if (m_IngredientLayerController != null) m_IngredientLayerController!.ShowLayers(); }
    public void HideLayers(float ratio) { if (m_IngredientLayerController != null) m_IngredientLayerController!.HideLayers(ratio); }
}
