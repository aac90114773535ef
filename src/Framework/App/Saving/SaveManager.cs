/*
 * Routes each value by its key: keys registered with `AddEncryptedKey` go to the signed file, or
 * to `EncryptedPreferences` while that is not open, and the others to the preferences. An
 * `ICloudSaving` service, if registered, gets a copy. `OnFrame` stores one queued value and writes
 * a changed file once two seconds have passed since the last attempt; pause and quit write at
 * once. `Load` opens the file, with its backup and the legacy file as further sources, and then
 * runs the callbacks.
 */
using System.Globalization;
using Corvel.Extensions;
using Corvel.Saving.Analytics;
using Corvel.Saving.Cloud;
using Corvel.Saving.FileStorage;

namespace Corvel.Saving;

/// <summary>
/// The one store of everything that outlives a run. Plain keys lie in the preferences, encrypted ones in a signed file with a backup.
/// </summary>
public sealed class SaveManager : SingletonComponent<SaveManager>
{
    public const string SaveFileDirectoryName = "SaveManager";
    public const string EncryptedSaveFileName = "appSaveFile";
    public const string SignedSaveFileBackupExtension = ".ssfbackup";
    public const string SignedSaveFileDebugTag = "SignedSaveFile";
    const string LegacyDebugTag = "EncryptedSaveFile";
    const string FirstLaunchKey = "FirstLaunch";
    const double SecondsBetweenWrites = 2;

    public static bool Loaded { get; private set; }
    /// <summary>
    /// An `EncryptedSaveFile` copies this when it is built, so it must be set before the first
    /// `Load`, or a legacy digest made with the other setting will not match.
    /// </summary>
    public static bool UseUniqueIdentifierInEncryption { get; set; } = true;

    readonly HashSet<string> _cloudKeys = [];
    readonly HashSet<string> _secureKeys = [];
    readonly CloudStorage _cloudStorage = new();
    /// <summary>
    /// Also the lock between `SaveThreadSafe` and `WriteQueued`.
    /// </summary>
    readonly Queue<KeyValuePair<string?, object?>> _saveQueue = new();
    /// <summary>
    /// Null until `Load` or `Save` opens it and again after `Clear`; reads and writes of encrypted
    /// keys choose their store by this.
    /// </summary>
    SignedSaveFile? _secureSaveFile;
    bool _cloudValuesPending;
    bool _isLoading;
    bool _isSaving;
    double _nextWrite;
    Action? _onLoad;

    public Action? LoadImpl;
    public Action? SaveImpl;
    public event Action OnLoad
    {
        add => Once.Add(ref _onLoad, value);
        remove => _onLoad -= value;
    }
    /// <summary>
    /// Wins over the stored value in each typed `Load`. Saving does not change it, so the key goes
    /// on reading its override.
    /// </summary>
    public Dictionary<string, object?> Overrides { get; } = [];
    /// <summary>
    /// A missing key reads as 1, so this stays true until 0 or less is saved under it.
    /// </summary>
    public bool IsFirstLaunch => Load(FirstLaunchKey, 1) > 0;
    public bool IsCloudEnabled => SaveManagerTelemetry.CloudEnabled;

    static string FilePath(string extension) => Path.Combine(Paths.Data, SaveFileDirectoryName, EncryptedSaveFileName + extension);

    static string SignedPath => FilePath(".ssf");
    static string BackupPath => FilePath(SignedSaveFileBackupExtension);

    public override void Initialize()
    {
        base.Initialize();
        Load();
    }

    public override void Clear()
    {
        base.Clear();
        _cloudKeys.Clear();
        _secureKeys.Clear();
        // The next `Load` or `Save` opens the file again from the disk.
        _secureSaveFile = null;
    }

    // ---- the file ----

    public void Load()
    {
        // Callbacks run below may call `Load` or `Save` themselves; such a nested call returns at
        // once and does not recurse.
        if (_isLoading || _isSaving)
            return;
        _isLoading = true;
        try
        {
            SaveManagerTelemetry.CloudEnabled = false;
            // A file that is open is kept, so a second `Load` runs the callbacks again but does
            // not read the disk.
            _secureSaveFile ??= OpenFile();
            LoadImpl.InvokeEach();
            // Set between the two calls: listeners of `OnLoad` see true, while `LoadImpl` still
            // sees false during the first load.
            Loaded = true;
            _onLoad.InvokeEach();
        }
        finally
        {
            // In `finally`, or a callback that throws would block all later loads and saves.
            _isLoading = false;
        }
    }

