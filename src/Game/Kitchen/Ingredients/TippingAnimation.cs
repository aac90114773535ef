namespace Corvel.QZB;

/// <summary>Something comes out while the tool is tipped. Enough of it, or the end of the step, tips the tool back.</summary>
public abstract class TippingAnimation : IngredientAnimation
{
    public override void StartAnimation() => UpdateToNextState(eAddIngredientState.PREPARE_ADDING);

    public override void StartNextAnimation()
    {
        if (m_CurrentState is eAddIngredientState.PREPARE_ADDING or eAddIngredientState.ADDING)
            UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
    }

    public override void StopAnimation() => StartNextAnimation();
}
