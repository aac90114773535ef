using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>The thing itself falls in; what it becomes in the bowl shows when it lands.</summary>
public class IngredientDropAnimation : IngredientAnimation
{
    const float LongestLanding = 1;

    public float m_DropSpeed = 700;
    public float m_FadeDropPourcentage = 0.8f;
    public float m_DropOffset;

    [Authored]
    SoundClip? _landingSFX;

    protected float m_DropTime;
    protected float m_CurrentTime;
    protected Vector3 m_TargetPosition;
    protected Vector3 m_StartDropPosition;
    protected readonly List<CorvelSprite> m_Sprites = [];
    bool _hasLanded;

    public override void StartAnimation() => UpdateToNextState(eAddIngredientState.ADDING);

    protected override void OnAddAnimationStarted()
    {
        m_TargetPosition = BottomOfBowl;
        m_StartDropPosition = Transform.Position;
        m_CurrentTime = 0;
        m_DropTime = MathF.Abs(m_TargetPosition.Y + m_DropOffset - m_StartDropPosition.Y) / m_DropSpeed;
        Owner.GetAllInChildren(m_Sprites, true);
        _hasLanded = false;
    }

    protected override void OnFrame()
    {
        if (m_CurrentState == eAddIngredientState.ADDING && !PauseManager.Instance.IsPaused)
            UpdateDrop();
    }

    protected virtual void UpdateDrop()
    {
        m_CurrentTime += Time.Delta;
        float ratio =
            m_DropTime <= 0
                ? 1
                : Numbers.Clamp01(
                    InterpolationAnimation.GetInterpolationRatio(
                        0,
                        m_DropTime,
                        MathF.Min(m_CurrentTime, m_DropTime),
                        InterpolationEaseInOutType.Expo
                    )
                );
        Transform.Position = Transform.Position.WithY(Numbers.Lerp(m_StartDropPosition.Y, m_TargetPosition.Y + m_DropOffset, ratio));
        if (ratio >= m_FadeDropPourcentage && m_FadeDropPourcentage < 1)
            foreach (var sprite in m_Sprites)
                sprite.Color = sprite.Color.WithAlpha(sprite.Color.A * (1 - ratio) / (1 - m_FadeDropPourcentage));
        if (!_hasLanded && (ratio >= m_FadeDropPourcentage || m_CurrentTime >= m_DropTime))
        {
            _hasLanded = true;
            AudioManager.Instance?.PlaySFX(_landingSFX);
            m_OnAddAnimationStarted?.Invoke();
        }
        else if (m_CurrentTime >= m_DropTime && (IsAddingCompleted || m_CurrentTime >= m_DropTime + LongestLanding))
            UpdateToNextState(eAddIngredientState.BACK_TO_IDLE);
    }

    protected override void OnAddAnimationEnded()
    {
        IsAddingCompleted = true;
        m_OnAddAnimationEnded?.Invoke();
        UpdateToNextState(eAddIngredientState.IDLE);
    }
}
