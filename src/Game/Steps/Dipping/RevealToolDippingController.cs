/*
 * Adapts the dip to a tool that is dipped again and again and used in between. HandleTouchEvent
 * turns the phases into calls on Carrying, DipIn aims the tip and not the origin at the bowl, and
 * DIP_IN and DIP_OUT tell the tool when to clip its picture. After a dip the state returns to
 * IDLE, ready for the next.
 */
namespace Corvel.QZB;

/// <summary>Dips a spreading tool. The tool passes it the fingers; its place of rest is that of the scene, wherever the child lets go.</summary>
public class RevealToolDippingController : DippingController
{
    public static readonly Vector3 BOWL_OFFSET_TO_BOTTOM = new(0, -45);

    public Vector3 m_BowlOffsetToBottom = BOWL_OFFSET_TO_BOTTOM;

    /// <summary>What has to get wet.</summary>
    public Transform? m_ToolTipAnchor;
    bool m_DippingEnabled;

    public bool DippingEnabled
    {
        get => m_DippingEnabled;
        set => m_DippingEnabled = value;
    }

    public void ReparentHintTransform(Transform? parent, Vector3 position)
    {
        if (m_Hint == null || parent == null)
            return;
        var hint = m_Hint.Transform;
        hint.Owner.MoveUnder(parent.Owner);
        hint.Position = position;
        hint.LocalEuler = default;
        hint.LocalScale = Vector3.One;
    }

    public void SetInitialValues(Transform? anchor)
    {
        if (anchor == null)
            return;
        // Only X and Y come from the anchor, since InitialPosition keeps the part's depth.
        InitialPosition = anchor.Position;
        Carrying.HomeAngles = anchor.LocalEuler;
    }

    public void HandleTouchEvent(FingerPhase phase)
    {
        if (phase == FingerPhase.Began)
            OnValidTouchBegan();
        else if (phase == FingerPhase.Moved)
            Carrying.Follow();
        else if (phase is FingerPhase.Ended or FingerPhase.Canceled)
            Carrying.LetGo();
    }

    public override bool TryFindWay(out Vector3 from, out Vector3 to) =>
        base.TryFindWay(out from, out to) && Get<DipAndRevealTool>() is not { IsDipped: true };

    protected override void DipIn()
    {
        // Sent before the glide, so the clipping is on when the tool goes down; DIP_OUT follows
        // only after the rise.
        NotifyObservers(eDippingState.DIP_IN);
        if (m_Bowl == null || m_ObjectTransform == null)
        {
            base.DipIn();
            return;
        }
        TakeAnchorDepth();
        var target = (m_Bowl.Transform.Position + m_BowlOffsetToBottom).WithZ(m_ObjectTransform.Position.Z);
        // Shifts the goal by the way from tip to origin. With the bowl at (100, 0), the offset (0,
        // -45) and the tip 60 below the origin, the origin goes to (100, 15) and the tip to (100,
        // -45).
        if (m_ToolTipAnchor != null)
            target += (m_ObjectTransform.Position - m_ToolTipAnchor.Position) with { Z = 0 };
        Glide(target, OnDipInCompleted);
    }

    protected override void OnDipOutCompleted(SceneObject moved)
    {
        NotifyObservers(eDippingState.DIP_OUT);
        base.OnDipOutCompleted(moved);
    }

    /// <summary>While it spreads, it stays where the child leaves it.</summary>
    protected override void MoveToDropAnchor()
    {
        if (m_DippingEnabled)
            base.MoveToDropAnchor();
        else
            Rest();
    }

    protected override void OnDippingSequenceCompleted() => EndSequence(eDippingState.IDLE);
}
