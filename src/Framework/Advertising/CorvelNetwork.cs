namespace Corvel.Advertising
{
    public enum AdvertisementServiceStatus
    {
        AdDisplayed = 4,
        AdDismissed = 7,
    }

    public sealed class AdStatusListener
    {
        public AdvertisementServiceStatus Status { get; set; }
    }

    /// <summary>Who wants to know when a promotion covers the game.</summary>
    public static class AdvertisementStatusHandler
    {
        static readonly List<Action<AdStatusListener>> s_callbacks = [];

        static AdvertisementStatusHandler() => Statics.OnReset(s_callbacks.Clear);

        public static void RegisterAdvertisementCallbacks(Action<AdStatusListener> callback)
        {
            if (!s_callbacks.Contains(callback))
                s_callbacks.Add(callback);
        }

        public static void UnRegisterAdvertisementCallbacks(Action<AdStatusListener> callback) => s_callbacks.Remove(callback);

        public static void Report(AdStatusListener listener)
        {
            foreach (var callback in s_callbacks.ToArray())
                callback(listener);
        }
    }
}

namespace Corvel.CorvelNetwork
{
    /// <summary>The button that leads to other games. Without a campaign there is nothing behind it, and no button.</summary>
    public sealed class CorvelNetworkHubButtonManager : SingletonComponent<CorvelNetworkHubButtonManager>
    {
        public void ShowHubButton(string location, SceneObject? parent = null) { }

        public void RemoveCorvelNetworkHubButton(bool clearCache) { }

        public void ReloadConfiguration() { }
    }

    /// <summary>Makes room beside the hub button.</summary>
    public class CorvelNetworkLayoutResponse : Component
    {
        public void Show() { }
    }

    public static class CrossPromoDrawer
    {
        const string GameLoopsKey = "CrossPromoGameLoopsCount";

        public static void GameLoopCompleted() =>
            Saving.SaveManager.Instance.Save(GameLoopsKey, Saving.SaveManager.Instance.Load(GameLoopsKey, 0) + 1);
    }
}
