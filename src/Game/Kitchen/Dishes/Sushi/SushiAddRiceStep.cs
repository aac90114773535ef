/*
 * Switches the tray on as the step begins; its end changes nothing.
 */
using Corvel.QZB.Steps;

namespace Corvel;

[Authored]
public class SushiAddRiceStep : IStep
{
    [Authored]
    SceneObject? _sushiTray;

    public void OnBegin() => _sushiTray.Live?.Active = true;

    public void OnEnd() { }
}
