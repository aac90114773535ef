namespace Corvel.QZB;

/// <summary>The slices go to the plate, one place after the other.</summary>
public class SushiDragToAnchorStepView<T> : PieceDraggingStepView<T>
    where T : SushiDragToAnchorRecipeStep
{
    SushiDisplay? _sushiTray;
    SushiDraggableItemManager? _itemManager;

    protected override bool HasPieces => _itemManager is { HasItems: true } && _sushiTray != null;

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
        _itemManager?.SetPlate(_sushiTray?.Plate);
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