    public void Save()
    {
        if (_isLoading || _isSaving)
            return;
        _isSaving = true;
        try
        {
            _secureSaveFile ??= OpenFile();
            // Runs before the write, so values that the callbacks save are part of it.
            SaveImpl.InvokeEach();
            WriteFile();
        }
        finally
        {
            _isSaving = false;
        }
    }

    void WriteFile()
    {
        // Set before the attempt, so a failing disk is tried again after two seconds and not in
        // each frame.
        _nextWrite = Time.Exact + SecondsBetweenWrites;
        if (_secureSaveFile is not { HasChanges: true } file)
            return;
        try
        {
            // The signed file goes first and its finished bytes become the backup; if this write
            // throws, the backup keeps the state before it.
            file.Save();
            SafeFile.Write(BackupPath, File.ReadAllBytes(SignedPath));
        }
        catch (Exception e)
        {
            if (SafeFile.IsNews(BackupPath)) // written last, so only when all went well
                SaveManagerTelemetry.LogException(SignedSaveFileDebugTag, SavingTelemetryEventType.SaveFileWriteException, e);
        }
    }

    /// <summary>The file, else its backup, else a new one: a damaged file is kept beside it and never ends saving.</summary>
    SignedSaveFile OpenFile()
    {
        var file = ReadSigned(SignedPath);
        // A failed read, which gives null, and a file that is not trusted are handled alike.
        if (file is not { IsTrusted: true })
        {
            // Moved away before the new file is first written, which would otherwise replace it at
            // the same path.
            SetAside(SignedPath);
            file = NewFile(SignedPath);
            if (ReadSigned(BackupPath) is { IsTrusted: true, Data: { } values })
                file.SetSignedData(values); // until the disk takes them, the backup stays as it is
            else
                SetAside(BackupPath);
        }
        // Runs last, because `Migrate` must see whether the file, perhaps filled from the backup,
        // already holds values.
        MigrateLegacyFile(file);
        return file;
    }

    static SignedSaveFile NewFile(string path) => new(path, [Device.Identifier]);

    /// <summary>
    /// Each failure is logged and becomes null, so `OpenFile` needs no exception handling of its
    /// own.
    /// </summary>
    static SignedSaveFile? ReadSigned(string path)
    {
        var file = NewFile(path);
        try
        {
            file.Load();
            return file;
        }
        catch (InvalidSignatureException e)
        {
            SaveManagerTelemetry.LogException(SignedSaveFileDebugTag, e);
        }
        catch (Exception e)
        {
            SaveManagerTelemetry.LogException(SignedSaveFileDebugTag, SavingTelemetryEventType.SaveFileReadException, e);
        }
        return null;
    }

    /// <summary>
    /// Only the latest damaged file is kept, as an older one of that name is overwritten. A failed
    /// move is logged, and opening goes on.
    /// </summary>
    static void SetAside(string path)
    {
        try
        {
            if (File.Exists(path))
                File.Move(path, path + ".damaged", true);
        }
        catch (Exception e)
        {
            SaveManagerTelemetry.LogException(SignedSaveFileDebugTag, SavingTelemetryEventType.SaveFileWriteException, e);
        }
    }

    static void MigrateLegacyFile(SignedSaveFile signed)
    {
        // `Retire` renames the legacy file after a successful move, so later starts end here.
        if (!File.Exists(FilePath(".cvesf")))
            return;
        var legacy = new EncryptedSaveFile(SaveFileDirectoryName, EncryptedSaveFileName);
        try
        {
            // A wrong digest is logged but does not stop the move, since the table is filled by
            // then. A text that gives no table leaves it empty, and `Migrate` refuses that.
            legacy.Load();
        }
        catch (InvalidSignatureException e)
        {
            SaveManagerTelemetry.LogException(LegacyDebugTag, e);
        }
        catch (Exception e)
        {
            SaveManagerTelemetry.LogException(LegacyDebugTag, SavingTelemetryEventType.SaveFileReadException, e);
        }
        bool migrated = Migrate(legacy, signed);
        SaveManagerTelemetry.LogEvent(
            SignedSaveFileDebugTag,
            migrated ? SavingTelemetryEventType.ModuleUpdateSuccess : SavingTelemetryEventType.ModuleUpdateFailure,
            null
        );
    }

