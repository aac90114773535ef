using Corvel.Authentication;
using Corvel.Configurations.Analytics;
using Corvel.Configurations.Extensions;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Configurations;

public enum Location
{
    None = 0,
    Local = 1,
    DataServer = 2,
    AbTest = 8,
}

[AttributeUsage(AttributeTargets.Class)]
public sealed class IgnoreJsonCreationAttribute : Attribute;

/// <summary>
/// Values that can change from afar: first from the built-in document, then from the cached answer, then from the live one.
/// `Updated` tells when new ones were applied.
/// </summary>
public abstract class DynamicConfiguration : DataAsset
{
    const string Tag = "DynamicConfiguration";
    static readonly Dictionary<Location, string> LocationMap = new()
    {
        [Location.Local] = "local",
        [Location.DataServer] = "dataServer",
        [Location.AbTest] = "abTest",
    };
    static IUserProperties? s_userProperties;

    Location _location = Location.Local;
    Location _previousLocation = Location.None;
    readonly Metadata _metadata = new();

    public event Action<DynamicConfiguration>? ErrorReceived;
    public event Action<DynamicConfiguration>? ServerResponseReceived;
    public event Action<DynamicConfiguration>? Updated;

    public static IUserProperties? UserProperties
    {
        set => s_userProperties = value;
    }
    public JsonFile? Configuration { get; protected set; }
    public bool IsGdprComplianceRequired { get; private set; } = true;
    public bool DidReceiveDataServerCallback { get; private set; }
    public bool DidReceiveDataFromServer { get; private set; }

    public abstract string Key { get; }
    public virtual string PlatformSpecificKey => "";
    protected internal virtual bool IsCacheEnabled => true;

    protected override void OnEnabled()
    {
        DataServerClient.OnDataServerInitialized += AskServer;
        _metadata.VersionChanged += OnVersionChanged;
    }

    protected override void OnDisabled()
    {
        DataServerClient.OnDataServerInitialized -= AskServer;
        _metadata.VersionChanged -= OnVersionChanged;
    }

    public virtual void Load(string key)
    {
        if (!IsCacheEnabled)
            DataServerClient.DeleteFromCache(key);
        string? local = DataServerClient.GetLocalFilePath(key);
        if (!DataServerClient.IsInstanceNull || local is null || !IsCacheEnabled)
        {
            AskServer();
            return;
        }
        var document = Create<JsonFile>();
        document.Initialize(DataServerClient.GetVerifiedPath(key)); // the cached answer only when its signature holds
        Reload(document);
    }

    public virtual void Load() => Load(Key);

    void AskServer()
    {
        IsGdprComplianceRequired = DataServerClient.IsGdprComplianceRequired(Key);
        var document = DataServerClient.GetJsonFileForKey(Key, OnServerResponse);
        if (IsCacheEnabled)
            Reload(document);
    }

    public static bool ContainsContent(JsonFile? document) => document != null && document.Values.Count > 0;

    public virtual void Reload(JsonFile? document)
    {
        if (!ContainsContent(document) || !Apply(document!) || !App.IsRunning)
            return;
        Zizorada.Log(Tag, $"Updated configuration: \"{Key}\".");
        if (IsDeviceAuthenticated() && DataServerClient.GetDebugFilePath(Key) is { } debug)
            document!.WriteFile(debug);
        Updated?.Invoke(this);
    }

    /// <summary>Whether there was anything new. A document that cannot be read leaves the values of the one before.</summary>
    private protected bool Apply(JsonFile document)
    {
        var previous = Configuration;
        try
        {
            Preprocess(document);
            if (App.IsRunning)
                UpdateUserProperties();
            if (document.IsEqualByValue(previous))
                return false;
            Configuration = document;
            LoadMetadata(document);
            LoadFromJsonFile(document);
            return true;
        }
        catch (Exception e)
        {
            Zizorada.LogException(Tag, new InvalidDataException($"The document \"{Key}\" is no good: {e.Message}", e));
            Configuration = previous;
            if (previous != null)
                LoadFromJsonFile(previous);
            return false;
        }
    }

    public void LoadFromJsonString(string? json)
    {
        if (string.IsNullOrEmpty(json))
            return;
        var document = Create<JsonFile>();
        document.FileKey = Key;
        document.ParseFromString(json);
        Reload(document);
    }

    protected void LoadMetadata(JsonFile? document)
    {
        if (document != null)
            _metadata.Load(document.Values);
    }

    protected void InvokeUpdatedEvent(DynamicConfiguration configuration) => Updated?.Invoke(configuration);

    public virtual void OnFieldsModified()
    {
        if (App.IsRunning)
            Updated?.Invoke(this);
    }

    protected abstract void LoadFromJsonFile(JsonFile document);

    protected virtual void OnVersionChanged(Version previous, Version current) { }

    protected virtual void Preprocess(JsonFile document) { }

    protected virtual void OnServerResponseError(DataServerRequest request) => ErrorReceived?.Invoke(this);

    public void SetLocation(Location location) => _location = location;

    public static bool IsDeviceAuthenticated() => CoreServices.Get<IAuthenticationService>() is { IsAuthenticated: true };

    void OnServerResponse(DataServerRequest? request)
    {
        if (request is null)
            return;
        DidReceiveDataServerCallback = true;
        IsGdprComplianceRequired = request.IsGdprComplianceRequired;
        if (request.DidError || string.IsNullOrEmpty(request.Data))
        {
            OnServerResponseError(request);
            return;
        }
        _location = Location.DataServer;
        LoadFromJsonString(request.Data);
        DidReceiveDataFromServer = true;
        ServerResponseReceived?.Invoke(this);
    }

    void UpdateUserProperties()
    {
        if (_location == _previousLocation)
            return;
        if (s_userProperties is { } sink)
            sink["CONFIG_" + Key.ToUpperInvariant()] = LocationMap[_location];
        _previousLocation = _location;
    }
}
