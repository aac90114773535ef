/*
 * Provides a dictionary, a list and a set that are stored as assets but used through the standard
 * collection interfaces. The dictionary and the set hold their content twice: in authored lists,
 * and in a lookup collection that AfterRead builds from them or that starts empty on first use.
 * Their changing methods update both copies, and a subclass that touches one must do the same. The
 * list asset works straight on its stored list, so it has nothing to rebuild after reading.
 */
using System.Collections;

namespace Corvel.Collections.Assets;

static class Checks
{
    public static void Room<T>(T[] array, int arrayIndex, int count)
    {
        ArgumentNullException.ThrowIfNull(array);
        // Subtracting avoids the overflow that arrayIndex + count could cause. An exact fit
        // passes: length 5, index 2, 3 items.
        if (arrayIndex < 0 || array.Length - arrayIndex < count)
            throw new ArgumentOutOfRangeException(nameof(arrayIndex));
    }
}

/// <summary>A stored dictionary: its lists and the live map change together.</summary>
public abstract class DictionaryAsset<TKey, TValue> : DataAsset, IDictionary<TKey, TValue>, IBeforeWrite, IAfterRead
    where TKey : notnull
{
    /// <summary>
    /// Paired with _values by index: entry i of one belongs to entry i of the other, so both must
    /// change length and order together.
    /// </summary>
    [Authored]
    List<TKey> _keys = [];

    [Authored]
    List<TValue> _values = [];

    [Authored]
    bool _isReadOnly;

    IDictionary<TKey, TValue>? _data;

    protected IDictionary<TKey, TValue> Data => _data ??= CreateCollection([]);
    public List<TKey> SerializedKeys => _keys ??= [];
    public List<TValue> SerializedValues => _values ??= [];

    /// <summary>
    /// An override may pick another map, but its key equality should agree with the default one.
    /// The key list is searched with IndexOf, and a looser match in the map would yield -1 there
    /// and make RemoveAt throw.
    /// </summary>
    protected virtual IDictionary<TKey, TValue> CreateCollection(IEnumerable<KeyValuePair<TKey, TValue>> items) =>
        new Dictionary<TKey, TValue>(items);

    static void Need(TKey key)
    {
        if (key is null)
            throw new ArgumentNullException(nameof(key));
    }

    void NeedWriting()
    {
        if (_isReadOnly)
            throw new NotSupportedException();
    }

    public virtual TValue this[TKey key]
    {
        get
        {
            Need(key);
            return Data.TryGetValue(key, out var value) ? value : throw new KeyNotFoundException("key");
        }
        set
        {
            Need(key);
            NeedWriting();
            Data[key] = value;
            int at = SerializedKeys.IndexOf(key);
            // A known key keeps its place in the stored order; a new one goes to the end of both
            // lists.
            if (at >= 0)
            {
                SerializedValues[at] = value;
                return;
            }
            SerializedKeys.Add(key);
            SerializedValues.Add(value);
        }
    }

    public virtual ICollection<TKey> Keys => Data.Keys;
    public virtual ICollection<TValue> Values => Data.Values;

    public virtual bool ContainsKey(TKey key)
    {
        Need(key);
        return Data.ContainsKey(key);
    }

    public virtual void Add(TKey key, TValue value)
    {
        Need(key);
        // Tested before NeedWriting, so a duplicate key on a read-only asset throws
        // ArgumentException, not NotSupportedException.
        if (Data.ContainsKey(key))
            throw new ArgumentException("key");
        NeedWriting();
        Append(key, value);
    }

    void Append(TKey key, TValue value)
    {
        // The map comes first because the default Dictionary throws on a duplicate or null key
        // while the lists are still untouched. The pair overload of Add relies on this, as it
        // makes no check of its own.
        Data.Add(key, value);
        SerializedKeys.Add(key);
        SerializedValues.Add(value);
    }

    public virtual bool Remove(TKey key)
    {
        Need(key);
        NeedWriting();
        // An absent key returns early; otherwise the search below would give -1.
        if (!Data.Remove(key))
            return false;
        int at = SerializedKeys.IndexOf(key);
        // Both lists lose the same index, or the later pairs would shift against each other.
        SerializedKeys.RemoveAt(at);
        SerializedValues.RemoveAt(at);
        return true;
    }

    public virtual bool TryGetValue(TKey key, out TValue value)
    {
        Need(key);
        return Data.TryGetValue(key, out value!);
    }

    public virtual int Count => Data.Count;
    public virtual bool IsReadOnly => _isReadOnly;

    public virtual void Add(KeyValuePair<TKey, TValue> item)
    {
        NeedWriting();
        Append(item.Key, item.Value);
    }

    public virtual void Clear()
    {
        Data.Clear();
        SerializedKeys.Clear();
        SerializedValues.Clear();
    }

    public virtual bool Contains(KeyValuePair<TKey, TValue> item) => Data.ContainsKey(item.Key);

    public virtual void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex)
    {
        Checks.Room(array, arrayIndex, Count);
        Data.CopyTo(array, arrayIndex);
    }

    public virtual bool Remove(KeyValuePair<TKey, TValue> item)
    {
        NeedWriting();
        return Remove(item.Key);
    }

    public virtual IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => Data.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// Empty because the lists are kept current with each change; a subclass can still hook in
    /// here.
    /// </summary>
    public virtual void BeforeWrite() { }

    public virtual void AfterRead()
    {
        // Lists of unequal length can't be paired, so the map is then left as it was.
        if (_keys is null || _values is null || _keys.Count != _values.Count)
            return;
        _data = CreateCollection([]);
        // With the default Dictionary, a key stored twice makes Add throw here.
        for (int i = 0; i < _keys.Count; i++)
            _data.Add(_keys[i], _values[i]);
    }
}

