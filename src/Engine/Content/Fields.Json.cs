/*
 * Writes the authored fields of an object as JSON and reads them back, using the field lists from
 * Of. Members and Write call each other to go down into nested records, and so do Read and
 * TryRead. Reading works on an existing object: what is absent or cannot be read leaves the field
 * as it was. The hooks run for nested objects too, before their fields are written and after they
 * are read.
 */
using System.Collections;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Corvel.Engine;

public static partial class Fields
{
    static readonly JsonSerializerOptions compact = new()
    {
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };
    static readonly JsonSerializerOptions indented = new(compact) { WriteIndented = true };

    /// <summary>All authored fields in declaration order, compact. References to engine objects are left out.</summary>
    public static string ToJson(object record, bool pretty = false) => Members(record).ToJsonString(pretty ? indented : compact);

    /// <summary>Overwrites an existing object; absent members keep their values. A text that is no JSON object raises an error.</summary>
    public static void FromJson(string text, object target)
    {
        // A broken text already raises a JsonException in Parse; this error is for valid JSON of
        // another kind, such as an array or null.
        if (JsonNode.Parse(text) is not JsonObject json)
            throw new FormatException("The text is no JSON object.");
        Read(json, target);
    }

    static void Read(JsonObject json, object target)
    {
        foreach (var field in Of(target.GetType()))
        {
            if (typeof(EngineObject).IsAssignableFrom(field.Type))
                continue;
            // The present name wins over former ones, so texts written before a field was renamed
            // can still be read.
            string? name = json.ContainsKey(field.Name) ? field.Name : Array.Find(field.FormerNames, json.ContainsKey);
            if (name is null)
                continue;
            // The present value goes along so that a nested record is filled in place and keeps
            // members that the text leaves out.
            if (TryRead(json[name], field.Type, field.Get(target), out object? value))
                field.Set(target, value);
        }
        // Runs last, when the fields are set, and even if the text held none of them.
        if (target is IAfterRead hook)
            Guarded.Call(hook.AfterRead, target);
    }

    static JsonNode? Write(object? value)
    {
        switch (value)
        {
            case null:
                return null;
            case string s:
                return s;
            case bool b:
                return b;
            case float f:
                // JSON has no number for NaN or infinity. The null written instead is refused for
                // a float on reading, so the field keeps its value.
                return float.IsFinite(f) ? JsonValue.Create(f) : null;
            case double d:
                return double.IsFinite(d) ? JsonValue.Create(d) : null;
            case Enum e:
                // Enums are stored by number: members may be renamed, but a changed number alters
                // the meaning of texts already written.
                return Convert.ToInt64(e);
            case char c:
                return c.ToString();
            case decimal m:
                return JsonValue.Create(m);
            case Type t:
                return t.FullName;
            case EngineObject:
                return null;
        }
        var type = value.GetType();
        // Values above 9223372036854775807 would overflow in the ToInt64 below.
        if (type == typeof(ulong))
            return JsonValue.Create((ulong)value);
        if (type.IsPrimitive)
            return JsonValue.Create(Convert.ToInt64(value));
        if (ItemOf(type) is null)
            return Members(value);
        var array = new JsonArray();
        foreach (object? item in (IList)value)
            array.Add(Write(item));
        return array;
    }

    static JsonObject Members(object record)
    {
        // The hook comes before the fields are read, so what it changes is written.
        if (record is IBeforeWrite hook)
            Guarded.Call(hook.BeforeWrite, record);
        var json = new JsonObject();
        foreach (var field in Of(record.GetType()))
            if (!typeof(EngineObject).IsAssignableFrom(ItemOf(field.Type) ?? field.Type))
                json[field.Name] = Write(field.Get(record));
        return json;
    }

    static bool TryRead(JsonNode? node, Type type, object? old, out object? value)
    {
        value = null;
        type = Nullable.GetUnderlyingType(type) ?? type;
        // Null is a value for strings, lists and records, but false for a value type tells the
        // caller to keep the old one.
        if (node is null)
            return !type.IsValueType;
        // The types are tested from the special to the general, and what is left counts as a
        // record. An enum is also read from its name, in any case, though Write gives numbers.
        try
        {
            if (type == typeof(string))
                value = node.GetValue<string>();
            else if (type == typeof(bool))
                value = node.GetValue<bool>();
            else if (type.IsEnum)
                value =
                    node.GetValueKind() == JsonValueKind.String
                        ? Enum.Parse(type, node.GetValue<string>(), true)
                        : Enum.ToObject(type, node.GetValue<long>());
            else if (type == typeof(char))
                value = node.GetValue<string>()[0];
            else if (type.IsPrimitive || type == typeof(decimal))
                value = Number(node, type);
            else if (type == typeof(Type))
                value = Classes.Find(node.GetValue<string>());
            else if (ItemOf(type) is { } item)
            {
                // Entries that cannot be read are dropped: [1, "x", 3] gives 1 and 3 for a list of
                // int. The list is built anew and replaces the old one.
                List<object?> items = [];
                foreach (var entry in node.AsArray())
                    if (TryRead(entry, item, null, out object? one))
                        items.Add(one);
                value = FieldValue.ListOf(type, item, items);
            }
            else
            {
                // A structure is boxed here, so what Read fills in reaches its owner only when the
                // caller sets the field.
                value = old ?? Activator.CreateInstance(type, true)!;
                Read(node.AsObject(), value);
            }
            return true;
        }
        catch (Exception e)
            when (e
                    is InvalidOperationException
                        or FormatException
                        or ArgumentException
                        or OverflowException
                        or InvalidCastException
                        or IndexOutOfRangeException
            )
        {
            return false; // a value of another kind keeps what was there
        }
    }

    /// <summary>Also from texts; whole numbers are cut, not rounded.</summary>
    static object Number(JsonNode node, Type type)
    {
        var culture = System.Globalization.CultureInfo.InvariantCulture;
        string text = node.GetValueKind() == JsonValueKind.String ? node.GetValue<string>() : node.ToJsonString();
        // Floating types go through double because 1e30 is beyond the range of decimal. Whole
        // types go through decimal, which holds each long and ulong exactly, and are cut first, as
        // ChangeType would round 7.9 to 8. A number too large for its type overflows, which
        // TryRead catches.
        object number =
            type == typeof(float) || type == typeof(double)
                ? double.Parse(text, culture)
                : decimal.Truncate(decimal.Parse(text, System.Globalization.NumberStyles.Float, culture));
        return Convert.ChangeType(
            type == typeof(decimal) ? decimal.Parse(text, System.Globalization.NumberStyles.Float, culture) : number,
            type,
            culture
        );
    }
}
