/*
 * Holds the parts of a milkshake and decides which icing canvases are enabled. The state moves
 * from DefaultGlass to RimIcing to WhippedCreamIcing, one for each accepted UpdateState, and
 * SetState matches the canvases to it. Restoring State takes the same path, so canvases and state
 * stay together. Copy tints the cream from the bowl the dish was made from, while GlassDataSetter
 * reaches the other parts through the properties.
 */
using Corvel.QZB.ContainerData;
using Corvel.QZB.Steps.AddSyrup;

namespace Corvel.QZB.Desserts.Milkshake;

/// <summary>A glass with icing on its rim, then with a tower of cream. Only the canvas of the present step can be painted.</summary>
public class Milkshake : Dessert, ILiquidDataReceiver, IRemembersState
{
    /// <summary>
    /// The order matters: UpdateState adds one to reach the next state.
    /// </summary>
    public enum MilkshakeState
    {
        DefaultGlass,
        RimIcing,
        WhippedCreamIcing,
    }

    const float BrightestCream = 0.9f;
    const float LeastSaturation = 0.1f;

    [Authored]
    RevealingCanvas? _rimIcingBottom;

    [Authored]
    RevealingCanvas? _rimIcingTop;

    [Authored]
    RevealingCanvas? _whippedCreamIcing;

    [Authored]
    CorvelSprite? _liquidSprite;

    [Authored]
    FlatEdge? _liquidFacingPath;

    [Authored]
    FlatEdge? _liquidRefPath;

    [Authored]
    DynamicMixture? _liquidMixture;

    [Authored]
    Transform? _rimContainer;

    [Authored]
    SyrupHandler? _syrupHandler;

    [Authored]
    FlatPolygon? _toppings;

    MilkshakeState _currentState;

    public Transform? RimContainer => _rimContainer;
    public SyrupHandler? SyrupHandler => _syrupHandler;
    public FlatPolygon? Toppings => _toppings;
    public CorvelSprite? LiquidSprite => _liquidSprite;
    public FlatEdge? LiquidFacingPath => _liquidFacingPath;
    public FlatEdge? LiquidRefPath => _liquidRefPath;
    public DynamicMixture? LiquidMixture => _liquidMixture;
    public object State
    {
        get => _currentState;
        // Expects a boxed MilkshakeState, as the getter returns; the cast throws on an unrelated
        // type.
        set => SetState((MilkshakeState)value);
    }

    protected override void OnWake()
    {
        base.OnWake();
        SetState(MilkshakeState.DefaultGlass);
    }

    public static void SetCanvasesEnabled(bool isEnabled, params ReadOnlySpan<RevealingCanvas?> canvases)
    {
        foreach (var canvas in canvases)
            canvas.Live?.Enabled = isEnabled;
    }

    void SetState(MilkshakeState state)
    {
        _currentState = state;
        SetCanvasesEnabled(state == MilkshakeState.RimIcing, _rimIcingBottom, _rimIcingTop);
        SetCanvasesEnabled(state == MilkshakeState.WhippedCreamIcing, _whippedCreamIcing);
    }

    public override void UpdateState(int stateIndex)
    {
        if (!HasState(stateIndex, (int)MilkshakeState.WhippedCreamIcing))
            return;
        base.UpdateState(stateIndex);
        // WhippedCreamIcing is the last state, so adding one there would give a value with no
        // name.
        if (_currentState != MilkshakeState.WhippedCreamIcing)
            SetState(_currentState + 1);
    }

    /// <summary>The cream has the colour of what was whipped, never quite white.</summary>
    public override void Copy()
    {
        if (MadeFrom is not Bowl bowl || _whippedCreamIcing == null)
            return;
        var cream = CreamOf(bowl.GetAverageTint());
        _whippedCreamIcing.BrushColor = cream;
        _whippedCreamIcing.SetColors(cream, cream);
    }

    /// <summary>
    /// Keeps the hue, caps the brightness at 0.9 and lifts the saturation to at least 0.1. Tint (1,
    /// 0.5, 0.5) has saturation 0.5 and becomes (0.9, 0.45, 0.45).
    /// </summary>
    internal static Color CreamOf(Color tint)
    {
        float brightest = MathF.Max(tint.R, MathF.Max(tint.G, tint.B));
        float span = brightest - MathF.Min(tint.R, MathF.Min(tint.G, tint.B));
        float value = MathF.Min(brightest, BrightestCream);
        // Black has no brightness to divide by; it counts as unsaturated and stays black, since
        // value is 0.
        float saturation = MathF.Max(brightest > 0 ? span / brightest : 0, LeastSaturation);
        // A grey tint has no hue, so ofGrey stands in and leans it towards red: white becomes
        // (0.9, 0.81, 0.81).
        float Channel(float channel, float ofGrey) => value * (1 - saturation * (span > 0 ? (brightest - channel) / span : ofGrey));
        return new Color(Channel(tint.R, 0), Channel(tint.G, 1), Channel(tint.B, 1), tint.A);
    }
}
