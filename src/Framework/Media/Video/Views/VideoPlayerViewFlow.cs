/*
 * Triggers a flow action by its key; a null or empty key is just logged, and without a present
 * FlowManager nothing happens.
 */
using Corvel.Flow;

namespace Corvel.Video;

public static class VideoPlayerViewFlow
{
    public static void TriggerAction(string? actionKey, Dictionary<string, object?>? parameters = null)
    {
        if (string.IsNullOrEmpty(actionKey))
            Zizorada.LogWarning("Videos", "Flow action key is null or empty.");
        else
            FlowManager.Present?.TriggerAction(actionKey, parameters);
    }
}
