/*
 * Follows events and user properties from CorvelTelemetry and EventService to the back ends in
 * TelemetryServiceManager and to the event handlers. xUnit makes a new instance of the class for
 * each test, so each has its own Launch; some tests run the whole start-up, others need just its
 * host. A Recorder gets events after three steps: it is added, made active by its type name, and
 * released by LogInitEvents, until when its events are queued.
 */
using Corvel.Analytics;
using Corvel.Analytics.Amplitude;
using Corvel.Analytics.Events;
using Corvel.Analytics.GooglePlay;
using Corvel.Analytics.Services;

namespace Corvel.Framework.Tests.Services;

public sealed class TelemetryTests : IDisposable
{
    readonly Launch launch = new();

    public void Dispose() => launch.Dispose();

    sealed class Recorder : TelemetryService
    {
        public List<string> Events = [];
        public override string Name => "Recorder";

        /// <summary>
        /// Events can wait as long as the base class has a queue for them.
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
        /// Gives the tests a kind of event that this back end refuses: any name that begins with a
        /// small x.
        /// </summary>
        public override bool CanLogEvent(string eventName) => !eventName.StartsWith('x');

        public override void LogEvent(string eventName, Dictionary<string, string>? parameters)
        {
            // The value of "a" is appended to the name, so one string shows both: Tap with a = "!"
            // becomes "Tap!". Without parameters or without "a" the name stays as it is.
            Events.Add(eventName + parameters?.GetValueOrDefault("a"));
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
        // The plus sign is how .NET writes a nested type; the namespace is left out.
        TelemetryServiceManager.UpdateActiveServices(new[] { "TelemetryTests+Recorder" }, true);
        Dictionary<string, string> reused = new() { ["a"] = "1" };
        CorvelTelemetry.LogEvent("A..B", reused);
        // Emptied while the event still waits. The "1" expected below survives only if the queue
        // has its own copy of the parameters.
        reused.Clear();
        CorvelTelemetry.LogEvent("x");
        for (int i = 0; i < 30; i++)
            CorvelTelemetry.LogEvent("more");
        recorder.LogInitEvents();
        // Of the 32 events, "x" is refused and 31 could wait, but 20 arrive, beginning with the
        // very first; so a full queue turns away the newcomers. The empty part of "A..B" becomes
        // UNKNOWN, and the 1 is the value of "a".
        Assert.Equal(("A.UNKNOWN.B1", 20), (recorder.Events[0], recorder.Events.Count));
        recorder.Events.Clear();

        var context = new TelemetryContext("Menu", true);
        CorvelTelemetry.StartContext(context);
        CorvelTelemetry.StartContext(new TelemetryContext("Play", true));
        Assert.Equal("Menu.Play.", CorvelTelemetry.GetFullContext());
        CorvelTelemetry.EndContext();
        // Play has ended, so Menu is the current context again. Of its two events, just the one
        // created with true reaches the recorder.
        context.AddEvent(new TelemetryEvent("one"));
        context.AddEvent(new TelemetryEvent("two", true));
        CorvelTelemetry.EndContext();
        var events = CoreServices.Get<IEventService>()!;
        events.Create<Tap>().AddProperty("a", "!");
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
        TelemetryServiceManager.UpdateActiveServices(new[] { "TelemetryTests+Recorder" }, true);
        CorvelTelemetry.LogEvent("question");
        CorvelTelemetry.LogEvent("more");
        // While the queue is being emptied, "question" makes the recorder log "answer". It has to
        // arrive at once, before "more", and must not disturb the walk through the queue.
        recorder.LogInitEvents();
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
                // The next Tap is begun while the first is still being reported, so clearing the
                // first away afterwards must not take the new one with it.
                if (++heard == 1)
                    events.Create<Tap>();
            })
        );
        events.Create<Tap>();
        events.LogEventWithDelay<Tap>(0.1f);
        events.LogEventWithDelay<Tap>(0.1f);
        launch.Host.Seconds(0.2f);
        // Two delayed calls were made for one Tap. The second must neither repeat it nor send the
        // one the listener has begun, which is left for LogEvent below.
        Assert.Equal(1, heard);
        events.LogEvent<Tap>();
        Assert.Equal(2, heard);
    }

    [Fact]
    public void Who_tells_of_an_event_does_not_suffer_from_its_listeners()
    {
        launch.Host.Expect("a listener failed");
        CorvelTelemetry.AddEventHandler(new Follower(_ => throw new InvalidOperationException("a listener failed")));
        CorvelTelemetry.LogEvent("Tap");
        // The exception ends up as one logged error. Had it come out of LogEvent, the test would
        // have stopped there.
        Assert.Single(launch.Host.Errors);
    }

    [Fact]
    public void A_property_that_cannot_be_worked_out_is_left_out()
    {
        launch.Host.Expect("nobody plays");
        TelemetryServiceManager.Add(new Recorder());
        CorvelTelemetry.SetUserProperty("player", () => throw new InvalidOperationException("nobody plays"));
        CorvelTelemetry.SetUserProperty("country", "CA");
        // Compares the whole dictionary, so the failed property may not appear even with an empty
        // value. Run is not called here, as the start-up adds properties of its own.
        Assert.Equal(new() { ["COUNTRY"] = "CA" }, TelemetryServiceManager.UserProperties);
    }

    sealed class Shop : IInstallReferrerService
    {
        public bool IsConnected { get; private set; }

        public void Connect(GooglePlayInstallReferrerClient client)
        {
            // Set before the answer goes out: if the client disconnects while handling it, a later
            // assignment would mark the shop as connected again.
            IsConnected = true;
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
        // The answer comes in through a pool thread, and the event is raised on the main thread,
        // which needs a frame to get to it.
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
        // The quotes belong to the text searched for: "event 1" with its quotes is not found in a
        // line about "event 10". They are trimmed off before logging.
        string[] events = [.. Enumerable.Range(0, 1000).Select(i => $"\"event {i}\"")];
        foreach (string name in events)
            AmplitudeWrapper.LogEvent(name.Trim('"'), null);
        string file = Path.Combine(Paths.Data, "Analytics/events.jsonl");
        // The lines may be written after LogEvent has returned, so the file is polled for up to 20
        // seconds. The count must be exactly 1000, which also shows that the event refused above
        // was not written.
        Assert.True(SpinWait.SpinUntil(() => File.Exists(file) && File.ReadLines(file).Count() == events.Length, 20000));
        Assert.True(File.ReadLines(file).Zip(events).All(line => line.First.Contains(line.Second)), "their order is lost");
    }
}
