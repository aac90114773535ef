/*
 * Holds the project's short code; a null that is assigned is stored as empty text.
 */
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
        set => _projectShortCode = value ?? "";
    }
}
