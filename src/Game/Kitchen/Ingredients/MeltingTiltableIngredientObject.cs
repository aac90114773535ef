namespace Corvel.QZB;

/// <summary>A piece that slides out and melts in the bowl; once it slides nothing holds it.</summary>
public class MeltingTiltableIngredientObject : TiltableIngredientObject
{
    const string MeltingTag = "MeltingTiltable";
    public ClipPlayer? m_FallingAnimation;
    public string m_FallingAnimationName = "";
    public string m_FellIdleAnimationName = "";
    public bool m_IsGreyScale;
    public SoundClip? m_LoopSFXStart;
    public SoundClip? m_LoopSFXLoop;
    public SoundClip? m_LoopSFXEnd;
    protected bool m_CheckForAllPartsFell;

    protected override void OnWake()
    {
        base.OnWake();
        m_Pausable = false;
        if (m_FallingAnimation == null)
            return;
        MeltingIngredientObject.StandStill(m_FallingAnimation, m_FallingAnimationName);
        if (m_IsGreyScale && RecipeManager.Ingredients.TryGetValue(ItemID, out var ingredient))
            MeltingIngredientObject.PaintGreys(m_FallingAnimation, ingredient.Tint);
    }

    protected override void AddIngredients() => AwaitTilt();

    public override void BeginPouring()
    {
        bool isNew = !m_IsPouring;
        base.BeginPouring();
        if (!isNew || !m_IsPouring)
            return;
        if (m_FallingAnimation != null)
            MeltingIngredientObject.LetFall(m_FallingAnimation, m_FallingAnimationName, m_FellIdleAnimationName);
        m_CheckForAllPartsFell = true;
        this.StartLoop(MeltingTag, m_LoopSFXStart, m_LoopSFXLoop, m_LoopSFXEnd);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_CheckForAllPartsFell && !PauseManager.Instance.IsPaused && CheckAllPartsAnimationDone(m_FallingAnimationName))
            OnAllPartsFell();
    }

    protected virtual bool CheckAllPartsAnimationDone(string clipName) =>
        m_FallingAnimation == null || !m_FallingAnimation.IsPlaying(clipName);

    protected virtual void OnAllPartsFell()
    {
        m_CheckForAllPartsFell = false;
        AddIngredientToContainer(false, true);
        AttachAnimationsToSpecialIngredient();
        this.StopLoop(MeltingTag);
        UpdateToNextState(eIngredientObjectState.EXIT);
    }

    protected virtual void AttachAnimationsToSpecialIngredient()
    {
        if (m_Bowl?.BowlContentController?.GetLastAddedSpecialIngredient(m_IngredientType) is MeltingSpecialIngredient layer)
            layer.AddMeltingAnimation(m_FallingAnimation);
    }
}
