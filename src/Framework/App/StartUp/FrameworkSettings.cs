/*
 * Holds the authored module settings, which Get looks up by type.
 */
namespace Corvel.Initialization;

[Attributes.ResourcePath("Initialization/FrameworkSettings")]
public sealed class FrameworkSettings : ScriptableSingleton<FrameworkSettings>
{
    [Authored]
    ModuleSettings[] _settings = [];
    public ModuleSettings[] Settings => _settings;

    /// <summary>
    /// The first match in authored order wins, derived types included; null when there is none.
    /// </summary>
    public T? Get<T>()
        where T : ModuleSettings => _settings.OfType<T>().FirstOrDefault();
}
