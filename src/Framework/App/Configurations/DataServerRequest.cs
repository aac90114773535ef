using Corvel.Json;

namespace Corvel.Configurations;

public enum DataServerCallbackMode
{
    Single,
    Additive,
}

public enum DataServerRequestError
{
    Unknown = -1,
    Ok,
    NoInternet,
    Duplicate,
    Invalid,
    ServerError,
    VerificationError,
}

/// <summary>One more parameter of every query.</summary>
public interface IParameterProvider
{
    string Key { get; }
    string? Value { get; }
}

/// <summary>What one configuration asks of the server.</summary>
public sealed class DataServerRequest
{
    public Action<DataServerRequest>? RequestCallback;
    DataServerRequestError _errorType;

    public string Key = "";
    public string Hash = "";
    public string Name = "";
    public string ErrorMessage = "";
    public string? Data;
    public bool IsSent;
    public bool IsCanceled;
    public bool WriteToDisk;
    public bool IsGdprComplianceRequired = true;
    public JsonFile ProcessedJsonFile = DataAsset.Create<JsonFile>();

    public DataServerRequestError ErrorType => _errorType;
    public bool DidError => _errorType != DataServerRequestError.Ok;

    public void Send() => DataServerClient.Instance.Request(this);

    public void Cancel() => IsCanceled = true;

    public void SetError(DataServerRequestError errorType, string errorMessage)
    {
        _errorType = errorType;
        ErrorMessage = errorMessage;
    }

    public void Reset()
    {
        IsSent = false;
        IsCanceled = false;
        ErrorMessage = "";
        _errorType = DataServerRequestError.Ok;
    }

    public void RequestComplete()
    {
        if (!DidError && !string.IsNullOrEmpty(Data))
            ProcessedJsonFile.ParseFromString(Data);
        if (RequestCallback is null)
        {
            IsCanceled = true;
            return;
        }
        RequestCallback.InvokeEach(this); // one configuration that fails keeps no other waiting
    }
}
