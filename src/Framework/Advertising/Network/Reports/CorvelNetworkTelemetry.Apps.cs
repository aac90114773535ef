/*
 * Works out for one app which install and uninstall values to report, from the two saved dates and
 * whether it is on the device now. UpdateAppInstallationStatus records today when that state has
 * changed, sets both user properties and hands the values to
 * CorvelNetworkAppInstallationStatus.Add. The dates live in the saved game under the keys of
 * KeysOf.
 */
using System.Globalization;
using Corvel.Analytics;
using Corvel.Projects;
using Corvel.Saving;

namespace Corvel.CorvelNetwork;

/// <summary>Since when each of the maker's games is on the device, and since when it is gone.</summary>
public static partial class CorvelNetworkTelemetry
{
    const string NotInstalled = "NotInstalled";

    /// <summary>One of the two dates of a game, as it is saved.</summary>
    readonly struct AppDate(string key)
    {
        /// <summary>
        /// Text that is no date, such as NotInstalled or Installed brought back from the device
        /// store, counts as no date.
        /// </summary>
        readonly DateTime? _date = DateTime.TryParse(SaveManager.Instance.Load(key, ""), CultureInfo.InvariantCulture, out var found)
            ? found
            : null;

        public string Text => _date?.ToString(CorvelNetworkUser.DateFormat, CultureInfo.InvariantCulture) ?? "";

        /// <summary>None is earlier than any.</summary>
        public bool IsLaterThan(AppDate other) => (_date ?? DateTime.MinValue) > (other._date ?? DateTime.MinValue);

        public static string RecordToday(string key)
        {
            var today = Time.LocalNow.Date;
            SaveManager.Instance.Save(key, today.ToString(CultureInfo.InvariantCulture));
            return today.ToString(CorvelNetworkUser.DateFormat, CultureInfo.InvariantCulture);
        }
    }

    public static void UpdateAppInstallationStatus(string appName, bool isInstalled)
    {
        var (installKey, uninstallKey) = CorvelNetworkAppInstallationStatus.KeysOf(appName);
        var installed = new AppDate(installKey);
        var removed = new AppDate(uninstallKey);
        string install = installed.Text;
        string uninstall = removed.Text;
        if (!isInstalled)
        {
            if (install.Length == 0)
            {
                install = NotInstalled;
                uninstall = uninstall.Length > 0 ? uninstall : NotInstalled;
            }
            else if (installed.IsLaterThan(removed))
                uninstall = AppDate.RecordToday(uninstallKey);
        }
        else if (uninstall.Length == 0)
        {
            bool isThisGame = appName == CorvelProjectSettings.ProjectShortCode;
            // An app seen for the first time gets today as its install date. This game also gets a
            // new one on the first launch of a saved game, even if an older date was brought back.
            if (install.Length == 0 || isThisGame && SaveManager.Instance.IsFirstLaunch)
                install = AppDate.RecordToday(installKey);
            uninstall = isThisGame ? Unknown : "Installed";
        }
        else if (removed.IsLaterThan(installed))
            install = AppDate.RecordToday(installKey);
        // An app that came back after a removal has a new install date here but still reports the
        // old removal date beside it.
        CorvelTelemetry.SetUserProperty(installKey, install);
        CorvelTelemetry.SetUserProperty(uninstallKey, uninstall);
        CorvelNetworkAppInstallationStatus.Add(appName, install, uninstall);
    }
}
