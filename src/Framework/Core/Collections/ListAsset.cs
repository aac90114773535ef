/*
 * Stores a list as an asset and offers it through IList. There is one list and no separate live
 * copy, so reading and writing need no syncing. Add, Insert, Remove and RemoveAt throw
 * NotSupportedException when the asset is marked read-only.
 */
using System.Collections;

namespace Corvel.Collections.Assets;

public class ListAsset<T> : DataAsset, IList<T>
{
    [Authored]
    List<T> _items = [];

    [Authored]
    bool _isReadOnly;

    /// <summary>
    /// Hands out the stored list itself, creating one if the field is null.
    /// </summary>
    public List<T> Data => _items ??= [];

    void NeedWriting()
    {
        if (_isReadOnly)
            throw new NotSupportedException();
    }

    /// <summary>
    /// The end is exclusive and chosen by the caller, since inserting allows one position more than
    /// reading.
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
        // With 3 items, 0 to 3 are valid here and 3 appends; RemoveAt takes only 0 to 2. A bad
        // index is reported before the read-only flag is looked at.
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
