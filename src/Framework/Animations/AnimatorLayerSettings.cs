/*
 * Pairs a layer index with a weight and writes the weight to an animator on Apply; neither value
 * is range-checked here, and a null animator throws.
 */
namespace Corvel.Animations;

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
