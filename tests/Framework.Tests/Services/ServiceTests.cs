using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using Corvel.Analytics;
using Corvel.Analytics.Amplitude;
using Corvel.Analytics.Events;
using Corvel.Analytics.GooglePlay;
using Corvel.Analytics.Services;
using Corvel.Analytics.TimedEvents;
using Corvel.Configurations;
using Corvel.Debugging;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Screens;
using Corvel.Hardware.Services;
using Corvel.Networking;
using Corvel.Ntp;
using Corvel.Platforms;
using Corvel.Projects;
using Corvel.Saving;

namespace Corvel.Framework.Tests.Services;

public sealed class ServiceTests : IDisposable
{
    readonly Launch launch = new();

    public void Dispose() => launch.Dispose();

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    [InlineData(2, false)] // too short
    [InlineData(3, false)] // from somebody who was not asked
    [InlineData(4, false)] // after the last attempt
    public void Trusted_time_comes_from_a_server(int answer, bool isTrusted)
    {
        // Port 0 lets the system choose a free one, which is handed to the client further down.
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        var now = new DateTime(2030, 1, 2, 3, 4, 5, DateTimeKind.Utc);
        using var stranger = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        // Holds back the reply in case 4 until the test releases it.
        var late = new TaskCompletionSource();
        int asked = 0;
        _ = Task.Run(async () =>
        {
            while (true)
            {
                UdpReceiveResult question;
                try
                {
                    question = await server.ReceiveAsync();
                }
                catch (Exception)
                {
                    // Disposing the socket at the end of the test makes the waiting call throw,
                    // and that ends this task.
                    return;
                }
                // Counted on a pool thread and read by the test, hence Interlocked. The assertion
                // at the end needs at least one such question, or the untrusted cases would pass
                // without any exchange.
                if (question.Buffer[0] == 0x23)
                    Interlocked.Increment(ref asked);
                // Case 0 sends this as it is: the right length, but no time in it.
                byte[] reply = new byte[48];
                if (answer == 2)
                    reply = new byte[40];
                // NTP counts seconds from 1900 and sends them in big-endian order. The test's
                // moment is second 4,102,542,245, which fits a uint but not an int.
                if (answer is 1 or 3 or 4)
                    BinaryPrimitives.WriteUInt32BigEndian(reply.AsSpan(40), (uint)(now - new DateTime(1900, 1, 1)).TotalSeconds);
                if (answer == 4)
                    await late.Task;
                // The stranger sends a correct answer from another port, so only its sender can
                // give it away.
                await (answer == 3 ? stranger : server).SendAsync(reply, question.RemoteEndPoint);
            }
        });
        launch.Run();
        ValidatedTime.InitializeOnLoad();
        // Set after InitializeOnLoad and before Refresh, so that the question goes to the local
        // server.
        ValidatedTime.Client.HostName = "127.0.0.1";
        ValidatedTime.Client.HostPort = ((IPEndPoint)server.Client.LocalEndPoint!).Port;
        launch.Host.Seconds(61);
        ValidatedTime.Refresh();
        // Real sleep gives the socket time, and frames let the game notice the answer. Where trust
        // is expected the loop ends as soon as it comes. Otherwise it goes on until a question has
        // arrived and at least 200 rounds have passed, so that a wrong answer has its chance. 5000
        // rounds are the limit.
        for (int i = 0; i < 5000 && !ValidatedTime.IsTrusted && (isTrusted || asked == 0 || i < 200); i++)
        {
            Thread.Sleep(2);
            launch.Host.Frame();
        }
        if (answer == 4)
        {
            // Twenty seconds of game time use up the client's attempts. Only then is the reply let
            // go, with 20 more frames in which it could wrongly be accepted.
            launch.Host.Seconds(20);
            late.SetResult();
            for (int i = 0; i < 20; i++)
            {
                Thread.Sleep(2);
                launch.Host.Frame();
            }
        }
        Assert.Equal(isTrusted, ValidatedTime.IsTrusted);
        Assert.True(asked > 0);
        // The clock runs on from the server's time, so the result may be a little later but never
        // earlier.
        if (isTrusted)
            Assert.InRange(ValidatedTime.UtcTime, now, now.AddMinutes(1));
    }

    [Fact]
    public void A_network_switched_off_for_a_trial_is_off_at_the_next_start_too()
    {
        CorvelInternetReachability.Instance.NetworkReachability = Reachability.None;
        // The new instance has only what was stored to go by, so the switch must have been saved.
        EngineObject.DestroyNow(CorvelInternetReachability.Instance.Owner);
        Assert.False(CorvelInternetReachability.Instance.IsInternetReachable);
    }

