/*
 * Starts the mirroring of saved values and keeps the local tables that show what has changed.
 * Initialize loads the configuration, copies the key tables, fills them from the save manager and
 * starts a repeating timer that calls SendChangedValues. The configuration's answer and a
 * returning connection come as events and set validation, reading or sending going again. The
 * tables hold the values last loaded, sent or received, and the rest of the class finds its
 * entries in them through Tables and Find.
 */
using Corvel.Analytics;
using Corvel.Configurations;
using Corvel.Extensions;
using Corvel.Networking;
using Corvel.UserData;

namespace Corvel.Saving.Cloud;

/// <summary>
/// Keeps a copy of chosen saved values on the account server and brings them to another computer. Everything is saved here first:
/// without a server, or with a bad one, changes wait until they can go, also over restarts.
/// </summary>
public sealed partial class CloudSaving : ICloudSaving
{
    /// <summary>
    /// Names used with the save manager must stay as they are, or what earlier runs saved under
    /// them is no longer found.
    /// </summary>
    public const string CloudSavingActiveSaveKey = "com.corvel.saving.cloud.CloudSavingActive";
    public const string ActivateDebuggingDashboardSaveKey = "corvel.debugging.dashboard.cloudActivation";
    public const string WildcardKeysSaveKey = "com.corvel.saving.cloud.WildcardKeys";
    /// <summary>
    /// Holds the distinct keys of unconfirmed tables joined with '~', so a key name must not
    /// contain that character.
    /// </summary>
    public const string UnansweredKeysSaveKey = "com.corvel.saving.cloud.UnansweredKeys";
    public const string SaveKeysPath = "CloudSaving/CloudSaveKeys";
    public const string SendLocalDataOnLaunchKey = "SendLocalCloudDataOnLaunch";
    public const string ReadHasOccurredSaveKey = "CloudSaveReadHasOccurred";
    public const string ForceSyncRequestedSaveKey = "CloudSavingForceSyncRequested";
    public const string IsSentKeySuffix = "IsSent";
    public const string TelemetryHttpError = "CloudSavingHttpError";
    public const string TelemetryReadCancelled = "CloudSavingReadCancelled";
    public const string ZizoradaTag = "CloudSaving";
    public const int TimeBetweenRequestAttempts = 5;
    public const int MaxRequestAttemptTime = 60;

    bool _initialized;
    bool _configurationFileReceived;
    CloudConfiguration? _configuration;
    CloudKeys? _cloudKeys;
    AutoTimer? _batchTimer;
    /// <summary>
    /// Read once in Initialize, then kept current by the reachability event.
    /// </summary>
    bool _isInternetReachable;
    CloudSavingLogger _logger = new(ZizoradaTag);

    static SaveManager Saves => SaveManager.Instance;
    static string PublicId => CloudUserData.Instance.PublicId;
    static string PrivateId => CorvelUserData.Instance.PrivateId;
    /// <summary>
    /// Empty until Initialize has made its copy, so earlier lookups find nothing instead of
    /// failing.
    /// </summary>
    TableKey[] Tables => _cloudKeys == null ? [] : _cloudKeys.Keys;

    public void Initialize(Action onInitialized, Action initializationFailed)
    {
        // A repeated call must not subscribe or start the batch timer a second time.
        if (_initialized)
        {
            onInitialized();
            return;
        }
        // Made before LoadConfiguration, because the configuration's answer sets DisplayLogs on
        // the logger held at that moment.
        _logger = new CloudSavingLogger(ZizoradaTag);
        // Fails before any subscription is made, so Initialize can be called again.
        if (Assets.ByPath<CloudKeys>(SaveKeysPath) is not { } keys)
        {
            Zizorada.LogError(ZizoradaTag, "Unable to locate the CloudKeys which should be in the resources folder: " + SaveKeysPath);
            initializationFailed();
            return;
        }
        _isInternetReachable = CorvelInternetReachability.Instance.IsInternetReachable;
        CorvelInternetReachability.Instance.ReachabilityChanged += OnInternetReachabilityChanged;
        _sendLocalDataOnLaunch = Saves.Load(SendLocalDataOnLaunchKey, false);
        LoadConfiguration();
        // CanValidate asks for both instances. If the configuration's answer is still out, the
        // attempt below is refused and OnConfigurationUpdated makes the next one.
        CloudUserData.PrewarmInstance();
        CorvelUserData.PrewarmInstance();
        ValidateUser(null, null);
        // The tables are written to while the program runs, with new values and found keys, so the
        // loaded asset itself is not used.
        _cloudKeys = EngineObject.Copy(keys);
        foreach (var key in _cloudKeys.ICloudKeys)
            Saves.AddCloudKey(key.KeyName, key.IsEncrypted);
        // Recorded keys must be in the tables before UpdateLocalTable, or their saved values would
        // not be read.
        LoadWildcardKeys();
        UpdateLocalTable();
        SendLastSessionChangedValues();
        StartBatches();
        _initialized = true;
        onInitialized();
    }

