/*
 * Keeps snapshots of one player, last in, first out: RestoreState returns to the latest recording
 * not yet restored and uses it up.
 */
namespace Corvel.Animations;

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

    /// <summary>
    /// Returns false and leaves the player alone when nothing is recorded.
    /// </summary>
    public bool RestoreState()
    {
        if (_animator == null || !_snapshots.TryPop(out var snapshot))
            return false;
        snapshot.Restore(_animator);
        return true;
    }
}
