/*
 * Looks up the project settings on every read; without a settings instance both answers are null.
 */
using Corvel.Initialization;

namespace Corvel.Projects;

public static class CorvelProjectSettings
{
    public static IProjectSettings? Settings => FrameworkSettings.Instance?.Get<ProjectSettingsAsset>();
    public static string? ProjectShortCode => Settings?.ProjectShortCode;
}
