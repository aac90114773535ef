using Corvel.Flow.LoadingScreens;
using Corvel.QZB.Steps;

namespace Corvel;

/// <summary>The mat on which the roll is made: rice, fillings, the rolling, the cutting, and at last the plate.</summary>
public class Sushi : Dessert, IRemembersState
{
    const int PlainRice = 7;
    const float ShowRiceLayerDelay = 1; // until a spoonful has fallen
    const float ShowRiceLayerDuration = 0.1f;

    [Authored]
    SushiAddRiceStep _addRiceStep = new();

    [Authored]
    SushiSpreadRiceStep _spreadRiceStep = new();

    [Authored]
    SushiIngredientCuttingStep _ingredientCuttingStep = new();

    [Authored]
    SushiRollingStep _rollingStep = new();

    [Authored]
    SushiCuttingStep _sushiCuttingStep = new();

    [Authored]
    SushiCompleteStep _completeStep = new();

    [Authored]
    List<SharedColorRampSelector> _riceColorRampSelectors = [];

    /// <summary>Where the spoon stops: over the first heap, then over the second.</summary>
    [Authored]
    Transform[] _spoonPlaces = [];

    StepMachine? _steps;
    SushiContentController? _sushiContentController;
    Bowl? _bowl;

    public int RiceColorRampIndex { get; set; } = PlainRice;
    public override bool HasCorners => true;

    // A dish that has not been shown yet has not woken, but a child who went back may already be further than its beginning.
    StepMachine Steps =>
        _steps ??= new StepMachine([_addRiceStep, _spreadRiceStep, _ingredientCuttingStep, _rollingStep, _sushiCuttingStep, _completeStep]);

    protected override void OnWake()
    {
        base.OnWake();
        (_sushiContentController, _bowl) = (Get<SushiContentController>(), Get<Bowl>());
        _ = Steps;
    }

    protected override void OnDestroyed()
    {
        _rollingStep.OnDestroyed();
        base.OnDestroyed();
    }

    public override void UpdateState(int stateIndex)
    {
        if (Steps.CurrentStep == _rollingStep)
            MeltingPicture.Hang(); // the board stays where it is, and the rolled mat becomes the bare roll
        Steps.Advance();
    }

    /// <summary>How far the dish is, and whether rice lies on it.</summary>
    public object State
    {
        get => (_steps?.CurrentStepIndex ?? 0, _sushiContentController is { IsRiceIngredientLoaded: true });
        set
        {
            var (step, hasRice) = ((int, bool))value;
            if (!hasRice)
                _sushiContentController?.RemoveRice();
            Steps.ReturnTo(step);
        }
    }

    public override void Copy()
    {
        if (MadeFrom is SushiPot pot)
            ApplyRiceColor(pot.RiceColorRampIndex);
    }

    public void ApplyRiceColor(int colorRampIndex)
    {
        RiceColorRampIndex = colorRampIndex;
        foreach (var selector in _riceColorRampSelectors)
            selector.Select(colorRampIndex);
    }

    public void AimAtNextHeap()
    {
        int heap = _sushiContentController is { IsRiceIngredientLoaded: true } ? 1 : 0;
        if (heap < _spoonPlaces.Length)
            _bowl?.m_AddIngredientAnchor?.LocalPosition = _spoonPlaces[heap].LocalPosition;
    }

    public void AddRiceIngredient(string ingredientId, bool revealLayers)
    {
        if (_sushiContentController is not { } contents)
            return;
        bool isFirst = !contents.IsRiceIngredientLoaded;
        contents.AddRiceIngredient(ingredientId, RiceColorRampIndex);
        _bowl?.AddSpecialIngredient(ingredientId, 1, false);
        if (revealLayers)
            contents.ShowLayers(ShowRiceLayerDelay, isFirst ? 0 : ShowRiceLayerDuration);
    }
}
