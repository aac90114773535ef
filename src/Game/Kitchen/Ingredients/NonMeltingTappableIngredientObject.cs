namespace Corvel.QZB;

/// <summary>Parts that stay whole in the bowl.</summary>
public class NonMeltingTappableIngredientObject : MeltingIngredientObject
{
    protected readonly List<ClipPlayer> m_CurrentlyFallingAnimation = [];
    public bool m_AddIngredientOnFirstTap = true;

    protected override void OnTap()
    {
        base.OnTap();
        if (TapCount <= m_FallingAnimations.Count)
            m_CurrentlyFallingAnimation.Add(m_FallingAnimations[TapCount - 1]);
        if (!m_AddIngredientOnFirstTap)
            return;
        m_AddIngredientOnFirstTap = false;
        EnterIntoRecipe();
        AddIngredientToContainer(false, true);
    }

    protected override void OnFrame()
    {
        for (int i = m_CurrentlyFallingAnimation.Count - 1; i >= 0; i--)
        {
            if (m_CurrentlyFallingAnimation[i].IsPlaying())
                continue;
            AttachAnimationToSpecialIngredient(m_CurrentlyFallingAnimation[i]);
            m_CurrentlyFallingAnimation.RemoveAt(i);
        }
        base.OnFrame();
    }

    protected virtual void AttachAnimationToSpecialIngredient(ClipPlayer part)
    {
        if (m_Bowl?.BowlContentController?.GetLastAddedSpecialIngredient(m_IngredientType)?.Owner.Child(part.Name) is not { } piece)
            return;
        (piece.Active, part.Owner.Active) = (true, false);
    }

    protected override void OnAllIngredientTapped() => m_CheckForAllPartsFell = true;

    protected override bool CheckAllPartsAnimationDone(string clipName)
    {
        foreach (var part in m_FallingAnimations)
            if (part.IsPlaying() && part[clipName] is not { IsPlaying: true, Speed: 0 })
                return false;
        return true;
    }

    protected override void OnAllPartsFell()
    {
        m_CheckForAllPartsFell = false;
        UpdateToNextState(eIngredientObjectState.EXIT);
    }

    protected override void ExitOnPrevious()
    {
        if (m_AddIngredientOnFirstTap)
            AddWhatIsBegun();
        GoBack();
    }
}
