/*
 * Shows and hides the corner panels of the cafeteria together with the network hub button. Show
 * also brings up the layout responses, and OnDestroyed takes the hub button away if Hide has not
 * done so.
 */
using Corvel.CorvelNetwork;
using Corvel.QZB.UI;

namespace Corvel.QZB;

/// <summary>The panels in the corners of the cafeteria.</summary>
public class MainMenuUIController : Observer
{
    public const string GO_TO_SETTINGS = "GO_TO_SETTINGS";
    public UIPanel? m_PanelTopLeft;
    public List<UIPanel> m_Panels = [];
    public List<CorvelNetworkLayoutResponse> m_CNLayoutResponses = [];

    public void Show()
    {
        // Skips panels that are destroyed or switched off, so an inactive one is not shown by
        // accident.
        foreach (var panel in m_Panels)
            if (panel is { IsDestroyed: false, IsActiveAndEnabled: true })
                panel.Show(true);
        CorvelNetworkHubButtonManager.Instance.ShowHubButton("MainMenu");
        foreach (var response in m_CNLayoutResponses)
            if (response is { IsDestroyed: false, IsActiveAndEnabled: true })
                response.Show();
    }

    public void Hide()
    {
        foreach (var panel in m_Panels)
            panel.Live?.Hide(true);
        CorvelNetworkHubButtonManager.Instance.RemoveCorvelNetworkHubButton(true);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Present with a null check allows for a manager that is already gone at teardown.
        CorvelNetworkHubButtonManager.Present?.RemoveCorvelNetworkHubButton(true);
    }
}
