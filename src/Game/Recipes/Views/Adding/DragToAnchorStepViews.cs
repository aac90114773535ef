namespace Corvel.QZB;

/// <summary>Two things of a step: one whose pieces are taken, one that receives them.</summary>
public abstract class PieceDraggingStepView<T> : RecipeStepView<T>
    where T : RecipeStep
{
    const string TransferringObjectComponentTag = "TransferringObject";
    const string ReceiverObjectComponentTag = "ReceiverObject";
    const string Choose = "Choose";
    protected RecipeItem? _transferringItem;
    protected RecipeItem? _receivingItem;

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        (_transferringItem, _receivingItem) = (
            RecipeManager.Instance.GetRecipeItemFromCurrentStep(TransferringObjectComponentTag),
            RecipeManager.Instance.GetRecipeItemFromCurrentStep(ReceiverObjectComponentTag)
        );
        if (_transferringItem == null || _receivingItem == null)
            return;
        var places = SceneSetup as SushiDragToAnchorSceneSetup;
        SetupRecipeItem(_transferringItem, places?.DragObjectAnchor, false);
        SetupRecipeItem(_receivingItem, places?.DragReceiver, true);
        LoadPieces(_transferringItem, _receivingItem);
    }

    void SetupRecipeItem(RecipeItem item, SceneObject? target, bool fromLeftSide)
    {
        item.Owner.Active = false;
        if (target != null)
            RegisterRecipeItem(item, target.Transform, fromLeftSide);
    }

    protected abstract void LoadPieces(RecipeItem from, RecipeItem to);
    protected abstract void StopListening();
    protected abstract bool HasPieces { get; }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_RecipeStep is not null)
            m_RecipeStep.CurrentPromptKey = Choose;
        ResumePrompt();
        if (!HasPieces)
            OnStepFinish(); // nothing could ever arrive
    }

    protected override void OnStepFinish()
    {
        base.OnStepFinish();
        StopListening();
    }

    protected override void OnDestroyed()
    {
        StopListening();
        base.OnDestroyed();
    }
}

/// <summary>The slices go to the plate, one place after the other.</summary>
public class SushiDragToAnchorStepView<T> : PieceDraggingStepView<T>
    where T : SushiDragToAnchorRecipeStep
{
    SushiDisplay? _sushiTray;
    SushiDraggableItemManager? _itemManager;

    protected override bool HasPieces => _itemManager != null && _sushiTray != null;

    protected override void LoadPieces(RecipeItem from, RecipeItem to)
    {
        _itemManager = from.GetInChildren<SushiDraggableItemManager>(true);
        if (_itemManager != null)
            _itemManager.OnItemListUpdated += OnItemListUpdated;
        _sushiTray = to.GetInChildren<SushiDisplay>(true);
        if (to.GetInChildren<SushiPieceController>(true) is { } pieces)
            _itemManager?.MovePiecesToManager(pieces.SushiPieces);
    }

    void OpenActivePlace()
    {
        if (_sushiTray?.ActiveCollider is { } place)
            _itemManager?.SetAnchorTarget(place);
    }

    protected override void OnDisplayCompleted()
    {
        base.OnDisplayCompleted();
        _itemManager?.Initialize();
        OpenActivePlace();
    }

    void OnItemListUpdated(int piecesLeft)
    {
        _sushiTray?.UpdateHintDisplay();
        if (piecesLeft == 0)
            OnStepFinish();
        else
            OpenActivePlace();
    }

    protected override void StopListening()
    {
        if (_itemManager != null)
            _itemManager.OnItemListUpdated -= OnItemListUpdated;
    }
}

public class SushiDragToAnchorStepView : SushiDragToAnchorStepView<SushiDragToAnchorRecipeStep>;

/// <summary>Pieces go to marked places: to all of them, or to one after the other.</summary>
public class DragToAnchorStepView<T> : PieceDraggingStepView<T>
    where T : DragToAnchorRecipeStep
{
    IDragToAnchorDisplay? _display;
    RecipeDraggableItemManager? _itemManager;

    protected DragToAnchorSceneSetup? CustomSceneSetup => SceneSetup as DragToAnchorSceneSetup;
    bool ShowsAllHints => CustomSceneSetup is { ShowAllHints: true };
    protected override bool HasPieces => _itemManager != null && _display is not null;

    protected override void LoadPieces(RecipeItem from, RecipeItem to)
    {
        _itemManager = from.GetInChildren<RecipeDraggableItemManager>(true);
        if (_itemManager != null)
        {
            _itemManager.OnItemListUpdated += OnItemListUpdated;
            _itemManager.OnMoveToTarget += OnMoveToTarget;
        }
        _display = to.GetInChildren<IDragToAnchorDisplay>(true);
        if (to.GetInChildren<IDragToAnchorPieceController>(true) is { } controller)
            _itemManager?.MovePiecesToManager(CustomSceneSetup is { SequentialDrag: true }, controller.Pieces);
    }

    void OpenActivePlace()
    {
        if (_display?.ActiveCollider is { } place)
            _itemManager?.SetAnchorTarget(place);
    }

    protected override void OnDisplayCompleted()
    {
        base.OnDisplayCompleted();
        _itemManager?.Initialize();
        if (ShowsAllHints)
        {
            _display?.ShowHints();
            _itemManager?.SetAnchorTargets(_display?.Colliders ?? []);
            return;
        }
        _display?.StartHintDisplay();
        OpenActivePlace();
    }

    void OnMoveToTarget(Transform target) => _display?.HideHint(target);

    void OnItemListUpdated(Transform target, int piecesLeft)
    {
        if (piecesLeft == 0)
        {
            OnStepFinish();
            return;
        }
        if (ShowsAllHints)
            return;
        _display?.UpdateHintDisplay();
        OpenActivePlace();
    }

    protected override void OnStepFinish()
    {
        base.OnStepFinish();
        _display?.HideHints();
    }

    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        _display?.HideHints();
    }

    protected override void StopListening()
    {
        if (_itemManager == null)
            return;
        _itemManager.OnItemListUpdated -= OnItemListUpdated;
        _itemManager.OnMoveToTarget -= OnMoveToTarget;
    }
}

public class DragToAnchorStepView : DragToAnchorStepView<DragToAnchorRecipeStep>;
