using Corvel.QZB;
using Corvel.Timing;
using QZB;

namespace Corvel;

/// <summary>Rice on the mat: with each spoonful its next look, faded over the one before.</summary>
public class SushiRiceSpecialIngredient : SpecialIngredient
{
    [Authored]
    List<CorvelSprite> _layerSprites = [];

    IColorRampSelector[] _selectors = [];
    bool _isInitialized;
    int _currentlyShownIndex;
    int _lastShownIndex = -1;

    public override void Initialize()
    {
        if (_isInitialized)
            return;
        _isInitialized = true;
        base.Initialize();
        Reset();
        _selectors = [.. GetAllInChildren<IColorRampSelector>(true)];
    }

    public override void Reset()
    {
        base.Reset();
        foreach (var sprite in _layerSprites)
            sprite.Alpha = 0;
    }

    public void ApplyColor(int index)
    {
        Initialize();
        foreach (var selector in _selectors)
            selector.Select(index);
    }

    public void SetNextSprite() => SetNextSprite((_currentlyShownIndex + 1) % Math.Max(1, _layerSprites.Count));

    public void SetNextSprite(int index)
    {
        _lastShownIndex = _currentlyShownIndex;
        _currentlyShownIndex = index;
    }

    public void Show(float ratio)
    {
        if (_lastShownIndex >= 0)
            _layerSprites[_lastShownIndex].Alpha = 1 - ratio;
        if (ratio >= 1)
            _lastShownIndex = -1;
        if (_currentlyShownIndex < _layerSprites.Count)
            _layerSprites[_currentlyShownIndex].Alpha = ratio;
    }

    public static Color GetColorWithAlpha(Color color, float alpha) => color.WithAlpha(alpha);
}

/// <summary>Puts the rice in its place on the mat.</summary>
public class RiceIngredientLayerController : Component
{
    [Authored]
    Transform? _anchor;

    SushiRiceSpecialIngredient? _layer;

    public void ShowLayer(float ratio) => _layer.Live?.Show(ratio);

    public void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        if (specialIngredient is not SushiRiceSpecialIngredient rice)
            return;
        if (ReferenceEquals(rice, _layer))
            rice.SetNextSprite();
        else
            SetLayer(rice);
    }

    public void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient)
    {
        if (specialIngredient is SushiRiceSpecialIngredient rice)
            RemoveLayer(rice);
    }

    public void SetLayer(SushiRiceSpecialIngredient? layer)
    {
        if (layer == null)
            return;
        _layer = layer;
        layer.Owner.MoveUnder(Owner, keepWorld: false);
        if (_anchor != null)
            layer.Transform.Position = _anchor.Position;
        layer.OnDropped();
    }

    public void RemoveLayer(SushiRiceSpecialIngredient layer)
    {
        if (ReferenceEquals(layer, _layer))
            _layer = null;
    }
}

/// <summary>What lies on the mat: one layer of rice that grows, and the fillings.</summary>
public class SushiContentController : BowlContentController
{
    [Authored]
    RiceIngredientLayerController? _ingredientLayerController;

    readonly AutoTimer _delayTimer = new() { IsHandlingPauseManager = true };
    readonly AutoTimer _revealTimer = new() { IsHandlingPauseManager = true };
    SpecialIngredient? _riceIngredient;

    public bool IsRiceIngredientLoaded => _riceIngredient != null;

    protected override void OnStart()
    {
        base.OnStart();
        _delayTimer.Completed += StartReveal;
        _revealTimer.Updated += Reveal;
        _revealTimer.Completed += Reveal;
        ShowLayer(1);
    }

    void StartReveal(Corvel.Timing.ITimer timer) => _revealTimer.Start();

    void Reveal(Corvel.Timing.ITimer timer) => ShowLayer(timer.CompletionRatio);

    void ShowLayer(float ratio) => _ingredientLayerController.Live?.ShowLayer(ratio);

    protected override void OnDestroyed()
    {
        _delayTimer.Dispose();
        _revealTimer.Dispose();
        base.OnDestroyed();
    }

    /// <summary>Each spoonful adds the same layer again; it then takes its next look.</summary>
    public void AddRiceIngredient(string ingredientId, int colorRampIndex)
    {
        if (IsRiceIngredientLoaded)
        {
            OnSpecialIngredientAdded(_riceIngredient!);
            return;
        }
        _riceIngredient = LoadSpecialIngredient(ingredientId);
        if (_riceIngredient == null)
            return;
        (_riceIngredient as SushiRiceSpecialIngredient)?.ApplyColor(colorRampIndex);
        AddSpecialIngredientObject(ingredientId, _riceIngredient);
    }

    public void ShowLayers(float delay, float revealTime)
    {
        _delayTimer.Stop();
        _revealTimer.Duration = revealTime;
        _delayTimer.Duration = delay;
        _delayTimer.Start();
    }

    /// <summary>For a child who goes back to before the first spoonful.</summary>
    public void RemoveRice()
    {
        _delayTimer.Stop();
        _revealTimer.Stop();
        if (_riceIngredient is { IsDestroyed: false } rice)
            foreach (var (type, pieces) in SpecialIngredients.ToArray())
                if (pieces.Contains(rice))
                    RemoveSpecialIngredient(type);
        _riceIngredient = null;
    }

    public override Vector3 GetBottomPosition() => CurrentBowlContent?.Transform.Position ?? default;

    protected override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientAdded(specialIngredient);
        _ingredientLayerController.Live?.OnSpecialIngredientAdded(specialIngredient);
    }

    protected override void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientRemoved(specialIngredient);
        _ingredientLayerController.Live?.OnSpecialIngredientRemoved(specialIngredient);
    }
}

/// <summary>Each piece that comes in gets the next place.</summary>
public class SushiBowlContentController : BowlContentController
{
    [Authored]
    List<Transform> _anchors = [];

    [Authored]
    IngredientAnchors? _ingredientAnchors;

    int _anchorIndex;

    protected override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientAdded(specialIngredient);
        if (_anchorIndex >= _anchors.Count)
        {
            Log.Error("Sushi Bowl Controller does not support more ingredients than anchors", Owner);
            specialIngredient.Owner.MoveUnder(Owner);
            return;
        }
        var place = _anchors[_anchorIndex++];
        specialIngredient.Owner.MoveUnder(place.Owner);
        (specialIngredient.Transform.Position, specialIngredient.Transform.LocalEuler, specialIngredient.Transform.LocalScale) = (
            place.Position,
            default,
            place.LocalScale
        );
    }
}