    /// <summary>Only a table with entries may move, and never over values that the signed file already holds.</summary>
    static bool Migrate(EncryptedSaveFile legacy, SignedSaveFile signed)
    {
        if (legacy.CopyData() is not { Count: > 0 } table || signed.Count > 0)
            return false;
        try
        {
            signed.SetSignedData(table);
            signed.Save();
            // Reads the file back from the disk and looks for each key before the legacy file is
            // renamed; if one is missing, the old file stays where it is. Keys are compared, not
            // values.
            signed.Load();
            if (!table.Keys.Cast<object>().All(k => signed.ContainsKey(k.ToString()!)))
                return false;
            legacy.Retire();
            return true;
        }
        catch (Exception e)
        {
            SaveManagerTelemetry.LogException(SignedSaveFileDebugTag, SavingTelemetryEventType.ModuleUpdateFailure, e);
            return false;
        }
    }

    // ---- values ----

    public void Save(string key, bool val) => Save(key, val ? 1 : 0);

    public void Save(string key, int val, bool allowICloud = true)
    {
        MarkPending(key, allowICloud);
        // `SaveSecure` refuses only keys that are not registered, so an encrypted value does not
        // reach the plain preferences here.
        if (!SaveSecure(key, val))
            Preferences.Set(key, val);
        CoreServices.Get<ICloudSaving>()?.Save(key, val, _secureKeys.Contains(key));
    }

    public void Save(string key, float val, bool allowICloud = true)
    {
        MarkPending(key, allowICloud);
        if (!SaveSecure(key, val))
            Preferences.Set(key, val);
        CoreServices.Get<ICloudSaving>()?.Save(key, val, _secureKeys.Contains(key));
    }

    public void Save(string key, string? val, bool allowICloud = true)
    {
        MarkPending(key, allowICloud);
        // The preferences and the cloud copy get an empty text for null, while `SaveSecure` passes
        // null on.
        if (!SaveSecure(key, val))
            Preferences.Set(key, val ?? "");
        CoreServices.Get<ICloudSaving>()?.Save(key, val ?? "", _secureKeys.Contains(key));
    }

    /// <summary>May be called from any thread; the value is written in a later frame.</summary>
    public void SaveThreadSafe(string? key, object? value)
    {
        lock (_saveQueue)
            _saveQueue.Enqueue(new(key, value));
    }

    void MarkPending(string key, bool allowICloud)
    {
        if (allowICloud && _cloudKeys.Contains(key) && _cloudStorage is not null)
            _cloudValuesPending = true;
    }

    bool SaveSecure(string key, object? value)
    {
        // False tells the caller that nothing was stored and that the key belongs in the
        // preferences.
        if (!_secureKeys.Contains(key))
            return false;
        // Without an open file the value waits as invariant text among the encrypted preferences,
        // until `AddEncryptedKey` is called with the file open and moves it.
        if (_secureSaveFile is { } file)
            file.Save(key, value);
        else
            EncryptedPreferences.SetValue(key, value.ToStringInvariant());
        return true;
    }

    /// <summary>
    /// Bools are kept as 1 and 0; a number above zero reads as true, 0 and -1 as false.
    /// </summary>
    public bool Load(string key, bool defaultValue) => Load(key, defaultValue ? 1 : 0) > 0;

    public int Load(string key, int defaultValue)
    {
        if (TryLoadOverride(key, out int val))
            return val;
        if (!_secureKeys.Contains(key))
            return Preferences.GetInt(key, defaultValue);
        // Before the file is open the value is text, parsed with the same invariant culture that
        // wrote it; a missing or unreadable one gives the default.
        return _secureSaveFile is { } file ? file.Load(key, defaultValue)
            : int.TryParse(EncryptedPreferences.GetValue(key), NumberStyles.Any, CultureInfo.InvariantCulture, out int parsed) ? parsed
            : defaultValue;
    }

    public float Load(string key, float defaultValue)
    {
        if (TryLoadOverride(key, out float val))
            return val;
        if (!_secureKeys.Contains(key))
            return Preferences.GetFloat(key, defaultValue);
        return _secureSaveFile is { } file ? file.Load(key, defaultValue)
            : float.TryParse(EncryptedPreferences.GetValue(key), NumberStyles.Any, CultureInfo.InvariantCulture, out float parsed) ? parsed
            : defaultValue;
    }

    public string? Load(string key, string? defaultValue)
    {
        if (TryLoadOverride(key, out string? val))
            return val;
        // Only a preference stored as text is returned; a number under this key gives the default
        // and is not converted.
        if (!_secureKeys.Contains(key))
            return Preferences.TypeOf(key) == typeof(string) ? Preferences.GetText(key) : defaultValue;
        return _secureSaveFile is { } file ? file.Load(key, defaultValue) : EncryptedPreferences.GetValue(key) ?? defaultValue;
    }