    [Fact]
    public void Without_a_server_nobody_waits_for_the_time()
    {
        int ended = 0;
        new NtpClient().RequestInternetTime(null, () => ended++, 1);
        launch.Host.Frame();
        // One frame has to be enough, and the callback may come only once.
        Assert.Equal(1, ended);
    }

    [Fact]
    public void The_clock_is_right_after_a_long_pause()
    {
        launch.Run();
        ValidatedTime.InitializeOnLoad();
        App.SetPaused(true);
        // The world's clock moves on during the pause, and Time.Lose then takes the same eight
        // hours as lost. Counted twice or not at all, they would put the trusted time eight hours
        // out.
        launch.Host.Clock.UtcNow += TimeSpan.FromHours(8);
        App.SetPaused(false);
        Time.Lose(8 * 3600);
        launch.Host.Frame();
        Assert.Equal(Time.UtcNow, ValidatedTime.UtcTime, TimeSpan.FromSeconds(1));
    }

    /// <summary>
    /// Stands for an analytics back end and notes what reaches it. Timed events are noted only when
    /// they end, and user properties are ignored.
    /// </summary>
    sealed class Recorder : TelemetryService
    {
        public List<string> Events = [];
        public override string Name => "Recorder";

        /// <summary>
        /// Events can wait only as long as the base class still has a queue.
        /// </summary>
        public override bool CanQueueEvents() => QueuedEvents is not null;

        public override void EndTimedEvent(string eventName, Dictionary<string, string>? parameters) => Events.Add("end " + eventName);

        public override void RemoveUserProperty(string key) { }

        public override void SetUserProperty(string key, string? value) { }

        public override void AddUserProperty(string key, Dictionary<string, string> parameters) { }

        public override void AppendUserProperty(string key, Dictionary<string, string> parameters) { }

        public override void StartTimedEvent(string eventName, Dictionary<string, string>? parameters) { }

        public override void UpdateUserProperties() { }

        /// <summary>
        /// Refuses names that begin with "x", so a test can see that such an event is neither kept
        /// nor counted.
        /// </summary>
        public override bool CanLogEvent(string eventName) => !eventName.StartsWith('x');

        public override void LogEvent(string eventName, Dictionary<string, string>? parameters)
        {
            // Adds the value of "a" to the name, so one string shows both the event and its
            // property.
            Events.Add(eventName + parameters?.GetValueOrDefault("a"));
            // Logs a second event from inside the first, which a test uses to check the order.
            if (eventName == "question")
                CorvelTelemetry.LogEvent("answer");
        }
    }

    sealed class Tap : Event
    {
        public override string EventName => "Tap";
    }

    [Fact]
    public void Events_wait_until_the_back_end_is_ready()
    {
        launch.Run();
        var recorder = new Recorder();
        TelemetryServiceManager.Add(recorder);
        // The nested class goes by its reflection name without the namespace, with a plus between
        // outer and inner class.
        TelemetryServiceManager.UpdateActiveServices(new[] { "ServiceTests+Recorder" }, true);
        Dictionary<string, string> reused = new() { ["a"] = "1" };
        CorvelTelemetry.LogEvent("A..B", reused);
        // Cleared before the queue is sent. The 1 at the end of the recorded name shows that the
        // parameters were copied when the event was logged.
        reused.Clear();
        CorvelTelemetry.LogEvent("x");
        for (int i = 0; i < 30; i++)
            CorvelTelemetry.LogEvent("more");
        recorder.LogInitEvents();
        // An empty part of a name becomes UNKNOWN. 31 acceptable events were logged and 20 arrive,
        // the first among them, so a full queue drops the new ones and not the old.
        Assert.Equal(("A.UNKNOWN.B1", 20), (recorder.Events[0], recorder.Events.Count));
        recorder.Events.Clear();

        var context = new TelemetryContext("Menu", true);
        CorvelTelemetry.StartContext(context);
        CorvelTelemetry.StartContext(new TelemetryContext("Play", true));
        Assert.Equal("Menu.Play.", CorvelTelemetry.GetFullContext());
        // Ends "Play", the inner context, and leaves "Menu" open for the two events.
        CorvelTelemetry.EndContext();
        context.AddEvent(new TelemetryEvent("one"));
        context.AddEvent(new TelemetryEvent("two", true));
        CorvelTelemetry.EndContext();
        var events = CoreServices.Get<IEventService>()!;
        events.Create<Tap>().AddProperty("a", "!");
        // Sends the Tap created above, with its property, after one second. Of the context's
        // events only "two", made with true, is sent when the context ends.
        events.LogEventWithDelay<Tap>(1);
        launch.Host.Seconds(1.1f);
        Assert.Equal(["two", "Tap!"], recorder.Events.Where(name => name != "DEBUG")); // promotions miss their pictures here
    }

