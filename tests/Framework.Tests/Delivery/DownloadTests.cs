/*
 * Checks the downloader from single files to whole lists, against a loopback host whose faults and
 * status codes are set by remote path. Start makes a request, notes its events in heard and starts
 * it; Run also waits for its end and returns the notes as one line. The order of these words is
 * the main thing compared, beside the content on disk and the questions the host was asked.
 * AssetDownloader is one shared instance, so its limit on transfers and its holding back of
 * requests apply to files and lists alike. Transfers move on while the tests run frames.
 */
using Corvel.Downloads;
using Corvel.Downloads.FileIO;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Requests;
using Fault = Corvel.Framework.Tests.Delivery.LoopbackHost.Fault;

namespace Corvel.Framework.Tests.Delivery;

public sealed class DownloadTests : IDisposable
{
    const string Old = "the old milk";
    /// <summary>
    /// These are 15 bytes, a length on which the tests of half files and of disk space rely.
    /// </summary>
    const string New = "twelve new eggs";

    readonly DeliveryWorld world = new();
    readonly List<string> heard = [];

    public void Dispose() => world.Dispose();

    AssetDownloadRequest Start(string path)
    {
        var request = AssetDownloadRequest.CreateRequest(path);
        // The listeners are attached before the start, so that an end inside StartDownload is
        // heard too. Success or failure is told first and completion last, hence "succeeded
        // completed".
        request.OnSucceeded += _ => heard.Add("succeeded");
        request.OnFailed += r => heard.Add(r.FailReason.ToString());
        request.OnCompleted += _ => heard.Add("completed");
        return request.StartDownload();
    }

    string Run(string path)
    {
        heard.Clear();
        var request = Start(path);
        world.Until(() => request.IsComplete || request.Failed, path);
        return string.Join(" ", heard);
    }

    /// <summary>
    /// Only loads the manifests and fetches no content, so that the test itself starts the request.
    /// </summary>
    void LoadManifests()
    {
        ManifestManager.InitializeManifest();
        world.Until(() => !ManifestManager.IsInitializing);
    }

    /// <summary>
    /// A null fault is a host that behaves. Transfers that stop short end as TimeOut, while wrong
    /// bytes or a status other than 200 end as InvalidResponse. The old file outlives every failure
    /// here but the 404, which removes it.
    /// </summary>
    [Theory]
    [InlineData(null, 200, "succeeded completed", New)]
    [InlineData(Fault.Late, 200, "succeeded completed", New)]
    [InlineData(Fault.Twice, 200, "succeeded completed", New)]
    [InlineData(Fault.Half, 200, "TimeOut completed", Old)]
    [InlineData(Fault.TooShort, 200, "TimeOut completed", Old)]
    [InlineData(Fault.Silent, 200, "TimeOut completed", Old)]
    [InlineData(Fault.WithoutLength, 200, "TimeOut completed", Old)]
    [InlineData(Fault.OtherBytes, 200, "InvalidResponse completed", Old)]
    [InlineData(null, 304, "InvalidResponse completed", Old)]
    [InlineData(null, 500, "InvalidResponse completed", Old)]
    [InlineData(null, 404, "InvalidResponse completed", null)] // the host has withdrawn the file
    public void Only_a_whole_and_right_file_takes_the_place_of_the_old_one(Fault? fault, int code, string expected, string? content)
    {
        // The manifest carries the hash of the new text while the device still has the old one.
        world.Publish(("a.txt", New));
        world.Keep("a.txt", Old);
        LoadManifests();
        string remote = DeliveryWorld.Remote("a.txt");
        if (fault is { } known)
            world.Host.Faults[remote] = known;
        world.Host.Codes[remote] = code;
        Assert.Equal(expected, Run("a.txt"));
        Assert.Equal(content, world.Read("a.txt"));
    }

