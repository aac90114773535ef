/*
 * Collects the lines that feed it, averages their colours and fills the glass at a fixed speed
 * while slush lands in it. A stream's STARTED and STOPPED switch IsPouring on and off after the
 * time a drop takes to fall. TryFill books an amount in m_FutureFillRatio and Fill later moves it
 * to m_CurrentFillRatio, so CanPour can refuse more before the booked slush has landed. OnFrame
 * pours and sends Complete once. Init has to set the speed first, as it starts at zero.
 */
using System.Collections;
using Corvel.Colors;

namespace Corvel.QZB;

/// <summary>Where the pipes meet. What arrives here mixes its colours and falls into the glass.</summary>
public class SlushOutputController : SlushLineController
{
    public enum eOutputEvent
    {
        Complete,
    }

    public const float FILL_COMPLETE_VALUE = 1.14f;
    /// <summary>
    /// Pouring ends a tenth later than the fall takes. With a fall of 0.5 s, a stream that runs
    /// from 0 to 0.1 s pours from 0.5 to 0.65 s.
    /// </summary>
    const float LastDrops = 1.1f;
    /// <summary>
    /// Keeps CalculateTime from dividing by zero when the particles stand still.
    /// </summary>
    const float SmallestSpeed = 0.001f;

    public Particles? m_ParticleSystem;
    public float m_FillCompleteValue = FILL_COMPLETE_VALUE;
    readonly List<SlushLineController> m_ActiveOutputs = [];
    Color _averageColor = Color.White;
    SlushBowl? m_SlushBowl;
    float m_CurrentFillRatio;
    float m_FutureFillRatio;
    float m_FillSpeed;
    bool m_Active = true;
    Routine? _lastDrops;

    public SlushBowl? SlushBowl
    {
        set => m_SlushBowl = value;
    }

    public bool IsPouring { get; set; }

    public bool IsFed => m_ActiveOutputs.Count > 0;

    /// <summary>Counts what is still on its way to the glass.</summary>
    public bool CanPour => m_CurrentFillRatio + m_FutureFillRatio < m_FillCompleteValue;

    protected virtual bool CanFill() => CanPour;

    public void Init(float fillSpeed) => m_FillSpeed = fillSpeed;

    // ---- the colours that arrive ----

    public void Add(SlushLineController line)
    {
        if (m_ActiveOutputs.Contains(line))
            return;
        m_ActiveOutputs.Add(line);
        AverageColors();
        StopLine(true);
    }

    public void Remove(SlushLineController line)
    {
        if (!m_ActiveOutputs.Remove(line))
            return;
        AverageColors();
        StopLine(m_ActiveOutputs.Count > 0);
    }

    void AverageColors()
    {
        if (m_ActiveOutputs.Count == 0)
            return;
        _averageColor = m_ActiveOutputs[0].SlushColor;
        // The running result is averaged with the next line at 0.5, so the order of arrival
        // counts: of three lines the third enters at half and the first two share the other half.
        for (int i = 1; i < m_ActiveOutputs.Count; i++)
            _averageColor = HSLUtility.AverageColor(_averageColor, m_ActiveOutputs[i].SlushColor, 0.5f);
        m_SlushColor = _averageColor;
    }

    // ---- the stream ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not SlushLineMovementController stream)
            return;
        if (argument is SlushLineMovementController.eSlushLineMovementEvent.STARTED)
        {
            // A stop still pending from the last stream would end the pouring of this new one.
            StopRoutine(_lastDrops);
            if (m_ParticleSystem != null)
            {
                m_ParticleSystem.Color = stream.Color;
                m_ParticleSystem.Play();
            }
            StartRoutine(WaitAndPour(CalculateTime(), stream.Color));
        }
        else if (argument is SlushLineMovementController.eSlushLineMovementEvent.STOPPED && m_ActiveOutputs.Count == 0)
        {
            m_ParticleSystem.Live?.Stop();
            _lastDrops = StartRoutine(WaitAndStop(LastDrops * CalculateTime()));
        }
    }

    IEnumerator WaitAndPour(float time, Color color)
    {
        // A particle lives as long as its fall takes, so it ends at the surface.
        m_ParticleSystem.Live?.Lifetime = CalculateTime();
        yield return Wait.Seconds(time);
        m_SlushBowl.Live?.SetColor(color);
        IsPouring = true;
    }

    IEnumerator WaitAndStop(float time)
    {
        yield return Wait.Seconds(time);
        IsPouring = false;
    }

    /// <summary>How long a drop falls before it reaches the slush.</summary>
    float CalculateTime() =>
        m_ParticleSystem == null || m_SlushBowl?.m_MixtureTop is not { } top
            ? 0
            : Vector2.Distance(m_ParticleSystem.Transform.Position, top.Position) / MathF.Max(SmallestSpeed, m_ParticleSystem.Speed);

    // ---- the glass ----

    /// <summary>Books what a held button will bring; false once the glass has enough.</summary>
    public bool TryFill()
    {
        // With 0.9 in the glass and 0.3 booked the sum is 1.2, over the default 1.14, so nothing
        // more is booked.
        if (!CanFill())
            return false;
        m_FutureFillRatio = Numbers.Clamp01(m_FutureFillRatio + m_FillSpeed * Time.Delta);
        return true;
    }

    void Fill()
    {
        m_CurrentFillRatio += m_FillSpeed * Time.Delta;
        m_FutureFillRatio = Numbers.Clamp01(m_FutureFillRatio - m_FillSpeed * Time.Delta);
        m_SlushBowl.Live?.Fill(m_CurrentFillRatio);
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        bool isFed = IsFed;
        // Fed lines pour on even when the bookings have reached the limit, since booked slush has
        // yet to land.
        if (IsPouring && (isFed || CanFill()))
        {
            Fill();
            m_ParticleSystem.Live?.Lifetime = CalculateTime();
        }
        // Complete comes when the glass itself has reached the limit, or when no line feeds it and
        // glass and bookings together reach it: 1.0 poured and 0.2 booked will do.
        if (!m_Active || m_CurrentFillRatio < m_FillCompleteValue && (isFed || CanFill()))
            return;
        m_Active = false;
        NotifyObservers(eOutputEvent.Complete);
        if (m_SlushBowl?.BowlContentController?.CurrentBowlContent is SlushMixture slush)
            slush.IsFilling = false;
    }
}
