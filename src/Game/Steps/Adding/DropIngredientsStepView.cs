namespace Corvel.QZB;

/// <summary>The child watches: an ingredient rains onto the dish, and when all of it is down the step is over. What was made in a bowl comes out of it.</summary>
public class DropIngredientsStepView<T> : RecipeStepView<T>
    where T : DropIngredientsRecipeStep
{
    const float TimeToTilt = 0.32f;
    const float TimeToEmpty = 0.45f;

    protected DroppableIngredient? _droppableIngredient;
    protected string _currentIngredient = "";
    bool _isLanding;
    Bowl? _bowl;

    DropIngredientsSceneSetup? Setup => SceneSetup as DropIngredientsSceneSetup;

    RecipeItem? Dish => RecipeManager.Instance.DessertsInRecipe?.GetValueOrDefault(m_RecipeStep!.RecipeStepDessert());

    protected override void LoadStep()
    {
        base.LoadStep();
        if (Setup is not { } setup)
            return;
        _currentIngredient = m_RecipeStep!.DroppableIngredientName;
        if (setup.DropTargetPosition is { } place && Dish is { } dish)
            RegisterRecipeItem(dish, place); // it stands there, unless the child has come back
        RecipeManager.Instance.TryGetCurrentStepBowl(out _bowl);
        if (_bowl != null && (setup.PouringPlace ?? setup.BowlPlace) is { } above)
            RegisterRecipeItem(_bowl, above.Position, _bowl.Transform.LocalScale, false, true);
    }

    public override void StartOpeningSequence()
    {
        base.StartOpeningSequence();
        if (Setup?.PouringPlace is not { } pouring)
            return;
        if (_bowl.Live?.m_Shadow.Live is { } shadow)
            Moves.LeaveLook(shadow.Owner, shadow.Get<CorvelSprite>()).MoveUnder(Owner);
        ShowShadow(false); // it is in the air
        if (_bowl.Live is { } bowl)
            Tweens.TurnLocally(bowl.Transform, pouring.LocalEuler, TimeToTilt).Ease(Ease.InOutQuad).With(this);
    }

    /// <summary>She asks for nothing, but tells what there is to see.</summary>
    protected override void PlayIntroVOs()
    {
        foreach (var group in m_RecipeStep!.IntroVOs)
            if (group.Count > 0)
                BakingVOController.Instance.React(BakingVOController.OneOf(group).m_VOPath);
    }

    void ShowShadow(bool visible) => _bowl.Live?.m_Shadow.Live?.Owner.Active = visible;

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        DropIngredients();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _bowl.Live?.Transform.LocalEuler = default;
        ShowShadow(true);
    }

    protected virtual DroppableIngredient? LoadDroppable(string ingredient) =>
        ingredient.Length == 0 ? null : RecipeAssetsLoader.LoadAssetItem<DroppableIngredient>(ingredient, m_RecipeStep!.DroppablePath);

    protected virtual void DropIngredients()
    {
        if (_droppableIngredient != null)
            Destroy(_droppableIngredient.Owner);
        var target = Setup?.DropTargetPosition;
        _droppableIngredient = target == null ? null : LoadDroppable(_currentIngredient);
        if (_droppableIngredient is not { } shower)
        {
            Log.Error("There is nothing to drop.", Owner);
            OnStepFinish();
            return;
        }
        shower.Owner.MoveUnder(Owner);
        float width = target!.Get<Collider>()?.Bounds.Size.X ?? 0;
        shower.Transform.Position = StartOver(target);
        shower.Init(target.Position, _bowl == null ? width : width / 3, Dish?.Get<LayerController>()?.IngredientLayerController?.Transform);
        shower.RegisterObserver(this);
        shower.StartDropping();
        if (_bowl != null)
            Empty(_bowl, shower.Transform, width * 2 / 3);
    }

    Vector3 StartOver(Transform target) =>
        Setup?.ShowerStart is { } start
            ? start.Position.WithZ(target.Position.Z)
            : target.Position.WithY((CameraManager.Instance.MainCamera ?? Camera.Main)?.OrthographicSize ?? 0);

    /// <summary>Goes along above the dish, so that all of it gets something.</summary>
    void Empty(Bowl bowl, Transform shower, float way)
    {
        var (held, mouth) = (bowl.Transform.Position, shower.Position);
        Tweens
            .Value(
                0f,
                1f,
                TimeToEmpty,
                share =>
                {
                    var gone = new Vector3(-way * share, 0);
                    (bowl.Transform.Position, shower.Position) = (held + gone, mouth + gone);
                    (bowl as CheeseBowl)?.AddCheese(1 - share);
                },
                this
            )
            .Ease(Ease.Linear)
            .Done(() => m_ItemPositionner.Live?.HideSingleItem(bowl));
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (_isLanding || _droppableIngredient is not { IsDestroyed: false, IsLanding: true })
            return;
        _isLanding = true;
        (Dish as ICatchesPieces)?.OnPiecesLanding();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is DroppableIngredient)
            OnStepFinish();
    }
}

public class DropIngredientsStepView : DropIngredientsStepView<DropIngredientsRecipeStep>;
