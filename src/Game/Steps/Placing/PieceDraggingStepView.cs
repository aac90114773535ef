namespace Corvel.QZB;

/// <summary>The child takes the pieces of one thing to the places of another, in any order or one place after the other; with the last one the step is over.</summary>
public abstract class PieceDraggingStepView<T, TPiece> : RecipeStepView<T>
    where T : RecipeStep
    where TPiece : PieceCarrier
{
    const string TransferringObjectComponentTag = "TransferringObject";
    const string ReceiverObjectComponentTag = "ReceiverObject";
    const string Choose = "Choose";
    RecipeItem? _transferringItem;
    RecipeItem? _receivingItem;
    IDragToAnchorDisplay? _display;
    PieceDraggingManager<TPiece>? _itemManager;

    /// <summary>Else one place is open after the other.</summary>
    protected virtual bool ShowsAllHints => true;

    /// <summary>Only one piece can be taken at a time.</summary>
    protected virtual bool IsSequential => false;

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
        _display = _receivingItem.GetInChildren<IDragToAnchorDisplay>(true);
        _itemManager = _transferringItem.GetInChildren<PieceDraggingManager<TPiece>>(true);
        if (_itemManager == null)
            return;
        _itemManager.OnItemListUpdated += OnItemListUpdated;
        _itemManager.OnMoveToTarget += OnMoveToTarget;
        if (_receivingItem.GetInChildren<IDragToAnchorPieceController>(true) is { } controller)
            _itemManager.MovePiecesToManager(controller.Pieces, IsSequential);
    }

    void SetupRecipeItem(RecipeItem item, SceneObject? target, bool fromLeftSide)
    {
        if (target != null)
            RegisterRecipeItem(item, target.Transform, fromLeftSide);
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

    void OpenActivePlace()
    {
        if (_display?.ActiveCollider is { } place)
            _itemManager?.SetAnchorTarget(place);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        Prompt(Choose);
        if (_itemManager is not { HasItems: true } || _display is null)
            PassBy(); // nothing could ever arrive
    }

    protected virtual void OnMoveToTarget(Transform target) => _display?.HideHint(target);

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
        StopListening();
    }

    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        _display?.HideHints();
    }

    protected override void Reset()
    {
        base.Reset();
        _itemManager.Live?.TakeItemsBack();
    }

    void StopListening()
    {
        if (_itemManager == null)
            return;
        _itemManager.OnItemListUpdated -= OnItemListUpdated;
        _itemManager.OnMoveToTarget -= OnMoveToTarget;
    }

    protected override void OnDestroyed()
    {
        StopListening();
        base.OnDestroyed();
    }
}
