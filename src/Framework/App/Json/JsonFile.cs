using System.Collections;
using System.Globalization;
using System.Text.RegularExpressions;
using Corvel.Projects;

namespace Corvel.Json;

/// <summary>One configuration document with typed readings that fall back to the caller's default.</summary>
public sealed partial class JsonFile : DataAsset
{
    public const string HashKey = ":hash";
    public const string ResourcesFilePath = "Configs/";
    const string Tag = "JsonFile";

    [GeneratedRegex(@"[\[](\d+)[\]]")]
    private static partial Regex ListSuffix();

    [GeneratedRegex(@"ArrayList[\[](\d+)[\]]")]
    private static partial Regex ListEntry();

    [GeneratedRegex("&#([0-9]+);")]
    private static partial Regex DecimalReference();

    [GeneratedRegex("&#x([0-9a-fA-F]+);")]
    private static partial Regex HexReference();

    string _dataFilePath = "";
    Hashtable? _values;

    public string FileKey { get; set; } = "";
    public Hashtable Values
    {
        get => _values ??= [];
        set => _values = value;
    }

    /// <summary>The values as they came, kept once filters have put theirs over them.</summary>
    internal Hashtable? Unfiltered { get; set; }
    public string? LastJsonDataBeforeParse { get; private set; }
    public string? LastJsonDataAfterParse { get; private set; }
    public string DataFilePath => _dataFilePath;

    protected override void OnDestroyed()
    {
        _values?.Clear();
        _values = null;
    }

    /// <summary>The built-in document of a key: the platform's own before the common one.</summary>
    public static string? DefaultPathWithKey(string key, bool appendPlatform = true)
    {
        string global = UniqueProjectIdentifier.GlobalIdentifier;
        string suffix = "_GooglePlay" + (global.Length == 0 ? "" : "_" + global);
        string path = ResourcesFilePath + key;
        if (appendPlatform && CheckResourcesFileExists(path + suffix))
            return path + suffix;
        if (!CheckResourcesFileExists(path))
            return null;
        if (appendPlatform)
            Zizorada.Log(Tag, "Could not find file for " + key + " at default path for " + suffix + ". Using default. (iOS).");
        return path;
    }

    public static bool CheckResourcesFileExists(string path) => Assets.Exists(path);

    public void Initialize(string? filePath)
    {
        if (string.IsNullOrEmpty(filePath))
            return;
        _dataFilePath = filePath;
        FileKey = System.IO.Path.GetFileNameWithoutExtension(filePath).Split('_')[0];
        string? text;
        if (filePath.StartsWith(ResourcesFilePath, StringComparison.Ordinal))
        {
            text = Assets.ByPath<TextAsset>(filePath)?.Text;
            if (text is null)
            {
                Zizorada.Log(Tag, "Could not Load json Data File From Resources: " + filePath);
                return;
            }
        }
        else if (File.Exists(filePath))
            text = File.ReadAllText(filePath);
        else
        {
            Zizorada.Log(Tag, "Could not Load json Data File: " + filePath);
            return;
        }
        Parse(text);
    }

    public void ParseFromString(string? jsonString)
    {
        if (!string.IsNullOrEmpty(jsonString))
            Parse(jsonString);
    }

    void Parse(string text)
    {
        LastJsonDataBeforeParse = text;
        LastJsonDataAfterParse = text.Length > 0 ? DecodeChars(text) : text;
        Values = LastJsonDataAfterParse.HashtableFromJson();
        Unfiltered = null;
    }

    // --- readings

    T Read<T>(string key, T otherwise) => ContainsKey(key) ? (T)(_values![key] ?? throw new InvalidCastException()) : otherwise;

    public string? GetStringValue(string key, string? defaultValue = "") => ContainsKey(key) ? (string?)_values![key] : defaultValue;

    public int GetIntValue(string key, int defaultValue = 0) =>
        ContainsKey(key) ? (int)Math.Clamp(Math.Truncate(Read(key, 0.0)), int.MinValue, int.MaxValue) : defaultValue;

