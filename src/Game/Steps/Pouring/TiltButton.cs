namespace Corvel.QZB;

/// <summary>Once pressed it stays pressed: the device may stand upright.</summary>
public class TiltButton : ActionUIButton
{
    PouringTilt? m_PouringTilt;
    bool m_ButtonFired;
    public PouringTilt PouringTilt
    {
        set => m_PouringTilt = value;
    }
    public bool ButtonFired => m_ButtonFired;

    public override void OnButtonFire()
    {
        base.OnButtonFire();
        if (m_PouringTilt is not { IsDestroyed: false, IsActive: true, PouringItem: { } item } || item.IsPouring())
            return;
        m_ButtonFired = true;
        item.BeginPouring();
    }
}
