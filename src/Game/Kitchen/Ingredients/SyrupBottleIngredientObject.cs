namespace Corvel.QZB.Steps.IngredientObjects;

/// <summary>Ready to pour where it stands.</summary>
public class SyrupBottleIngredientObject : TappableIngredientObject
{
    public override void OnItemDisplayed()
    {
        base.OnItemDisplayed();
        m_CurrentState = eIngredientObjectState.ADD_INGREDIENTS;
        if (TouchableObject is { } part)
            part.IsDraggable = false;
    }

    public override void OnStepChange()
    {
        base.OnStepChange();
        if (m_CurrentState != eIngredientObjectState.ADD_INGREDIENTS)
            return;
        IsActive = false;
        UpdateToNextState();
    }
}
