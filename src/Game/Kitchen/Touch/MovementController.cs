using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>Lifts what is held and sees to it that it ends up somewhere: where it belongs or where it was.</summary>
public abstract class MovementController : SubjectObserver
{
    public const float DRAG_Z_OFFSET = -20;
    public const float ANIMATION_TIME = 0.3f;
    public const float ANIMATION_DISTANCE = 400;

    [Authored]
    TouchController? m_TouchController;

    public BoxShape? m_DragTargetCollider;
    public float m_AnimationTime = ANIMATION_TIME;
    protected Vector3 m_InitialTouchControllerPosition;
    protected InterpolationAnimation? m_CurrentAnimation;
    protected bool m_DraggedToZone;
    bool _isGoingHome;

    public TouchController? TouchController
    {
        get => m_TouchController;
        set
        {
            m_TouchController.Live?.UnregisterObserver(this);
            m_TouchController = value;
            value.Live?.RegisterObserver(this);
        }
    }
    public virtual bool IsActive
    {
        set { m_TouchController.Live?.IsActive = value; }
    }
    protected Transform Held => m_TouchController!.Transform;

    protected override void OnStart()
    {
        base.OnStart();
        m_TouchController.Live?.RegisterObserver(this);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not QZB.TouchController || argument is not TouchableComponentState state)
            return;
        if (state == TouchableComponentState.TouchBegan)
            OnTouchBegan();
        else if (state == TouchableComponentState.TouchMoved)
            OnTouchMoved();
        else if (state == TouchableComponentState.TouchEnded)
            OnTouchEnded();
    }

    protected virtual void OnTouchBegan()
    {
        if (_isGoingHome)
            m_CurrentAnimation.Live?.StopAnimation(false); // a hasty child takes it again on its way
        else
            m_InitialTouchControllerPosition = Held.Position;
        _isGoingHome = false;
        Held.Position += new Vector3(0, 0, DRAG_Z_OFFSET);
    }

    protected virtual void OnTouchMoved()
    {
        if (IsInDraggingZone())
            OnDraggedInsideZone(true);
    }

    protected virtual void OnTouchEnded()
    {
        if (
            IsInDraggingZone()
            || m_DragTargetCollider != null && DropZones.Takes(m_DragTargetCollider, Held.Position, m_TouchController!.IsTapped)
        )
            OnDraggedInsideZone(false);
        else
            OnDraggedOutsideZone();
    }

    protected virtual bool IsInDraggingZone() =>
        m_DragTargetCollider != null
        && m_DragTargetCollider.Bounds.Contains(Held.Position with { Z = m_DragTargetCollider.Transform.Position.Z });

    protected virtual void OnDraggedInsideZone(bool cancelTouches) => m_DraggedToZone = true;

    protected virtual void OnDraggedOutsideZone()
    {
        if (!m_DraggedToZone)
            MoveBackToAnchor(m_InitialTouchControllerPosition);
    }

    public virtual void MoveToAnchor(Vector3 target, bool cancelTouches)
    {
        IsActive = false;
        if (cancelTouches)
            TouchManager.Instance.CancelAllTouches();
        Glide(target, OnMovedToAnchor);
    }

    protected virtual void OnMovedToAnchor(SceneObject moved) => m_DraggedToZone = false;

    public virtual void MoveBackToAnchor(Vector3 target)
    {
        _isGoingHome = true;
        Glide(target, OnMovedBackToAnchor);
    }

    protected virtual void OnMovedBackToAnchor(SceneObject moved) => _isGoingHome = false;

    void Glide(Vector3 target, InterpolationCompleteDelegate done)
    {
        m_CurrentAnimation = Moves.Glide(
            Held.Owner,
            target,
            Held.Euler,
            Held.LocalScale,
            Vector3.Distance(Held.Position, target) * m_AnimationTime / ANIMATION_DISTANCE,
            done
        );
    }
}
