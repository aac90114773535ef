using Corvel.QZB.Steps;

namespace Corvel.QZB.Desserts;

/// <summary>Built from below: bun, sauce, patty, up to three toppings, lid, and fries beside it.</summary>
public class Burger : Dessert, IRemembersState, ICatchesPieces
{
    const float TimeUp = 0.35f;

    sealed record Look(int Step, string[] PartsInPlace);

    [Authored]
    BurgerBunCutStep _bunCut = new();

    [Authored]
    BurgerChoosePlateStep _choosePlate = new();

    [Authored]
    BurgerSpreadSauceStep _spreadSauce = new();

    [Authored]
    BurgerAddPattyStep _addPatty = new();

    [Authored]
    BurgerAddToppingStep _addTopping1 = new();

    [Authored]
    BurgerAddToppingStep _addTopping2 = new();

    [Authored]
    BurgerAddToppingStep _addTopping3 = new();

    [Authored]
    BurgerAddTopBunStep _addTopBun = new();

    [Authored]
    BurgerDropFriesStep _dropFries = new();

    BurgerStep[] _inOrder = [];
    StepMachine _steps = new([]);
    AssembleController[] _parts = [];
    Vector3[] _placesAtFirst = [];
    Tween? _wayUp;

    public BurgerBunCutStep BunCut => _bunCut;
    public int BunRampIndex => _bunCut.RampIndex;
    public string? TopBunDetailsSpriteName => _bunCut.TopBunDetailsSpriteName;

    public object State
    {
        get => new Look(_steps.CurrentStepIndex, [.. _parts.Where(static p => p.IsAssembled).Select(static p => p.AssemblingType)]);
        set => GoBackTo((Look)value);
    }

    protected override void OnWake()
    {
        base.OnWake();
        _parts = [.. Owner.GetAllInChildren<AssembleController>(true)];
        _placesAtFirst = [.. _parts.Select(static p => p.Transform.LocalPosition)];
        _inOrder = [_bunCut, _choosePlate, _spreadSauce, _addPatty, _addTopping1, _addTopping2, _addTopping3, _addTopBun, _dropFries];
        _steps = new StepMachine([.. _inOrder]);
    }

    protected override void OnDestroyed()
    {
        _dropFries.CleanUp();
        base.OnDestroyed();
    }

    /// <summary>One step on, whatever the number.</summary>
    public override void UpdateState(int stateIndex) => _steps.Advance();

    /// <summary>What still hangs over the burger when the child goes back leaves upwards, as it came.</summary>
    public override void OnStepChange()
    {
        base.OnStepChange();
        if (_steps.CurrentStep == _choosePlate)
            _choosePlate.LiftAway();
        for (int i = 0; i < _parts.Length; i++)
            if (!_parts[i].IsAssembled && _parts[i].Transform is var part && part.LocalPosition != _placesAtFirst[i])
                _wayUp = Tweens // of the burger: the step stops those of its parts
                    .Value(part.LocalPosition.Y, _placesAtFirst[i].Y, TimeUp, y => part.LocalPosition = part.LocalPosition.WithY(y), this)
                    .Ease(Ease.InQuad);
    }

    public override bool IsReadyToExit() => base.IsReadyToExit() && !_choosePlate.IsFalling && _wayUp is not { IsActive: true };

    public void OnPiecesLanding() => _dropFries.ShowFries();

    /// <summary>What was put on later is taken off again. Patty and lid lie there until the child sees them lifted off.</summary>
    void GoBackTo(Look look)
    {
        for (int i = 0; i < _parts.Length; i++)
        {
            var part = _parts[i];
            if (look.PartsInPlace.Contains(part.AssemblingType))
                continue;
            var place = _placesAtFirst[i];
            if (part.Get<RecipeItemAnchor>() is { } anchor)
                anchor.RemoveItem();
            else if (part.IsAssembled)
                place = part.Transform.LocalPosition;
            part.Reset();
            part.Transform.LocalPosition = place;
        }
        _steps.ReturnTo(look.Step);
        for (int i = 0; i < _inOrder.Length; i++)
            (_inOrder[i] as BurgerAddToppingStep)?.SetTouchable(i == look.Step); // lifting a part has woken its collider
    }
}
