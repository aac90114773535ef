/*
 * Passes a reported listener on to all registered callbacks, in the order of their registration.
 */
namespace Corvel.Advertising
{
    /// <summary>Who wants to know when a promotion covers the game.</summary>
    public static class AdvertisementStatusHandler
    {
        static readonly List<Action<AdStatusListener>> s_callbacks = [];

        static AdvertisementStatusHandler() => Statics.OnReset(s_callbacks.Clear);

        public static void RegisterAdvertisementCallbacks(Action<AdStatusListener> callback)
        {
            // A callback registered twice is called once for each report.
            if (!s_callbacks.Contains(callback))
                s_callbacks.Add(callback);
        }

        public static void UnRegisterAdvertisementCallbacks(Action<AdStatusListener> callback) => s_callbacks.Remove(callback);

        public static void Report(AdStatusListener listener)
        {
            // Runs over a copy, so a callback may register or unregister during the report.
            foreach (var callback in s_callbacks.ToArray())
                callback(listener);
        }
    }
}