    /// <summary>
    /// The first attempt stops halfway, and the second asks for the rest. A host that ignores the
    /// range or sends another one must not lead to a wrongly joined file, so the content has to be
    /// right in all three cases.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData(Fault.IgnoresRange)]
    [InlineData(Fault.OtherRange)]
    public void A_half_file_is_gone_on_from(Fault? later)
    {
        world.Publish(("a.txt", New));
        LoadManifests();
        ManifestManager.LocalManifest!.AddFromServerManifest("a.txt", true);
        string remote = DeliveryWorld.Remote("a.txt");
        world.Host.Faults[remote] = Fault.Half;
        Assert.Equal("TimeOut completed", Run("a.txt"));
        world.Host.Faults.Remove(remote, out _);
        if (later is { } fault)
            world.Host.Faults[remote] = fault;
        Assert.Equal("succeeded completed", Run("a.txt"));
        Assert.Equal(New, world.Read("a.txt"));
        // Half of 15 bytes is 7 in whole numbers, so the second question asks for "bytes=7-".
        Assert.Contains($"GET {remote} bytes={New.Length / 2}-", world.Host.Asked);
    }

    [Theory]
    [InlineData("the first half of another")]
    [InlineData("twelve new eggs and more than the file has")]
    public void Half_a_file_of_another_version_costs_a_second_transfer_only(string half)
    {
        world.Publish(("a.txt", New));
        LoadManifests();
        ManifestManager.LocalManifest!.AddFromServerManifest("a.txt", true);
        // What lies under Temp is taken for the beginning of the file. One text has other words,
        // the other begins correctly but runs past the 15 bytes. Both must be found out and
        // replaced within the same request, without a failure.
        world.Keep("Temp/a.txt", half);
        Assert.Equal("succeeded completed", Run("a.txt"));
        Assert.Equal(New, world.Read("a.txt"));
    }

    [Fact]
    public void What_the_device_has_is_not_fetched_again()
    {
        world.Publish(("a.txt", New));
        world.Keep("a.txt", New);
        Directory.CreateDirectory(Files.StreamingAssets.Path);
        // This file is in no manifest and not on the host; lying among the shipped files is enough
        // for the request to succeed.
        File.WriteAllText(Files.StreamingAssets.RelativeToAbsolutePath("shipped.txt"), "any");
        LoadManifests();
        Assert.Equal("succeeded completed", Run("a.txt"));
        Assert.Equal("succeeded completed", Run("shipped.txt"));
        // The manifest itself was asked for, so only questions about content files are looked at.
        Assert.DoesNotContain(world.Host.Asked, line => line.EndsWith(".txt"));
    }

    /// <summary>
    /// Besides paths that climb out or are rooted, with either kind of slash, this covers names the
    /// downloader keeps for itself: the local manifest and the folder for half files. The
    /// lower-case "temp" shows that case does not help.
    /// </summary>
    [Theory]
    [InlineData("../a.txt")]
    [InlineData("/etc/a.txt")]
    [InlineData("b/../../a.txt")]
    [InlineData("..\\a.txt")]
    [InlineData("Local.json")]
    [InlineData("temp/a.txt")]
    public void Hostile_paths_are_refused_without_a_question(string path)
    {
        Assert.Equal("InvalidRequest completed", Run(path));
        Assert.Empty(world.Host.Asked);
    }

    [Fact]
    public void A_full_disk_is_told_before_anything_is_fetched()
    {
        world.Offer("a.txt", New);
        // Space equal to the size of the file is not enough: 15 bytes free refuse a file of 15
        // bytes, and 16 let it through.
        DeliveryWorld.SetFreeSpace(New.Length);
        Assert.Equal("DiskFull completed", Run("a.txt"));
        DeliveryWorld.SetFreeSpace(New.Length + 1);
        world.Game.Frame();
        Assert.Equal("succeeded completed", Run("a.txt"));
    }

    [Fact]
    public void Two_requests_for_a_file_become_one()
    {
        world.Offer("a.txt", New);
        var first = Start("a.txt");
        var second = (TextDownloadRequest)Start("a.txt");
        var third = Start("a.txt");
        second.OnSucceeded += _ => heard.Add(second.GetRequestContents());
        // Aborting from within the news of the abort must not tell the end a second time.
        third.OnFailed += AssetDownloader.Instance.AbortRequest; // changes nothing
        Assert.True(((IWaiting)second).KeepWaiting);
        // Of three requests that share a transfer only this one ends, and it does so at once; the
        // other two go on.
        AssetDownloader.Instance.AbortRequest(third);
        Assert.Equal(["Cancelled", "completed"], heard);
        heard.Clear();
        world.Until(() => second.IsComplete);
        Assert.False(((IWaiting)second).KeepWaiting);
        Assert.True(first.IsComplete);
        Assert.True(third.IsCancelled);
        // Both requests tell of success before either tells of completion. The text stands third
        // because the extra listener was attached after the one in Start.
        Assert.Equal(["succeeded", "succeeded", New, "completed", "completed"], heard);
        Assert.Single(world.Host.Asked);
    }

