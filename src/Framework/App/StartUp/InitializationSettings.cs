/*
 * Holds the authored screen for InitializationInitializer, or null when there is none.
 */
namespace Corvel.Initialization;

public sealed class InitializationSettings : ModuleSettings
{
    [Authored]
    InitializationScreen? _initializationScreen;
    public InitializationScreen? InitializationScreen => _initializationScreen;
}