    [Fact]
    public void A_back_end_may_tell_of_something_itself()
    {
        launch.Run();
        var recorder = new Recorder();
        TelemetryServiceManager.Add(recorder);
        TelemetryServiceManager.UpdateActiveServices(new[] { "ServiceTests+Recorder" }, true);
        CorvelTelemetry.LogEvent("question");
        CorvelTelemetry.LogEvent("more");
        recorder.LogInitEvents();
        // The answer is logged while the queue is being sent, and it comes before "more", which
        // was already waiting.
        Assert.Equal(["question", "answer", "more"], recorder.Events);
    }

    sealed class Follower(Action<string> follow) : IEventHandler
    {
        public void OnEventLogged(string name, Dictionary<string, string>? parameters, bool isWhitelisted) => follow(name);
    }

    [Fact]
    public void Who_hears_of_an_event_may_begin_the_next_one()
    {
        int heard = 0;
        var events = new EventService();
        CorvelTelemetry.AddEventHandler(
            new Follower(_ =>
            {
                // Only the first time, or a listener that begins an event on each call might never
                // stop.
                if (++heard == 1)
                    events.Create<Tap>();
            })
        );
        events.Create<Tap>();
        events.LogEventWithDelay<Tap>(0.1f);
        events.LogEventWithDelay<Tap>(0.1f);
        launch.Host.Seconds(0.2f);
        // The first delayed call sends the Tap, and the listener then creates another. The second
        // delayed call was meant for the old one and must not send the new.
        Assert.Equal(1, heard);
        events.LogEvent<Tap>();
        // The Tap begun by the listener is still there. It would be lost if the old one were
        // removed only after the listeners had been called.
        Assert.Equal(2, heard);
    }

    [Fact]
    public void Who_tells_of_an_event_does_not_suffer_from_its_listeners()
    {
        launch.Host.Expect("a listener failed");
        CorvelTelemetry.AddEventHandler(new Follower(_ => throw new InvalidOperationException("a listener failed")));
        CorvelTelemetry.LogEvent("Tap");
        // The exception ends as one line in the log and does not reach the caller of LogEvent.
        Assert.Single(launch.Host.Errors);
    }

    [Fact]
    public void A_property_that_cannot_be_worked_out_is_left_out()
    {
        launch.Host.Expect("nobody plays");
        TelemetryServiceManager.Add(new Recorder());
        CorvelTelemetry.SetUserProperty("player", () => throw new InvalidOperationException("nobody plays"));
        CorvelTelemetry.SetUserProperty("country", "CA");
        // Property names are stored in capitals. The failing one is missing altogether and does
        // not keep the next from being set.
        Assert.Equal(new() { ["COUNTRY"] = "CA" }, TelemetryServiceManager.UserProperties);
    }

    sealed class Shop : IInstallReferrerService
    {
        public bool IsConnected { get; private set; }

        public void Connect(GooglePlayInstallReferrerClient client)
        {
            IsConnected = true;
            // The thread pool runs the callback, and Wait holds Connect until it is done.
            Task.Run(client.OnServiceConnected).Wait();
        }

        public void Disconnect() => IsConnected = false;

        public string? GetReferrerDetailsJson() => "{\"InstallReferrer\": \"a friend\"}";
    }

    [Fact]
    public void A_shop_may_answer_on_any_thread()
    {
        string? referrer = null;
        var client = new GooglePlayInstallReferrerClient(new Shop());
        Assert.Throws<ArgumentNullException>(() => client.OnDetailsReceived(null!));
        client.DetailsReceived += details => referrer = MainThread.IsCurrent ? details.InstallReferrer : "elsewhere";
        client.RequestDetails();
        // The details reach the listener on the main thread, and this frame gives them the chance.
        // By then the client has also disconnected.
        launch.Host.Frame();
        Assert.Equal(("a friend", false), (referrer, client.IsConnected));
    }