    public float GetFloatValue(string key, float defaultValue = 0) => ContainsKey(key) ? (float)Read(key, 0.0) : defaultValue;

    public double GetDoubleValue(string key, double defaultValue = 0) => Read(key, defaultValue);

    public bool GetBoolValue(string key, bool defaultValue = false) => Read(key, defaultValue);

    public object? GetObjectValue(string key, object? defaultValue = null) => ContainsKey(key) ? _values![key] : defaultValue;

    public List<string> GetAllKeys() => _values is null ? [] : [.. _values.Keys.Cast<string>()];

    public bool ContainsKey(string key) => _values is not null && _values.ContainsKey(key);

    public string ToJson(bool sortKeysAlphabetically = false) => _values?.ToJson(sortKeysAlphabetically) ?? "";

    public string GetHash() => GetStringValue(HashKey) ?? "";

    // --- character references

    /// <summary>A quote or backslash comes in escaped, so that it stays inside its text.</summary>
    public static string DecodeHtmlChars(string source, bool hexadecimal) =>
        (hexadecimal ? HexReference() : DecimalReference()).Replace(source, match =>
        {
            if (
                !int.TryParse(
                    match.Groups[1].ValueSpan,
                    hexadecimal ? NumberStyles.AllowHexSpecifier : NumberStyles.None,
                    CultureInfo.InvariantCulture,
                    out int code
                )
                || code > 0x10FFFF
            )
                return match.Value;
            return code switch
            {
                '"' => "\\\"",
                '\\' => "\\\\",
                > 0xFFFF => char.ConvertFromUtf32(code),
                _ => ((char)code).ToString(),
            };
        });

    public static string DecodeChars(string source) => DecodeHtmlChars(DecodeHtmlChars(source, false), true);

    // --- writing into nested tables

    public static void SetNestedValue(string keyPath, Hashtable? dictionary, object? value)
    {
        if (!string.IsNullOrEmpty(keyPath))
            SetNestedValue(new Queue<string>(keyPath.Split('.')), dictionary, value);
    }

    public static void SetNestedValue(Queue<string> keyPath, Hashtable? dictionary, object? value)
    {
        if (dictionary is null || !keyPath.TryDequeue(out string? piece))
            return;
        object? target = null;
        ArrayList? list = null;
        int index = -1;
        if (dictionary.ContainsKey(piece))
            target = dictionary[piece];
        else if (ListSuffix().Match(piece) is { Success: true } match)
        {
            list = dictionary[ListSuffix().Replace(piece, "")] as ArrayList;
            if (list is not null && int.TryParse(match.Groups[1].ValueSpan, out index) && index < list.Count)
                target = list[index];
        }
        if (target is null)
            return;
        if (keyPath.Count > 0)
        {
            if (target is Hashtable table)
                SetNestedValue(keyPath, table, value);
            else if (target is ArrayList rows)
                foreach (var row in rows.OfType<Hashtable>())
                    SetNestedValue(new Queue<string>(keyPath), row, value);
            return;
        }
        if (target is ArrayList)
        {
            if (value is string text && !ListEntry().IsMatch(text))
                dictionary[piece] = new ArrayList(text.Split(','));
            return;
        }
        if (target is not (string or ValueType))
        {
            Zizorada.LogWarningFormat(Tag, "Type \"{0}\" is unsupported. Supported types: ArrayList, String, ValueType.", target.GetType());
            return;
        }
        try
        {
            object converted = Convert.ChangeType(value, target.GetType(), CultureInfo.InvariantCulture)!;
            if (list is not null)
                list[index] = converted;
            else
                dictionary[piece] = converted;
        }
        catch (Exception e) when (e is InvalidCastException or FormatException or OverflowException)
        {
            Zizorada.LogWarningFormat(Tag, "Unable to convert \"{0}\" to \"{1}\". {2}", value, target.GetType(), e.Message);
        }
    }
}