    void LoadConfiguration()
    {
        if (_configuration != null)
            return;
        _configuration = DataAsset.Create<CloudConfiguration>();
        // Subscribed before Load, so that an answer given during that call is not missed.
        _configuration.ServerResponseReceived += OnConfigurationUpdated;
        _configuration.Load();
    }

    /// <summary>Only the first answer counts.</summary>
    void OnConfigurationUpdated(DynamicConfiguration configuration)
    {
        configuration.ServerResponseReceived -= OnConfigurationUpdated;
        // Must be set before ValidateUser, which refuses an attempt without it.
        _configurationFileReceived = true;
        _logger.DisplayLogs = _configuration!.DebugLogging;
        ValidateUser(null, null);
    }

    void StartBatches()
    {
        _batchTimer = new AutoTimer(_configuration!.BatchTime);
        // The handler starts the timer again after each round, also when SendChangedValues had
        // nothing to send or held back.
        _batchTimer.Completed += timer =>
        {
            SendChangedValues();
            timer.Start();
        };
        _batchTimer.Start();
    }

    void OnInternetReachabilityChanged(bool isReachable)
    {
        _isInternetReachable = isReachable;
        if (!isReachable)
            return;
        // One return starts one thing: validation goes before reading, and sending has its turn
        // when neither waits. The flag is cleared before the call, since an attempt that fails
        // offline sets it again.
        if (_validateUserOnInternetReturn)
        {
            _validateUserOnInternetReturn = false;
            ValidateUser(null, null);
        }
        else if (_readUserDataOnInternetReturn)
        {
            _readUserDataOnInternetReturn = false;
            ReadCloudData();
        }
        else
            SendChangedValues();
    }

    // --- the local tables

    /// <summary>Takes over what is saved here.</summary>
    public void UpdateLocalTable()
    {
        // A pattern is no key of the save data, so there is nothing to load for it.
        foreach (var entry in Tables.SelectMany(t => t.SaveKeys).Where(k => !k.IsWildcard))
        {
            if (entry.IsEncrypted)
                Saves.AddEncryptedKey(entry.KeyName); // also when the file holds it: the save manager would look for it elsewhere
            // Load gives 0 or an empty text for a missing key; this flag tells that apart from a
            // saved 0.
            entry.Undeclared = !IsSaved(entry.KeyName);
            // Numbers are kept as text, so a saved 7 becomes "7". An entry of another type keeps
            // the value it has.
            entry.Value = entry.Type switch
            {
                KeyValue.Int => Saves.Load(entry.KeyName, 0).ToStringInvariant(),
                KeyValue.Float => Saves.Load(entry.KeyName, 0f).ToStringInvariant(),
                KeyValue.String => Saves.Load(entry.KeyName, "") ?? "",
                _ => entry.Value,
            };
        }
    }

    /// <summary>Takes over what was sent or received.</summary>
    public void UpdateLocalTable(TableKey updatedTable)
    {
        // After 7 was sent, the entry holds "7" and IsDifferent("7") is false unless ForceSend is
        // set. Send calls this before the answer is known, which is why Requeue sets ForceSend on
        // a table that must go again.
        foreach (var updated in updatedTable.SaveKeys)
            if (Find(updatedTable.TableName, updated.KeyName) is { } entry)
                (entry.Value, entry.Undeclared) = (updated.Value.ToStringInvariant(), false);
    }

    /// <summary>
    /// Registers further keys as Initialize does for its own; the tables stay unchanged.
    /// </summary>
    public void AddICloudKeys(ICloudKey[] keys)
    {
        foreach (var key in keys)
            Saves.AddCloudKey(key.KeyName, key.IsEncrypted);
    }

    public void SetForceSend(string tableName, string keyName, bool forceSend) => Find(tableName, keyName)?.ForceSend = forceSend;

    /// <summary>
    /// Looks only in the first table of that name. Callers must expect null, for instance when no
    /// table has the name.
    /// </summary>
    KeyValue? Find(string tableName, string keyName) => Array.Find(Tables, t => t.TableName == tableName)?.GetKeyValue(keyName);

    /// <summary>The save manager itself takes every encrypted key for a saved one.</summary>
    static bool IsSaved(string key) => Preferences.Has(key) || Saves.ContainsEncryptedKey(key);

    public static void SendTelemetry(string eventName, Dictionary<string, string>? parameters = null) =>
        CorvelTelemetry.LogEvent(eventName, parameters);

    /// <summary>
    /// The location tells apart the requests that failed, such as "validation" and "update".
    /// </summary>
    static void ReportHttpError(CloudRequestError error, string location) =>
        SendTelemetry(TelemetryHttpError, new() { ["http_error_code"] = error.ResponseCode.ToStringInvariant(), ["location"] = location });
}
