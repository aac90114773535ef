/*
 * Runs the ordinary fire handling first, then hands a non-empty ActionKey to the FlowManager,
 * additive or not as the authored scene mode says.
 */
namespace Corvel.UI.Components;

/// <summary>Leads on to another screen.</summary>
public class ActionUIButton : UIButton
{
    [Authored]
    SceneLoadMode _sceneMode = SceneLoadMode.Additive;

    public override void OnButtonFire()
    {
        base.OnButtonFire();
        if (!string.IsNullOrEmpty(ActionKey))
            Flow.FlowManager.Instance.TriggerAction(ActionKey, null, null, _sceneMode == SceneLoadMode.Additive);
    }
}
