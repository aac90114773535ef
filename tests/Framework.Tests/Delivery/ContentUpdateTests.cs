/*
 * Checks how ManifestManager brings the content on the device into line with the manifest that the
 * host offers. Most tests publish files, let world.Update load the manifests and fetch what is
 * outdated, and then look at the files and at the questions the host was asked. Where a test must
 * step in between, it calls InitializeManifest itself and waits for IsInitializing to fall.
 * ManifestManager is reached through static members, so a second update within a test starts from
 * what the first one left.
 */
using Corvel.Downloads;
using Corvel.Downloads.Manifest;

namespace Corvel.Framework.Tests.Delivery;

public sealed class ContentUpdateTests : IDisposable
{
    readonly DeliveryWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void Only_what_changed_is_fetched()
    {
        world.Publish(("a.txt", "1"), ("b/c.json", "2"));
        world.Update();
        Assert.Equal(("1", "2"), (world.Read("a.txt"), world.Read("b/c.json")));
        Assert.Empty(ManifestManager.OutdatedFiles);

        // Forgets the first update, so that the check below sees only the questions of the second.
        world.Host.Asked.Clear();
        world.Publish(("a.txt", "1"), ("b/c.json", "3"), ("new.txt", "4"));
        world.Update();
        Assert.Equal(("3", "4"), (world.Read("b/c.json"), world.Read("new.txt")));
        Assert.DoesNotContain(world.Host.Asked, line => line.Contains("a.txt"));
    }

    [Fact]
    public void A_file_that_failed_is_fetched_at_the_next_update()
    {
        world.Publish(("1.txt", "1"), ("2.txt", "2"), ("3.txt", "3"));
        // Only the second of three files fails. The third must still come, and the failed one must
        // stay in OutdatedFiles, from which the next update takes it.
        world.Host.Codes[DeliveryWorld.Remote("2.txt")] = 500;
        world.Update();
        Assert.Equal(("1", null, "3"), (world.Read("1.txt"), world.Read("2.txt"), world.Read("3.txt")));
        Assert.Equal(["2.txt"], ManifestManager.OutdatedFiles);
        world.Host.Codes.Clear();
        world.Update();
        Assert.Equal("2", world.Read("2.txt"));
    }

    [Fact]
    public void Whoever_hears_of_the_end_may_ask_for_the_same_files_again()
    {
        world.Game.Expect("The screen is gone.");
        // A listener that throws must not keep the manifests from being ready, or the Update below
        // would run into its time limit.
        ManifestManager.OnInitialized += () => throw new InvalidOperationException("The screen is gone.");
        world.Publish(("a.txt", "1"));
        world.Update();
        int ends = 0;
        ManifestManager.DownloadComplete += () =>
        {
            // The file is asked for again while the end of the first request is still being told.
            // Counting keeps this to one repeat; otherwise each end would start another.
            if (++ends == 1)
                ManifestManager.UpdateFile("a.txt");
        };
        // Held back, the first request is still waiting when the second call comes, so the two
        // become one with a single end. Together with the repeat from the listener that makes two
        // ends.
        AssetDownloader.Instance.YieldNewRequests();
        ManifestManager.UpdateFile("a.txt");
        ManifestManager.UpdateFile("a.txt"); // the same request, which still waits
        AssetDownloader.Instance.ResumeYieldedRequests();
        world.Until(() => ends == 2, "The second end");
        // A surplus third end would show up within these frames.
        world.Game.Frames(10);
        Assert.Equal(2, ends);
    }

    [Fact]
    public void A_file_that_a_pause_cuts_off_is_not_reported_as_missing()
    {
        world.Publish(("a.txt", "1"));
        world.Update();
        world.Publish(("a.txt", "2"));
        // The host stays silent, so the transfer is still open when the pause comes. world.Update
        // cannot be used here, since it would wait for an end.
        world.Host.Faults[DeliveryWorld.Remote("a.txt")] = LoopbackHost.Fault.Silent;
        ManifestManager.InitializeManifest();
        world.Until(() => !ManifestManager.IsInitializing);
        ManifestManager.UpdateAllOutdated();
        world.Game.Frames(5);
        App.SetPaused(true);
        Assert.True(ManifestManager.BulkRequest!.IsCancelled);
        // A cancelled transfer says nothing about what the host has, so it must not be logged as a
        // missing file.
        Assert.DoesNotContain(world.Game.Lines, line => line.Text.Contains(nameof(ManifestErrors.ServerMissingFile)));
    }

    [Fact]
    public void After_a_kill_the_files_themselves_tell_what_is_missing()
    {
        world.Publish(("a.txt", "1"), ("b.txt", "2"));
        world.Keep("a.txt", "1"); // had come, but nobody had written it down
        world.Keep("b.txt", "old");
        var local = Manifest.Create<LocalManifest>();
        // Both records claim the hash of "old" and a download under way. The file a.txt already
        // holds the published "1", so its own content proves it complete and the host is not
        // asked; b.txt really is old and is fetched.
        foreach (string path in (string[])["a.txt", "b.txt"])
            local.Add(
                path,
                new LocalManifestData
                {
                    Hash = DeliveryWorld.Md5("old"),
                    Exists = true,
                    Downloading = true,
                },
                true
            );
        world.Update();
        Assert.Equal(("1", "2"), (world.Read("a.txt"), world.Read("b.txt")));
        Assert.DoesNotContain(world.Host.Asked, line => line.Contains("a.txt"));
    }

