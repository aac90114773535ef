namespace Corvel.QZB;

/// <summary>The child drags its food into the open lunchbox, which then grows and is shut.</summary>
public class LunchBoxDragToAnchorsStepView<T> : DragToAnchorsStepView<T>
    where T : LunchBoxDragToAnchorsRecipeStep
{
    public const float LUNCH_BOX_INTRO_ANIMATION_DURATION = 1;
    public const float LUNCH_BOX_OBJECT_PLACEMENT_DURATION = 0.5f;
    public const float LUNCH_BOX_PLACED_ITEM_Z_OFFSET = -2;

    public Transform? m_FullSizedLunchBox;
    public CurveHint? m_CurveHint;

    /// <summary>The floor of the open box.</summary>
    [Authored]
    BoxShape? _inside;

    LunchboxManager? m_LunchBoxManager;
    readonly List<SceneObject?> m_OriginalDraggableParents = [];
    readonly List<InactivityObject> m_InactivityObjects = [];

    /// <summary>How much higher the food lies in a box; in the others it lies in the middle.</summary>
    static readonly Dictionary<string, float> m_DraggableReceiverOffsets = new()
    {
        ["Lunchbox1"] = 20,
        ["Lunchbox2"] = -18,
        ["Lunchbox3"] = -10,
        ["Lunchbox4"] = -10,
        ["Lunchbox5"] = -34,
        ["Lunchbox6"] = -18,
    };

    protected override bool ShowsHand => false;
    protected override float IntroAnimationDuration => LUNCH_BOX_INTRO_ANIMATION_DURATION;
    protected override float ObjectPlacementDuration => LUNCH_BOX_OBJECT_PLACEMENT_DURATION;
    protected override float PlacedItemZOffset => LUNCH_BOX_PLACED_ITEM_Z_OFFSET;

    public override void StartOpeningSequence()
    {
        base.StartOpeningSequence();
        AddInactivityHints();
    }

    protected override void SetReceivableAnchorOffsets()
    {
        base.SetReceivableAnchorOffsets();
        m_LunchBoxManager = m_DraggableReceiver as LunchboxManager;
        if (m_LunchBoxManager is not { ShapeLayer: { } shape } box)
            return;
        box.OpenLunchbox(null);
        CustomSceneSetup?.ToAnchor?.Transform.Position += new Vector3(0, m_DraggableReceiverOffsets.GetValueOrDefault(shape.LunchboxName));
    }

    protected override Vector3 PlaceIn(FlatBox zone, SceneObject thing) =>
        _inside == null ? base.PlaceIn(zone, thing) : DishPlace.Inside(_inside.Bounds, thing, 1).WithZ(zone.Transform.Position.Z);

    // ---- hints ----

    void AddInactivityHints()
    {
        foreach (var item in m_DraggableItems)
            m_InactivityObjects.Add(item.Owner.Add<InactivityObject>());
        m_CurveHint.Live?.ShowWhile(() => m_InactivityObjects.Exists(static food => food.IsUseful));
    }

    void RemoveInactivityHints()
    {
        foreach (var hint in m_InactivityObjects)
            Destroy(hint);
        m_InactivityObjects.Clear();
    }

    // ---- the full box ----

    protected override void AllDraggablesDragged()
    {
        if (m_DraggableItemComponents.Count == 0)
            AnimateLunchBoxToFullSize();
    }

    void AnimateLunchBoxToFullSize()
    {
        if (m_LunchBoxManager is not { ShapeLayer: { } shape, CurrentShape: not null } box || m_FullSizedLunchBox is not { } full)
        {
            OnNextStep(); // nothing to shut
            return;
        }
        m_OriginalDraggableParents.Clear();
        foreach (var item in m_DraggableItems)
        {
            m_OriginalDraggableParents.Add(item.Owner.Parent);
            item.Owner.MoveUnder(box.Owner);
        }
        var offset = GameConstants.m_LunchBoxCenterOffsets.GetValueOrDefault(shape.LunchboxName);
        Tweens.Scale(box.Transform, full.LocalScale, LUNCH_BOX_OBJECT_PLACEMENT_DURATION).With(this);
        Tweens
            .Move(box.Transform, full.Position.WithZ(box.Transform.Position.Z) + offset, LUNCH_BOX_OBJECT_PLACEMENT_DURATION)
            .With(this)
            .Done(AnimationComplete);
    }

    void AnimationComplete()
    {
        m_LunchBoxManager!.EnableLatchButton(true, CloseLunchBox);
        for (int i = 0; i < m_DraggableItems.Count; i++)
            m_DraggableItems[i].Owner.MoveUnder(m_OriginalDraggableParents[i]);
    }

    void CloseLunchBox()
    {
        m_LunchBoxManager!.EnableLatchButton(false, null); // one press is enough
        CoverFood();
        m_LunchBoxManager.CloseLunchbox(OnNextStep);
    }

    /// <summary>The lid comes down over all of it.</summary>
    void CoverFood()
    {
        if (m_LunchBoxManager!.CurrentShape?.LunchboxAnimation?.Get<LunchboxAnimationEvents>() is not { } events)
            return;
        var food = new SceneObject("Food", Owner);
        foreach (var item in m_DraggableItems)
            item.Owner.MoveUnder(food);
        events.m_ItemToDeactivateWhenClosed = food;
    }

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        m_LunchBoxManager.Live?.EnableLatchButton(false, null);
        RemoveInactivityHints(); // the lid ends the step without finishing it
    }

    protected override void OnStepFinish()
    {
        base.OnStepFinish();
        RemoveInactivityHints();
    }
}

public class LunchBoxDragToAnchorsStepView : LunchBoxDragToAnchorsStepView<LunchBoxDragToAnchorsRecipeStep>;
