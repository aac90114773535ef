/*
 * Keeps the metadata of the project's modules in one shared asset and finds an entry by module
 * name.
 */
using Corvel.Attributes;

namespace Corvel.Projects;

[ResourcePath("Metadata/ProjectMetadata")]
public sealed class ProjectMetadata : ScriptableSingleton<ProjectMetadata>
{
    [Authored]
    ModuleMetadata?[]? _modulesMetadata;
    public ModuleMetadata?[]? ModulesMetadata
    {
        get => _modulesMetadata;
        set => _modulesMetadata = value;
    }

    public ModuleMetadata? GetModuleMetadata(string module)
    {
        ArgumentException.ThrowIfNullOrEmpty(module);
        // Null entries are skipped and the first match wins; no list or no match gives null.
        return _modulesMetadata?.FirstOrDefault(m => m is not null && m.Name.Equals(module, StringComparison.OrdinalIgnoreCase));
    }
}
