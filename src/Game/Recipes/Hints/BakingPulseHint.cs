using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>Lets a thing beat like a heart so that the child sees it.</summary>
public class BakingPulseHint : Component
{
    public float m_MaxScale = 1.1f;
    public float m_MinScale = 0.9f;
    public float m_PulseDuration = 0.5f;
    public int m_NbPulse = 2;
    public bool m_IsLooping = true;
    public float m_DelayBetweenLoop = 5;
    public bool m_RequiresDirectTapToStopPulsing;
    public Renderer? m_HintSprite;
    protected bool m_IsPulsing;
    protected bool m_HasPlayedSFXOnce;
    protected float m_CurrentDelayBetweenLoop;

    // Read before the first change: a button may be shown, pulsed and hidden again before its first frame.
    Vector3? m_InitialScale;
    int m_CurrentNbPulse;
    InterpolationAnimation? m_PulsingAnimation;

    public bool IsPulsing => m_IsPulsing;
    protected Vector3 InitialScale
    {
        get => m_InitialScale ??= Transform.LocalScale;
        set => m_InitialScale = value;
    }

    protected override void OnWake() => ShowSprite(false);

    protected override void OnStart() => _ = InitialScale;

    protected override void OnDestroyed() => StopRunning();

    void ShowSprite(bool visible) => m_HintSprite.Live?.Enabled = visible;

    void StopRunning()
    {
        m_PulsingAnimation.Live?.StopAnimation(false);
        m_PulsingAnimation = null;
    }

    protected override void OnFrame()
    {
        if (m_CurrentDelayBetweenLoop <= 0 || PauseManager.Instance.IsPaused || Hand.IsBusy)
            return;
        m_CurrentDelayBetweenLoop -= Time.Delta;
        if (m_CurrentDelayBetweenLoop <= 0)
            StartPulsing(true, false);
    }

    public virtual void StartPulsing(bool forcePulsing, bool withDelay)
    {
        if (m_IsPulsing && !forcePulsing)
            return;
        if (withDelay)
        {
            m_CurrentDelayBetweenLoop = m_DelayBetweenLoop;
            return;
        }
        m_HasPlayedSFXOnce = true;
        m_CurrentDelayBetweenLoop = 0;
        m_IsPulsing = true;
        m_CurrentNbPulse = m_NbPulse;
        ShowSprite(true);
        PulseUp(Owner);
    }

    void PulseUp(SceneObject moved)
    {
        if (!m_IsPulsing)
            return;
        if (!(m_IsLooping && m_DelayBetweenLoop < 0) && m_CurrentNbPulse-- < 1)
        {
            m_CurrentDelayBetweenLoop = m_DelayBetweenLoop;
            PulseBack();
        }
        else
            ScaleTo(new Vector3(InitialScale.X * m_MaxScale, InitialScale.Y * m_MaxScale, 1), PulseDown);
    }

    void PulseDown(SceneObject moved)
    {
        if (m_IsPulsing)
            ScaleTo(new Vector3(InitialScale.X * m_MinScale, InitialScale.Y * m_MinScale, 1), PulseUp);
    }

    void PulseBack() => ScaleTo(InitialScale, _ => ShowSprite(false));

    void ScaleTo(Vector3 scale, InterpolationCompleteDelegate done)
    {
        StopRunning();
        m_PulsingAnimation = InterpolationAnimation.InterpolateObject(
            Owner,
            Transform.LocalPosition,
            Transform.LocalEuler,
            scale,
            m_PulseDuration,
            InterpolationEaseInOutType.Quad,
            done
        );
        m_PulsingAnimation.IsScaleOnly = true;
        m_PulsingAnimation.StartAnimation();
    }

    public virtual void StopPulsing(bool forceStop, bool tapInput, SceneObject? container)
    {
        bool mayStop = forceStop || m_IsPulsing && (!m_RequiresDirectTapToStopPulsing || tapInput && container != null);
        if (mayStop && (container == null || ReferenceEquals(container, Owner)))
            StopPulse(forceStop);
    }

    public void StopPulse(bool forceStop)
    {
        m_IsPulsing = false;
        m_CurrentNbPulse = 0;
        m_CurrentDelayBetweenLoop = 0;
        m_HasPlayedSFXOnce = false;
        if (!forceStop)
        {
            PulseBack();
            return;
        }
        StopRunning();
        Transform.LocalScale = InitialScale;
    }
}

public delegate void OnCheckMarkDisappeared();
