namespace Corvel.QZB;

/// <summary>A button on a thing of a tray; a mark shows while it is pressed.</summary>
public class UIButtonTray : UIButton
{
    [Authored]
    SceneObject? m_Hint;

    public SceneObject? m_ToBeDisplayed;
    BoxShape? m_Collider;

    protected override void OnStart()
    {
        base.OnStart();
        if (m_Hint == null)
            m_Hint = GetInChildren<CorvelSprite>(true)?.Owner;
        if (m_ToBeDisplayed == null)
            m_ToBeDisplayed = Owner.Parent;
        m_Collider = Get<BoxShape>();
        if (m_Collider != null && m_ToBeDisplayed?.GetInParents<BoxShape>(true) is { } card)
        {
            m_Collider.Size = card.Size with { Z = 1 };
            m_Collider.Center = default;
        }
        Mark(false);
    }

    void Mark(bool isPressed) => m_Hint.Live?.Active = isPressed;

    public override bool OnButtonDown()
    {
        bool isAccepted = base.OnButtonDown();
        if (isAccepted)
            Mark(true);
        return isAccepted;
    }

    public override void OnButtonUp()
    {
        Mark(false);
        base.OnButtonUp();
    }

    public override void OnButtonFire()
    {
        Mark(false);
        base.OnButtonFire();
    }

    public override void OnButtonCancel()
    {
        Mark(false);
        base.OnButtonCancel();
    }
}
