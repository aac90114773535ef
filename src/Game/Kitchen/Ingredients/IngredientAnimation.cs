namespace Corvel.QZB;

/// <summary>Shows an ingredient going into the bowl: the tool tips, shakes, tips back and rests. Tells when something falls.</summary>
public class IngredientAnimation : SubjectObserver
{
    public enum eAddIngredientState
    {
        NONE,
        IDLE,
        PREPARE_ADDING,
        ADDING,
        BACK_TO_IDLE,
    }

    public delegate void OnAnimationDelegate();

    public OnAnimationDelegate? m_OnAnimationSequenceEnded;
    public OnAnimationDelegate? m_OnAddAnimationStarted;
    public OnAnimationDelegate? m_OnAddAnimationEnded;
    public string m_IdleAnimationName = "Idle";
    public string m_PrepareAnimationName = "IngredientTool_IntoRotate";
    public string m_InAnimationName = "IngredientTool_Rotate";
    public string m_BackToIdleAnimationName = "IngredientTool_RotateBack";
    public string m_AddAnimationName = "IngredientTool_Shake";
    protected eAddIngredientState m_CurrentState;
    protected ClipPlayer? m_IngredientAnimator;
    protected bool m_CheckForAnimationClipEnd;
    protected string m_CurrentAnimationName = "";
    protected Bowl? m_Bowl;

    public eAddIngredientState AddIngredientState => m_CurrentState;
    public bool IsAddingCompleted { get; set; }

    protected override void OnWake() => m_IngredientAnimator = GetInChildren<ClipPlayer>(true);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Forget();
        m_Bowl = null;
        m_IngredientAnimator = null;
    }

    /// <summary>Nobody listens any more.</summary>
    public void Forget() => m_OnAnimationSequenceEnded = m_OnAddAnimationStarted = m_OnAddAnimationEnded = null;

    public virtual void InitAnimatedIngredient(Bowl? bowl) => m_Bowl = bowl;

    public virtual void StartAnimation() => UpdateToNextState(eAddIngredientState.IDLE);

    public virtual void StopAnimation() { }

    public virtual void StartNextAnimation() { }

    public virtual void StartPreparePourAnimation()
    {
        if (m_PrepareAnimationName.Length == 0 || m_IngredientAnimator == null || !m_IngredientAnimator.Has(m_PrepareAnimationName))
            return;
        m_IngredientAnimator.Play(m_PrepareAnimationName);
        m_CurrentAnimationName = m_PrepareAnimationName;
        m_CheckForAnimationClipEnd = false;
    }

    protected virtual void UpdateToNextState(eAddIngredientState nextState)
    {
        var previous = m_CurrentState;
        m_CurrentState = nextState;
        if (previous != nextState)
            OnStateChanged(previous);
    }

    protected virtual void OnStateChanged(eAddIngredientState previousState)
    {
        switch (m_CurrentState)
        {
            case eAddIngredientState.IDLE:
                if (m_IdleAnimationName.Length > 0)
                    PlayAnimationClip(m_IdleAnimationName);
                if (IsAddingCompleted)
                    OnAnimationSequenceEnded();
                break;
            case eAddIngredientState.PREPARE_ADDING:
                PlayAnimationClip(m_InAnimationName);
                break;
            case eAddIngredientState.ADDING:
                OnAddAnimationStarted();
                break;
            case eAddIngredientState.BACK_TO_IDLE:
                OnAddAnimationEnded();
                break;
        }
    }

    protected virtual void OnAddAnimationStarted()
    {
        if (m_AddAnimationName.Length > 0)
            PlayAnimationClip(m_AddAnimationName);
        m_OnAddAnimationStarted?.Invoke();
    }

    protected virtual void OnAddAnimationEnded()
    {
        PlayAnimationClip(m_BackToIdleAnimationName);
        m_OnAddAnimationEnded?.Invoke();
    }

    protected virtual void OnAnimationSequenceEnded() => m_OnAnimationSequenceEnded?.Invoke();

    bool IsTilt(string name) => name == m_InAnimationName || name == m_BackToIdleAnimationName;

    protected virtual void PlayAnimationClip(string clipName)
    {
        if (m_IngredientAnimator != null && clipName.Length == 0)
        {
            Log.Error($"could not play animation named {clipName} on object named {Name} of type {GetType().Name}");
            return;
        }
        if (m_IngredientAnimator == null || m_IngredientAnimator[clipName] is not { } clip)
        {
            OnAnimationClipEnd(clipName); // a missing one is over at once
            return;
        }
        m_CheckForAnimationClipEnd = clip.Wrap != ClipWrap.Loop;
        // A tilt that is turned back half-way goes on from where it is.
        if (
            IsTilt(clipName)
            && (IsTilt(m_CurrentAnimationName) || m_CurrentAnimationName == m_PrepareAnimationName)
            && m_IngredientAnimator[m_CurrentAnimationName] is { IsPlaying: true } now
        )
            clip.Time = MathF.Max(0, clip.Length - now.Time);
        m_CurrentAnimationName = clipName;
        m_IngredientAnimator.Play(clipName);
    }

    protected override void OnFrame()
    {
        if (
            PauseManager.Instance.IsPaused
            || RecipeManager.IsRecipeExiting
            || !m_CheckForAnimationClipEnd
            || m_CurrentAnimationName.Length == 0
            || m_IngredientAnimator == null
        )
            return;
        if (m_IngredientAnimator[m_CurrentAnimationName] is not { IsPlaying: true })
            OnAnimationClipEnd(m_CurrentAnimationName);
    }

    protected virtual void OnAnimationClipEnd(string clipName)
    {
        m_CurrentAnimationName = "";
        if (clipName == m_InAnimationName)
            UpdateToNextState(eAddIngredientState.ADDING);
        else if (clipName == m_AddAnimationName)
        {
            IsAddingCompleted = true; // nothing more will fall, however little was counted
            UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
        }
        else if (clipName == m_BackToIdleAnimationName)
            UpdateToNextState(eAddIngredientState.IDLE);
    }

    /// <summary>Where a thing that is dropped in comes to rest.</summary>
    protected Vector3 BottomOfBowl
    {
        get
        {
            if (m_Bowl == null)
                return default;
            var bottom = m_Bowl.BowlContentController?.GetBottomPosition() ?? default;
            return bottom == default && m_Bowl.m_DraggingZone != null ? m_Bowl.m_DraggingZone.Bounds.Center : bottom;
        }
    }

    protected static void PlayRandom(SoundClip[] clips)
    {
        if (clips.Length > 0)
            AudioManager.Instance?.PlaySFX(clips[Random.Range(0, clips.Length)]);
    }
}
