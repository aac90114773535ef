namespace Corvel.QZB;

/// <summary>Pieces that are no layers go along with the stack, too.</summary>
public class CupcakeLayerController : LayerController
{
    protected override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientAdded(specialIngredient);
        if (m_IngredientLayerController != null)
            specialIngredient.Owner.MoveUnder(m_IngredientLayerController.Owner);
    }
}
