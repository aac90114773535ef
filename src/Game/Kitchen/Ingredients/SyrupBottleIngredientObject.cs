namespace Corvel.QZB.Steps.IngredientObjects;

/// <summary>Ready to pour where it stands.</summary>
public class SyrupBottleIngredientObject : TappableIngredientObject
{
    [Authored]
    Particles? _stream;

    /// <summary>Squeezed, it lets its syrup run.</summary>
    protected override void OnAllIngredientTapped()
    {
        base.OnAllIngredientTapped();
        _stream.Live?.Play();
        if (TouchableObject is { } part)
            Moves.Squash(part.Transform);
    }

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
