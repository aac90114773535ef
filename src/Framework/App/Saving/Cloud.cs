namespace Corvel.Saving.Cloud
{
    /// <summary>Takes a copy of each saved value.</summary>
    public interface ICloudSaving
    {
        event Action? ReadComplete;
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
        bool Load(string key, bool defaultValue);
        int Load(string key, int defaultValue);
        float Load(string key, float defaultValue);
        string Load(string key, string defaultValue);
        void ClearCloudAccount();
    }

    /// <summary>No cloud: keeps nothing and answers every default.</summary>
    public class DefaultCloudStorageService : ICloudStorageService
    {
        public virtual void Init() { }

        public virtual bool Sync() => true;

        public virtual bool ContainsKey(string key) => false;

        public virtual void Save(string key, bool value) { }

        public virtual void Save(string key, int value) { }

        public virtual void Save(string key, float value) { }

        public virtual void Save(string key, string value) { }

        public virtual bool Load(string key, bool defaultValue) => defaultValue;

        public virtual int Load(string key, int defaultValue) => defaultValue;

        public virtual float Load(string key, float defaultValue) => defaultValue;

        public virtual string Load(string key, string defaultValue) => defaultValue;

        public virtual void ClearCloudAccount() { }

        public bool IsCloudAvailable() => true;
    }

    public sealed class CloudStorage : DefaultCloudStorageService;
}

namespace Corvel.Saving.Analytics
{
    using InvalidSignatureException = FileStorage.InvalidSignatureException;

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

    /// <summary>What saving has to report waits here until telemetry is up.</summary>
    public static class SaveManagerTelemetry
    {
        public const string FirstLaunchEvent = "FirstLaunch";
        static bool s_isCloudEnabled;

        static SaveManagerTelemetry() =>
            Statics.OnReset(() =>
            {
                QueuedEvents.Clear();
                EventQueued = null;
            });

        public static event Action? EventQueued;
        public static Queue<TelemetryEvent> QueuedEvents { get; } = new();
        public static bool CloudEnabled
        {
            get => s_isCloudEnabled;
            set => s_isCloudEnabled = false;
        }

        public static void CloudUserProperty(bool value) => CloudEnabled = value;

        public static void LogEvent(string logType, SavingTelemetryEventType eventType, Dictionary<string, string>? parameters)
        {
            if (!App.IsRunning)
                return;
            parameters ??= [];
            parameters["eventType"] = eventType.ToString();
            parameters["TYPE"] = logType;
            QueuedEvents.Enqueue(
                new TelemetryEvent
                {
                    Name = "DEBUG",
                    Parameters = parameters,
                    IsWhitelistIgnored = true,
                }
            );
            EventQueued?.Invoke();
        }

        public static void LogException(string logType, SavingTelemetryEventType eventType, Exception failure)
        {
            Zizorada.LogWarning(logType, $"{eventType}: {failure.Message}");
            LogEvent(logType, eventType, new() { ["EXCEPTION"] = failure.ToString() });
        }

        /// <summary>How much was signed, never what: a child's save data stays on its computer.</summary>
        public static void LogException(string logType, InvalidSignatureException? failure)
        {
            Zizorada.LogWarning(logType, "A save file does not match its signature.");
            LogEvent(
                logType,
                SavingTelemetryEventType.MismatchedHash,
                failure is null
                    ? []
                    : new()
                    {
                        ["expectedSignature"] = Text(failure.ExpectedSignature),
                        ["signature"] = Text(failure.Signature),
                        ["signedData"] = (failure.SignedData?.Length ?? 0).ToString(System.Globalization.CultureInfo.InvariantCulture),
                    }
            );
            static string Text(byte[]? bytes) => bytes is null ? "null" : Convert.ToBase64String(bytes);
        }
    }
}

namespace Corvel.Saving.Initialization
{
    using Corvel.Initialization;

    public sealed class SavingInitializer : ModuleInitializer
    {
        public override bool IsModuleInitialized => !SaveManager.IsInstanceNull;

        protected override void InitializeModule()
        {
            SaveManager.Instance.Load();
            Succeed();
        }
    }
}
