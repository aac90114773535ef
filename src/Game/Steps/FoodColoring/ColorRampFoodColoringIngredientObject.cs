using QZB;

namespace Corvel;

/// <summary>A bottle whose drops have the colour of the thing that brought it.</summary>
public class ColorRampFoodColoringIngredientObject : QZB.FoodColoringIngredientObject
{
    [Authored]
    float _dropDuration = 0.4f;

    [Authored]
    ColorRampSelector[] _colorSelectors = [];

    int _rampIndex;

    public override float DropDuration => _dropDuration;

    public void SetupColor(int rampIndex)
    {
        foreach (var selector in _colorSelectors)
            selector.Select(rampIndex);
        _rampIndex = rampIndex;
    }

    protected override SceneObject CloneDrop()
    {
        var drop = base.CloneDrop();
        drop.Get<ColorRampSelector>()?.Select(_rampIndex);
        return drop;
    }
}