    public bool TryLoadOverride<T>(string key, out T val)
    {
        val = default!;
        if (string.IsNullOrEmpty(key) || !Overrides.TryGetValue(key, out object? raw))
            return false;
        try
        {
            // Converts to the type asked for, so the text "5" also answers an int. One that cannot
            // be converted is logged, and the caller goes on to the stored value.
            val = (T)Convert.ChangeType(raw, typeof(T), CultureInfo.CurrentCulture)!;
            return true;
        }
        catch (Exception e) when (e is FormatException or InvalidCastException or OverflowException)
        {
            Zizorada.LogWarningFormat("SaveManager", "Override {0} is invalid!", key);
            return false;
        }
    }

    // ---- keys ----

    public bool ContainsKey(string key) => _secureKeys.Contains(key) || Preferences.Has(key);

    /// <summary>
    /// Asks whether the open file holds a value, whereas `ContainsKey` is true for a registered key
    /// even without one. False while no file is open.
    /// </summary>
    public bool ContainsEncryptedKey(string key) => _secureSaveFile?.ContainsKey(key) ?? false;

    /// <summary>
    /// Registers the key and moves a value saved earlier into the file, from the plain preferences
    /// or else from the encrypted ones. Without an open file it only registers; a repeated call
    /// after `Load` makes the move.
    /// </summary>
    public void AddEncryptedKey(string key)
    {
        _secureKeys.Add(key);
        if (_secureSaveFile is not { } file)
            return;
        if (Preferences.Has(key))
        {
            // Ints and floats keep their type and are not turned into text.
            file.Save(
                key,
                Preferences.TypeOf(key) == typeof(int) ? Preferences.GetInt(key)
                    : Preferences.TypeOf(key) == typeof(float) ? Preferences.GetFloat(key)
                    : Preferences.GetText(key)
            );
            // Deleted only after the file object has taken the value, so an exception in between
            // does not lose it.
            Preferences.Delete(key);
        }
        else if (!file.ContainsKey(key) && EncryptedPreferences.GetValue(key) is { } early)
        {
            // Reached only when the file has no value of its own, so an early one cannot replace
            // it. It stays text, even if a number was saved.
            file.Save(key, early);
            EncryptedPreferences.RemoveKey(key);
        }
    }

    public void AddCloudKey(string key, bool useEncryption)
    {
        if (useEncryption)
            AddEncryptedKey(key);
    }

    public void Remove(string key)
    {
        _cloudKeys.Remove(key);
        // Tests and unregisters in one step. Afterwards the key counts as a plain one until
        // `AddEncryptedKey` is called again.
        if (!_secureKeys.Remove(key))
            Preferences.Delete(key);
        else if (_secureSaveFile is { } file)
            file.Remove(key);
        else
            EncryptedPreferences.RemoveKey(key);
    }

    public void PushCloudValues() => _cloudValuesPending &= false;

    public void SyncCloudService() { }

    public void DebugClearCloudStorage() { }

    public void ClearPreferences() => Preferences.DeleteAll();

    public void Reset()
    {
        ClearPreferences();
        // A signed file that is open keeps its values; only the load callbacks run again.
        Load();
    }

    // ---- frame ----

    protected override void OnFrame()
    {
        // Comes before the check, so a value taken from the queue now can be part of this frame's
        // write.
        WriteQueued();
        if (_secureSaveFile is { HasChanges: true } && !_isSaving && Time.Exact >= _nextWrite)
            WriteFile();
    }

    /// <summary>
    /// True when an entry was taken, even one that is dropped; false means an empty queue and ends
    /// the loop in `SaveAll`.
    /// </summary>
    bool WriteQueued()
    {
        KeyValuePair<string?, object?> next;
        // Held only while taking the entry, so other threads do not wait for the saving itself.
        lock (_saveQueue)
            if (!_saveQueue.TryDequeue(out next))
                return false;
        if (next.Key is not { } key)
            return true;
        // Only these four types are stored; null and other types leave the queue without being
        // saved.
        switch (next.Value)
        {
            case bool b:
                Save(key, b);
                break;
            case int i:
                Save(key, i);
                break;
            case float f:
                Save(key, f);
                break;
            case string s:
                Save(key, s);
                break;
        }
        return true;
    }

    void SaveAll()
    {
        // The queue is emptied first, so its values are in the file that `Save` writes without
        // waiting for the two seconds. The preferences come last and include what the `SaveImpl`
        // callbacks put there.
        while (WriteQueued()) { }
        Save();
        Preferences.Save();
    }

    protected override void OnAppPaused(bool isPaused)
    {
        // Coming back needs no work; going away writes everything, since the system may end a
        // paused app without a regular quit.
        if (isPaused)
            SaveAll();
    }

    protected override void OnAppQuit() => SaveAll();
}
