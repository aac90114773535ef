namespace Corvel.QZB;

/// <summary>A tank of the slush machine: it pours while its button is held.</summary>
public class SlushContainer : SubjectObserver
{
    public const float CONTAINER_EMPTY_SPEED = 0.04f;

    public UIButton? m_Button;
    public Color m_Color = Color.White;
    public SlushLineController? m_LineController;
    public DynamicLiquidMixture? m_Mixture;
    public HintAnimation? m_Hint;
    SlushMachineController? m_SlushMachine;
    float m_Ratio = 1;
    bool m_IsPouring;

    public Color Color => m_Color;
    public SlushLineController? LineController => m_LineController;
    public SlushMachineController? SlushMachineController
    {
        set => m_SlushMachine = value;
    }

    public bool IsActive { get; set; } = true;

    protected override void OnWake() => m_LineController.Live?.SlushColor = m_Color;

    protected override void OnStart()
    {
        base.OnStart();
        m_Button.Live?.RegisterObserver(this);
        m_Button.Live?.TouchHandler?.AwaitsFinger = true;
        m_Mixture.Live?.UpdateContentAverageTint(m_Ratio, 0, m_Color);
        m_Button?.Sprite.Live?.Color = m_Color;
    }

    protected override void OnFrame()
    {
        if (!m_IsPouring || PauseManager.Instance.IsPaused)
            return;
        m_Ratio = Numbers.Clamp01(m_Ratio - CONTAINER_EMPTY_SPEED * Time.Delta);
        m_Mixture.Live?.SetMixtureRatio(m_Ratio);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!IsActive || !ReferenceEquals(subject, m_Button) || argument is not ButtonComponentState state)
            return;
        if (state == ButtonComponentState.ButtonDown)
            StartSlush();
        else if (state != ButtonComponentState.ButtonIdle)
            StopSlush();
    }

    public virtual void StartHint() => m_Hint.Live?.ShowWhile(() => IsActive);

    public virtual void StartSlush()
    {
        if (m_SlushMachine == null || !m_SlushMachine.StartSlush(this))
            return;
        m_IsPouring = true;
        m_LineController.Live?.StartLine();
    }

    public virtual void StopSlush()
    {
        m_IsPouring = false;
        m_SlushMachine.Live?.StopSlush(this);
        m_LineController.Live?.StopLine(false);
    }
}
