/*
 * Tests how content reaches a game from asset packs, from plain bundle files and through the
 * preload scene. The constructor lays out a shipped folder with pack configuration, a catalogue
 * and two small bundles, and makes a folder-backed store the static store of the delivery service.
 * Tests then run frames on the host until a scene, a load or an unload has come about. Since store
 * and open bundles are shared state, tests about bundles also wait until none is left open.
 */
using Corvel.Addressables.AsyncOperations;
using Corvel.AssetDelivery.Services;
using Corvel.AssetDelivery.Settings;
using Corvel.AssetDelivery.Views;
using Corvel.AssetDelivery.Workers;

namespace Corvel.Framework.Tests.Delivery;

public sealed class AssetPackTests : IDisposable
{
    readonly TestHost host = new();
    readonly string shipped;
    readonly AssetPackFolder packs;

    public AssetPackTests()
    {
        shipped = Path.Combine(host.DataFolder, "shipped");
        // The store is static, so setting it here also replaces what an earlier test left behind.
        AssetDeliveryService.Store = packs = new AssetPackFolder(Path.Combine(shipped, "packs"));
        Write("Configs/PlayAddressableAssets.json", """["Plums"]""");
        // The lists mix the delivery modes on purpose: packs are expected in the order
        // InstallTime, FastFollow, OnDemand, and the DoNotPackage entry not at all.
        Write(
            "Configs/PlayAssetPackConfig.json",
            """
            {
              "assetBundles": [{"name": "later", "deliveryMode": "OnDemand"}, {"name": "none", "deliveryMode": "DoNotPackage"}],
              "assetPacks": [{"name": "AddressableAssets", "deliveryMode": "FastFollow"}, {"name": "first", "deliveryMode": "InstallTime"}]
            }
            """
        );
        // The columns are separated by tabs, which must survive editing. The plum bundle is
        // written below packs and not below "elsewhere", so the path in the catalogue is not where
        // it lies. Lost names a bundle that is not written at all.
        Write(
            "catalogue.tsv",
            """
            Packed	provided		source=elsewhere/packs/AddressableAssets/plums_assets_all.bundle provider=CorvelAsyncAssetBundleProvider name=Fruit
            AtOnce	provided		source=elsewhere/packs/AddressableAssets/plums_assets_all.bundle provider=CorvelSyncAssetBundleProvider name=Fruit
            Plain	provided		source=pears_assets_all.bundle provider=CorvelAsyncAssetBundleProvider name=Fruit
            Direct	provided		source=pears_assets_all.bundle provider=SyncBundleProvider name=Fruit
            Lost	provided		source=nothing_assets_all.bundle provider=CorvelAsyncAssetBundleProvider
            Configs/PlayAddressableAssets	.json
            Configs/PlayAssetPackConfig	.json
            """
        );
        WriteBundle("packs/AddressableAssets/plums_assets_all.bundle", "plum");
        WriteBundle("pears_assets_all.bundle", "pear");
        // These two packs hold no bundle, so nothing else would create their folders.
        foreach (string pack in (string[])["first", "later"])
            Directory.CreateDirectory(Path.Combine(shipped, "packs", pack));
        Assets.AddRoot(shipped);
        host.AddScene("Initialization", _ => { });
    }

    public void Dispose() => host.Dispose();

    void Write(string name, string text) => TestHost.Write(Path.Combine(shipped, name), text);

    void WriteBundle(string name, string text)
    {
        // The source folder is named after the text and lies outside the shipped one. Both bundles
        // hold an asset called Fruit, so only its text tells which bundle a load came from.
        string folder = Directory.CreateDirectory(Path.Combine(host.DataFolder, text)).FullName;
        File.WriteAllText(Path.Combine(folder, "Fruit.txt"), text);
        Bundle.Write(folder, Path.Combine(shipped, name));
    }

    void Until(Func<bool> condition) =>
        Assert.True(
            host.Until(
                () =>
                {
                    // Frames pass faster than real time; the pause gives work on other threads a
                    // chance to finish.
                    Thread.Sleep(1);
                    return condition();
                },
                20
            )
        );

    /// <summary>
    /// In the first case the group is what precedes "_assets_" and the path splits into pack and
    /// file. The second key contains both "_Assets_" and "_scenes", and the group runs up to the
    /// latter. The third key has no such mark, so its group is empty. In the last two cases the
    /// whole path stands as the folder and nothing remains for the rest.
    /// </summary>
    [Theory]
    [InlineData("/data/packs/Android/packA/shop_assets_all.bundle", "shop_assets_all.bundle", "shop", "packA", "shop_assets_all.bundle")]
    [InlineData(@"c:\packs\a\b\shop_scenes_x", @"b\SHOP_Assets_shop_scenes", "SHOP_Assets_shop", @"c:\packs\a\b\shop_scenes_x", "")]
    [InlineData("/data/shop.bundle", "shop.bundle", "", "/data/shop.bundle", "")]
    public void A_bundle_tells_where_it_lies(string path, string key, string group, string folder, string rest)
    {
        var location = new AssetDeliveryLocation(path, key);
        Assert.Equal(
            (group, folder, rest),
            (location.AddressableGroupName, location.AssetPackFolderName, location.BundleLocationInAssetPack)
        );
    }

