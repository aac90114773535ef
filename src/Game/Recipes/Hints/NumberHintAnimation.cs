namespace Corvel.QZB;

/// <summary>The marks of the timer's dial.</summary>
public class NumberHintAnimation : Component
{
    public delegate void OnAnimCompleted();
    public const float PUNCH_AMOUNT = 1;
    const float PunchSeconds = 0.6f;

    public OnAnimCompleted? m_OnNumberAnimationOver;
    public List<SceneObject> m_Numbers = [];
    public SceneObject? m_Sparkles;
    public Vector3 m_FifteenDegreesPosition = new(124, 103, -1);
    public Vector3 m_FortyFiveDegreesPosition = new(-124, 103, -1);
    public Vector3 m_ThirtyDegreesPosition = new(0, 0, -1);
    public Vector3 m_SixtyDegreesPosition = new(0, 244, -1);

    protected override void OnStart() => HideItems();

    protected override void OnDestroyed() => m_Numbers = [];

    public void HideItems()
    {
        foreach (var number in m_Numbers)
            number.Live?.Active = false;
        m_Sparkles.Live?.Active = false;
    }

    public void ShowAnimation(float number, bool activate)
    {
        (int Mark, Vector3 At)? place = (int)number switch
        {
            90 => (0, m_FifteenDegreesPosition),
            180 => (1, m_ThirtyDegreesPosition),
            270 => (2, m_FortyFiveDegreesPosition),
            360 => (3, m_SixtyDegreesPosition),
            _ => null,
        };
        if (place is { } p)
        {
            if (p.Mark < m_Numbers.Count)
                m_Numbers[p.Mark].Active = activate;
            m_Sparkles.Live?.Transform.LocalPosition = p.At;
        }
        m_Sparkles.Live?.Active = activate;
        PunchScale(PunchSeconds);
    }

    public void PunchScale(float duration)
    {
        if (m_Sparkles != null)
            Tweens
                .PunchScale(m_Sparkles.Transform, new Vector3(PUNCH_AMOUNT, PUNCH_AMOUNT), duration)
                .Ease(Ease.Linear)
                .With(this)
                .Done(OnNumberAnimationCompleted);
    }

    public void OnNumberAnimationCompleted()
    {
        m_OnNumberAnimationOver?.Invoke();
        HideItems();
    }
}
