namespace Corvel.QZB;

/// <summary>The child carries rice to the mat, spoon by spoon.</summary>
public class RiceTransferStepView<T> : AddIngredientsStepView<T>
    where T : RiceTransferRecipeStep
{
    const string CookedRice = "CookedRice";
    Sushi? _sushi;

    protected override bool RegisterBowlAsRecipeItem => false;

    protected override void LoadStep()
    {
        base.LoadStep();
        _sushi = m_Bowl.Live?.Get<Sushi>();
        if (_sushi != null && CustomSceneSetup?.m_BowlAnchor is { } place)
            RegisterRecipeItem(_sushi, place);
    }

    public override void StartOpeningSequence()
    {
        base.StartOpeningSequence();
        if (_sushi != null)
            foreach (var thing in m_IngredientObjects)
                (thing as CookedRiceIngredientObject)?.ApplyRiceColor(_sushi.RiceColorRampIndex);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        _sushi.Live?.AimAtNextHeap();
        SetIngredientsActive(true);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is IngredientObject && argument is IngredientObject.eIngredientObjectEvent.DRAG_SUCCESSFUL)
            AddIngredient();
    }

    void AddIngredient()
    {
        RecipeManager.Instance.AddIngredientToRecipe(CookedRice, 1, BakingEnums.eIngredientUnit.UNIT, false);
        if (_sushi == null)
            return;
        _sushi.AddRiceIngredient(CookedRice, true);
        _sushi.AimAtNextHeap();
    }
}

public class RiceTransferStepView : RiceTransferStepView<RiceTransferRecipeStep>;
