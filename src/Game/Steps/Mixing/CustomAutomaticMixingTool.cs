namespace Corvel.QZB;

/// <summary>Turns by itself as long as the child holds it.</summary>
public class CustomAutomaticMixingTool : AutomaticMixingTool
{
    public const string ANIMATION_TO_LOOP = "MixerLoop";
    public const string PLAY_ANIMATION = "MixerStart";
    public const string STOP_ANIMATION = "MixerStop";
    public const float DELTA_ANGLE_MIXER_SPEED = 3000;
    const float DefaultExtraAngle = 4320;

    public ClipPlayer? m_MixerAnimation;
    public bool m_InvertedAnimation;

    [Authored]
    float _speedMultiplier = 1;

    bool m_Mixing;

    protected override string ExtraAngleKey => "AutomaticMixingExtraAngleForExplosion";

    protected override void OnWake()
    {
        if (m_InvertedAnimation && m_MixerAnimation?[ANIMATION_TO_LOOP] is { } loop)
            loop.Speed = -loop.Speed;
        m_ExtraDegreesForExplosion = DefaultExtraAngle;
        base.OnWake();
        m_MixOnMovement = false;
    }

    protected override void OnToolTouchBegan()
    {
        if (m_MixerAnimation != null)
        {
            m_MixerAnimation.Play(PLAY_ANIMATION);
            m_MixerAnimation.FadeTo(ANIMATION_TO_LOOP);
        }
        m_Mixing = true;
        base.OnToolTouchBegan();
    }

    protected override void OnToolTouchEnded()
    {
        m_MixerAnimation.Live?.FadeTo(STOP_ANIMATION);
        m_Mixing = false;
        base.OnToolTouchEnded();
    }

    protected override void OnLateFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        if (m_Mixing)
        {
            OnMixing(DELTA_ANGLE_MIXER_SPEED * Time.Delta, Time.Delta);
            NotifyObservers(MixingToolController.eMixingEvent.Mixing);
            this.StartLoop(ANIMATION_TO_LOOP, m_MixingMoveSFX, fadeIn: true);
        }
        else
            this.StopLoop(ANIMATION_TO_LOOP, fadeOut: true);
        base.OnLateFrame();
    }

    protected override void OnMixing(float deltaAngle, float deltaTime) => Mix(deltaAngle * _speedMultiplier, deltaTime);
}
