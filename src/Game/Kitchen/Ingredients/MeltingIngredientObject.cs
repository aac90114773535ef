namespace Corvel.QZB;

/// <summary>Comes in parts that fall one by one; in the bowl they lie until the spoon melts them.</summary>
public class MeltingIngredientObject : TappableIngredientObject
{
    public List<ClipPlayer> m_FallingAnimations = [];
    public string m_FallingAnimationName = "";
    public string m_FellIdleAnimationName = "";
    public bool m_IsGreyScale;
    public List<SoundClip> m_SequentialTappedSFX = [];
    protected bool m_CheckForAllPartsFell;

    protected override void OnWake()
    {
        base.OnWake();
        foreach (var part in m_FallingAnimations)
            StandStill(part, m_FallingAnimationName);
        if (m_IsGreyScale && RecipeManager.Ingredients.TryGetValue(ItemID, out var ingredient))
            foreach (var part in m_FallingAnimations)
                PaintGreys(part, ingredient.Tint);
    }

    /// <summary>Holds it in the first pose of its fall.</summary>
    internal static void StandStill(ClipPlayer part, string clip)
    {
        if (clip.Length == 0 || part[clip] is not { } fall)
            return;
        fall.Speed = 0;
        part.Play(clip);
    }

    internal static void PaintGreys(ClipPlayer part, Color tint)
    {
        foreach (var painter in part.GetAllInChildren<Renderer>(true))
        {
            if (painter.OwnMaterial is not { } material || Shaders.ByName("Corvel Studios/Icing") is not { } shader)
                continue;
            material.Shader = shader;
            MixtureLayer.Paint(painter, tint);
        }
    }

    internal static void LetFall(ClipPlayer part, string fall, string rest)
    {
        if (fall.Length > 0 && part[fall] is { } clip)
        {
            clip.Speed = 1;
            part.Play(fall);
        }
        if (rest.Length > 0)
            part.PlayNext(rest);
    }

    protected override void OnTap()
    {
        if (TapCount <= m_FallingAnimations.Count)
            LetFall(m_FallingAnimations[TapCount - 1], m_FallingAnimationName, m_FellIdleAnimationName);
        if (m_SequentialTappedSFX.Count > 0 && m_SequentialTappedSFX[Math.Min(TapCount, m_SequentialTappedSFX.Count) - 1] is { } clip)
            AudioManager.Instance?.PlaySFX(clip);
        m_Bowl?.BowlContentController?.PlaySimmeringSFXLoop();
    }

    protected override void OnAllIngredientTapped()
    {
        m_CheckForAllPartsFell = true;
        EnterIntoRecipe();
        AddIngredientToContainer(false, true);
    }

    protected virtual bool CheckAllPartsAnimationDone(string clipName)
    {
        foreach (var part in m_FallingAnimations)
            if (part.IsPlaying(clipName) && part[clipName] is { Speed: > 0 })
                return false;
        return true;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (
            PauseManager.Instance.IsPaused
            || !m_CheckForAllPartsFell && !MarkedAsHiding
            || !CheckAllPartsAnimationDone(m_FallingAnimationName)
        )
            return;
        if (m_CheckForAllPartsFell)
            OnAllPartsFell();
        else if (m_CurrentState == eIngredientObjectState.ADD_INGREDIENTS)
            ExitOnPrevious();
    }

    protected virtual void OnAllPartsFell()
    {
        m_CheckForAllPartsFell = false;
        AttachAnimationsToSpecialIngredient();
        UpdateToNextState(eIngredientObjectState.EXIT);
    }

    protected virtual void AttachAnimationsToSpecialIngredient()
    {
        if (m_Bowl?.BowlContentController?.GetLastAddedSpecialIngredient(m_IngredientType) is not MeltingSpecialIngredient layer)
            return;
        foreach (var part in m_FallingAnimations)
            if (part.IsPlaying(m_FellIdleAnimationName))
                layer.AddMeltingAnimation(part);
    }

    protected override void OnLeftBetweenTaps()
    {
        if (TapCount >= m_NumberOfTap)
            return;
        for (int i = TapCount; i < m_FallingAnimations.Count; i++)
            m_FallingAnimations[i].Stop();
        if (CheckAllPartsAnimationDone(m_FallingAnimationName))
            ExitOnPrevious();
        IsActive = false;
    }

    protected virtual void ExitOnPrevious()
    {
        AddWhatIsBegun();
        AttachAnimationsToSpecialIngredient();
        GoBack();
    }

    protected void AddWhatIsBegun()
    {
        if (TapCount == 0)
            return;
        EnterIntoRecipe();
        AddIngredientToContainer(false, true);
    }

    protected void GoBack()
    {
        m_CurrentState = eIngredientObjectState.MOVE_BACK_TO_START_ANCHOR;
        MoveBackToStartAnchor();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_FallingAnimations = [];
    }
}
