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
