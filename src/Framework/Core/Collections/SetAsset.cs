/*
 * Keeps a set as a list for storage and a live set for membership tests and set algebra. Single
 * additions and removals touch both. Bulk operations go through Change, which alters the live set
 * and then refills the list from it, and questions go through Ask. AfterRead rebuilds the live set
 * from the list, and BeforeWrite has nothing to do because the list is already current.
 */
using System.Collections;

namespace Corvel.Collections.Assets;

public class SetAsset<T> : DataAsset, ISet<T>, IBeforeWrite, IAfterRead
{
    [Authored]
    List<T> _items = [];

    [Authored]
    bool _isReadOnly;

    /// <summary>
    /// Null until first use or AfterRead.
    /// </summary>
    ISet<T>? _data;

    protected ISet<T> Data => _data ??= CreateCollection([]);
    public List<T> SerializedItems => _items ??= [];

    /// <summary>
    /// AfterRead passes the stored items, so an override must put them into the set it returns; the
    /// default drops duplicates.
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
        // The list doesn't refuse duplicates itself, so it is searched first; the result returned
        // comes from the live set.
        if (!SerializedItems.Contains(item))
            SerializedItems.Add(item);
        return Data.Add(item);
    }

    void Change(IEnumerable<T> other, Action<IEnumerable<T>> change)
    {
        ArgumentNullException.ThrowIfNull(other);
        change(other);
        // Refilling spares working out which items changed: {1, 2, 3} without {2} leaves the list
        // with just 1 and 3. The list takes on the order in which the live set enumerates.
        SerializedItems.Clear();
        SerializedItems.AddRange(Data);
    }

    bool Ask(IEnumerable<T> other, Func<IEnumerable<T>, bool> ask)
    {
        ArgumentNullException.ThrowIfNull(other);
        return ask(other);
    }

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
        // Comes after the null and negative checks, which make this subtraction valid.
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
        // A null list leaves the live set as it was.
        if (_items is not null)
            _data = CreateCollection(_items);
    }
}
