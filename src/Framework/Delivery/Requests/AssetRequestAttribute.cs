namespace Corvel.Downloads.Requests;

/// <summary>The endings of the files that a kind of request fetches.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class AssetRequestAttribute(params string[] supportedExtensions) : Attribute
{
    public IReadOnlyList<string> SupportedExtensions { get; } = supportedExtensions;
}
