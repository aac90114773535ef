namespace Corvel.QZB;

/// <summary>Pieces go to marked places: to all of them, or to one after the other.</summary>
public class DragToAnchorStepView<T> : PieceDraggingStepView<T>
    where T : DragToAnchorRecipeStep
{
    IDragToAnchorDisplay? _display;
    RecipeDraggableItemManager? _itemManager;

    protected DragToAnchorSceneSetup? CustomSceneSetup => SceneSetup as DragToAnchorSceneSetup;
    bool ShowsAllHints => CustomSceneSetup is { ShowAllHints: true };
    protected override bool HasPieces => _itemManager is { HasItems: true } && _display is not null;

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
