/*
 * Lets a group of animators be driven as one, by passing each parameter change on to the items of
 * an inner list. Parameters are named by hash, which an AnimatorParameter converts to. The list
 * members hand straight over to that inner list, so its index rules and exceptions apply.
 */
using System.Collections;

namespace Corvel.Animations;

/// <summary>Sets parameters on all its animators at once.</summary>
[Authored]
public sealed class AnimatorList : IList<StatePlayer>, IAnimatorCollection
{
    [Authored]
    List<StatePlayer> _items;

    public AnimatorList() => _items = [];

    /// <summary>
    /// Copies the items, so later changes to the source collection do not show here.
    /// </summary>
    public AnimatorList(IEnumerable<StatePlayer> collection) =>
        _items = [.. collection ?? throw new ArgumentNullException(nameof(collection))];

    public AnimatorList(int capacity) => _items = capacity < 0 ? throw new ArgumentOutOfRangeException(nameof(capacity)) : new(capacity);

    /// <summary>
    /// Passes over null entries. The action must not add or remove items, since changing a List
    /// while it is enumerated makes it throw.
    /// </summary>
    void Each(Action<StatePlayer> set)
    {
        foreach (var item in _items)
            if (item != null)
                set(item);
    }

    public void ResetTrigger(int hash) => Each(a => a.ResetTrigger(hash));

    public void SetBool(int hash, bool value) => Each(a => a.SetFlag(hash, value));

    public void SetFloat(int hash, float value) => Each(a => a.SetFloat(hash, value));

    public void SetInteger(int hash, int value) => Each(a => a.SetInt(hash, value));

    /// <summary>
    /// Goes through Live rather than Each, and passes over an item whose Live is null.
    /// </summary>
    public void SetTrigger(int hash)
    {
        foreach (var item in _items)
            item.Live?.SetTrigger(hash);
    }

    public int Count => _items.Count;
    public bool IsReadOnly => false;
    public StatePlayer this[int index]
    {
        get => _items[index];
        set => _items[index] = value;
    }

    public void Add(StatePlayer item) => _items.Add(item);

    /// <summary>
    /// Throws on a null collection, but null items inside it are let in.
    /// </summary>
    public void AddRange(IEnumerable<StatePlayer> collection) =>
        _items.AddRange(collection ?? throw new ArgumentNullException(nameof(collection)));

    public void Clear() => _items.Clear();

    public bool Contains(StatePlayer item) => _items.Contains(item);

    public void CopyTo(StatePlayer[] array, int arrayIndex) => _items.CopyTo(array, arrayIndex);

    public bool Remove(StatePlayer item) => _items.Remove(item);

    public int IndexOf(StatePlayer item) => _items.IndexOf(item);

    public void Insert(int index, StatePlayer item) => _items.Insert(index, item);

    public void RemoveAt(int index) => _items.RemoveAt(index);

    public IEnumerator<StatePlayer> GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => _items.GetEnumerator();
}
