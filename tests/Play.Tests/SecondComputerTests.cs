/*
 * Plays the same child on two computers that share one account server. The first game earns
 * prizes, changes settings and waits until the server holds them. The second starts on an empty
 * data folder with the first one's private ID and must arrive at the same state. Begin builds each
 * computer, and Wait keeps the game running while the server answers.
 */
using Corvel.Framework.Tests.Delivery;
using Corvel.Localization.Locales;
using Corvel.Localization.Services;
using Corvel.QZB;
using Corvel.Saving.Cloud;
using Corvel.Settings.Configurations;
using Corvel.UserData;

namespace Corvel.Game.Tests.Play;

/// <summary>A child cooks at home and finds its prizes at its grandmother's.</summary>
public sealed class SecondComputerTests : IDisposable
{
    const string Language = "Corvel.Localization.Configurations.UserPreferences.PreferredLocale";
    readonly string folder = Directory.CreateTempSubdirectory("kitchen").FullName;
    readonly AccountServer server;

    public SecondComputerTests() => server = new AccountServer(folder);

    /// <summary>
    /// The server goes first, because it was given the folder that is deleted next.
    /// </summary>
    public void Dispose()
    {
        server.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>The whole game on an empty data folder, with cloud saving on.</summary>
    TestHost Begin(string computer, string? player, IReadOnlyList<string> options)
    {
        var host = new TestHost();
        // Follows the host's construction, so that this computer's own folder is the one in use.
        // The server and the settings folder are common to both computers.
        Paths.Use(Path.Combine(folder, computer));
        string settings = Path.Combine(folder, "settings");
        Directory.CreateDirectory(Path.Combine(settings, "Configs"));
        File.WriteAllText(
            Path.Combine(settings, "Configs/CloudSaving.json"),
            $$"""{"Enabled": true, "DistributeNewIDs": true, "Url": "{{server.Address}}"}"""
        );
        Preferences.Set(CloudSaving.CloudSavingActiveSaveKey, 1);
        // The ID must be stored before the start for the game to begin as that player. With null
        // nothing is stored, and the caller reads the ID from the running game.
        if (player is not null)
            Preferences.Set(CorvelUserData.PrivateSaveKey, player);
        WholeGame.Start(host, options);
        Assets.AddRoot(settings, first: true);
        return host;
    }

    /// <summary>
    /// A player the server does not know yet gives an empty ID instead of null, so polling can
    /// begin before the account exists.
    /// </summary>
    string? OnServer(string player, string key) => server.Value(server.IdOf(player) ?? "", "Save", key);

    static bool Wait(TestHost host, Func<bool> condition) =>
        host.Until(
            () =>
            {
                Thread.Sleep(1); // the server answers in real time
                return condition();
            },
            70
        );

    [Fact]
    public void Prizes_settings_and_progress_are_there_too()
    {
        string player;
        int prizes;
        using (var host = Begin("home", null, ["--recipe", "Cupcake", "--step", "9"]))
        {
            host.Play(WholeGame.ScriptFile("lunchbox/pack"));
            host.Play(WholeGame.ScriptFile("lunchbox/eat"));
            UserPreferences.MusicEnabled = false;
            UserPreferences.VoiceoversEnabled = true;
            CoreServices.Get<ILocalizationService>()!.PreferredLocale = Locale.Parse("fr");
            player = CorvelUserData.Instance.PrivateId;
            prizes = CoreServices.Get<IRewardsService>()!.ClaimedRewardsCount;
            // Without prizes here, the second computer's count could match at zero with nothing
            // transferred.
            Assert.True(prizes > 0 && CustomSaveManager.Instance.CompletedGameLoop);
            // The host must live until the upload has arrived, since leaving the block ends the
            // first game. A switched off setting is stored as "0".
            Assert.True(Wait(host, () => OnServer(player, "MusicEnabled") == "0" && OnServer(player, Language) == "fr"));
        }
        using (var host = Begin("grandma", player, []))
        {
            // The service may not be there yet, hence the null check. Only this value is waited
            // for; the rest is asserted once it matches.
            Assert.True(Wait(host, () => CoreServices.Get<IRewardsService>()?.ClaimedRewardsCount == prizes));
            Assert.True(CustomSaveManager.Instance.CompletedGameLoop);
            Assert.Equal((false, true), (UserPreferences.MusicEnabled, UserPreferences.VoiceoversEnabled));
            Assert.Equal("fr", CoreServices.Get<ILocalizationService>()!.Locale?.ID);
        }
    }
}
