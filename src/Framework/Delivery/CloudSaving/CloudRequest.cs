using System.Globalization;
using System.Text;
using Corvel.Analytics;
using Corvel.Extensions;
using Newtonsoft.Json;

namespace Corvel.Saving.Cloud;

/// <summary>Asks the account server. Answers come on the main thread, those to several requests in any order.</summary>
public static class CloudRequest
{
    const string Tag = "CloudSaving";
    const string TelemetryEvent = "CloudSavingOperation";

    static readonly JsonSerializerSettings s_json = new() { DateParseHandling = DateParseHandling.None };

    /// <summary>Answers to a game that has ended are nobody's.</summary>
    [Lasts]
    static int s_game;

    static CloudRequest() => Statics.OnReset(() => s_game++);

    sealed record Body(string operation, string userId, string privateId, string accountTable, string tableName, string content);

    public static void Validate(
        string url,
        string userId,
        string privateId,
        string accountTableName,
        bool canAssignNewId,
        Action<string>? completed,
        Action<CloudRequestError>? error
    )
    {
        if (userId.Length == 0 && !canAssignNewId)
        {
            completed?.Invoke("");
            return;
        }
        string parameters =
            $"&privateId={Escape(privateId)}&accountTable={Escape(accountTableName)}&canAssignNewId={(canAssignNewId ? "True" : "False")}";
        GetWebRequest(url, userId, parameters, "validate", completed, error);
    }

    public static void DoesIdExist(
        string url,
        string userId,
        string tableName,
        bool consistentRead = false,
        Action<bool>? completed = null,
        Action<CloudRequestError>? error = null
    )
    {
        const string Operation = "CloudRequest.DoesIdExist operation.";
        if (string.IsNullOrEmpty(userId))
        {
            Refuse("Invalid userId used when performing the " + Operation, WebState.ConnectionError);
            return;
        }
        if (completed is null)
        {
            Refuse(
                $"Invalid completed callback used when performing the {Operation} You must listen for a response from the server.",
                WebState.ConnectionError
            );
            return;
        }
        string parameters = $"&accountTable={Escape(tableName)}&consistentRead={(consistentRead ? "True" : "False")}";
        GetWebRequest(url, userId, parameters, "doesidexist", Parse, error);

        void Parse(string answer)
        {
            if (bool.TryParse(answer, out bool exists))
                completed(exists);
            else
                Refuse(
                    $"The server is not returning a valid response when performing the {Operation} Server sent back: {answer}",
                    WebState.ProcessingError
                );
        }

        void Refuse(string message, WebState result)
        {
            Log.Error(message);
            error?.Invoke(new CloudRequestError(message, result, 0));
        }
    }

    public static void Read(string url, string userId, TableKey tableKey, Action<TableKey>? completed, Action<CloudRequestError>? error) =>
        PutWebRequest(url, userId, "", "", "read", tableKey, completed, error);

    public static void Update(
        string url,
        string userId,
        string privateId,
        string accountTableName,
        TableKey tableKey,
        Action<TableKey>? completed,
        Action<CloudRequestError>? error
    ) => PutWebRequest(url, userId, privateId, accountTableName, "update", tableKey, completed, error);

    static string Escape(string value) => Uri.EscapeDataString(value);

    internal static void GetWebRequest(
        string url,
        string userId,
        string customParameters,
        string operation,
        Action<string>? completed,
        Action<CloudRequestError>? error
    )
    {
        operation = operation.ToLowerInvariant();
        if (customParameters.Length > 0 && customParameters[0] != '&')
        {
            Log.Error(
                $"GetWebRequest operation: '{operation}' attempted with invalid customParameters: '{customParameters}'. Missing '&' detected. Use the following format: &ParameterName=ParameterValue&SecondParameter=SecondValue"
            );
            error?.Invoke(new CloudRequestError("Invalid customParameters", WebState.ConnectionError, 0));
            return;
        }
        string address = $"{url}?userId={Escape(userId)}&operation={operation}{customParameters}";
        Send(operation, Web.Get(address), request =>
        {
            if (request.Succeeded)
                completed?.Invoke(request.Text);
            else
                error?.Invoke(new CloudRequestError(request));
        });
    }

