/*
 * Offers the authored project settings as a settings module; without them the code is null.
 */
using Corvel.Initialization;

namespace Corvel.Projects;

public sealed class ProjectSettingsAsset : ModuleSettings, IProjectSettings
{
    [Authored]
    ProjectSettings? _settings = new();
    public string? ProjectShortCode => _settings?.ProjectShortCode;
}
