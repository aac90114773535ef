/*
 * Saves the state of each layer and later replays it by hash and normalized time; list position is
 * the layer number, and Record appends, so use one instance per recording.
 */
namespace Corvel.Animations;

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
        // The smaller count covers a player whose layer count has changed since.
        for (int layer = 0; layer < Math.Min(animator.LayerCount, _states.Count); layer++)
            animator.Play(_states[layer].FullHash, layer, _states[layer].NormalizedTime);
    }
}
