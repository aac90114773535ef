/*
 * Watches the FlowManager from start to destruction and has the SaveManager push its cloud values
 * when a notice carries the FROM parameter.
 */
using Corvel.Saving;

namespace Corvel.Flow;

/// <summary>Pushes what waits for the cloud after each change of screen.</summary>
public sealed class CloudSyncListener : Observer
{
    /// <summary>
    /// Nothing is pushed until someone sets this.
    /// </summary>
    public bool AllowPushCloudValues;

    protected override void OnStart()
    {
        base.OnStart();
        FlowManager.Present?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        FlowManager.Present?.UnregisterObserver(this);
    }

    public override void OnNotify(ISubject subject, object? args)
    {
        base.OnNotify(subject, args);
        // Notices of other subjects, or without that key in their map, are passed over.
        if (
            AllowPushCloudValues
            && subject is FlowManager
            && args is Dictionary<string, object?> map
            && map.ContainsKey(ActionNode.FromParam)
        )
            SaveManager.Instance.PushCloudValues();
    }
}