    [Theory]
    [InlineData(200, "succeeded completed succeeded completed")]
    [InlineData(500, "InvalidResponse completed InvalidResponse completed")]
    public void What_is_asked_for_while_a_request_tells_of_its_end_comes_too(int code, string expected)
    {
        world.Offer("a.txt", New);
        world.Host.Codes[DeliveryWorld.Remote("a.txt")] = code;
        var first = AssetDownloadRequest.CreateRequest("a.txt");
        // The new request is made while the first is still telling of its end. It must not be tied
        // to the transfer that is over, where it would wait forever.
        first.OnSucceeded += _ => Start("a.txt");
        first.OnFailed += _ => Start("a.txt");
        // The restarted request does not tell these listeners a second time, so the failing case
        // also gives four words: two from the first end and two from the request made by Start.
        first.OnFailed += r => r.StartDownload(); // which then joins the other
        first.OnSucceeded += _ => heard.Add("succeeded");
        first.OnFailed += r => heard.Add(r.FailReason.ToString());
        first.OnCompleted += _ => heard.Add("completed");
        first.StartDownload();
        world.Until(() => heard.Count == 4, "The second end");
        Assert.Equal(expected, string.Join(" ", heard));
        world.Game.Frame();
        Assert.Empty(AssetDownloader.Instance.ActiveDownloadRequests);
    }

    [Fact]
    public void A_request_may_be_started_again_by_whoever_hears_of_its_end()
    {
        // With a single place, the restarted request can run only if the aborted one has given its
        // place back.
        AssetDownloader.Instance.SetMaxConcurrentRequests(1);
        world.Offer("a.txt", New);
        world.Host.Faults[DeliveryWorld.Remote("a.txt")] = Fault.Silent;
        var request = Start("a.txt");
        request.OnFailed += r => r.StartDownload();
        // A listener added while completion is being told belongs to the next attempt. The earlier
        // ones are let go with the first end, so the second brings only "again" and no
        // "succeeded".
        request.OnCompleted += r => r.OnCompleted += _ => heard.Add("again");
        world.Game.Frames(3);
        AssetDownloader.Instance.AbortRequest(request);
        world.Host.Faults.Clear();
        request.StartDownload(); // changes nothing
        world.Game.Frames(2);
        Assert.Equal(AssetDownloadState.Downloading, AssetDownloader.Instance.GetRequestState("a.txt"));
        world.Until(() => request.IsComplete, "The second attempt");
        Assert.Equal(["Cancelled", "completed", "again"], heard);
        Assert.Equal(New, world.Read("a.txt"));
    }

    [Fact]
    public void A_listener_that_fails_keeps_nobody_waiting()
    {
        world.Offer("a.txt", New);
        world.Game.Expect("The screen is gone.");
        var request = Start("a.txt");
        // The exception comes in the middle of the transfer, which must still reach its end.
        request.OnProgressUpdated += _ => throw new InvalidOperationException("The screen is gone.");
        world.Until(() => request.IsComplete, "The file");
        var bulk = new BulkRequest("List", ["a.txt"]);
        // Here the exception comes as the list starts a file; the list must still complete.
        bulk.OnFileStartDownload += _ => throw new InvalidOperationException("The screen is gone.");
        bulk.OnCompleted += _ => heard.Add("list");
        bulk.StartDownload();
        world.Until(() => heard.Contains("list"), "The end of the list");
        Assert.Equal(["succeeded", "completed", "list"], heard);
    }

