/*
 * Runs a step that needs no touch: opening the view loads the ingredient, sets it at the top of
 * the screen above the drop target and lets it fall. Each frame checks whether the pieces have
 * begun to land, so that the dish can be told once. A notification from the shower then finishes
 * the step.
 */
namespace Corvel.QZB;

/// <summary>The child watches: an ingredient rains onto the dish, and when all of it is down the step is over.</summary>
public class DropIngredientsStepView<T> : RecipeStepView<T>
    where T : DropIngredientsRecipeStep
{
    protected DroppableIngredient? _droppableIngredient;
    protected string _currentIngredient = "";
    bool _isLanding;

    DropIngredientsSceneSetup? Setup => SceneSetup as DropIngredientsSceneSetup;

    protected override void LoadStep()
    {
        base.LoadStep();
        if (Setup is not { } setup)
            return;
        _currentIngredient = m_RecipeStep!.DroppableIngredientName;
        if (setup.DropTargetPosition is { } place && DishOfStep is { } dish)
            RegisterRecipeItem(dish, place); // it stands there, unless the child has come back
    }

    /// <summary>She asks for nothing, but tells what there is to see.</summary>
    protected override void PlayIntroVOs()
    {
        // One line is picked from each group; an empty group has nothing to pick from and is
        // passed over.
        foreach (var group in m_RecipeStep!.IntroVOs)
            if (group.Count > 0)
                BakingVOController.Instance.React(BakingVOController.OneOf(group).m_VOPath);
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        DropIngredients();
    }

    protected virtual DroppableIngredient? LoadDroppable(string ingredient) =>
        ingredient.Length == 0 ? null : RecipeAssetsLoader.LoadAssetItem<DroppableIngredient>(ingredient, m_RecipeStep!.DroppablePath);

    protected virtual void DropIngredients()
    {
        // A shower left from an earlier call goes first, so that there is never a second one
        // beside it.
        Destroy(_droppableIngredient.Live?.Owner);
        var target = Setup?.DropTargetPosition;
        _droppableIngredient = target == null ? null : LoadDroppable(_currentIngredient);
        // No target, an empty name or a failed load all end here. The step finishes at once, since
        // no shower would ever report that it is done.
        if (_droppableIngredient is not { } shower)
        {
            Log.Error("There is nothing to drop.", Owner);
            OnStepFinish();
            return;
        }
        shower.Owner.MoveUnder(Owner);
        // The width of the shower comes from the target's collider, and is 0 without one.
        float width = target!.Get<Collider>()?.Bounds.Size.X ?? 0;
        shower.Transform.Position = target.Position.WithY(ScreenEdges.Top);
        shower.Init(target.Position, width, DishOfStep?.Get<LayerController>()?.IngredientLayerController?.Transform);
        // Observed before it starts, so that even an immediate notification is heard.
        shower.RegisterObserver(this);
        shower.StartDropping();
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The landing may last many frames; the flag lets the dish hear of it just once. A dish
        // that does not implement ICatchesPieces is passed over.
        if (_isLanding || _droppableIngredient is not { IsDestroyed: false, IsLanding: true })
            return;
        _isLanding = true;
        (DishOfStep as ICatchesPieces)?.OnPiecesLanding();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // The argument is not looked at: whatever the shower reports counts as its end.
        if (subject is DroppableIngredient)
            OnStepFinish();
    }
}

public class DropIngredientsStepView : DropIngredientsStepView<DropIngredientsRecipeStep>;
