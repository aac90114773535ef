using Corvel.QZB.Desserts;

namespace Corvel.QZB;

/// <summary>A bun is cut in two, and the burger takes its look.</summary>
public class DynamicIngredientCuttingBurgerStepView : DynamicIngredientCuttingStepView
{
    Burger? _burger;

    protected override void LoadStep()
    {
        base.LoadStep();
        _burger = m_RecipeStep is { } step ? RecipeManager.Instance.DessertsInRecipe?.GetValueOrDefault(step.RecipeStepDessert()) as Burger : null;
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        base.InitAppliance(appliance);
        if (m_CuttingTool != null) m_CuttingTool!.Transform.LocalScale = Vector3.One;
    }

    protected override void CreateCuttableIngredient(string ingredient)
    {
        base.CreateCuttableIngredient(ingredient);
        if (m_CuttingSequence != null) m_CuttingSequence!.Transform.LocalScale = Vector3.One;
    }

    protected override void CuttablesGoingOut()
    {
        if (_burger != null && Setup?.m_IngredientAnchor is { ChildCount: > 0 } board && board.Child(0).Get<BurgerBun>() is { } bun)
            _burger!.BunCut.SetBunVisuals(bun.BunColorRamp, bun.TopBunDetails is { Owner.Active: true } ? bun.TopBunDetailsSpriteName : null);
        base.CuttablesGoingOut();
    }
}
