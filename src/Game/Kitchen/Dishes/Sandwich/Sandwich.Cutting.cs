namespace Corvel.QZB;

public partial class Sandwich
{
    const float GapWidth = 15;
    const float GapHeight = 10;
    const float ApartTime = 0.35f;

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
        else if (what == SlicingSequence.eSlicingEvent.SEQUENCE_FINISHED)
            MoveApart();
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
    readonly Dictionary<Transform, Vector3> _restingPlaces = [];

    void Bring(Transform? part, float depth)
    {
        if (part == null)
            return;
        _restingPlaces.TryAdd(part, part.LocalPosition);
        SetDepth(part, depth, true);
    }

    /// <summary>Each quarter with its breads, its filling and its pick, so that one looks between them.</summary>
    void MoveApart()
    {
        var (lid, bread, picks) = (m_TopBreadSlice, m_BottomBreadSlice, m_CocktailPicks);
        Move(new(0, GapHeight), lid?.Top, bread?.Top, picks?.CocktailPickTop?.Transform);
        Move(new(-GapWidth, 0), lid?.Left, bread?.Left, picks?.CocktailPickLeft?.Transform, m_ContentDuplicateLeft?.Transform);
        Move(new(GapWidth, 0), lid?.Right, bread?.Right, picks?.CocktailPickRight?.Transform, m_ContentDuplicateRight?.Transform);
        Move(
            new(0, -GapHeight),
            lid?.Bottom,
            bread?.Bottom,
            picks?.CocktailPickBottom?.Transform,
            Filling,
            m_Spread?.Transform,
            m_WorldSpaceMaskAnchor
        );
    }

    void Move(Vector3 way, params ReadOnlySpan<Component?> parts)
    {
        foreach (var part in parts)
        {
            if (part is not { IsDestroyed: false, Transform: var at })
                continue;
            _restingPlaces.TryAdd(at, at.LocalPosition);
            Tweens.MoveLocally(at, (_restingPlaces[at] + way).WithZ(at.LocalPosition.Z), ApartTime).Ease(Ease.OutBack);
        }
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
        foreach (var (part, place) in _restingPlaces)
        {
            Tweens.Kill(part);
            part.LocalPosition = place;
        }
        _restingPlaces.Clear();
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
    }

    // ---- masks ----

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
            var (anchor, texture) =
                HasParent(mask.Transform, SANDWICH_CONTENT_DUPLICATE_RIGHT) ? (m_ContentDuplicateRight!.Transform, right)
                : HasParent(mask.Transform, SANDWICH_CONTENT_DUPLICATE_LEFT) ? (m_ContentDuplicateLeft!.Transform, left)
                : (m_WorldSpaceMaskAnchor, whole);
            mask.SetMask(anchor, texture, MaskSize);
            mask.SetAlpha(0);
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
}
