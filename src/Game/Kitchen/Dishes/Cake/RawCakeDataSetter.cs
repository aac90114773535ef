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
    List<SceneObject> _fromAbove = [];

    [Authored]
    List<SceneObject> _fromSide = [];

    [Authored]
    LiquidData _liquid = new();

    [Authored]
    CakeBakingVisualData _cakeBakingVisualData = new();

    protected override void OnStart()
    {
        if (GetInParents<RawCake>() is not { } cake)
            return;
        (cake.GreasingCanvas, cake.Shape, cake.MoldSpriteSwitchers) = (_greasingCanvas, _shape, _moldSpriteSwitchers);
        (cake.MoldFromAbove, cake.MoldFromSide) = (_fromAbove, _fromSide);
        _liquid.ApplyTo(cake);
        _cakeBakingVisualData.ApplyTo(cake);
    }
}