    internal static void PutWebRequest(
        string url,
        string userId,
        string privateId,
        string accountTableName,
        string operation,
        TableKey tableKey,
        Action<TableKey>? completed,
        Action<CloudRequestError>? error
    )
    {
        operation = operation.ToLowerInvariant();
        string content = JsonConvert.SerializeObject(ForTransfer(tableKey, operation), s_json);
        string body = JsonConvert.SerializeObject(
            new Body(operation, userId, privateId, accountTableName, tableKey.TableName, content),
            s_json
        );
        Dictionary<string, string> headers = new() { ["Content-Type"] = "application/json" };
        Send(operation, Web.Send("PUT", url, headers, Encoding.UTF8.GetBytes(body)), request =>
        {
            if (!request.Succeeded)
                error?.Invoke(new CloudRequestError(request, tableKey));
            else if (ReadTable(request.Text, operation) is { } received)
                completed?.Invoke(received);
            else
                error?.Invoke(new CloudRequestError("The answer is no table.", WebState.ProcessingError, 0, tableKey));
        });
    }

    static void Send(string operation, WebRequest request, Action<WebRequest> answer)
    {
        double sent = Time.Exact;
        int asking = s_game;
        request.Completed += _ =>
        {
            if (asking != s_game)
                return;
            SendOperationTelemetry(Time.Exact - sent, operation, request.Succeeded);
            answer(request);
        };
    }

    static void SendOperationTelemetry(double duration, string operation, bool success) =>
        CorvelTelemetry.LogEvent(
            TelemetryEvent,
            new()
            {
                ["duration"] = duration.ToString(CultureInfo.InvariantCulture),
                ["operation"] = operation,
                ["success"] = success ? "True" : "False",
            }
        );

    static TableKey ForTransfer(TableKey table, string operation)
    {
        var copy = new TableKey(table.TableName, [.. table.SaveKeys.Where(k => !k.IsWildcard).Select(k => new KeyValue(k))]);
        foreach (var entry in copy.SaveKeys)
            entry.Value = (operation, entry.Type) switch
            {
                ("read", KeyValue.String) => "",
                ("read", KeyValue.Int) => 0,
                ("read", KeyValue.Float) => 0f,
                ("update", KeyValue.String) => Convert.ToBase64String(Encoding.UTF8.GetBytes(entry.Value.ToStringInvariant())),
                _ => entry.Value,
            };
        return copy;
    }

    static TableKey? ReadTable(string text, string operation)
    {
        TableKey? table = null;
        try
        {
            table = JsonConvert.DeserializeObject<TableKey>(text, s_json);
        }
        catch (JsonException) { } // such as the page of a hotel's network
        if (table?.SaveKeys is null)
        {
            Log.Error("Server received table key data is unable to be deserialized. Raw data is: " + text);
            return null;
        }
        for (int i = table.SaveKeys.Count - 1; i >= 0; i--)
            if (!TryDecode(table.SaveKeys[i]))
            {
                Zizorada.LogWarning(
                    Tag,
                    $"-CloudSaving- The operation '{operation}' was processed with an invalid type for key: {table.SaveKeys[i]?.KeyName} and its type: {table.SaveKeys[i]?.Type}"
                );
                table.SaveKeys.RemoveAt(i);
            }
        return table;
    }

    static bool TryDecode(KeyValue? entry)
    {
        if (entry is not { KeyName: not null, Value: not null })
            return false;
        return entry.Type != KeyValue.String || TryDecodeText(entry);
    }

    /// <summary>False, and the value stays, when it is no text in its transfer form.</summary>
    internal static bool TryDecodeText(KeyValue entry)
    {
        try
        {
            entry.Value = DeserializeByteString(entry.Value.ToStringInvariant());
            return true;
        }
        catch (FormatException)
        {
            return false;
        }
    }

    public static string DeserializeByteString(string byteStr) => Encoding.UTF8.GetString(Convert.FromBase64String(byteStr));
}
