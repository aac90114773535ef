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
    bool _isThere;

    /// <summary>What is left of it is the hole in the dough.</summary>
    public bool HasCut { get; private set; }

    protected override void OnWake() => _cookieCutterRoot.Live?.Transform.LocalPosition = new Vector3(ScreenEdges.BeyondRight, 0);

    protected override void OnStart()
    {
        _touchableObject = GetInParents<BakingTouchableObject>(true);
        if (_cookieCutterRoot != null)
            SlideIn(_cookieCutterRoot.Transform);
    }

    void SlideIn(Transform root)
    {
        _isThere = false;
        Touchable(false);
        Tweens.MoveLocally(root, default, 0).BySpeed(Cookie.CookieCutterSpeed).Ease(Ease.InOutQuad).With(this).Done(OnThere);
    }

    /// <summary>For one like it that comes from the hand.</summary>
    public void GiveUpPlace(SceneObject dough)
    {
        if (_isThere && CookieCutterSprite != null)
            Moves.LeaveLook(CookieCutterSprite, CookieCutterSprite.Get<CorvelSprite>()).MoveUnder(dough);
    }

    /// <summary>From the finger that let it go, and as small as it was there, not from the tray.</summary>
    public void ComeFrom(SceneObject carried)
    {
        if (_cookieCutterRoot == null)
            return;
        var root = _cookieCutterRoot.Transform;
        if (_isThere)
            SlideIn(root);
        root.LocalPosition = Transform.ToLocal(carried.Transform.Position).WithZ(0);
        var inHand = DishPlace.SeenBounds(carried);
        Moves.GrowFrom(_cookieCutterRoot, inHand);
        if (inHand is { } there && DishPlace.SeenBounds(_cookieCutterRoot) is { } here)
            root.Position += (there.Center - here.Center).WithZ(0);
    }

    void OnThere()
    {
        _isThere = true;
        Touchable(true);
        _touchableObject.Live?.AwaitFinger();
    }

    void Touchable(bool active) => _touchableObject.Live?.IsActive = active;

    /// <summary>The place that it leaves takes no finger from the others.</summary>
    public void GiveWay()
    {
        Touchable(false);
        _touchableObject = null; // it may still be on its way in
        CookieCutterHint.Live?.StopAnimation();
    }

    public void StartHint() => CookieCutterHint.Live?.ShowWhile(() => _isThere && !HasCut);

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
