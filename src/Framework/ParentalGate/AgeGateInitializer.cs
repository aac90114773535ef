/*
 * Loads the gate settings once at startup and keeps them in a static property, which an AgeGate
 * reads when it wakes. Later updates go out through the static ConfigurationUpdated event; a
 * configuration of another type is passed on as null, which AgeGate ignores.
 */
using Corvel.Configurations;
using Corvel.Initialization;
using Corvel.UI;

namespace Corvel.AgeGates;

/// <summary>Has the settings of the gates before one can open, and passes on later ones.</summary>
public sealed class AgeGateInitializer : ModuleInitializer
{
    const string ResourcePath = "AgeGate";

    public static event Action<AgeGateConfiguration?>? ConfigurationUpdated;
    public static AgeGateConfiguration? Configuration { get; private set; }

    public override bool IsModuleInitialized => Configuration != null;

    protected override void InitializeModule()
    {
        // Set before Succeed, so the module does not report success while Configuration is still
        // null.
        Configuration = CUIInitializer.Load<AgeGateConfiguration>(ResourcePath);
        Configuration.Updated += OnConfigurationUpdated;
        Succeed();
    }

    static void OnConfigurationUpdated(DynamicConfiguration configuration) =>
        ConfigurationUpdated?.Invoke(configuration as AgeGateConfiguration);
}
