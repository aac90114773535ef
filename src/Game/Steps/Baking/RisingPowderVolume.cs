/*
 * Scales and moves the batter between an empty and a full pose, and shifts its colour over time.
 * UpdateRising sets the pose directly from a ratio, while SetColor just notes a start, a target
 * and a duration that OnFrame then works through. CopyFrom takes over the look of the poured
 * batter and hides it.
 */
namespace Corvel.QZB;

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
        // The alpha is read back from the material each time, so a colour change leaves
        // transparency to whoever sets it.
        if (Look is { } material)
            material.Color = Color.Lerp(m_CurrentColor, m_NewColor, Numbers.Clamp01(m_CurrentLerpT)).WithAlpha(material.Color.A);
        // A change time of 0 ends the change in this very frame, since the division then gives no
        // number below 1.
        m_CurrentLerpT += Time.Delta / m_ColorChangeTime;
        if (m_CurrentLerpT < 1)
            return;
        // The last blend was painted before the timer reached 1, so the exact target is set here.
        if (Look is { } done)
            done.Color = m_NewColor.WithAlpha(done.Color.A);
        m_UpdateColor = false;
        m_CurrentLerpT = 0;
    }

    public virtual void UpdateRising(float ratio)
    {
        if (m_Volume == null || m_Empty == null || m_Full == null)
            return;
        // An empty height scale of 0.2 and a full one of 1 give 0.6 at ratio 0.5; ratios outside 0
        // to 1 stop at the ends.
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

    public void ResetColor() => Look?.Color = m_OriginalColor;

    /// <summary>Takes the place and the colours of what was poured in.</summary>
    public virtual void CopyFrom(Volume volume)
    {
        // Leaves before anything is hidden, so the poured batter stays visible when its look
        // cannot be taken over.
        if (volume.Painter is not { } poured || poured.SharedMaterial is not { } from || Look is not { } to)
            return;
        foreach (string tone in s_tones)
            if (from.Has(tone) && to.Has(tone))
                to.SetColor(tone, from.GetColor(tone));
        poured.Enabled = false;
    }
}
