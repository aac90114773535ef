namespace Corvel.Animations.Overrides;

/// <summary>Clips of a controller and what plays in their place.</summary>
public sealed class AnimationClipBindingList : List<KeyValuePair<Clip, Clip?>>
{
    public AnimationClipBindingList() { }

    public AnimationClipBindingList(int capacity)
        : base(capacity) { }

    public Clip? GetValue(Clip key)
    {
        ArgumentNullException.ThrowIfNull(key);
        return this.FirstOrDefault(p => ReferenceEquals(p.Key, key)).Value;
    }
}
