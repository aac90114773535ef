namespace Corvel.QZB;

public class CupcakeLayerController : LayerController
{
    protected override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientAdded(specialIngredient);
        if (m_IngredientLayerController != null)
            specialIngredient.Owner.MoveUnder(m_IngredientLayerController.Owner);
    }
}
