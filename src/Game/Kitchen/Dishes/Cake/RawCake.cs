/*
 * Takes a mould through greasing, pouring and baking, one state per accepted UpdateState call.
 * Copy reads from the bowl which colours the cake will have raw, baked and burnt; GetReadyToBake
 * puts them on the sprites and brings out the CookableCake. Cake later reads the baked colour and
 * the shape from here. The State setter only goes back and undoes what the abandoned states did to
 * the CookableCake and the mould's sprites.
 */
using Corvel.QZB.ContainerData;
using Corvel.QZB.Cookables;
using Corvel.QZB.Utilities;

namespace Corvel.QZB.Desserts.Cake;

/// <summary>The mould: it is buttered, filled with batter, and stands in the oven. It knows how the cake will look.</summary>
public class RawCake : Bowl, ILiquidDataReceiver, IRemembersState
{
    /// <summary>
    /// The order matters: UpdateState adds one to reach the next state, and the State setter
    /// compares states to tell earlier from later.
    /// </summary>
    public enum RawCakeState
    {
        Default,
        Greasing,
        PouringBatter,
        Baking,
    }

    const float ScaleYInOven = 0.7f;

    RawCakeState _currentState;
    RevealingCanvas? _greasingCanvas;

    [Authored]
    CookableCake? _cookableCake;

    [Authored]
    List<CorvelSprite> _batterSpriteLayers = [];

    [Authored]
    CorvelSprite? _bakedCakeSprite;

    [Authored]
    CorvelSprite? _burntCakeSprite;

    [Authored]
    CorvelSprite? _liquidSprite;

    [Authored]
    FlatEdge? _liquidFacingPath;

    [Authored]
    FlatEdge? _liquidRefPath;

    [Authored]
    DynamicMixture? _liquidMixture;

    [Authored]
    StringToColorMap? _bakedColorMap;

    [Authored]
    StringToColorMap? _burntColorMap;

    List<CorvelSpriteSwitcher> _moldSpriteSwitchers = [];
    /// <summary>
    /// Kept private, unlike the other two colours: it is used only when baking begins.
    /// </summary>
    Color _burntColor;
    (Vector3 Place, Vector3 Scale) _cookableAtRest;

    public RevealingCanvas? GreasingCanvas
    {
        set
        {
            _greasingCanvas = value;
            ShowGreasingCanvas(); // the greasing may have begun before the mould said it
        }
    }
    public List<CorvelSpriteSwitcher> MoldSpriteSwitchers
    {
        set => _moldSpriteSwitchers = value;
    }
    public IReadOnlyList<CorvelSprite> BatterSpriteLayers => _batterSpriteLayers;
    public CorvelSprite? BakedCakeSprite => _bakedCakeSprite;
    public CorvelSprite? BurntCakeSprite => _burntCakeSprite;
    public Color RawColor { get; set; } = Color.White;
    public Color BakedColor { get; set; } = Color.White;
    public CakeShape Shape { get; set; }
    public Vector3 OffsetInOven { get; set; }
    public Vector3 CookableCakeOffset { get; set; }
    public Vector3 CookableCakeScale { get; set; } = Vector3.One;
    public CorvelSprite? LiquidSprite => _liquidSprite;
    public FlatEdge? LiquidFacingPath => _liquidFacingPath;
    public FlatEdge? LiquidRefPath => _liquidRefPath;
    public DynamicMixture? LiquidMixture => _liquidMixture;

    /// <summary>Not the batter, which is poured, but the colours that it will have.</summary>
    public override void Copy()
    {
        // Made from anything but a bowl, the mould keeps the colours it has.
        if (MadeFrom is not Bowl bowl)
            return;
        RawColor = bowl.GetAverageTint();
        string key = StringToColorMap.KeyOf(bowl);
        // One key serves both maps. If a map is missing the result is the default colour, not the
        // white that the property starts with.
        BakedColor = _bakedColorMap?.Get(key) ?? default;
        _burntColor = _burntColorMap?.Get(key) ?? default;
    }

    public override void UpdateState(int stateIndex)
    {
        // The index only decides whether the call counts; the next state follows from the current
        // one.
        if (!HasState(stateIndex, (int)RawCakeState.Baking))
            return;
        base.UpdateState(stateIndex);
        // Baking is the last state, so further calls stay there and do not shift the mould a
        // second time.
        if (_currentState != RawCakeState.Baking)
            SetState(_currentState + 1);
    }

    void SetState(RawCakeState state)
    {
        // Set before the canvas is shown or hidden, because ShowGreasingCanvas reads this field.
        _currentState = state;
        ShowGreasingCanvas();
        if (state == RawCakeState.PouringBatter)
            foreach (var part in _moldSpriteSwitchers)
                part.SwitchSprite();
        else if (state == RawCakeState.Baking)
            GetReadyToBake();
    }

    /// <summary>
    /// The canvas is active in the greasing state alone; one that is absent or destroyed is passed
    /// over.
    /// </summary>
    void ShowGreasingCanvas() => _greasingCanvas.Live?.Owner.Active = _currentState == RawCakeState.Greasing;

    void GetReadyToBake()
    {
        if (_cookableCake != null)
        {
            var cake = _cookableCake.Transform;
            // Must be read before the offset and scale below are applied, as the State setter puts
            // these values back.
            _cookableAtRest = (cake.LocalPosition, cake.LocalScale);
            _cookableCake.Owner.Active = true;
            // The offset is added to the place in the scene, while the scale replaces the old one.
            cake.LocalPosition += CookableCakeOffset;
            cake.LocalScale = CookableCakeScale;
        }
        foreach (var layer in _batterSpriteLayers)
            layer.Color = RawColor;
        // The colour is set now but with an alpha of 0, so the raw batter is what shows when
        // baking starts.
        _bakedCakeSprite.Live?.Color = BakedColor.WithAlpha(0);
        _burntCakeSprite.Live?.Color = _burntColor.WithAlpha(0);
        // Only y is pressed to 0.7 and other axes keep their scale. The offset is added in world
        // space.
        Transform.LocalScale = Transform.LocalScale.WithY(ScaleYInOven);
        Transform.Position += OffsetInOven;
    }

    /// <summary>A child who goes back finds the mould as it was.</summary>
    public object State
    {
        get => _currentState;
        set
        {
            // A state equal to the present one or later is ignored, so this never leads forward.
            if (value is not RawCakeState state || state >= _currentState)
                return;
            if (_currentState == RawCakeState.Baking && _cookableCake != null)
            {
                (_cookableCake.Transform.LocalPosition, _cookableCake.Transform.LocalScale) = _cookableAtRest;
                // Puts the cake's sprites and height back before it is switched off, so it is raw
                // when baking begins again.
                _cookableCake.BecomeRaw();
                _cookableCake.Owner.Active = false;
            }
            // From baking back to pouring, the mould keeps its switched sprites; only a return to
            // greasing or earlier changes them back.
            if (state < RawCakeState.PouringBatter)
                foreach (var part in _moldSpriteSwitchers)
                    part.Live?.SwitchBack();
            // Set directly, since SetState would switch the sprites again on a return to pouring.
            _currentState = state;
            ShowGreasingCanvas();
        }
    }
}