    [Fact]
    public void Requests_beyond_the_limit_wait_in_order()
    {
        var downloader = AssetDownloader.Instance;
        // Zero would let nothing run and is refused, while -1 below lifts the limit.
        Assert.Throws<ArgumentException>(() => downloader.SetMaxConcurrentRequests(0));
        downloader.SetMaxConcurrentRequests(2);
        string[] paths = ["1.txt", "2.txt", "3.txt", "4.txt", "5.txt"];
        List<string> finished = [];
        foreach (string path in paths)
        {
            world.Offer(path, path);
            var request = Start(path);
            request.OnCompleted += r => finished.Add(r.RelativePath);
        }
        // Two have started inside their own calls and three wait.
        Assert.Equal(2, downloader.ActiveDownloadRequests.Count);
        world.Until(() => finished.Count >= 2);
        Assert.InRange(downloader.ActiveDownloadRequests.Count, 0, 2);
        downloader.SetMaxConcurrentRequests(-1);
        // No frame has run since the limit was lifted, so SetMaxConcurrentRequests itself must
        // have started whatever was waiting.
        Assert.Equal(5 - finished.Count, downloader.ActiveDownloadRequests.Count(r => r.IsDownloading));
        world.Until(() => finished.Count == 5);
        Assert.False(downloader.IsDownloading && heard.Contains("Cancelled"));
    }

    [Fact]
    public void In_the_background_everything_is_aborted_and_can_be_started_again()
    {
        world.Offer("a.txt", New);
        world.Host.Faults[DeliveryWorld.Remote("a.txt")] = Fault.Silent;
        var running = Start("a.txt");
        // From here on new requests are held back, so b.txt is Yielded while a.txt is already
        // running.
        AssetDownloader.Instance.YieldNewRequests();
        var heldBack = Start("b.txt");
        Assert.Equal(AssetDownloadState.Yielded, AssetDownloader.Instance.GetRequestState("b.txt"));
        world.Game.Frames(5);
        // The pause ends both the running request and the one held back, and both tell of it
        // inside this call.
        App.SetPaused(true);
        Assert.Equal(["Cancelled", "completed", "Cancelled", "completed"], heard);
        App.SetPaused(false);
        // Resuming does not revive what the pause has aborted: a.txt counts as not started until
        // it is asked for again, and b.txt stays failed.
        AssetDownloader.Instance.ResumeYieldedRequests();
        Assert.Equal(AssetDownloadState.NotStarted, AssetDownloader.Instance.GetRequestState("a.txt"));
        world.Host.Faults.Clear();
        running.StartDownload();
        world.Until(() => running.IsComplete);
        Assert.Equal(New, world.Read("a.txt"));
        Assert.True(heldBack.Failed);
    }

    /// <summary>
    /// The host lacks 2.txt. A list that aborts ends there, with one success. One that goes on
    /// tells of the failure and still ends in success; it counts three, because the repeated 1.txt
    /// counts again although it is not reported as started twice.
    /// </summary>
    [Theory]
    [InlineData(true, "1.txt 2.txt", "InvalidResponse completed", 1)]
    [InlineData(false, "1.txt 2.txt 3.txt", "InvalidResponse succeeded completed", 3)]
    public void A_list_ends_at_its_first_failure_or_goes_on(bool aborts, string started, string expected, int finished)
    {
        world.Offer("1.txt", "one");
        world.Offer("3.txt", "three");
        var bulk = BulkRequest.CreateOrGetRequest("List", ["1.txt", "", "2.txt", "3.txt", "1.txt"]);
        bulk.AbortOnChildRequestFailed = aborts;
        List<string> files = [];
        int done = 0;
        bulk.OnFileStartDownload += r => files.Add(r!.RelativePath);
        bulk.OnChildRequestSucceeded += _ => done++;
        bulk.OnSucceeded += _ => heard.Add("succeeded");
        world.Game.Expect("The screen is gone.");
        // This listener throws before the next one has its turn, which must still hear of the
        // failure.
        bulk.OnFailed += _ => throw new InvalidOperationException("The screen is gone.");
        bulk.OnFailed += r => heard.Add(r.FailReason.ToString());
        bulk.OnCompleted += _ => heard.Add("completed");
        bulk.StartDownload();
        // The same name and files give back the list that is there instead of a second one. The
        // empty path was dropped when it was made, so leaving it out here makes no difference.
        Assert.Same(bulk, BulkRequest.CreateOrGetRequest("List", ["1.txt", "2.txt", "3.txt", "1.txt"]));
        world.Until(() => heard.Contains("completed"));
        Assert.Equal(started, string.Join(" ", files));
        Assert.Equal(expected, string.Join(" ", heard));
        Assert.Equal(finished, done);
        Assert.Equal("2.txt", bulk.GetFailingRequest()!.RelativePath);
        Assert.Equal(aborts, !world.Host.Asked.Any(line => line.Contains("3.txt")));
    }

