using System.Collections;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Json;

namespace Corvel.Configurations.Extensions;

public static class JsonFileExtensions
{
    public static JsonFile Clone(this JsonFile self)
    {
        if (self == null)
            throw new ArgumentNullException(nameof(self));
        var copy = DataAsset.Create<JsonFile>();
        copy.FileKey = self.FileKey;
        copy.Values = Clone(self.Values)!;
        return copy;
    }

    public static Hashtable? Clone(Hashtable? table)
    {
        if (table is null)
            return null;
        Hashtable copy = [];
        foreach (DictionaryEntry e in table)
            copy[e.Key] = CloneValue(e.Value);
        return copy;
    }

    public static ArrayList? Clone(ArrayList? list) =>
        list is null ? null : new ArrayList(list.Cast<object?>().Select(CloneValue).ToArray());

    static object? CloneValue(object? value) =>
        value switch
        {
            Hashtable t => Clone(t),
            ArrayList l => Clone(l),
            _ => value,
        };

    public static bool IsEqualByValue(this JsonFile? self, JsonFile? other)
    {
        if (self == null || other == null)
            return self == null && other == null;
        return ReferenceEquals(self, other) || IsEqualByValue(self.Values, other.Values);
    }

    /// <summary>The content hash does not count.</summary>
    public static bool IsEqualByValue(Hashtable? a, Hashtable? b)
    {
        if (ReferenceEquals(a, b))
            return true;
        if (a is null || b is null)
            return false;
        foreach (object key in b.Keys)
            if (!JsonFile.HashKey.Equals(key) && !a.ContainsKey(key))
                return false;
        foreach (DictionaryEntry e in a)
            if (!JsonFile.HashKey.Equals(e.Key) && (!b.ContainsKey(e.Key) || !Same(e.Value, b[e.Key])))
                return false;
        return true;
    }

    public static bool IsEqualByValue(ArrayList? a, ArrayList? b)
    {
        if (ReferenceEquals(a, b))
            return true;
        if (a is null || b is null || a.Count != b.Count)
            return false;
        for (int i = 0; i < a.Count; i++)
            if (!Same(a[i], b[i]))
                return false;
        return true;
    }

    static bool Same(object? a, object? b) =>
        a switch
        {
            null => b is null,
            Hashtable t => IsEqualByValue(t, b as Hashtable),
            ArrayList l => IsEqualByValue(l, b as ArrayList),
            _ => a.Equals(b),
        };

    /// <summary>Nothing is written without free space.</summary>
    public static void WriteFile(this JsonFile self, string path)
    {
        if (self == null)
            throw new ArgumentNullException(nameof(self));
        ArgumentNullException.ThrowIfNull(path);
        if (path.Length == 0 || CoreServices.Get<IHardwareService>()?.GetDevice<IStorage>(0) is not { HasDiskSpace: true })
            return;
        SafeFile.Write(path, CorvelJson.JSONEncode(self.Values, true) ?? "");
    }
}
