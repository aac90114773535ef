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

    protected override void OnWake()
    {
        base.OnWake();
        TouchHandler?.IsForAnother = IsOnWaitingThing;
    }

    /// <summary>A press anywhere pours, but whoever reaches for the next thing does not mean this one.</summary>
    static bool IsOnWaitingThing(TouchEvent evt) =>
        SceneObject.FindAll<IngredientObject>().Exists(thing => thing.IsWaitingAt(TouchPoints.Of(evt)));

    /// <summary>Pours at once, also under a finger that stays.</summary>
    public override bool OnButtonDown()
    {
        bool isTaken = base.OnButtonDown();
        if (isTaken)
            Pour();
        return isTaken;
    }

    public override void OnButtonFire()
    {
        base.OnButtonFire();
        Pour();
    }

    void Pour()
    {
        if (m_PouringTilt is not { IsDestroyed: false, IsActive: true, PouringItem: { } item } || item.IsPouring())
            return;
        m_ButtonFired = true;
        item.BeginPouring();
    }
}
