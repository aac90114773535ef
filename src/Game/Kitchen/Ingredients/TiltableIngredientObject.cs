using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>A bottle that pours while the child tilts, and waits while it does not.</summary>
public class TiltableIngredientObject : IngredientObject, IPouring
{
    public const float POURING_ADD_INGREDIENT_DURATION = 1.8f;
    const string PouringTag = "TiltableIngredientPouring";

    public PouringTilt? m_Tilt;
    public float m_PouringAddIngredientDuration = POURING_ADD_INGREDIENT_DURATION;
    public bool m_Pausable = true;
    public bool m_LoopSFX = true;
    public SoundClip? m_PourStartSFX;
    public SoundClip? m_PourStopSFX;
    public SoundClip? m_PourLoopSFX;
    public float m_PourStartOffset;
    protected Timer m_PouringAudioTimer = new();
    protected Timer _delayTimer = new();
    protected bool m_IsPouring;

    [Authored]
    float _addIngredientDelay;

    public virtual bool IsPouring() => m_IsPouring;

    void Silence()
    {
        m_PouringAudioTimer.Stop(); // or it would sound when nothing pours any more
        this.StopLoop(PouringTag);
    }

    void DisableTilt() => m_Tilt.Live?.IsActive = false;

    protected override void OnWake()
    {
        base.OnWake();
        m_Tilt.Live?.PouringItem = this;
        m_CurrentAddIngredientDuration = m_PouringAddIngredientDuration;
        m_PouringAudioTimer = new Timer(m_PourStartOffset) { OnDone = BeginPouringAudio };
        _delayTimer = new Timer(_addIngredientDelay) { OnDone = OnAddIngredientsAnimationStarted };
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PauseManager.Instance.IsPaused)
            return;
        m_PouringAudioTimer.Update();
        _delayTimer.Update();
    }

    protected void AwaitTilt()
    {
        if (m_Tilt == null)
            return;
        m_Tilt.ActivateHint(Part.Position);
        m_Tilt.IsActive = true;
    }

    protected override void AddIngredients()
    {
        if (m_IngredientAnimation == null)
        {
            base.AddIngredients();
            return;
        }
        ListenToAnimation(m_IngredientAnimation, OnAddAnimationStarted);
        AwaitTilt();
        NotifyObservers(eIngredientObjectEvent.DRAG_SUCCESSFUL);
        m_IngredientAnimation.StartPreparePourAnimation();
    }

    public virtual void BeginPouring()
    {
        if (m_CurrentState != eIngredientObjectState.ADD_INGREDIENTS || m_IsPouring)
            return;
        m_Tilt.Live?.EnableTiltButton(false);
        m_IngredientAnimation.Live?.StartAnimation();
        if (!this.IsLooping(PouringTag))
            m_PouringAudioTimer.Start();
        NotifyObservers(eIngredientObjectEvent.POUR_INGREDIENT_START);
        m_IsPouring = true;
    }

    void OnAddAnimationStarted()
    {
        if (_addIngredientDelay > 0)
            _delayTimer.Start(_addIngredientDelay);
        else
            OnAddIngredientsAnimationStarted();
    }

    protected void BeginPouringAudio()
    {
        if (!m_LoopSFX)
            AudioManager.Instance?.PlaySFX(m_PourStartSFX);
        else
            this.StartLoop(PouringTag, m_PourStartSFX, m_PourLoopSFX, m_PourStopSFX);
    }

    public virtual void PausePouring()
    {
        if (!m_Pausable || m_CurrentState != eIngredientObjectState.ADD_INGREDIENTS || !m_IsPouring)
            return;
        m_IngredientAnimation.Live?.StartNextAnimation();
        _delayTimer.Stop(); // the next tilt shakes anew
        Silence();
        NotifyObservers(eIngredientObjectEvent.POUR_INGREDIENT_PAUSED);
        m_IsPouring = false;
    }

    protected override void OnIngredientsAdded()
    {
        base.OnIngredientsAdded();
        DisableTilt();
        m_IngredientAnimation.Live?.StartNextAnimation();
        Silence();
    }

    protected override void OnStateChanged()
    {
        if (m_CurrentState == eIngredientObjectState.EXIT)
        {
            _delayTimer.Stop();
            Silence();
        }
        base.OnStateChanged();
    }

    public override void OnStepChange()
    {
        base.OnStepChange();
        if (m_CurrentState != eIngredientObjectState.ADD_INGREDIENTS)
            return;
        var animation =
            m_IngredientAnimation == null ? IngredientAnimation.eAddIngredientState.NONE : m_IngredientAnimation.AddIngredientState;
        if (animation is IngredientAnimation.eAddIngredientState.PREPARE_ADDING or IngredientAnimation.eAddIngredientState.ADDING)
            OnIngredientsAdded();
        else if (animation == IngredientAnimation.eAddIngredientState.BACK_TO_IDLE)
            m_IngredientAnimation!.IsAddingCompleted = true;
        else
            m_CurrentState = eIngredientObjectState.NONE;
        DisableTilt();
    }

    public override void OnItemHidden()
    {
        DisableTilt();
        base.OnItemHidden();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _delayTimer.OnDone = m_PouringAudioTimer.OnDone = null;
    }
}
