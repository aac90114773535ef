namespace Corvel.QZB;

public partial class Sandwich
{
    // ---- cutting ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not SandwichSlicingSequence || argument is not SlicingSequence.eSlicingEvent what)
            return;
        if (what == SlicingSequence.eSlicingEvent.SECTION_FINISHED)
            m_SliceCount++;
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
        if (m_SliceCount >= TOP_BREAD_LEFT_SLICE_DEPTHS.Length)
            return;
        Bring(m_BottomBreadSlice?.Left?.Transform, BOTTOM_BREAD_LEFT_SLICE_DEPTHS[m_SliceCount]);
        Bring(m_BottomBreadSlice?.Right?.Transform, BOTTOM_BREAD_RIGHT_SLICE_DEPTHS[m_SliceCount]);
        Bring(m_TopBreadSlice?.Right?.Transform, TOP_BREAD_RIGHT_SLICE_DEPTHS[m_SliceCount]);
        Bring(m_CocktailPicks?.CocktailPickRight?.Transform, COCKTAIL_PICK_RIGHT_SLICE_DEPTHS[m_SliceCount]);
        Bring(m_TopBreadSlice?.Left?.Transform, TOP_BREAD_LEFT_SLICE_DEPTHS[m_SliceCount]);
        Bring(m_CocktailPicks?.CocktailPickLeft?.Transform, COCKTAIL_PICK_LEFT_SLICE_DEPTHS[m_SliceCount]);
        Bring(m_ContentDuplicateRight?.Transform, BOTTOM_BREAD_RIGHT_CONTENT_DEPTHS[m_SliceCount]);
        Bring(m_ContentDuplicateLeft?.Transform, BOTTOM_BREAD_LEFT_CONTENT_DEPTHS[m_SliceCount]);
        SetOverlayMasks();
    }

    void SetOverlayMasks()
    {
        bool first = m_SliceCount == 0;
        Show(m_OverlayMask2?.Owner, !first);
        if (m_TopBreadSlice != null)
        {
            if (first)
                m_TopBreadSlice.ToggleCutMaskVisibility(false, 1, 2);
            m_TopBreadSlice.ToggleCutMaskVisibility(first, 3, 4);
        }
        if (m_BottomBreadSlice == null)
            return;
        if (first)
        {
            m_BottomBreadSlice.ToggleOverlayMaskVisibility(true, "both");
            m_BottomBreadSlice.ToggleCutMaskVisibility(false, 1, 2);
        }
        m_BottomBreadSlice.ToggleCutMaskVisibility(first, 3);
    }

    /// <summary>Where the parts lie when nothing is cut.</summary>
    readonly Dictionary<Transform, float> _restingDepths = [];

    void Bring(Transform? part, float depth)
    {
        if (part == null)
            return;
        _restingDepths.TryAdd(part, part.LocalPosition.Z);
        SetDepth(part, depth, true);
    }

    void UndoCuts()
    {
        if (!m_SlicingSequenceStarted)
            return;
        m_SliceCount = 0;
        m_SlicingStarted = false;
        m_SlicingSequenceStarted = false;
        _maskScale = Vector3.Zero;
        DestroyDuplicatedContent();
        foreach (var (part, depth) in _restingDepths)
            SetDepth(part, depth, true);
        _restingDepths.Clear();
        foreach (var mask in GetAllInChildren<WorldSpaceMask>(true))
            mask.SetAlpha(1);
        MaskSpread(null);
        foreach (var slice in (BreadSlice?[])[m_TopBreadSlice, m_BottomBreadSlice])
        {
            if (slice == null)
                continue;
            slice.ToggleCutMaskVisibility(true, 1, 2);
            slice.ToggleCutMaskVisibility(false, 3, 4);
        }
        if (m_Slicing == null || m_Slicing.GetInChildren<SlicingSequence>(true) is not { } cuts)
            return;
        cuts.Reset();
        cuts.Disable();
    }

    public static void SetDepth(Transform? node, float depth, bool isLocal)
    {
        if (node == null)
            return;
        if (isLocal)
            node.LocalPosition = node.LocalPosition.WithZ(depth);
        else
            node.Position = node.Position.WithZ(depth);
    }

    Transform? Filling => Get<SandwichContentController>()?.IngredientLayer;

    /// <summary>Each half shows the filling.</summary>
    void DuplicateContent()
    {
        if (Filling is not { } filling)
            return;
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
        foreach (var painter in copy.GetAllInChildren<Renderer>())
            painter.Enabled = true;
        return copy;
    }

    void SetBottomQuarterDepth(float depth)
    {
        Bring(Filling, depth);
        Bring(m_Spread?.Transform, depth);
        Bring(m_BottomBreadSlice?.Bottom?.Transform, depth);
        Bring(m_TopBreadSlice?.Bottom?.Transform, depth);
        Bring(m_CocktailPicks?.CocktailPickBottom?.Transform, depth);
        // the strips that hide the cuts of the lower bread stay between it and the fillings
        Bring(m_BottomBreadSlice?.m_OverlayLeft?.Transform, depth - StripDepth);
        Bring(m_BottomBreadSlice?.m_OverlayRight?.Transform, depth - StripDepth);
        Bring(m_BottomBreadSlice?.GetBreadMask(3)?.Transform, depth - StripDepth);
    }

    // ---- masks ----

    /// <summary>Where the fillings are cut off at the ends, they are outlined like the bread.</summary>
    const float RimWidth = 0.004f;
    static readonly Color s_rim = new(0.45f, 0.22f, 0.07f);

    public static bool IsUnderIngredientLayer(WorldSpaceMask mask) => mask.Transform.Parent?.Owner.Get<IngredientLayer>() != null;

    public static bool HasParent(Transform? node, string name)
    {
        if (node is null || string.IsNullOrEmpty(name))
            return false;
        for (var above = node.Parent; above is not null; above = above.Parent)
            if (above.Name == name)
                return true;
        return false;
    }

    public void ApplySandwichMasks(bool includeBread)
    {
        Texture? whole = Assets.ByPath<Texture>(WORLD_SPACE_MASK_PATH);
        Texture? right = Assets.ByPath<Texture>(WORLD_SPACE_MASK_RIGHT_PATH);
        Texture? left = Assets.ByPath<Texture>(WORLD_SPACE_MASK_LEFT_PATH);
        _maskScale = Transform.WorldScale;
        foreach (var mask in GetAllInChildren<WorldSpaceMask>(true))
        {
            if (!includeBread && !IsUnderIngredientLayer(mask))
                continue;
            mask.Owner.Active = true;
            mask.SetMask(
                m_WorldSpaceMaskAnchor,
                HasParent(mask.Transform, SANDWICH_CONTENT_DUPLICATE_RIGHT) ? right
                    : HasParent(mask.Transform, SANDWICH_CONTENT_DUPLICATE_LEFT) ? left
                    : whole,
                MaskSize
            );
            mask.SetAlpha(0);
            mask.SetRim(s_rim, includeBread && IsUnderIngredientLayer(mask) ? RimWidth : 0);
        }
        if (Assets.ByPath<Texture>(PESTO_MASK_PATH) is { } spread)
            MaskSpread(spread);
    }

    /// <summary>The masks lie in the world, but go with the dish when it shrinks to fit somewhere.</summary>
    Vector3 _maskScale;

    Vector2 MaskSize => new(WORLD_SPACE_MASK_SIZE.X * _maskScale.X, WORLD_SPACE_MASK_SIZE.Y * _maskScale.Y);

    protected override void OnLateFrame()
    {
        if (_maskScale != Transform.WorldScale)
            UpdateMasks();
    }

    /// <summary>For whoever photographs it before the next frame.</summary>
    public void UpdateMasks()
    {
        if (_maskScale == Vector3.Zero)
            return;
        _maskScale = Transform.WorldScale;
        foreach (var mask in GetAllInChildren<WorldSpaceMask>(true))
        {
            mask.m_RawMaskTextureSize = MaskSize;
            mask.UpdateMask();
        }
    }

    void MaskSpread(Texture? mask)
    {
        if (m_Spread != null)
            foreach (var canvas in m_Spread.GetAllInChildren<RevealingCanvas>())
                canvas.Get<Renderer>()?.OwnMaterial?.SetTexture("_MaskTex", mask);
    }

    // ---- the two halves ----

    public void DestroyDuplicatedContent()
    {
        Destroy(m_ContentDuplicateRight);
        Destroy(m_ContentDuplicateLeft);
        m_ContentDuplicateRight = null;
        m_ContentDuplicateLeft = null;
    }

    public void CenterSandwichPieceOntoPlate()
    {
        (_placeOfMask, _placeOfFood) = (m_WorldSpaceMaskAnchor?.LocalPosition ?? default, _foodAnchor?.LocalPosition ?? default);
        m_WorldSpaceMaskAnchor.Live?.Position += _foodOffsetOntoPlate;
        _foodAnchor.Live?.Position += _foodOffsetOntoPlate;
        ApplySandwichMasks(true);
    }

    Vector3 _placeOfMask;
    Vector3 _placeOfFood;
    Vector3 _angleOfLastPick;

    /// <summary>One quarter is left.</summary>
    public bool IsSplit { get; private set; }

    /// <summary>They are out of sight, and come back with a child who goes back to the cuts.</summary>
    public void DestroyExtraSandwichPieces()
    {
        IsSplit = true;
        _angleOfLastPick = m_CocktailPicks?.CocktailPickBottom?.Transform.LocalEuler ?? default;
        Show(m_Slicing, false);
        ShowExtraPieces(false);
    }

    void ShowExtraPieces(bool visible)
    {
        foreach (var slice in (BreadSlice?[])[m_TopBreadSlice, m_BottomBreadSlice])
        foreach (var piece in (CorvelSprite?[])[slice?.Top, slice?.Left, slice?.Right])
            Show(piece?.Owner, visible);
        Show(m_CocktailPicks?.CocktailPickTop, visible);
        Show(m_CocktailPicks?.CocktailPickLeft, visible);
        Show(m_CocktailPicks?.CocktailPickRight, visible);
    }

    void UndoSplit()
    {
        if (!IsSplit)
            return;
        IsSplit = false;
        ShowExtraPieces(true);
        m_CocktailPicks?.CocktailPickBottom.Live?.Transform.LocalEuler = _angleOfLastPick;
        m_WorldSpaceMaskAnchor.Live?.LocalPosition = _placeOfMask;
        _foodAnchor.Live?.LocalPosition = _placeOfFood;
    }
}
