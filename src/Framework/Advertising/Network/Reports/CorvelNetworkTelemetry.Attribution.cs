/*
 * Sends the attribution token to the network's server and reports what the server answers.
 * CorvelNetworkUser attaches PostAttributionTokenEvent to the arrival of a token; the request then
 * ends in OnRequestCompleted. That method sets the answer as user properties, marks the token as
 * sent and logs IdentifySource. The mark lies in the saved game, so a new saved game asks again.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using Corvel.Analytics;
using Corvel.Json;
using Corvel.Saving;
using Corvel.UserData;

namespace Corvel.CorvelNetwork;

/// <summary>Some stores tell which search led to the game: the network's server reads their token. Without a host nobody is asked.</summary>
public static partial class CorvelNetworkTelemetry
{
    const string AttributionSentKey = "AttributionTokenSent";
    const string AttributionPath = "v2/ios-search-ads-attribution";

    public static void PostAttributionTokenEvent(string token)
    {
        var settings = CorvelNetworkCrossPromotionSettings.Current;
        // Leaves before Record is touched if there is no host or an earlier answer was already
        // accepted.
        if (settings.AttributionHost.Length == 0 || SaveManager.Instance.Load(AttributionSentKey, false))
            return;
        string id = CorvelUserData.Instance.PrivateId;
        string project = Record.ProjectID ?? "";
        // The test project posts to the dev stage of the host, all others to live.
        string stage = project == settings.TestProjectCode ? "dev" : "live";
        string body = CorvelJson.JSONEncode(
            new Hashtable
            {
                ["token"] = token,
                ["is_dev"] = IsInternalDevice.ToString(),
                ["corvelID"] = id,
                ["projectID"] = project,
            }
        ) ?? "";
        Web.Send(
            "POST",
            string.Format(
                CultureInfo.InvariantCulture,
                "{0}?id={1}&app={2}",
                $"{settings.AttributionHost}{stage}/{AttributionPath}",
                id,
                project
            ),
            new() { ["Content-Type"] = "application/json" },
            Encoding.UTF8.GetBytes(body)
        ).Completed += OnRequestCompleted;
    }

    /// <summary>After a failure the next token tries again.</summary>
    public static void OnRequestCompleted(Operation operation)
    {
        var request = (WebRequest)operation;
        // Success alone is not enough: the text must also decode to a table. Otherwise the mark
        // stays unset and nothing is reported.
        if (request.State != WebState.Success || CorvelJson.JSONDecode(request.Text) is not Hashtable answer)
        {
            Zizorada.LogNative("AdServices", request.Error ?? "The answer cannot be read.");
            return;
        }
        CorvelTelemetry.SetUserProperties(answer);
        // Set only after a readable answer, because this mark stops further requests.
        SaveManager.Instance.Save(AttributionSentKey, true);
        // After the first launch the user counts as returning, whatever the number of
        // installations. On the first launch, TotalNbInstall 1 gives FirstInstall and 2 gives
        // Reinstall.
        var (type, isReinstall) =
            !SaveManager.Instance.IsFirstLaunch ? ("ReturningUser", false)
            : Record.TotalNbInstall >= 2 ? ("Reinstall", true)
            : ("FirstInstall", false);
        CorvelTelemetry.LogEvent(
            "IdentifySource",
            new()
            {
                ["corvelID"] = CorvelUserData.Instance.PrivateId,
                ["icloud_enabled"] = Record.iCloudEnabled.ToString(),
                ["is_dev"] = IsInternalDevice.ToString(),
                ["projectID"] = Record.ProjectID ?? "",
                ["type"] = "UA",
                ["source"] = "SearchAds",
                ["install_date"] = Record.InitialInstallDate ?? "",
                ["total_nb_install"] = ToText(Record.TotalNbInstall),
                ["user_type"] = type,
                ["reinstall"] = isReinstall.ToString(),
            }
        );
    }
}
