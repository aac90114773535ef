/*
 * Carries the prefab that CUIModuleInitializer copies; null means that none is made.
 */
using Corvel.Initialization;

namespace Corvel.UI;

public sealed class CUIModuleSettings : ModuleSettings
{
    [Authored]
    SceneObject? _defaultEventSystemPrefab;
    public SceneObject? DefaultEventSystemPrefab => _defaultEventSystemPrefab;
}