    [Fact]
    public void The_shipped_analytics_write_to_a_file_only()
    {
        launch.Run();
        Assert.True(AmplitudeWrapper.Initialized);
        Assert.False(AmplitudeTelemetryService.IsEventAllowed("anything else"));
        CorvelTelemetry.LogEvent("anything else");
        // The quotes belong to the text that is searched for: without them "event 1" would also
        // match "event 10". They are trimmed before logging.
        string[] events = [.. Enumerable.Range(0, 1000).Select(i => $"\"event {i}\"")];
        foreach (string name in events)
            AmplitudeWrapper.LogEvent(name.Trim('"'), null);
        string file = Path.Combine(Paths.Data, "Analytics/events.jsonl");
        // The file is written in the background, so the test waits up to 20 seconds. The exact
        // count also shows that the event that is not allowed was not written.
        Assert.True(SpinWait.SpinUntil(() => File.Exists(file) && File.ReadLines(file).Count() == events.Length, 20000));
        Assert.True(File.ReadLines(file).Zip(events).All(line => line.First.Contains(line.Second)), "their order is lost");
    }

    [Fact]
    public void Timings_outlive_a_restart()
    {
        launch.Run();
        List<(string, float)> ended = [];
        using (var timings = new TimedEventsManager("Timed", "salt"))
        {
            timings.StartTimedEvent("Baking");
            launch.Host.Seconds(6);
        }
        string saved = SaveManager.Instance.Load("Timed", "")!;
        // The timing was never ended, so the next manager ends it from the saved state. It shows
        // 4.9 and some digits, although 6 seconds went by.
        using (var next = new TimedEventsManager("Timed", "salt"))
            Assert.Contains("\"Baking\",\"4.9", File.ReadAllText(next.Logger.LogFilePath));
        // A changed name no longer fits the saved text made with the salt, so the timing is
        // dropped and not logged.
        SaveManager.Instance.Save("Timed", saved.Replace("Baking", "Eating"));
        using (var next = new TimedEventsManager("Timed", "salt"))
        {
            Assert.DoesNotContain("Eating", File.ReadAllText(next.Logger.LogFilePath));
            next.StartTimedEvent("Washing");
            launch.Host.Seconds(6);
            next.EndTimedEvent("Washing");
            // The timing is ended and then flushed, and the two together may leave only one line.
            next.FlushSavedTimers();
            Assert.Single(File.ReadLines(next.Logger.LogFilePath), line => line.Contains("Washing"));
        }
    }

    [Fact]
    public void A_timing_ends_once_whatever_happens_around_it()
    {
        List<float> ended = [];
        using var timings = new TimedEventsManager("Timed");
        // A second manager that comes and goes must not disturb the timing of the first.
        using (new TimedEventsManager("Others")) { }
        Directory.CreateDirectory(timings.Logger.LogFilePath); // in the way of its lines
        launch.Host.Expect("a listener failed");
        timings.OnEventEnded += _ => throw new InvalidOperationException("a listener failed");
        timings.OnEventEnded += timer =>
        {
            ended.Add(timer.AccumulatedTime);
            // The limit keeps a timing that ends again and again from looping forever, so the test
            // would fail and not hang.
            if (ended.Count < 5)
                timings.StartTimedEvent("Baking");
        };
        timings.StartTimedEvent("Baking");
        launch.Host.Seconds(3);
        timings.EndTimedEvent("Baking");
        // The failing listener and the blocked log file must not keep the second listener from its
        // call. It hears of one end, after the 3 seconds that passed, and the timing it begins
        // anew stays open.
        Assert.Equal(3, Assert.Single(ended), 0.1f);
    }

    [Fact]
    public void The_computer_has_the_devices_that_report_something()
    {
        launch.Run();
        var permissions = CoreServices.Get<Corvel.Permissions.IPermissionsService>()!;
        // Asked before any sensor is planted. Another service is built afterwards, once the Inputs
        // hold their values.
        Assert.Null(new HardwareService(permissions).GetDevice<IGyroscope>());
        Inputs.TiltSensor = () => new Vector3(0, -1, 0);
        Inputs.Gyroscope = new Gyroscope { RotationRate = new Vector3(0, 0, 2) };
        Inputs.Compass = new Compass { TrueHeading = 90 };
        var service = new HardwareService(permissions);
        Assert.Equal(-1, service.GetDevice<IAccelerometer>()!.GetEvent(0).Acceleration.Y);
        Assert.Equal((2, 90), (service.GetDevice<IGyroscope>()!.RotationRate.Z, service.GetDevice<ICompass>()!.TrueHeading));
        Assert.Throws<ArgumentNullException>("index", () => service.GetDevice<ICompass>(-1));
        Assert.Equal(Device.BatteryStatus == "Unknown", new GenericBattery().Level < 0);
    }

