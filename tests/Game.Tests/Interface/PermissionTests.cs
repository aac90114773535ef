/*
 * Checks what a button does when its action depends on a system permission. One test counts the
 * calls of the action for each permission status; the other sends touches to the button by hand
 * and compares what an observer hears. Neither runs a frame, so everything expected has to happen
 * within the calls themselves.
 */
using Corvel.Permissions;
using Corvel.QZB;
using Corvel.TouchInput;

namespace Corvel.Game.Tests.Interface;

public sealed class PermissionTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(PermissionStatusType.Granted, 1)]
    [InlineData(PermissionStatusType.Denied, 1)] // the doing itself says what is missing
    [InlineData(PermissionStatusType.Unknown, 0)] // a grown-up is asked first
    [InlineData(PermissionStatusType.Restricted, 0)]
    public void A_button_works_at_once_when_the_system_has_nothing_to_ask(PermissionStatusType status, int expected)
    {
        // Counts calls instead of setting a flag, so an action done twice would fail too.
        int done = 0;
        new PermissionsAgeGateBuilder(() => done++, null, PermissionMediaType.Photo).TryGetPermissions(status);
        Assert.Equal(expected, done);
    }

    [Theory]
    [InlineData(true, AgeGatePermissionsUIButton.eCallback.ON_BUTTON_FIRE)]
    [InlineData(true, AgeGatePermissionsUIButton.eCallback.ON_BUTTON_UP)]
    [InlineData(false, AgeGatePermissionsUIButton.eCallback.ON_BUTTON_FIRE)]
    public void A_button_that_needs_a_permission_does_each_thing_once(bool asks, AgeGatePermissionsUIButton.eCallback moment)
    {
        var button = new SceneObject("Button").Add<AgeGatePermissionsUIButton>();
        button.m_ActiveForGoogle = asks;
        button.m_MethodToActivateAgeGate = moment;
        button.m_DisabledOverlay = new SceneObject("Overlay").Add<MeshPainter>();
        var ears = new SceneObject("Ears").Add<Ears>();
        button.RegisterObserver(ears);
        button.OnButtonUp();
        button.OnButtonFire();
        // Exactly one notice for each touch, in the order of the calls, whichever moment is set to
        // bring up the gate.
        Assert.Equal([ButtonComponentState.ButtonUp, ButtonComponentState.ButtonFire], ears.Heard);
        button.ToggleButtonActive(false);
        // A button switched off refuses the press and shows its overlay.
        Assert.Equal((false, true), (button.OnButtonDown(), button.m_DisabledOverlay.Enabled));
    }
}