    [Fact]
    public void A_list_does_not_wait_for_a_file_that_waits_for_its_end()
    {
        // The list holds the only place. It needs a.txt next, but that request is itself waiting
        // for the place, so without special care the two would wait for each other.
        AssetDownloader.Instance.SetMaxConcurrentRequests(1);
        world.Offer("1.txt", "one");
        world.Offer("a.txt", New);
        var bulk = new BulkRequest("List", ["1.txt", "a.txt"]);
        bulk.StartDownload();
        var asked = Start("a.txt");
        Assert.False(asked.IsDownloading);
        world.Until(() => bulk.IsComplete && asked.IsComplete, "The end of the list");
        Assert.Equal(["succeeded", "completed"], heard);
    }

    [Fact]
    public void A_list_that_is_aborted_tells_it_once()
    {
        world.Host.Faults[DeliveryWorld.Remote("1.txt")] = Fault.Silent;
        var bulk = new BulkRequest("List", ["1.txt", "2.txt"]);
        bulk.OnFailed += r => heard.Add(r.FailReason.ToString());
        bulk.OnCompleted += _ => heard.Add("completed");
        bulk.StartDownload();
        world.Game.Frames(3);
        // Both the list and the file it is fetching are aborted, but the list may report only one
        // end.
        AssetDownloader.Instance.AbortAllRequests(false);
        Assert.Equal(["Cancelled", "completed"], heard);
    }

    [Fact]
    public void A_file_that_has_come_does_not_fail_with_its_list()
    {
        world.Offer("1.txt", "one");
        var asked = Start("1.txt");
        var bulk = new BulkRequest("List", ["1.txt", "2.txt"]);
        // The list is aborted at the very moment when the shared file has come. The separate
        // request for that file must still end in success.
        bulk.OnChildRequestSucceeded += _ => AssetDownloader.Instance.AbortRequest(bulk);
        bulk.StartDownload();
        world.Until(() => bulk.IsCancelled, "The abort of the list");
        Assert.True(asked.IsComplete);
    }

    [Fact]
    public void A_list_goes_on_when_only_its_present_file_is_aborted()
    {
        world.Offer("1.txt", "one");
        world.Offer("2.txt", "two");
        world.Host.Faults[DeliveryWorld.Remote("1.txt")] = Fault.Silent;
        // With this flag off, an aborted file is a failure like any other, and the list moves on
        // to 2.txt.
        var bulk = new BulkRequest("List", ["1.txt", "2.txt"]) { AbortOnChildRequestFailed = false };
        bulk.StartDownload();
        world.Game.Frames(3);
        AssetDownloader.Instance.AbortRequest(bulk.ActiveRequest!);
        world.Until(() => !bulk.IsDownloading, "The end of the list");
        Assert.Equal((null, "two"), (world.Read("1.txt"), world.Read("2.txt")));
    }

    [Fact]
    public void A_file_that_a_list_has_sent_for_is_taken_over_by_whoever_asks_for_it()
    {
        world.Offer("first.txt", "any");
        world.Offer("a.txt", New);
        world.Host.Faults[DeliveryWorld.Remote("first.txt")] = Fault.Silent;
        world.Host.Faults[DeliveryWorld.Remote("a.txt")] = Fault.Late;
        var bulk = new BulkRequest("List", ["first.txt", "a.txt"]) { AbortOnChildRequestFailed = false };
        var other = new BulkRequest("Other", ["a.txt", "first.txt"]) { AbortOnChildRequestFailed = false };
        bulk.StartDownload();
        // Two questions while first.txt is still silent show that the list sends for its next file
        // ahead of time.
        world.Until(() => world.Host.Asked.Count == 2, "The transfer of both files");
        // Joins the transfer already under way, so the late answer serves this request too and the
        // host is asked for a.txt only once.
        var asked = Start("a.txt");
        // Has the same files in reverse order, so each list wants what the other is busy with;
        // both must still come to an end.
        other.StartDownload();
        world.Until(() => asked.IsComplete || asked.Failed, "The file");
        Assert.Equal(["succeeded", "completed"], heard);
        Assert.Equal(New, world.Read("a.txt"));
        world.Until(() => !bulk.IsDownloading && !other.IsDownloading, "The end of both lists");
        Assert.Single(world.Host.Asked, line => line.EndsWith("a.txt"));
        Assert.Equal("first.txt", bulk.GetFailingRequest()!.RelativePath);
    }

