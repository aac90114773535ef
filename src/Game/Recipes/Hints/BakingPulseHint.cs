namespace Corvel.QZB;

/// <summary>Lets a thing beat like a heart so that the child sees it.</summary>
public class BakingPulseHint : Help
{
    public float m_MaxScale = 1.1f;
    public float m_MinScale = 0.9f;
    public float m_PulseDuration = 0.5f;
    public int m_NbPulse = 2;
    public bool m_IsLooping = true;
    public float m_DelayBetweenLoop = 5;
    public bool m_RequiresDirectTapToStopPulsing;
    public Renderer? m_HintSprite;

    // Read before the first change: a button may be shown, pulsed and hidden again before its first frame.
    Vector3? m_InitialScale;
    bool _waitsFirst;

    public bool IsPulsing => IsOffered;
    protected Vector3 InitialScale
    {
        get => m_InitialScale ??= Transform.LocalScale;
        set => m_InitialScale = value;
    }

    bool IsEndless => m_IsLooping && m_DelayBetweenLoop < 0;
    int Ways => 2 * m_NbPulse + 1;
    protected override float FirstWait => _waitsFirst ? m_DelayBetweenLoop : 0;
    protected override float ShownTime => IsEndless ? base.ShownTime : Ways * m_PulseDuration;
    protected override float TimeBetween => IsEndless ? 0 : MathF.Max(0, m_DelayBetweenLoop - m_PulseDuration); // it rests from its way back on

    protected override void OnWake() => ShowSprite(false);

    protected override void OnStart() => _ = InitialScale;

    /// <summary>A copy that is made in the middle of a beat has the thing's own size.</summary>
    protected override void OnCopied(Component original)
    {
        if (((BakingPulseHint)original).m_InitialScale is { } scale)
            Transform.LocalScale = scale;
    }

    void ShowSprite(bool visible) => m_HintSprite.Live?.Enabled = visible;

    public virtual void StartPulsing(bool forcePulsing, bool withDelay)
    {
        if (IsOffered && !forcePulsing)
            return;
        _waitsFirst = withDelay;
        IsOffered = true;
        BeginAnew();
    }

    public virtual void StopPulsing(bool forceStop, bool tapInput, SceneObject? container)
    {
        bool mayStop = forceStop || IsOffered && (!m_RequiresDirectTapToStopPulsing || tapInput && container != null);
        if (mayStop && (container == null || ReferenceEquals(container, Owner)))
            StopPulse(forceStop);
    }

    public void StopPulse(bool forceStop)
    {
        IsOffered = false;
        BeginAnew();
        if (!forceStop)
            return;
        Tweens.Kill(this);
        Transform.LocalScale = InitialScale;
    }

    protected override void Appear()
    {
        _ = InitialScale;
        Tweens.Kill(this);
        ShowSprite(true);
    }

    protected override void Disappear()
    {
        if (m_InitialScale is { } scale && Transform.LocalScale != scale)
            Tweens.Scale(Transform, scale, m_PulseDuration).Ease(Ease.InOutQuad).Id(this).Done(() => ShowSprite(false));
        else
            ShowSprite(false);
    }

    /// <summary>To its largest, to its smallest, and at last back to its own size.</summary>
    protected override void Move(float time)
    {
        int way = (int)(time / m_PulseDuration);
        float share = Ease.InOutQuad.At(time / m_PulseDuration - way);
        float size = Numbers.Lerp(SizeAfter(way), SizeAfter(way + 1), share);
        Transform.LocalScale = new Vector3(InitialScale.X * size, InitialScale.Y * size, 1);
    }

    float SizeAfter(int way) =>
        way == 0 || way >= Ways && !IsEndless ? 1
        : way % 2 == 1 ? m_MaxScale
        : m_MinScale;
}

public delegate void OnCheckMarkDisappeared();
