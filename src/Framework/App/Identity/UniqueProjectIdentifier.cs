namespace Corvel.Projects;

/// <summary>The shop or channel this build is made for.</summary>
public sealed class UniqueProjectIdentifier : DataAsset
{
    [Authored]
    string? _uniqueIdentifier;
    public string Identifier => _uniqueIdentifier ?? "";
    public static string GlobalIdentifier =>
        Assets.ByPath<UniqueProjectIdentifier>("ProjectNaming/UniqueProjectIdentifier")?.Identifier ?? "";
}
