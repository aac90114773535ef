using Corvel.Extensions;
using Corvel.QZB;

namespace Corvel;

/// <summary>The places on a dish for each kind of topping, by the names of the objects: "…Anchor_Tomato_child…".</summary>
public class IngredientAnchors : Component
{
    [Authored]
    Transform? _defaultAnchorContainer;

    readonly Dictionary<string, List<Transform>> _ingredientAnchors = [];

    protected virtual Transform? GetAnchorContainer() => _defaultAnchorContainer;

    public void Initialize()
    {
        if (GetAnchorContainer() is { } container)
            CacheAnchors(container);
        foreach (var (_, places) in _ingredientAnchors)
            SortAnchors(places);
    }

    void CacheAnchors(Transform container)
    {
        string name = container.Name;
        if (
            name.Contains("Anchor", StringComparison.Ordinal)
            && name.Contains("child", StringComparison.Ordinal)
            && name.Split('_') is [_, var key, ..]
        )
        {
            if (!_ingredientAnchors.TryGetValue(key, out var places))
                _ingredientAnchors[key] = places = [];
            places.Add(places.Count == 0 ? container : container.Parent ?? container);
        }
        for (int i = 0; i < container.ChildCount; i++)
            CacheAnchors(container.Child(i));
    }

    /// <summary>The farthest first; equal ones keep their order.</summary>
    static void SortAnchors(List<Transform> places)
    {
        var sorted = places.OrderByDescending(p => p.Position.Z).ToList();
        places.Clear();
        places.AddRange(sorted);
    }

    public List<Transform> GetIngredientAnchors(string ingredientKey) => _ingredientAnchors.GetValueOrDefault(ingredientKey) ?? [];
}

/// <summary>Dishes of another shape have other places.</summary>
public class ShapedIngredientAnchors : IngredientAnchors
{
    [Authored]
    public class ShapeAnchors
    {
        public ShapedDough.PizzaShape Shape;
        public SceneObject? Anchors;
    }

    [Authored]
    List<ShapeAnchors> _shapeAnchors = [];

    ShapedDough.PizzaShape _currentShape;

    public ShapedDough.PizzaShape CurrentShape
    {
        set => _currentShape = value;
    }

    protected override Transform? GetAnchorContainer() => GetShapeAnchor(_currentShape)?.Transform ?? base.GetAnchorContainer();

    public SceneObject? GetShapeAnchor(ShapedDough.PizzaShape shape) => _shapeAnchors.Find(a => a.Shape == shape)?.Anchors;
}

/// <summary>Toppings as they lie on dough of this shape.</summary>
public class ShapedSpecialIngredientLoader : Component, ISpecialIngredientLoader
{
    const string BaseLayer = "SpecialIngredient/IngredientLayer/Pizza";

    [Authored]
    ShapedDough? _shapedDough;

    public SpecialIngredient? LoadIngredient(string ingredientType) =>
        _shapedDough == null
            ? null
            : RecipeAssetsLoader.LoadAssetItem<SpecialIngredient>(ingredientType, $"{BaseLayer}/{_shapedDough.CurrentPizzaShape}");
}

/// <summary>One picture on each place of its kind.</summary>
public class AnchoredIngredientLayer : IngredientLayer
{
    IngredientAnchors? _ingredientAnchors;

    public override void Initialize()
    {
        _ingredientAnchors = GetInParents<IngredientAnchors>(true);
        if (_ingredientAnchors == null)
            Log.Error("Ingredient anchor component is missing", Owner);
        else
            PlaceIngredient();
        base.Initialize();
    }

    protected virtual void PlaceIngredient()
    {
        var places = _ingredientAnchors!.GetIngredientAnchors(m_ID);
        FillLayers(places.Count);
        for (int i = 0; i < places.Count && i < m_LayerSprites.Count; i++)
        {
            if (m_LayerSprites[i] is not { } sprite)
                continue;
            (sprite.Transform.Position, sprite.Transform.Rotation) = (places[i].Position, places[i].Rotation);
            sprite.Transform.SetLossyScale(places[i].WorldScale);
        }
    }

    protected virtual void FillLayers(int count)
    {
        if (m_LayerSprites is not [{ } first, ..])
            return;
        while (m_LayerSprites.Count < count)
            m_LayerSprites.Add(Copy(first.Owner, first.Transform.Parent).Get<CorvelSprite>());
    }
}

/// <summary>Fills as the cheese is grated.</summary>
public class CheeseBowl : Bowl
{
    public float RequiredCheeseQuantity = 250;
    public string CheeseIngredientName = "BlockOfCheese";
    float _cheeseAdded;

    public void AddCheese(float ratio)
    {
        float amount = RequiredCheeseQuantity * ratio - _cheeseAdded;
        _cheeseAdded += amount;
        AddIngredient(CheeseIngredientName, amount, false);
    }

    public override void AddIngredient(string ingredientType, float quantity, bool isTransfer)
    {
        if (!RecipeManager.Ingredients.TryGetValue(ingredientType, out var ingredient))
            return;
        AddIngredientToBowl(ingredientType, quantity, BakingEnums.eIngredientUnit.ML, m_CurrentIngredientsInBowl, isTransfer);
        BowlContentController?.OnIngredientAdded(ingredient, quantity, isTransfer);
        UpdateAverageTint();
    }

    public override Color GetAverageTint() => Color.White;
}

/// <summary>Cream gets stiff: the liquid goes as the spoon works.</summary>
public class WhipCreamBowlContentController : LayerController
{
    [Authored]
    Curve? _liquidAnimationCurve;

    [Authored]
    Curve? _liquidOverlayAnimationCurve;

    [Authored]
    CorvelSprite? _sprite;

    Color _overlayColor = Color.White;

    protected override void OnStart()
    {
        base.OnStart();
        if (_sprite != null)
            _overlayColor = _sprite.Color;
    }

    public override void OnMixingAction(float ratio)
    {
        base.OnMixingAction(ratio);
        if (_liquidAnimationCurve is { } liquid)
            SetLiquidRatio(liquid.At(ratio));
        if (_liquidOverlayAnimationCurve is { } overlay)
            SetOverlayRatio(overlay.At(ratio));
    }

    public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        base.UpdateContentAverageTint(liquidRatio, solidRatio, averageTint);
        if (liquidRatio <= 0 && solidRatio <= 0)
            SetOverlayRatio(0); // emptied by a child who goes back
    }

    public void SetLiquidRatio(float ratio) => (CurrentBowlContent as ScalableMixture)?.ForceLiquidRatio(ratio);

    public void SetOverlayRatio(float ratio) => _sprite.Live?.Color = _overlayColor.WithAlpha(ratio);
}

/// <summary>A liquid and a powder, each at its own level.</summary>
public class VolumeBowlContent : BowlContent
{
    [Authored]
    Volume? _liquidVolume;

    [Authored]
    Volume? _powderVolume;

    public override void UpdateContentAverageTint(float liquidRatio, float solidRatio, Color averageTint)
    {
        _liquidVolume.Live?.Ratio = liquidRatio;
        _powderVolume.Live?.Ratio = solidRatio;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _liquidVolume = null;
        _powderVolume = null;
    }
}
