namespace Corvel.Saving.Cloud;

public sealed class CloudRequestError
{
    readonly string _errorMessage = "";
    readonly WebState _webResult;
    readonly long _responseCode = -1;
    readonly TableKey? _tableKeyUsed;

    public CloudRequestError(string errorMessage, WebState webResult, long responseCode, TableKey? tableKeyUsed = null)
    {
        _errorMessage = errorMessage;
        _webResult = webResult;
        _responseCode = responseCode;
        _tableKeyUsed = tableKeyUsed;
    }

    public CloudRequestError(WebRequest request, TableKey? tableKeyUsed = null)
        : this(request.Error ?? "", request.State, request.ResponseCode, tableKeyUsed) { }

    public string ErrorMessage => _errorMessage;
    public WebState Result => _webResult;

    /// <summary>0 when no answer arrived.</summary>
    public long ResponseCode => _responseCode;

    /// <summary>What the failed request carried.</summary>
    public TableKey? TableKeyUsed => _tableKeyUsed;

    /// <summary>The server answered, but not as it should.</summary>
    public bool IsFromServer => _webResult is WebState.ProtocolError or WebState.ProcessingError;
    public bool IsServerFault => IsFromServer && _responseCode is >= 500 and <= 599;
    public bool IsTooLarge => IsFromServer && _responseCode is 413 or 414 or 431;
}
