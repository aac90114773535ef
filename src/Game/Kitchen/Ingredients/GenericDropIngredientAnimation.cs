namespace Corvel.QZB;

/// <summary>Tips, and shakes until all is out.</summary>
public class GenericDropIngredientAnimation : IngredientAnimation
{
    public override void StartAnimation() => UpdateToNextState(eAddIngredientState.PREPARE_ADDING);

    public override void StartNextAnimation()
    {
        if (m_CurrentState == eAddIngredientState.ADDING)
            UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
    }

    public override void StopAnimation()
    {
        if (m_CurrentState == eAddIngredientState.ADDING)
            StartNextAnimation();
    }
}
