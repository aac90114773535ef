/*
 * Drives the cookie dish from dough to tray. UpdateState counts its own calls and picks the step
 * from that count. Each cut records a shape and a pattern place at the same index of two lists;
 * Pieces later builds the cookies from them, and baking sheet and tray are given those same
 * transforms. A cutter has to be registered before its cut, since a cut without a live one records
 * nothing. State holds the counter and the number of cuts, and setting it can only lead back.
 */
using Corvel.QZB.Utilities;

namespace Corvel.QZB.Desserts.Cookie;

/// <summary>First a sheet of dough, then three cookies cut from it, at last a plate with them. Each call of its recipe leads it one moment on.</summary>
public class Cookie : Dessert, IDragToAnchorPieceController, IRemembersState
{
    /// <summary>
    /// CookieVisual builds texture paths and the name of the place sprite from these names, so
    /// renaming a value changes which assets are looked up.
    /// </summary>
    public enum CookieShape
    {
        Yuzette,
        YuzetteFace,
        YuzetteBow,
        Heart,
        Strawberry,
        Apple,
        Flower,
        Star,
        Cloud,
        Bear,
    }

    /// <summary>
    /// UpdateState casts its counter to this, and State compares with Roll and Bake, so the order
    /// here is the order of the calls.
    /// </summary>
    enum Moment
    {
        Roll,
        Rolled,
        FirstCut,
        SecondCut,
        ThirdCut,
        Bake,
        Baked,
        Serve,
    }

    /// <summary>
    /// Moment is the counter, and so the step that comes next, not the one done last.
    /// </summary>
    sealed record Look(int Moment, int Cuts);

    public const float CookieCutterSpeed = 800;
    const string VisualFolder = "AnchorItems/Cookie";
    const string Visual = "CookieVisual";
    const string Sheet = "CookiesCookable";
    const string Tray = "CookieTray";
    const float CutterLift = 200;
    static readonly CookieShape[] s_shapesOfAnUncutDough = [CookieShape.Cloud, CookieShape.Yuzette, CookieShape.YuzetteFace];

    readonly List<Transform> _cookies = [];
    readonly List<CookieShape> _shapes = [];
    /// <summary>
    /// Runs parallel to _shapes while cutting, but stays empty when the shapes are those of an
    /// uncut dough.
    /// </summary>
    readonly List<Vector4> _mixInsPlaces = [];

    [Authored]
    FlattenStep _flatten = new();

    int _updateStateCounter;
    float _mayLeaveAt;
    CookieCutter? _currentCookieCutter;
    string _foodIngredientColorString = StringToColorMap.DefaultBakedColor;

    public Color Color { get; set; } = Color.White;
    public string MixinType { get; set; } = "";

    static CookiesCookable? BakingSheet =>
        RecipeManager.Instance.CustomRecipeItemsInRecipe?.GetValueOrDefault(Sheet)?.Get<CookiesCookable>();

    protected override void OnDestroyed()
    {
        _flatten.OnDestroyed();
        base.OnDestroyed();
    }

    // ---- the dough ----

    public override void Copy()
    {
        base.Copy();
        // Made from anything but a Bowl, the dish keeps its white colour, the default baked colour
        // and no mix-in.
        if (MadeFrom is not Bowl bowl)
            return;
        Color = bowl.GetAverageTint();
        // The tint above colours the dough; this key picks the baked and burnt colours on the
        // sheet.
        _foodIngredientColorString = StringToColorMap.KeyOf(bowl);
        if (bowl.BowlContentController is CookieLayerController contents)
            MixinType = contents.MixinType;
    }

    public override void UpdateState(int stateIndex)
    {
        // The counter goes up before the dough is looked for, so a call without dough still uses
        // up its step. stateIndex plays no part in the choice.
        var moment = (Moment)_updateStateCounter++;
        if (_flatten.Dough is not CookieLumpOfDough dough)
            return;
        switch (moment)
        {
            case Moment.Roll:
                dough.SetDoughVisual(Color, MixinType);
                _flatten.OnBegin();
                break;
            case Moment.Rolled:
                _flatten.OnEnd();
                break;
            case Moment.FirstCut or Moment.SecondCut:
                Cut(false);
                break;
            case Moment.ThirdCut:
                Cut(true);
                break;
            case Moment.Bake:
                // Only hidden, not destroyed, because going back in State makes the same dough
                // active again.
                dough.Owner.Active = false;
                PutOnBakingSheet();
                break;
            case Moment.Baked:
                LeaveOnTray();
                break;
            case Moment.Serve:
                break; // the cookies have been in sight all the time
            default:
                Log.Warning("Cake UpdateState called more times than is supported", Owner);
                break;
        }
    }

    // ---- the cutters ----

    public void RegisterCookieCutter(object item)
    {
        if (item is not SceneObject thing)
            return;
        _currentCookieCutter = thing.Get<CookieCutter>();
        _currentCookieCutter?.StartHint();
    }

    /// <summary>The cutter is out of sight before the next step begins; else it would be seen twice.</summary>
    public override bool IsReadyToExit() => base.IsReadyToExit() && Time.Now >= _mayLeaveAt;

