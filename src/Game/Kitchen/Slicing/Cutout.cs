/*
 * Lets a cutter be pushed onto a slice of fruit and slide back by itself. The controller steps
 * through its states: Init stores both anchors, Reset starts the drag, a HitTarget notice puts the
 * tool on the fruit and starts the way back, and arrival there ends in IDLE. Observers are told at
 * the hit and at the return. The fruit and the tool do not call the controller; they offer the
 * change of picture, the sound and the hint.
 */
namespace Corvel.QZB;

/// <summary>A slice of fruit that gets the shape of a cutter.</summary>
public class CuttableFruit : RecipeItem
{
    public CorvelSprite? m_Sprite;
    public string m_SpriteIdCut = "";
    public string m_SpriteIdUncut = "";
    public BoxShape? m_CutoutAnchor;
    public SoundClip? m_CutShapeSFX;

    [Authored]
    string _cutter = "";

    public BoxShape? CutoutAnchor => m_CutoutAnchor;

    /// <summary>The cutter that makes its shape.</summary>
    public string Cutter => _cutter;

    void Show(string look) => m_Sprite.Live?.SwitchSprite(look);

    public override void Reset()
    {
        base.Reset();
        Show(m_SpriteIdUncut);
    }

    public void CutShape()
    {
        Show(m_SpriteIdCut);
        if (m_CutShapeSFX != null)
            AudioManager.Instance?.PlaySFX(m_CutShapeSFX);
    }
}

public class CutAndCutoutTool : RecipeItem
{
    public TouchController? m_TouchController;
    public HintAnimation? m_Hint;

    [Authored]
    CorvelSprite? _picture;

    public TouchController? TouchController => m_TouchController;

    public void Become(string cutter)
    {
        // An empty name, which is what a fruit's Cutter holds unless one is authored, leaves the
        // picture as it is.
        if (_picture != null && cutter.Length > 0)
            _picture.SwitchSprite(cutter);
    }

    public void ToggleHint(bool isActive)
    {
        if (m_Hint == null)
            return;
        if (isActive)
        {
            // The owner is switched on before the animation starts and off only after it stops, so
            // the animation does not run on an inactive object.
            m_Hint.Owner.Active = true;
            m_Hint.StartAnimation();
            return;
        }
        m_Hint.StopAnimation();
        m_Hint.Owner.Active = false;
    }
}

/// <summary>The child pushes the cutter onto the fruit; it goes back by itself.</summary>
public class CutAndCutoutMovementController : MovementController
{
    public enum eMovementState
    {
        IDLE,
        DRAG_TO_CUTOUT_ANCHOR,
        MOVE_BACK_TO_INITIAL_ANCHOR,
    }

    public enum eTouchControllerEvent
    {
        DRAGGED_TO_CUTOUT_ANCHOR,
        MOVED_BACK_TO_INITIAL_ANCHOR,
    }

    public const float HIT_TARGET_THRESHOLD = 0.8f;
    const float AnyWay = 180;
    /// <summary>
    /// Boxed once, so that each notification passes the same object instead of boxing the enum
    /// again.
    /// </summary>
    static readonly object s_dragged = eTouchControllerEvent.DRAGGED_TO_CUTOUT_ANCHOR;
    static readonly object s_back = eTouchControllerEvent.MOVED_BACK_TO_INITIAL_ANCHOR;

    eMovementState m_MovementState;
    Vector3 m_CutoutAnchor;
    Vector3 m_IdleAnchor;

    public eMovementState MovementState
    {
        get => m_MovementState;
        // Setting a state also carries it out, even if it is the present one: setting the drag
        // state again sets up the drag anew.
        set
        {
            m_MovementState = value;
            UpdateMovementState();
        }
    }

    /// <summary>
    /// Keeps positions, not transforms, so Init has to run before Reset, and again if an anchor
    /// moves.
    /// </summary>
    public virtual void Init(BoxShape cutoutAnchor, Transform idleAnchor) =>
        (m_CutoutAnchor, m_IdleAnchor) = (cutoutAnchor.Transform.Position, idleAnchor.Position);

    public virtual void Reset() => MovementState = eMovementState.DRAG_TO_CUTOUT_ANCHOR;

    protected virtual void UpdateMovementState()
    {
        if (m_MovementState == eMovementState.IDLE)
            IsActive = false;
        else if (m_MovementState == eMovementState.MOVE_BACK_TO_INITIAL_ANCHOR)
            MoveToAnchor(m_IdleAnchor, false);
        else if (TouchController is { } touch)
        {
            IsActive = true;
            // Chosen first, because the limits below are set only if the current behaviour is a
            // DragLimitedBehaviour.
            touch.TouchBehaviourType = TouchController.eTouchBehaviour.DragLimited;
            if (touch.TouchBehaviour is DragLimitedBehaviour push)
                (push.HitTargetThreshold, push.IsDraggable, push.Angle, push.HitOnLeaveAngle, push.TargetPosition) = (
                    HIT_TARGET_THRESHOLD,
                    true,
                    AnyWay,
                    true,
                    m_CutoutAnchor
                );
        }
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        // The state is checked so that a further hit on the way back does not count as a second
        // cut.
        if (argument is not DragLimitedBehaviour.eDragEvent.HitTarget || m_MovementState != eMovementState.DRAG_TO_CUTOUT_ANCHOR)
            return;
        Held.Position = m_CutoutAnchor.WithZ(Held.Position.Z); // the last bit goes by itself, so that the shape lies under the cutter
        // Observers still see the drag state here. A state that one of them sets is replaced by
        // the next line.
        NotifyObservers(s_dragged);
        MovementState = eMovementState.MOVE_BACK_TO_INITIAL_ANCHOR;
    }

    protected override void OnMovedToAnchor(SceneObject moved)
    {
        if (m_MovementState == eMovementState.MOVE_BACK_TO_INITIAL_ANCHOR)
        {
            // Told before the state becomes IDLE, so a handler that starts a new push at once
            // would have it ended by the next line.
            NotifyObservers(s_back);
            MovementState = eMovementState.IDLE;
        }
        base.OnMovedToAnchor(moved);
    }
}
