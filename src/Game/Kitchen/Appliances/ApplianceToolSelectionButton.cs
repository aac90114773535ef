namespace Corvel.QZB;

/// <summary>Shows the next tool; a tap takes it.</summary>
public class ApplianceToolSelectionButton : UIButton
{
    const float SecondTap = 0.8f;

    string m_ApplianceName = "";
    public List<SceneObject> m_ButtonVisuals = [];
    float _tappedAt = float.NegativeInfinity;

    public string ApplianceName => m_ApplianceName;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_ApplianceName.Length == 0)
            HideAllVisuals(); // it may have been told before it was first shown
    }

    /// <summary>Small hands tap twice: the second tap would bring the first tool back.</summary>
    public override void OnButtonFire()
    {
        bool isSecond = Time.Now - _tappedAt < SecondTap;
        _tappedAt = Time.Now;
        if (isSecond)
            OnButtonCancel();
        else
            base.OnButtonFire();
    }

    public virtual void SetVisual(string gameObjectName)
    {
        m_ApplianceName = gameObjectName;
        foreach (var visual in m_ButtonVisuals)
            if (visual != null)
                visual.Active = visual.Name == gameObjectName;
    }

    public void HideAllVisuals()
    {
        foreach (var visual in m_ButtonVisuals)
            visual.Live?.Active = false;
    }
}
