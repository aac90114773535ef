namespace Corvel.QZB;

/// <summary>The thermos: while a finger lies on it the soup gets less.</summary>
public class LunchboxDrinkingItem : SubjectObserver
{
    public const float RATIO_FOR_TOPPINGS_TO_FADE = 0.25f;
    public const float RATIO_TO_CONSIDER_FINISHED = 0;
    public const float NORMAL_DRINKING_SPEED = 0.35f;
    public const string DRINKING_LOOPING_SFX = "Drinking";

    [NotAuthored]
    public string m_RecipeName = "";

    public DynamicLiquidMixture? m_BowlMixture;
    public Transform? m_ToppingsAnchor;
    public ThermosBowl? m_ThermosBowl;
    public SoundClip? m_DrinkingSFXLoop;
    public SoundClip? m_SlurpSFX;
    List<CorvelSprite> m_ToppingSprites = [];
    bool _isHeld;
    bool m_DrinkIsFinished;
    bool m_SlurpSFXPlayed;
    bool m_AllowDrinking;
    readonly float m_DrinkSpeed = NORMAL_DRINKING_SPEED;
    Color m_LiquidColor = Color.White;

    public bool IsCompleted => m_DrinkIsFinished;
    public Color LiquidColor => m_LiquidColor;
    public Transform? ToppingsAnchor => m_ToppingsAnchor;
    public float CompleteRatio => m_BowlMixture == null ? 0 : m_BowlMixture.CurrentMixtureRatio;
    public ThermosBowl? SoupThermos => m_ThermosBowl;

    /// <summary>Who holds it already drinks from now on.</summary>
    public void EnableDrinking(bool enable)
    {
        m_AllowDrinking = enable;
        if (enable)
            m_ThermosBowl.Live?.TakeLidOff();
    }

    public void Reset() => m_DrinkIsFinished = false;

    public void OnDrinkingElementTouched() => _isHeld = true;

    public void OnDrinkingElementReleased() => _isHeld = false;

    protected override void OnStart()
    {
        base.OnStart();
        foreach (var subject in SubjectsList)
            if (subject is BakingTouchableObject thermos)
                thermos.IsDraggable = false;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is TouchableComponentState.TouchBegan)
            OnDrinkingElementTouched();
        else if (argument is TouchableComponentState.TouchEnded)
            OnDrinkingElementReleased();
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        if (_isHeld && m_AllowDrinking && !m_DrinkIsFinished)
            Drink();
        else
            this.StopLoop(DRINKING_LOOPING_SFX);
    }

    void Drink()
    {
        if (m_BowlMixture == null)
            return;
        this.StartLoop(DRINKING_LOOPING_SFX, m_DrinkingSFXLoop);
        float left = MathF.Max(RATIO_TO_CONSIDER_FINISHED, CompleteRatio - m_DrinkSpeed * Time.Delta);
        m_BowlMixture.SetMixtureRatio(left);
        MoveToppings(left);
        NotifyObservers(null);
        if (left <= RATIO_TO_CONSIDER_FINISHED)
            OnDrinkingFinished();
    }

    /// <summary>Toppings fade while the last quarter is drunk.</summary>
    protected virtual void MoveToppings(float left)
    {
        if (left <= RATIO_FOR_TOPPINGS_TO_FADE)
            foreach (var topping in m_ToppingSprites)
                topping.Color = topping.Color.WithAlpha(left / RATIO_FOR_TOPPINGS_TO_FADE);
    }

    void OnDrinkingFinished()
    {
        m_DrinkIsFinished = true;
        if (m_SlurpSFX != null && !m_SlurpSFXPlayed)
            AudioManager.Instance?.PlaySFX(m_SlurpSFX);
        m_SlurpSFXPlayed = true;
        NotifyObservers(null);
    }

    public void SetToppings() =>
        m_ToppingSprites = m_ToppingsAnchor == null ? [] : m_ToppingsAnchor.Owner.GetAllInChildren<CorvelSprite>(true);

    public void ColorBowlLiquid(Color color)
    {
        m_LiquidColor = color;
        m_BowlMixture.Live?.UpdateContentAverageTint(1, 0, color);
    }
}
