namespace Corvel.Downloads.Manifest;

/// <summary>Names of telemetry events.</summary>
public enum ManifestErrors
{
    InternetNotAvailable,
    ServerManifestMissing,
    ServerMissingFile,
    ServerNotAvailable,
}
