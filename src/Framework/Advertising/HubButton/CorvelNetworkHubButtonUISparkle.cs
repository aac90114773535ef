/*
 * Raises _FlashAmount over m_ShiningTime and has the icon changed while the light is strong.
 * StartEffect resets the clock; OnFrame advances it, sets the flash and calls ChangeIcon, which
 * reports once _shineLerp lies in the range of CanSwitchIcon. When the time is over the flash goes
 * back to 0.
 */
namespace Corvel.CorvelNetwork;

/// <summary>The icon grows white, and out of the white comes the next one; perhaps with sparks.</summary>
public class CorvelNetworkHubButtonUISparkle : CorvelNetworkHubButtonUIEffect
{
    const float Brightest = 0.7f;

    /// <summary>From here on the change is hidden by the light.</summary>
    const float BrightEnough = 0.6f;

    [Authored]
    bool m_SparkleEnabled;

    [Authored]
    Renderer? m_Renderer;

    [Authored]
    float m_ShiningTime = 0.5f;

    [Authored]
    Particles? m_SparkleParticleSystem;

    float _currentTime;
    float _shineLerp;
    bool _isShining;

    protected virtual Material? RendererMaterial => m_Renderer.Live?.OwnMaterial;

    public override void StartEffect()
    {
        _currentTime = 0;
        _isShining = true;
        if (m_SparkleEnabled)
            m_SparkleParticleSystem.Live?.Play();
    }

    protected override void OnFrame()
    {
        if (!_isShining)
            return;
        // The time is checked before it is advanced, so the frame that passes the end is still
        // drawn at full brightness and the next one clears it. Even a single long frame thus
        // reaches 0.7 and can change the icon.
        if (_currentTime > m_ShiningTime)
        {
            _isShining = false;
            _shineLerp = 0;
            Flash(0);
            return;
        }
        _currentTime += CorvelNetworkHubButtonManager.Instance.UseUnscaledTime ? Time.UnscaledDelta : Time.Delta;
        _shineLerp = Brightest * Numbers.Clamp01(_currentTime / m_ShiningTime);
        Flash(_shineLerp);
        // Asked in each shining frame, but refused until about 0.86 of the time (0.6 / 0.7) has
        // passed: with 0.5 seconds, from about 0.43 on.
        ChangeIcon();
    }

    void Flash(float amount) => RendererMaterial?.SetFloat("_FlashAmount", amount);

    public override void StopEffect(bool stopAnimation)
    {
        base.StopEffect(stopAnimation);
        if (!stopAnimation)
            return;
        _isShining = false;
        _shineLerp = 0;
        Flash(0);
    }

    /// <summary>
    /// The upper end must be included, since the clamped last step gives exactly Brightest.
    /// </summary>
    public override bool CanSwitchIcon() => _shineLerp is >= BrightEnough and <= Brightest;
}
