namespace Corvel.QZB;

/// <summary>Hands every new piece to the stack.</summary>
public class LayerController : BowlContentController
{
    public IngredientLayerController? m_IngredientLayerController;
    public IngredientLayerController? IngredientLayerController => m_IngredientLayerController;

    protected override void OnSpecialIngredientAdded(SpecialIngredient specialIngredient)
    {
        base.OnSpecialIngredientAdded(specialIngredient);
        m_IngredientLayerController.Live?.OnSpecialIngredientAdded(specialIngredient);
    }
}
