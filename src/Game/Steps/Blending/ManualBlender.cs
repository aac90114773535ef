/*
 * Drives a blender by the turning of a crank. The crank's states arrive in OnNotify, which starts
 * or stops the blend or calls the hint, while OnFrame turns the crank's last angle into a speed
 * for the blender and for the handle's clip. OnStart must have registered this object as observer,
 * or no blend begins.
 */
namespace Corvel.QZB;

/// <summary>Runs while the child turns its handle.</summary>
public class ManualBlender : BlenderBase
{
    public const string HANDLE_ANIMATION_NAME = "handle_rotation";
    public const float DEFAULT_HANDLE_ROTATION_SPEED = 1;

    public CrankingBehaviour? m_CrankingBehaviour;
    public ClipPlayer? m_HandleAnimation;
    public string m_HandleAnimationName = HANDLE_ANIMATION_NAME;
    public bool m_InvertedHandleAnimation;
    public float m_HandleRotationSpeed = DEFAULT_HANDLE_ROTATION_SPEED;
    CircularHintAnimation? m_Hint;

    protected override void OnStart()
    {
        base.OnStart();
        m_CrankingBehaviour.Live?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_CrankingBehaviour = null;
        m_HandleAnimation = null;
        m_Hint = null;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PauseManager.Instance.IsPaused)
            return;
        // Degrees per frame become turns per second: 6 degrees in a frame of 1/60 s are 6 / 360 *
        // 60 = 1 turn, times m_HandleRotationSpeed. A frame without elapsed time gives 0 instead
        // of a division by zero.
        float turnsPerSecond =
            IsBlending && m_CrankingBehaviour != null && Time.Delta > 0
                ? m_HandleRotationSpeed * m_CrankingBehaviour.LastDeltaAngle() / 360 / Time.Delta
                : 0;
        // The blender gets a value from 0 to 1, so a backward turn counts as standing still; the
        // handle below gets the unclamped speed.
        Accelerate(Numbers.Clamp01(turnsPerSecond));
        UpdateHandle(turnsPerSecond);
    }

    public override void EnableAppliance(bool enable)
    {
        base.EnableAppliance(enable);
        m_CrankingBehaviour.Live?.SetEnable(enable);
        if (enable)
            PlayHint();
    }

    protected override (float, float) Durations()
    {
        float enough = Configured("ManualBlenderDuration", 7);
        float tooMuch = Configured("ManualBlenderTimeOut", 12);
        // A lower duration moves both limits by the same amount: with 7 and 12 configured, a lower
        // one of 4 gives (4, 9), so the 5 seconds between enough and too much remain.
        return LowerDuration is { } lower ? (lower, tooMuch - (enough - lower)) : (enough, tooMuch);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!ReferenceEquals(subject, m_CrankingBehaviour) || argument is not CrankingBehaviour.eStates state)
            return;
        // The right way is asked first, so the moving states in the last branch can only mean the
        // wrong way, and that brings the hint.
        if (IsRightWay(state))
            OnBlend();
        else if (state == CrankingBehaviour.eStates.STOPPED)
            OnStopBlend();
        else if (state is CrankingBehaviour.eStates.MOVING_CLOCKWISE or CrankingBehaviour.eStates.MOVING_COUNTER_CLOCKWISE)
            m_Hint.Live?.ComeAtOnce();
    }

    protected bool IsRightWay(CrankingBehaviour.eStates state) => m_CrankingBehaviour.Live?.IsRightWay(state) ?? false;

    bool IsClockwise =>
        m_CrankingBehaviour == null || m_CrankingBehaviour.m_RotationDirection == CrankingBehaviour.eRotationDirection.CLOCKWISE;

    protected void UpdateHandle(float handleSpeed)
    {
        if (m_HandleAnimation == null)
            return;
        if (m_HandleAnimation[m_HandleAnimationName] is not { } clip)
        {
            Log.Error($"m_HandleAnimation is missing clip: {m_HandleAnimationName}", this);
            m_HandleAnimation = null; // once is enough
            return;
        }
        // The two flags cancel each other: a clockwise crank with an inverted clip plays
        // backwards, a counter-clockwise one with an inverted clip forwards.
        bool forwards = IsClockwise != m_InvertedHandleAnimation;
        if (handleSpeed > 0 && !clip.IsPlaying)
        {
            m_HandleAnimation.Play(m_HandleAnimationName);
            // A clip that runs backwards has to start from its end, as it would have nothing left
            // to play from 0.
            clip.Time = forwards ? 0 : clip.Length;
        }
        clip.Speed = forwards ? handleSpeed : -handleSpeed;
    }

    public void PlayHint()
    {
        // Loaded at the first call and kept for later ones; without the asset there is simply no
        // hint.
        m_Hint ??= RecipeAssetsLoader.LoadAssetItem<CircularHintAnimation>("CircularHint", "Hints/");
        if (m_Hint == null)
            return;
        m_Hint.Owner.MoveUnder(Owner);
        if (m_CrankingBehaviour is { IsDestroyed: false, m_CenterPositionAnchor: { IsDestroyed: false } centre })
            m_Hint.Transform.Position = centre.Position;
        m_Hint.ShowWhile(IsHandAwaited);
    }
}
