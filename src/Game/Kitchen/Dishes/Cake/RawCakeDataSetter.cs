/*
 * Hands authored mould data to a RawCake among its parents, once, on start. Canvas, shape and
 * sprite switchers are assigned directly; then the liquid and the baking visuals apply themselves
 * to it. Without such a parent nothing is set.
 */
using Corvel.QZB.ContainerData;
using Corvel.QZB.Utilities;

namespace Corvel.QZB.Desserts.Cake;

/// <summary>Tells the raw cake how its mould is shaped.</summary>
public class RawCakeDataSetter : Component
{
    [Authored]
    CakeShape _shape;

    [Authored]
    RevealingCanvas? _greasingCanvas;

    [Authored]
    List<CorvelSpriteSwitcher> _moldSpriteSwitchers = [];

    [Authored]
    LiquidData _liquid = new();

    [Authored]
    CakeBakingVisualData _cakeBakingVisualData = new();

    protected override void OnStart()
    {
        if (GetInParents<RawCake>() is not { } cake)
            return;
        (cake.GreasingCanvas, cake.Shape, cake.MoldSpriteSwitchers) = (_greasingCanvas, _shape, _moldSpriteSwitchers);
        _liquid.ApplyTo(cake);
        _cakeBakingVisualData.ApplyTo(cake);
    }
}
