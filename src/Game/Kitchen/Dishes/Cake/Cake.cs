/*
 * Leads a baked cake through a fixed run of moments, from its fall to its frosting. Copy takes
 * colour and shape from the mould and starts the first moment; later UpdateState calls move a
 * counter on, and that counter chooses what happens. A closed fake falls on one anchor while the
 * real cake, whose top can move, waits on another and then takes over. CakeFondant handles the
 * sheet and the piping, and builds its parts anew when ShapeSet is raised. The State setter uses
 * the same counter to wind the cake back.
 */
using Corvel.Colors;

namespace Corvel.QZB.Desserts.Cake;

/// <summary>Falls onto its plate, opens for its filling, closes again and is dressed in fondant. Each call of its recipe leads it one moment on.</summary>
public class Cake : Dessert, IRemembersState
{
    enum Moment
    {
        Fall,
        Open,
        Close,
        Cover,
        Hide,
        Pat,
        Frost,
    }

    /// <summary>
    /// Moment is the counter's value, so it names the moment that comes next, not the one last
    /// played.
    /// </summary>
    sealed record Look(int Moment, CakeShape Shape, Color Color);

    const string BakedFolder = "AnchorItems/Cakes/CakeBaked";
    const string Baked = "CakeBaked";

    /// <summary>By so much it is lighter than the crust.</summary>
    const float CrumbLightness = 0.12f;

    [Authored]
    Transform? _cakeBakedAnchor;

    [Authored]
    Transform? _fakeCakeAnchor;

    [Authored]
    float _cakeBakedYStartingAnchor = 500;

    [Authored]
    float _cakeBakedYIcingGap = 80;

    [Authored]
    float _introFallMoveDuration = 0.5f;

    [Authored]
    float _separateMoveDuration = 0.5f;

    [Authored]
    float _assembleMoveDuration = 0.7f;

    [Authored]
    CakeFondant? _fondant;

    [Authored]
    FlatPolygon? _decorationCollider;

    /// <summary>Its shadow on the plate.</summary>
    [Authored("_ground")]
    public CorvelSprite? Ground { get; private set; }

    /// <summary>What a bite will show.</summary>
    [Authored]
    CorvelSprite? _crumb;

    [Authored]
    CorvelSprite? _filling;

    /// <summary>
    /// Holds only renderers that were enabled when the cake was loaded, so ShowReal does not light
    /// up one that was meant to stay off.
    /// </summary>
    readonly List<Renderer> _cakeBakedRenderers = [];
    readonly List<Renderer> _fakeCakeBakedRenderers = [];
    CakeBaked? _cakeBakedObject;
    float _cakeBakedYAnchor;
    float _topAtRest;
    /// <summary>
    /// The moment that the next UpdateState will play: 0 before the fall, 7 after the frosting.
    /// </summary>
    int _updateStateCounter;
    CakeShape _shape;

    public event Action<CakeShape>? ShapeSet;
    public Color Color { get; set; } = Color.White;
    public FlatPolygon? DecorationCollider => _decorationCollider;

    /// <summary>What bites will show, as high as the cake's front.</summary>
    public Transform? Inside => _crumb.Live?.Transform.Parent;
    public CakeShape Shape
    {
        get => _shape;
        set
        {
            _shape = value;
            // Raised even if the shape is the same as before, and the fondant then destroys its
            // parts and makes new ones.
            ShapeSet?.Invoke(value);
        }
    }
    Transform? Top => _cakeBakedObject?.CakeBakedTopObject?.Transform;
    float OpenedHeight => _cakeBakedObject?.CakeBakedTopRisingAmount ?? 0;

