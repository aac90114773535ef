using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Corvel.Engine;

public static partial class Fields
{
    /// <summary>All authored fields in declaration order, compact. References to engine objects are left out.</summary>
    public static string ToJson(object record, bool pretty = false)
    {
        (record as IBeforeWrite)?.BeforeWrite();
        return Write(record)!.ToJsonString(new JsonSerializerOptions { WriteIndented = pretty, Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping });
    }

    /// <summary>Overwrites an existing object; absent members keep their values. A text that is no JSON object raises an error.</summary>
    public static void FromJson(string text, object target)
    {
        if (JsonNode.Parse(text) is not JsonObject json) throw new FormatException("The text is no JSON object.");
        Read(json, target);
    }

    public static T FromJson<T>(string text) where T : new()
    {
        T made = new();
        object boxed = made;
        FromJson(text, boxed);
        return (T)boxed;
    }

    static void Read(JsonObject json, object target)
    {
        foreach (var field in Of(target.GetType()))
        {
            string? name = json.ContainsKey(field.Name) ? field.Name : Array.Find(field.FormerNames, json.ContainsKey);
            if (name is null) continue;
            if (TryRead(json[name], field.Type, field.Get(target), out object? value)) field.Set(target, value);
        }
        (target as IAfterRead)?.AfterRead();
    }

    static JsonNode? Write(object? value)
    {
        switch (value)
        {
            case null: return null;
            case string s: return s;
            case bool b: return b;
            case float f: return float.IsFinite(f) ? JsonValue.Create(f) : null;
            case double d: return double.IsFinite(d) ? JsonValue.Create(d) : null;
            case Enum e: return Convert.ToInt64(e);
            case char or decimal: return value.ToString();
            case Type t: return t.FullName;
            case EngineObject: return null;
        }
        var type = value.GetType();
        if (type.IsPrimitive) return JsonValue.Create(Convert.ToInt64(value));
        if (value is IList list)
        {
            var array = new JsonArray();
            foreach (object? item in list) array.Add(Write(item));
            return array;
        }
        var json = new JsonObject();
        foreach (var field in Of(type))
            if (!typeof(EngineObject).IsAssignableFrom(field.Type)) json[field.Name] = Write(field.Get(value));
        return json;
    }

    static bool TryRead(JsonNode? node, Type type, object? old, out object? value)
    {
        value = null;
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (node is null) return !type.IsValueType;
        try
        {
            if (type == typeof(string)) value = node.GetValue<string>();
            else if (type == typeof(bool)) value = node.GetValue<bool>();
            else if (type.IsEnum) value = node.GetValueKind() == JsonValueKind.String ? Enum.Parse(type, node.GetValue<string>(), true) : Enum.ToObject(type, node.GetValue<long>());
            else if (type.IsPrimitive) value = Convert.ChangeType(node.GetValueKind() == JsonValueKind.String ? node.GetValue<string>() : double.Parse(node.ToJsonString(), System.Globalization.CultureInfo.InvariantCulture) is var d && type != typeof(long) && type != typeof(ulong) ? d : node.GetValue<long>(), type, System.Globalization.CultureInfo.InvariantCulture);
            else if (type == typeof(Type)) value = Classes.Find(node.GetValue<string>());
            else if (ItemOf(type) is { } item)
            {
                List<object?> items = [];
                foreach (var entry in node.AsArray()) if (TryRead(entry, item, null, out object? one)) items.Add(one);
                value = FieldValue.ListOf(type, item, items);
            }
            else
            {
                value = old ?? Activator.CreateInstance(type, true)!;
                Read(node.AsObject(), value);
            }
            return true;
        }
        catch (Exception e) when (e is InvalidOperationException or FormatException or ArgumentException or OverflowException or InvalidCastException)
        {
            return false; // a value of another kind keeps what was there
        }
    }
}