    [Fact]
    public void A_picture_with_a_fallback_never_fails()
    {
        var fallback = new Texture(4, 4);
        // The host has no such picture, so the request can succeed only through the fallback. It
        // hands out that same texture and reports full progress.
        var request = RequestFactory.CreateRequest<TextureDownloadRequest>("a.png");
        request.SetFallbackTexture(fallback);
        Texture? shown = null;
        request.OnSucceeded += r => shown = ((TextureDownloadRequest)r).GetRequestContents();
        request.StartDownload();
        world.Until(() => request.IsComplete);
        Assert.Same(fallback, shown);
        Assert.Equal(1, request.Progress);
    }

    [Fact]
    public void A_description_brings_its_content_and_keeps_the_old_one_until_then()
    {
        world.Keep("b.txt", Old);
        world.Offer("b.txt", New);
        // The description names b.txt as its content, and its request ends only when that file has
        // come or failed.
        world.Offer("b.manifest", """{"RelativePath": "b.txt", "AssetFileHash": "2", "EngineVersion": ""}""");
        // The description arrives but its content does not, so the old b.txt must stay.
        world.Host.Codes[DeliveryWorld.Remote("b.txt")] = 500;
        Start("b.manifest");
        world.Until(() => heard.Contains("completed"));
        Assert.Equal(Old, world.Read("b.txt"));
        world.Host.Codes.Clear();
        heard.Clear();
        // Without this, the description on disk could satisfy the request. File.Delete does not
        // mind when there is no such file.
        File.Delete(Path.Combine(world.Folder, "b.manifest"));
        Start("b.manifest");
        world.Until(() => heard.Contains("completed"));
        Assert.Equal(["succeeded", "completed"], heard);
        Assert.Equal(New, world.Read("b.txt"));
        Assert.False(ManifestEntry.LoadFromDisk("b.manifest")!.RequiresContentDownload());

        File.Delete(Path.Combine(world.Folder, "b.manifest"));
        world.Host.Codes[DeliveryWorld.Remote("b.manifest")] = 500;
        heard.Clear();
        // The restart happens inside OnFailed, after Start has noted the failure. No "completed"
        // is heard for the failed attempt; it comes once, after the success of the second.
        Start("b.manifest").OnFailed += request =>
        {
            world.Host.Codes.Clear();
            request.StartDownload();
        };
        world.Until(() => heard.Contains("completed"), "The second attempt");
        Assert.Equal(["InvalidResponse", "succeeded", "completed"], heard);
    }

    [Fact]
    public void Endings_decide_what_makes_the_request()
    {
        Assert.IsType<TextDownloadRequest>(RequestFactory.CreateRequest("a/b.json"));
        // A bare bundle name gets its folder put in front, so RelativePath differs from what was
        // asked for.
        Assert.StartsWith("Bundles/", RequestFactory.CreateRequest("ui.bundle").RelativePath);
        // The ending is compared with case, so "a.PNG" is unknown although "a.png" is not. A name
        // without an ending and an ending that makes another type than the one asked for have
        // exceptions of their own.
        Assert.Throws<NotSupportedException>(() => RequestFactory.CreateRequest("a.PNG"));
        Assert.Throws<InvalidOperationException>(() => RequestFactory.CreateRequest("a"));
        Assert.Throws<InvalidCastException>(() => RequestFactory.CreateRequest<TextDownloadRequest>("a.png"));
    }
}
