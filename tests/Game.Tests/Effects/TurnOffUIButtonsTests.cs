/*
 * Shows that TurnOffUIButtons switches the object in Disable on again within two frames when no
 * touch is sent, with a TestHost running the frames.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Effects;

public sealed class TurnOffUIButtonsTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Buttons_come_back_when_no_finger_ices()
    {
        var buttons = new SceneObject("Buttons") { Active = false };
        new SceneObject("Switch").Add<TurnOffUIButtons>().Disable = buttons;
        host.Frames(2);
        Assert.True(buttons.Active);
    }
}
