/*
 * Copies the prefab from the settings and registers the controller found on the copy with
 * InputSystemHandler as the default. Success is reported in each case: without a prefab nothing is
 * made, and without a controller the copy stays unregistered.
 */
using Corvel.Initialization;

namespace Corvel.UI;

/// <summary>Makes the event system that serves all screens without one of their own.</summary>
public sealed class CUIModuleInitializer : ModuleInitializer<CUIModuleSettings>
{
    IInputSystemController? _defaultEventSystemController;

    public override bool IsModuleInitialized => true;

    protected override void InitializeModule()
    {
        if (Settings?.DefaultEventSystemPrefab is { } template)
        {
            var made = Copy(template);
            made.Name = template.Name;
            made.Keep();
            _defaultEventSystemController = made.Get<IInputSystemController>();
            if (_defaultEventSystemController is not null)
                InputSystemHandler.RegisterDefaultSystem(_defaultEventSystemController);
        }
        Succeed();
    }
}
