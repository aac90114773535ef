/*
 * Sets up the small game that the promotion tests play in: configuration files, two views with
 * their "GO_" actions, and a story service with one or more entries. The constructor builds the
 * game and goes to "Home"; Start then attaches the counters, initialises the advertising and
 * registers the service. Tests edit Front and Service, call Change to apply them, make requests,
 * and wait with Finish before they read the counters.
 */
using System.Text.Json.Nodes;
using Corvel.Advertising;
using Corvel.Advertising.Helpers;
using Corvel.Configurations;
using Corvel.Flow;
using Corvel.Saving;
using Corvel.TouchInput;

namespace Corvel.Framework.Tests.Promotions;

/// <summary>A game of two screens whose promotions come from an invented service. As it stands, "Cafeteria" may show one at any time.</summary>
sealed class PromotionStage : IDisposable
{
    public const string Place = "Cafeteria";
    public readonly TestHost Host = new();
    /// <summary>
    /// Settings of the advertising as a whole, while Service holds those of the stories. Editing
    /// either has no effect until Change loads it.
    /// </summary>
    public readonly JsonObject Front = JsonNode
        .Parse(
            """{"Enabled": true, "ListOfAdServices": ["stories"], "BaseTimedAdCooldown": -100000, "CooldownIntervals": {"0": 60}, "CanToggleAdvertisement": true}"""
        )!
        .AsObject();
    public readonly JsonObject Service = JsonNode
        .Parse("""{"Enabled": true, "PreloadRequired": false, "InterstitialsFirstRun": true, "AdHandlerWaitTime": 1}""")!
        .AsObject();
    /// <summary>
    /// The counters run only from Start on. Ended rises with each result, shown or refused, so a
    /// test can see whether a request ended once.
    /// </summary>
    public int Shown;
    public int Refused;
    public int Ended;
    public readonly List<(bool IsLoaded, string Location)> Loaded = [];

    public PromotionStage(params string[] entries)
    {
        // Without entries the stage gets one plain story at Place. This must be set before Service
        // is written to its file below.
        Service["Locations"] = new JsonArray([.. entries.DefaultIfEmpty(Entry()).Select(entry => JsonNode.Parse(entry))]);
        string root = Path.Combine(Host.DataFolder, "documents");
        Directory.CreateDirectory(root + "/Configs");
        File.WriteAllText(root + "/Configs/AdvertisementHelper.json", Front.ToJsonString());
        File.WriteAllText(root + "/Configs/Stories.json", Service.ToJsonString());
        Assets.AddRoot(root, true);
        DataServerClient.IsOffline = true;
        TouchManager.PrewarmInstance();
        foreach (string view in (string[])["Home", "Kitchen"])
        {
            Host.AddScene(view, root => root.Add<View>());
            FlowManager.Instance.Views[view] = new ViewNode(view, view);
            FlowManager.Instance.FlowActions["GO_" + view] = new ActionNode("GO_" + view, view);
        }
        // Launch needs the view "Home", so views and actions are registered before it.
        FlowManager.Instance.Launch("", "", "Home");
        Settle();
    }

    /// <summary>
    /// Looked up at each use, because the service is there only after Start has registered it.
    /// </summary>
    public StoryService Stories => AdvertisementHelper.GetAdWrapper<StoryService>()!;

    /// <summary>
    /// The text in more follows the last property directly, so it must begin with a comma. It may
    /// name a property again, such as Type or Enabled, and the later value then counts.
    /// </summary>
    public static string Entry(string id = "story", string place = Place, string more = "") =>
        $$"""{"Enabled": true, "Id": "{{id}}", "Location": "{{place}}", "Type": "Interstitial", "PaidFrequency": 1{{more}}}""";

    /// <summary>
    /// The listeners are attached before Initialize, so no result can be missed. Initialize comes
    /// before the registration of the service.
    /// </summary>
    public PromotionStage Start()
    {
        AdvertisementHelper.OnAdSuccess += () => Shown++;
        AdvertisementHelper.OnAdFailure += () => Refused++;
        AdvertisementHelper.OnAdResult += () => Ended++;
        AdvertisementHelper.OnPreloadResult += (isLoaded, location) => Loaded.Add((isLoaded, location));
        AdvertisementHelper.Initialize();
        AdWrapper.RegisterService<StoryService>(StoryService.Key);
        Assert.True(AdWrapper.IsInitialized<StoryService>());
        Host.Clock.UtcNow += TimeSpan.FromHours(1);
        return this;
    }

    /// <summary>A new answer of the server.</summary>
    public void Change()
    {
        // Needs a started stage, since both configurations are reached through the running
        // advertising.
        AdvertisementHelper.Configuration.LoadFromJsonString(Front.ToJsonString());
        Stories.Configuration!.LoadFromJsonString(Service.ToJsonString());
    }

    public void Settle() => Assert.True(Host.Until(() => !FlowManager.Instance.IsBusy, 5), "the flow is stuck");

    public void GoTo(string view)
    {
        // Adds "GO_" to the name, so a test that brings its own view must register its action
        // under that prefix.
        Assert.True(FlowManager.Instance.TriggerAction("GO_" + view));
        Settle();
    }

    /// <summary>Until nobody works any more.</summary>
    public void Finish(float seconds = 10) =>
        Assert.True(Host.Until(() => AdvertisementHelper.CurrentProcessingAdService is null, seconds), "a request has no end");

    public void Save(string key, string value) => SaveManager.Instance.Save(key, value);

    public void Dispose() => Host.Dispose();
}
