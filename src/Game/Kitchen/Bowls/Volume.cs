namespace Corvel.QZB;

/// <summary>A heap that grows from its empty pose to its full one: it widens first, then rises.</summary>
public class Volume : Component
{
    public const float HALF_RATIO = 0.5f;

    public Transform? m_Volume;
    public Transform? m_Full;
    public Transform? m_Empty;
    public Transform? m_EmptyTransfer;
    public float m_MixingToolFactor = 1;

    [Authored]
    bool m_IsMixedVolume;

    float m_Ratio;
    float _inHeaps;
    bool m_IsTransfering;

    /// <summary>It no longer follows its ratio: stirring places it.</summary>
    public bool IsMixedVolume
    {
        get => m_IsMixedVolume;
        set => m_IsMixedVolume = value;
    }
    public float Ratio
    {
        get => m_Ratio;
        set
        {
            m_Ratio = Numbers.Clamp01(value);
            UpdateRatio();
        }
    }

    /// <summary>The part of it that is drawn as heaps of their own.</summary>
    public float InHeaps
    {
        set
        {
            _inHeaps = value;
            UpdateRatio();
        }
    }
    float Shown => m_Ratio - _inHeaps;
    public bool IsTransfering
    {
        get => m_IsTransfering;
        set
        {
            m_IsTransfering = value;
            UpdateRatio();
        }
    }
    protected Transform? Start => m_IsTransfering && m_EmptyTransfer != null ? m_EmptyTransfer : m_Empty;
    protected bool IsPlaced => m_Volume != null && m_Full != null && Start != null && !m_IsMixedVolume;
    internal Renderer? Painter => m_Volume.Live?.Get<Renderer>();

    protected override void OnWake() => Reset();

    public void Reset()
    {
        m_IsTransfering = false;
        m_Ratio = 0;
        _inHeaps = 0;
        UpdateRatio();
    }

    protected virtual void UpdateRatio()
    {
        if (!IsPlaced)
            return;
        if (Shown < HALF_RATIO)
            Widen();
        else
            Rise();
    }

    void Widen() => m_Volume!.LocalScale = Vector3.Lerp(Start!.LocalScale, m_Full!.LocalScale, Shown / HALF_RATIO);

    void Rise() => m_Volume!.Position = Vector3.Lerp(Start!.Position, m_Full!.Position, (Shown - HALF_RATIO) / HALF_RATIO);

    /// <summary>For a bowl that is filled or emptied at once: else it would keep the size or the height that it had.</summary>
    public virtual void Settle()
    {
        if (!IsPlaced)
            return;
        Widen();
        Rise();
    }
}
