/*
 * Carries the look of the cut bun over to the burger. LoadStep remembers the dish, and
 * CuttablesGoingOut reads the bun on the board before the base class lets it go. Knife and bun get
 * a scale of one after they are loaded.
 */
using Corvel.QZB.Desserts;

namespace Corvel.QZB;

/// <summary>The burger takes the look of the bun that lies cut on the board.</summary>
public class DynamicIngredientCuttingBurgerStepView : DynamicIngredientCuttingStepView
{
    Burger? _burger;

    protected override void LoadStep()
    {
        base.LoadStep();
        _burger = DishOfStep as Burger;
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        base.InitAppliance(appliance);
        m_CuttingTool.Live?.Transform.LocalScale = Vector3.One;
    }

    protected override SlicingSequence? LoadCuttableIngredient(string ingredient)
    {
        var bun = base.LoadCuttableIngredient(ingredient);
        bun?.Transform.LocalScale = Vector3.One;
        return bun;
    }

    protected override void CuttablesGoingOut()
    {
        // A dish that is no Burger, or a cuttable without a BurgerBun, changes nothing. Details
        // that are not seen on the bun are handed over as null.
        if (_burger != null && m_CuttingSequence?.Get<BurgerBun>() is { } bun)
            _burger.BunCut.SetBunVisuals(
                bun.BunColorRamp,
                bun.TopBunDetails is { Owner.ActiveInScene: true } ? bun.TopBunDetailsSpriteName : null
            );
        base.CuttablesGoingOut();
    }
}
