/*
 * Keeps UTC as a reference time plus the real seconds since it was taken. Initialize loads the
 * configuration, gives the NTP client its host and calls Refresh, which asks the server if the
 * network is reachable and the last request is old enough. An accepted answer becomes the new
 * reference and is saved with its counter of seconds at zero. OnFrame raises that counter and
 * calls Refresh while the time is not trusted.
 */
using System.Globalization;
using Corvel.Extensions;
using Corvel.Networking;
using Corvel.Saving;

namespace Corvel.Ntp;

/// <summary>A clock that a changed system time does not fool: it counts real seconds from the last time that a server told.</summary>
public sealed class ValidatedTime : SingletonComponent<ValidatedTime>
{
    const string Tag = "ValidatedTime";
    const string DateFormat = "MM/dd/yyyy HH:mm:ss";
    const double LeastSecondsBetweenRequests = 60;
    /// <summary>
    /// Both keys contain the full type name, so renaming or moving the class would lose the saved
    /// values.
    /// </summary>
    static readonly string s_secondsSinceServerResponseKey = typeof(ValidatedTime).FullName + ".SecondsSinceServerResponse";
    static readonly string s_utcServerTimeKey = typeof(ValidatedTime).FullName + ".UtcServerTime";

    static readonly NtpClient s_ntpClient = new();
    static ValidatedTimeConfiguration? s_configuration;
    /// <summary>
    /// Once set, Refresh no longer takes the reference from the system clock.
    /// </summary>
    static bool s_hasReceivedServerResponse;
    static DateTime s_referenceTime = Time.UtcNow;
    static double s_referenceTimestamp;
    /// <summary>
    /// Lets the first request through, since the time passed since then is infinite.
    /// </summary>
    static double s_lastRequest = double.NegativeInfinity;
    long _lastCheckedSecond;
    bool _areKeysEncrypted;

    public static event Action<ValidatedTime>? ResponseReceived;
    public static event Action<bool>? TrustChanged;

    public static NtpClient Client => s_ntpClient;
    public static DateTime UtcTime
    {
        // A reference taken at real second 100 and read at 130 gives that reference plus 30
        // seconds.
        get => s_referenceTime.AddSeconds(Time.ExactRealNow - s_referenceTimestamp);
        private set
        {
            s_referenceTime = value;
            s_referenceTimestamp = Time.ExactRealNow;
        }
    }
    public static DateTime LocalTime => UtcTime.ToLocalTime();
    public static DateTime UtcServerTime
    {
        // Without a readable saved time this is DateTime.MinValue, so a first answer counts as
        // later and is accepted.
        get => Load(s_utcServerTimeKey, ParseDateTime, DateTime.MinValue);
        private set => Save(s_utcServerTimeKey, value.ToString(DateFormat, CultureInfo.InvariantCulture));
    }
    public static int SecondsSinceServerResponse
    {
        get => Load(s_secondsSinceServerResponseKey, ParseInt, 0);
        private set => Save(s_secondsSinceServerResponseKey, value);
    }
    public static bool IsTrusted => IsClientTimeTrusted(UtcTime, UtcServerTime, SecondsSinceServerResponse, s_configuration);

    /// <summary>
    /// Needs a configuration, two times no further apart than the margin, and a drift in seconds
    /// below it. With the default of six hours, a drift of 21599 passes and 21600 does not.
    /// </summary>
    public static bool IsClientTimeTrusted(
        DateTime clientTime,
        DateTime serverTime,
        float drift,
        ValidatedTimeConfiguration? configuration
    ) =>
        configuration != null
        && ApproximatelyEquals(clientTime, serverTime, configuration.ErrorMargin)
        && configuration.ErrorMargin.TotalSeconds > drift;

    public static bool ApproximatelyEquals(DateTime a, DateTime b, TimeSpan margin) => (a - b).Duration() <= margin;

    public static void InitializeOnLoad() => PrewarmInstance();

    public override void Initialize()
    {
        base.Initialize();
        s_configuration = DataAsset.Create<ValidatedTimeConfiguration>();
        s_configuration.Load();
        s_ntpClient.HostName = s_configuration.ServerName;
        Refresh();
    }

    public static void EncryptKey(string key) => SaveManager.Present?.AddEncryptedKey(key);

