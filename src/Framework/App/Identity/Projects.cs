/*
 * Gathers what identifies a project and its build. CorvelProjectSettings looks up the settings
 * asset on each read and gives null without a settings instance. UniqueProjectIdentifier loads its
 * asset from a fixed path and answers with empty text when there is none.
 */
using Corvel.Initialization;

namespace Corvel.Projects;

public interface IProjectSettings
{
    string? ProjectShortCode { get; }
}

[Authored]
public sealed class ProjectSettings : IProjectSettings
{
    [Authored]
    string _projectShortCode = "";
    public string? ProjectShortCode
    {
        get => _projectShortCode;
        // Keeps the authored field free of null.
        set => _projectShortCode = value ?? "";
    }
}

public static class CorvelProjectSettings
{
    public static IProjectSettings? Settings => FrameworkSettings.Instance?.Get<ProjectSettingsAsset>();
    public static string? ProjectShortCode => Settings?.ProjectShortCode;
}

/// <summary>The shop or channel this build is made for.</summary>
public sealed class UniqueProjectIdentifier : DataAsset
{
    [Authored]
    string? _uniqueIdentifier;
    public string Identifier => _uniqueIdentifier ?? "";
    public static string GlobalIdentifier =>
        Assets.ByPath<UniqueProjectIdentifier>("ProjectNaming/UniqueProjectIdentifier")?.Identifier ?? "";
}
