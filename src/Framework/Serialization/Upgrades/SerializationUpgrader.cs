using Corvel.Extensions;

namespace Corvel.Serialization;

/// <summary>Runs every upgrade of stored data once after the app has got a higher version.</summary>
public sealed class SerializationUpgrader
{
    static readonly IReadOnlyList<ISerializationUpgrade> s_upgrades = FindUpgrades();

    /// <summary>True when there was nothing to do or every upgrade succeeded.</summary>
    public bool TryUpgrade()
    {
        var app = SerializationVersionInfo.AppVersion;
        if (SerializationVersionInfo.InstallVersion is { } installed && installed.CompareTo(app) >= 0)
        {
            SerializationVersionInfo.InstallVersion = app;
            return true;
        }
        bool succeeded = true;
        foreach (var upgrade in s_upgrades)
            succeeded &= upgrade.TryUpgrade();
        SerializationVersionInfo.InstallVersion = SerializationVersionInfo.AppVersion;
        return succeeded;
    }

    static List<ISerializationUpgrade> FindUpgrades() =>
        [
            .. AppDomain
                .CurrentDomain.GetInterfaceImplementations<ISerializationUpgrade>()
                .Select(type => (ISerializationUpgrade)Activator.CreateInstance(type)!),
        ];
}
