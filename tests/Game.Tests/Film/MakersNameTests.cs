/*
 * Plays the start of the whole game twice on one data folder and listens, as an event handler, to
 * what is logged about the intro. The first run must ignore the touch on the film, the second must
 * let it skip, since the folder remembers that the film was seen.
 */
using Corvel.Analytics;
using Corvel.Game.Tests.Play;

namespace Corvel.Game.Tests.Film;

public sealed class MakersNameTests : IEventHandler
{
    readonly List<string> told = [];

    void IEventHandler.OnEventLogged(string name, Dictionary<string, string>? parameters, bool isWhitelisted)
    {
        // The started event brings no result, so TrimEnd takes off the blank left behind its name.
        if (name.StartsWith("Intro."))
            told.Add($"{name} {parameters?.GetValueOrDefault("result")}".TrimEnd());
    }

    [Fact]
    public void The_makers_name_is_seen_whole_once_and_may_be_skipped_from_then_on()
    {
        string saved = Directory.CreateTempSubdirectory("kitchen").FullName;
        foreach (
            string next in new[]
            {
                "wait 0.5\nexpect view VIDEO_PLAYER\nwait view LEGAL_PROMPT within 10",
                "wait view LEGAL_PROMPT within 1",
            }
        )
        {
            // Disposed at the end of each pass, so the second run finds only what the first left
            // on disk.
            using var host = new TestHost(dataFolder: saved);
            WholeGame.Start(host, []);
            CorvelTelemetry.AddEventHandler(this);
            host.Play("wait view VIDEO_PLAYER within 10\nwait 0.3\ntouch Picture\n" + next);
        }
        Directory.Delete(saved, true);
        Assert.Equal(
            ["Intro.Corvel_Started", "Intro.Corvel_Completed not skipped", "Intro.Corvel_Started", "Intro.Corvel_Completed skipped"],
            told
        );
    }
}