public abstract class ListAsset<T> : DataAsset, IList<T>
{
    [Authored]
    List<T> _items = [];

    [Authored]
    bool _isReadOnly;

    public List<T> Data => _items ??= [];

    void NeedWriting()
    {
        if (_isReadOnly)
            throw new NotSupportedException();
    }

    /// <summary>
    /// The end is exclusive. Insert passes Count + 1, so an index equal to Count is allowed there
    /// and appends.
    /// </summary>
    void Need(int index, int end)
    {
        if (index < 0 || index >= end)
            throw new ArgumentOutOfRangeException(nameof(index));
    }

    public virtual T this[int index]
    {
        get
        {
            Need(index, Count);
            return Data[index];
        }
        set
        {
            Need(index, Count);
            Data[index] = value;
        }
    }

    public virtual int IndexOf(T item) => Data.IndexOf(item);

    public virtual void Insert(int index, T item)
    {
        // The index is checked before the read-only flag, so a bad index is what gets reported on
        // a read-only list.
        Need(index, Count + 1);
        NeedWriting();
        Data.Insert(index, item);
    }

    public virtual void RemoveAt(int index)
    {
        Need(index, Count);
        NeedWriting();
        Data.RemoveAt(index);
    }

    public virtual int Count => Data.Count;
    public virtual bool IsReadOnly => _isReadOnly;

    public virtual void Add(T item)
    {
        NeedWriting();
        Data.Add(item);
    }

    public virtual void Clear() => Data.Clear();

    public virtual bool Contains(T item) => Data.Contains(item);

    public virtual void CopyTo(T[] array, int arrayIndex)
    {
        Checks.Room(array, arrayIndex, Count);
        Data.CopyTo(array, arrayIndex);
    }

    public virtual bool Remove(T item)
    {
        NeedWriting();
        return Data.Remove(item);
    }

    public virtual IEnumerator<T> GetEnumerator() => Data.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

public abstract class SetAsset<T> : DataAsset, ISet<T>, IBeforeWrite, IAfterRead
{
    /// <summary>
    /// The stored form, a plain list that could hold repeats; Add searches it first to keep them
    /// out.
    /// </summary>
    [Authored]
    List<T> _items = [];

    [Authored]
    bool _isReadOnly;

    ISet<T>? _data;

    protected ISet<T> Data => _data ??= CreateCollection([]);
    public List<T> SerializedItems => _items ??= [];