    [Fact]
    public void A_disk_that_nobody_has_asked_is_not_called_full()
    {
        string file = Path.Combine(launch.Host.DataFolder, "file");
        File.WriteAllText(file, "");
        ConsoleLogger.SetEngineLogger(new ConsoleLogger([]));
        launch.Host.Expect("Could not create new directory.");
        // The path leads through an ordinary file, so the folder cannot be made for a reason that
        // has nothing to do with space, and the message must not blame it.
        DataServerClientCache.Create(file + "/cache");
        Assert.DoesNotContain("disk space", Assert.Single(launch.Host.Errors));
    }

    [Fact]
    public void Proportions_of_the_screen_stay_within_limits()
    {
        using var display = new GenericDisplay { MaxAspectRatio = 1.2f, MinAspectRatio = -1 };
        Assert.Equal((1.2f, 0f), (display.ContentAspectRatio, display.MinAspectRatio));
        // Height decides first: 1080 × 1.5 = 1620, with (1920 - 1620) / 2 = 150 on the left. Then
        // width does: 1080 / 0.6 = 1800.
        Assert.Equal(new Area(150, 0, 1620, 1080), GenericDisplay.GetRectWithAspect(1.5f, new Vector2(1920, 1080)));
        Assert.Equal(1800, GenericDisplay.GetRectWithAspect(0.6f, new Vector2(1080, 1920)).Height, 0.01);
        Assert.True(
            GenericDisplay.TryGetAspectProfile(
                [null, new ScreenAspectProfile("a", 0, 1), new ScreenAspectProfile("b", 1, 3)],
                1,
                out var found
            ) && found!.IsApplicable(0.5f)
        );
        Assert.Equal(0, GenericDisplay.PixelsToInches(100, 0));
        int changes = 0;
        display.AspectRatioChanged += _ => changes++;
        display.OnUpdate();
        display.Resolution = new Vector2Int(1280, 720);
        display.IsFullScreen = true;
        display.OnUpdate();
        // Full screen reports 1366 × 768 and not the 1280 × 720 asked for. The change of shape has
        // not been announced yet.
        Assert.Equal(
            (0, new Vector2Int(1366, 768), FullScreenMode.Borderless, true),
            (changes, display.Resolution, display.FullScreenMode, Window.IsFullScreen)
        );
        display.OnUpdate();
        display.OnUpdate();
        Assert.Equal(1, changes);
    }

    [Fact]
    public void Versions_and_addresses()
    {
        // Text after a hyphen is kept, an underscore leaves only the number behind it, and text
        // without a number becomes 0.0.
        Assert.Equal(
            ("1.2.3-dev", "7.0", "0.0"),
            (
                SerializableVersion.Parse("1.2.3-dev").ToString(),
                SerializableVersion.Parse("1.2.3_7").ToString(),
                SerializableVersion.Parse("abc").ToString()
            )
        );
        // A key with several values is repeated for each, and the & inside a value is escaped so
        // that it does not split the query.
        Assert.Equal("a%20b=1&a%20b=2%263&id=x", DistributionService.ToQueryString([new("a b", ["1", "2&3"]), new("id", ["x"])]));
        // A pen lying flat at a quarter turn points to negative y. An altitude of 2 is more than π
        // / 2, about 1.57, and is refused.
        Assert.True(Vector2.Distance(GenericStylus.ToUnitCirclePoint(0, MathF.PI / 2), new Vector2(0, -1)) < 0.001f);
        Assert.Throws<ArgumentOutOfRangeException>("altitude", () => GenericStylus.ToUnitCirclePoint(2, 0));
        // Both pens exist before the report, and one report has to reach both by the next frame.
        GenericStylus[] pens = [new(), new()];
        Inputs.ReportStylus(new Stylus { Pressure = 0.5f });
        launch.Host.Frame();
        Assert.All(pens, pen => Assert.Equal(0.5f, pen.Pressure));
    }

    /// <summary>
    /// The first receiver stands in the path, a further one goes into "to", and with none the path
    /// stays empty.
    /// </summary>
    [Theory]
    [InlineData("cook@a.example", "mailto:cook@a.example?subject=A%20%26%20B&body=c")]
    [InlineData("cook@a.example; help@b.example", "mailto:cook@a.example?to=help@b.example&subject=A%20%26%20B&body=c")]
    [InlineData(null, "mailto:?subject=A%20%26%20B&body=c")]
    public void Letters_go_to_the_mail_program(string? receivers, string expected)
    {
        string? mail = null;
        // Catches the address before any mail program could open, and returns true.
        Web.Opened = address => (mail = address) is not null;
        EmailManager.SendEmail(receivers, "A & B", "c");
        Assert.Equal(expected, mail);
    }
}
