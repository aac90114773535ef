namespace Corvel.QZB;

/// <summary>Counted, not measured: all of it goes in with the first drop.</summary>
public class UnitTiltableIngredientObject : TiltableIngredientObject
{
    protected override void OnAddIngredientsAnimationStarted()
    {
        base.OnAddIngredientsAnimationStarted();
        AddIngredientToContainer(false, true);
    }

    protected override void OnIngredientsAdded() => m_IngredientAnimation.Live?.IsAddingCompleted = true;

    protected override void OnAddIngredientsAnimationEnded()
    {
        m_IngredientAnimation.Live?.StartNextAnimation();
        base.OnAddIngredientsAnimationEnded();
    }
}
