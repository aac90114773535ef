/*
 * Runs a decorating step: items from the tray are tapped or dropped onto a stage and become
 * stickers there. OnStepViewLoaded finds the dish and observes the stage; OnStepStarted moves
 * stickers that already lie on the dish to the stage, and OnStepChanged moves them back, so both
 * must find the same container. The tray calls the OnItemTouch methods, which ask the stage for
 * room and then report through OnDecoratingItemAdded. Additions and removals both update the next
 * button, which depends on the number of stickers on the stage. Going back or resetting destroys
 * the step's own decorations on the dish but leaves the props.
 */
using Corvel.Extensions;
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

/// <summary>Decorations lie on a stage while the child plays with them, and on the dish at every other time.</summary>
public class DecoratingStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : DecoratingRecipeStep
{
    /// <summary>
    /// The member names serve as prompt keys through nameof, so renaming one changes the key that
    /// is asked for.
    /// </summary>
    public enum eDecoratingStepPrompts
    {
        ADDING,
        DECORATE,
    }

    public const string MAX_ITEMS_HIT = "MAX_ITEMS_HIT";
    public const string STICKER_ADDED = "STICKER_ADDED";
    public const string DecoratedItemTag = "DecoratingObject";
    const int MostStickers = 50;
    const int MostStickersOnLowEndDevice = 30;
    const float Unset = -1;

    protected Transform? m_DessertStickerContainer;
    protected RecipeItem? m_DecoratingTarget;
    protected FlatPolygon? m_DecorationCollider;
    protected SceneObject? m_DefaultAnchor;

