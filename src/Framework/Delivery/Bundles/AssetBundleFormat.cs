namespace Corvel.Downloads;

public enum AssetBundleFormat
{
    Unknown,
    Engine10To25,
    Engine26To34,
    Engine35To40,
    Engine41To46,
    Engine50To52,
    Engine53AndAbove,
}
