/*
 * Presents the product's name, version and build number, and access to streaming assets, behind
 * one interface.
 */
namespace Corvel.Platforms;

public interface IApplicationService
{
    string Name { get; }
    string Revision { get; }
    IStreamingAssets StreamingAssets { get; }
    string Version { get; }
}

public sealed class ApplicationService : IApplicationService
{
    public string Name => App.ProductName;
    /// <summary>
    /// A negative build number is shown as "0", and the invariant culture keeps the digits alike on
    /// all systems.
    /// </summary>
    public string Revision => Math.Max(0, App.BuildNumber).ToString(System.Globalization.CultureInfo.InvariantCulture);
    public IStreamingAssets StreamingAssets { get; } = new GenericStreamingAssets();
    public string Version => App.Version;
}
