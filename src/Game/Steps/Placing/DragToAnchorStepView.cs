namespace Corvel.QZB;

/// <summary>The scene says whether all places are open at once, and whether all pieces can be taken.</summary>
public class DragToAnchorStepView<T> : PieceDraggingStepView<T, RecipeDraggableItem>
    where T : DragToAnchorRecipeStep
{
    protected DragToAnchorSceneSetup? CustomSceneSetup => SceneSetup as DragToAnchorSceneSetup;
    protected override bool ShowsAllHints => CustomSceneSetup is { ShowAllHints: true };
    protected override bool IsSequential => CustomSceneSetup is { SequentialDrag: true };
}

public class DragToAnchorStepView : DragToAnchorStepView<DragToAnchorRecipeStep>;
