using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>A spoonful falls into the bowl and fades there.</summary>
public class SpoonAnimation : GenericDropIngredientAnimation
{
    public SoundClip[] m_RandomDropSFX = [];
    public SoundClip[] m_OrderedDropSFX = [];
    public float m_DropSpeed = 700;
    public float m_FadeDropPourcentage = 0.8f;
    public float m_DropOffset;
    public float m_PreStartTime = 1;
    public SceneObject? m_Asset;
    public InterpolationEaseInOutType m_FadeType = InterpolationEaseInOutType.Expo;
    protected Vector3 m_TargetPosition;
    protected Vector3 m_StartDropPosition;
    protected float m_CurrentTime;
    protected float m_DropTime;
    protected readonly List<CorvelSprite> m_Sprites = [];
    protected bool m_IsDropping;
    protected short m_CurrentDropOrder;
    bool _hasArrived;

    public Vector3 TargetPosition
    {
        get => m_TargetPosition;
        set => m_TargetPosition = value;
    }
    public float DropTime => m_DropTime;
    protected float Fall => m_TargetPosition.Y + m_DropOffset - m_StartDropPosition.Y;

    protected override void OnAddAnimationStarted()
    {
        if (m_AddAnimationName.Length > 0)
            PlayAnimationClip(m_AddAnimationName);
        if (m_Asset == null)
            return;
        m_StartDropPosition = m_Asset.Transform.Position;
        if (m_TargetPosition == default)
            SetTargetPosition();
        SetDroppingTime();
        m_Sprites.Clear();
        m_Asset.GetAllInChildren(m_Sprites, true);
        m_IsDropping = true;
        _hasArrived = false;
        PlayRandom(m_RandomDropSFX);
        if (m_OrderedDropSFX.Length > 0)
            AudioManager.Instance?.PlaySFX(m_OrderedDropSFX[Math.Min(m_CurrentDropOrder++, m_OrderedDropSFX.Length - 1)]);
    }

    protected virtual void SetTargetPosition() => m_TargetPosition = BottomOfBowl;

    protected virtual void SetDroppingTime()
    {
        m_CurrentTime = 0;
        m_DropTime = MathF.Abs(Fall) / m_DropSpeed;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_IsDropping && !PauseManager.Instance.IsPaused)
            UpdateDrop();
    }

    protected float Advance(InterpolationEaseInOutType ease)
    {
        m_CurrentTime += Time.Delta;
        return m_DropTime <= 0
            ? 1
            : InterpolationAnimation.GetInterpolationRatio(0, m_DropTime, MathF.Min(m_CurrentTime, m_DropTime), ease);
    }

    protected void Fade(float ratio)
    {
        if (ratio < m_FadeDropPourcentage || m_FadeDropPourcentage >= 1)
            return;
        float part = Numbers.Clamp01(1 - (ratio - m_FadeDropPourcentage) / (1 - m_FadeDropPourcentage));
        foreach (var sprite in m_Sprites)
            sprite.Color = sprite.Color.WithAlpha(sprite.Color.A * part);
    }

    protected virtual void UpdateDrop()
    {
        float ratio = Advance(m_FadeType);
        m_Asset!.Transform.Position = new Vector3(
            m_StartDropPosition.X,
            m_StartDropPosition.Y + Numbers.Clamp01(ratio) * Fall,
            m_Asset.Transform.Position.Z
        );
        Fade(ratio);
        Arrive(m_PreStartTime);
    }

    protected void Arrive(float share)
    {
        if (_hasArrived || m_CurrentTime < m_DropTime * share)
            return;
        _hasArrived = true;
        OnTargetReached();
    }

    protected virtual void OnTargetReached() => m_OnAddAnimationStarted?.Invoke();

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        m_IsDropping = false;
        m_Asset.Live?.Active = false;
        IsAddingCompleted = true;
    }
}
