namespace Corvel.QZB;

/// <summary>Whole things are dragged onto a zone and snap into place; with the last one the step is over.</summary>
public class DragToAnchorsStepView<T> : RecipeStepView<T>
    where T : DragToAnchorsRecipeStep
{
    public const string DRAGGABLE_OBJECT_COMPONENT_TAG = "DraggableObject";
    public const string RECEIVER_OBJECT_COMPONENT_TAG = "ReceiverObject";
    public const float INTRO_ANIMATION_DURATION = 0.5f;
    public const float OBJECT_PLACEMENT_DURATION = 0.5f;
    public const float PLACED_ITEM_Z_OFFSET = -0.5f;
    static readonly Vector3 DEFAULT_COLLIDER_SIZE = new(250, 250, 1);
    const float NoExtent = 1e-10f;

    protected RecipeItem? m_DraggableReceiver;
    protected readonly List<DraggableItem> m_DraggableItemComponents = [];
    protected List<RecipeItem> m_DraggableItems = [];
    readonly List<BoxShape> _areas = [];
    public bool m_OneReceiverObject = true;
    public bool m_RequireFingerReleaseToCompleteDrag;
    protected int m_AnimationsPlaying;

    protected DragToAnchorsSceneSetup? CustomSceneSetup => SceneSetup as DragToAnchorsSceneSetup;
    protected virtual float IntroAnimationDuration => INTRO_ANIMATION_DURATION;
    protected virtual float ObjectPlacementDuration => OBJECT_PLACEMENT_DURATION;
    protected virtual float PlacedItemZOffset => PLACED_ITEM_Z_OFFSET;

    /// <summary>Where a thing comes to rest that was brought to a zone.</summary>
    protected virtual Vector3 PlaceIn(FlatBox zone, SceneObject thing) => zone.Transform.Position;

    /// <summary>Else the view has hints of its own.</summary>
    protected virtual bool ShowsHand => true;

    protected virtual void AllDraggablesDragged() => OnNextStep();

    protected virtual void SetReceivableAnchorOffsets() { }

    /// <summary>The step opens once everything has flown in.</summary>
    public override void StartOpeningSequence()
    {
        m_DraggableReceiver = RecipeManager.Instance.GetRecipeItemFromCurrentStep(RECEIVER_OBJECT_COMPONENT_TAG);
        m_DraggableItems = RecipeManager.Instance.GetRecipeItemsFromCurrentStep(DRAGGABLE_OBJECT_COMPONENT_TAG);
        m_DraggableReceiver.Live?.Owner.Active = true;
        foreach (var item in m_DraggableItems)
            item.Owner.Active = true;
        SetReceivableAnchorOffsets();
        AddDraggableComponents();
        PlaceObjectsAtAnchors();
        if (m_AnimationsPlaying == 0)
            Open();
    }

    void AddDraggableComponents()
    {
        var zone = CustomSceneSetup?.ToAnchor?.Get<FlatBox>();
        foreach (var item in m_DraggableItems)
        {
            var handle = item.Owner.Add<DraggableItem>();
            handle.m_TargetZones = zone is null ? [] : [zone];
            handle.RegisterObserver(this);
            m_DraggableItemComponents.Add(handle);
            var area = item.Owner.Add<BoxShape>();
            _areas.Add(area);
            CoverWith(area, item);
        }
        AllowDragging(false);
    }

    /// <summary>All that is seen of a thing may be touched, wherever its place is in it.</summary>
    static void CoverWith(BoxShape area, RecipeItem item)
    {
        area.Size = DEFAULT_COLLIDER_SIZE;
        var pictures = item.Owner.GetAllInChildren<Renderer>();
        var size = item.Transform.WorldScale;
        if (pictures.Count == 0 || size.X == 0 || size.Y == 0)
            return;
        var seen = pictures[0].Bounds;
        foreach (var picture in pictures)
            if (picture.Enabled)
                seen.Enclose(picture.Bounds);
        if (seen.Size.SquaredLength < NoExtent)
            return;
        area.Size = new Vector3(seen.Size.X / size.X, seen.Size.Y / size.Y, 1);
        area.Center = new Vector3(
            (seen.Center.X - item.Transform.Position.X) / size.X,
            (seen.Center.Y - item.Transform.Position.Y) / size.Y
        );
    }

    void PlaceObjectsAtAnchors()
    {
        if (CustomSceneSetup is not { } places)
            return;
        for (int i = 0; i < m_DraggableItems.Count; i++)
        {
            if (i < places.FromAnchors.Count)
                FlyTo(m_DraggableItems[i], places.FromAnchors[i].Transform);
            else if (places.FromAnchors.Count > 0)
            {
                Log.Warning("Not enough anchors for the number of draggable items in scene, placing extra items at first from anchor.");
                m_DraggableItems[i].Transform.Position = places.FromAnchors[0].Transform.Position;
            }
        }
        if (m_DraggableReceiver != null && places.ToAnchor is { } to)
            FlyTo(m_DraggableReceiver, to.Transform);
    }

    void FlyTo(RecipeItem item, Transform place)
    {
        m_AnimationsPlaying += 2;
        Tweens.Move(item.Transform, place.Position, IntroAnimationDuration).With(item).Done(IntroAnimationEnded);
        Tweens.Scale(item.Transform, place.LocalScale, IntroAnimationDuration).With(item).Done(IntroAnimationEnded);
    }

    void IntroAnimationEnded()
    {
        if (--m_AnimationsPlaying <= 0)
            Open();
    }

    void Open()
    {
        base.StartOpeningSequence();
        AllowDragging(true);
        foreach (var handle in m_DraggableItemComponents)
            handle.ResetInitialPosition();
        if (ShowsHand)
            foreach (var handle in m_DraggableItemComponents)
                handle.Owner.Add<CarryingHintAnimation>();
    }

    void AllowDragging(bool allow)
    {
        foreach (var handle in m_DraggableItemComponents)
            handle.m_AllowDragging = allow;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (
            subject is DraggableItem item
            && argument is DraggableItem.eState state
            && (
                state == DraggableItem.eState.DRAG_ENDED_INSIDE_ZONE
                || state == DraggableItem.eState.DRAG_MOVED_INSIDE_ZONE && !m_RequireFingerReleaseToCompleteDrag
            )
        )
            MoveComplete(item);
    }

    void MoveComplete(DraggableItem item)
    {
        if (item.GetInsideZoneCollider() is not { } zone)
            return;
        if (!m_OneReceiverObject)
            foreach (var other in m_DraggableItemComponents)
                other.m_TargetZones.Remove(zone);
        m_DraggableItemComponents.Remove(item);
        var thing = item.Transform;
        Tweens.Kill(thing); // it may be on its way back
        item.m_AllowDragging = false; // the finger is still on it
        Destroy(item);
        m_AnimationsPlaying++;
        Tweens
            .Move(thing, PlaceIn(zone, thing.Owner) + new Vector3(0, 0, PlacedItemZOffset), ObjectPlacementDuration)
            .With(thing)
            .Done(ObjectAnimationEnded);
    }

    void ObjectAnimationEnded()
    {
        if (--m_AnimationsPlaying > 0 || m_StepState != eStepState.PLAYING)
            return;
        AllowDragging(m_DraggableItemComponents.Count > 0);
        if (m_DraggableItemComponents.Count == 0)
            AllDraggablesDragged();
    }

    /// <summary>Also for a child who goes back: there they would still be dragged, and nobody would hear of it.</summary>
    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        foreach (var item in m_DraggableItems)
            if (item.Get<CarryingHintAnimation>() is { } hand)
                Destroy(hand);
        foreach (var handle in m_DraggableItemComponents)
            Destroy(handle);
        m_DraggableItemComponents.Clear();
        foreach (var area in _areas)
            Destroy(area);
        _areas.Clear();
    }
}

public class DragToAnchorsStepView : DragToAnchorsStepView<DragToAnchorsRecipeStep>;
