/*
 * Shifts m_Object while the button is held: an accepted press puts it at the offset place, and
 * release, cancel or fire puts it back. Both places are worked out in OnWake from where the object
 * stands then.
 */
namespace Corvel.QZB;

/// <summary>Its picture sinks while it is pressed.</summary>
public class OffSetUIButton : ActionUIButton
{
    public Transform? m_Object;
    public Vector3 m_OffSetPosition = new(0, -8);
    Vector3 m_InitialPosition;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_Object == null)
            return;
        m_InitialPosition = m_Object.LocalPosition;
        // From here on this is a place and no longer a distance: an object at (10, 20) with offset
        // (0, -8) gets (10, 12).
        m_OffSetPosition += m_InitialPosition;
    }

    void PlaceAt(Vector3 position) => m_Object.Live?.LocalPosition = position;

    public override bool OnButtonDown()
    {
        if (!base.OnButtonDown())
            return false;
        PlaceAt(m_OffSetPosition);
        return true;
    }

    public override void OnButtonUp()
    {
        PlaceAt(m_InitialPosition);
        base.OnButtonUp();
    }

    public override void OnButtonCancel()
    {
        PlaceAt(m_InitialPosition);
        base.OnButtonCancel();
    }

    public override void OnButtonFire()
    {
        base.OnButtonFire();
        PlaceAt(m_InitialPosition);
    }
}
