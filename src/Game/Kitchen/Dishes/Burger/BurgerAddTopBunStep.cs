/*
 * Sets the resting height of the lid from the number of toppings assembled when the step begins,
 * before the lid can be put on.
 */
namespace Corvel.QZB.Desserts;

/// <summary>The lid comes to rest on as many toppings as there are.</summary>
public class BurgerAddTopBunStep : BurgerAddToppingStep
{
    [Authored]
    List<AssembleController> _toppingAssemblables = [];

    [Authored]
    Transform? _topBunAssembledAnchor;

    [Authored]
    List<float> _assembledAnchorLocalYPositions = [45, 45, 60];

    public int ToppingCount { get; private set; }

    public override void OnBegin()
    {
        base.OnBegin();
        ToppingCount = _toppingAssemblables.Count(static t => t.IsAssembled);
        // Without toppings, or with more than there are heights, the anchor keeps its height.
        if (ToppingCount == 0 || ToppingCount > _assembledAnchorLocalYPositions.Count || _topBunAssembledAnchor == null)
            return;
        // Two toppings take the second height, 45 by default, and three take 60.
        _topBunAssembledAnchor.LocalPosition = _topBunAssembledAnchor.LocalPosition.WithY(
            _assembledAnchorLocalYPositions[ToppingCount - 1]
        );
    }
}
