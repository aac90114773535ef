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
        if (target != null)
            RegisterRecipeItem(item, target.Transform, fromLeftSide);
    }

    protected abstract void LoadPieces(RecipeItem from, RecipeItem to);
    protected abstract void StopListening();
    protected abstract bool HasPieces { get; }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        Prompt(Choose);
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
