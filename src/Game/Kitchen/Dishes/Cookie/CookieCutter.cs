namespace Corvel.QZB.Desserts.Cookie;

/// <summary>Slides in over the dough, and takes a cookie out of it.</summary>
public class CookieCutter : Component
{
    static readonly Vector3 s_underTheRim = new(0, 0, 0.1f);

    public SceneObject? CookieCutterSprite;
    public HintAnimation? CookieCutterHint;
    public Cookie.CookieShape CookieShape;

    [Authored]
    SceneObject? _cookieCutterRoot;

    [Authored]
    SceneObject? _hole;

    BakingTouchableObject? _touchableObject;

    /// <summary>What is left of it is the hole in the dough.</summary>
    public bool HasCut { get; private set; }

    protected override void OnStart()
    {
        _touchableObject = GetInParents<BakingTouchableObject>(true);
        if (_cookieCutterRoot == null || RecipeManager.Instance.GetRecipeItem("Cookie") is not Cookie)
            return;
        Touchable(false);
        _cookieCutterRoot.Transform.LocalPosition = new Vector3(Cookie.GetScreenRightEdge(), 0);
        Tweens.MoveLocallyX(_cookieCutterRoot.Transform, 0, 0).BySpeed(Cookie.CookieCutterSpeed).With(this).Done(() => Touchable(true));
    }

    void Touchable(bool active) => _touchableObject.Live?.IsActive = active;

    public void StartHint() => CookieCutterHint.Live?.StartAnimation();

    public void StopHint() => CookieCutterHint.Live?.StopAnimation();

    public void Lift(CookieVisual? cookie)
    {
        HasCut = true;
        _hole.Live?.Active = true;
        if (cookie == null || CookieCutterSprite == null)
            return;
        cookie.Owner.MoveUnder(CookieCutterSprite, keepWorld: false);
        cookie.Transform.LocalPosition = s_underTheRim;
    }
}

/// <summary>The place of a cutter over the dough.</summary>
public class CookieRecipeItemAnchor : RecipeItemAnchor
{
    [Authored]
    Cookie? _cookie;

    public override void SetItem(string itemId, object item)
    {
        base.SetItem(itemId, item);
        _cookie.Live?.RegisterCookieCutter(item);
    }

    /// <summary>A cutter that the child does not want after all slides out again.</summary>
    protected override void TakeAway(object item)
    {
        if (item is SceneObject cutter && cutter.Get<CookieCutter>() is not { HasCut: true })
            Tweens
                .MoveLocallyX(cutter.Transform, Cookie.GetScreenRightEdge(), 0)
                .BySpeed(Cookie.CookieCutterSpeed)
                .With(cutter)
                .Done(() => Destroy(cutter));
        else
            base.TakeAway(item);
    }
}

/// <summary>Remembers what was mixed into the dough.</summary>
public class CookieLayerController : LayerController
{
    public string MixinType { get; set; } = "";

    public override void OnIngredientAdded(Ingredient ingredient, float quantity, bool isTransfer)
    {
        base.OnIngredientAdded(ingredient, quantity, isTransfer);
        if (ingredient.IngredientCategory == BakingEnums.eIngredientCategory.CUSTOM)
            MixinType = quantity > 0 ? ingredient.IngredientType : "";
    }

    protected override bool ShouldTryAddingSpecialIngredient(Ingredient ingredient) =>
        base.ShouldTryAddingSpecialIngredient(ingredient) || ingredient.IngredientCategory == BakingEnums.eIngredientCategory.CUSTOM;
}
