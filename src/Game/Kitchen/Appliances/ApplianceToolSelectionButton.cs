namespace Corvel.QZB;

/// <summary>Shows the next tool; a tap takes it.</summary>
public class ApplianceToolSelectionButton : UIButton
{
    string m_ApplianceName = "";
    public List<SceneObject> m_ButtonVisuals = [];

    public string ApplianceName => m_ApplianceName;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_ApplianceName.Length == 0)
            HideAllVisuals(); // it may have been told before it was first shown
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
