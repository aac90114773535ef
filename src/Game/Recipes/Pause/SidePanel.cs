using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>A panel that slides between its open and its closed place.</summary>
public class SidePanel : SubjectObserver
{
    public enum eState
    {
        OPENING,
        OPENED,
        CLOSING,
        CLOSED,
        HIDDING,
        HIDDEN,
    }

    public UIButton? m_OpenButton;
    public UIButton? m_TouchBlocker;
    public Vector2 m_ClosedPosition;
    public Vector2 m_OpenedPosition;
    public Vector3 m_HiddenPosition;
    public float m_TransitionDuration = 0.4f;
    protected eState m_State = eState.CLOSED;
    InterpolationAnimation? m_Animation;

    public eState State => m_State;

    protected override void OnWake() => ShowBlocker(false);

    void ShowBlocker(bool visible) => m_TouchBlocker.Live?.Owner.Active = visible;

    public virtual void Open() => GoTo(eState.OPENED, eState.CLOSED);

    public virtual void Close() => GoTo(eState.CLOSED, eState.OPENED);

    public void Hide() => GoTo(eState.HIDDEN, eState.CLOSED);

    void GoTo(eState wanted, eState from)
    {
        if (m_State == wanted)
            return;
        m_State = from;
        TogglePanel(wanted);
    }

    public void Toggle() => TogglePanel(m_State == eState.CLOSED ? eState.OPENED : eState.CLOSED);

    void TogglePanel(eState toState)
    {
        if (m_State is eState.OPENING or eState.CLOSING or eState.HIDDING)
            return;
        DestroyNow(m_Animation);
        if (toState == eState.HIDDEN)
        {
            m_State = eState.HIDDING;
            OnPreHide();
            Slide(new Vector2(m_HiddenPosition.X, m_HiddenPosition.Y), HideAnimationEnded);
        }
        else if (toState == eState.CLOSED)
        {
            m_State = eState.CLOSING;
            Slide(m_ClosedPosition, CloseAnimationEnded);
        }
        else
        {
            m_State = eState.OPENING;
            OnPreOpen();
            Slide(m_OpenedPosition, OpenAnimationEnded);
        }
    }

    void Slide(Vector2 to, InterpolationCompleteDelegate ended)
    {
        m_Animation = InterpolationAnimation.InterpolateObject(
            Owner,
            new Vector3(to.X, to.Y, Transform.LocalPosition.Z),
            Transform.LocalEuler,
            Transform.LocalScale,
            m_TransitionDuration,
            InterpolationEaseInOutType.Quad,
            ended
        );
        m_Animation.StartAnimation();
        ShowBlocker(true);
        EnableButtons(false);
    }

    void OpenAnimationEnded(SceneObject moved)
    {
        m_State = eState.OPENED;
        NotifyObservers(eState.OPENED);
        EnableButtons(true);
    }

    void CloseAnimationEnded(SceneObject moved)
    {
        ShowBlocker(false);
        EnableButtons(true);
        m_State = eState.CLOSED;
        NotifyObservers(eState.CLOSED);
        OnPostClose();
    }

    void HideAnimationEnded(SceneObject moved)
    {
        ShowBlocker(false);
        m_State = eState.HIDDEN;
        NotifyObservers(eState.HIDDEN);
    }

    public void EnableButtons(bool enabled)
    {
        foreach (var subject in SubjectsList)
            if (subject != null && subject.Get<Collider>() is { } collider)
                collider.Enabled = ReferenceEquals(subject, m_TouchBlocker) ? !enabled : enabled;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (
            m_OpenButton != null && m_OpenButton.IsFired(subject, argument)
            || m_TouchBlocker != null && m_TouchBlocker.IsFired(subject, argument)
        )
            Toggle();
    }

    protected virtual void OnPreOpen() { }

    protected virtual void OnPostClose() { }

    protected virtual void OnPreHide() { }
}
