/*
 * Empties a glass frame by frame while one of its tagged parts is touched. LoadStep takes the
 * glass and its starting ratio, and OnStepStarted observes the parts. Their touches switch
 * m_IsDrinking, which OnFrame reads to call Drink. Drink lowers the mixture, fades the icing and
 * finally calls OnDrinkingFinished, which arms the reset timer inherited from EatStepView. The
 * reset button then leads through OnNotify to ResetDrink.
 */
namespace Corvel.QZB;

/// <summary>The glass empties while a finger lies on it or on its straw.</summary>
public class DrinkStepView<T> : EatStepView<T>
    where T : DrinkRecipeStep
{
    public const float RATIO_FOR_ICING_TO_DISSAPEAR = 0.25f;
    public const float RATIO_TO_CONSIDER_FINISHED = 0.05f;
    public const float NORMAL_DRINKING_SPEED = 0.35f;
    public const string DRINK_OBJECT_TAG = "Drinkable";
    const string DrinkingLoop = "Drinking";

    public float m_DrinkSpeed = NORMAL_DRINKING_SPEED;
    public SoundClip? m_LoopSFXStart;
    public SoundClip? m_LoopSFXLoop;
    public SoundClip? m_LoopSFXEnd;
    public SoundClip? m_SlurpSFX;
    public HintAnimation? m_DrinkHint;
    List<Renderer> m_IcingRenderers = [];
    bool m_IsDrinking;
    bool m_DrinkIsFinished;
    bool m_SlurpSFXPlayed;
    /// <summary>
    /// Seconds since the last release. It starts level with m_TimeDrinking, so nothing drains
    /// before the first touch.
    /// </summary>
    float m_ElapsedTimeDrinking = 0.1f;
    float m_StartRatio = 1;
    /// <summary>
    /// For so many seconds the glass goes on draining after a release.
    /// </summary>
    readonly float m_TimeDrinking = 0.1f;
    GlassBowl? m_Glass;
    readonly List<BakingTouchableObject> m_Drinkables = [];

    /// <summary>
    /// Looked up at each use; null without a glass, without content, or with content of another
    /// kind, and then callers leave the drink alone.
    /// </summary>
    DynamicMixture? Drinkable => m_Glass?.BowlContentController?.CurrentBowlContent as DynamicMixture;

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        m_ElapsedTimeDrinking = m_TimeDrinking;
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        m_Glass = BowlOfStep as GlassBowl;
        // ResetDrink refills to this level, which need not be a full glass; without a drink it
        // stays 1.
        if (Drinkable is { } drink)
            m_StartRatio = drink.CurrentMixtureRatio;
        if (m_Glass?.Icing is { } icing)
            m_IcingRenderers = icing.GetAllInChildren<Renderer>();
    }

    /// <summary>
    /// Differs from the base only in passing true for the moves argument of RegisterRecipeItem.
    /// </summary>
    protected override void RegisterRecipeItemWithSceneSetup() => BringDish(true);

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        foreach (var tagged in SceneObject.FindByTag(DRINK_OBJECT_TAG))
        {
            if (tagged.Get<BakingTouchableObject>() is not { } part)
                continue;
            // Kept so that OnStepChanged can deactivate the part and OnDestroyed can end the
            // registration made below.
            m_Drinkables.Add(part);
            part.IsActive = true;
            part.IsDraggable = false;
            part.RegisterObserver(this);
        }
        if (Drinkable is null || m_Drinkables.Count == 0)
            ShowNextButton(); // nothing to drink
        else
            m_DrinkHint.Live?.ShowWhile(() => !m_DrinkIsFinished);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is BakingTouchableObject && argument is TouchableComponentState touch)
        {
            // Comes with every touch state, so the child can go on without emptying the glass.
            ShowNextButton();
            if (touch == TouchableComponentState.TouchEnded)
                OnDrinkingElementReleased();
            else if (touch == TouchableComponentState.TouchBegan)
                OnDrinkingElementTouched();
        }
        else if (m_ResetButton != null && m_ResetButton.IsFired(subject, argument))
            ResetDrink();
    }

    protected virtual void OnDrinkingElementTouched()
    {
        // Keeps the loop sound from starting over an empty glass; only ResetDrink lifts this.
        if (m_DrinkIsFinished)
            return;
        m_IsDrinking = true;
        this.StartLoop(DrinkingLoop, m_LoopSFXStart, m_LoopSFXLoop, m_LoopSFXEnd);
    }

    protected virtual void OnDrinkingElementReleased()
    {
        // Zero opens the short window in which OnFrame still drains although m_IsDrinking is off.
        ResetTimer();
        m_IsDrinking = false;
        this.StopLoop(DrinkingLoop);
    }

    protected void ResetTimer() => m_ElapsedTimeDrinking = 0;

    protected override void OnFrame()
    {
        base.OnFrame();
        // A pause stops the draining and also the count after a release.
        if (PauseManager.Instance.IsPaused)
            return;
        if (!m_IsDrinking)
        {
            // With frames of 0.03 s the count passes this check at 0, 0.03, 0.06 and 0.09, so four
            // more frames drain after a release.
            if (m_ElapsedTimeDrinking >= m_TimeDrinking)
                return;
            m_ElapsedTimeDrinking += Time.Delta; // what is in the straw still comes
        }
        Drink();
    }

    protected virtual void Drink()
    {
        if (m_DrinkIsFinished || Drinkable is not { } drink)
            return;
        // Scaled by frame time, so the pace does not depend on the frame rate: at 0.35 a second, a
        // ratio of 1 needs about 2.7 s to reach 0.05.
        float left = drink.CurrentMixtureRatio - m_DrinkSpeed * Time.Delta;
        drink.SetMixtureRatio(left);
        // Below a quarter the icing fades with the drink: 0.125 left gives alpha 0.5. Max is
        // needed because the last frame can take the value below zero.
        if (left <= RATIO_FOR_ICING_TO_DISSAPEAR)
            SetIcingAlpha(MathF.Max(0, left / RATIO_FOR_ICING_TO_DISSAPEAR));
        if (drink.CurrentMixtureRatio <= RATIO_TO_CONSIDER_FINISHED)
            OnDrinkingFinished();
    }

    void SetIcingAlpha(float alpha)
    {
        foreach (var icing in m_IcingRenderers)
            if (icing != null && icing.OwnMaterial is { } material)
                material.Color = material.Color.WithAlpha(alpha);
    }

    protected virtual void OnDrinkingFinished()
    {
        // Set first, since it turns later Drink calls and touches away while the finger may still
        // be down.
        m_DrinkIsFinished = true;
        this.StopLoop(DrinkingLoop);
        if (m_SlurpSFX != null && !m_SlurpSFXPlayed)
            AudioManager.Instance?.PlaySFX(m_SlurpSFX);
        // ResetDrink does not clear this, so the slurp is heard once in the life of the view,
        // refills included.
        m_SlurpSFXPlayed = true;
        // EatStepView.OnFrame counts this down and then calls ShowResetButton.
        m_ResetTimer = WAIT_TIME_BEFORE_SHOWING_RESET_BUTTON;
    }

    protected virtual void ResetDrink()
    {
        m_DrinkIsFinished = false;
        HideResetButton();
        Drinkable?.Reset(m_StartRatio);
        SetIcingAlpha(1);
        m_IsDrinking = false;
        // Closes the window after a release, so the refilled glass waits for a new touch.
        m_ElapsedTimeDrinking = m_TimeDrinking;
    }

    /// <summary>
    /// Replaces the base method, so neither the reset timer nor the next button is set off from
    /// here; OnDrinkingFinished and OnNotify see to those.
    /// </summary>
    protected override void OnEatingCompleted() => DisableCanvas();

    protected override void ShowResetButton()
    {
        base.ShowResetButton();
        DisableCanvas();
    }

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        // The parts only go inactive here; they stay observed until OnDestroyed.
        foreach (var part in m_Drinkables)
            part.Live?.IsActive = false;
    }

    protected override void OnNextStep()
    {
        if (m_Glass != null)
            UnregisterRecipeItem(m_Glass);
        base.OnNextStep();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Glass = null;
        foreach (var part in m_Drinkables)
            part.Live?.UnregisterObserver(this);
        m_Drinkables.Clear();
    }
}

public class DrinkStepView : DrinkStepView<DrinkRecipeStep>;
