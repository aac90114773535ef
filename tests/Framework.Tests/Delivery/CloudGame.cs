/*
 * Starts the cloud saving of a game on a given data folder and connects it to the account server
 * of the tests. The constructor writes the key list and configuration, sets network and player,
 * and only then runs the initializer. Saving, Saves and Player reach into static state, so they
 * speak of the game opened last, and one game must be disposed before the next is opened. Until
 * drives frames up to a condition; Settle uses it to wait for a known player, a finished read, no
 * unanswered keys and every sent mark at 1.
 */
using Corvel.Configurations;
using Corvel.Initialization;
using Corvel.Saving;
using Corvel.Saving.Cloud;
using Corvel.UserData;

namespace Corvel.Framework.Tests.Delivery;

/// <summary>One run of a game on a data folder of its own, without a screen.</summary>
sealed class CloudGame : IDisposable
{
    public const string Table = "Save";
    /// <summary>
    /// Has one key for each way of saving, and a second table to show that keys find their own. A
    /// key without a Type travels as INT, and one without CancelRead as true. "Dish*" stands for
    /// names such as DishSoup.
    /// </summary>
    const string Keys = """
        <CloudKeys>
          <_tableKeys>
            <item TableName="Save">
              <SaveKeys>
                <item KeyName="Cakes"/>
                <item KeyName="Music" CancelRead="false"/>
                <item KeyName="Loudness" Type="FLOAT" CancelRead="false"/>
                <item KeyName="Language" Type="STRING"/>
                <item KeyName="Secret" IsEncrypted="true"/>
                <item KeyName="Dish*" IsWildcard="true"/>
              </SaveKeys>
            </item>
            <item TableName="More">
              <SaveKeys>
                <item KeyName="Stars"/>
              </SaveKeys>
            </item>
          </_tableKeys>
        </CloudKeys>
        """;

    public readonly TestHost Host = new();
    readonly AccountServer server;

    /// <summary>A game that is told its player belongs to the account of that player.</summary>
    public CloudGame(string folder, AccountServer server, string? player = null, bool isOnline = true)
    {
        this.server = server;
        // Comes first because Write builds its paths from Paths.Data.
        Paths.Use(folder);
        Write("CloudSaving/CloudSaveKeys.asset.xml", Keys);
        Write("Configs/CloudSaving.json", $$"""{"Enabled": true, "DistributeNewIDs": true, "Url": "{{server.Address}}"}""");
        Assets.AddRoot(Path.Combine(folder, "content"));
        Reach.Forced = isOnline ? Reachability.Network : Reachability.None;
        // Keeps the other data server out, so that only the account server is spoken to.
        DataServerClient.IsOffline = true;
        Preferences.Set(CloudSaving.CloudSavingActiveSaveKey, 1);
        // Without a player the folder's own id stays in use, or the game makes one.
        if (player is not null)
            Preferences.Set(CorvelUserData.PrivateSaveKey, player);
        // Must come last: the files, the network state and the preferences above have to be in
        // place when the module starts.
        ModuleInitializer module = DataAsset.Create<CloudInitializer>();
        module.Initialize();
    }

    public static CloudSaving Saving => (CloudSaving)CoreServices.Get<ICloudSaving>()!;
    public static SaveManager Saves => SaveManager.Instance;
    public static string Player => CorvelUserData.Instance.PrivateId;

    public string? OnServer(string key, string table = Table) => server.Value(server.IdOf(Player) ?? "", table, key);

    void Write(string file, string text) => TestHost.Write(Path.Combine(Paths.Data, "content", file), text);

    public static void SetOnline(bool isOnline) => Reach.Forced = isOnline ? Reachability.Network : Reachability.None;

    /// <summary>Game time runs as fast as frames do, so that a batch does not take half a minute.</summary>
    public void Until(Func<bool> condition, string what, int frames = 20)
    {
        // The limit is real time, since game time races ahead. Frames move the game and the short
        // sleep lets the server's tasks answer. Fewer frames a turn let a caller stop closer to
        // the moment the condition becomes true.
        var limit = DateTime.UtcNow.AddSeconds(20);
        while (!condition())
        {
            Assert.True(DateTime.UtcNow < limit, what);
            Host.Frames(frames);
            Thread.Sleep(1);
        }
    }

    /// <summary>Until every change has been confirmed.</summary>
    public void Settle() =>
        Until(
            () =>
                Saving.IsUserValidated
                && !Saving.IsReading
                && Saves.Load(CloudSaving.UnansweredKeysSaveKey, "") == ""
                && Preferences.Keys.Where(k => k.EndsWith(CloudSaving.IsSentKeySuffix)).All(k => Preferences.GetInt(k) == 1),
            "The changes did not reach the server."
        );

    public void Dispose() => Host.Dispose();
}
