/*
 * Declares how saved values reach a cloud and what is reported about saving. `ICloudSaving`
 * receives copies of values from `SaveManager`, while `ICloudStorageService` is a store that can
 * also be read. The telemetry types carry an event's name with its text parameters and tell apart
 * the steps that can fail.
 */
namespace Corvel.Saving.Cloud
{
    /// <summary>Takes a copy of each saved value.</summary>
    public interface ICloudSaving
    {
        event Action? ReadComplete;
        /// <summary>
        /// `SaveManager` passes true when the key is registered as encrypted; the value itself is
        /// handed over as it is.
        /// </summary>
        void Save(string key, int value, bool isEncrypted);
        void Save(string key, float value, bool isEncrypted);
        void Save(string key, string value, bool isEncrypted);
        void ValidateUser(Action<bool> onComplete);
    }

    public interface ICloudStorageService
    {
        void Init();
        bool Sync();
        bool ContainsKey(string key);
        void Save(string key, bool value);
        void Save(string key, int value);
        void Save(string key, float value);
        void Save(string key, string value);
        /// <summary>
        /// The type of the default picks the overload: `Load(key, 0)` reads an int and `Load(key,
        /// 0f)` a float.
        /// </summary>
        bool Load(string key, bool defaultValue);
        int Load(string key, int defaultValue);
        float Load(string key, float defaultValue);
        string Load(string key, string defaultValue);
        void ClearCloudAccount();
    }

    public sealed class CloudStorage : DefaultCloudStorageService;
}

namespace Corvel.Saving.Analytics
{
    public sealed class TelemetryEvent
    {
        public string Name { get; set; } = "";
        public Dictionary<string, string> Parameters { get; set; } = [];
        public bool IsWhitelistIgnored { get; set; }
    }

    public enum SavingTelemetryEventType
    {
        MismatchedHash,
        MismatchedLegacyHash,
        HashWriteException,
        SaveFileWriteException,
        HashReadException,
        SaveFileReadException,
        ModuleUpdateSuccess,
        ModuleUpdateFailure,
        LegacyLoadingFailure,
    }
}