    /// <summary>The cutter takes its cookie along. The last one leaves the dish, which leaves as well.</summary>
    void Cut(bool isLast)
    {
        if (_currentCookieCutter is not { IsDestroyed: false } cutter)
            return;
        // This cookie only rides off with the cutter. Pieces makes another one from the shape and
        // place recorded below.
        var cookie = MakeCookie(cutter.CookieShape);
        cutter.Lift(cookie);
        if (cookie != null && (_flatten.Dough as CookieLumpOfDough)?.Rolled is { } dough)
            cookie.TakeMixIns(dough);
        // Both lists grow together even when no cookie could be made; its place is then all zeros,
        // and index i still means the same cut in both.
        _shapes.Add(cutter.CookieShape);
        _mixInsPlaces.Add(cookie?.MixInsPlace ?? default);
        // Comes before the flight is worked out, because that reads LocalPosition, which depends
        // on the parent.
        if (isLast)
            cutter.CookieCutterSprite?.MoveUnder(null);
        MoveCookieCutterOffScreen(cutter, isLast);
    }

    void MoveCookieCutterOffScreen(CookieCutter cutter, bool destroyOnComplete)
    {
        if (cutter.CookieCutterSprite is not { } picture)
            return;
        var (at, edge) = (picture.Transform, ScreenEdges.BeyondRight);
        // Distance over speed: from local height 0 the lift of 200 takes 200 / 800 = 0.25. The
        // absolute value keeps the time positive when the cutter starts above that height.
        float up = MathF.Abs(CutterLift - at.LocalPosition.Y) / CookieCutterSpeed;
        float aside = MathF.Abs(edge - at.Position.X) / CookieCutterSpeed;
        // The two moves run one after the other, so their times add up, and IsReadyToExit holds
        // the dish back for that long.
        _mayLeaveAt = Time.Now + up + aside;
        Tweens
            .Sequence(at)
            .Append(Tweens.MoveLocallyY(at, CutterLift, up))
            .Append(Tweens.MoveX(at, edge, aside))
            .Done(() =>
            {
                // The last picture no longer hangs under the dish, so it has to be destroyed by
                // itself; the earlier ones are only hidden.
                if (destroyOnComplete)
                    Destroy(picture);
                else
                    picture.Active = false;
            });
    }

    // ---- the cookies ----

    /// <summary>Made when they are first asked for.</summary>
    public List<Transform> Pieces
    {
        get
        {
            if (_cookies.Count > 0)
                return _cookies;
            if (_shapes.Count == 0)
                _shapes.AddRange(s_shapesOfAnUncutDough);
            for (int i = 0; i < _shapes.Count; i++)
            {
                // A cookie that cannot be loaded is left out, so the result may be shorter than
                // _shapes and its indexes may differ.
                if (MakeCookie(_shapes[i]) is not { } cookie)
                    continue;
                // Shapes without a recorded cut keep the pattern place that their material came
                // with.
                if (i < _mixInsPlaces.Count)
                    cookie.MixInsPlace = _mixInsPlaces[i];
                _cookies.Add(cookie.Transform);
            }
            return _cookies;
        }
    }

    CookieVisual? MakeCookie(CookieShape shape)
    {
        var cookie = RecipeAssetsLoader.LoadAssetItem<CookieVisual>(Visual, VisualFolder);
        cookie?.InitializeCookie(shape, MixinType, Color);
        return cookie;
    }

    void PutOnBakingSheet()
    {
        if (BakingSheet is not { } sheet)
            return;
        Transform?[] places = [sheet.CookieAnchor1, sheet.CookieAnchor2, sheet.CookieAnchor3];
        // Ends at the shorter of the two: two cookies fill the first two anchors. Where an anchor
        // is missing, its cookie is passed over and not moved to the next.
        for (int i = 0; i < Math.Min(Pieces.Count, places.Length); i++)
            if (places[i] is { } place)
                sheet.AddCookieToAnchor(Pieces[i], place, _foodIngredientColorString);
    }

    /// <summary>They wait where they were baked until there is a plate.</summary>
    void LeaveOnTray()
    {
        foreach (var cookie in Pieces)
            cookie.Get<CookieVisual>()?.Serve();
        RecipeManager.Instance.GetRecipeItem(Tray)?.Get<RecipeDraggableItemManager>()?.MovePiecesToManager(Pieces);
    }

    // ---- back in time ----

    public object State
    {
        get => new Look(_updateStateCounter, _shapes.Count);
        set
        {
            // Only an earlier moment is taken: with the counter at 5, a look of 3 leads back,
            // while 5 or 7 changes nothing.
            if (value is not Look look || look.Moment >= _updateStateCounter)
                return;
            _updateStateCounter = look.Moment;
            // Past Bake the cookies already lie on the sheet, so they are kept and only the
            // counter goes back.
            if (look.Moment > (int)Moment.Bake)
                return;
            // Cookies may have left the sheet for the tray, so they are destroyed through this
            // list. The raw and burnt copies are not in it; clearing the sheet below removes
            // those.
            foreach (var cookie in _cookies)
                Destroy(cookie.Live?.Owner);
            _cookies.Clear();
            BakingSheet?.Clear();
            // Drops the cuts made after the look: with 1 cut then and 3 now, two are removed from
            // index 1 on. The places are trimmed on their own because that list can be shorter.
            if (look.Cuts < _shapes.Count)
                _shapes.RemoveRange(look.Cuts, _shapes.Count - look.Cuts);
            if (look.Cuts < _mixInsPlaces.Count)
                _mixInsPlaces.RemoveRange(look.Cuts, _mixInsPlaces.Count - look.Cuts);
            _flatten.Dough?.Owner.Active = true;
            // Only at 0, before the Roll step, is the flattening taken back; from 1 on it stays.
            // OnEnd comes first, so that it is ended before it is undone.
            if (look.Moment > (int)Moment.Roll)
                return;
            _flatten.OnEnd();
            _flatten.Undo();
        }
    }
}
