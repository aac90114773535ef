/*
 * Copies the target's position and rotation in each unpaused frame, as far as the flags allow.
 * Follow sets the flags and the target together; given null, it stops the copying and the object
 * stays where it is.
 */
namespace Corvel.QZB;

/// <summary>Goes where another thing goes.</summary>
public class AlignWithTarget : Component
{
    public bool m_ActiveAlign;
    public bool m_AlignRotation;
    public bool m_AlignPosition;
    public bool m_InvertRotation;
    public Transform? m_TargetToAlignTo;

    public void Follow(Transform? target)
    {
        m_ActiveAlign = target is not null;
        m_AlignRotation = true;
        m_AlignPosition = true;
        m_InvertRotation = true;
        m_TargetToAlignTo = target;
    }

    protected override void OnFrame()
    {
        if (!m_ActiveAlign || m_TargetToAlignTo == null || PauseManager.Instance.IsPaused)
            return;
        var turn = m_TargetToAlignTo.Rotation;
        // Inverted, a target turned 30 degrees one way turns this object 30 degrees the other way.
        if (m_AlignRotation)
            Transform.Rotation = m_InvertRotation ? turn.Inverse : turn;
        if (m_AlignPosition)
            Transform.Position = m_TargetToAlignTo.Position;
    }
}
