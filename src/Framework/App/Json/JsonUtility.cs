using System.Text.Json;
using System.Text.Json.Nodes;

namespace Corvel.Json;

/// <summary>Checks and reshapes JSON texts through the platform's document model.</summary>
public static class JsonUtility
{
    static readonly JsonSerializerOptions s_indented = new()
    {
        WriteIndented = true,
        IndentSize = 4,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };
    static readonly JsonSerializerOptions s_compact = new()
    {
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static string? Format(string? json, bool prettyPrint = true) =>
        json is null ? null : JsonNode.Parse(json)?.ToJsonString(prettyPrint ? s_indented : s_compact) ?? "null";

    public static bool IsValid(string json)
    {
        try
        {
            JsonNode.Parse(SanitizeDataServerJson(json)!);
            return true;
        }
        catch (JsonException e)
        {
            Log.Error(e.Message);
            return false;
        }
    }

    /// <summary>Cuts the signature that follows the text.</summary>
    public static string? SanitizeDataServerJson(string? input) =>
        string.IsNullOrEmpty(input) || input.IndexOf('\0') is not (>= 0 and var end) ? input : input[..end];

    public static Dictionary<string, JsonNode?> FlattenJson(string json)
    {
        if (JsonNode.Parse(json) is not JsonObject root)
            throw new JsonException("The text is no JSON object.");
        Dictionary<string, JsonNode?> map = [];
        Walk(root, "", map);
        return map;
    }

    static void Walk(JsonNode? node, string path, Dictionary<string, JsonNode?> map)
    {
        if (node is JsonObject { Count: > 0 } o)
            foreach (var (key, value) in o)
                Walk(value, path.Length == 0 ? key : path + "." + key, map);
        else if (node is JsonArray { Count: > 0 } a)
            for (int i = 0; i < a.Count; i++)
                Walk(a[i], $"{path}[{i}]", map);
        else if (path.Length > 0)
            map[path] = node;
    }

    public static string Serialize(object? obj) => JsonSerializer.Serialize(obj, s_indented);
}
