/*
 * Follows an update from the host to what the game shows. ContentUpdater fetches beside the
 * running game, which goes on showing the shipped files; a complete update appears only when Start
 * is called again, which here plays the next start of the game. Start also opens a trial, and how
 * trials end decides whether the update stays or the shipped content returns. The tests look
 * through Show, which gives null for an asset that is not there.
 */
using Corvel.Downloads;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Updates;

namespace Corvel.Framework.Tests.Delivery;

public sealed class ContentUpdaterTests : IDisposable
{
    readonly DeliveryWorld world = new();
    readonly string shipped;

    public ContentUpdaterTests()
    {
        shipped = Directory.CreateDirectory(Path.Combine(world.Game.DataFolder, "content")).FullName;
        File.WriteAllText(Path.Combine(shipped, "a.txt"), "old a");
        File.WriteAllText(Path.Combine(shipped, "b.txt"), "b");
        // The first start happens before anything is published, so the game begins with the
        // shipped files alone.
        Start();
    }

    public void Dispose() => world.Dispose();

    /// <summary>As the program does it.</summary>
    void Start()
    {
        Assets.AddRoot(shipped, true);
        InstalledContent.Mount(shipped);
        InstalledContent.BeginTrial();
    }

    void Update()
    {
        ContentUpdater.Begin();
        world.Until(() => ContentUpdater.Instance.IsUpToDate, "The update");
    }

    static string? Show(string name) => Assets.ByPath<TextAsset>(name)?.Text;

    [Fact]
    public void The_next_start_shows_what_came()
    {
        world.Publish(("a.txt", "new a"), ("b.txt", "b"), ("c.txt", "c"));
        Update();
        // The update has come in full, but the running game keeps the old text and does not know c
        // yet.
        Assert.Equal(("old a", null), (Show("a"), Show("c")));
        // The shipped b.txt already has the published content, so there is no need to fetch it.
        Assert.DoesNotContain(world.Host.Asked, line => line.Contains("b.txt"));
        Start();
        Assert.Equal(("new a", "b", "c"), (Show("a"), Show("b"), Show("c")));
    }

    [Fact]
    public void Half_an_update_is_never_shown()
    {
        world.Publish(("a.txt", "new a"), ("c.txt", "c"));
        world.Host.Codes[DeliveryWorld.Remote("c.txt")] = 500;
        ContentUpdater.Begin();
        // Update would wait for IsUpToDate, which an update with a failed file does not reach. The
        // test waits for a.txt and for the message about the missing rest instead.
        world.Until(() => world.Read("a.txt") is not null && world.Game.Lines.Exists(line => line.Text.Contains("have not come")));
        Start();
        Assert.Equal("old a", Show("a"));
    }

    [Fact]
    public void A_bundle_comes_only_when_what_it_holds_is_new()
    {
        foreach (string name in (string[])["Sprites/Cake/a.pixels", "Sprites/Soup/a.pixels"])
            TestHost.Write(Path.Combine(shipped, name), "old");
        var bundles = ContentBundles.In(shipped);
        string Entry(string name, string inside) =>
            $"\"{AssetLocator.GetBundlePath(name)}\": {{\"hash\": \"x\", \"inside\": \"{inside}\"}}";
        // Both entries offer the digest of the Cake folder as it is now. Cake still matches and is
        // left out; the Soup file is changed on the next line, so only its bundle counts as a
        // change.
        string cake = ContentBundles.DigestOf(shipped, bundles["Sprites-Cake.bundle"]);
        File.WriteAllText(Path.Combine(shipped, "Sprites/Soup/a.pixels"), "changed since");
        var offered = Manifest.FromJSON<ServerManifest>($"{{{Entry("Sprites-Cake.bundle", cake)}, {Entry("Sprites-Soup.bundle", cake)}}}");
        Assert.Equal([AssetLocator.GetBundlePath("Sprites-Soup.bundle")], InstalledContent.FindChanges(offered));
    }

    [Fact]
    public void A_bundle_that_is_cut_short_is_thrown_away()
    {
        string path = AssetLocator.GetBundlePath("more.bundle");
        // Publish takes the hash from this same cut text, so the download passes as whole and only
        // opening the bundle can reveal the damage.
        world.Publish(("a.txt", "new a"), (path, "CorvelB\0 and half of the rest"));
        ContentUpdater.Begin();
        world.Until(() => ManifestManager.LocalManifest?[path] is { Exists: true }, "The bundle");
        world.Until(() => world.Read(path) is null, "The refusal");
        Start();
        // The good a.txt is held back too, because an update counts only as a whole.
        Assert.Equal("old a", Show("a"));
    }

    /// <summary>
    /// Spaces separate starts and commas separate what happens within one. One start that closes
    /// with its trial open is forgiven, two are not: "closed" keeps the update, "closed closed"
    /// loses it. Reaching the screen ends a trial but does not wipe out an earlier bad one, so
    /// "closed screen screen,dish" adds up to two. Approval does settle it, and a fault refuses the
    /// update at once.
    /// </summary>
    [Theory]
    [InlineData("closed", "new a")]
    [InlineData("closed closed", "old a")]
    [InlineData("screen screen screen", "new a")]
    [InlineData("closed screen screen,dish", "old a")] // whoever picks a dish ends the game
    [InlineData("dish,cooked closed closed", "new a")]
    [InlineData("screen,fault", "old a")]
    public void What_cannot_be_played_is_left_at_the_next_start(string starts, string expected)
    {
        world.Publish(("a.txt", "new a"));
        Update();
        foreach (string start in starts.Split(' '))
        {
            Start();
            Assert.Equal("new a", Show("a"));
            // Each word picks an action that is called on the spot; "closed" falls to the empty
            // one, which leaves the trial open.
            foreach (string what in start.Split(','))
                (
                    what switch
                    {
                        "screen" => InstalledContent.EndTrial,
                        "dish" => InstalledContent.BeginTrial,
                        "cooked" => InstalledContent.Approve,
                        "fault" => InstalledContent.Refuse,
                        _ => (Action)(() => { }),
                    }
                )();
        }
        Start();
        Assert.Equal(expected, Show("a"));
    }

    [Fact]
    public void A_newer_game_does_without_the_updates_of_the_older()
    {
        world.Publish(("a.txt", "new a"));
        Update();
        // Set only after the update has come, so the files on disk belong to the version before.
        App.Version = "9.0.0";
        Start();
        Assert.Equal("old a", Show("a"));
    }
}