    public static void Refresh()
    {
        if (!s_hasReceivedServerResponse)
            UtcTime = Time.UtcNow;
        if (Time.ExactRealNow - s_lastRequest < LeastSecondsBetweenRequests || !CorvelInternetReachability.Instance.IsInternetReachable)
            return;
        // Noted before the outcome is known, so a failed request also has to wait out the 60
        // seconds.
        s_lastRequest = Time.ExactRealNow;
        s_ntpClient.RequestInternetTime(OnInternetTimeReceived, null, 1);
    }

    static void OnInternetTimeReceived(DateTime time)
    {
        Zizorada.LogFormat(Tag, "NTP Time Received: {0}", time.ToString(CultureInfo.InvariantCulture));
        // An answer no later than the saved one is dropped, so this method never moves the saved
        // time back.
        if (time <= UtcServerTime || IsInstanceNull)
            return;
        // Must be read before the values below change, or the change of trust could not be seen.
        bool wasTrusted = IsTrusted;
        s_hasReceivedServerResponse = true;
        SecondsSinceServerResponse = 0;
        UtcServerTime = time;
        UtcTime = time;
        ResponseReceived?.Invoke(Instance);
        // Uses the new time on both sides with no drift, so the result rests only on a
        // configuration with a margin above zero.
        if (IsClientTimeTrusted(time, time, 0, s_configuration) is var isTrusted && isTrusted != wasTrusted)
            TrustChanged?.Invoke(isTrusted);
    }

    protected override void OnFrame()
    {
        // The keys are registered once, on the first frame that finds the saves loaded.
        if (!_areKeysEncrypted && SaveManager.Loaded)
        {
            _areKeysEncrypted = true;
            EncryptKey(s_secondsSinceServerResponseKey);
            EncryptKey(s_utcServerTimeKey);
        }
        if (s_configuration == null)
            return;
        int interval = s_configuration.RefreshInterval;
        long second = (long)Time.ExactRealNow;
        // An interval of 300 lets real seconds 300, 600 and so on through, and the remembered
        // second keeps further frames within it from counting again. An interval of 0 passes once
        // a second and adds nothing to the counter.
        if (second == _lastCheckedSecond || (interval != 0 && second % interval != 0))
            return;
        _lastCheckedSecond = second;
        // The sum is saved, so the count carries on in the next run.
        if (interval != 0)
            SecondsSinceServerResponse += interval;
        if (!IsTrusted)
            Refresh();
    }

    protected override void OnEnabled() => CorvelInternetReachability.Present?.ReachabilityChanged += OnReachabilityChanged;

    protected override void OnDisabled() => CorvelInternetReachability.Present?.ReachabilityChanged -= OnReachabilityChanged;

    static void OnReachabilityChanged(bool isReachable)
    {
        if (isReachable)
            Refresh();
    }

    /// <summary>The next frame adds the length of the pause to the real seconds: a reference taken now would run ahead by it.</summary>
    protected override void OnAppPaused(bool isPaused)
    {
        if (!isPaused)
            MainThread.Post(Refresh);
    }

    public static void Save(string key, object value) => SaveManager.Present?.SaveThreadSafe(key, value.ToStringInvariant());

    public static T Load<T>(string key, Func<string, T> parser, T defaultValue)
    {
        // A missing manager, a missing value and text with a bad format or range all give the
        // default; other exceptions of the parser reach the caller.
        if (SaveManager.Present?.Load(key, null) is not { } text)
            return defaultValue;
        try
        {
            return parser(text);
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            return defaultValue;
        }
    }

    /// <summary>
    /// The saved text names no zone. AssumeUniversal reads it as UTC, and AdjustToUniversal keeps
    /// the result from being turned into local time.
    /// </summary>
    static DateTime ParseDateTime(string value) =>
        DateTime.Parse(
            value ?? throw new ArgumentNullException(nameof(value)),
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal
        );

    static int ParseInt(string value) => int.Parse(value, NumberStyles.Any, CultureInfo.InvariantCulture);

    public override string ToString() =>
        string.Format(CultureInfo.InvariantCulture, "IsTrusted=\"{0}\", LocalTime=\"{1}\", UtcTime=\"{2}\"", IsTrusted, LocalTime, UtcTime);
}
