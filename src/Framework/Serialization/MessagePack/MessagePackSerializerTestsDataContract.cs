using System.Runtime.Serialization;

namespace Corvel.Serialization.MessagePack;

/// <summary>A sample with a member of every kind of collection that compiled formatters handle.</summary>
[DataContract]
public sealed class MessagePackSerializerTestsDataContract
{
    [DataMember]
    Dictionary<int, float>? _dictionaryIntFloat;

    public Dictionary<int, float>? DictionaryIntFloat
    {
        get => _dictionaryIntFloat;
        set => _dictionaryIntFloat = value;
    }

    [DataMember]
    public IDictionary<int, float>? IDictionaryIntFloat { get; set; }

    [DataMember]
    public float[]? FloatArray { get; set; }

    [DataMember]
    public int[]? IntArray { get; set; }

    [DataMember]
    public List<string>? ListString { get; set; }

    /// <summary>A member that is missing on either side is an error.</summary>
    public static bool Equals(MessagePackSerializerTestsDataContract a, MessagePackSerializerTestsDataContract b)
    {
        ArgumentNullException.ThrowIfNull(a);
        ArgumentNullException.ThrowIfNull(b);
        // The class is named because spans would take a missing array for an empty one.
        return IsEqualByValue(a._dictionaryIntFloat!, b._dictionaryIntFloat!)
            && IsEqualByValue(a.IDictionaryIntFloat!, b.IDictionaryIntFloat!)
            && Enumerable.SequenceEqual(a.FloatArray!, b.FloatArray!)
            && Enumerable.SequenceEqual(a.IntArray!, b.IntArray!)
            && Enumerable.SequenceEqual(a.ListString!, b.ListString!);
    }

    /// <summary>Compares the keys and the values apart: which key holds which value does not matter.</summary>
    static bool IsEqualByValue<TKey, TValue>(IDictionary<TKey, TValue> a, IDictionary<TKey, TValue> b)
    {
        ArgumentNullException.ThrowIfNull(a);
        ArgumentNullException.ThrowIfNull(b);
        return a.Count == b.Count && a.Keys.ToHashSet().SetEquals(b.Keys) && a.Values.ToHashSet().SetEquals(b.Values);
    }
}
