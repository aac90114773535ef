namespace Corvel.AssetDelivery.Configuration;

/// <summary>When an asset pack comes.</summary>
public enum BundleMode
{
    DoNotPackage,
    InstallTime,
    FastFollow,
    OnDemand,
}