    /// <summary>
    /// Called with no items for first use and with the stored ones after reading, so an override
    /// has to fill the set from its argument.
    /// </summary>
    protected virtual ISet<T> CreateCollection(IEnumerable<T> items) => new HashSet<T>(items);

    void NeedWriting()
    {
        if (_isReadOnly)
            throw new NotSupportedException();
    }

    public virtual bool Add(T item)
    {
        if (item is null)
            throw new ArgumentNullException(nameof(item));
        if (!SerializedItems.Contains(item))
            SerializedItems.Add(item);
        // The result is the live set's answer: true only if the item wasn't in it yet.
        return Data.Add(item);
    }

    /// <summary>
    /// Runs the operation on the live set, then rewrites the stored list from it. The order
    /// matters: if other is the stored list itself, clearing it first would empty the operand.
    /// Afterwards the list follows the set's enumeration order.
    /// </summary>
    void Change(IEnumerable<T> other, Action<IEnumerable<T>> change)
    {
        ArgumentNullException.ThrowIfNull(other);
        change(other);
        SerializedItems.Clear();
        SerializedItems.AddRange(Data);
    }

    /// <summary>
    /// Gives the queries one shared null check and leaves the stored list alone.
    /// </summary>
    bool Ask(IEnumerable<T> other, Func<IEnumerable<T>, bool> ask)
    {
        ArgumentNullException.ThrowIfNull(other);
        return ask(other);
    }

    /// <summary>
    /// The delegate binds to the live set when it is made, which is the same set Change copies back
    /// from.
    /// </summary>
    public virtual void UnionWith(IEnumerable<T> other) => Change(other, Data.UnionWith);

    public virtual void IntersectWith(IEnumerable<T> other) => Change(other, Data.IntersectWith);

    public virtual void ExceptWith(IEnumerable<T> other) => Change(other, Data.ExceptWith);

    public virtual void SymmetricExceptWith(IEnumerable<T> other) => Change(other, Data.SymmetricExceptWith);

    public virtual bool IsSubsetOf(IEnumerable<T> other) => Ask(other, Data.IsSubsetOf);

    public virtual bool IsSupersetOf(IEnumerable<T> other) => Ask(other, Data.IsSupersetOf);

    public virtual bool IsProperSupersetOf(IEnumerable<T> other) => Ask(other, Data.IsProperSupersetOf);

    public virtual bool IsProperSubsetOf(IEnumerable<T> other) => Ask(other, Data.IsProperSubsetOf);

    public virtual bool Overlaps(IEnumerable<T> other) => Ask(other, Data.Overlaps);

    public virtual bool SetEquals(IEnumerable<T> other) => Ask(other, Data.SetEquals);

    public virtual int Count => Data.Count;
    public virtual bool IsReadOnly => _isReadOnly;

    void ICollection<T>.Add(T item)
    {
        NeedWriting();
        Add(item);
    }

    public virtual void Clear()
    {
        NeedWriting();
        SerializedItems.Clear();
        Data.Clear();
    }

    public virtual bool Contains(T item) => Data.Contains(item);

    public virtual void CopyTo(T[] array, int arrayIndex)
    {
        ArgumentNullException.ThrowIfNull(array);
        ArgumentOutOfRangeException.ThrowIfNegative(arrayIndex);
        // Too little room throws ArgumentException, while a negative index throws
        // ArgumentOutOfRangeException above.
        if (array.Length - arrayIndex < Count)
            throw new ArgumentException("arrayIndex");
        Data.CopyTo(array, arrayIndex);
    }

    public virtual bool Remove(T item)
    {
        NeedWriting();
        SerializedItems.Remove(item);
        return Data.Remove(item);
    }

    public virtual IEnumerator<T> GetEnumerator() => Data.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public virtual void BeforeWrite() { }

    public virtual void AfterRead()
    {
        // Repeated stored items collapse into one in the set, so Count can be lower than the
        // list's length. A null list leaves the present set in place.
        if (_items is not null)
            _data = CreateCollection(_items);
    }
}
