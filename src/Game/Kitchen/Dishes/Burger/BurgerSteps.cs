using Corvel.QZB.Steps;

namespace Corvel.QZB.Desserts;

/// <summary>While it lasts, some parts of the burger stay out of sight.</summary>
[Authored]
public class BurgerStep : IStep
{
    [Authored]
    List<SceneObject> _disabledObjects = [];

    void Show(bool visible)
    {
        foreach (var part in _disabledObjects)
            part.Active = visible;
    }

    public virtual void OnBegin() => Show(false);

    public virtual void OnEnd() => Show(true);
}

/// <summary>Both halves take the look of the bun that was cut.</summary>
public class BurgerBunCutStep : BurgerStep
{
    [Authored]
    global::QZB.ColorRampSelector? _topBun;

    [Authored]
    CorvelSprite? _topBunDetails;

    [Authored]
    global::QZB.ColorRampSelector? _bottomBun;

    public int RampIndex => _topBun == null ? 0 : _topBun.RampIndex;
    public string? TopBunDetailsSpriteName =>
        _topBunDetails is { IsDestroyed: false, Owner.Active: true } details ? details.CurrentSprite : null;

    public void SetBunVisuals(int colorRampIndex, string? topBunDetailsSpriteName)
    {
        _topBun.Live?.Select(colorRampIndex);
        _bottomBun.Live?.Select(colorRampIndex);
        if (_topBunDetails == null)
            return;
        _topBunDetails.CurrentSprite = topBunDetailsSpriteName;
        _topBunDetails.Owner.Active = topBunDetailsSpriteName is not null;
    }
}

/// <summary>The lower half drops onto the chosen plate.</summary>
public class BurgerChoosePlateStep : BurgerStep
{
    [Authored]
    Transform? _bottomBun;

    [Authored]
    float _bottomBunInitialYPosition;

    [Authored]
    float _targetYPosition;

    [Authored]
    float _bunFallDuration = 1;

    public override void OnEnd()
    {
        if (_bottomBun != null)
        {
            Tweens.Kill(_bottomBun); // a hasty child chooses again while it still falls
            _bottomBun.Position = _bottomBun.Position.WithY(_bottomBunInitialYPosition);
        }
        base.OnEnd();
        if (_bottomBun != null)
            Tweens.MoveY(_bottomBun, _targetYPosition, _bunFallDuration).Ease(Ease.OutQuad);
    }
}

public class BurgerSpreadSauceStep : BurgerStep;

/// <summary>Something comes on top: only that can be touched.</summary>
public class BurgerAddToppingStep : BurgerStep
{
    [Authored]
    List<Collider> _enabledColliders = [];

    public void SetTouchable(bool enabled)
    {
        foreach (var collider in _enabledColliders)
            collider.Enabled = enabled;
    }

    public override void OnBegin()
    {
        base.OnBegin();
        SetTouchable(true);
    }

    public override void OnEnd()
    {
        base.OnEnd();
        SetTouchable(false);
    }
}

public class BurgerAddPattyStep : BurgerAddToppingStep;

/// <summary>The lid comes to rest on as many toppings as there are.</summary>
public class BurgerAddTopBunStep : BurgerAddToppingStep
{
    [Authored]
    List<AssembleController> _toppingAssemblables = [];

    [Authored]
    Transform? _topBunAssembledAnchor;

    [Authored]
    List<float> _assembledAnchorLocalYPositions = [45, 45, 60];

    public int ToppingCount { get; private set; }

    public override void OnBegin()
    {
        base.OnBegin();
        ToppingCount = _toppingAssemblables.Count(static t => t.IsAssembled);
        if (ToppingCount == 0 || ToppingCount > _assembledAnchorLocalYPositions.Count || _topBunAssembledAnchor == null)
            return;
        _topBunAssembledAnchor.LocalPosition = _topBunAssembledAnchor.LocalPosition.WithY(
            _assembledAnchorLocalYPositions[ToppingCount - 1]
        );
    }
}

/// <summary>The burger makes room for its fries.</summary>
public class BurgerDropFriesStep : BurgerStep
{
    [Authored]
    Transform? _burgerContents;

    [Authored]
    Vector3 _burgerContentsLocalMove;

    [Authored]
    float _moveDuration = 0.5f;

    Tween? _tween;
    Vector3? _placeBefore;

    public override void OnBegin()
    {
        base.OnBegin();
        if (_burgerContents == null)
            return;
        _placeBefore ??= _burgerContents.LocalPosition;
        _tween = Tweens.MoveLocally(_burgerContents, _burgerContentsLocalMove, _moveDuration).Ease(Ease.OutQuad);
    }

    public void CleanUp()
    {
        _tween?.Kill();
        _tween = null;
    }

    public void MoveBack()
    {
        CleanUp();
        if (_placeBefore is { } place && _burgerContents != null)
            _burgerContents.LocalPosition = place;
        _placeBefore = null;
    }
}
