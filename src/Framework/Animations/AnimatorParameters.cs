using System.Collections;

namespace Corvel.Animations;

[Authored]
public sealed class AnimatorParameter : IBeforeWrite, IAfterRead
{
    [Authored]
    string _name = "";

    int _hash;

    public AnimatorParameter() { }

    public AnimatorParameter(string name) => Name = name ?? throw new ArgumentNullException(nameof(name));

    public string Name
    {
        get => _name;
        set
        {
            _name = value;
            _hash = StateGraph.HashOf(value);
        }
    }

    public static implicit operator int(AnimatorParameter parameter) => parameter._hash;

    public void BeforeWrite() => _hash = StateGraph.HashOf(_name);

    public void AfterRead() => _hash = StateGraph.HashOf(_name);
}

public interface IAnimatorCollection
{
    void ResetTrigger(int hash);
    void SetBool(int hash, bool value);
    void SetFloat(int hash, float value);
    void SetInteger(int hash, int value);
    void SetTrigger(int hash);
}

/// <summary>Sets parameters on all its animators at once.</summary>
[Authored]
public sealed class AnimatorList : IList<StatePlayer>, IAnimatorCollection
{
    [Authored]
    List<StatePlayer> _items;

    public AnimatorList() => _items = [];

    public AnimatorList(IEnumerable<StatePlayer> collection) =>
        _items = [.. collection ?? throw new ArgumentNullException(nameof(collection))];

    public AnimatorList(int capacity) => _items = capacity < 0 ? throw new ArgumentOutOfRangeException(nameof(capacity)) : new(capacity);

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

public interface IAnimatorLayerSettings
{
    int Index { get; }
    float Weight { get; }
    void Apply(StatePlayer animator);
}

[Authored]
public sealed class AnimatorLayerSettings : IAnimatorLayerSettings
{
    [Authored]
    int _index;

    [Authored]
    float _weight;

    public AnimatorLayerSettings() { }

    public AnimatorLayerSettings(int index, float weight)
    {
        _index = index;
        _weight = weight;
    }

    public int Index => _index;
    public float Weight => _weight;

    public void Apply(StatePlayer animator) => (animator ?? throw new ArgumentNullException(nameof(animator))).SetWeight(_index, _weight);
}

/// <summary>Where each layer stood.</summary>
public sealed class AnimatorStateSnapshot
{
    readonly List<StateInfo> _states = [];

    public void Record(StatePlayer animator)
    {
        ArgumentNullException.ThrowIfNull(animator);
        for (int layer = 0; layer < animator.LayerCount; layer++)
            _states.Add(animator.Current(layer));
    }

    public void Restore(StatePlayer animator)
    {
        ArgumentNullException.ThrowIfNull(animator);
        for (int layer = 0; layer < Math.Min(animator.LayerCount, _states.Count); layer++)
            animator.Play(_states[layer].FullHash, layer, _states[layer].NormalizedTime);
    }
}

public sealed class AnimatorStateSnapshotStack(StatePlayer animator)
{
    readonly StatePlayer _animator = animator ?? throw new ArgumentNullException(nameof(animator));
    readonly Stack<AnimatorStateSnapshot> _snapshots = new();

    public void RecordState()
    {
        if (_animator == null)
            return;
        var snapshot = new AnimatorStateSnapshot();
        snapshot.Record(_animator);
        _snapshots.Push(snapshot);
    }

    public bool RestoreState()
    {
        if (_animator == null || !_snapshots.TryPop(out var snapshot))
            return false;
        snapshot.Restore(_animator);
        return true;
    }
}