    [Fact]
    public void What_a_power_failure_has_emptied_is_fetched_again()
    {
        world.Publish(("a.txt", "1"));
        world.Update();
        // The local manifest still records the right hash, so only a look at the file itself can
        // show that it is empty.
        world.Keep("a.txt", "");
        world.Update();
        Assert.Equal("1", world.Read("a.txt"));
    }

    [Fact]
    public void Without_a_host_the_game_goes_on_with_what_it_has()
    {
        world.Publish(("a.txt", "1"));
        world.Update();
        world.Host.Dispose();
        ManifestManager.InitializeManifest();
        world.Until(() => !ManifestManager.IsInitializing);
        // With the host gone, the server manifest from the earlier load still serves.
        Assert.True(ManifestManager.ServerManifest!.Contains("a.txt"));
        GoOffline();
        ManifestManager.InitializeManifest();
        Assert.False(ManifestManager.IsInitializing, "offline the manifests are loaded inside the call");
    }

    [Fact]
    public void Whoever_hears_that_the_manifests_are_there_finds_both_also_offline()
    {
        GoOffline();
        LocalManifest? found = null;
        // The listener reads LocalManifest at the moment of the event. No frame runs before the
        // check, so offline the event must come inside the call.
        ManifestManager.OnInitialized += () => found = ManifestManager.LocalManifest;
        ManifestManager.InitializeManifest();
        Assert.NotNull(found);
    }

    /// <summary>
    /// Sets both the forced reachability and the stored status, then runs two frames for the game
    /// to take notice.
    /// </summary>
    void GoOffline()
    {
        Reach.Forced = Engine.Reachability.None;
        Preferences.Set(Corvel.Networking.CorvelInternetReachability.NetworkStatusKey, 0);
        world.Game.Frames(2);
    }

    [Fact]
    public void A_page_in_place_of_the_manifest_changes_nothing()
    {
        world.Publish(("a.txt", "1"));
        world.Update();
        // The answer is not JSON, as when a network puts its login page in place of the file. The
        // manifest known before must stay in force.
        world.Offer(ServerManifest.Filename, "<html>Room 12, please log in</html>");
        ManifestManager.InitializeManifest();
        world.Until(() => !ManifestManager.IsInitializing);
        Assert.Equal("a.txt", Assert.Single(ManifestManager.ServerManifest!.Keys));
    }

    [Fact]
    public void Hostile_and_foreign_entries_are_left_out()
    {
        // The first five entries are dropped: a path that climbs out, a rooted one, the name of
        // the local manifest, the folder for half files, and a value that is no object. The bundle
        // of a foreign platform stays in the manifest when it is enumerated but is missing from
        // Keys, which is what an update goes through.
        world.Offer(
            ServerManifest.Filename,
            """{"../../save": {"hash": "1"}, "/etc/x": {}, "Local.json": {}, "Temp/x.txt": {}, "text": "no entry", "Bundles/Foreign/x.bundle": {"hash": "2"}, "a.txt": {"hash": "3"}}"""
        );
        ManifestManager.InitializeManifest();
        world.Until(() => !ManifestManager.IsInitializing);
        Assert.Equal(["Bundles/Foreign/x.bundle", "a.txt"], ManifestManager.ServerManifest);
        Assert.Equal(["a.txt"], ManifestManager.ServerManifest!.Keys);
    }

    [Fact]
    public void What_the_device_knows_outlives_the_game()
    {
        var manifest = Manifest.Create<LocalManifest>();
        manifest.Add("b.txt", new LocalManifestData { Hash = "1", Exists = true }, false);
        // Only this second Add passes true; after it the file holds both entries, as the reload
        // below shows.
        manifest.Add("a.txt", new LocalManifestData { Downloading = true }, true);
        string text = File.ReadAllText(manifest.FilePath);
        Assert.DoesNotContain("\"hash\": \"\"", text);
        var again = Manifest.CreateOrLoad<LocalManifest>();
        // b.txt was added first, yet the entries come back sorted by path.
        Assert.Equal(["a.txt", "b.txt"], again);
        Assert.Equal((true, false, "1"), (again["b.txt"]!.Exists, again["b.txt"]!.Downloading, again.GetHash("b.txt")));
        Assert.True(again["a.txt"]!.Downloading);
        DateTime written = File.GetLastWriteTimeUtc(manifest.FilePath);
        // Nothing has changed since the last write, so Save must leave the file alone, which its
        // time of writing shows.
        manifest.Save();
        Assert.Equal(written, File.GetLastWriteTimeUtc(manifest.FilePath));
    }
}