    protected DecoratingSceneSetup? CustomSceneSetup => SceneSetup as DecoratingSceneSetup;
    /// <summary>
    /// A destroyed stage counts as none, so callers need no more than a null check.
    /// </summary>
    StickerOnStageManager? Stage => CustomSceneSetup?.m_OnStageManager is { IsDestroyed: false } stage ? stage : null;

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (m_RecipeStep is null)
            return;
        FindDish();
        if (CustomSceneSetup is { } setup)
        {
            if (m_DecoratingTarget != null && setup.m_DessertAnchor != null)
                RegisterRecipeItem(m_DecoratingTarget, setup.m_DessertAnchor.Transform);
            if (Stage is { } stage)
            {
                if (setup.m_DefaultStickerPosition != null)
                    stage.StickerOnStageFromTapPosition = setup.m_DefaultStickerPosition.Transform;
                stage.RegisterObserver(this);
            }
        }
        m_RecipeStep.CurrentPromptKey = nameof(eDecoratingStepPrompts.ADDING);
        SetMaxSticker();
    }

    /// <summary>
    /// The dish is kept once found, but its anchor is read again at each call, so whoever needs the
    /// container calls this first.
    /// </summary>
    void FindDish()
    {
        if (m_DecoratingTarget == null)
            m_DecoratingTarget = RecipeManager.Instance.GetRecipeItemFromCurrentStep(DecoratedItemTag);
        m_DessertStickerContainer = m_DecoratingTarget?.DecorativeAnchor;
    }

    protected virtual void SetMaxSticker() =>
        Stage?.MaxNbSticker = CustomHardwareManager.Instance.IsLowEndDevice() ? MostStickersOnLowEndDevice : MostStickers;

    protected override void LoadSceneSetups()
    {
        // InitScale works on the scene setup, so the base class has to load that first.
        base.LoadSceneSetups();
        CustomSceneSetup?.InitScale();
    }

    protected override void LoadTray()
    {
        base.LoadTray();
        PlaceButtons();
    }

    protected virtual void PlaceButtons()
    {
        if (m_TrayController?.TabButtons is not { IsDestroyed: false } buttons)
            return;
        // The buttons change parent before their local position is zeroed, which puts them exactly
        // on the anchor. Without an anchor they go to the origin of the parent they have.
        if (CustomSceneSetup?.m_ButtonAnchor is { } place)
            buttons.Owner.MoveUnder(place);
        buttons.Transform.LocalPosition = default;
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        m_DefaultAnchor = m_RecipeStep!.DefaultAnchor.Length > 0 ? SceneObject.Find(m_RecipeStep.DefaultAnchor) : null;
        OfferTray(() => m_RecipeStep.AddedItems.Count == 0);
        FindDish();
        m_DecorationCollider = m_DessertStickerContainer?.Get<FlatPolygon>();
        if (Stage is { } stage)
        {
            // Decorations and props from an earlier visit become movable again. This runs before
            // the removal handler is attached, and the next button is judged last because it
            // counts what lies on the stage.
            TransferStickers(m_DessertStickerContainer, stage.Transform, true);
            stage.OnStickerRemoved += OnStickerRemoved;
            if (stage is DecoratingStickerOnStageManager sized)
                (sized.StickerStartScale, sized.StickerMaxScale) = (m_RecipeStep.StickerStartScale, m_RecipeStep.StickerMaxScale);
        }
        UpdateNextButtonVisibility();
    }

    // ---- stage and dish ----

    bool IsOfThisStep(DroppedItem item, bool withProps) =>
        item.Owner.Children is [{ } picture, ..]
        && (
            picture.Layer == Layers.ByName(m_RecipeStep!.DecorativeType)
            || withProps && m_RecipeStep.PropType.Length > 0 && picture.Layer == Layers.ByName(m_RecipeStep.PropType)
        );

    /// <summary>
    /// Works in both directions: enableDragging is true on the way to the stage and false on the
    /// way to the dish. Stickers and props of this step move, known by the layer of their first
    /// child; an item without children stays where it is. A missing source or destination makes it
    /// do nothing.
    /// </summary>
    protected virtual void TransferStickers(Transform? source, Transform? destination, bool enableDragging)
    {
        if (source is null || destination is null || m_RecipeStep is null)
            return;
        // The array fixes the selection before items change parent, which would otherwise alter
        // the children being searched.
        var moved = source.Owner.GetAllInChildren<DroppedItem>(true).Where(i => IsOfThisStep(i, true)).ToArray();
        for (int i = moved.Length - 1; i >= 0; i--)
        {
            var item = moved[i];
            Tweens.Kill(item.Transform, true); // what still falls would land beside its place
            // The world scale is read before the move and set again after it, so that the item
            // looks equally large under a parent of another scale. Size 1 under a parent scaled 2,
            // for example, takes a local scale of 0.5.
            var scale = item.Transform.WorldScale;
            if (!enableDragging && StickerOnStageManager.GetStickerComponent(item.Owner) is { } placed)
                Stage?.Forget(placed);
            item.Owner.MoveUnder(destination.Owner);
            item.Transform.SetLossyScale(scale);
            if (item.GetInChildren<TransformableController>(true) is { } controller)
            {
                // A finger still resting on the sticker loses its hold, so no gesture runs on
                // across the change of place.
                controller.ClearTouches();
                controller.IsEnabled = enableDragging;
            }
            if (enableDragging)
                Stage?.AddExistingSticker(item.ItemId ?? "", item.Owner, StickerOnStageManager.DefaultSheetName);
        }
    }

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        if (Stage is not { } stage)
            return;
        // Detached before the transfer, so that a removal reported while the stickers move is not
        // taken for the child's own and passed on to RemoveItem.
        stage.OnStickerRemoved -= OnStickerRemoved;
        TransferStickers(stage.Transform, m_DessertStickerContainer, false);
    }

    /// <summary>Who comes back decorates afresh, around the props.</summary>
    protected override void Reset()
    {
        base.Reset();
        RemoveDecorations();
    }

    /// <summary>The step before may be shown again before this one is reset.</summary>
    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        RemoveDecorations();
    }

    /// <summary>
    /// Reset and OnPreviousStep may both come here for the same visit; the second time there is
    /// simply nothing left to destroy. Passing false to IsOfThisStep is what spares the props on
    /// their separate layer.
    /// </summary>
    void RemoveDecorations()
    {
        FindDish();
        if (m_DessertStickerContainer is null || m_RecipeStep is null)
            return;
        foreach (var item in m_DessertStickerContainer.Owner.GetAllInChildren<DroppedItem>(true))
            if (IsOfThisStep(item, false))
                DestroyNow(item.Owner);
    }

    // ---- the tray ----

    public virtual void OnItemTouchTap(ItemContainer container)
    {
        if (Stage is { } stage && stage.CanAddStickers(StickerOnStageManager.DefaultSheetName))
        {
            // Set at every tap, so an anchor named by the recipe takes precedence over the scene's
            // default position set in OnStepViewLoaded.
            if (m_DefaultAnchor != null)
                stage.StickerOnStageFromTapPosition = m_DefaultAnchor.Transform;
            // Without a start scale the sized stage would take over the container's own world
            // scale, so the plain call with just the item's id is used then.
            var added =
                stage is DecoratingStickerOnStageManager sized && m_RecipeStep!.StickerStartScale != Unset
                    ? sized.AddStickerFromTap(container, StickerOnStageManager.DefaultSheetName)
                    : stage.AddStickerFromTap(container.ItemID ?? "", StickerOnStageManager.DefaultSheetName);
            if (added is not null)
            {
                Moves.Arrive(added.Owner);
                OnDecoratingItemAdded(container);
            }
        }
        else
            DraggableItemContainer.GlideHome(container);
        AskForMore();
    }

    /// <summary>
    /// The drag scale comes first, then the start scale; with neither, the item takes the canvas
    /// scale in X and Y and keeps its own Z. With a drag scale of 1.2 and a start scale of 0.8 it
    /// is carried at 1.2.
    /// </summary>
    public virtual void OnItemTouchDrag(ItemContainer container)
    {
        float drag = m_RecipeStep!.StickerDragScale;
        float start = m_RecipeStep.StickerStartScale;
        float z = container.Transform.WorldScale.Z;
        var canvas = Stage?.StickerCanvasScale ?? Vector3.One;
        container.Transform.SetLossyScale(
            drag != Unset ? new Vector3(drag, drag, drag)
            : start != Unset ? new Vector3(start, start, start)
            : new Vector3(canvas.X, canvas.Y, z)
        );
    }

    public virtual bool OnItemTouchDrop(ItemContainer container)
    {
        AskForMore();
        // The item is refused when there is no stage, no room or its shape lies off the dish. All
        // this is checked before the scale is touched, so a refused item keeps the size it was
        // dragged at.
        if (
            Stage is not { } stage
            || !stage.CanAddStickers(StickerOnStageManager.DefaultSheetName)
            || !IsInsideDecorationArea(container.GetInChildren<FlatPolygon>(true))
        )
            return false;
        container.Transform.SetLossyScale(Vector3.One); // the stage sizes it, as it does what is tapped
        if (stage.AddStickerDragged(container, StickerOnStageManager.DefaultSheetName) is not null)
            OnDecoratingItemAdded(container);
        return true;
    }

    void AskForMore() => Prompt(nameof(eDecoratingStepPrompts.DECORATE));

    /// <summary>
    /// Without an outline on the dish every place will do; with one, an item that has no shape of
    /// its own is outside.
    /// </summary>
    protected virtual bool IsInsideDecorationArea(FlatPolygon? shape) =>
        m_DecorationCollider == null || shape != null && m_DecorationCollider.IsCollidingWithPolygon(shape);

    /// <summary>The outline that the recipe names as its "boundingObject".</summary>
    public FlatPolygon? GetBoundsCollider() =>
        m_RecipeStep is null ? null : SceneObject.Find(m_RecipeStep.BoundingObject)?.GetInChildren<FlatPolygon>();

    protected virtual void OnDecoratingItemAdded(ItemContainer container)
    {
        AddItem(container.ItemID ?? "", 1);
        UpdateNextButtonVisibility();
    }

    protected virtual void OnStickerRemoved(string itemID)
    {
        UpdateNextButtonVisibility();
        RemoveItem(itemID, 1);
    }

    void UpdateNextButtonVisibility()
    {
        // With a minimum of 3, two stickers hide the button and the third brings it back. The
        // default minimum of 0 keeps it visible, and so does a missing stage.
        if (Stage is { } stage && stage.StickersOnStage.Count < m_RecipeStep!.MinRequiredDecorations)
            HideNextButton();
        else
            ShowNextButton();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // Notices from other subjects are left to the base class. From the stage, the limit event
        // goes out without an argument, while a string is sent on as the sticker that was added.
        if (!ReferenceEquals(subject, Stage))
            return;
        if (argument is StickerOnStageEvents.StickerLimitHit)
            SendEvent(MAX_ITEMS_HIT, null);
        else if (argument is string sticker)
            SendEvent(STICKER_ADDED, sticker);
    }
}

public class DecoratingStepView : DecoratingStepView<DecoratingRecipeStep>;
