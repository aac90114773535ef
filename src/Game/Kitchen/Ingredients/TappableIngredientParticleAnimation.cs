namespace Corvel.QZB;

/// <summary>A portion with each tap.</summary>
public class TappableIngredientParticleAnimation : ParticleAnimation
{
    public enum eTappableIngredientParticleAnimationAction
    {
        AddAnimationEnded,
    }

    protected bool m_AllTapDone;

    [Authored]
    bool _useParticleDuration;

    [Authored]
    float _particleEffectEndDelay;

    AutoTimer? _particleEffectTimer;

    protected override void OnWake()
    {
        base.OnWake();
        if (!_useParticleDuration || m_Particles == null)
            return;
        _particleEffectTimer = new AutoTimer(m_Particles.Duration + _particleEffectEndDelay);
        _particleEffectTimer.Completed += OnParticleEffectFinished;
    }

    protected override void OnDestroyed()
    {
        _particleEffectTimer?.Dispose();
        base.OnDestroyed();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not TappableIngredientObject || argument is not TappableIngredientObject.eTappableIngredientAction action)
            return;
        UpdateToNextState(eAddIngredientState.ADDING);
        if (_useParticleDuration)
            _particleEffectTimer?.Start();
        m_AllTapDone |= action == TappableIngredientObject.eTappableIngredientAction.AllIngredientTapped;
    }

    protected override void UpdateToNextState(eAddIngredientState nextState)
    {
        bool again = nextState == m_CurrentState && nextState == eAddIngredientState.ADDING;
        base.UpdateToNextState(nextState);
        if (again)
            OnStateChanged(eAddIngredientState.PREPARE_ADDING);
    }

    protected override void OnAnimationClipEnd(string clipName)
    {
        if (_useParticleDuration && clipName != m_BackToIdleAnimationName)
            return;
        m_CurrentAnimationName = "";
        if (clipName == m_AddAnimationName)
            EndPortion();
        else if (clipName == m_BackToIdleAnimationName)
            UpdateToNextState(eAddIngredientState.IDLE);
    }

    void OnParticleEffectFinished(Corvel.Timing.ITimer timer) => EndPortion();

    void EndPortion()
    {
        NotifyObservers(eTappableIngredientParticleAnimationAction.AddAnimationEnded);
        if (m_AllTapDone)
            UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
    }
}