    /// <summary>Opens the preload scene; false when the first scene does not follow.</summary>
    List<float> Preload()
    {
        List<float> progress = [];
        host.AddScene("Preload", root =>
        {
            var view = new SceneObject("View", root).Add<PreloadView>();
            // The view's field is filled by name, as no scene file does it here; renaming the
            // field breaks this helper.
            Fields
                .Find(typeof(PreloadView), "m_AssetDeliveryService")!
                .Set(view, new SceneObject("Packs", root).Add<AssetDeliveryService>());
        });
        Scenes.Load("Preload");
        Assert.True(
            host.Until(
                () =>
                {
                    // Takes one sample per check, so the length of the list also measures how long
                    // the preload lasted.
                    progress.Add(SceneObject.FindFirst<AssetDeliveryService>()!.Progress);
                    return Scenes.Active.Name == "Initialization";
                },
                60
            )
        );
        return progress;
    }

    [Fact]
    public void The_game_waits_for_its_packs_and_goes_on_without_those_that_do_not_come()
    {
        packs.Delay = 1;
        packs.Errors["first"] = AssetPackError.NetworkError;
        // The failed pack has to be reported, yet Preload only succeeds when the first scene
        // follows all the same.
        host.Expect("Error Downloading Pack \"first\".\nError: NetworkError");
        var progress = Preload();
        Assert.InRange(progress.Count, 180, 200);
        // Order lets equal neighbours pass, so this only proves that progress never falls. The
        // next check proves that it really moves, in more than 100 different steps.
        Assert.Equal(progress.Order(), progress);
        Assert.True(progress.Distinct().Count() > 100);
        // The prefix is 18 characters long, so the slice leaves the name. AddressableAssets and
        // later still follow although first has failed.
        Assert.Equal(
            ["first", "AddressableAssets", "later"],
            host.Lines.Where(l => l.Text.StartsWith("Retrieving Pack - ")).Select(l => l.Text[18..])
        );
        Assert.IsType<AssetDeliveryService>(CoreServices.Get<IAssetDeliveryService>());

        // Only the second run may count below, so the lines of the first are dropped. The error
        // goes too, or first would fail again.
        packs.Errors.Clear();
        host.Lines.Clear();
        Preload();
        Assert.DoesNotContain(host.Lines, l => l.Text == "Retrieving Pack - later"); // it is here already
    }

    /// <summary>
    /// Hands out requests and operations that nothing here ever completes, and has no pack
    /// downloaded, so only a time limit can end the wait.
    /// </summary>
    sealed class SilentStore : IAssetPackStore
    {
        public AssetPackRequest RetrieveAssetPack(string packName) => new(packName, "");

        public bool IsDownloaded(string packName) => false;

        public Operation<Bundle> RetrieveAssetBundle(string bundleName) => new();
    }

    [Fact]
    public void A_store_that_never_answers_does_not_keep_a_child_waiting()
    {
        AssetDeliveryService.Store = new SilentStore();
        host.Expect("TimedOut");
        Preload();
    }

    [Fact]
    public void Content_comes_out_of_packs_and_files_and_goes_with_its_last_user()
    {
        Preload();
        Assets.StartKeys();
        host.Frame();
        host.Expect("nothing_assets_all");
        // Packed and AtOnce name the bundle in a pack, Plain and Direct the loose file, each with
        // an asynchronous and a synchronous provider. Lost must finish with no result instead of
        // hanging.
        foreach (
            var (key, text) in ((string, string?)[])
                [("Packed", "plum"), ("AtOnce", "plum"), ("Plain", "pear"), ("Direct", "pear"), ("Lost", null)]
        )
            for (int turn = 0; turn < 2; turn++) // the second load waits for the unloading
            {
                var handle = Assets.ByKey<TextAsset>(key);
                Until(() => handle.IsDone);
                Assert.Equal(text, (handle.Result as TextAsset)?.Text);
                handle.Release();
                // The synchronous providers close their bundle within Release. The others may take
                // more frames, which is why the test ends with a wait.
                if (key is "AtOnce" or "Direct")
                    Assert.Empty(Bundle.AllOpen);
            }
        Until(() => Bundle.AllOpen.Count == 0);
    }

    [Fact]
    public void Who_comes_back_while_a_bundle_is_still_read_gets_it()
    {
        Assets.StartKeys();
        host.Frame();
        // Each turn lets go after a single frame, while the bundle may still be loading. The load
        // after the loop must get its text although three earlier users have left.
        for (int turn = 0; turn < 3; turn++)
        {
            var givenUp = Assets.ByKey<TextAsset>("Plain");
            host.Frame();
            givenUp.Release();
        }
        var handle = Assets.ByKey<TextAsset>("Plain");
        Until(() => handle.IsDone);
        Assert.Equal("pear", (handle.Result as TextAsset)?.Text);
        handle.Release();
        Until(() => Bundle.AllOpen.Count == 0);
    }

    [Fact]
    public void A_load_that_was_given_up_never_completes()
    {
        Assets.StartKeys();
        host.Frame();
        List<string> heard = [];
        var load = new CancelableAsyncOperationHandle<TextAsset>(Assets.ByKey<TextAsset>("Plain"));
        load.Cancelled += _ => heard.Add("cancelled");
        load.Completed += _ => heard.Add("completed");
        load.Cancel(true);
        // A second cancel must stay silent: "cancelled" may appear only once in the list.
        load.Cancel(false);
        var kept = new CancelableAsyncOperationHandle<TextAsset>(Assets.ByKey<TextAsset>("Plain"));
        kept.Completed += _ => heard.Add(kept.Result!.Text);
        // The later load of the same key shows that enough time has passed for the first to
        // complete. Had it done so, "completed" would be in the list.
        Until(() => heard.Count > 1);
        Assert.Equal(["cancelled", "pear"], heard);
    }
}
