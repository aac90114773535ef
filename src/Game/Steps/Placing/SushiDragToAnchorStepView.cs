namespace Corvel.QZB;

/// <summary>The slices of a roll go to the plate.</summary>
public class SushiDragToAnchorStepView<T> : PieceDraggingStepView<T, SushiDraggableItem>
    where T : SushiDragToAnchorRecipeStep;

public class SushiDragToAnchorStepView : SushiDragToAnchorStepView<SushiDragToAnchorRecipeStep>;
