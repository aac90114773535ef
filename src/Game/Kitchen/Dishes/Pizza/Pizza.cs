using Corvel.QZB.Steps;

namespace Corvel.QZB.Desserts;

/// <summary>From a lump in a bowl to a plate. While it is kneaded, the bowl tells it how far the dough is.</summary>
public class Pizza : Dessert, IMixingHandler, IRemembersState
{
    readonly record struct Look(int Step, float Mixed, float Cheese);

    [Authored]
    PizzaMixStep _mix = new();

    [Authored]
    FlattenStep _flatten = new();

    [Authored]
    PizzaCutStep _pizzaCut = new();

    [Authored]
    PizzaSauceSpreadStep _spreadSauce = new();

    [Authored]
    PizzaGrateCheeseStep _grateCheese = new();

    [Authored]
    PizzaGarnishStep _garnish = new();

    [Authored]
    PizzaPlateStep _choosePlate = new();

    [Authored]
    PizzaCompleteStep _complete = new();

    [Authored]
    CorvelSprite? _cheese;

    StepMachine? _steps;

    /// <summary>How much of the cheese has come down.</summary>
    public float Cheese
    {
        get => _cheese == null ? 0 : _cheese.Color.A;
        set
        {
            if (_cheese != null)
                _cheese.Color = _cheese.Color.WithAlpha(value);
        }
    }
    public float MixedRatio => _mix.MixedRatio;

    protected override void OnWake()
    {
        base.OnWake();
        Cheese = 0;
        _steps = new StepMachine([_mix, _flatten, _pizzaCut, _spreadSauce, _grateCheese, _garnish, _choosePlate, _complete]);
    }

    protected override void OnDestroyed()
    {
        _flatten.OnDestroyed();
        base.OnDestroyed();
    }

    public override void UpdateState(int stateIndex)
    {
        _steps?.Advance();
        if (_steps?.CurrentStep == _garnish)
            Cheese = 1;
    }

    /// <summary>A child who goes back takes the plate away: the pizza does not stay in the air.</summary>
    public override void OnStepChange()
    {
        base.OnStepChange();
        if (_steps?.CurrentStep == _choosePlate)
            _choosePlate.OnEnd();
    }

    public override bool IsReadyToExit() => base.IsReadyToExit() && !_choosePlate.IsFalling;

    public void OnMixed(float ratio) => _mix.OnMixed(ratio);

    public override void Reset()
    {
        base.Reset();
        _mix.Reset();
    }

    /// <summary>A child who goes back takes off again what came later.</summary>
    public object State
    {
        get => new Look(_steps?.CurrentStepIndex ?? 0, MixedRatio, Cheese);
        set
        {
            if (_steps is null || value is not Look look)
                return;
            _steps.ReturnTo(look.Step);
            Cheese = look.Cheese;
            OnMixed(look.Mixed);
        }
    }
}
