namespace Corvel.QZB;

/// <summary>The slices of a roll go to the plate, one place after the other.</summary>
public class SushiDragToAnchorStepView<T> : PieceDraggingStepView<T, SushiDraggableItem>
    where T : SushiDragToAnchorRecipeStep
{
    protected override bool ShowsAllHints => false;

    /// <summary>A quick hand may let the next slice go while this one still flies.</summary>
    protected override void OnMoveToTarget(Transform target) { }
}

public class SushiDragToAnchorStepView : SushiDragToAnchorStepView<SushiDragToAnchorRecipeStep>;
