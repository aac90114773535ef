/*
 * Passes one chosen moment of the button, fire or release, through PermissionsAgeGateBuilder, and
 * lets the other run its base action directly.
 */
using Corvel.Permissions;

namespace Corvel.QZB;

/// <summary>A button whose doing needs a permission of the system.</summary>
public class AgeGatePermissionsUIButton : UIButton
{
    public enum eCallback
    {
        ON_BUTTON_FIRE,
        ON_BUTTON_UP,
    }

    public PermissionMediaType m_PermissionType;
    public eCallback m_MethodToActivateAgeGate;
    public bool m_ActiveForIOS = true;
    public bool m_ActiveForGoogle;
    public bool m_ActiveForAmazon;

    /// <summary>Lies over the button while it does nothing.</summary>
    public Renderer? m_DisabledOverlay;

    bool IsActiveOnPlatform => m_ActiveForGoogle;

    public override void OnButtonFire() => AskFirst(eCallback.ON_BUTTON_FIRE, base.OnButtonFire);

    public override void OnButtonUp() => AskFirst(eCallback.ON_BUTTON_UP, base.OnButtonUp);

    void AskFirst(eCallback moment, Action act)
    {
        // With ON_BUTTON_UP chosen, the release waits for the builder while firing acts at once.
        // The failure callback is null, so a failed gate simply leaves the base action undone.
        if (IsActiveOnPlatform && m_MethodToActivateAgeGate == moment)
            new PermissionsAgeGateBuilder(act, null, m_PermissionType).TryGetPermissions();
        else
            act();
    }

    public void ToggleButtonActive(bool active)
    {
        // Button and overlay are set together so that they stay opposite.
        SetEnabled(active);
        m_DisabledOverlay.Live?.Enabled = !active;
    }
}
