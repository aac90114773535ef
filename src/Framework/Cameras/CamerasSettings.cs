/*
 * Holds the authored overlay objects and the switch that decides whether CamerasInitializer
 * creates them.
 */
using Corvel.Initialization;

namespace Corvel.Cameras;

public sealed class CamerasSettings : ModuleSettings
{
    [Authored]
    bool _isOverlayEnabled = true;

    [Authored]
    SceneObject?[] _overlays = [];
    public bool IsOverlayEnabled => _isOverlayEnabled;
    public SceneObject?[] Overlays => _overlays;
}
