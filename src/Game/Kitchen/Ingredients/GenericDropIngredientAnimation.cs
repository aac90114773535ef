namespace Corvel.QZB;

/// <summary>Tips, and shakes until all is out.</summary>
public class GenericDropIngredientAnimation : TippingAnimation
{
    public override void StartNextAnimation()
    {
        if (m_CurrentState == eAddIngredientState.ADDING)
            base.StartNextAnimation();
    }
}
