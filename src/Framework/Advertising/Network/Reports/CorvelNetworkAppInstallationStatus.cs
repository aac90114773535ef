/*
 * Carries the install and uninstall values of the apps between DeviceStore and the saved game as
 * one text, such as A_x_y;B_x_y. Load writes the stored values into the saved game, Add gathers
 * new entries in memory, and Save stores what Add gathered, not what Load read.
 */
namespace Corvel.CorvelNetwork;

/// <summary>Keeps the dates of all games beyond the saved game, and brings them back into a new one.</summary>
public static class CorvelNetworkAppInstallationStatus
{
    public const string SaveKey = "DATE_INSTALL_PROXY_UNINSTALL_PROXY";

    static string m_AppsInstallationStatus = "";

    internal static (string Install, string Uninstall) KeysOf(string app) => ($"DATE_{app}_INSTALL_PROXY", $"DATE_{app}_UNINSTALL_PROXY");

    public static void Load()
    {
        foreach (string entry in (DeviceStore.Get(SaveKey) ?? "").Split(';'))
        {
            // An entry with fewer than three parts is skipped, as is the single empty one from an
            // empty store. An underscore within a name or value would shift the parts.
            if (entry.Split('_') is not [var app, var install, var uninstall, ..])
                continue;
            var keys = KeysOf(app);
            Saving.SaveManager.Instance.Save(keys.Install, install);
            Saving.SaveManager.Instance.Save(keys.Uninstall, uninstall);
        }
    }

    public static void Add(string appName, string installValue, string uninstallValue)
    {
        if (m_AppsInstallationStatus.Length > 0)
            m_AppsInstallationStatus += ";";
        m_AppsInstallationStatus += $"{appName}_{installValue}_{uninstallValue}";
    }

    public static void Save() => DeviceStore.Set(SaveKey, m_AppsInstallationStatus);
}
