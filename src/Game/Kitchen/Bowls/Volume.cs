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
    internal Renderer? Painter => m_Volume == null ? null : m_Volume.Get<Renderer>();

    protected override void OnWake() => Reset();

    public void Reset()
    {
        m_IsTransfering = false;
        m_Ratio = 0;
        UpdateRatio();
    }

    protected virtual void UpdateRatio()
    {
        if (!IsPlaced)
            return;
        // Both each time: a bowl may be filled again at once.
        m_Volume!.LocalScale = Vector3.Lerp(Start!.LocalScale, m_Full!.LocalScale, Numbers.Clamp01(m_Ratio / HALF_RATIO));
        m_Volume.Position = Vector3.Lerp(Start.Position, m_Full.Position, Numbers.Clamp01((m_Ratio - HALF_RATIO) / HALF_RATIO));
    }
}

/// <summary>Widens and rises at once.</summary>
public class VolumeMixingBowl : Volume
{
    protected override void UpdateRatio()
    {
        if (!IsPlaced)
            return;
        m_Volume!.LocalScale = Vector3.Lerp(Start!.LocalScale, m_Full!.LocalScale, Ratio);
        m_Volume.Position = Vector3.Lerp(Start.Position, m_Full.Position, Ratio);
    }
}

/// <summary>Batter in a mould: it rises and browns while it bakes.</summary>
public class RisingPowderVolume : Volume
{
    static readonly string[] s_tones = ["_BaseColor", "_HighlightColor", "_OutlineColor"];

    public float m_ColorChangeTime = 1;
    Color m_OriginalColor = Color.White;
    Color m_CurrentColor;
    Color m_NewColor;
    bool m_UpdateColor;
    float m_CurrentLerpT;

    Material? Look => Painter?.OwnMaterial;

    protected override void OnWake()
    {
        base.OnWake();
        if (Painter?.SharedMaterial is { } material)
            m_OriginalColor = material.Color;
    }

    protected override void OnFrame()
    {
        if (!m_UpdateColor || PauseManager.Instance.IsPaused)
            return;
        if (Look is { } material)
            material.Color = Color.Lerp(m_CurrentColor, m_NewColor, Numbers.Clamp01(m_CurrentLerpT)).WithAlpha(material.Color.A);
        m_CurrentLerpT += Time.Delta / m_ColorChangeTime;
        if (m_CurrentLerpT < 1)
            return;
        if (Look is { } done)
            done.Color = m_NewColor.WithAlpha(done.Color.A);
        m_UpdateColor = false;
        m_CurrentLerpT = 0;
    }

    public virtual void UpdateRising(float ratio)
    {
        if (m_Volume == null || m_Empty == null || m_Full == null)
            return;
        m_Volume.LocalScale = Vector3.Lerp(m_Empty.LocalScale, m_Full.LocalScale, Numbers.Clamp01(ratio));
        m_Volume.Position = Vector3.Lerp(m_Empty.Position, m_Full.Position, Numbers.Clamp01(ratio));
    }

    public virtual void SetColor(Color newColor, float changeTime)
    {
        if (Look is { } material)
        {
            m_ColorChangeTime = changeTime;
            m_CurrentColor = material.Color;
            m_NewColor = newColor;
            m_UpdateColor = true;
        }
    }

    public void ResetColor()
    {
        if (Look is { } material)
            material.Color = m_OriginalColor;
    }

    /// <summary>Takes the place and the colours of what was poured in.</summary>
    public virtual void CopyFrom(Volume volume)
    {
        if (volume.Painter is not { } poured || poured.SharedMaterial is not { } from || Look is not { } to)
            return;
        foreach (string tone in s_tones)
            if (from.Has(tone) && to.Has(tone))
                to.SetColor(tone, from.GetColor(tone));
        poured.Enabled = false;
    }
}