    /// <summary>On the filling.</summary>
    float ClosedHeight => _cakeBakedYAnchor + _cakeBakedYIcingGap;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ShapeSet = null;
        _cakeBakedObject = null;
        _fondant = null;
    }

    /// <summary>Comes out of its mould.</summary>
    public override void Copy()
    {
        // Colour comes first, so that listeners to ShapeSet already find the new one.
        if (MadeFrom is RawCake mould)
            (Color, Shape) = (mould.BakedColor, mould.Shape);
        // The fall belongs to the copying and needs no call from the recipe; a cake that is
        // already further on is not moved again.
        if (_updateStateCounter == (int)Moment.Fall)
            UpdateState(0);
    }

    public override void UpdateState(int stateIndex)
    {
        base.UpdateState(stateIndex);
        // The index passed in goes only to the base class. The counter grows on each call, also on
        // one beyond the last moment.
        switch ((Moment)_updateStateCounter++)
        {
            case Moment.Fall:
                // Must come before FallIn: it reads the fake's resting height from the anchor,
                // which FallIn then overwrites with the height where the fall starts.
                PrepareBakedCake();
                FallIn();
                break;
            case Moment.Open:
                ShowFilling(true);
                MoveTop(OpenedHeight, _separateMoveDuration, Ease.InQuad);
                break;
            case Moment.Close:
                // Waits until closing because the filling's colour is read from the icing canvas,
                // which is in reach of the child only while the cake is open.
                ShowInBites();
                MoveTop(ClosedHeight, _assembleMoveDuration, Ease.OutQuad);
                break;
            case Moment.Cover:
                _fondant?.Fall();
                break;
            case Moment.Hide:
                // The cake is hidden by the callback, once the sheet has had its time to fall;
                // without a fondant it stays in sight.
                _fondant?.Cover(() => ShowBakedCake(false));
                break;
            case Moment.Pat:
                _fondant?.SetTappable(true);
                break;
            case Moment.Frost:
                _fondant?.SetFrostingEnabled(true);
                break;
            default:
                Log.Warning("Cake UpdateState called more times than is supported", Owner);
                break;
        }
    }

    /// <summary>The upper half is seen all the way down onto the filling.</summary>
    public override bool IsReadyToExit() => base.IsReadyToExit() && !(Top is { } top && Tweens.IsTweening(top));

    // ---- the baked cake ----

    /// <summary>A closed cake falls in; the one that can be opened waits unseen in its place.</summary>
    void PrepareBakedCake()
    {
        _cakeBakedObject = RecipeAssetsLoader.LoadAssetItem<CakeBaked>(_shape + Baked, BakedFolder);
        if (_cakeBakedObject is not { } cake || _cakeBakedAnchor == null || _fakeCakeAnchor == null)
            return;
        foreach (var part in cake.GetAllInChildren<CorvelSprite>(true))
            part.Color = Color;
        // The fake leaves the loaded cake before the renderers are gathered, so the list of the
        // real cake does not contain it.
        cake.CakeBakedFakeObject?.Owner.MoveUnder(_fakeCakeAnchor.Owner, keepWorld: false);
        cake.Owner.MoveUnder(_cakeBakedAnchor.Owner, keepWorld: false);
        cake.Transform.LocalPosition = default;
        (_cakeBakedYAnchor, _topAtRest) = (_fakeCakeAnchor.LocalPosition.Y, Top?.LocalPosition.Y ?? 0);
        foreach (var painter in cake.GetAllInChildren<Renderer>())
            if (painter.Enabled)
                _cakeBakedRenderers.Add(painter);
        _fakeCakeBakedRenderers.AddRange(_fakeCakeAnchor.GetAllInChildren<Renderer>(true));
        ShowReal(false);
    }

    /// <summary>
    /// Switches renderers and not objects, so the real cake stays active while the fake falls in
    /// its stead.
    /// </summary>
    void ShowReal(bool visible)
    {
        foreach (var painter in _cakeBakedRenderers)
            painter.Enabled = visible;
        foreach (var painter in _fakeCakeBakedRenderers)
            painter.Enabled = !visible;
    }

    void FallIn()
    {
        if (_fakeCakeAnchor == null)
            return;
        // Only the height changes. With the default values it goes from 500 to the resting height
        // in half a second.
        _fakeCakeAnchor.LocalPosition = _fakeCakeAnchor.LocalPosition.WithY(_cakeBakedYStartingAnchor);
        Tweens
            .MoveLocallyY(_fakeCakeAnchor, _cakeBakedYAnchor, _introFallMoveDuration)
            .Ease(Ease.OutQuad)
            .With(_fakeCakeAnchor)
            .Done(() => ShowReal(true));
    }

    void ShowFilling(bool visible) => _cakeBakedObject?.CakeBakedIcingObject?.Active = visible;

    void ShowInBites()
    {
        _crumb?.Color = Color.Lighten(CrumbLightness);
        // Without a piped canvas the filling keeps the colour it has.
        if (_cakeBakedObject?.CakeBakedIcingObject?.GetInChildren<CustomIcingCanvas>(true) is { } piped)
            _filling?.Color = piped.BrushColor;
    }

    void ShowBakedCake(bool visible) => _cakeBakedAnchor.Live?.Owner.Active = visible;

    /// <summary>
    /// The tween runs on the top itself: IsReadyToExit looks for it there, and the State setter
    /// stops it there.
    /// </summary>
    void MoveTop(float height, float seconds, Ease ease)
    {
        if (Top is { } top)
            Tweens.MoveLocallyY(top, height, seconds).Ease(ease).With(top);
    }

    void RemoveBakedCake()
    {
        if (_cakeBakedObject is not { } cake)
            return;
        // The fake hangs under its own anchor by now and would outlive the cake if it were not
        // destroyed separately.
        Destroy(cake.CakeBakedFakeObject?.Owner);
        Destroy(cake.Owner);
        _cakeBakedObject = null;
        // PrepareBakedCake adds to these lists, so renderers of the destroyed cake must not stay
        // in them.
        _cakeBakedRenderers.Clear();
        _fakeCakeBakedRenderers.Clear();
    }

    // ---- back in time ----

    /// <summary>A child who goes back finds the cake as it was when that step began, with the colours painted on it since.</summary>
    public object State
    {
        get => new Look(_updateStateCounter, _shape, Color);
        set
        {
            // Leads only backwards: a look from the present moment or a later one changes nothing.
            if (value is not Look look || look.Moment >= _updateStateCounter)
                return;
            _updateStateCounter = look.Moment;
            if (_fakeCakeAnchor != null)
                Tweens.Kill(_fakeCakeAnchor, true);
            // Up to 4 the hiding is still to come, so the cake must be seen. At exactly 4 the
            // sheet has been called for already and is restored as lying; at 3 or less it waits
            // again.
            ShowBakedCake(look.Moment <= (int)Moment.Hide);
            if (look.Moment <= (int)Moment.Hide)
                _fondant?.Restore(isLying: look.Moment > (int)Moment.Cover);
            // Before the fall there is no loaded cake. It is removed here because the next fall
            // loads another, perhaps in a different shape, and Top is then null, which ends the
            // setter below.
            if (look.Moment <= (int)Moment.Fall)
            {
                RemoveBakedCake();
                Color = look.Color;
                Shape = look.Shape;
            }
            if (Top is not { } top)
                return;
            // A top still on its way would otherwise move on from the height set below.
            Tweens.Kill(top);
            // At 1 the cake is closed without filling and the top rests where it was loaded. At 2
            // it is open with the filling shown. From 3 on the top lies on the filling, by default
            // 80 above the resting height.
            ShowFilling(look.Moment > (int)Moment.Open);
            top.LocalPosition = top.LocalPosition.WithY(
                look.Moment <= (int)Moment.Open ? _topAtRest
                : look.Moment == (int)Moment.Close ? OpenedHeight
                : ClosedHeight
            );
        }
    }
}
